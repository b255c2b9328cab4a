/*
 * Finds which gene IDs are in use and which is free, and changes the number in a description to
 * match. IDs count per pair of type and subtype, so genes of different subtypes can share one.
 */
#include "model/queries/GeneIds.h"

#include <algorithm>
#include <cctype>

#include "model/core/Genome.h"
#include "model/vocabulary/FieldValueTexts.h"

GeneIdSet GetGeneIds(const Genome& genome, std::uint8_t type, std::uint8_t subtype) {
  GeneIdSet taken;
  for (const Gene* gene : genome.GetGenesOfSubtype(type, subtype)) taken.set(gene->gene_id);
  return taken;
}

std::optional<std::uint8_t> FindFreeGeneId(const GeneIdSet& taken) {
  if (taken.all()) return std::nullopt;
  for (int id = 1; id < 256; ++id)
    if (!taken[id]) return static_cast<std::uint8_t>(id);
  // Reached only when 0 alone is free.
  return std::uint8_t{0};
}

std::optional<std::uint8_t> FindFreeGeneId(const Genome& genome, std::uint8_t type, std::uint8_t subtype) {
  return FindFreeGeneId(GetGeneIds(genome, type, subtype));
}

std::string RenumberDescription(const std::string& description, int oldId, int newId) {
  const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  const std::size_t width =
      std::find_if_not(description.begin(), description.end(), isDigit) - description.begin();
  // "012 Sleep" with old ID 12 and new ID 13 becomes "013 Sleep". A number that ends the text or
  // has no blank after it stays as it is.
  if (width < 3 || width > 4 || width == description.size()) return description;
  if (!std::isspace(static_cast<unsigned char>(description[width]))) return description;
  if (std::stoi(description.substr(0, width)) != oldId) return description;
  return PadNumber(static_cast<std::size_t>(newId), width) + description.substr(width);
}
