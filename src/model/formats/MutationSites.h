#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "utils/SafeFile.h"

class Genome;

// A byte that a mutation may change.
struct MutationSite {
  enum Protection : std::uint8_t { None = 0, Variant = 1, LobeIdentity = 2, Species = 3 };

  std::uint64_t offset = 0;
  std::uint64_t geneIndex = 0;
  std::uint8_t mutability = 0;  // the gene's mutability degree; 0 in Creatures 1
  std::uint8_t isChemical = 0;
  std::uint8_t protection = None;
};

// A genome's saved bytes and what mutation may do with them. Only `error` counts when it isn't empty.
struct MutationSiteMap {
  int gameVersionNumber = 0;
  int targetGame = 0;
  std::uint64_t firstGeneOffset = 0;
  std::uint64_t geneHeaderLength = 0;
  Bytes savedBytes;
  std::vector<std::uint64_t> geneStarts;  // one for each gene, then the end marker
  std::vector<MutationSite> sites;        // by offset
  std::vector<bool> mutableGenes;
  std::string error;

  void Build(const Genome& genome);
};

// The genes that a mutation covers: all of them, or those with the given positions.
std::vector<bool> SelectedGeneMask(const MutationSiteMap& map, bool allGenes,
                                   const std::vector<std::uint64_t>& geneIndices);
std::uint64_t CountSelectedGenes(const MutationSiteMap& map, bool allGenes,
                                 const std::vector<std::uint64_t>& geneIndices,
                                 std::uint64_t* mutableCount = nullptr);
