/*
 * Joins gene positions into a short list for messages and replaces those beyond the limit with a
 * count.
 */
#include "analysis/validation/GeneNumbers.h"

#include <algorithm>

std::string FormatGeneNumbers(const std::vector<std::size_t>& positions, std::size_t most) {
  const std::size_t named = std::min(positions.size(), most);
  std::string text;
  // The comparison uses the full size, so " and #" comes before the last number only if none is
  // cut off.
  for (std::size_t i = 0; i < named; ++i)
    text += (i == 0 ? "#" : i + 1 == positions.size() ? " and #" : ", #") + std::to_string(positions[i]);
  if (named < positions.size()) text += " and " + std::to_string(positions.size() - named) + " more";
  return text;
}
