/*
 * Draws a made-up landscape and a few plain sprites and writes them as binary picture files, with
 * the set chosen by game. Land computes a colour from a pixel's place alone, DrawTile walks a tile
 * and hands each colour to a callback, and the callback encodes it as 16 bits, a palette index or
 * PNG bytes. File gathers the bytes in memory and touches the disk only in Write.
 */
#include "standins/Pictures.h"

#include <zlib.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

struct Colour {
  int red;
  int green;
  int blue;
};

// A file that grows.
class File {
 public:
  // Appends the low bytes of value, lowest first: Add(0x1234, 2) gives 34 12 in hex. Higher bytes
  // are dropped, and bytes must not exceed 4.
  File& Add(std::uint32_t value, int bytes) {
    for (int i = 0; i < bytes; ++i) m_bytes += static_cast<char>(value >> 8 * i);
    return *this;
  }
  File& AddText(const std::string& text) {
    m_bytes += text;
    return *this;
  }
  std::uint32_t GetSize() const { return static_cast<std::uint32_t>(m_bytes.size()); }
  const std::string& GetBytes() const { return m_bytes; }
  void Write(const fs::path& path) const {
    fs::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << m_bytes;
  }

 private:
  std::string m_bytes;
};

// Five bits of red on top, then six of green and five of blue. Channels must lie in 0 to 255, or
// one spills into the next. {90, 150, 170} gives 11 << 11 | 37 << 5 | 21 = 23733.
std::uint32_t To565(const Colour& colour) {
  return static_cast<std::uint32_t>(colour.red >> 3 << 11 | colour.green >> 2 << 5 | colour.blue >> 3);
}

// Sky over hills over earth. All tiles of a row look alike.
struct Land {
  int columns;
  int rows;
  int tileWidth;
  int tileHeight;
  Colour ground;

  Colour GetColour(int x, int row, int y) const {
    const double height = rows * tileHeight;
    const double depth = (row * tileHeight + y) / height;
    // One full sine wave per tile width, so the hills meet where two columns touch. The horizon
    // stays between 0.57 and 0.63.
    const double horizon = 0.6 + 0.03 * std::sin(2 * 3.14159265 * x / tileWidth);
    if (depth < horizon) {
      // Runs from 0 to 99, so no channel passes 255. With 6 rows of 128, row 3 at x 0 and y 0 has
      // depth 0.5, light 83 and {153, 203, 241}.
      const int light = static_cast<int>(100 * depth / horizon);
      return {70 + light, 120 + light, 200 + light / 2};
    }
    const double shade = 1 - (depth - horizon) * 1.5;
    const auto darken = [&](int value) { return static_cast<int>(value * shade); };
    return {darken(ground.red), darken(ground.green), darken(ground.blue)};
  }
};

template <typename AddPixel>
void DrawTile(const Land& land, int row, AddPixel addPixel) {
  for (int y = 0; y < land.tileHeight; ++y)
    for (int x = 0; x < land.tileWidth; ++x) addPixel(land.GetColour(x, row, y));
}

void MakeRawBackground(const Land& land, const fs::path& path) {
  File file;
  const auto tiles = static_cast<std::uint32_t>(land.columns * land.rows);
  file.Add(1, 4)
      .Add(static_cast<std::uint32_t>(land.columns), 2)
      .Add(static_cast<std::uint32_t>(land.rows), 2);
  file.Add(tiles, 2);
  for (std::uint32_t i = 0; i < tiles; ++i) file.Add(0, 4).Add(128, 2).Add(128, 2);
  // Tiles go down one column before the next starts, so tile i lies in row i % rows.
  for (int column = 0; column < land.columns; ++column)
    for (int row = 0; row < land.rows; ++row)
      DrawTile(land, row, [&](const Colour& colour) { file.Add(To565(colour), 2); });
  file.Write(path);
}

std::string ToBigEndian(unsigned long value) {
  std::string bytes;
  for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(value >> shift);
  return bytes;
}

