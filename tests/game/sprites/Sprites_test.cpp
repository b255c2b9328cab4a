/*
 * Checks the decoders for sprites, metaroom backgrounds and background galleries, and the smaller
 * copies made of a large picture. Hex turns short texts into file bytes, so each file can be
 * followed by hand. Good files are compared pixel by pixel. Damaged ones must be refused with an
 * exact message, and for backgrounds that has to happen before the PNG decoder is called.
 */
#include <gmock/gmock.h>

#include "game/sprites/BackgroundGallery.h"
#include "game/sprites/C16Sprite.h"
#include "game/sprites/MetaroomBackground.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

using testing::ElementsAre;
using testing::ElementsAreArray;

namespace {

// The bytes are written in the notation that Hex reads, for example "00*9" for nine zeros.
struct DamagedFile {
  const char* bytes;
  const char* error;
};

// Tiles whose pixels all have the number of the tile.
Bytes MakeRawBackground(int columns, int rows, int side = 128) {
  const int count = columns * rows;
  // Numbers are stored low byte first, and only the low bytes are filled in, so the tile count
  // must stay below 256.
  Bytes bytes = {
      0, 0, 0, 0, Bytes::value_type(columns), 0, Bytes::value_type(rows), 0, Bytes::value_type(count), 0};
  // Each tile has a header of eight bytes with its width and height in the last four. The side can
  // be given wrongly to test the check, as the pixels below are always 128 x 128.
  for (int i = 0; i < count; ++i)
    for (const int byte : {0, 0, 0, 0, side, 0, side, 0}) bytes.push_back(Bytes::value_type(byte));
  // Two bytes a pixel with the tile number in the lowest bits, which are the blue ones, so a test
  // can tell tiles apart by their blue value.
  for (int i = 0; i < count * 128 * 128; ++i) {
    bytes.push_back(Bytes::value_type(i / (128 * 128)));
    bytes.push_back(0);
  }
  return bytes;
}

// Returns the error and checks on the way that it is empty exactly when decoding succeeds. Raw
// tiles need no PNG decoder, hence the empty default.
std::string DecodeBackground(const Bytes& bytes, RgbImageBuffer& image, const PngDecoder& png = {}) {
  std::string error;
  const bool isPicture = DecodeMetaroomBackground(bytes, png, image, error);
  EXPECT_EQ(isPicture, error.empty());
  return error;
}

// The beginning of a PNG file, which is all that is read before decoding.
std::string PngStart(const std::string& size) {
  return " 89 'PNG 0D 0A 1A 0A 00 00 00 0D 'IHDR " + size;
}

}  // namespace

TEST(C16Sprite, GivesColoursAndClearPixels) {
  std::vector<SpriteFrame> frames;
  std::string error;
  // The lines start at byte 18 (12 hex). A run's lowest bit tells colours from clear pixels and
  // the rest is its length: 2 is one clear pixel, 5 is two colours and 7 is three. A zero ends
  // each line and one more ends the image. The second line's table entry is 0, yet the line is
  // read where the first one ends.
  const Bytes sprite = Hex(
      "03 00 00 00 01 00 12 00 00 00 03 00 02 00 00 00 00 00 02 00 05 00 00 F8 E0 07 00 00 07 00 1F 00 FF FF "
      "00 00 00 00 00 00");
  ASSERT_TRUE(DecodeC16Sprite(sprite, frames, error)) << error;
  ASSERT_EQ(frames.size(), 1u);
  // The first and the last pixel are both black, and only the alpha tells them apart: 0 for the
  // clear one, 255 for the one from a colour run.
  EXPECT_THAT(frames[0].pixels, ElementsAreArray({0, 0, 0,   0,   255, 0,   0,   255, 0, 255, 0, 255,  //
                                                  0, 0, 255, 255, 255, 255, 255, 255, 0, 0,   0, 255}));
}

