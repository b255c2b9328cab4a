#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "analysis/mutation/MutationRules.h"

class Genome;

// What one run made of a genome.
struct MutationRunResult {
  int totalMutations = 0;                    // bytes that changed
  std::vector<std::uint64_t> affectedGenes;  // their positions, ascending
  std::string warning;                       // when the games would read other genes than before
  std::string error;                         // when there is no genome
  std::unique_ptr<Genome> genome;            // with the captions and notes of the one it was made from
};

// Gives all 32 bits of the next random number.
using RandomNumbers = std::function<std::uint32_t()>;

// Mutates a copy of the genome that the map was built from, as its game would for a child.
MutationRunResult RunMutation(const Genome& genome, const MutationSiteMap& map,
                              const MutationParameters& parameters, const RandomNumbers& random);
