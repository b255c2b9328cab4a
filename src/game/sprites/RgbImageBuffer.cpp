/*
 * Makes the ever smaller copies of a picture, each from the one before by averaging squares of 2 x
 * 2 pixels.
 */
#include "game/sprites/RgbImageBuffer.h"

namespace {

RgbImageBuffer Halve(const RgbImageBuffer& source) {
  // An odd last row or column is dropped. Adding 2 before the shift rounds the average: 1, 1, 2, 2
  // gives 2.
  RgbImageBuffer half(source.width / 2, source.height / 2);
  std::uint8_t* target = half.pixels.data();
  for (int y = 0; y < half.height; ++y) {
    const std::uint8_t* upper = source.GetPixel(0, 2 * y);
    const std::uint8_t* lower = source.GetPixel(0, 2 * y + 1);
    for (int x = 0; x < half.width; ++x, upper += 6, lower += 6)
      for (int channel = 0; channel < 3; ++channel)
        *target++ = static_cast<std::uint8_t>(
            (upper[channel] + upper[channel + 3] + lower[channel] + lower[channel + 3] + 2) >> 2);
  }
  return half;
}

}  // namespace

std::vector<RgbImageBuffer> BuildImagePyramid(RgbImageBuffer image) {
  std::vector<RgbImageBuffer> levels;
  if (!image.IsValid()) return levels;
  // A width of 2048 gives levels of 2048, 1024 and 512, if the height stays above 64 until then.
  levels.push_back(std::move(image));
  while (levels.back().width > 512 && levels.back().height > 64) levels.push_back(Halve(levels.back()));
  return levels;
}
