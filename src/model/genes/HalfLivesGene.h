/*
 * Holds the decay table and extends the texts and lists of the base class with rows for its
 * chemicals.
 */
#pragma once
#include <array>
#include <string>
#include <vector>

#include "model/genes/GeneOf.h"

// How fast each of the 256 chemicals decays.
class HalfLivesGene final : public GeneOf<HalfLivesGene> {
 public:
  static constexpr const char* kTypeName = "HalfLivesGene";
  static constexpr std::uint8_t kType = 1, kSubtype = 3;
  static constexpr int kFirstGame = 1;

  // The array has no initial values of its own, so without this fill a new gene would hold
  // indeterminate numbers.
  HalfLivesGene() { half_lives.fill(1.0f); }

  std::array<float, 256> half_lives;

  std::string GetDetailText(const GeneDetailContext* context = nullptr) const override;
  std::vector<FormattedField> GetFormattedFields() const override;
  std::vector<FieldDifference> GetFieldDifferences(const Gene& other) const override;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
};
