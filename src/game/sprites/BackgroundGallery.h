#pragma once
#include <string>

#include "game/sprites/RgbImageBuffer.h"

// The world of Creatures 1 and 2 is one wide picture, kept as a gallery of equal tiles that stand column by
// column:
//   "Back.spr"  u16 tiles, headers, palette indices; the colours are in "PALETTE.DTA"
//   "Back.S16"  u32 flags (1: RGB565), u16 tiles, headers, 16-bit colours
//   header: u32 offset, u16 width, u16 height

struct BackgroundGallery {
  int game = 1;  // or 2
  std::string path;
  std::string palettePath;  // of Creatures 1
  int worldWidth = 0;
  int worldHeight = 0;
};
bool LoadBackgroundGallery(const BackgroundGallery& gallery, RgbImageBuffer& image, std::string& error);
