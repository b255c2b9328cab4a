/*
 * Registers the fields that all genes share, once for each gene type it is called with. Many of
 * them are views of the one mutability byte: the whole byte, a check box for each flag and two
 * read-only texts. They hold no state of their own, so a change made through one view shows in the
 * others at the next read.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/queries/GeneTexts.h"
#include "model/vocabulary/FieldValueTexts.h"

using namespace FieldKinds;

namespace {

using G = Gene;

// Single flags have no text: the flags byte as a whole has one.
constexpr FieldKind<bool> kSwitch{Type::Bool, nullptr};

std::string FormatHeaderFlags(const std::any& value, const Gene*) {
  static constexpr auto kWords =
      MakeNames("Mutable ", "Duplicable ", "Cut ", "Male-only ", "Female-only ", "Do not express ");
  return FormatBitWords(kWords, value);
}

// Switching one sex on switches the other off. A gene that has both keeps them until one is changed.
void AddSex(FieldTable<G>& table, const char* key, const char* label, const char* shortLabel,
            std::uint8_t bit) {
  constexpr int kBoth = GeneFlags::MaleOnly | GeneFlags::FemaleOnly;
  const auto get = [bit](const G& gene) { return (gene.mutability & bit) != 0; };
  // Captures the bit and the getter by value, because the descriptor keeps these functions long
  // after AddSex has returned.
  const auto set = [bit, get](G& gene, bool value) {
    // Returns early so that writing back an unchanged value alters nothing, even in a gene that
    // has both bits.
    if (get(gene) == value) return;
    // Switching on clears both bits before setting its own, so a female-only gene set to male
    // becomes male-only. Switching off clears just its own bit: a gene with both that loses male
    // stays female-only. The cast brings the int result back to a byte.
    gene.mutability =
        static_cast<std::uint8_t>(value ? (gene.mutability & ~kBoth) | bit : gene.mutability & ~bit);
  };
  table.AddComputed({key, label, shortLabel}, kSwitch, Control::CheckBox, get, set);
}

}  // namespace

void RegisterCommonHeaderFields(GeneFieldRegistry& registry, std::string_view typeName) {
  // The members belong to the base class Gene, so the type that the fields are filed under has to
  // be passed in by name.
  FieldTable<G> table(registry, typeName);
  table.Group("Header");

  constexpr FieldKind<std::uint8_t> kStage{Type::UInt8, FormatSwitchOnStage, ParseSwitchOnStage};
  constexpr FieldKind<std::string> kTextOnly{Type::String, FormatText};
  constexpr FieldKind<std::uint8_t> kFlags{Type::Flags, FormatHeaderFlags};
  table.Add({"switch_on", "Switch On", "Switch"}, kStage, Control::Choice, &G::switch_on);
  table.Add({"mutability", "Mutability Flags", "Flags"}, kFlags, Control::None, &G::mutability);
  table.AddBit({"is_mutable", "Mutable", "Mut"}, Control::CheckBox, &G::mutability, GeneFlags::Mutable,
               kSwitch);
  table.AddBit({"is_duplicable", "Duplicable", "Dup"}, Control::CheckBox, &G::mutability,
               GeneFlags::Duplicable, kSwitch);
  table.AddBit({"is_removable", "Cut", "Cut"}, Control::CheckBox, &G::mutability, GeneFlags::Cut, kSwitch);
  AddSex(table, "is_male_only", "Male Only", "Male", GeneFlags::MaleOnly);
  AddSex(table, "is_female_only", "Female Only", "Female", GeneFlags::FemaleOnly);
  table
      .AddBit({"is_ignored", "Do not express", "No Expr"}, Control::CheckBox, &G::mutability,
              GeneFlags::DoNotExpress, kSwitch)
      .minGame = 2;
  table.Add({"gene_id", "Gene ID", "ID"}, Byte, Control::Text, &G::gene_id);
  table.Add({"generation", "Generation", "Gen"}, Byte, Control::Text, &G::generation);
  table.Add({"mutability_degree", "Mutability Degree", "Degree"}, Byte, Control::Text, &G::mutability_degree)
      .minGame = 2;
  table.Add({"expression_variant", "Variant", "Variant"}, Byte, Control::Text, &G::expression_variant, {0, 8})
      .minGame = 3;
  table
      .AddComputed(
          {"sex_restriction", "Sex Restriction", "Sex"}, kTextOnly, Control::None,
          [](const G& gene) { return DescribeSex(gene); }, nullptr)
      .readOnly = true;
  // Reads the same bit as "is_ignored" but gives it as words. The formatted rows show this one and
  // skip the check box.
  GeneFieldDescriptor& carried = table.AddComputed(
      {"do_not_express", "Do Not Express (Carry)", "Carry"}, kTextOnly, Control::None,
      [](const G& gene) { return YesOrNo(gene.mutability & GeneFlags::DoNotExpress); }, nullptr);
  carried.readOnly = true;
  carried.minGame = 2;
}
