/*
 * Builds one RGB picture of a world from a gallery of equally large tiles, which lie in the file
 * column by column. Game 1 stores one byte per pixel and needs a palette file as well; the other
 * games store 16-bit colours. The palette and the file are read first, then the tile headers are
 * checked against the world size and the file size, and only then is the picture made and filled.
 * Copying therefore needs no bounds checks, and a failed load leaves the caller's picture as it
 * was.
 */
#include "game/sprites/BackgroundGallery.h"

#include <algorithm>
#include <array>
#include <vector>

#include "game/sprites/PictureFile.h"

namespace {

using Colour = std::array<std::uint8_t, 3>;
using Palette = std::array<Colour, 256>;

// 246 colours of three bytes: the entries from 246 on are system colours and are not read from the
// file.
constexpr std::size_t kPaletteSize = 738;
constexpr int kFirstSystemColour = 246;  // of the second half; the first half begins at 0
// The first ten go to entries 0 to 9, the last ten to 246 to 255.
constexpr Colour kSystemColours[] = {{0, 0, 0},       {128, 0, 0},     {0, 128, 0},     {128, 128, 0},
                                     {0, 0, 128},     {128, 0, 128},   {0, 128, 128},   {192, 192, 192},
                                     {192, 220, 192}, {166, 202, 240}, {255, 251, 240}, {160, 160, 164},
                                     {128, 128, 128}, {255, 0, 0},     {0, 255, 0},     {255, 255, 0},
                                     {0, 0, 255},     {255, 0, 255},   {0, 255, 255},   {255, 255, 255}};

struct GalleryTile {
  std::uint64_t offset;
  int width;
  int height;
};

std::string ToText(long number) {
  return std::to_string(number);
}
std::string DescribeSize(const GalleryTile& tile) {
  return ToText(tile.width) + "x" + ToText(tile.height);
}

// The file's own values have 6 bits.
Palette MakePalette(const Bytes& bytes) {
  Palette palette;
  // Entries 0 to 9 of the file are skipped, since system colours take their place. Times 4 brings
  // 6 bits to 8, so the brightest value 63 becomes 252.
  for (std::size_t i = 10; i < kFirstSystemColour; ++i)
    for (std::size_t channel = 0; channel < 3; ++channel)
      palette[i][channel] = static_cast<std::uint8_t>(bytes[3 * i + channel] * 4);
  std::copy_n(kSystemColours, 10, palette.begin());
  std::copy_n(kSystemColours + 10, 10, palette.begin() + kFirstSystemColour);
  return palette;
}

// Serves a single load. It keeps references to the gallery and the error text, so both must
// outlive it.
class GalleryReader {
 public:
  GalleryReader(const BackgroundGallery& gallery, std::string& error) : m_gallery(gallery), m_error(error) {}

  bool Read(RgbImageBuffer& image) {
    if (!ReadPalette() || !ReadPictureFile(m_gallery.path, "file", m_bytes, m_error)) return false;
    // The 16-bit tile count stands right before the headers: at 0 in old files, at 4 in the
    // others, after four bytes of which the first tells the colour format.
    const std::size_t firstHeader = IsOld() ? 2 : 6;
    // Covers the reading of the count as well as that of the first byte in CopyTile.
    if (m_bytes.size() < firstHeader) return Fail("The background gallery is too small: " + m_gallery.path);
    if (!ReadTiles(firstHeader)) return false;
    image = RgbImageBuffer(m_gallery.worldWidth, m_gallery.worldHeight);
    for (std::size_t i = 0; i < m_tiles.size(); ++i) {
      const int number = static_cast<int>(i);
      // With 3 tiles to a column, tile 5 lies in column 5 / 3 = 1 and row 5 % 3 = 2. For tiles of
      // 144x150 that is left 144, top 300.
      CopyTile(m_tiles[i], image, number / m_down * m_tiles[i].width, number % m_down * m_tiles[i].height);
    }
    return true;
  }

 private:
  bool IsOld() const { return m_gallery.game == 1; }
  int GetPixelSize() const { return IsOld() ? 1 : 2; }

  // Returns false so that a check can store its message and leave in one statement.
  bool Fail(std::string text) {
    m_error = std::move(text);
    return false;
  }

