#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "model/core/Gene.h"

class GameVersion;

// A kind of gene that the user can create.
struct GeneKind {
  std::uint8_t type, subtype;
  const char* name;
  const char* headerKey;  // under which the preferences keep its default header
};

constexpr std::size_t kMaximumGeneCount = 2000;

// Those that the game has; all of them without a game.
std::vector<GeneKind> GetCreatableKinds(const GameVersion* game);

// A gene with a free ID and the values that the genome's game expects, linked to the genome but not in it.
// Null where that is not possible, with the reason in `error`.
std::unique_ptr<Gene> MakeNewGene(Genome& genome, const GeneKind& kind, std::string& error);

// A copy of the genome with the gene before this position, for questions about a gene that isn't in it yet:
// which number a new lobe of Creatures 1 or 2 will get, and how many neurons.
std::unique_ptr<Genome> CloneWithGene(const Genome& genome, const Gene& gene, std::size_t position);

// "007 Liver - Organ"
std::string MakeNewGeneCaption(std::uint8_t id, const std::string& name, const GeneKind& kind);
