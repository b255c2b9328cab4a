#pragma once
#include <string>
#include <vector>

#include "utils/SafeFile.h"

// One picture of a sprite: rows from the top, each pixel R, G, B, A. Clear pixels are all zero.
struct SpriteFrame {
  int width = 0;
  int height = 0;
  Bytes pixels;
};

// ".c16", the sprites of the Creatures 3 family:
//   u32 format (2 RGB555, 3 RGB565), u16 frames, a header for each frame, runs of pixels
//   header: u32 offset of the first line, u16 width, u16 height, u32 offsets of the other lines
//   run:    u16 (bit 0: coloured, the rest: pixels), the colours if any
bool DecodeC16Sprite(const Bytes& bytes, std::vector<SpriteFrame>& frames, std::string& error);
bool LoadC16Sprite(const std::string& path, std::vector<SpriteFrame>& frames, std::string& error);
