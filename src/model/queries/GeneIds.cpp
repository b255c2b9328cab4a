#include "model/queries/GeneIds.h"

#include <bitset>

#include "model/core/Genome.h"

std::optional<std::uint8_t> FindFreeGeneId(const Genome& genome, std::uint8_t type, std::uint8_t subtype) {
  std::bitset<256> taken;
  for (const Gene* gene : genome.GetGenesOfSubtype(type, subtype)) taken.set(gene->gene_id);
  if (taken.all()) return std::nullopt;
  for (int id = 1; id < 256; ++id)
    if (!taken[id]) return static_cast<std::uint8_t>(id);
  return std::uint8_t{0};
}