  bool ReadPalette() {
    if (!IsOld()) return true;
    Bytes bytes;
    if (!ReadPictureFile(m_gallery.palettePath, "file", bytes, m_error)) return false;
    // Must come before MakePalette, which reads up to byte 737 without a check.
    if (bytes.size() < kPaletteSize) return Fail("The palette file is too small: " + m_gallery.palettePath);
    m_palette = MakePalette(bytes);
    return true;
  }

  // Keeps those that the world needs.
  bool ReadTiles(std::size_t firstHeader) {
    const std::size_t count = Read16(m_bytes, firstHeader - 2);
    if (count == 0) return Fail("The background gallery holds no images.");
    // Each header takes 8 bytes: the offset in four, then width and height in two each. After this
    // test the loop below stays inside the file.
    if (m_bytes.size() < firstHeader + 8 * count)
      return Fail("The background gallery is truncated (missing image headers).");
    for (std::size_t at = firstHeader; m_tiles.size() < count; at += 8)
      m_tiles.push_back({Read32(m_bytes, at), Read16(m_bytes, at + 4), Read16(m_bytes, at + 6)});
    const GalleryTile first = m_tiles.front();
    // The size of the first tile is the divisor in what follows, so zero has to be ruled out
    // first.
    if (first.width < 1 || first.height < 1) return Fail("The background gallery's first tile has no size.");
    const int width = m_gallery.worldWidth;
    const int height = m_gallery.worldHeight;
    if (width < 1 || height < 1 || width % first.width != 0 || height % first.height != 0)
      return Fail("The world size (" + ToText(width) + "x" + ToText(height) + ") is not a whole number of " +
                  DescribeSize(first) + " tiles.");
    // Widened before the multiplication, as the product of two int sizes may not fit an int.
    if (static_cast<long>(width) * height > kMaximumPicturePixels)
      return Fail("Background has invalid grid dimensions.");
    m_down = height / first.height;
    // A world of 8352x1200 with tiles of 144x150 needs 58 * 8 = 464.
    const long needed = static_cast<long>(width / first.width) * m_down;
    if (needed > static_cast<long>(count))
      return Fail("The background gallery holds " + std::to_string(count) + " tiles but the world needs " +
                  ToText(needed) + ".");
    // Images beyond the need are dropped before the check, so damage in them does not stop the
    // load.
    m_tiles.resize(static_cast<std::size_t>(needed));
    return CheckTiles();
  }

  bool CheckTiles() {
    const GalleryTile& first = m_tiles.front();
    // In 64 bits, so that neither this product nor its sum with a 32-bit offset can wrap and slip
    // past the bounds test.
    const std::uint64_t size =
        static_cast<std::uint64_t>(first.width) * static_cast<std::uint64_t>(first.height * GetPixelSize());
    for (std::size_t i = 0; i < m_tiles.size(); ++i) {
      const std::string name = "Background tile " + std::to_string(i);
      if (m_tiles[i].width != first.width || m_tiles[i].height != first.height)
        return Fail(name + " is not " + DescribeSize(first) + ".");
      if (m_tiles[i].offset + size > m_bytes.size()) return Fail(name + " is out of bounds.");
    }
    return true;
  }

  void CopyTile(const GalleryTile& tile, RgbImageBuffer& image, int left, int top) const {
    // Matters for 16-bit colours only; in old files this byte belongs to the tile count and the
    // result is not used.
    const bool is565 = (m_bytes[0] & 1) != 0;
    std::uint64_t at = tile.offset;
    for (int y = 0; y < tile.height; ++y) {
      // Each row asks for its own start because the picture is wider than a tile. The source
      // simply runs on, as tile rows follow one another without padding.
      std::uint8_t* target = image.GetPixel(left, top + y);
      for (int x = 0; x < tile.width; ++x, target += 3, at += static_cast<std::uint64_t>(GetPixelSize())) {
        if (IsOld())
          std::ranges::copy(m_palette[m_bytes[at]], target);
        else
          ExpandColour(Read16(m_bytes, at), is565, target);
      }
    }
  }

  const BackgroundGallery& m_gallery;
  std::string& m_error;
  Palette m_palette{};
  Bytes m_bytes;
  std::vector<GalleryTile> m_tiles;
  // Tiles in one column. ReadTiles sets it to at least 1 before Read divides by it.
  int m_down = 0;
};

}  // namespace

bool LoadBackgroundGallery(const BackgroundGallery& gallery, RgbImageBuffer& image, std::string& error) {
  return GalleryReader(gallery, error).Read(image);
}
