/*
 * Declares a colour bleed gene of two bytes. Both start at the neutral 128, so a gene with default
 * fields has no rotation or swap until one is set.
 */
#pragma once
#include <cstdint>

#include "model/genes/GeneOf.h"

// Rotation and swap of the colours; 128 is neutral.
class PigmentBleedGene final : public GeneOf<PigmentBleedGene> {
 public:
  static constexpr const char* kTypeName = "PigmentBleedGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 7;
  static constexpr int kFirstGame = 2;

  std::uint8_t rotation = 128;
  std::uint8_t swap = 128;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
};
