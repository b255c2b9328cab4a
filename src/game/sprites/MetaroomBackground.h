#pragma once
#include <functional>
#include <span>
#include <string>

#include "game/sprites/RgbImageBuffer.h"

// ".blk" and ".blk32", the backgrounds of the Creatures 3 family, made of tiles of 128 x 128 pixels that
// stand column by column:
//   u32 flags (1: RGB565, 4: tiles are PNG), u16 columns, u16 rows, u16 tiles, a header for each tile, tiles
//   header: u32 offset, u16 width, u16 height

using PngDecoder = std::function<bool(std::span<const std::uint8_t> file, RgbImageBuffer& image)>;

bool DecodeMetaroomBackground(const Bytes& bytes, const PngDecoder& decodePng, RgbImageBuffer& image,
                              std::string& error);
bool LoadMetaroomBackground(const std::string& path, const PngDecoder& decodePng, RgbImageBuffer& image,
                            std::string& error);
