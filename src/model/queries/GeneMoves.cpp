/*
 * Works out where selected genes may move. The calculations on a selection first drop a leading
 * genus gene and sort the rest, as they rely on ascending positions; FindOrganEnd needs only the
 * places of the organ genes.
 */
#include "model/queries/GeneMoves.h"

#include <algorithm>

#include "model/core/Genome.h"
#include "model/queries/Organs.h"

namespace {

std::vector<std::size_t> SortMovable(const Genome& genome, const std::vector<std::size_t>& genes) {
  std::vector<std::size_t> movable = genome.WithoutLeadingGenus(genes);
  std::sort(movable.begin(), movable.end());
  return movable;
}

}  // namespace

std::size_t FindMoveTarget(const Genome& genome, const std::vector<std::size_t>& genes,
                           std::size_t position) {
  // The gene that will follow the block is the one that has `position` staying genes before it.
  std::size_t target = position;
  // Each moving gene at or before the target shifts it by one, and ascending order makes one pass
  // enough. Genes 2 and 5 for position 3: gene 2 shifts the target to 4, and 5 lies behind that.
  for (const std::size_t gene : SortMovable(genome, genes))
    if (gene <= target) ++target;
  return std::min(target, genome.GetGeneCount());
}

std::optional<std::size_t> FindOrganEnd(const Genome& genome, std::size_t organ) {
  const std::vector<std::size_t> organs = GetOrganGeneIndices(&genome);
  if (organ >= organs.size()) return std::nullopt;
  return organ + 1 < organs.size() ? organs[organ + 1] : genome.GetGeneCount();
}

bool ChangesOrder(const Genome& genome, const std::vector<std::size_t>& genes, std::size_t target) {
  const std::vector<std::size_t> movable = SortMovable(genome, genes);
  if (movable.empty()) return false;
  target = std::max(target, genome.FirstMovableIndex());
  // Genes with gaps between them close up, which always changes the order. For a block of 4 to 6,
  // targets 4 to 7 leave everything in place.
  const bool isBlock = movable.back() - movable.front() + 1 == movable.size();
  return !isBlock || target < movable.front() || target > movable.back() + 1;
}

int LimitMoveOffset(const Genome& genome, const std::vector<std::size_t>& genes, int offset) {
  const std::vector<std::size_t> movable = SortMovable(genome, genes);
  if (movable.empty()) return 0;
  // With 10 genes, the first movable one at 1 and genes 2 and 7 chosen, the offset is held between
  // -1 and 2.
  const int first = static_cast<int>(genome.FirstMovableIndex()) - static_cast<int>(movable.front());
  const int last = static_cast<int>(genome.GetGeneCount()) - 1 - static_cast<int>(movable.back());
  return std::clamp(offset, std::min(first, 0), std::max(last, 0));
}
