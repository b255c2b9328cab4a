#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "utils/SafeFile.h"

// What the games' picture files have in common.

// `kind` is how messages call it: "sprite file".
bool ReadPictureFile(const std::string& path, std::string_view kind, Bytes& bytes, std::string& error);

// Little-endian numbers at places that the caller has checked.
inline std::uint16_t Read16(const Bytes& bytes, std::uint64_t at) {
  return static_cast<std::uint16_t>(bytes[at] | bytes[at + 1] << 8);
}
inline std::uint32_t Read32(const Bytes& bytes, std::uint64_t at) {
  return Read16(bytes, at) | static_cast<std::uint32_t>(Read16(bytes, at + 2)) << 16;
}

// 16-bit colours have 5 bits for each channel, or one more for green.
inline void ExpandColour(std::uint16_t colour, bool is565, std::uint8_t* rgb) {
  const int red = is565 ? colour >> 11 : colour >> 10 & 31;
  const int green = colour >> 5 & (is565 ? 63 : 31);
  const int blue = colour & 31;
  rgb[0] = static_cast<std::uint8_t>(red << 3 | red >> 2);
  rgb[1] = static_cast<std::uint8_t>(is565 ? green << 2 | green >> 4 : green << 3 | green >> 2);
  rgb[2] = static_cast<std::uint8_t>(blue << 3 | blue >> 2);
}