std::string MakePngChunk(const std::string& type, const std::string& data) {
  const std::string content = type + data;
  const auto* bytes = reinterpret_cast<const Bytef*>(content.data());
  return ToBigEndian(data.size()) + content + ToBigEndian(crc32(0, bytes, static_cast<uInt>(content.size())));
}

std::string MakePngTile(const Land& land, int row) {
  std::string pixels;
  DrawTile(land, row, [&](const Colour& colour) {
    // A line takes 1 + 3 * 128 = 385 bytes, so a size divisible by 385 means a new line begins.
    // This needs tiles 128 wide.
    if (pixels.size() % (3 * 128 + 1) == 0) pixels += '\0';  // no filter in this line
    for (const int value : {colour.red, colour.green, colour.blue}) pixels += static_cast<char>(value);
  });
  // Room for the worst case. size goes in as that room and comes back as the length used, to which
  // packed is cut.
  std::string packed(compressBound(pixels.size()), '\0');
  uLongf size = packed.size();
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(pixels.data()),
           pixels.size());
  packed.resize(size);
  return "\x89PNG\r\n\x1A\n" +
         MakePngChunk("IHDR", ToBigEndian(128) + ToBigEndian(128) + std::string("\x08\x02\0\0\0", 5)) +
         MakePngChunk("IDAT", packed) + MakePngChunk("IEND", "");
}

void MakePngBackground(const Land& land, const fs::path& path) {
  std::vector<std::string> tiles;
  for (int row = 0; row < land.rows; ++row) tiles.push_back(MakePngTile(land, row));
  File file;
  const auto count = static_cast<std::uint32_t>(land.columns * land.rows);
  file.Add(4, 4)
      .Add(static_cast<std::uint32_t>(land.columns), 2)
      .Add(static_cast<std::uint32_t>(land.rows), 2);
  file.Add(count, 2);
  // The first tile follows 10 bytes of header and the table: for 24 by 16 tiles at 10 + 8 * 384 =
  // 3082. The loop must step through the tiles in the order they are written below.
  auto offset = 10 + 8 * count;
  for (int i = 0; i < land.columns * land.rows; ++i) {
    file.Add(offset, 4).Add(128, 2).Add(128, 2);
    offset += static_cast<std::uint32_t>(tiles[static_cast<std::size_t>(i % land.rows)].size());
  }
  for (int column = 0; column < land.columns; ++column)
    for (const std::string& tile : tiles) file.AddText(tile);
  file.Write(path);
}

// Creatures 1 and 2. The tiles of a row share their pixels.
template <typename AddPixel>
void MakeGallery(const Land& land, File file, int pixelSize, AddPixel addPixel, const fs::path& path) {
  const int count = land.columns * land.rows;
  file.Add(static_cast<std::uint32_t>(count), 2);
  // Measured after the count is in, so it includes what the caller put into file. For 58 by 8
  // tiles and an empty file it is 2 + 8 * 464 = 3714.
  const std::uint32_t start = file.GetSize() + 8 * static_cast<std::uint32_t>(count);
  // pixelSize must equal the bytes that addPixel adds, or the offsets miss their tiles.
  const int tileSize = land.tileWidth * land.tileHeight * pixelSize;
  for (int i = 0; i < count; ++i)
    file.Add(start + static_cast<std::uint32_t>(i % land.rows * tileSize), 4)
        .Add(static_cast<std::uint32_t>(land.tileWidth), 2)
        .Add(static_cast<std::uint32_t>(land.tileHeight), 2);
  for (int row = 0; row < land.rows; ++row)
    DrawTile(land, row, [&](const Colour& colour) { addPixel(file, colour); });
  file.Write(path);
}

