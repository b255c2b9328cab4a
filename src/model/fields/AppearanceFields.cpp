/*
 * Sets up how the region, variety and genus of an appearance gene are named, shown as text and
 * read back. RegisterAppearanceFields adds a field under the same key for each span of games with
 * its own names, so one stored number can read differently by game. The body part texts come in
 * pairs of formatter and parser, and a change to one side needs the matching change to the other.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/AppearanceGene.h"
#include "model/vocabulary/FieldValueTexts.h"

using namespace FieldKinds;

namespace {

using G = AppearanceGene;

constexpr auto kOldRegions = MakeNames("Head", "Body", "Legs", "Arms", "Tail + create");
constexpr auto kC2Species = MakeNames("Norn", "Grendel", "Ettin", "Geat", "Female Norn parts (4)");
constexpr auto kSpecies = MakeNames("Norn", "Grendel", "Ettin", "Geat", "Norn (4)");

// The list calls the last area "Tail + create", so plain "Tail" is accepted for 4 as well. Text
// without a match in the list is read as a number.
std::any ParseOldRegion(const std::string& text) {
  const int region = text == "Tail" ? 4 : FindName(kOldRegions, text);
  return region >= 0 ? region : ReadLeadingInt(text);
}

// Sets of body parts go by the letters of their sprite files: "A-" to "Z-", then hexadecimal numbers.
std::string FormatPartsC1(const std::any& value, const Gene*) {
  const int parts = std::any_cast<int>(value);
  // 0 has a text of its own, 5 becomes "5-" and 12 stays "12".
  if (parts == 0) return "0/only";
  return std::to_string(parts) + (parts > 0 && parts <= 9 ? "-" : "");
}

std::string FormatPartsC2(const std::any& value, const Gene*) {
  const int parts = std::any_cast<int>(value);
  return parts >= 0 && parts < 26 ? std::string{static_cast<char>('A' + parts), '-'} : std::to_string(parts);
}

std::string FormatPartsC3(const std::any& value, const Gene* gene) {
  const int parts = std::any_cast<int>(value);
  return parts >= 0 && parts < 26 ? FormatPartsC2(value, gene) : FormatHexByte(parts);
}

// A first character from `first` to `last` with a dash behind it stands for its distance from `zero`.
std::any ParseParts(const std::string& text, char first, char last, char zero, int base) {
  // The dash is what marks a code: "C-" gives 'C' - 'A' = 2, while "C" alone goes to
  // ReadLeadingInt, which ParsePartsC3 calls with base 16.
  const bool coded = text.size() >= 2 && text[1] == '-' && text[0] >= first && text[0] <= last;
  return coded ? text[0] - zero : ReadLeadingInt(text, base);
}

std::any ParsePartsC1(const std::string& text) {
  return ParseParts(text, '1', '9', '0', 10);
}
std::any ParsePartsC2(const std::string& text) {
  return ParseParts(text, 'A', 'Z', 'A', 10);
}
std::any ParsePartsC3(const std::string& text) {
  return ParseParts(text, 'A', 'Z', 'A', 16);
}

void AddParts(FieldTable<G>& table, int last, FieldKind<int>::Formatter formatter,
              FieldKind<int>::Parser parser) {
  const FieldKind<int> kind{Type::IntChoice, formatter, parser};
  GeneFieldDescriptor& field = table.Add({"variety", "Parts ID", "Parts"}, kind, Control::Choice, &G::variety,
                                         {0, static_cast<double>(last)});
  // Labels are made without a gene, so a formatter given to AddParts must work with null. The last
  // number is included: 9 makes ten labels.
  for (int i = 0; i <= last; ++i) field.valueLabels.emplace(i, formatter(i, nullptr));
}

void AddSpecies(FieldTable<G>& table, NameList species) {
  table.AddChoice({"genus", "Species to use for these body parts", "Species"}, species, &G::genus);
}

}  // namespace

void RegisterAppearanceFields(GeneFieldRegistry& registry) {
  FieldTable<G> table(registry);
  table.Group("Appearance");

  table.Games(1, 2);
  table.AddChoice({"region", "Body Area", "Area"}, kOldRegions, &G::region).parser = ParseOldRegion;
  table.Games(3, 999);
  table.AddChoice({"region", "Body Area", "Area"}, BodyRegionNames, &G::region);

  table.Games(1, 1);
  AddParts(table, 9, FormatPartsC1, ParsePartsC1);
  table.Games(2, 2);
  AddParts(table, 25, FormatPartsC2, ParsePartsC2);
  table.Games(3, 999);
  AddParts(table, 254, FormatPartsC3, ParsePartsC3);

  // Game 1 gets no species field.
  table.Games(2, 2);
  AddSpecies(table, kC2Species);
  table.Games(3, 999);
  AddSpecies(table, kSpecies);
}
