/*
 * Declares the gene that selects a body region's look, with one Body template describing its
 * bytes.
 */
#pragma once
#include <cstdint>

#include "model/genes/GeneOf.h"

// The variety of body parts in one region.
class AppearanceGene final : public GeneOf<AppearanceGene> {
 public:
  static constexpr const char* kTypeName = "AppearanceGene";
  static constexpr std::uint8_t kType = 2, kSubtype = 2;
  static constexpr int kFirstGame = 1;

  std::uint8_t region = 0;
  std::uint8_t variety = 0;
  std::uint8_t genus = 0;

  // The codec decides the direction and the form, so the field order is stated once.
  template <class Self, class Codec>
  static void Body(Self& gene, Codec& codec);

  int GetBodyLength() const override;
  std::string GetSummary() const override;
  bool IsValid() const override;
};
