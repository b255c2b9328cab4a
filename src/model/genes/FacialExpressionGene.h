/*
 * Holds an expression's ID and weight with four drive entries, and checks the ID against the names
 * known for the target game.
 */
#pragma once
#include <array>
#include <cstdint>

#include "model/genes/GeneOf.h"

// Which drives bring a face.
class FacialExpressionGene final : public GeneOf<FacialExpressionGene> {
 public:
  static constexpr const char* kTypeName = "FacialExpressionGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 8;
  static constexpr int kFirstGame = 3;

  struct Drive {
    std::uint8_t drive = 255;
    // Coded into one byte for a genome, so a round trip may round it.
    float weight = 0.0f;  // -1 to 1
  };
  std::uint8_t expression_id = 0;
  std::uint8_t spare = 0;
  float expression_weighting = 0.0f;
  std::array<Drive, 4> drives;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
  bool IsValid() const override;
};
