#pragma once
#include <vector>

#include "analysis/crossover/CrossoverTexts.h"

namespace Crossover {

enum class LinkColumn : int {
  ThisGene,
  PartnerGene,
  ThisPosition,
  PartnerPosition,
  CrossoverHere,
  CrossoverThere,
  Affected
};

struct LinkSort {
  int column = -1;  // a LinkColumn; -1 before the user chose one
  bool ascending = false;

  // What a click on a column's title does.
  void Click(int clicked);
};

// The links that are out of order, sorted for the list.
std::vector<std::size_t> ListCrossedLinks(const Analysis& analysis, const CrossoverTextUtils::Rows& rows,
                                          const std::vector<int>& linkCounts, const LinkSort& sort);

}  // namespace Crossover
