#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/GameTypes.h"
#include "game/install/InstalledGames.h"

// Files of a running game that its world map shows. Names come from the game: one that would lead out of its
// folders is never found. `log` gets a line for each place looked at.

// Of the Creatures 3 family, in the folders of a key ("Images Directory"); the world's own folder is the
// first.
std::string FindGameFile(std::string_view key, const std::string& name, std::string_view extension,
                         const std::string& worldName, std::string* log = nullptr);

// Of Creatures 1 and 2.
std::string FindInFolders(const std::vector<NamedFolder>& folders, const std::string& fileName,
                          std::string* log = nullptr);

// Changes with the file; empty for an empty path.
std::string GetFileIdentity(const std::string& path);

struct CreatureGenome {
  std::string path;        // empty when there is none
  bool isOwnFile = false;  // of an egg: no other creature is made from it
  std::string locations;   // where it was looked for, a line each
};
CreatureGenome FindCreatureGenome(GameType game, const std::string& moniker, const std::string& worldName);
