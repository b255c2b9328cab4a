#pragma once
#include <array>
#include <cstdint>

#include "model/genes/GeneOf.h"

// Samples up to three neurons and emits up to four chemicals.
class NeuroEmitterGene final : public GeneOf<NeuroEmitterGene> {
 public:
  static constexpr const char* kTypeName = "NeuroEmitterGene";
  static constexpr std::uint8_t kType = 1, kSubtype = 5;
  static constexpr int kFirstGame = 3;

  struct Input {
    std::uint8_t lobe = 255;  // counted from 0; 255 means no input
    std::uint8_t neuron = 0;
  };
  struct Emission {
    std::uint8_t chemical = 0;
    float amount = 0.0f;
  };
  std::array<Input, 3> inputs;
  float bio_tick_rate = 1.0f;
  std::array<Emission, 4> emissions;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
  bool IsValid() const override;
};
