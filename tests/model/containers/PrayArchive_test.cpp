/*
 * Builds PRAY archives from chunks and checks reading, extracting, replacing and adding. An
 * archive is a four-byte magic word followed by chunks, each with a header and data that may be
 * zlib-compressed. Reading a whole archive keeps the data as stored, and only extraction inflates
 * it, so some faults show up in one call and not in the other. Sizes stated in a file are not
 * believed, and untouched chunks must survive byte for byte.
 */
#include "model/formats/PrayArchive.h"

#include <gmock/gmock.h>
#include <zlib.h>

#include "support/files.h"
#include "utils/TextEncoding.h"

using testing::ElementsAre;

namespace {

// Writes the lowest byte first: 300 becomes 2C 01 00 00.
void AppendNumber(Bytes& bytes, std::uint32_t number) {
  for (int shift = 0; shift < 32; shift += 8) bytes.push_back(static_cast<std::uint8_t>(number >> shift));
}

Bytes Compress(const Bytes& data) {
  Bytes compressed(compressBound(data.size()));
  // On the way in this is the room available, and compress sets it to the length really used. The
  // buffer is then cut down to that.
  uLongf length = compressed.size();
  compress(compressed.data(), &length, data.data(), data.size());
  compressed.resize(length);
  return compressed;
}

// The header is 4 + 128 + 3 * 4 = 144 bytes. The name is padded with zeros or cut to 128. The size
// is passed separately from the stored bytes so that a test can state a wrong one.
Bytes Chunk(std::string_view type, std::string name, const Bytes& stored, std::size_t size,
            std::uint32_t flags) {
  Bytes bytes = ToBytes(type);
  name.resize(128);
  bytes.insert(bytes.end(), name.begin(), name.end());
  AppendNumber(bytes, static_cast<std::uint32_t>(stored.size()));
  AppendNumber(bytes, static_cast<std::uint32_t>(size));
  AppendNumber(bytes, flags);
  bytes.insert(bytes.end(), stored.begin(), stored.end());
  return bytes;
}
Bytes Plain(std::string_view type, const std::string& name, std::string_view data) {
  return Chunk(type, name, ToBytes(data), data.size(), 0);
}
// The stated size is that of the data before compression. The lowest flag bit marks the data as
// compressed.
Bytes Compressed(std::string_view type, const std::string& name, std::string_view data,
                 std::uint32_t flags = 1) {
  return Chunk(type, name, Compress(ToBytes(data)), data.size(), flags);
}

Bytes Archive(std::initializer_list<Bytes> chunks) {
  Bytes bytes = ToBytes("PRAY");
  for (const Bytes& chunk : chunks) bytes.insert(bytes.end(), chunk.begin(), chunk.end());
  return bytes;
}

// The length of 14 keeps the bytes behind the zero. Readers see only a.gen, but a rewrite must not
// lose the rest.
const std::string kOddName("a.gen\0 rubbish", 14);

// Each chunk has its own trap: a name that fills all 128 bytes without a closing zero, an extra
// flag bit in 0x81, an extension in capitals, and a second GENE chunk that must never be the one
// chosen.
Bytes Mixed(std::string_view gen, std::string_view genome) {
  return Archive({Plain("ODD!", std::string(128, 'n'), "unknown"), Compressed("FILE", kOddName, gen, 0x81),
                  Plain("FILE", "b.GEN", "b"), Plain("GENE", "x", genome),
                  Compressed("GENE", "y", "second")});
}

struct PrayArchive : testing::Test {
  const TempFolder folder;
  const std::string path = folder / "a.agents";
  std::string error;
  Bytes bytes;
};

}  // namespace

TEST_F(PrayArchive, KeepsEveryByteThatIsNotReplaced) {
  WriteBytes(path, Mixed("old", "genome"));
  std::vector<PrayChunk> chunks;
  ASSERT_TRUE(ReadPrayFile(error, path, chunks)) << error;
  EXPECT_EQ(chunks[0].name, std::string(128, 'n'));
  ASSERT_TRUE(WritePrayFile(error, path, chunks)) << error;
  EXPECT_EQ(ReadBytes(path), Mixed("old", "genome"));

  // The new data must be compressed again under the same flags and the same odd name. The expected
  // bytes come from zlib's default level, so packing at another level would fail the comparison.
  EXPECT_TRUE(ReplacePrayFileChunk(error, path, "a.gen", ToBytes("new contents"))) << error;
  EXPECT_TRUE(ReplacePrayGenome(error, path, ToBytes("new genome"))) << error;
  EXPECT_EQ(ReadBytes(path), Mixed("new contents", "new genome"));

  // Chunk names are matched with their case, and a failed replacement leaves the file as it was.
  EXPECT_FALSE(ReplacePrayFileChunk(error, path, "A.gen", {}));
  EXPECT_EQ(error, "No FILE chunk named 'A.gen' found in .agents file");
  EXPECT_EQ(ReadBytes(path), Mixed("new contents", "new genome"));
}