TEST(C16Sprite, RefusesDamagedFilesAtOnce) {
  const std::string frame = "02 00 00 00 01 00 0E 00 00 00 ";
  // Most rows get one step further than the one before. With one line of one pixel the runs begin
  // at byte 14 (0E hex): 4 means two clear pixels and overflows the line, 3 promises a colour that
  // does not follow, and 2 fills the line but lacks the end markers.
  const DamagedFile files[] = {
      {"02 00 00 00 01", "Sprite data too small for a .c16 header."},
      {"01 00 00 00 01 00", "Unsupported sprite pixel format (expected .c16 RGB555 or RGB565)."},
      {"02 00 00 00 00 00", "Sprite file contains no frames."},
      {"02 00 00 00 01 00 00 00 00 00", "Sprite frame header is truncated."},
      {"02 00 00 00 01 00 0E 00 00 00 00 00 01 00", "Sprite frame has invalid dimensions."},
      {"02 00 00 00 01 00 0E 00 00 00 FF FF FF FF", "Sprite frame has invalid dimensions."},
      {"02 00 00 00 01 00 0E 00 00 00 01 00 02 00", "Sprite frame scanline table is truncated."},
      {"02 00 00 00 01 00 0E 00 00 00 01 00 01 00", "Sprite run-length data is truncated."},
      {"02 00 00 00 01 00 0E 00 00 00 01 00 01 00 04 00", "Sprite run-length overflows a scanline."},
      {"02 00 00 00 01 00 0E 00 00 00 01 00 01 00 03 00", "Sprite colour run is out of bounds."},
      {"02 00 00 00 01 00 0E 00 00 00 01 00 01 00 02 00", "Sprite is missing an end-of-line marker."},
      {"02 00 00 00 01 00 0E 00 00 00 01 00 01 00 02 00 00 00", "Sprite is missing an end-of-image marker."},
  };
  for (const DamagedFile& file : files) {
    std::vector<SpriteFrame> frames;
    std::string error;
    EXPECT_FALSE(DecodeC16Sprite(Hex(file.bytes), frames, error));
    EXPECT_EQ(error, file.error) << file.bytes;
  }
}

