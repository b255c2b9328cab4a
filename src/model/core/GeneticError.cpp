/*
 * Collects reading errors by gene position, up to a limit, and mirrors them into the gene being
 * read; the rest turns stored numbers into names and labels for display.
 */
#include "model/core/GeneticError.h"

#include "model/core/Gene.h"

void GeneticErrorLog::Add(std::uint64_t geneIndex, std::string_view category, std::string_view typeName,
                          const GeneticError& error) {
  // Asked before counting, so error number 100,000 is still listed and the next one is merely
  // counted.
  const bool isListed = !IsFull();
  ++totalCount;
  if (!isListed) return;
  const auto [entry, isNew] = genes.try_emplace(geneIndex);
  if (isNew) {
    entry->second.category = category;
    entry->second.typeName = typeName;
    entry->second.geneIndex = static_cast<int>(geneIndex);
  }
  entry->second.errors.push_back(error);
  // Without a current gene the error stays in the log alone. A second error for the same field
  // replaces the values noted in the gene, while the log keeps both.
  if (!currentGene) return;
  currentGene->fieldsReadDifferently.insert(error.field);
  currentGene->valuesReadDifferently[error.field] = {error.storedValue, error.readValue, error.minValue,
                                                     error.maxValue};
}

// For a character field 65 becomes 'A', but 200 stays a number, as do control characters that
// can't be shown.
std::string FormatStoredByte(const GeneticError& error, int value) {
  if (error.validValues.empty() || value < 32 || value > 126) return std::to_string(value);
  return {'\'', static_cast<char>(value), '\''};
}

const std::vector<int>& GetTargetGames() {
  static const std::vector<int> games{0, 1, 2};
  return games;
}

std::string GetTargetGameName(int targetGame) {
  switch (targetGame) {
    case 1:
      return "Creatures Village / Playground";
    case 2:
      return "Creatures Adventures";
    default:
      return "Creatures 3 / Docking Station";
  }
}

// The same number can mean different things: 4 is "Scared" among the six and "Surprise" among the
// twelve.
const std::vector<std::string>& GetFacialExpressionNames(int targetGame) {
  static const std::vector<std::string> six{"Normal", "Happy", "Sad", "Angry", "Scared", "Sleepy"};
  static const std::vector<std::string> twelve{"Normal",      "Happy",  "Sad",         "Angry",
                                               "Surprise",    "Sleepy", "Very Sleepy", "Very Happy",
                                               "Mischievous", "Scared", "Ill",         "Hungry"};
  return targetGame == 0 ? six : twelve;
}

// Drives and amounts alternate: slot 5 is odd and 5 / 2 + 1 = 3, so it is "Amount 3".
std::string DriveSlotLabel(std::uint64_t slot) {
  return (slot % 2 == 0 ? "Drive " : "Amount ") + std::to_string(slot / 2 + 1);
}
