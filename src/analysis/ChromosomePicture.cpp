/*
 * Turns the bytes of a genome into RGB pixels in memory. The map and the badge both read the bytes
 * in columns of 336 and draw them through DrawByte and Fill; the map shows each byte and marks the
 * genes, the badge takes samples. The markers are both painted and handed to the caller, with the
 * same coordinates.
 */
#include "analysis/ChromosomePicture.h"

#include <algorithm>

#include "model/core/Genome.h"
#include "model/formats/RawGenome.h"

namespace {

// Shared by map and badge, so strip n of the badge samples the same bytes that column n of the map
// shows.
constexpr int kColumnBytes = 336;
constexpr std::uint8_t kBlack[3] = {0, 0, 0};

void DrawByte(ChromosomePicture& picture, int x, int y, int width, std::uint8_t byte) {
  // Higher bytes are darker: 0 gives 200 and 255 gives 115. Green is nine tenths of that, 180 and
  // 103, so all values fit a byte.
  const int shade = 200 - byte / 3;
  const auto lilac = static_cast<std::uint8_t>(shade);
  picture.Fill(x, y, width, 1, {lilac, static_cast<std::uint8_t>(9 * shade / 10), lilac});
}

}  // namespace

void ChromosomePicture::Fill(int x, int y, int barWidth, int barHeight, const std::uint8_t (&colour)[3]) {
  // Only the right edge is clipped. A marker in the map's last column starts at 494 and would
  // reach 498 in a picture 497 wide; without the limit its last pixel would land in the next row.
  // Callers must keep x and y from being negative and the bar above the lower edge.
  for (int row = y; row < y + barHeight; ++row)
    for (int column = x; column < std::min(x + barWidth, width); ++column)
      std::ranges::copy(colour, pixels.begin() + 3 * (row * width + column));
}

ChromosomePicture DrawChromosomeMap(const Genome& genome, std::vector<GeneMarker>& markers) {
  constexpr int kColumns = 26, kPitch = 19, kBarWidth = 13, kLeft = 5, kTop = 5;
  ChromosomePicture picture(kMapWidth, kMapHeight);
  // Cleared before the early return, so a genome without a game or saved bytes leaves no markers
  // of an earlier picture.
  markers.clear();
  const Bytes& bytes = genome.GetSaved().bytes;
  const GameVersion* game = genome.GetGameVersion();
  if (!game || bytes.empty()) return picture;

  const int count = static_cast<int>(std::min<std::size_t>(bytes.size(), kColumns * kColumnBytes));
  // Byte 700 is in column 2 at row 28, so it is drawn at x = 5 + 2 * 19 = 43 and y = 5 + 28 = 33.
  const auto getX = [](int byte) { return kLeft + byte / kColumnBytes * kPitch; };
  const auto getY = [](int byte) { return kTop + byte % kColumnBytes; };
  for (int i = 0; i < count; ++i)
    DrawByte(picture, getX(i), getY(i), kBarWidth, bytes[static_cast<std::size_t>(i)]);

  std::vector<std::uint64_t> starts = FindGeneStarts(bytes, game->GetFileHeaderLength(),
                                                     static_cast<std::uint64_t>(game->GetGeneHeaderLength()));
  starts.pop_back();  // the end
  // The start at i is matched with the gene at i. The second limit matters when the saved bytes
  // hold more genes than the genome has now.
  for (std::size_t i = 0; i < starts.size() && i < genome.GetGeneCount(); ++i) {
    if (starts[i] + 3 >= static_cast<std::uint64_t>(count)) break;
    const int last = static_cast<int>(starts[i]) + 3;  // of "gene"
    markers.push_back({getX(last) + kBarWidth + 1, getY(last) - 1, genome.GetGene(i)->uniqueId});
    picture.Fill(markers.back().x, markers.back().y, GeneMarker::kWidth, GeneMarker::kHeight, kBlack);
  }
  return picture;
}

ChromosomePicture DrawChromosomeBadge(std::span<const std::uint8_t> bytes) {
  constexpr int kStrips = 24, kPitch = 4, kSamples = 67, kBarWidth = 3;
  ChromosomePicture picture(kBadgeWidth, kBadgeHeight);
  for (int strip = 0; strip < kStrips; ++strip) {
    for (int sample = 0; sample < kSamples; ++sample) {
      // Samples lie five bytes apart: sample 2 of strip 1 is byte 336 + 10 = 346.
      const auto byte = static_cast<std::size_t>(strip * kColumnBytes + sample * kColumnBytes / kSamples);
      // The offsets only grow, so nothing more can follow; the rest stays white.
      if (byte >= bytes.size()) return picture;
      DrawByte(picture, 2 + strip * kPitch, sample + 1, kBarWidth, bytes[byte]);
    }
  }
  return picture;
}

ChromosomePicture DrawEmptyBadge() {
  constexpr int kSquare = 8;
  constexpr std::uint8_t kLight[3] = {192, 192, 192}, kGrey[3] = {128, 128, 128};
  ChromosomePicture picture(kBadgeWidth, kBadgeHeight);
  picture.Fill(0, 0, kBadgeWidth, kBadgeHeight, kLight);
  for (int x = 0; x < kBadgeWidth; x += kSquare) picture.Fill(x, 0, 1, kBadgeHeight, kGrey);
  for (int y = 0; y < kBadgeHeight; y += kSquare) picture.Fill(0, y, kBadgeWidth, 1, kGrey);
  return picture;
}
