/*
 * Turns the error log of a genome into text for the list of genes, for single errors and for the
 * report file. An error that brings its own text keeps it; otherwise the name of its field picks
 * an entry of one wording table, which serves the list and the report alike. Nothing is cached, so
 * a call describes the log as it is at that moment. The listed genes point into the log and hold
 * only until it changes.
 */
#include "analysis/validation/GeneticErrorsReport.h"

#include <algorithm>
#include <array>
#include <string_view>

#include "model/core/Genome.h"
#include "model/vocabulary/NameTables.h"

namespace {

constexpr auto kChannelNames = MakeNames("Red", "Green", "Blue");

// How errors of a field are worded in the list and in the report.
struct Wording {
  bool whole;  // the field has one of these names; else its name contains one
  // Unused places stay empty, and FindWording has to skip them: every field name contains the
  // empty string.
  std::array<std::string_view, 3> names;
  std::string_view listText;
  std::string_view reportText;
  NameList valueNames = {};
};

constexpr Wording kOtherwise{
    false, {}, "Value out of range", "invalid value {stored} corrected to {read} (valid range: {range})"};

// The first one that fits counts.
constexpr Wording kWordings[] = {
    {true,
     {"Pigment Channel"},
     "0=Red, 1=Green, 2=Blue",
     "{stored} corrected to {read} (valid: 0=Red, 1=Green, 2=Blue)",
     kChannelNames},
    {true,
     {"Organ Type"},
     "0=Brain, 1=Creature, 2=Current Organ, 3=Current Reaction",
     "{stored} corrected to {read}",
     EmitterOrganLabels},
    {false,
     {"Proportion"},
     "Proportion in chemical reaction",
     "invalid value {stored} corrected to {read} (valid range: {range}, represents proportion in chemical "
     "reaction)"},
    {false,
     {"Chemical", "ID"},
     "Chemical ID number",
     "chemical ID {stored} corrected to {read} (valid chemical IDs: {range})"},
    {true,
     {"Intensity", "Intensity Level"},
     "0=minimum, 255=maximum",
     "{stored} corrected to {read} (valid: {range}, where 0=minimum, 255=maximum)"},
    {false,
     {"Threshold", "Nominal", "Gain"},
     "Biochemistry parameter",
     "{stored} corrected to {read} (biochemistry parameter, valid: {range})"},
};

// Entries are tried from the top, so a field that fits two gets the upper one: "Chemical 1
// Proportion" contains both "Proportion" and "Chemical" and is worded as a proportion. A new entry
// with a more general name belongs further down.
const Wording& FindWording(std::string_view field) {
  for (const Wording& wording : kWordings)
    for (const std::string_view name : wording.names)
      if (!name.empty() && (wording.whole ? field == name : field.find(name) != std::string_view::npos))
        return wording;
  return kOtherwise;
}

// Fills the first occurrence only. A text without the placeholder stays as it is, so wordings may
// leave out {range}.
void Replace(std::string& text, std::string_view place, const std::string& value) {
  const std::size_t position = text.find(place);
  if (position != std::string::npos) text.replace(position, place.size(), value);
}

std::string DescribeForReport(const GeneticError& error) {
  if (!error.description.empty()) return error.description;
  if (!error.validValues.empty())
    return error.field + ": " + FormatStoredByte(error, error.storedValue) + " read as " +
           FormatStoredByte(error, error.readValue) + " (valid: " + error.validValues + ")";

  const Wording& wording = FindWording(error.field);
  std::string stored = std::to_string(error.storedValue), read = std::to_string(error.readValue);
  // A Pigment Channel stored as 7 has no name and appears as "Invalid(7)", while a read value
  // without one stays a number.
  if (!wording.valueNames.empty()) {
    stored = NameAt(wording.valueNames, error.storedValue, "Invalid(" + stored + ")");
    read = NameAt(wording.valueNames, error.readValue, std::string(read));
  }
  // A field "Reactant 1 Proportion" stored as 20, read as 4 and limited to 1-16 gives "Reactant 1
  // Proportion: invalid value 20 corrected to 4 (valid range: 1-16, represents proportion in
  // chemical reaction)".
  std::string text = error.field + ": " + std::string(wording.reportText);
  Replace(text, "{stored}", stored);
  Replace(text, "{read}", read);
  Replace(text, "{range}", FormatValidRange(error));
  return text;
}

// The logged index counts only for entries without an ID. With one, the gene is looked up, so the
// result follows it when it moves and is -1 once it is gone.
int FindPosition(const Genome& genome, const GeneErrorEntry& entry) {
  if (!entry.uniqueId) return entry.geneIndex;
  const Gene* gene = genome.FindGeneByUniqueId(entry.uniqueId);
  return gene ? gene->genomeIndex : -1;
}

}  // namespace

std::vector<GeneWithErrors> ListGenesWithErrors(const Genome& genome) {
  std::vector<GeneWithErrors> genes;
  for (const auto& [readPosition, entry] : genome.geneticErrors.genes) {
    const int position = FindPosition(genome, entry);
    const std::string number = position < 0 ? "(deleted)" : "#" + std::to_string(position);
    genes.push_back({&entry, position, number + " - " + entry.category + " (" + entry.typeName + ")"});
  }
  // As an unsigned number -1 becomes the greatest value, which puts deleted genes behind the
  // others. They compare equal, and the stable sort keeps them in the order of the log.
  std::stable_sort(genes.begin(), genes.end(), [](const GeneWithErrors& a, const GeneWithErrors& b) {
    return static_cast<unsigned>(a.position) < static_cast<unsigned>(b.position);  // deleted ones last
  });
  return genes;
}

std::string BuildGeneticErrorsSummary(const Genome& genome) {
  const int count = genome.geneticErrors.totalCount;
  const std::string errors = std::to_string(count) + " genetic error" + (count == 1 ? "" : "s");
  // The version is tested for null before it is used. This wording writes a count of zero as "0
  // genetic errors", the one below as "No genetic errors".
  if (!genome.GetGameVersion() || !genome.GetGameVersion()->IsDna3())
    return errors + " detected during genome loading";
  const std::string game = GetTargetGameName(static_cast<int>(genome.GetTargetGame()));
  return (count > 0 ? errors : "No genetic errors") + " for " + game;
}

std::string DescribeGeneticError(const GeneticError& error) {
  if (!error.explanation.empty()) return error.explanation;
  // Tested before the table, where "Pose Char 1" fits no entry and would get only "Value out of
  // range".
  if (error.field.starts_with("Pose Char"))
    return error.readValue == 'X' ? "The engine reads this as X (keep the current angle or direction)"
                                  : "The engine folds this byte into its pose character range";
  return std::string(FindWording(error.field).listText);
}

std::string FormatValidRange(const GeneticError& error) {
  if (!error.validValues.empty()) return error.validValues;
  return std::to_string(error.minValue) + "-" + std::to_string(error.maxValue);
}

std::string BuildGeneticErrorsReport(const Genome& genome) {
  std::string report =
      "Genetic Errors Report\n"
      "=====================\n"
      "\n" +
      BuildGeneticErrorsSummary(genome) +
      "\n\n"
      "The game reads these fields differently from how they are stored.\n"
      "Orvane saves the original bytes for fields you leave unchanged.\n"
      "\n";
  for (const GeneWithErrors& gene : ListGenesWithErrors(genome)) {
    report += "Gene " + gene.label + ":\n";
    for (const GeneticError& error : gene.entry->errors) report += "  " + DescribeForReport(error) + "\n";
    report += "\n";
  }
  return report;
}
