#pragma once
#include <cstddef>
#include <vector>

#include "utils/SafeFile.h"

// A picture of rows from the top, each pixel R, G, B.
struct RgbImageBuffer {
  int width = 0;
  int height = 0;
  Bytes pixels;

  RgbImageBuffer() = default;
  RgbImageBuffer(int w, int h)  // black
      : width(w), height(h), pixels(static_cast<std::size_t>(w) * static_cast<std::size_t>(h) * 3) {}

  bool IsValid() const { return width > 0 && height > 0; }
  const std::uint8_t* GetPixel(int x, int y) const { return pixels.data() + GetOffset(x, y); }
  std::uint8_t* GetPixel(int x, int y) { return pixels.data() + GetOffset(x, y); }

 private:
  std::size_t GetOffset(int x, int y) const {
    return (static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x)) * 3;
  }
};

// No larger picture of a world is made.
constexpr long kMaximumPicturePixels = 100'000'000;

// The picture, and smaller ones that are half as large as the one before, to draw a world from far away.
// Empty for an invalid picture.
std::vector<RgbImageBuffer> BuildImagePyramid(RgbImageBuffer image);
