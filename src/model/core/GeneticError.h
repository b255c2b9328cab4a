#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

class Gene;

// One field of a gene that the game reads as another value than the stored one.
struct GeneticError {
  std::string field;
  int storedValue = 0;
  int readValue = 0;
  int minValue = 0;
  int maxValue = 0;
  std::string validValues;  // for character fields: what the game accepts, shown instead of the range
  std::string explanation;  // written by the check of the whole genome
  std::string description;  // a complete line, used instead of the composed one
  bool fromWholeGenomeCheck = false;
};

struct GeneErrorEntry {
  std::string category;
  std::string typeName;
  int geneIndex = 0;
  std::uint64_t uniqueId = 0;  // of the gene, which may move; 0 until a genome has the log
  std::vector<GeneticError> errors;
};

// The genetic errors of one genome, by gene position.
struct GeneticErrorLog {
  std::map<std::uint64_t, GeneErrorEntry> genes;
  int totalCount = 0;
  Gene* currentGene = nullptr;  // the gene being read; set only while its body is read

  // A damaged file can hold millions of errors. Beyond this many they are counted, but not listed.
  static constexpr int kMostListed = 100'000;
  bool IsFull() const { return totalCount >= kMostListed; }

  void Add(std::uint64_t geneIndex, std::string_view category, std::string_view typeName,
           const GeneticError& error);
};

// The value in decimal, or as a quoted character where the field holds characters.
std::string FormatStoredByte(const GeneticError& error, int value);

const std::vector<int>& GetTargetGames();
std::string GetTargetGameName(int targetGame);

// Names by expression number: 6 for Creatures 3 / Docking Station (0), 12 for the other target games.
const std::vector<std::string>& GetFacialExpressionNames(int targetGame);

// "Drive 1", "Amount 1" ... "Amount 4" for the eight drive bytes of a facial expression gene.
std::string DriveSlotLabel(std::uint64_t slot);
