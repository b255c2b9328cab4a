#pragma once
#include <array>
#include <cstdint>

#include "model/genes/GeneOf.h"

// Turns up to two chemicals into up to two others.
class ReactionGene final : public GeneOf<ReactionGene> {
 public:
  static constexpr const char* kTypeName = "ReactionGene";
  static constexpr std::uint8_t kType = 1, kSubtype = 2;
  static constexpr int kFirstGame = 1;

  struct Slot {
    std::uint8_t proportion = 1;  // 1 to 16
    std::uint8_t chemical = 0;    // 0 leaves the slot out
  };
  std::array<Slot, 4> slots;  // reactant 1, reactant 2, product 1, product 2
  float rate = 0.5f;          // Creatures 3 stores the complement

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
  bool IsValid() const override;
};
