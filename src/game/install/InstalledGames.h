#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "game/GameTypes.h"

// The folders where the games keep the genomes of their creatures. Nothing here asks a game: what a bridge
// once told about Creatures 1 and 2 is remembered (GetCachedBridgeValue).

// The user's own choice for Creatures 1, 2 and 3 / Docking Station; empty = found automatically.
using GeneticsFolders = std::array<std::string, 3>;

// A folder below "steamapps/common" of any Steam library; empty when none has it.
std::string FindSteamGameFolder(std::string_view subPath);

std::string FindDefaultGeneticsFolder(GameType game);
std::string GetGeneticsFolder(const GeneticsFolders& chosen, GameType game);  // None: of any game

// A folder to look into, and how to call it.
struct NamedFolder {
  std::string label;
  std::string path;  // empty when it is not known
};
// A folder that Creatures 1 or 2 was installed with.
NamedFolder GetEngineInstallValue(GameType game, std::string_view key);
// Of Creatures 2, which has some folders beside its program.
std::string FolderBesideExecutable(std::string_view name);
// Where Creatures 1 or 2 may keep the genomes of its creatures, the best first.
std::vector<NamedFolder> GetBridgeGenomeFolders(GameType game);

// Whether the running game has a genome file of this name already.
bool GenomeFileExistsInGenetics(GameType game, const std::string& fileName);

struct GenomeFileLookup {
  std::string path;  // the last one tried when nothing was found
  bool found = false;
  bool inWorldFolder = false;  // else in the folder that all worlds share
};
// The genome of a creature in the running game of the Creatures 3 family. `trace` gets a line for each place.
GenomeFileLookup FindGenomeInGenetics(const std::string& moniker, const std::string& worldName,
                                      std::string* trace = nullptr);

// The genome file of a living creature of any game, empty when there is none.
std::string FindLiveGenome(GameType game, const std::string& moniker, const std::string& worldName);
