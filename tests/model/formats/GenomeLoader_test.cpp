/*
 * Loads genomes from files on disk: bare genomes, creatures, exports and eggs, then the captions
 * that belong to a genome. The tests work in temporary folders, where they copy samples or write
 * small broken files, and compare either the genome's bytes or the exact error. The caption test
 * changes the settings shared by the whole program, so it saves them first and puts them back
 * before it ends.
 */
#include <gmock/gmock.h>
#include <sys/stat.h>

#include "model/core/ModelSettings.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/SpeciesCaptions.h"
#include "model/genes/GenusGene.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

namespace {

using ::testing::StartsWith;

// Uses a new genome and reader for each path, so no message can be left over from an earlier
// failure.
std::string LoadError(const std::string& path) {
  Genome genome;
  GenomeReader reader;
  EXPECT_FALSE(reader.LoadFile(path, genome));
  return reader.errorMessage;
}

TEST(GenomeLoader, TakesTheGenomeOutOfEachContainer) {
  // Each container is paired with the bare genome that must come out of it, byte for byte.
  const std::pair<const char*, const char*> files[] = {
      {"sample.creature", "sample-c3.gen"}, {"sample.exp", "sample-c1.gen"},
      {"sample.exp2", "sample-c2.gen"},     {"sample-c1.egg", "sample-c1.gen"},
      {"sample-c2.egg", "sample-c2.gen"},   {"sample-c3.gen", "sample-c3.gen"}};
  const TempFolder folder;
  for (const auto& [container, genomeFile] : files) {
    // Letter case doesn't count.
    std::string path = folder / container;
    // Turns the first letter of the extension into a capital, as in "sample.Creature". The
    // subtraction works because the names above have a small letter there.
    path[path.rfind('.') + 1] -= 'a' - 'A';
    std::filesystem::copy_file(SamplePath(container), path);
    Genome genome;
    GenomeReader reader;
    EXPECT_TRUE(reader.LoadFile(path, genome)) << reader.errorMessage;
    EXPECT_EQ(genome.GetGenomeBytes(), ReadBytes(SamplePath(genomeFile))) << container;
  }
}

TEST(GenomeLoader, SaysWhatIsWrong) {
  const TempFolder folder;
  for (const char* name : {"missing.gen", "missing.creature", "missing.egg"})
    EXPECT_EQ(LoadError(folder / name), "Can't find file '" + folder / name + "'");
  // A pipe exists but isn't a regular file. Opening it for reading would normally wait for a
  // writer and hang the test, so the loader has to turn it down, with another message than for a
  // missing file.
  ASSERT_EQ(mkfifo((folder / "pipe.gen").c_str(), 0600), 0);
  EXPECT_EQ(LoadError(folder / "pipe.gen"), "Error opening file: " + folder / "pipe.gen");

  const std::pair<const char*, const char*> damaged[] = {
      {"a.creature", "Failed to extract genome from .creature file: "},
      {"a.exp", "Failed to extract genome from export file: "},
      {"a.egg", "Failed to extract genome from egg file: "},
      {"a.agents",
       "Unknown genome format. Expected 'gene' (C1), 'dna2' (C2), or 'dna3' (C3), but got: 'PRAY'"}};
  // The same four bytes are written under each name, so the extension alone decides which error
  // comes. No container is known for .agents, and its bytes are checked as a bare genome.
  for (const auto& [name, message] : damaged) {
    WriteBytes(folder / name, ToBytes("PRAY"));
    EXPECT_THAT(LoadError(folder / name), StartsWith(message));
  }
}

// A caption file in the older layout, with one caption for the genus gene.
void WriteCaption(const std::string& path, const std::string& caption) {
  Genome genome;
  std::string error;
  // 2 and 1 are the type and subtype of the genus gene, as in the genomes that the caption test
  // builds.
  genome.captions.SetAnnotation(2, 1, 0, caption, "");
  ASSERT_TRUE(CaptionFileInfo().SaveToFile(path, 1, genome.captions, genome.ruleNotes, error)) << error;
}

TEST(SpeciesCaptions, StandInForMissingOnes) {
  const TempFolder folder;
  const ModelSettings before = ModelSettings::Get();
  ModelSettings& settings = ModelSettings::Get();
  // Stands in for the search of the game's folders. An empty string means that there is no such
  // file, so just genus 2 in game 1 has default captions here.
  settings.findGameDataFile = [&](int game, std::string_view name) {
    return game == 1 && name == "default_ettin.gno" ? folder / std::string(name) : std::string();
  };
  WriteCaption(folder / "default_ettin.gno", "species");
  WriteCaption(folder / "own.gno", "own");

  // With only set, the genome's own captions are ignored even if no default exists, and fallback
  // isn't needed to get the default. Otherwise the default steps in when the own file is missing
  // and fallback is set.
  const struct {
    bool only, fallback;
    int genus;
    const char *file, *caption;
  } cases[] = {
      {false, true, 2, "own.gen", "own"}, {false, true, 2, "none.gen", "species"},
      {false, false, 2, "none.gen", ""},  {true, false, 2, "own.gen", "species"},
      {true, true, 1, "own.gen", ""},     {false, true, 1, "none.gen", ""},
  };
  for (const auto& test : cases) {
    settings.defaultCaptionsOnly = test.only;
    settings.defaultCaptionsAsFallback = test.fallback;
    const auto genome =
        GenomeBuilder(1).Add(2, 1, {static_cast<std::uint8_t>(test.genus), 0, 0, 0, 0, 0, 0, 0, 0}).Build();
    LoadCaptionsWithSpeciesDefaults(*genome, folder / test.file);
    EXPECT_EQ(genome->GetGeneCaption(*genome->GetGene(0)), test.caption) << test.file;
  }
  // The lookup refers to the local folder, so it must be out of the shared settings before this
  // test returns.
  ModelSettings::Get() = before;

  EXPECT_EQ(SpeciesDefaultCaptionName(Genome()), "default_norn.gno");
  const auto strange = GenomeBuilder(1).AddBlank(2, 1).Build();
  // A genus without a name of its own gets a file name made from its number.
  dynamic_cast<GenusGene&>(*strange->GetGene(0)).genus = 7;
  EXPECT_EQ(SpeciesDefaultCaptionName(*strange), "default_species7.gno");
}

}  // namespace
