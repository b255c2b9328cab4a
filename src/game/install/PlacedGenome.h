#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "game/GameTypes.h"
#include "utils/SafeFile.h"

// A genome that the running game is to load lies in its Genetics folder, under a name that was free there.
struct PlacedGenome {
  std::string path;   // empty when it could not be written
  std::string name;   // for scripts: without folder and extension
  std::string error;  // for the user
};

// `genomeFile` is the name of the genome's own file, empty for a new genome. Creatures 1 and 2 take names of
// four characters, which are searched for from `seed` on.
PlacedGenome PlaceGenome(GameType game, const Bytes& genome, const std::string& genomeFile,
                         std::optional<std::uint64_t> seed = std::nullopt);
void RemovePlacedGenome(const PlacedGenome& genome);

// The same for the same genome.
std::uint64_t GetEggSeed(const Bytes& genome);
