/*
 * Builds one RGB picture from the tiles of a .blk file, which are either raw 16-bit pixels or PNG
 * streams. Decode reads the grid first, then checks all tiles of the kind that the flags name, and
 * only then allocates the picture and copies tile after tile. That order keeps a damaged header
 * from causing a huge allocation, and lets the copying of raw tiles go without bounds checks. PNG
 * decoding itself is left to the caller's function.
 */
#include "game/sprites/MetaroomBackground.h"

#include <algorithm>
#include <vector>

#include "game/sprites/PictureFile.h"

namespace {

constexpr int kTile = 128;
constexpr std::uint64_t kRawTileSize = 2 * kTile * kTile;
constexpr std::uint32_t kPngFlag = 4;
constexpr std::uint32_t kMaximumPngSide = 4096;

struct Grid {
  int columns = 0;
  int rows = 0;
  std::uint64_t tiles = 0;
  std::uint64_t dataStart = 0;
};

using PngStreams = std::vector<std::span<const std::uint8_t>>;

const char* ReadGrid(const Bytes& bytes, Grid& grid) {
  if (bytes.size() < 10) return "Background data too small for a .blk header.";
  grid.columns = Read16(bytes, 4);
  grid.rows = Read16(bytes, 6);
  // Two 16-bit factors can't overflow in 64 bits, and the limit below leaves at most 6103 tiles of
  // 16384 pixels. The casts to int in Decode rely on that.
  grid.tiles = static_cast<std::uint64_t>(grid.columns) * static_cast<std::uint64_t>(grid.rows);
  grid.dataStart = 10 + 8 * grid.tiles;
  if (grid.tiles == 0 || grid.tiles * kTile * kTile > kMaximumPicturePixels)
    return "Background has invalid grid dimensions.";
  if (grid.tiles != Read16(bytes, 8)) return "Background image count does not match its grid size.";
  return grid.dataStart > bytes.size() ? "Background data is truncated (missing tile headers)." : nullptr;
}

const char* CheckRawTiles(const Bytes& bytes, const Grid& grid) {
  for (std::uint64_t at = 10; at < grid.dataStart; at += 8)
    if (Read16(bytes, at + 4) != kTile || Read16(bytes, at + 6) != kTile)
      return "Background tile is not 128x128.";
  // Raw tiles are taken to lie back to back after the headers, 32768 bytes each, so one comparison
  // covers them all. CopyRawTile reads by the same rule and not by the offsets in the headers.
  return grid.dataStart + kRawTileSize * grid.tiles > bytes.size() ? "Background tile data is truncated."
                                                                   : nullptr;
}

// The size that a PNG file claims to have.
bool HasSensibleSize(std::span<const std::uint8_t> png, std::uint64_t& pixels) {
  // A PNG file starts with an 8-byte signature, then the length and type of its IHDR chunk; width
  // and height follow at 16 and 20, highest byte first.
  if (png.size() < 24) return false;
  const auto read = [&](std::size_t at) {
    return std::uint32_t{png[at]} << 24 | std::uint32_t{png[at + 1]} << 16 | std::uint32_t{png[at + 2]} << 8 |
           png[at + 3];
  };
  const std::uint32_t width = read(16);
  const std::uint32_t height = read(20);
  // `pixels` adds up over all tiles, so that many tiles of a tolerable size can't together exceed
  // the limit for one picture.
  pixels += std::uint64_t{width} * height;
  return width <= kMaximumPngSide && height <= kMaximumPngSide && pixels <= kMaximumPicturePixels;
}

const char* FindPngTiles(const Bytes& bytes, const Grid& grid, PngStreams& streams) {
  for (std::uint64_t i = 0; i < grid.tiles; ++i) {
    const std::uint64_t start = Read32(bytes, 10 + 8 * i);
    // A stream has no length of its own and ends where the next tile's offset, 8 bytes further on,
    // says that one starts; the last runs to the end of the file. Offsets must therefore rise from
    // tile to tile.
    const std::uint64_t end = i + 1 < grid.tiles ? Read32(bytes, 18 + 8 * i) : bytes.size();
    if (end <= start || end > bytes.size()) return "Background tile PNG stream is out of bounds.";
    // These are views into `bytes`, which has to stay alive and unchanged until the tiles are
    // decoded.
    streams.emplace_back(bytes.data() + start, end - start);
  }
  std::uint64_t pixels = 0;
  const auto isSensible = [&](const auto& stream) { return HasSensibleSize(stream, pixels); };
  return std::ranges::all_of(streams, isSensible) ? nullptr : "Background tile PNG failed to decode.";
}

void CopyRawTile(const Bytes& bytes, std::uint64_t at, RgbImageBuffer& image, int left, int top) {
  const bool is565 = (bytes[0] & 1) != 0;
  for (int y = 0; y < kTile; ++y) {
    std::uint8_t* target = image.GetPixel(left, top + y);
    for (int x = 0; x < kTile; ++x, at += 2, target += 3) ExpandColour(Read16(bytes, at), is565, target);
  }
}

// A smaller tile leaves the rest of its square black, and a larger one is cut off, so that it
// can't write over its neighbours or outside the picture.
void CopyTile(const RgbImageBuffer& tile, RgbImageBuffer& image, int left, int top) {
  for (int y = 0; y < std::min(tile.height, kTile); ++y)
    std::copy_n(tile.GetPixel(0, y), 3 * std::min(tile.width, kTile), image.GetPixel(left, top + y));
}

const char* Decode(const Bytes& bytes, const PngDecoder& decodePng, RgbImageBuffer& image) {
  Grid grid;
  if (const char* error = ReadGrid(bytes, grid)) return error;
  const bool isPng = (Read32(bytes, 0) & kPngFlag) != 0;
  PngStreams streams;
  if (const char* error = isPng ? FindPngTiles(bytes, grid, streams) : CheckRawTiles(bytes, grid))
    return error;
  image = RgbImageBuffer(grid.columns * kTile, grid.rows * kTile);
  for (std::uint64_t i = 0; i < grid.tiles; ++i) {
    // Tiles go down a column before the next one starts: with 3 rows, tile 4 is in column 1 and
    // row 1, at 128, 128.
    const int left = static_cast<int>(i) / grid.rows * kTile;
    const int top = static_cast<int>(i) % grid.rows * kTile;
    if (isPng) {
      RgbImageBuffer tile;
      if (!decodePng(streams[i], tile)) return "Background tile PNG failed to decode.";
      CopyTile(tile, image, left, top);
    } else {
      CopyRawTile(bytes, grid.dataStart + kRawTileSize * i, image, left, top);
    }
  }
  return nullptr;
}

}  // namespace

bool DecodeMetaroomBackground(const Bytes& bytes, const PngDecoder& decodePng, RgbImageBuffer& image,
                              std::string& error) {
  const char* failure = Decode(bytes, decodePng, image);
  if (!failure) return true;
  error = failure;
  // Decode may have failed halfway through the tiles, and a partly filled picture must not look
  // valid.
  image = {};
  return false;
}

bool LoadMetaroomBackground(const std::string& path, const PngDecoder& decodePng, RgbImageBuffer& image,
                            std::string& error) {
  Bytes bytes;
  return ReadPictureFile(path, "background file", bytes, error) &&
         DecodeMetaroomBackground(bytes, decodePng, image, error);
}
