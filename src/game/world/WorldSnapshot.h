#pragma once
#include <string>
#include <vector>

// What is known of the world of a running game. Texts are UTF-8.

// An agent that marks a place worth a visit.
struct FavouritePlace {
  int species = 0;
  std::string gallery;  // its sprite, which also names the place
  long order = 0;
};

// The worlds of the Creatures 3 family are made of rooms, each with a background of its own.
struct MetaroomInfo {
  int id = 0;  // kOffMap for whatever is in no room or carried
  int x = 0;
  int y = 0;
  int width = 0;
  int height = 0;
  std::string background;
  std::vector<FavouritePlace> places;
};
constexpr int kOffMap = -1;

// A creature or an egg.
struct CreatureInfo {
  bool isEgg = false;
  std::string moniker;
  std::string name;
  double x = 0;
  double y = 0;
  int metaroom = kOffMap;
  int genus = 0;  // 1 norn, 2 grendel, 3 ettin
  int sex = 0;    // 1 male, 2 female
  bool carried = false;
  bool onMap = true;
  bool showParents = true;  // where the game tells those of an egg
  std::string motherMoniker = {};
  std::string motherName = {};
  std::string fatherMoniker = {};
  std::string fatherName = {};
};

struct WorldSnapshot {
  std::vector<MetaroomInfo> metarooms;  // as they are shown; the off-map entry, if any, is the last
  std::vector<CreatureInfo> creatures;  // then eggs
  std::string inventoryGallery;         // a sprite to show what is carried
  std::string worldName;
  int width = 0;  // of Creatures 1 and 2, whose world is one picture
  int height = 0;

  const MetaroomInfo* FindMetaroom(int id) const;
  // Those that a metaroom shows.
  std::vector<CreatureInfo> GetCreaturesIn(int metaroom) const;
};

// A tile of the list of metarooms: a favourite place, or a metaroom without one.
struct MetaroomTile {
  int metaroom = 0;
  std::string gallery;  // empty without a place
  std::string label;
};
std::vector<MetaroomTile> ArrangeMetaroomTiles(const std::vector<MetaroomInfo>& metarooms);

std::string GetPlaceLabel(std::string_view gallery);
std::string GetMetaroomLabel(const MetaroomInfo& metaroom);