// 64 frames of 24 x 16 pixels are no harm, 65,535 with an endless row of empty runs are.
TEST(C16Sprite, MayShareLinesButNotForEver) {
  // Builds a file in which each frame points to the same lines, so a small file can ask for a
  // great deal of decoding.
  const auto make = [](int frames, int width, int height, const Bytes& line) {
    Bytes bytes = {2, 0, 0, 0, Bytes::value_type(frames), Bytes::value_type(frames >> 8)};
    // The lines begin behind the file header of 6 bytes and the headers of all frames. A frame
    // takes 8 bytes plus 4 for each line after the first, so 64 frames of 16 lines give 6 + 64 *
    // 68 = 4358.
    const auto start =
        6 + static_cast<std::size_t>(frames) * (8 + 4 * (static_cast<std::size_t>(height) - 1));
    for (int i = 0; i < frames; ++i) {
      for (int shift = 0; shift < 32; shift += 8) bytes.push_back(Bytes::value_type(start >> shift));
      for (const int byte : {width, 0, height, 0}) bytes.push_back(Bytes::value_type(byte));
      // The entries for the later lines stay zero.
      bytes.resize(bytes.size() + 4 * (static_cast<std::size_t>(height) - 1));
    }
    for (int y = 0; y < height; ++y) bytes.insert(bytes.end(), line.begin(), line.end());
    bytes.resize(bytes.size() + 2);
    return bytes;
  };
  // One line of 24 single clear pixels, each its own run, then the end of the line.
  Bytes dots;
  for (int i = 0; i < 24; ++i) dots.insert(dots.end(), {2, 0});
  dots.insert(dots.end(), {0, 0});
  std::vector<SpriteFrame> frames;
  std::string error;
  EXPECT_TRUE(DecodeC16Sprite(make(64, 24, 16, dots), frames, error)) << error;
  EXPECT_EQ(frames.size(), 64u);
  // Zeros are runs without a pixel, so a line one pixel wide is never filled and the decoder has
  // to give up.
  EXPECT_FALSE(DecodeC16Sprite(make(65'535, 1, 1, Bytes(1'000'000)), frames, error));
  EXPECT_EQ(error, "Sprite run-length data is truncated.");
}

TEST(MetaroomBackground, StandsColumnByColumn) {
  RgbImageBuffer image;
  ASSERT_EQ(DecodeBackground(MakeRawBackground(2, 3), image), "");
  EXPECT_EQ(image.width, 256);
  EXPECT_EQ(image.height, 384);
  // Tiles go down a column first, so with three rows tile 2 is at the bottom left and tile 3 at
  // the top of the second column. Five bits of blue become eight by a shift of three: 2 gives 16
  // and 3 gives 24.
  EXPECT_EQ(image.GetPixel(0, 383)[2], 2 << 3);
  EXPECT_EQ(image.GetPixel(128, 127)[2], 3 << 3);
}

TEST(MetaroomBackground, TakesPngTilesOfAnySize) {
  // Two tiles in one column. Their data start at 26 (1A hex), behind 10 + 2 * 8 bytes of headers,
  // and at 50 (32 hex), as a PNG start takes 24 bytes. They claim to be 100 and 200 pixels square.
  const Bytes file = Hex("04 00 00 00 01 00 02 00 02 00 1A 00 00 00 00 00 00 00 32 00 00 00 00 00 00 00" +
                         PngStart("00 00 00 64 00 00 00 64") + PngStart("00 00 00 C8 00 00 00 C8"));
  int decoded = 0;
  RgbImageBuffer image;
  const auto decode = [&](std::span<const std::uint8_t> png, RgbImageBuffer& tile) {
    // A PNG stores its width and height high byte first at offsets 16 and 20, so bytes 19 and 23
    // suffice for sizes up to 255.
    tile = RgbImageBuffer(png[19], png[23]);
    tile.pixels.assign(tile.pixels.size(), 255);
    return ++decoded > 0;
  };
  ASSERT_EQ(DecodeBackground(file, image, decode), "");
  EXPECT_EQ(decoded, 2);
  EXPECT_EQ(*image.GetPixel(99, 99), 255);
  // The tile of 100 pixels leaves the rest of its 128 x 128 place black, while the one of 200
  // fills its place and is cut off.
  EXPECT_EQ(*image.GetPixel(100, 99), 0);
  EXPECT_EQ(*image.GetPixel(127, 255), 255);
}

TEST(MetaroomBackground, RefusesDamagedFilesAtOnce) {
  const std::string oneTile = "04 00 00 00 01 00 01 00 01 00 12 00 00 00 00 00 00 00";
  // 4E20 is 20,000, so this tile is refused by the size in its header alone.
  const std::string huge = oneTile + PngStart("00 00 4E 20 00 00 4E 20");
  const std::string empty =
      "04 00 00 00 01 00 02 00 02 00 1A 00 00 00 00 00 00 00 1A 00 00 00 00 00 00 00 00";
  // In the third row the count does fit, as 255 * 255 is 65,025 or FE01 hex, so the refusal is due
  // to the size of the grid. In "empty" both tiles start at byte 26, which leaves nothing for the
  // first.
  const DamagedFile files[] = {
      {"00*9", "Background data too small for a .blk header."},
      {"00 00 00 00 00 00 01 00 00 00", "Background has invalid grid dimensions."},
      {"00 00 00 00 FF 00 FF 00 01 FE", "Background has invalid grid dimensions."},
      {"00 00 00 00 02 00 02 00 05 00", "Background image count does not match its grid size."},
      {"00 00 00 00 02 00 02 00 04 00", "Background data is truncated (missing tile headers)."},
      {"00 00 00 00 01 00 01 00 01 00 00 00 00 00 80 00 7F 00", "Background tile is not 128x128."},
      {"00 00 00 00 01 00 01 00 01 00 00 00 00 00 80 00 80 00", "Background tile data is truncated."},
      {empty.c_str(), "Background tile PNG stream is out of bounds."},
      {huge.c_str(), "Background tile PNG failed to decode."},
  };
  // Fails the test if it is called at all, since a damaged file must be found out from its
  // headers.
  const auto decode = [](std::span<const std::uint8_t>, RgbImageBuffer&) {
    ADD_FAILURE() << "must not be decoded";
    return true;
  };
  for (const DamagedFile& file : files) {
    RgbImageBuffer image;
    EXPECT_EQ(DecodeBackground(Hex(file.bytes), image, decode), file.error) << file.bytes;
  }
}

class GalleryTest : public testing::Test {
 protected:
  std::string Load(int game, const std::string& file, int width, int height) {
    WriteBytes(m_folder / "gallery", Hex(file));
    WriteBytes(m_folder / "palette", m_palette);
    std::string error;
    LoadBackgroundGallery({game, m_folder / "gallery", m_folder / "palette", width, height}, m_image, error);
    // Some messages end with a path in the temporary folder, which differs from run to run, so the
    // text is cut where it begins. If there is no path, find gives npos and the whole message
    // remains.
    return error.substr(0, error.find(m_folder / ""));
  }

  TempFolder m_folder;
  // 246 colours of three bytes. Their levels end at 63 and are multiplied by four, so each colour
  // from the file comes out as 252.
  Bytes m_palette = Bytes(738, 63);
  RgbImageBuffer m_image;
};

TEST_F(GalleryTest, MakesOnePictureOfItsTiles) {
  // Two tiles of 1 x 2 pixels: entries 10 and 9, 255 and 0.
  ASSERT_EQ(Load(1, "02 00 12 00 00 00 01 00 02 00 14 00 00 00 01 00 02 00 0A 09 FF 00", 2, 2), "");
  // Pixels are listed by rows, so the two tiles alternate: 10, 255, then 9, 0. Only entry 10 shows
  // the file's 252, as the other three have fixed colours.
  EXPECT_THAT(m_image.pixels, ElementsAre(252, 252, 252, 255, 255, 255, 166, 202, 240, 0, 0, 0));
  // A third tile is left over.
  const std::string three =
      "01 00 00 00 03 00 1E 00 00 00 01 00 01 00 20 00 00 00 01 00 01 00 00*8 00 F8 1F 00";
  // Just the two tiles that the world needs are looked at, so the third may have no size.
  ASSERT_EQ(Load(2, three, 1, 2), "");
  EXPECT_THAT(m_image.pixels, ElementsAre(255, 0, 0, 0, 0, 255));
}

TEST_F(GalleryTest, SaysWhatIsWrong) {
  // One tile of 2 x 1 pixels whose data start at byte 10, behind the count and one header.
  const std::string one = "01 00 0A 00 00 00 02 00 01 00 01 01";
  EXPECT_EQ(Load(1, "01", 2, 1), "The background gallery is too small: ");
  EXPECT_EQ(Load(1, "00 00", 2, 1), "The background gallery holds no images.");
  EXPECT_EQ(Load(1, "01 00 00", 2, 1), "The background gallery is truncated (missing image headers).");
  EXPECT_EQ(Load(1, "01 00 00*8", 2, 1), "The background gallery's first tile has no size.");
  EXPECT_EQ(Load(1, one, 3, 1), "The world size (3x1) is not a whole number of 2x1 tiles.");
  EXPECT_EQ(Load(1, one, 4, 1), "The background gallery holds 1 tiles but the world needs 2.");
  // Tiles of 2 x 1 would make 2^31 of them, one more than a 32-bit int can hold, so the grid has
  // to be refused before anything is counted with it.
  EXPECT_EQ(Load(1, one, 65'536, 65'536), "Background has invalid grid dimensions.");
  // The data now start at byte 11 of 12, so the second pixel lies beyond the end.
  EXPECT_EQ(Load(1, "01 00 0B 00 00 00 02 00 01 00 01 01", 2, 1), "Background tile 0 is out of bounds.");
  EXPECT_EQ(Load(1, "02 00 12 00 00 00 01 00 01 00 12 00 00 00 01 00 02 00 01 01", 2, 1),
            "Background tile 1 is not 1x1.");
  m_palette.pop_back();
  EXPECT_EQ(Load(1, one, 2, 1), "The palette file is too small: ");
}

TEST(ImagePyramid, HalvesWideAndHighPictures) {
  RgbImageBuffer image(1025, 100);
  image.GetPixel(1, 1)[0] = 255;
  const std::vector<RgbImageBuffer> levels = BuildImagePyramid(image);
  // 1025 pixels are one too many for a single level, and half of that is rounded down to 512. A
  // picture 1024 wide stays alone, and an empty one has no levels.
  ASSERT_EQ(levels.size(), 2u);
  EXPECT_EQ(levels[1].width, 512);
  // The mean of a block of 2 x 2 pixels: 255 / 4 is 63.75 and is rounded to 64.
  EXPECT_EQ(levels[1].pixels[0], 64);
  EXPECT_EQ(BuildImagePyramid(RgbImageBuffer(1024, 64)).size(), 1u);
  EXPECT_EQ(BuildImagePyramid({}).size(), 0u);
}
