/*
 * Sets up a small fixed world twice: as folders and genome files on disk, and as a World in
 * memory. Both sides take their monikers from the same tables, so a creature and its genome file
 * agree as long as the game number is the same. MakeFolders has to run before Conceive can find a
 * genome or a place for the copy. After that the World methods change the lists of creatures and
 * eggs.
 */
#include "standins/World.h"

#include <algorithm>
#include <fstream>

#include "standins/Pictures.h"

namespace fs = std::filesystem;

namespace {

struct Cast {
  const char* name;
  const char* c3;
  const char* old;  // of Creatures 1 and 2
  int mother;       // rows, -1 for strangers
  int father;
  // 2 in the rows that serve as mothers, 1 in the one that serves as father.
  int sex;
};
// The order matters: parents are given as rows of this table, MakeGenomes treats rows 0 and 1
// apart, and the first row starts as the selected creature.
constexpr Cast kCast[] = {
    {"Fern", "001-fern-a4kqz-8m2xw-ltv5r-7cypd", "1ABC", -1, -1, 2},
    {"Moss", "001-moss-b7hnw-3k9ze-pqx4t-2vmra", "2DEF", -1, -1, 1},
    {"Ren\u00e9e | Thyme", "002-dawn-c2yvt-5r8pn-wzk6m-9hqxe", "3GHI", 0, 1, 2},
    {"", "002-dusk-d9xme-4t7vk-hnq2z-6wrpy", "4JKL", 2, 1, 1},
};
constexpr const char* kEggs[][2] = {{"003-leaf-e5wzr-2p6hx-ktm8v-4nqya", "5MNO"},
                                    {"003-seed-f8pnq-7v3yk-zrx5w-9tmhe", "6PQR"}};

constexpr struct {
  const char* number;
  const char* source;
} kScripts[] = {
    {"3 4 0 1000", "inst\nnewc 4 targ 1 ov01 0\nborn\n"},
    {"3 4 1 9", "doif ov00 eq 3 newc 4 ownr 1 ov01 0 endi\n"},
    {"3 4 0 9", "doif ov00 eq 3 newc 4 ownr 1 ov01 0 endi\n"},
    {"2 14 6 5", "doif totl 4 1 0 ge 4 stop endi\nseta va16 targ\nmesg wrt+ targ 256 va00 0 0\n"},
    {"2 3 11 256", "setv va80 rand 0 8\nnewc 4 targ 1 va80 _p1_\n"},
};

constexpr const char* kSubFolders[] = {"Sounds",
                                       "Images",
                                       "Genetics",
                                       "Body Data",
                                       "Overlay Data",
                                       "Backgrounds",
                                       "Catalogue",
                                       "Bootstrap/001 World",
                                       "My Worlds",
                                       "My Creatures",
                                       "My Agents",
                                       "Journal",
                                       "Creature Galleries",
                                       "Users",
                                       "Shaders",
                                       "My Worlds/Garden/Genetics",
                                       "Eggs",
                                       "Palettes"};

void Write(const fs::path& path, std::string_view text) {
  fs::create_directories(path.parent_path());
  std::ofstream(path, std::ios::binary) << text;
}

// Throws when the sample or the folder of target is missing, so the folders must be made first.
void CopySample(const char* name, const fs::path& target) {
  fs::copy_file(fs::path(ORVANE_SAMPLES) / name, target, fs::copy_options::overwrite_existing);
}

std::string ToUpper(std::string text) {
  for (char& c : text)
    if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
  return text;
}

std::string GetMoniker(int game, int row) {
  return row < 0 ? std::string() : game == 3 ? kCast[row].c3 : kCast[row].old;
}

// One name is in capital letters, as some copies of the games write them.
void MakeGenomes(int game, const fs::path& genetics, const fs::path& nursery) {
  const std::string sample = "sample-c" + std::to_string(game) + ".gen";
  // The genome that Conceive("norn") copies.
  CopySample(sample.c_str(), genetics / "norn.gen");
  for (int row = 0; row < static_cast<int>(std::size(kCast)); ++row) {
    const std::string moniker = GetMoniker(game, row);
    // Row 0 goes to genetics and the others to the nursery, which differ only in game 3.
    CopySample(sample.c_str(), row == 0   ? genetics / (moniker + ".gen")
                               : row == 1 ? nursery / (ToUpper(moniker) + ".GEN")
                                          : nursery / (moniker + ".gen"));
  }
  for (const auto& egg : kEggs)
    CopySample(sample.c_str(), nursery / (std::string(egg[game == 3 ? 0 : 1]) + ".gen"));
}

}  // namespace

std::uint32_t ToNumber(std::string_view moniker) {
  std::uint32_t number = 0;
  // The first character becomes the lowest byte: "1ABC" gives 0x43424131. Characters after the
  // fourth are ignored, and a shorter moniker leaves the upper bytes zero. The unsigned cast keeps
  // bytes from 0x80 on from setting higher bits.
  for (std::size_t i = 0; i < 4 && i < moniker.size(); ++i)
    number |= static_cast<std::uint32_t>(static_cast<unsigned char>(moniker[i])) << 8 * i;
  return number;
}

