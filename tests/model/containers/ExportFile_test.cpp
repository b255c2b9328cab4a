/*
 * Checks how a genome is taken out of an export file and put back while everything around it stays
 * the same. The genome is found by its CGenome marker, and the schema byte before the marker
 * decides whether a dna2 header is added on reading. Reading and rewriting must agree on which
 * files are usable, also when the bytes are damaged. The samples have to come back byte for byte.
 */
#include "model/formats/ExportFile.h"

#include <gtest/gtest.h>

#include "support/files.h"

namespace {

// The schema stands four bytes before the marker. After the marker come a four-byte length, nine
// other bytes and the genome. The length counts the genome alone, and only its lowest byte is
// filled in, so genomes must stay under 256 bytes. The default rest states its size because a
// plain literal would end at the first zero.
Bytes Export(std::uint8_t schema, std::string_view genome,
             std::string_view rest = std::string_view("\0\0\0", 3)) {
  Bytes file = ToBytes("before \xFF\xFF");
  file.insert(file.end(), {schema, 0, 7, 0});
  for (const char c : std::string_view("CGenome")) file.push_back(static_cast<std::uint8_t>(c));
  file.insert(file.end(), {static_cast<std::uint8_t>(genome.size()), 0, 0, 0});
  for (const char c : std::string_view("monik?\xFF\x01\x02")) file.push_back(static_cast<std::uint8_t>(c));
  file.insert(file.end(), genome.begin(), genome.end());
  file.insert(file.end(), rest.begin(), rest.end());
  return file;
}

}  // namespace

TEST(ExportFile, GivesAndTakesItsGenomeAndKeepsTheRest) {
  // In the second case schema 2 stores gene1 without a header. Reading gives dna2gene1, the edit
  // makes it dna2gene12, and saving takes the header off again, leaving gene12.
  const struct {
    std::uint8_t schema;
    const char *stored, *read, *edited, *storedAgain;
  } cases[] = {
      {1, "gene1", "gene1", "gene12", "gene12"},
      {2, "gene1", "dna2gene1", "dna2gene12", "gene12"},
      // A header that reading would not put back has to stay.
      {2, "dna2gene1", "dna2gene1", "dna2gene12", "dna2gene12"},
      {1, "dna2gene1", "dna2gene1", "dna2gene12", "dna2gene12"},
  };
  for (const auto& c : cases) {
    std::string error;
    Bytes genome, file;
    EXPECT_TRUE(ExtractExportGenome(error, Export(c.schema, c.stored), genome)) << error;
    EXPECT_EQ(genome, ToBytes(c.read));
    EXPECT_TRUE(BuildExportWithGenome(error, Export(c.schema, c.stored), ToBytes(c.edited), file)) << error;
    // Comparing whole files also covers the length, which has to go from 5 to 6 in the second
    // case.
    EXPECT_EQ(file, Export(c.schema, c.storedAgain));
  }
}

TEST(ExportFile, SaysWhatIsWrong) {
  // With nothing behind the genome, cutting one byte hits the genome itself. Cutting five removes
  // all four of its bytes and one of the nine before it.
  const Bytes whole = Export(1, "gene", "");
  const auto cut = [&](std::size_t count) {
    return Bytes(whole.begin(), whole.end() - static_cast<int>(count));
  };
  // Reading and saving word some of their errors differently, so each has its own column.
  const struct {
    Bytes file;
    std::string loading, saving;
  } cases[] = {
      {ToBytes("CGenome"), "No CGenome section found in export file",
       "No CGenome section found in export file"},
      {cut(5), "CGenome section truncated (header too short)", "CGenome header truncated"},
      {cut(1), "CGenome section truncated (genome data extends past end of file)",
       "CGenome genome data extends past end of file"},
      {Export(1, ""), "Invalid genome length: 0", "Invalid genome length: 0"},
  };
  for (const auto& c : cases) {
    std::string error;
    Bytes result;
    EXPECT_FALSE(ExtractExportGenome(error, c.file, result));
    EXPECT_EQ(error, c.loading);
    EXPECT_FALSE(BuildExportWithGenome(error, c.file, ToBytes("gene"), result));
    EXPECT_EQ(error, c.saving);
  }
  std::string error;
  Bytes result;
  // The gene marker need not follow dna2 directly, but a different header such as dna3 is refused.
  EXPECT_TRUE(BuildExportWithGenome(error, whole, ToBytes("dna2 and more gene"), result)) << error;
  EXPECT_FALSE(BuildExportWithGenome(error, whole, ToBytes("dna3gene"), result));
  EXPECT_EQ(error, "Invalid genome data: does not start with 'gene' marker");
}

TEST(ExportFile, SurvivesDamage) {
  const Bytes genome = ToBytes("gene2");
  FeedDamaged(Export(2, "gene"), [&](const Bytes& file) {
    std::string error;
    Bytes read, rewritten;
    const bool readable = ExtractExportGenome(error, file, read);
    // Saving has to accept exactly the files that reading accepts, and its result must be readable
    // again.
    ASSERT_EQ(BuildExportWithGenome(error, file, genome, rewritten), readable);
    ASSERT_TRUE(!readable || ExtractExportGenome(error, rewritten, read));
  });
}

TEST(ExportFile, OpensAndRewritesTheSamples) {
  const TempFolder folder;
  for (const auto& [name, genomeName] :
       {std::pair("sample.exp", "sample-c1.gen"), {"sample.exp2", "sample-c2.gen"}}) {
    std::string error;
    Bytes genome;
    // The test works on a copy, since ReplaceExportGenome writes to the file it is given.
    WriteBytes(folder / name, ReadBytes(SamplePath(name)));
    EXPECT_TRUE(ExtractExportGenomeFromFile(error, folder / name, genome)) << error;
    EXPECT_TRUE(genome == ReadBytes(SamplePath(genomeName)));
    // Putting back the genome that was just read must change nothing, whether or not reading added
    // a header.
    EXPECT_TRUE(ReplaceExportGenome(error, folder / name, genome)) << error;
    EXPECT_TRUE(ReadBytes(folder / name) == ReadBytes(SamplePath(name)));
  }
}
