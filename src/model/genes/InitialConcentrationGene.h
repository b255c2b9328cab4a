/*
 * Holds a chemical's number and starting amount, with the one description the codecs use.
 */
#pragma once
#include <cstdint>

#include "model/genes/GeneOf.h"

// The starting amount of one chemical.
class InitialConcentrationGene final : public GeneOf<InitialConcentrationGene> {
 public:
  static constexpr const char* kTypeName = "InitialConcentrationGene";
  static constexpr std::uint8_t kType = 1, kSubtype = 4;
  static constexpr int kFirstGame = 1;

  std::uint8_t chemical = 0;
  // Becomes a single byte in a genome, so fine steps are lost there.
  float amount = 0.0f;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
};
