/*
 * Holds a gait number and the poses that Body reads and writes.
 */
#pragma once
#include <array>
#include <cstdint>

#include "model/genes/GeneOf.h"

// A sequence of up to eight poses.
class GaitGene final : public GeneOf<GaitGene> {
 public:
  static constexpr const char* kTypeName = "GaitGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 4;
  static constexpr int kFirstGame = 1;

  std::uint8_t gait_number = 0;
  // Starts as all zeros, which the summary shows as an empty sequence.
  std::array<std::uint8_t, 8> poses{};

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
  bool IsValid() const override;
};
