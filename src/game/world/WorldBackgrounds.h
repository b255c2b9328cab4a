#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/GameTypes.h"
#include "game/sprites/MetaroomBackground.h"
#include "game/world/WorldSnapshot.h"

using PictureLevels = std::shared_ptr<const std::vector<RgbImageBuffer>>;  // never null

// The pictures of a world, read from the files of its game and kept as long as those stay the same. Asks no
// game.
class WorldBackgrounds {
 public:
  explicit WorldBackgrounds(PngDecoder decodePng) : m_decodePng(std::move(decodePng)) {}

  struct Background {
    PictureLevels levels = std::make_shared<std::vector<RgbImageBuffer>>();  // empty when there is none
    std::string log;  // then: where it was looked for, and what was wrong
  };
  Background GetMetaroom(const MetaroomInfo& metaroom, const std::string& worldName);
  Background GetOldWorld(GameType game, int width, int height);

  // Forgets those of other metarooms.
  void KeepOnly(const std::vector<MetaroomInfo>& metarooms);

 private:
  struct Entry {
    std::string key;  // what the picture was made from
    Background background;
    int lastShown = 0;
  };
  using Reader = std::function<bool(RgbImageBuffer& image, std::string& error)>;

  Background Update(int id, const std::string& key, const std::string& log, const Reader& read);
  void LimitMemory();

  PngDecoder m_decodePng;
  std::map<int, Entry> m_entries;
  int m_shownCount = 0;
};
