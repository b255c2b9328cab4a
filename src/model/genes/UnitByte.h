#pragma once
#include <cmath>
#include <cstdint>

// Fractions travel in genomes as one byte. All arithmetic is single precision with one rounding, as the
// games' own bytes expect: every byte survives reading and writing.

constexpr float ByteToUnit(int byte) {
  return static_cast<float>(byte) / 255.0f;
}

// The nearest byte of a value from 0 to 1; what lies outside is limited, and what is no number gives 0.
inline std::uint8_t ScaleToByte(float value, float scale, float top) {
  const float scaled = std::fma(value, scale, 0.5f);
  return scaled > 0.0f ? static_cast<std::uint8_t>(scaled < top ? scaled : top) : std::uint8_t{0};
}
inline std::uint8_t UnitToByte(float value) {
  return ScaleToByte(value, 255.0f, 255.0f);
}

// Signed amounts of Creatures 3: 0 is -1, 124 is 0, 248 is 1.
constexpr float ByteToSignedUnit(int byte) {
  return static_cast<float>(byte) / 124.0f - 1.0f;
}
inline std::uint8_t SignedUnitToByte(float value) {
  return ScaleToByte(value + 1.0f, 124.0f, 248.0f);
}