TEST_F(PrayArchive, GivesGenomesAndCaptions) {
  WriteBytes(path, Mixed("first", "genome"));
  std::vector<std::string> names;
  EXPECT_TRUE(ListPrayGenomeFiles(error, path, names));
  // b.GEN is not listed, because the extension is matched in small letters.
  EXPECT_THAT(names, ElementsAre("a.gen"));
  EXPECT_TRUE(ExtractPrayFileChunk(error, path, "a.gen", bytes));
  EXPECT_EQ(bytes, ToBytes("first"));
  EXPECT_TRUE(ExtractPrayGenome(error, path, bytes));
  EXPECT_EQ(bytes, ToBytes("genome"));

  EXPECT_EQ(ExtractCaptionFileFromPray(path, "a.gen", folder / "out"), "");
  // The last argument allows a missing chunk to be added. Without it an unknown name is an error,
  // as with A.gen above.
  EXPECT_TRUE(ReplacePrayFileChunk(error, path, "a.gno", ToBytes("captions"), true));
  EXPECT_EQ(FindCaptionChunkName(path, "a.gen", error), "a.gno");
  EXPECT_EQ(FindCaptionChunkName(path, "a.GEN", error), "");
  // The caption file takes the path it is given plus .gno, and the path is returned. An empty
  // result means that there are no captions.
  EXPECT_EQ(ExtractCaptionFileFromPray(path, "a.gen", folder / "out"), folder / "out.gno");
  EXPECT_EQ(ReadBytes(folder / "out.gno"), ToBytes("captions"));
  // A new chunk may not have a name that fills the whole field, although reading accepts one.
  EXPECT_FALSE(ReplacePrayFileChunk(error, path, std::string(128, 'n'), {}, true));
}

TEST_F(PrayArchive, SaysWhatIsWrong) {
  // The name is stored with the single byte E9, but messages show it as the UTF-8 bytes C3 A9.
  const Bytes good = Archive({Plain("FILE", "caf\xE9", "data")});
  Bytes cutData = good;
  cutData.pop_back();
  // 100 bytes are the magic word and 96 of the 144 header bytes.
  const Bytes cutHeader(good.begin(), good.begin() + 100);
  // An empty message stands for success. The junk chunk is read without complaint because nothing
  // is inflated then. Extraction does inflate it and gets zlib's -3, a data error.
  const struct {
    Bytes file;
    std::string whole, extracted;
  } cases[] = {
      {{}, "Failed to read PRAY file header", "Failed to read PRAY file header"},
      {ToBytes("PRAX"), "Not a valid PRAY file (missing PRAY magic header)",
       "Not a valid PRAY file (missing PRAY magic header)"},
      {ToBytes("PRAY"), "", "No FILE chunk named 'caf\xC3\xA9' found in .agents file"},
      {cutHeader, "Failed to read chunk header (incomplete read)",
       "Failed to read chunk header (incomplete read)"},
      {cutData, "Chunk data runs past the end of the file: caf\xC3\xA9",
       "Chunk data runs past the end of the file"},
      {Archive({Chunk("FILE", "caf\xE9", ToBytes("data"), 5, 0)}),
       "Uncompressed chunk's sizes don't match: caf\xC3\xA9", "Uncompressed chunk's sizes don't match"},
      {Archive({Chunk("FILE", "caf\xE9", ToBytes("junk"), 5, 1)}), "",
       "zlib decompression failed with error code: -3"},
      {good, "", ""},
  };
  for (const auto& c : cases) {
    WriteBytes(path, c.file);
    std::vector<PrayChunk> chunks;
    EXPECT_EQ(ReadPrayFile(error, path, chunks), c.whole.empty());
    // The error still holds the previous case's text when ReadPrayFile starts, so an empty
    // expectation also shows that a good read clears it.
    EXPECT_EQ(error, c.whole);
    EXPECT_EQ(ExtractPrayFileChunk(error, path, "caf\xE9", bytes), c.extracted.empty());
    EXPECT_EQ(error, c.extracted);
  }
  std::vector<PrayChunk> chunks;
  EXPECT_FALSE(ReadPrayFile(error, folder / "none", chunks));
  EXPECT_EQ(error, "Failed to open file for reading: " + folder / "none");
  EXPECT_FALSE(WritePrayFile(error, folder / "none/a", chunks));
  // Writing goes to a .tmp file beside the target first, so that is the name in the message.
  EXPECT_EQ(error, "Failed to open temporary file for writing: " + folder / "none/a.tmp");
}

