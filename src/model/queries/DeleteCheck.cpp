/*
 * Answers two questions before genes are deleted by position: whether the genome would be left
 * without the genus gene it needs, and which remaining genes would lose the lobe or pose they
 * refer to. Both look at the genome as it is before the deletion and remove nothing themselves.
 * The reference check resolves each reference in the present genome and compares the result with
 * the set of deleted genes. Up to Creatures 2 it also looks lobe numbers up among the lobes that
 * remain.
 */
#include "model/queries/DeleteCheck.h"

#include <algorithm>
#include <set>
#include <variant>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/PoseGene.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/GeneReferences.h"

namespace {

// Only lobes and poses are referred to.
bool IsReferenceTargetGene(const Gene* gene) {
  return As<BrainLobeGene>(gene) || As<PoseGene>(gene);
}

// What a brain of Creatures 1 or 2 looks like before and after. These games count lobes by their order.
struct LobeNumbers {
  std::vector<BrainLobeGene*> remaining;
  int built = 0;

  // The number wraps by the lobe count from before the deletion. With `built` at 8, number 10
  // means place 2, and once lobe 0 is gone that place holds the former lobe 3. Null when the
  // number lies beyond the remaining lobes; without any lobes there is no wrapping, as that would
  // divide by zero.
  Gene* FindAfterwards(const GeneDependency& reference) const {
    std::size_t number = std::get<std::uint8_t>(reference.target);
    if (reference.wrapsLobeNumber && built > 0) number %= static_cast<std::size_t>(built);
    return number < remaining.size() ? remaining[number] : nullptr;
  }
};

}  // namespace

std::optional<DeleteRefusal> CheckGenusDeletion(const Genome& genome,
                                                const std::vector<std::size_t>& positions) {
  // The set makes a position that is given twice count once, so that `going` can be compared with
  // `all`.
  const std::set<std::size_t> deleted(positions.begin(), positions.end());
  const std::size_t all = genome.GetCreatureGenes(1).size();
  const auto going = static_cast<std::size_t>(std::count_if(deleted.begin(), deleted.end(), [&](auto place) {
    return genome.GetGene(place) && genome.GetGene(place)->IsGenus();
  }));
  if (going > 0 && going == all) {
    return DeleteRefusal{
        "Cannot Delete Last Genus Gene",
        (all == 1 ? "Cannot delete the last genus gene."
                  : "Cannot delete all " + std::to_string(all) + " genus genes.") +
            std::string(" At least one genus gene must remain to define the creature's species.")};
  }
  if (!genome.StartsWithGenus() || !deleted.contains(0)) return std::nullopt;
  // Looks for the gene that moves to the top: with positions 0, 1 and 2 deleted, `next` ends at 3.
  std::size_t next = 1;
  while (deleted.contains(next)) ++next;
  const Gene* first = genome.GetGene(next);
  if (!first || first->IsGenus()) return std::nullopt;
  return DeleteRefusal{
      "Cannot Delete First Genus Gene",
      "Cannot delete the Genus gene at the top of the genome unless another Genus gene takes its place. The "
      "engines read the genus from the first gene and write the parents' monikers into it at conception."};
}

std::vector<Gene*> FindBrokenReferences(const Genome& genome, const std::vector<std::size_t>& positions) {
  ExcludedGenes deleted;
  for (const std::size_t position : positions) deleted.insert(genome.GetGene(position));
  // A position without a gene has put a null into the set, which must not pass for a deleted gene
  // in the lookups below.
  deleted.erase(nullptr);
  if (std::none_of(deleted.begin(), deleted.end(), IsReferenceTargetGene)) return {};

  const bool countsLobes = genome.GetGame() <= 2;
  LobeNumbers lobes;
  if (countsLobes) lobes = {GetApplicableBrainLobes(&genome, &deleted), CountBrainLayoutLobes(&genome)};
  const auto breaks = [&](const GeneDependency& reference) {
    const std::vector<Gene*> targets = ResolveGeneReference(reference, &genome);
    if (std::any_of(targets.begin(), targets.end(), [&](Gene* gene) { return deleted.contains(gene); }))
      return true;
    // A reference also breaks when its lobe stays but moves. If lobe 2 goes, number 5 finds the
    // former lobe 6, so a gene that names lobe 5 is listed.
    return countsLobes && reference.IsLobeNumber() &&
           lobes.FindAfterwards(reference) != (targets.empty() ? nullptr : targets.front());
  };
  std::vector<Gene*> broken;
  for (Gene* gene : genome.GetGenes()) {
    const std::vector<GeneDependency> references = GetGeneDependencies(gene);
    if (!deleted.contains(gene) && std::any_of(references.begin(), references.end(), breaks))
      broken.push_back(gene);
  }
  return broken;
}
