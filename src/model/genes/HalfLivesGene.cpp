/*
 * Carries one decay value for each of the 256 chemicals and lists those that differ from the
 * default. Values are compared in their byte form, as a genome would hold them. The detail text
 * and the field list share one row builder; the comparison walks the table itself, because it has
 * to look at both genes.
 */
#include "model/genes/HalfLivesGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/GameNames.h"

namespace {

constexpr int kDefault = 255;
constexpr const char* kTableLabel = "Chemical Half-Lives";
constexpr const char* kAllDefault = "All at default (255)";

std::string ChemicalLabel(int chemical, int game) {
  return JoinText("Chemical ", chemical, " (", GetChemicalName(chemical, game), ")");
}

// One row for each chemical that has no default half-life.
std::vector<FormattedField> HalfLifeRows(const HalfLivesGene& gene) {
  std::vector<FormattedField> rows;
  for (int chemical = 0; chemical < 256; ++chemical) {
    const int value = UnitToByte(gene.half_lives[chemical]);
    if (value < kDefault)
      rows.emplace_back(ChemicalLabel(chemical, gene.GetKnownGame()), std::to_string(value));
  }
  // Keeps the result from being empty, so the table still shows when nothing stands out.
  if (rows.empty()) rows.emplace_back(kTableLabel, kAllDefault);
  return rows;
}

}  // namespace

template <class Self, class Codec>
void HalfLivesGene::Body(Self& gene, Codec& codec) {
  // Takes 256 bytes in a genome and 1024 in the image, where each float has four.
  for (auto& halfLife : gene.half_lives) codec.Coded(halfLife, kUnit);
}

std::string HalfLivesGene::GetSummary() const {
  return "Half-lives: decay rates for all 256 chemicals";
}

std::string HalfLivesGene::GetDetailText(const GeneDetailContext* context) const {
  std::string text = Gene::GetDetailText(context) + "\n----- Chemistry -----\n";
  for (const auto& [label, value] : HalfLifeRows(*this)) text += JoinText("  ", label, ": ", value, "\n");
  return text;
}

std::vector<FormattedField> HalfLivesGene::GetFormattedFields() const {
  std::vector<FormattedField> fields = Gene::GetFormattedFields();
  // The rows are a temporary list, so their strings can be moved out.
  for (FormattedField& row : HalfLifeRows(*this)) fields.push_back(std::move(row));
  return fields;
}

std::vector<FieldDifference> HalfLivesGene::GetFieldDifferences(const Gene& other) const {
  const HalfLivesGene& right = AsSameType(other);
  std::vector<FieldDifference> rows = Gene::GetFieldDifferences(other);
  // Remembered to tell after the loop whether a chemical row was added.
  const std::size_t commonRows = rows.size();
  for (int chemical = 0; chemical < 256; ++chemical) {
    const int a = UnitToByte(half_lives[chemical]), b = UnitToByte(right.half_lives[chemical]);
    // One side off the default is enough: 200 against 255 gives a row, and so does 200 against
    // 200, but 255 against 255 gives none.
    if (a < kDefault || b < kDefault)
      rows.push_back(FieldDifference::Compared(ChemicalLabel(chemical, GetKnownGame()), std::to_string(a),
                                               std::to_string(b)));
  }
  if (rows.size() == commonRows) rows.push_back(FieldDifference::Equal(kTableLabel, kAllDefault));
  return rows;
}

template class GeneOf<HalfLivesGene>;
