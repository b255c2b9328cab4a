/*
 * Checks saving a genome into the kinds of file it can come from, alone or inside a container with
 * other data. Tests pass a genome and its source to SaveGenome, then look at the disk to see what
 * arrived. The rest of a container has to stay as it was, captions are reported apart from the
 * genome, and a failed save has to leave the old file. Samples are copied to a temporary folder
 * first, so the originals remain for comparison.
 */
#include "model/formats/GenomeFileSaver.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "model/core/ModelSettings.h"
#include "model/formats/EggFile.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/PrayArchive.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

namespace {

struct GenomeFileSaver : testing::Test {
  const TempFolder folder;

  std::string CopySample(const std::string& name) const {
    std::filesystem::copy_file(SamplePath(name), folder / name);
    return folder / name;
  }
  // Reads from disk into a new genome, so the one in memory can't hide a loss. A failed read fails
  // the test but still returns the genome.
  static std::unique_ptr<Genome> Read(const GenomeSource& source) {
    GenomeReader reader;
    auto genome = MakeGenome();
    EXPECT_TRUE(ReadGenome(reader, source, *genome)) << source.path << ": " << reader.errorMessage;
    LoadCaptions(*genome, source);
    return genome;
  }
};

std::vector<GenomeSource> SourcesIn(const std::string& path) {
  // A file with a single genome needs no genome name; a container gives one source for each name
  // it lists.
  if (!IsMultiGenomeContainer(path)) return {{path, {}}};
  std::string error;
  std::vector<std::string> names;
  EXPECT_TRUE(ListGenomes(error, path, names)) << error;
  std::vector<GenomeSource> sources;
  for (const std::string& name : names) sources.push_back({path, name});
  return sources;
}

// Everything of a container but the genome of one source.
Bytes Surroundings(const GenomeSource& source, const Bytes& genome) {
  const GenomeFileKind kind = GetGenomeFileKind(source.path);
  std::string error;
  if (kind == GenomeFileKind::Creature || kind == GenomeFileKind::Agents) {
    Bytes rest;
    std::vector<PrayChunk> chunks;
    EXPECT_TRUE(ReadPrayFile(error, source.path, chunks)) << error;
    for (const PrayChunk& chunk : chunks) {
      // The name and flags of the genome's own chunk are compared too; only its data may change.
      rest.insert(rest.end(), chunk.rawName.begin(), chunk.rawName.end());
      rest.push_back(static_cast<std::uint8_t>(chunk.flags));
      // A creature's genome is known by its chunk type, while an agents file can hold several and
      // needs the name.
      if (kind == GenomeFileKind::Creature ? chunk.type == kPrayGene : chunk.name == source.genomeName)
        continue;
      rest.insert(rest.end(), chunk.data.begin(), chunk.data.end());
    }
    return rest;
  }
  // The others hold the genome as it is, Creatures 2 exports without its header.
  Bytes file = ReadBytes(source.path);
  // For an export, a genome that starts with d, as dna2 does, is searched for without its first
  // four bytes. The erase below is four bytes shorter for the same reason.
  const std::size_t header = kind == GenomeFileKind::Export && genome[0] == 'd' ? 4 : 0;
  const auto found = std::search(file.begin(), file.end(), genome.begin() + header, genome.end());
  EXPECT_NE(found, file.end()) << source.path;
  if (found != file.end()) file.erase(found, found + static_cast<std::ptrdiff_t>(genome.size() - header));
  return file;
}

TEST_F(GenomeFileSaver, EditsEveryKindOfFileAndKeepsTheRest) {
  for (const char* name :
       {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen", "sample-c1.egg", "sample-c2.egg", "sample.exp",
        "sample.exp2", "sample.creature", "sample.agents"}) {
    // The genomes of a container are edited one after another in the same copy, so "before" is
    // taken anew for each source.
    for (const GenomeSource& source : SourcesIn(CopySample(name))) {
      SCOPED_TRACE(source.path + " " + source.genomeName);
      auto genome = Read(source);
      ASSERT_GT(genome->GetGeneCount(), 1u);
      const Bytes before = Surroundings(source, genome->GetGenomeBytes());
      Gene& gene = *genome->GetGene(genome->GetGeneCount() - 1);
      // Adding 7 changes the byte even when it wraps: 250 becomes 1.
      gene.generation = static_cast<std::uint8_t>(gene.generation + 7);
      const Bytes expected = genome->GetGenomeBytes();

      const GenomeSaveResult result = SaveGenome(*genome, source);
      EXPECT_TRUE(result.saved) << result.message;
      EXPECT_EQ(result.captions, CaptionOutcome::Saved) << result.message;
      // The digest given back has to match one computed from the file now on disk.
      EXPECT_EQ(result.digest, ComputeGenomeDigest(source));
      const auto saved = Read(source);
      EXPECT_EQ(saved->GetGenomeBytes(), expected);
      EXPECT_EQ(Surroundings(source, expected), before);
    }
  }
}

TEST_F(GenomeFileSaver, KeepsCaptionsInTheArchive) {
  const std::string path = CopySample("sample.agents");
  const GenomeSource source = SourcesIn(path).front();
  auto genome = Read(source);
  genome->captions.SetAnnotation(2, 1, 1, "Bengal", "A note");
  ASSERT_EQ(SaveGenome(*genome, source).captions, CaptionOutcome::Saved);
  EXPECT_EQ(Read(source)->captions.GetAnnotation(2, 1, 1).caption, "Bengal");

  // What can't be read isn't overwritten.
  std::string error;
  // With this entry the genome is still saved, and only the outcome for the captions is Failed.
  const Bytes damaged = ToBytes("no captions");
  ASSERT_TRUE(ReplacePrayFileChunk(error, path, GetCaptionEntryName(source.genomeName), damaged));
  const GenomeSaveResult result = SaveGenome(*genome, source);
  EXPECT_TRUE(result.saved);
  EXPECT_EQ(result.captions, CaptionOutcome::Failed);
  EXPECT_NE(result.message.find("in the .agents archive could not be read"), std::string::npos);
  Bytes kept;
  ASSERT_TRUE(ExtractPrayFileChunk(error, path, GetCaptionEntryName(source.genomeName), kept));
  EXPECT_EQ(kept, damaged);
}

TEST_F(GenomeFileSaver, SavesIntoOneArchiveAtTheSameMomentLoseNothing) {
  const std::string path = folder / "a.agents";
  const Bytes bytes = GenomeBuilder(3).AddBlank(2, 1).GetBytes();
  std::string error;
  // The megabyte of data makes each rewrite of the archive longer, so the two saves are more
  // likely to overlap.
  ASSERT_TRUE(WritePrayFile(error, path,
                            {MakePrayFileChunk("0.gen", bytes), MakePrayFileChunk("1.gen", bytes),
                             MakePrayFileChunk("big", Bytes(1'000'000, 7))}));
  // Each call builds its own genome, so the threads share only the file.
  const auto save = [&](int number, std::uint8_t id) {
    const auto genome = GenomeBuilder(3).AddBlank(2, 1).Build();
    genome->GetGene(0)->gene_id = id;
    return SaveGenome(*genome, {path, std::to_string(number) + ".gen"}).saved;
  };
  // A new ID in each round makes a lost save visible: in round 5 the genome that lost would still
  // have ID 4.
  for (std::uint8_t id = 1; id <= 20; ++id) {
    std::thread other([&] { EXPECT_TRUE(save(1, id)); });
    EXPECT_TRUE(save(0, id));
    other.join();
    for (const char* name : {"0.gen", "1.gen"})
      ASSERT_EQ(Read({path, name})->GetGene(0)->gene_id, id) << name;
  }
}

TEST_F(GenomeFileSaver, SaysWhyTheDiskRefusesAFile) {
  const auto genome = GenomeBuilder(2).AddBlank(2, 1).Build();
  const Bytes old = ToBytes("old");
  std::filesystem::create_directory(folder / "closed");
  // The files have to be written before the modes are set, as the closed folder takes no new ones
  // afterwards.
  for (const char* name : {"protected.gen", "closed/a.gen"}) WriteBytes(folder / name, old);
  WriteBytes(folder / "open.gno", Bytes{2, 0, 0, 0});
  for (const char* name : {"protected.gen", "open.gno"})
    std::filesystem::permissions(folder / name, std::filesystem::perms(0444));
  // The file itself may be written, which leaves the folder as the reason for the refusal.
  std::filesystem::permissions(folder / "closed/a.gen", std::filesystem::perms(0666));
  std::filesystem::permissions(folder / "closed", std::filesystem::perms(0555));
  // The test may go on as another user, who must be able to create open.gen here.
  std::filesystem::permissions(folder / "", std::filesystem::perms(0777));
  const struct {
    const char* file;
    const char* reason;
  } cases[] = {{"protected.gen", "Error replacing genome file: "},
               {"protected.gen", "\n\nThe file is write-protected."},
               {"closed/a.gen", "\n\nYou may not create files in this folder."},
               {"gone/a.gen", "\n\nThe folder no longer exists."}};
  const uid_t user = ::geteuid();
  // Use only EXPECT from here to the second seteuid: a failed ASSERT would leave the test, and the
  // process would go on as the other user.
  ASSERT_TRUE(user != 0 || ::seteuid(65534) == 0);  // nothing is protected from the superuser
  for (const auto& row : cases) {
    const GenomeSaveResult result = SaveGenome(*genome, {folder / row.file, {}});
    EXPECT_FALSE(result.saved);
    EXPECT_NE(result.message.find(row.reason), std::string::npos) << result.message;
  }
  // The genome file is new and can be written; only its caption file is protected. The save
  // counts, and the reason ends the message.
  const GenomeSaveResult result = SaveGenome(*genome, {folder / "open.gen", {}});
  EXPECT_TRUE(result.saved);
  EXPECT_TRUE(result.message.ends_with("\n\nThe file is write-protected.")) << result.message;
  ASSERT_EQ(::seteuid(user), 0);
  // Without write permission on this folder, the file in it couldn't be deleted with the temporary
  // folder.
  std::filesystem::permissions(folder / "closed", std::filesystem::perms(0755));
  for (const char* name : {"protected.gen", "closed/a.gen"}) EXPECT_EQ(ReadBytes(folder / name), old);
}

TEST_F(GenomeFileSaver, WritesCaptionFilesOnlyWhereTheyAreWanted) {
  auto genome = GenomeBuilder(2).AddBlank(2, 1).Build();
  const GenomeSource target{folder / "new.gen", {}};
  // With no captions to write, the outcome is Saved although no caption file appears.
  EXPECT_EQ(SaveGenome(*genome, target).captions, CaptionOutcome::Saved);
  EXPECT_EQ(folder.CountEntries(), 1u);

  genome->captions.SetAnnotation(2, 1, 0, "Mother", "");
  // The setting outlives the test, so it has to be false again before the end.
  ModelSettings::Get().defaultCaptionsOnly = true;
  EXPECT_EQ(SaveGenome(*genome, target).captions, CaptionOutcome::Skipped);
  EXPECT_EQ(folder.CountEntries(), 1u);
  ModelSettings::Get().defaultCaptionsOnly = false;
  EXPECT_EQ(SaveGenome(*genome, target).captions, CaptionOutcome::Saved);
  EXPECT_EQ(folder.CountEntries(), 2u);
}

TEST_F(GenomeFileSaver, LeavesTheFileAloneWhenItCannotSave) {
  const std::string egg = CopySample("sample-c1.egg");
  const std::string agents = CopySample("sample.agents");
  const auto empty = MakeGenome();
  const auto c3 = GenomeBuilder(3).AddBlank(2, 1).Build();
  const struct {
    // This is a reference, so the genomes are declared outside the table and must outlive it.
    const Genome& genome;
    GenomeSource target;
    const char* message;
  } cases[] = {
      {*empty, {folder / "x.gen", {}}, "Failed to save genome file: Cannot save a genome with no genes"},
      {*c3,
       {egg, "Mother (abcd)"},
       "Failed to save to egg file: Invalid genome data: must start with 'dna2' or 'gene'"},
      {*c3, {agents, {}}, "Orvane could not identify which genome to replace in the .agents file."},
      {*c3,
       {agents, "gone.gen"},
       "Failed to save genome to .agents file: No FILE chunk named 'gone.gen' found in .agents file"},
  };
  for (const auto& row : cases) {
    const GenomeSaveResult result = SaveGenome(row.genome, row.target);
    EXPECT_FALSE(result.saved);
    EXPECT_EQ(result.message, row.message);
  }
  // Both files equal their samples byte for byte, and there are still two entries: neither x.gen
  // nor a temporary file was left.
  EXPECT_EQ(ReadBytes(egg), ReadBytes(SamplePath("sample-c1.egg")));
  EXPECT_EQ(ReadBytes(agents), ReadBytes(SamplePath("sample.agents")));
  EXPECT_EQ(folder.CountEntries(), 2u);
}

}  // namespace
