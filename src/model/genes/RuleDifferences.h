#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "model/vocabulary/SVRule.h"

// Adds a row "<name> Line 3" for each line in which the rules differ. Game 0 means none.
inline void AppendRuleDifferences(std::vector<FieldDifference>& rows, std::string_view name,
                                  const SVRule& left, const SVRule& right, int game) {
  for (FieldDifference& line : CompareSVRules(left, right, game)) {
    line.fieldName = std::string(name) + " " + line.fieldName;
    rows.push_back(std::move(line));
  }
}
