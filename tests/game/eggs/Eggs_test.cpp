/*
 * Writes eggs in both forms, the single hatchery file and the agent archive, and reads them back
 * to compare names, order and contents. The EggAgent fixture holds a sample genome, options and a
 * temporary folder; a test changes the options, then calls Write for an archive that must succeed
 * or Fail for the message of one that must not. Both use the same path, so a later call meets the
 * file of an earlier one.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "game/eggs/BreedFiles.h"
#include "game/eggs/EggAgent.h"
#include "game/eggs/HatcheryEgg.h"
#include "model/formats/EggFile.h"
#include "model/formats/GenomeFile.h"
#include "model/formats/PrayArchive.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "utils/Sha256.h"

namespace {

std::string HashOf(const Bytes& bytes) {
  return ComputeSha256Hex(bytes.data(), bytes.size()).substr(0, 16);
}

std::vector<PrayChunk> ReadArchive(const std::string& path) {
  std::string error;
  std::vector<PrayChunk> chunks;
  EXPECT_TRUE(ReadPrayFile(error, path, chunks)) << error;
  return chunks;
}

std::vector<std::string> GetFileNames(const std::vector<PrayChunk>& chunks) {
  std::vector<std::string> names;
  for (const PrayChunk& chunk : chunks)
    if (chunk.type == kPrayFile) names.push_back(chunk.name);
  return names;
}

// A missing chunk fails the test but doesn't end it: the check stops before the null pointer is
// used, and the caller gets empty bytes.
Bytes GetContents(std::vector<PrayChunk>& chunks, const std::string& name) {
  std::string error;
  Bytes bytes;
  const PrayChunk* chunk = FindPrayFileChunk(error, chunks, name);
  EXPECT_TRUE(chunk && ReadPrayContents(error, *chunk, bytes)) << error;
  return bytes;
}

class EggAgent : public testing::Test {
 protected:
  EggAgent() {
    options.eggName = "My Egg";
    options.geneticsFileName = "orvane_egg";
  }
  std::vector<PrayChunk> Write() {
    std::string error;
    EXPECT_TRUE(WriteEggAgentFile(error, folder / "egg.agents", *genome, options)) << error;
    return ReadArchive(folder / "egg.agents");
  }
  std::string Fail() {
    std::string error;
    EXPECT_FALSE(WriteEggAgentFile(error, folder / "egg.agents", *genome, options));
    return error;
  }
  // Makes the parent folders as needed and returns the full path, ready to be put into the
  // options.
  std::string AddFile(const std::string& name, const std::string& content) {
    std::filesystem::create_directories(std::filesystem::path(folder / name).parent_path());
    WriteBytes(folder / name, ToBytes(content));
    return folder / name;
  }

  TempFolder folder;
  std::unique_ptr<Genome> genome = LoadSampleGenome("sample-c3.gen");
  EggAgentOptions options;
};

}  // namespace

TEST(HatcheryEgg, HoldsWhatTheHatcheryNeeds) {
  const TempFolder folder;
  std::filesystem::create_directory(folder / "Genetics");
  const Bytes genome = LoadSampleGenome("sample-c1.gen")->GetGenomeBytes();
  const std::string path = folder / "fern.egg";
  // The egg's own path is among the neighbours so that its file can be left out when taken
  // monikers are collected.
  const EggNeighbours neighbours = {path, "", folder / "Genetics"};

  HatcheryEgg egg{2, 16, ChooseEggMoniker(genome, neighbours), "Hi", genome};
  EXPECT_EQ(egg.moniker, "brf6");
  std::string error;
  ASSERT_TRUE(WriteEggFile(path, egg, error)) << error;
  const Bytes bytes = ReadBytes(path);
  // 32 bytes of header and 8382 of genome. The header ends with that length, lowest byte first: BE
  // 20 is hexadecimal 20BE, or 8382. The name "Hi" likewise has its length of 2 in front.
  ASSERT_EQ(bytes.size(), 8414U);
  EXPECT_EQ(Bytes(bytes.begin(), bytes.begin() + 32),
            Hex("'eggf 02 10 00*8 'brf6 00*4 02 00 00 00 'Hi BE 20 00 00"));
  Bytes read;
  ASSERT_TRUE(EggFile().ReadMotherGenome(path, read));
  EXPECT_EQ(read, genome);

  // Its own moniker isn't taken, that of another egg is, and that of a genome in any letter case.
  EXPECT_EQ(ChooseEggMoniker(genome, neighbours), "brf6");
  std::filesystem::copy_file(path, folder / "other.EGG");
  // The copy still holds brf6, so the last character moves on to 7. BRF7.GEN then takes that one
  // as well, which leaves 8.
  EXPECT_EQ(ChooseEggMoniker(genome, neighbours), "brf7");
  WriteBytes(folder / "Genetics/BRF7.GEN", genome);
  EXPECT_EQ(ChooseEggMoniker(genome, neighbours), "brf8");

  egg.genome = ToBytes("dna3gene");
  EXPECT_FALSE(WriteEggFile(path, egg, error));
  EXPECT_EQ(error, "Mother genome is empty or invalid: must start with 'dna2' or 'gene'.");
  // A refused genome must not cost the user the egg that was there before.
  EXPECT_EQ(ReadBytes(path), bytes);
}

TEST_F(EggAgent, DescribesItselfAsTheGameReadsIt) {
  const struct {
    EggIcon icon;
    std::size_t size;
    const char* hash;
  } cases[] = {{EggIcon::BreedHead, 313, "4f5ec1e923299f8c"}, {EggIcon::Blank, 164, "1daec7a1ec175aed"}};
  // The icon changes the data of the first chunk but not the layout: the description comes first,
  // then the genome under its file name.
  for (const auto& expected : cases) {
    options.icon = expected.icon;
    std::vector<PrayChunk> chunks = Write();
    ASSERT_EQ(chunks.size(), 2U);
    EXPECT_EQ(chunks[0].type, PrayType("EGGS"));
    EXPECT_EQ(chunks[0].name, "My Egg");
    EXPECT_EQ(chunks[0].flags, 0U);
    EXPECT_EQ(chunks[0].data.size(), expected.size);
    EXPECT_EQ(HashOf(chunks[0].data), expected.hash);
    EXPECT_EQ(GetContents(chunks, "orvane_egg.gen"), ReadBytes(SamplePath("sample-c3.gen")));
  }
}

TEST_F(EggAgent, CarriesPicturesOnceAndNeverUnderTheNameOfAnother) {
  options.icon = EggIcon::CustomImages;
  options.includeBreedFiles = true;
  options.imageFolders = {folder / "Images", folder / "More Images"};
  options.bodyDataFolders = {folder / "Body Data"};
  // The genome below asks for breed r, since 11 is hexadecimal for 17 and a counts as 0. Of these
  // files only the c16 head, the first b50r and the att file fit it. The others differ in one
  // respect each: kind, body part, breed or a folder that comes later.
  AddFile("Images/a10r.c16", "head");
  AddFile("Images/B50R.S32", "body");
  AddFile("Images/a10r.s16", "of another kind");
  AddFile("Images/r10r.c16", "no part of a body");
  AddFile("Images/a10z.c16", "of another breed");
  AddFile("More Images/b50r.s32", "second choice");
  AddFile("Body Data/a10r.att", "points");
  options.maleImagePath = AddFile("mine/A10R.C16", "my male");
  // The first two bytes are one Cyrillic letter in UTF-8. It and the question mark each become one
  // underscore, which gives "__.c16".
  options.femaleImagePath = AddFile("\xD0\x9E?.c16", "my female");

  genome = GenomeBuilder(3).AddFilled(2, 1, Hex("01")).AddFilled(2, 2, Hex("00 11 01")).Build();
  std::vector<PrayChunk> chunks = Write();
  // Letter case doesn't tell names apart, so A10R.C16 would clash with the breed's a10r.c16. The
  // picture is the one renamed, and the description must then use the new name.
  EXPECT_EQ(GetFileNames(chunks), (std::vector<std::string>{"orvane_egg.gen", "A10R_2.C16", "__.c16",
                                                            "B50R.S32", "a10r.c16", "a10r.att"}));
  EXPECT_EQ(GetContents(chunks, "A10R_2.C16"), ToBytes("my male"));
  EXPECT_EQ(GetContents(chunks, "a10r.c16"), ToBytes("head"));
  const std::string tags(chunks[0].data.begin(), chunks[0].data.end());
  EXPECT_NE(tags.find("A10R_2.C16"), std::string::npos);

  // The breed's own head as a custom picture is no other file.
  options.maleImagePath = folder / "Images/a10r.c16";
  options.femaleImagePath = AddFile("copy/A10R.c16", "head");
  // Same name and same contents make one file, even from two folders and in two spellings.
  // Pictures are listed before breed files, so the head now comes ahead of the body.
  EXPECT_EQ(GetFileNames(ReadArchive((Write(), folder / "egg.agents"))),
            (std::vector<std::string>{"orvane_egg.gen", "a10r.c16", "B50R.S32", "a10r.att"}));

  options.femaleImagePath = folder / "Images";
  EXPECT_EQ(Fail(), "Failed to read image file: " + folder / "Images");
}

TEST_F(EggAgent, CarriesBothParentsWithTheirCaptions) {
  LoadCaptions(*genome, {SamplePath("sample-c3.gen"), ""});
  options.includeCaptions = true;
  options.father = {genome.get(), "ORVANE_EGG", ToBytes("dna3 father"), ToBytes("captions")};
  // The names differ in letter case alone and still count as the same.
  EXPECT_EQ(Fail(), "The father genome must have a different file name than the mother.");
  options.father.geneticsFileName = "father";
  std::vector<PrayChunk> chunks = Write();
  EXPECT_EQ(GetFileNames(chunks),
            (std::vector<std::string>{"orvane_egg.gen", "orvane_egg.gno", "father.gen", "father.gno"}));
  EXPECT_EQ(GetContents(chunks, "orvane_egg.gno"), ReadBytes(SamplePath("sample-c3.gno")));
  // The father's bytes are carried as given, which is why text that is no real genome will do
  // here.
  EXPECT_EQ(GetContents(chunks, "father.gen"), options.father.genomeFile);

  // With ".gen" this makes 128 characters, already one of the lengths refused. The failure leaves
  // the archive of before, a description and four files.
  options.geneticsFileName.assign(124, 'x');
  EXPECT_EQ(Fail(), "A file name is too long for an egg agent: " + options.geneticsFileName + ".gen");
  EXPECT_EQ(ReadArchive(folder / "egg.agents").size(), 5U);  // the old one
}

TEST(BreedFiles, FollowTheAppearanceGenes) {
  // The name is built from part, species, age and breed. Species 1 gives the digit 1 for males and
  // 1 + 4 = 5 for females, while 4 starts again at 0. Breed 5 is the letter f, and 1A, or 26, lies
  // past z and is written 1A. The last appearance gene of region 00 decides; without one the
  // species comes from the other gene and the breed is a.
  const struct {
    std::vector<const char*> appearance;  // region, breed, species
    const char* male;
    const char* female;
  } cases[] = {{{}, "a20a", "a60a"},
               {{"00 05 01"}, "a10f", "a50f"},
               {{"00 05 01", "00 1A 02"}, "a201A", "a601A"},
               {{"01 03 02", "00 05 04"}, "a00f", "a40f"}};
  for (const auto& expected : cases) {
    GenomeBuilder builder(3);
    builder.AddFilled(2, 1, Hex("02"));
    for (const char* gene : expected.appearance) builder.AddFilled(2, 2, Hex(gene));
    const EggGlyphNames names = GetEggGlyphNames(*builder.Build());
    EXPECT_EQ(names.male, expected.male);
    EXPECT_EQ(names.female, expected.female);
  }
}
