#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// One TAG or ARRAY of a game's ".catalogue" file.
struct CatalogueEntry {
  std::string name;
  bool isArray = false;
  bool isOverride = false;
  int declaredCount = -1;            // of an ARRAY
  std::vector<std::string> strings;  // escapes resolved, bytes as in the file (ISO 8859-1)
  std::vector<std::pair<std::size_t, std::size_t>> spans;  // of each string in the text, quotes included
};

// On failure the error names the line, counted from 0, and the entries before it stay in the list.
bool ParseCatalogue(std::string_view text, std::vector<CatalogueEntry>& entries, std::string& error);

// The last entry of that name, since a later one overrides an earlier one.
const CatalogueEntry* FindCatalogueEntry(const std::vector<CatalogueEntry>& entries, std::string_view name);

constexpr std::string_view kChemicalNamesArray = "chemical_names";

// 256 chemical names in UTF-8; numbers where the array ends early.
std::vector<std::string> GetChemicalNamesFromCatalogue(const CatalogueEntry& entry);

// The template with its chemical names replaced and every other byte kept. False when the template has no
// array of 256 chemical names.
bool BuildChemicalCatalogue(std::string_view templateText, const std::vector<std::string>& names,
                            std::string& catalogue, std::string& error);
