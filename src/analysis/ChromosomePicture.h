#pragma once
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

class Genome;

// A genome's bytes as small bars whose shade follows their value. Pictures are made without a window: lines
// drawn by the toolkit have soft ends.
struct ChromosomePicture {
  ChromosomePicture(int pictureWidth, int pictureHeight)
      : width(pictureWidth),
        height(pictureHeight),
        pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 3, 255) {}
  void Fill(int x, int y, int barWidth, int barHeight, const std::uint8_t (&colour)[3]);

  int width, height;
  std::vector<std::uint8_t> pixels;  // red, green and blue, row by row; white at first
};

// The black mark beside the place where a gene begins.
struct GeneMarker {
  static constexpr int kWidth = 4;
  static constexpr int kHeight = 3;

  int x, y;
  std::uint64_t geneId;  // the gene's identity
};

constexpr int kMapWidth = 497;
constexpr int kMapHeight = 345;
// The first 8736 bytes, in columns. `markers` gets one for each gene that begins there.
ChromosomePicture DrawChromosomeMap(const Genome& genome, std::vector<GeneMarker>& markers);

constexpr int kBadgeWidth = 99;
constexpr int kBadgeHeight = 69;
// Every fifth byte or so of the first 8064.
ChromosomePicture DrawChromosomeBadge(std::span<const std::uint8_t> bytes);
ChromosomePicture DrawEmptyBadge();
