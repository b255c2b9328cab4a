#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>

class Gene;
class Genome;

// How a command names a gene: by its identity, with what helps when that is gone.
struct GeneLocator {
  std::size_t index = 0;
  std::uint8_t type = 0;
  std::uint8_t subtype = 0;
  std::uint8_t id = 0;
  std::uint64_t uniqueId = 0;

  static GeneLocator Of(const Gene& gene, std::size_t index);

  // The position of this very gene; for commands that take a gene away or put another one in its place.
  std::optional<std::size_t> FindPosition(const Genome& genome) const;
  // This gene, or else the gene at its place or the first anywhere with the same type, subtype and ID.
  Gene* Resolve(const Genome& genome) const;

 private:
  bool HasSameKey(const Gene& gene) const;
};
