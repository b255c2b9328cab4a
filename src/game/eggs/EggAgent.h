#pragma once
#include <string>
#include <vector>

#include "utils/SafeFile.h"

class Genome;

// An egg for the egg layer of the Creatures 3 family: an archive with everything that the game installs
// before it lays the egg. Names are ISO-8859-1, as the game keeps them; paths are UTF-8.

enum class EggIcon { BreedHead, CustomImages, Blank };

struct EggAgentOptions {
  std::string eggName;
  std::string geneticsFileName;  // what the game calls the genome, without extension
  std::string animation;         // of the icon; empty means "0"
  bool includeCaptions = false;

  EggIcon icon = EggIcon::BreedHead;
  std::string maleImagePath;
  std::string femaleImagePath;  // empty = the male's

  bool includeBreedFiles = false;
  std::vector<std::string> imageFolders;  // of the game, the best first
  std::vector<std::string> bodyDataFolders;

  // The game crosses the genome with this one each time it lays the egg.
  struct Father {
    const Genome* genome = nullptr;  // null = no cross
    std::string geneticsFileName;
    Bytes genomeFile;   // carried as they are
    Bytes captionFile;  // may be empty
  } father;
};

bool WriteEggAgentFile(std::string& error, const std::string& path, const Genome& genome,
                       const EggAgentOptions& options);

// A file name that every game can hold, in ISO-8859-1. What it can't hold becomes "_".
std::string ToGameFileName(std::string_view name);
// Whether the games take two names for one file.
bool IsSameGameFile(std::string_view a, std::string_view b);
