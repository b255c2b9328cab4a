#pragma once

#include "model/genes/GeneOf.h"

// Opens an organ: the biochemistry genes after it belong to it.
class OrganGene final : public GeneOf<OrganGene> {
 public:
  static constexpr const char* kTypeName = "OrganGene";
  static constexpr std::uint8_t kType = 3, kSubtype = 0;
  static constexpr int kFirstGame = 2;

  float clock_rate = 1.0f;
  float repair_rate = 1.0f;
  float life_force = 1.0f;
  float init_clock = 0.0f;
  float zero_energy_damage = 0.0f;

  // The values of a new organ: 128, 20, 128, random, 128.
  void SetNewGeneValues();

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
};