// 216 colours, six steps for each channel, from entry 20 on.
void MakePalette(const fs::path& path) {
  File file;
  // Each unit picks one channel's step, and steps 0 to 5 become 0, 12, 25, 37, 50 and 63. Entries
  // outside 20 to 235 are black.
  for (int i = 0; i < 246; ++i)
    for (const int unit : {36, 6, 1})
      file.Add(i < 20 || i >= 236 ? 0 : static_cast<std::uint32_t>((i - 20) / unit % 6 * 63 / 5), 1);
  file.Write(path);
}
std::uint32_t ToPalette(const Colour& colour) {
  // Only 255 reaches step 5. {110, 170, 60} has steps 2, 3 and 1, which gives 20 + 72 + 18 + 1 =
  // 111; that entry of MakePalette holds 25, 37, 12.
  const auto step = [](int value) { return std::clamp(value * 5 / 255, 0, 5); };
  return static_cast<std::uint32_t>(20 + 36 * step(colour.red) + 6 * step(colour.green) + step(colour.blue));
}

// Frames with round corners, each in a colour of its own.
void MakeSprite(int side, const std::vector<Colour>& frames, const fs::path& path) {
  File header;
  File lines;
  header.Add(3, 4).Add(static_cast<std::uint32_t>(frames.size()), 2);
  const auto size = static_cast<std::uint32_t>(side);
  // The size of the finished header, needed before its offsets can be written: 6 bytes, then for
  // each frame 8 and 4 more for every line but the first. Three frames of side 60 give 6 + 3 * 244
  // = 738.
  const std::uint32_t start = 6 + static_cast<std::uint32_t>(frames.size()) * (8 + 4 * (size - 1));
  for (const Colour& colour : frames) {
    header.Add(start + lines.GetSize(), 4).Add(size, 2).Add(size, 2);
    for (int y = 0; y < side; ++y) {
      if (y > 0) header.Add(start + lines.GetSize(), 4);
      const int corner = std::max(0, 8 - std::min(y, side - 1 - y));
      const auto clear = static_cast<std::uint32_t>(corner);
      lines.Add(clear << 1, 2).Add((size - 2 * clear) << 1 | 1, 2);
      const auto fade = [&](int value) { return value * (2 * side - y) / (2 * side); };
      for (int x = corner; x < side - corner; ++x)
        lines.Add(To565({fade(colour.red), fade(colour.green), fade(colour.blue)}), 2);
      lines.Add(clear << 1, 2).Add(0, 2);
    }
    lines.Add(0, 2);
  }
  header.AddText(lines.GetBytes()).Write(path);
}

}  // namespace

void MakePictures(int game, const fs::path& folder) {
  constexpr Colour kGrass = {110, 170, 60};
  if (game == 1) {
    MakeGallery(
        {58, 8, 144, 150, kGrass}, {}, 1,
        [](File& file, const Colour& colour) { file.Add(ToPalette(colour), 1); }, folder / "Images/Back.spr");
    // Back.spr holds indices from ToPalette, so both must keep the same order of colours.
    MakePalette(folder / "Palettes/PALETTE.DTA");
  } else if (game == 2) {
    File file;
    file.Add(1, 4);
    MakeGallery(
        {50, 16, 160, 150, kGrass}, file, 2,
        [](File& target, const Colour& colour) { target.Add(To565(colour), 2); }, folder / "Images/Back.S16");
  } else {
    MakePngBackground({24, 16, 128, 128, kGrass}, folder / "Backgrounds/meadow.blk32");
    // As a world that brought its own, with a name in other letters than the game asks for.
    MakeRawBackground({10, 6, 128, 128, {90, 150, 170}}, folder / "My Worlds/Garden/Backgrounds/Pond.BLK");
    MakeSprite(60, {{90, 160, 60}, {110, 190, 70}, {190, 240, 130}}, folder / "Images/fav_place_Meadow.c16");
    MakeSprite(60, {{60, 120, 190}, {70, 140, 210}, {140, 210, 255}}, folder / "Images/fav_place_Pond.c16");
    MakeSprite(200, {{120, 100, 80}}, folder / "Images/ship_inventory.c16");
  }
}
