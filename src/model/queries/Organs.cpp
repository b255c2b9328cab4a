/*
 * Works out for each gene position which organ it lies in and which reaction precedes it there.
 * One pass over the genome builds OrganFacts, and the lookups by position read its table through
 * FactsOf. IsOrganStart decides what opens an organ, both for that pass and for the list of organ
 * positions.
 */
#include "model/queries/Organs.h"

#include <algorithm>
#include <array>

#include "model/core/Genome.h"
#include "model/genes/OrganGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/UnitByte.h"
#include "model/queries/GenomeFacts.h"
#include "model/vocabulary/BrainLabels.h"

namespace {

// For each position, what a gene there belongs to.
struct OrganFacts {
  struct Place {
    Gene* organ = nullptr;
    ReactionGene* reaction = nullptr;
  };
  std::vector<Place> places;

  OrganFacts() = default;
  explicit OrganFacts(const Genome& genome) {
    const int game = genome.GetGame();
    Gene* organ = nullptr;
    // WrapLifeStage leaves switch_on as it is for Creatures 1 and 2, so the array has a slot for
    // every byte value and not just for the named stages.
    std::array<ReactionGene*, 256> lastReaction{};  // of this organ, by life stage
    places.reserve(genome.GetGeneCount());
    for (std::size_t position = 0; position < genome.GetGeneCount(); ++position) {
      Gene* gene = genome.GetGene(position);
      const int stage = WrapLifeStage(game, gene->switch_on);
      // Read before this gene is counted, so a reaction gene gets the reaction ahead of it and not
      // itself.
      ReactionGene* reaction = lastReaction[stage];
      if (IsOrganStart(*gene, &genome)) {
        organ = gene;
        // A new organ starts without reactions. Otherwise its first receptors would be given one
        // of the organ before.
        lastReaction.fill(nullptr);
      } else if (game == 1 || !(gene->mutability & GeneFlags::DoNotExpress)) {
        // A reaction that is carried but not expressed is passed over, except in Creatures 1,
        // where it counts like the others.
        if (auto* found = As<ReactionGene>(gene)) lastReaction[stage] = found;
      }
      places.push_back({organ, reaction});
    }
  }
};

}  // namespace

bool IsOrganStart(const Gene& gene, const Genome* genome) {
  // Without a genome the stricter rule holds: an organ gene that isn't expressed opens nothing.
  return As<OrganGene>(&gene) &&
         ((genome && genome->GetGame() < 3) || !(gene.mutability & GeneFlags::DoNotExpress));
}

Gene* FindOrganGene(const Genome* genome, std::int64_t position) {
  if (!genome || genome->GetGeneCount() == 0 || position < 0) return nullptr;
  const auto last = static_cast<std::int64_t>(genome->GetGeneCount()) - 1;
  // A position past the end counts as the last gene. With 10 genes, position 10 reads place 9, the
  // organ that an appended gene would join.
  return FactsOf<OrganFacts>(*genome).places[std::min(position, last)].organ;
}

double GetOrganClockRate(const Genome* genome, std::int64_t position) {
  const GameVersion* game = genome ? genome->GetGameVersion() : nullptr;
  const Gene* gene = FindOrganGene(genome, position);
  // Only Creatures 1 and 2 get here, as IsOrganStart has already passed over such genes in
  // Creatures 3.
  if (gene && gene->mutability & GeneFlags::DoNotExpress) return -1.0;
  const auto* organ = As<OrganGene>(gene);
  if (!organ) return game && game->IsDna3() ? 0.5 : 128 / 255.0;
  // The rate goes through its byte, so the result is a step of 1/255 and not the finer value held
  // in memory.
  return UnitToByte(organ->clock_rate) / 255.0;
}

ReactionGene* FindCurrentReaction(const Genome* genome, std::int64_t position) {
  // Unlike FindOrganGene, this doesn't clamp: a position past the end has no reaction. Neither has
  // position 0, with no gene before it.
  if (!genome || position <= 0 || position >= static_cast<std::int64_t>(genome->GetGeneCount()))
    return nullptr;
  return FactsOf<OrganFacts>(*genome).places[position].reaction;
}

std::vector<std::size_t> GetOrganGeneIndices(const Genome* genome) {
  std::vector<std::size_t> positions;
  for (std::size_t position = 0; genome && position < genome->GetGeneCount(); ++position)
    if (IsOrganStart(*genome->GetGene(position), genome)) positions.push_back(position);
  return positions;
}
