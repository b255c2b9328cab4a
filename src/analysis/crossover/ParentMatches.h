#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

class Genome;

// A genome bred in a game records its parents in its first gene. What each parent could have given it.

// Where the parents' files may lie, the best place first.
struct ParentPlaces {
  std::string childPath;                           // empty for an untitled genome
  std::function<std::string()> getGeneticsFolder;  // only asked when it is needed
  std::vector<std::string> openPaths;              // of genomes in other windows
};
// The files of mother and father; empty where there is none.
std::array<std::string, 2> FindParentGenomeFiles(const Genome* child, const ParentPlaces& places);

enum class ParentMatch { Mother, Father, Both, NoExactMatch, ParentageHeader };
constexpr std::array<const char*, 5> kParentMatchLabels = {"Mother", "Father", "Both", "No exact match",
                                                           "Parentage header"};

struct GeneOrigin {
  ParentMatch match = ParentMatch::NoExactMatch;
  std::array<std::vector<std::size_t>, 2> positions;  // of the same gene in mother and father
};
// For each gene of the child. Genes are the same when all bytes are, but for their generation.
std::vector<GeneOrigin> FindGeneOrigins(const Genome& child, const Genome& mother, const Genome& father);

std::string FormatMatchPositions(const std::vector<std::size_t>& positions);  // "#3, #7 (ambiguous)"
std::string CountOrigins(const std::vector<GeneOrigin>& origins);
