#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// The little world that all stand-ins share, as one game sees it. It knows no scripts: the answers do.

struct Creature {
  std::string moniker;
  std::string name;
  std::string mother;
  std::string father;
  int sex = 1;
  int room = 12;
  int x = 0;
  int y = 0;
};

struct Egg {
  std::string moniker;
  std::string mother;
  std::string father;
  int room = 12;
  int x = 0;
  int y = 0;
};

struct World {
  int game = 3;
  std::string gameName;
  std::string name = "Garden";
  std::filesystem::path genetics;  // of the game, where requests find genomes by name
  std::filesystem::path nursery;   // where the genomes of the living lie
  std::vector<Creature> creatures;
  std::vector<Egg> eggs;
  std::string selected;  // moniker
  std::map<std::string, std::string> scripts;
  int born = 0;  // for new monikers

  Creature* FindCreature(std::string_view moniker);
  std::string GetName(std::string_view moniker);  // empty for a stranger
  bool Remove(const std::string& moniker);
  void Hatch(const Egg& egg);  // one of this world

  // A moniker of its own and a copy of the named genome; empty when the game has no such genome.
  std::string Conceive(const std::string& genome);
};

// The world as it is at the start, in the folder of a game that MakeFolders has made.
World MakeWorld(int game, const std::filesystem::path& folder);

// Creates the folders of all games below this one, with a home for their player, and genomes from the
// samples.
struct GameFolders {
  std::filesystem::path home;
  std::filesystem::path games[3];  // by game
};
GameFolders MakeFolders(const std::filesystem::path& root, const std::string& gameName);

// Creatures 1 and 2 keep the four characters of a moniker as a number.
std::uint32_t ToNumber(std::string_view moniker);
