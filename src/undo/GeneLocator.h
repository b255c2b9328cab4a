#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>

#include "model/core/GeneKey.h"

class Genome;

// How a command names a gene: by its identity. The rest is as it was when the command was made.
struct GeneLocator {
  std::size_t index = 0;
  GeneKey key;
  std::uint64_t uniqueId = 0;

  static GeneLocator Of(const Gene& gene, std::size_t index);

  // The position of this very gene, never of another one that looks like it.
  std::optional<std::size_t> FindPosition(const Genome& genome) const;
};
