#pragma once
#include <cstdint>

#include "model/genes/GeneOf.h"

// The organ settings of the brain itself.
class BrainOrganGene final : public GeneOf<BrainOrganGene> {
 public:
  static constexpr const char* kTypeName = "BrainOrganGene";
  static constexpr std::uint8_t kType = 0, kSubtype = 1;
  static constexpr int kFirstGame = 2;

  BrainOrganGene();

  std::uint8_t clock_rate = 128;
  std::uint8_t lt_rate_change = 10;
  std::uint8_t life_force = 128;
  std::uint8_t biotick_start_value;  // drawn at random for a new gene
  std::uint8_t atp_damage_coefficient = 2;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
};
