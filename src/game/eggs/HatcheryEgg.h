#pragma once
#include <cstdint>
#include <string>

#include "utils/SafeFile.h"

// An egg for the Hatchery of Creatures 1 or 2, with one genome. model/formats/EggFile reads it.
struct HatcheryEgg {
  std::uint8_t sex = 0;  // 0 random, 1 male, 2 female
  std::uint8_t image = 0;
  std::string moniker;  // four letters or digits: who hatches
  std::string description;
  Bytes genome;
};

Bytes BuildEggFile(const HatcheryEgg& egg);
bool WriteEggFile(const std::string& path, const HatcheryEgg& egg, std::string& error);

// Where monikers are taken already. Folders that are unknown are empty.
struct EggNeighbours {
  std::string eggPath;  // the file to be written, whose own moniker doesn't count, and the eggs beside it
  std::string eggsFolder;
  std::string geneticsFolder;
};
// Always the same for a genome as long as it is free. Empty when none is left.
std::string ChooseEggMoniker(const Bytes& genome, const EggNeighbours& neighbours);
