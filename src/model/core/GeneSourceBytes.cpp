/*
 * Stores a gene's file bytes and its rewritten record in one buffer, overlapping them where one
 * begins with the other.
 */
#include "model/core/GeneSourceBytes.h"

#include <algorithm>

GeneSourceBytes::GeneSourceBytes(int version, std::span<const std::uint8_t> source,
                                 std::span<const std::uint8_t> parsed)
    : gameVersion(version), m_sourceLength(source.size()), m_parsedStart(0), m_parsedLength(parsed.size()) {
  // Mostly one is the beginning of the other.
  const auto& longer = source.size() >= parsed.size() ? source : parsed;
  // With 40 source bytes whose first 38 equal the parsed ones, 40 bytes are kept and both views
  // start at 0. If they differ, 78 are kept and the parsed view starts at 40.
  const std::size_t common = std::min(source.size(), parsed.size());
  if (std::equal(source.begin(), source.begin() + static_cast<std::ptrdiff_t>(common), parsed.begin())) {
    m_bytes.assign(longer.begin(), longer.end());
    return;
  }
  m_bytes.reserve(source.size() + parsed.size());
  m_bytes.assign(source.begin(), source.end());
  m_bytes.insert(m_bytes.end(), parsed.begin(), parsed.end());
  m_parsedStart = source.size();
}
