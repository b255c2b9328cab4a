#pragma once
#include <cstdint>

#include "model/genes/GeneOf.h"

// Watches one chemical and drives one value of the creature.
class ReceptorGene final : public GeneOf<ReceptorGene> {
 public:
  static constexpr const char* kTypeName = "ReceptorGene";
  static constexpr std::uint8_t kType = 1, kSubtype = 0;
  static constexpr int kFirstGame = 1;

  std::uint8_t organ = 0;  // 0 brain, 1 creature, 2 current organ, 3 current reaction
  std::uint8_t tissue = 0;
  std::uint8_t locus = 0;
  std::uint8_t chemical = 0;
  float threshold = 0.0f;
  float nominal = 0.0f;
  float gain = 1.0f;
  std::uint8_t flags = 0;  // 1 output reduces, 2 digital

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
};
