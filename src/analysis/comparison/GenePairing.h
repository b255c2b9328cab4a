#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <vector>

class Gene;

// Pairs the genes of two genomes that have the same type, subtype and ID.

using GeneGroup = std::vector<const Gene*>;

enum class GenerationField { Counts, Ignored };

// In how many fields two genes differ. The groups must outlive it, and their genes be of one type.
class GeneDistances {
 public:
  GeneDistances(const GeneGroup& left, const GeneGroup& right, GenerationField generation);
  std::int64_t Get(std::size_t left, std::size_t right) const;

 private:
  // By field, the hashes of value and text. Two that collide by chance could only make a pair less fitting.
  struct FieldNumbers {
    std::size_t value, text;
  };
  using GeneNumbers = std::vector<FieldNumbers>;

  const GeneGroup& m_left;
  const GeneGroup& m_right;
  GenerationField m_generation;
  std::array<std::vector<GeneNumbers>, 2> m_numbers;  // empty where pairs are compared one by one
};

// Larger groups are paired without looking at their fields.
constexpr std::size_t kLargestComparedGroup = 300;

// A number for a gene of the left group and one of the right.
using PairMeasure = std::function<std::int64_t(std::size_t left, std::size_t right)>;

// The partner of each left gene in the right group, or -1. As many genes as possible get one; then as few
// pairs as possible have a distance, then the sum of the distances is the smallest, then that of `tieBreak`,
// which must stay below the size of the larger group.
std::vector<int> PairGenes(const GeneGroup& left, const GeneGroup& right, const PairMeasure& distance,
                           const PairMeasure& tieBreak);

// The column of each row of a square table in the assignment with the smallest sum.
using CostTable = std::vector<std::vector<std::int64_t>>;
std::vector<int> SolveAssignment(const CostTable& costs);
