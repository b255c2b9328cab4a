/*
 * Keeps an instinct as up to three neuron inputs, a decision and a reinforcement of one drive.
 * Body takes both the gene and the codec as template parameters, so one list of fields can serve
 * reading and writing alike.
 */
#pragma once
#include <array>
#include <cstdint>

#include "model/genes/GeneOf.h"

// Teaches a decision for up to three inputs.
class InstinctGene final : public GeneOf<InstinctGene> {
 public:
  static constexpr const char* kTypeName = "InstinctGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 5;
  static constexpr int kFirstGame = 1;

  struct Input {
    std::uint8_t lobe = 255;  // 255 means no input
    std::uint8_t neuron = 0;
  };
  std::array<Input, 3> inputs;
  std::uint8_t decision_script = 0;
  std::uint8_t reinforcement_drive = 255;
  float reinforcement_amount = 0.0f;

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
};
