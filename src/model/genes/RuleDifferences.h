#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "model/core/FieldDifference.h"
#include "model/vocabulary/SVRule.h"

// Adds a row "<name> Line 3" for each line in which the rules differ. Game 0 means none.
inline void AppendRuleDifferences(std::vector<FieldDifference>& rows, std::string_view name,
                                  const SVRule& left, const SVRule& right, int game) {
  for (SVRuleLineDifference& line : CompareSVRules(left, right, game))
    rows.push_back(FieldDifference::Compared(std::string(name) + " Line " + std::to_string(line.line),
                                             std::move(line.leftText), std::move(line.rightText)));
}
