#pragma once
#include <array>
#include <cstdint>

#include "model/genes/GeneOf.h"

// What a stimulus does to the creature.
class StimulusGene final : public GeneOf<StimulusGene> {
 public:
  static constexpr const char* kTypeName = "StimulusGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 0;
  static constexpr int kFirstGame = 1;

  std::uint8_t stimulus = 0;
  std::uint8_t significance = 0;
  std::uint8_t sensory_neuron = 0;
  std::uint8_t intensity = 0;
  // 1 modulate, 2 offset neuron, 4 detected asleep, 8 CE response, 16 to 128 silent 1 to 4
  std::uint8_t features = 0;
  std::array<std::uint8_t, 4> chemicals{255, 255, 255, 255};
  std::array<std::uint8_t, 4> amounts{124, 124, 124, 124};

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
  bool IsValid() const override;
};

// The chemical that a stored byte stands for. Creatures 3 counts from its first drive chemical on, in a
// circle that leaves out chemical 0, which it stores as 255.
int GetStimulusChemical(int stored, int game);
