/*
 * Builds small egg files in memory and checks how EggFile reads them and how the replace functions
 * rewrite them. An egg has a fixed start, then a description, the mother's genome and perhaps the
 * father's, each behind its own length. Rewritten files are compared whole, so lengths and
 * trailing bytes count as much as the genome. Cut and damaged eggs have to be refused or parsed
 * within their bounds.
 */
#include "model/formats/EggFile.h"

#include <gmock/gmock.h>

#include "model/formats/EggGenome.h"
#include "support/files.h"

using testing::ElementsAre;

namespace {

// The length is four bytes, lowest first, and only the lowest is filled in, so the text must stay
// under 256 bytes.
void AppendPiece(Bytes& egg, std::string_view text) {
  egg.insert(egg.end(), {static_cast<std::uint8_t>(text.size()), 0, 0, 0});
  egg.insert(egg.end(), text.begin(), text.end());
}

// The start takes 4 + 10 + 8 = 22 bytes, and the description with its length takes 12, so the
// mother's length begins at 34. Without a father his moniker is zeros and his piece is left out,
// so rest follows the mother directly.
Bytes Egg(std::string_view mother, std::string_view father, std::string_view rest = "") {
  Bytes egg = ToBytes("eggf");
  egg.insert(egg.end(), {2, 9, 0, 0, 0, 0, 0, 0, 0, 0});
  const Bytes monikers = father.empty() ? Bytes{'m', 'u', 'm', '1', 0, 0, 0, 0} : ToBytes("mum1dad1");
  egg.insert(egg.end(), monikers.begin(), monikers.end());
  AppendPiece(egg, "speckled");
  AppendPiece(egg, mother);
  if (!father.empty()) AppendPiece(egg, father);
  egg.insert(egg.end(), rest.begin(), rest.end());
  return egg;
}

struct EggFiles : testing::Test {
  const TempFolder folder;
  const std::string path = folder / "a.egg";
  std::string error;
  Bytes bytes;
  EggFile egg;
};

}  // namespace

TEST_F(EggFiles, GiveAndTakeTheirGenomes) {
  WriteBytes(path, Egg("gene of mother", "dna2gene of father", "rest"));
  std::vector<std::string> labels;
  ASSERT_TRUE(egg.ListGenomes(path, labels)) << egg.error;
  EXPECT_THAT(labels, ElementsAre("Mother (mum1)", "Father (dad1)"));
  EXPECT_EQ(egg.description, "speckled");
  // The labels from ListGenomes serve as the keys for ReadGenome, so they have to be passed back
  // unchanged.
  EXPECT_TRUE(egg.ReadGenome(path, labels[0], bytes));
  EXPECT_EQ(bytes, ToBytes("gene of mother"));
  EXPECT_TRUE(egg.ReadGenome(path, labels[1], bytes));
  EXPECT_EQ(bytes, ToBytes("dna2gene of father"));

  // The mother grows from 14 to 23 bytes, which moves everything behind her. The father must still
  // be found for the next replacement.
  EXPECT_TRUE(ReplaceEggMotherGenome(error, path, ToBytes("gene of a longer mother"))) << error;
  EXPECT_TRUE(ReplaceEggFatherGenome(error, path, ToBytes("gene"))) << error;
  EXPECT_EQ(ReadBytes(path), Egg("gene of a longer mother", "gene", "rest"));

  EXPECT_FALSE(ReplaceEggMotherGenome(error, path, ToBytes("dna3gene")));
  EXPECT_EQ(error, "Invalid genome data: must start with 'dna2' or 'gene'");
  // The bytes behind the mother must not be taken for a father when his moniker is empty.
  WriteBytes(path, Egg("gene", "", "not a father"));
  EXPECT_FALSE(ReplaceEggFatherGenome(error, path, ToBytes("gene")));
  EXPECT_EQ(error, "No father genome in this egg file");
  EXPECT_FALSE(egg.ReadFatherGenome(path, bytes));
  EXPECT_EQ(egg.error, "No father genome in this egg file");
  EXPECT_EQ(ReadBytes(path), Egg("gene", "", "not a father"));
}

TEST_F(EggFiles, SayWhereTheyAreCut) {
  const Bytes whole = Egg("gene", "gene2");
  // Each length stops inside the part that its message names. The description ends at 34, the
  // mother's length at 38, her genome at 42, the father's length at 46 and his genome at 51.
  const std::pair<std::size_t, const char*> cases[] = {
      {29, "File too small to be a valid egg file"},    {33, "Description extends past end of file"},
      {37, "File truncated before mother genome size"}, {41, "Mother genome data extends past end of file"},
      {45, "File truncated before father genome size"}, {50, "Father genome data extends past end of file"},
  };
  for (const auto& [length, message] : cases) {
    EXPECT_FALSE(egg.Parse(std::span(whole).first(length))) << length;
    EXPECT_EQ(egg.error, message) << length;
  }
  EXPECT_TRUE(egg.Parse(whole));
}

TEST_F(EggFiles, SurviveDamage) {
  FeedDamaged(Egg("gene", "gene2"), [](const Bytes& file) {
    EggFile damaged;
    if (!damaged.Parse(file)) return;
    // Whatever Parse accepts, both genomes must lie inside the file, since the offsets may be used
    // to slice it.
    ASSERT_LE(damaged.motherOffset + damaged.motherLength, file.size());
    ASSERT_LE(damaged.fatherOffset + damaged.fatherLength, file.size());
  });
}

TEST_F(EggFiles, OpenTheSamples) {
  EXPECT_TRUE(egg.ReadMotherGenome(SamplePath("sample-c1.egg"), bytes)) << egg.error;
  EXPECT_TRUE(bytes == ReadBytes(SamplePath("sample-c1.gen")));
  EXPECT_TRUE(egg.ReadFatherGenome(SamplePath("sample-c2.egg"), bytes)) << egg.error;
  EXPECT_TRUE(IsEggGenomeBytes(bytes));
}

TEST(EggGenome, MonikersAreFourLettersOrDigits) {
  EXPECT_TRUE(IsMoniker("a1Z9"));
  // The last of these has four bytes but only three characters, and is refused because é is no
  // plain letter.
  for (const char* wrong : {"", "abc", "abcde", "ab d", "ab\xC3\xA9"})
    EXPECT_FALSE(IsMoniker(wrong)) << wrong;
}

TEST(ReadWholeFile, NamesTheFileThatItCannotRead) {
  const TempFolder folder;
  WriteBytes(folder / "empty", {});
  std::string error;
  Bytes bytes;
  EXPECT_FALSE(ReadWholeFile(folder / "empty", bytes, error));
  // The slash binds more tightly than the plus, so the path is put together first and then added
  // to the message.
  EXPECT_EQ(error, "File is empty: " + folder / "empty");
  EXPECT_FALSE(ReadWholeFile(folder / "none", bytes, error));
  EXPECT_EQ(error, "Could not open file: " + folder / "none");
}
