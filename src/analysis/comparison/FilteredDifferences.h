#pragma once
#include <vector>

#include "analysis/comparison/GenomeComparison.h"

// Minor changes that the user can hide.
struct ComparisonFilter {
  bool hidePositionOnly = false;
  bool hideBrainUpdateTime = false;
};

// A difference as the window lists it. It points into the result.
struct FilteredDifference {
  const GeneDifference* gene = nullptr;
  DifferenceType type = DifferenceType::Changed;  // another one when its only changes are hidden
  bool hidesUpdateTime = false;

  // Those that aren't hidden.
  std::vector<const FieldDifference*> GetFields() const;
  std::vector<const FieldDifference*> GetChangedFields() const;
};

// Pairs without any difference are left out.
std::vector<FilteredDifference> FilterDifferences(const ComparisonResult& result, ComparisonFilter filter);