// The pointer leads into the vector, so it is good only until creatures are added or removed. Eggs
// are not searched.
Creature* World::FindCreature(std::string_view moniker) {
  const auto found = std::ranges::find(creatures, moniker, &Creature::moniker);
  return found == creatures.end() ? nullptr : &*found;
}

std::string World::GetName(std::string_view moniker) {
  const Creature* creature = FindCreature(moniker);
  return creature ? creature->name : std::string();
}

bool World::Remove(const std::string& moniker) {
  const auto isMeant = [&](const auto& being) { return being.moniker == moniker; };
  // The sum makes both lists get searched, where || would skip the eggs once a creature was found.
  // The genome file stays on disk.
  const bool removed = std::erase_if(creatures, isMeant) + std::erase_if(eggs, isMeant) > 0;
  if (selected == moniker) selected.clear();
  return removed;
}

// The egg must be an element of eggs itself, not a copy, since its index comes from its address.
// Its data is copied before the erase, after which the reference no longer stands for this egg.
void World::Hatch(const Egg& egg) {
  creatures.push_back({egg.moniker, "", egg.mother, egg.father, 1, egg.room, egg.x, egg.y});
  eggs.erase(eggs.begin() + (&egg - eggs.data()));
}

std::string World::Conceive(const std::string& genome) {
  const fs::path source = genetics / (genome + ".gen");
  // A slash is refused so that the name cannot lead out of the genetics folder. A refused call
  // uses up no number.
  if (genome.find('/') != std::string::npos || !fs::is_regular_file(source)) return {};
  const std::string number = std::to_string(++born);
  // The first birth gives 004-kind-00001-aaaaa-bbbbb-ccccc in game 3 and 9AZB in the others, the
  // 27th 9BZB. The short form repeats after 676 births, and the long one has room for numbers up
  // to 99999.
  const std::string moniker =
      game == 3 ? "004-kind-" + std::string(5 - number.size(), '0') + number + "-aaaaa-bbbbb-ccccc"
                : "9" + std::string(1, static_cast<char>('A' + born / 26 % 26)) + 'Z' +
                      static_cast<char>('A' + born % 26);
  // The count starts again with each World, so a file left by an earlier one may be replaced.
  fs::copy_file(source, nursery / (moniker + ".gen"), fs::copy_options::overwrite_existing);
  return moniker;
}

World MakeWorld(int game, const fs::path& folder) {
  World world;
  world.game = game;
  world.genetics = folder / "Genetics";
  // Must name the same folder that MakeFolders passes to MakeGenomes as the nursery.
  world.nursery = game == 3 ? folder / "My Worlds/Garden/Genetics" : world.genetics;
  int position = 0;
  for (const Cast& row : kCast) {
    // Creatures alternate between the rooms: x is 1000 and 1600 in room 12, 3300 and 3900 in room
    // 15. position goes on counting for the eggs, which land at 2200 and 2500.
    const int room = position % 2 == 0 ? 12 : 15;
    const int x = (room == 12 ? 1000 : 3000) + 300 * position;
    world.creatures.push_back({GetMoniker(game, position), row.name, GetMoniker(game, row.mother),
                               GetMoniker(game, row.father), row.sex, room, x, 900});
    ++position;
  }
  for (const auto& egg : kEggs)
    world.eggs.push_back(
        {egg[game == 3 ? 0 : 1], GetMoniker(game, 0), GetMoniker(game, 1), 12, 1000 + 300 * position++, 950});
  world.selected = world.creatures.front().moniker;
  for (const auto& script : kScripts) world.scripts[script.number] = script.source;
  return world;
}

GameFolders MakeFolders(const fs::path& root, const std::string& gameName) {
  GameFolders folders;
  folders.home = root / "home";
  const fs::path steam = folders.home / ".local/share/Steam";
  const fs::path library = root / "library";
  const fs::path games = library / "steamapps/common";
  folders.games[0] = games / "Creatures The Albian Years/Creatures 1";
  folders.games[1] = games / "Creatures The Albian Years/Creatures 2";
  folders.games[2] = games / "Creatures Docking Station/Docking Station";
  for (int game = 1; game <= 3; ++game) {
    const fs::path& folder = folders.games[game - 1];
    for (const char* name : kSubFolders) fs::create_directories(folder / name);
    MakeGenomes(game, folder / "Genetics",
                game == 3 ? folder / "My Worlds/Garden/Genetics" : folder / "Genetics");
    MakePictures(game, folder);
  }
  CopySample("machine.cfg", folders.games[2] / "machine.cfg");
  CopySample("user.cfg", folders.games[2] / "user.cfg");
  // Appended after the copy, which would otherwise wipe it. As the copy starts afresh, a second
  // run on the same root does not pile up lines.
  std::ofstream(folders.games[2] / "machine.cfg", std::ios::app) << "\"Game Name\" \"" << gameName << "\"\n";
  Write(folders.home / ".creaturesengine/port", "20001\n");
  // Names the library folder above steamapps/common, where the three games were just put.
  Write(steam / "steamapps/libraryfolders.vdf",
        "\"libraryfolders\"\n{\n\t\"0\"\n\t{\n\t\t\"path\"\t\t\"" + library.string() + "\"\n\t}\n}\n");
  return folders;
}
