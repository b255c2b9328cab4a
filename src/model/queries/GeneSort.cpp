/*
 * Sorts gene positions by text keys that are built once for each gene before sorting, so the
 * comparisons work on the keys and positions alone.
 */
#include "model/queries/GeneSort.h"

#include <algorithm>
#include <utility>

#include "model/core/Genome.h"

std::vector<std::size_t> SortGenes(const Genome& genome, const std::vector<std::size_t>& positions,
                                   GeneColumn column, bool ascending) {
  // With the position second in the pair, equal keys fall back to genome order: 9 and 4 come out
  // as 4, 9, or as 9, 4 when descending.
  std::vector<std::pair<std::string, std::size_t>> entries;
  entries.reserve(positions.size());
  for (const std::size_t position : positions)
    entries.emplace_back(GetGeneSortKey(genome.GetGene(position), position, column), position);
  std::sort(entries.begin(), entries.end());
  if (!ascending) std::reverse(entries.begin(), entries.end());
  std::vector<std::size_t> sorted;
  sorted.reserve(entries.size());
  for (const auto& entry : entries) sorted.push_back(entry.second);
  return sorted;
}
