/*
 * Reorders genes as an undoable command whose whole effect is one permutation of places. The two
 * factories filter the given positions through MovableGenes, build the new order with BlockOrder
 * or ShiftedOrder and pass both to the constructor. That derives the resulting places and the
 * name, so a command must be made while the genome still has the order it had before the move.
 * Execute applies the permutation and Undo its inverse.
 */
#include "undo/commands/MoveGeneCommand.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

namespace {

using Positions = std::vector<std::size_t>;

// Drops positions before the first movable gene, beyond the end or given twice. The rest keep the
// caller's order, which the sources and results share.
Positions MovableGenes(const Genome& genome, const Positions& genes) {
  std::vector<bool> seen(genome.GetGeneCount());
  Positions movable;
  movable.reserve(genes.size());
  for (const std::size_t position : genes) {
    if (position < genome.FirstMovableIndex() || position >= seen.size() || seen[position]) continue;
    seen[position] = true;
    movable.push_back(position);
  }
  return movable;
}

// Turns "which gene comes to this place" into "where does this gene go". {0, 2, 3, 1} becomes {0,
// 3, 1, 2}: the gene from place 1 ends at place 3.
Positions Invert(const Positions& order) {
  Positions inverse(order.size());
  for (std::size_t i = 0; i < order.size(); ++i) inverse[order[i]] = i;
  return inverse;
}

// With five genes, genes {1, 3} and target 4 the others before the target give 0, 2, then comes
// the block 1, 3, then 4. The target counts places before the move, so taking out genes in front
// of it needs no correction.
Positions BlockOrder(const Genome& genome, Positions genes, std::size_t target) {
  std::sort(genes.begin(), genes.end());
  target = std::clamp(target, genome.FirstMovableIndex(), genome.GetGeneCount());
  Positions order;
  order.reserve(genome.GetGeneCount());
  // Shared by both calls of addOthers, which together pass every place once in rising order. That
  // is why the genes must be sorted.
  auto next = genes.begin();
  const auto addOthers = [&](std::size_t from, std::size_t to) {
    for (std::size_t i = from; i < to; ++i) {
      if (next != genes.end() && *next == i)
        ++next;
      else
        order.push_back(i);
    }
  };
  addOthers(0, target);
  order.insert(order.end(), genes.begin(), genes.end());
  addOthers(target, genome.GetGeneCount());
  return order;
}

// Walks each gene to its new place through its neighbours, the foremost in the direction first.
Positions ShiftedOrder(const Genome& genome, Positions genes, int offset) {
  Positions order(genome.GetGeneCount());
  std::iota(order.begin(), order.end(), std::size_t{0});
  if (genes.empty() || offset == 0) return order;
  std::sort(genes.begin(), genes.end());
  if (offset < 0) {
    // The foremost gene limits the way for all, so their distances stay the same. The offset is
    // widened before the sign changes, as the lowest int has no positive counterpart.
    const std::size_t steps =
        std::min<std::size_t>(-static_cast<long>(offset), genes.front() - genome.FirstMovableIndex());
    for (const std::size_t gene : genes)
      std::rotate(order.begin() + (gene - steps), order.begin() + gene, order.begin() + gene + 1);
  } else {
    const std::size_t steps = std::min<std::size_t>(offset, order.size() - 1 - genes.back());
    // From the back, so a gene still stands at its own index when its turn comes. Genes {1, 2} of
    // five moved by 1 give 0, 1, 3, 2, 4 and then 0, 3, 1, 2, 4.
    for (auto gene = genes.rbegin(); gene != genes.rend(); ++gene)
      std::rotate(order.begin() + *gene, order.begin() + *gene + 1, order.begin() + *gene + steps + 1);
  }
  return order;
}

}  // namespace

std::unique_ptr<MoveGeneCommand> MoveGeneCommand::ToPosition(EditHost& host, const Positions& genes,
                                                             std::size_t target, bool scrollToMoved) {
  const Genome& genome = *host.GetGenome();
  const Positions movable = MovableGenes(genome, genes);
  return std::unique_ptr<MoveGeneCommand>(
      new MoveGeneCommand(host, movable, BlockOrder(genome, movable, target), scrollToMoved));
}

std::unique_ptr<MoveGeneCommand> MoveGeneCommand::ByOffset(EditHost& host, const Positions& genes,
                                                           int offset) {
  const Genome& genome = *host.GetGenome();
  const Positions movable = MovableGenes(genome, genes);
  return std::unique_ptr<MoveGeneCommand>(
      new MoveGeneCommand(host, movable, ShiftedOrder(genome, movable, offset), true));
}

MoveGeneCommand::MoveGeneCommand(EditHost& host, Positions sources, Positions order, bool scroll)
    : GeneCommand(host), m_sources(std::move(sources)), m_order(std::move(order)), m_scrollToMoved(scroll) {
  const Positions newPlaces = Invert(m_order);
  m_results.reserve(m_sources.size());
  for (const std::size_t source : m_sources) m_results.push_back(newPlaces[source]);
  // Made now, because after the move the source positions belong to other genes.
  m_name = m_sources.size() == 1
               ? "Move Gene " + DottedKey(GeneKey::Of(*host.GetGenome()->GetGene(m_sources[0])))
               : "Move " + std::to_string(m_sources.size()) + " Genes";
}

void MoveGeneCommand::Execute() {
  GetGenome().ReorderGenes(m_order);
}

void MoveGeneCommand::Undo() {
  GetGenome().ReorderGenes(Invert(m_order));
}

void MoveGeneCommand::ShowResult(EditHost& host, bool undone) {
  const bool scroll = std::exchange(m_scrollToMoved, true);  // later steps show what they move
  host.SelectGenes(undone ? m_sources : m_results,
                   scroll ? EditHost::Scroll::ToFirst : EditHost::Scroll::Keep);
}

std::string MoveGeneCommand::GetName() const {
  return m_name;
}
