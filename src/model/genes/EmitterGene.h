#pragma once
#include <cstdint>

#include "model/genes/GeneOf.h"

// Reads one value of the creature and adds a chemical in response.
class EmitterGene final : public GeneOf<EmitterGene> {
 public:
  static constexpr const char* kTypeName = "EmitterGene";
  static constexpr std::uint8_t kType = 1, kSubtype = 1;
  static constexpr int kFirstGame = 1;

  std::uint8_t organ = 0;  // 0 brain, 1 creature, 2 current organ
  std::uint8_t tissue = 0;
  std::uint8_t locus = 0;
  std::uint8_t chemical = 0;
  float threshold = 0.0f;
  std::uint8_t rate = 1;  // 1 to 255
  float gain = 1.0f;
  std::uint8_t flags = 0;  // 1 clear source, 2 digital, 4 invert signal

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
  bool IsValid() const override;
};
