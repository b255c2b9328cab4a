#pragma once
#include <compare>
#include <cstdint>

#include "model/core/Gene.h"

// By what captions, notes and comparisons know a gene. Several genes of a genome may have the same key.
struct GeneKey {
  std::uint8_t type = 0;
  std::uint8_t subtype = 0;
  std::uint8_t id = 0;

  static GeneKey Of(const Gene& gene) { return {gene.type, gene.subtype, gene.gene_id}; }
  auto operator<=>(const GeneKey&) const = default;
};
