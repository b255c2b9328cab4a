#pragma once
#include <cstdint>
#include <string>

#include "model/genes/GeneOf.h"

// A numbered pose as a string of characters, one for each body part.
class PoseGene final : public GeneOf<PoseGene> {
 public:
  static constexpr const char* kTypeName = "PoseGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 3;
  static constexpr int kFirstGame = 1;

  std::uint8_t pose_number = 0;
  std::string pose_string = std::string(16, 'X');  // 15 characters in Creatures 1 and 2

  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  std::string GetSummary() const override;
  bool IsValid() const override;
};