TEST_F(PrayArchive, InflatesOnlyWhatTheSizesAllow) {
  // Deflate cannot expand data by more than about 1032 to 1, so ten bytes can yield 10,320 bytes
  // at most.
  EXPECT_TRUE(CheckPrayChunkSizes(10, 10'320, 1, 10, error));
  EXPECT_FALSE(CheckPrayChunkSizes(10, 10'321, 1, 10, error));
  EXPECT_EQ(error, "Compressed chunk needs more data than it can hold");

  const Bytes contents(200'000, 7);
  const Bytes packed = Compress(contents);
  const Bytes cut(packed.begin(), packed.end() - 5);
  // The packed data holds 200,000 bytes. A stated 200,001 ends one byte short and is a mismatch,
  // while 199,999 leaves no room and gives -5, zlib's buffer error. Nothing packed is valid with
  // size 0, but no input at all is not a zlib stream. The limit in the last message is 2 to the
  // power of 30.
  const struct {
    Bytes data;
    std::uint32_t size;
    const char* message;
  } cases[] = {
      {packed, 200'000, ""},
      {Compress({}), 0, ""},
      {packed, 200'001, "Decompressed size mismatch (expected 200001 bytes, got 200000 bytes)"},
      {packed, 199'999, "zlib decompression failed with error code: -5"},
      {cut, 200'001, "zlib decompression failed with error code: -3"},
      {{}, 0, "zlib decompression failed with error code: -3"},
      {packed, 4'000'000'000,
       "Uncompressed size (4000000000 bytes) exceeds maximum (1073741824 bytes). File may be corrupted."},
  };
  for (const auto& c : cases) {
    // Cleared by hand so that a message from the previous case cannot be mistaken for one from
    // this call.
    error.clear();
    EXPECT_EQ(InflatePrayChunk(error, c.data, c.size, bytes), *c.message == 0) << c.size;
    EXPECT_EQ(error, c.message);
  }
  // Two million bytes could hold a billion by the ratio above, so the size check lets this pass.
  // The data then fails at once, and by then no large buffer may have been set aside.
  EXPECT_FALSE(InflatePrayChunk(error, Bytes(2'000'000, 1), 1'000'000'000, bytes));
  EXPECT_LT(bytes.capacity(), 1'000'000u) << "the stated size is not believed";
}

TEST_F(PrayArchive, SurvivesDamage) {
  FeedDamaged(Archive({Compressed("GENE", "x", "genome genome genome"), Plain("FILE", "a.gen", "data")}),
              [&](const Bytes& file) {
                WriteBytes(path, file);
                std::vector<PrayChunk> chunks;
                std::vector<std::string> names;
                // The calls in the braces run in order, so the error checked below belongs to the
                // last one, the extraction of a.gen.
                const bool results[] = {ReadPrayFile(error, path, chunks),
                                        ExtractPrayGenome(error, path, bytes),
                                        ListPrayGenomeFiles(error, path, names),
                                        ExtractPrayFileChunk(error, path, "a.gen", bytes)};
                ASSERT_TRUE(results[3] || !error.empty());
                // Damage can put any byte into a chunk name, and the message that quotes it must
                // still be valid UTF-8.
                ASSERT_TRUE(IsValidUtf8(error));
              });
}

TEST_F(PrayArchive, OpensTheSamples) {
  EXPECT_TRUE(ExtractPrayGenome(error, SamplePath("sample.creature"), bytes)) << error;
  EXPECT_TRUE(bytes == ReadBytes(SamplePath("sample-c3.gen")));
  std::vector<std::string> names;
  EXPECT_TRUE(ListPrayGenomeFiles(error, SamplePath("sample.agents"), names)) << error;
  EXPECT_THAT(names, ElementsAre("fern-hollow.gen", "heath.gen"));
  for (const char* name : {"sample.creature", "sample.agents"}) {
    std::vector<PrayChunk> chunks;
    EXPECT_TRUE(ReadPrayFile(error, SamplePath(name), chunks) && WritePrayFile(error, path, chunks)) << error;
    EXPECT_TRUE(ReadBytes(path) == ReadBytes(SamplePath(name)));
  }
}
