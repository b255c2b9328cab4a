/*
 * Finds the C16 sprite of a gallery, scales two of its frames to tile height and keeps the pair in
 * a map, under the file's identity and the display scale. A file that fails to load keeps its
 * entry of invalid bitmaps, so it is not tried again under that key.
 */
#include "ui/game/MetaroomTileImages.h"

#include <algorithm>

#include "game/world/WorldFiles.h"
#include "ui/game/GameImages.h"

namespace {

constexpr int kMaximumWidth = 1000;

wxBitmap MakeTile(const SpriteFrame& frame, double contentScale) {
  const double height = std::max(1.0, MetaroomTileImages::kHeight * contentScale);
  const double width = std::max(1.0, frame.width * height / frame.height);
  if (width > kMaximumWidth * contentScale) return {};
  const auto round = [](double size) { return static_cast<int>(size + 0.5); };
  return wxBitmap(ToImage(frame).Scale(round(width), round(height), wxIMAGE_QUALITY_HIGH),
                  wxBITMAP_SCREEN_DEPTH, contentScale);
}

}  // namespace

const MetaroomTileImages::Tile& MetaroomTileImages::Get(const std::string& gallery,
                                                        const std::string& worldName, double contentScale) {
  const std::string path =
      gallery.empty() ? gallery : FindGameFile("Images Directory", gallery, ".c16", worldName);
  const std::string key = GetFileIdentity(path) + "*" + std::to_string(contentScale);
  // A missing path shares one entry under the empty key. References into a std::map survive later
  // insertions, so earlier results stay valid.
  const auto [place, isNew] = m_tiles.try_emplace(path.empty() ? path : key);
  if (!isNew || path.empty()) return place->second;
  std::vector<SpriteFrame> frames;
  std::string error;
  if (!LoadC16Sprite(path, frames, error)) return place->second;
  // The first frame is for the game's own list.
  const auto make = [&](std::size_t frame) {
    // A file of two frames gives its last one, index 1, for both tiles.
    return MakeTile(frames[std::min(frame, frames.size() - 1)], contentScale);
  };
  place->second = {make(1), make(2)};
  return place->second;
}
