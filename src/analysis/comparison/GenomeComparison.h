#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "model/core/FieldDifference.h"
#include "model/core/GeneKey.h"
#include "model/core/Genome.h"

enum class DifferenceType {
  Added,     // only in the right genome
  Removed,   // only in the left genome
  Changed,   // in both; also when no field differs
  Reordered  // in both, with equal fields, in another order
};

// A gene of one genome, or a pair of genes with the same key.
struct GeneDifference {
  DifferenceType type = DifferenceType::Changed;
  GeneKey key;
  int leftIndex = -1;  // -1 where the gene is absent
  int rightIndex = -1;
  bool moved = false;    // the pair stands outside the longest run of pairs in the same order
  int organNumber = -1;  // of an organ gene: how many organ genes stand before it
  const Gene* leftGene = nullptr;
  const Gene* rightGene = nullptr;
  std::vector<FieldDifference> fields;  // of a pair that differs or moved: all of them
  bool isModified = false;              // one of them differs
};

struct ComparisonResult {
  std::vector<GeneDifference> differences;
  std::string leftLabel;
  std::string rightLabel;
  int leftGeneCount = 0;
  int rightGeneCount = 0;
  // For whoever keeps the result: the differences point at the genes.
  std::unique_ptr<Genome> leftGenome;
  std::unique_ptr<Genome> rightGenome;
};

// Hears how many of the genes are done; false stops the comparison, which then gives what it has found.
using ComparisonProgressCallback = std::function<bool(int done, int total, std::string_view message)>;

// Genes are matched by key. Where several have the same one, those that are most alike belong together.
ComparisonResult CompareGenomes(const ComparisonProgressCallback& progress, const Genome& left,
                                const Genome& right);

struct DifferenceCounts {
  int added = 0;
  int removed = 0;
  int modified = 0;
  int reordered = 0;
};
DifferenceCounts CountDifferences(const ComparisonResult& result);

double ComputeSimilarity(const ComparisonResult& result);  // in percent
