/*
 * Reduces appearance genes to breeds, pairs of species and letter, and uses them in two ways: to
 * name the two head sprites of an egg's glyph and to search folders for breed files. Names are
 * compared in small letters, and a set of names already seen lets the earlier folder win.
 */
#include "game/eggs/BreedFiles.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>

#include "model/core/Genome.h"
#include "model/genes/AppearanceGene.h"
#include "model/genes/GenusGene.h"
#include "utils/LetterCase.h"

namespace fs = std::filesystem;

namespace {

constexpr int kSpeciesCount = 4;

// An appearance gene calls a Norn 0 or 4.
int GetSpecies(int genus) {
  // Genus 5 gives 5 % 4 = 1. The digit in a file name folds the same way, so "a40c" and "a00c" are
  // both species 0.
  return genus % kSpeciesCount;
}

std::string GetBreedLetter(int variety) {
  // Variety 2 gives "c" and 25 gives "z". From 26 on it is two hex digits, 26 giving "1A", so a
  // stem can have five characters.
  if (variety < 26) return std::string(1, static_cast<char>('a' + variety));
  char text[3];
  std::snprintf(text, sizeof text, "%02X", static_cast<unsigned>(variety) & 0xFFU);
  return text;
}

struct Breed {
  int species = 0;
  std::string letter = "a";
  auto operator<=>(const Breed&) const = default;
};

Breed GetBreed(const AppearanceGene& gene) {
  return {GetSpecies(gene.genus), GetBreedLetter(gene.variety)};
}

int GetSpecies(const Genome& genome) {
  const auto genes = GenesOf<GenusGene>(genome);
  return genes.empty() ? 0 : GetSpecies(genes.front()->genus);
}

// The first head gene of the genome's own species wins, then the first head gene of another
// species. With no head gene the letter stays "a".
Breed GetHeadBreed(const Genome& genome) {
  const int species = GetSpecies(genome);
  const AppearanceGene* head = nullptr;
  for (const AppearanceGene* gene : GenesOf<AppearanceGene>(genome)) {
    if (gene->region != 0) continue;
    if (GetSpecies(gene->genus) == species) return GetBreed(*gene);
    if (!head) head = gene;
  }
  return head ? GetBreed(*head) : Breed{species};
}

// `stem` in small letters.
bool IsOfBreeds(std::string_view stem, const std::set<Breed>& breeds) {
  const auto isBetween = [&](std::size_t i, char first, char last) {
    return stem[i] >= first && stem[i] <= last;
  };
  // The length is checked first because the lambda indexes the stem without a check.
  if (stem.size() < 4 || stem.size() > 5) return false;
  if (!isBetween(0, 'a', 'q') || !isBetween(1, '0', '7') || !isBetween(2, '0', '9')) return false;
  return breeds.contains({GetSpecies(stem[1] - '0'), std::string(stem.substr(3))});
}

}  // namespace

EggGlyphNames GetEggGlyphNames(const Genome& genome) {
  const Breed breed = GetHeadBreed(genome);
  const std::string end = "0" + breed.letter;
  return {"a" + std::to_string(breed.species) + end,
          "a" + std::to_string(breed.species + kSpeciesCount) + end};
}

std::vector<std::string> FindBreedFiles(const Genome& genome, const std::vector<std::string>& folders,
                                        std::span<const std::string_view> extensions) {
  std::set<Breed> breeds;
  for (const AppearanceGene* gene : GenesOf<AppearanceGene>(genome)) {
    Breed breed = GetBreed(*gene);
    // Hex digits come in capitals, but the stems they are compared with are in small letters.
    breed.letter = ToLowerAscii(breed.letter);
    breeds.insert(breed);
  }
  if (breeds.empty()) breeds.insert(GetHeadBreed(genome));

  std::vector<std::string> files;
  std::set<std::string> names;
  for (const std::string& folder : folders) {
    std::vector<std::string> found;
    std::error_code error;
    // With an error code nothing throws here: a folder that can't be opened adds no files, and an
    // error midway keeps what was found.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
      const fs::path name = ToLowerAscii(entry->path().filename().string());
      const std::string extension = name.extension().string();
      std::error_code status;
      if (!extension.empty() && std::ranges::find(extensions, extension.substr(1)) != extensions.end() &&
          IsOfBreeds(name.stem().string(), breeds) && fs::is_regular_file(entry->path(), status))
        found.push_back(entry->path().string());
    }
    // Directory order is unspecified, so sorting keeps the result the same from run to run.
    std::ranges::sort(found);
    for (std::string& path : found)
      if (names.insert(ToLowerAscii(fs::path(path).filename().string())).second)
        files.push_back(std::move(path));
  }
  return files;
}
