/*
 * Checks that a save which is cut off at any step leaves a genome together with the captions
 * written for it. CutAtEveryStep gets a function that restores the start, the save itself, and a
 * check of what a cut has left. The first test does this for autosave copies, the second for a
 * genome inside an archive.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <set>

#include "model/core/Genome.h"
#include "model/formats/AutosaveFiles.h"
#include "model/formats/GenomeFileSaver.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/PrayArchive.h"
#include "support/CutSyscalls.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

namespace {

using State = std::pair<std::string, std::string>;  // a genome and its captions

std::string ReadText(const std::string& path) {
  // A copy without captions may have no path for them; that reads as the empty string of the last
  // state.
  const Bytes bytes = path.empty() ? Bytes() : ReadBytes(path);
  return {bytes.begin(), bytes.end()};
}

TEST(CutSaves, ARecoveredGenomeHasTheCaptionsOfItsTime) {
  const TempFolder folder;
  ::setenv("XDG_STATE_HOME", (folder / "").c_str(), 1);
  const GenomeSource source{"/games/norn.gen", {}};
  const std::string path = AutosavePathForFile(source);
  // Captions change alone, with the genes, and back with them; then those in the genome's file are shown.
  const std::vector<State> states = {
      {"id 1", "a"}, {"id 1", "b"}, {"id 2", "c"}, {"id 1", "d"}, {"id 3", ""}};
  const auto copy = [&] {
    const auto slot = AutosaveSlot::TakeFree(path);
    for (const auto& [genome, captions] : states) {
      AutosaveContent content{source, ToBytes(genome), {}, {}};
      if (!captions.empty()) content.captions = ToBytes(captions);
      slot->Write(content);
    }
  };
  std::set<State> seen;
  const int steps =
      CutAtEveryStep([&] { std::filesystem::remove_all(folder / "orvane"); }, copy,
                     [&](int step) {
                       const std::vector<RecoverableWork> found = FindRecoverableWork();
                       if (found.empty()) return;  // killed before the first copy was there
                       ASSERT_EQ(found.size(), 1u);
                       const State state{ReadText(found[0].autosavePath), ReadText(found[0].captionPath)};
                       // States are compared as pairs, so a mixture is caught: id 2 with b, or id
                       // 1 with c, is not in the list.
                       EXPECT_NE(std::ranges::find(states, state), states.end())
                           << "step " << step << ": " << state.first << " with " << state.second;
                       EXPECT_EQ(found[0].source, source);
                       seen.insert(state);
                     });
  // Keeps the check from passing without proof: there must be enough cuts, and each of the five
  // states must have been found after at least one.
  EXPECT_GT(steps, 20);
  EXPECT_EQ(seen.size(), states.size());
  ::unsetenv("XDG_STATE_HOME");
}

TEST(CutSaves, AnArchiveHasAGenomeWithItsCaptions) {
  const TempFolder folder;
  const GenomeSource source{folder / "a.agents", "norn.gen"};
  const auto genome = GenomeBuilder(3).AddBlank(2, 1).Build();
  const auto save = [&](std::uint8_t id) {
    // The caption is filed under the gene's ID, so a genome with ID 2 beside the captions of ID 1
    // would not find "gene 2".
    genome->GetGene(0)->gene_id = id;
    genome->captions.Clear();
    genome->captions.SetAnnotation(2, 1, id, "gene " + std::to_string(id), "");
    return SaveGenome(*genome, source);
  };
  const auto prepare = [&] {
    std::string error;
    // The archive starts with the genome alone; save(1) adds the captions, so the save that is cut
    // has both to replace.
    ASSERT_TRUE(WritePrayFile(error, source.path, {MakePrayFileChunk("norn.gen", genome->GetGenomeBytes())}));
    ASSERT_TRUE(save(1).saved);
  };
  int last = 0;
  CutAtEveryStep(
      prepare, [&] { save(2); },
      [&](int step) {
        GenomeReader reader;
        auto saved = MakeGenome();
        ASSERT_TRUE(ReadGenome(reader, source, *saved)) << reader.errorMessage;
        LoadCaptions(*saved, source);
        last = saved->GetGene(0)->gene_id;
        EXPECT_EQ(saved->GetGeneCaption(*saved->GetGene(0)), "gene " + std::to_string(last)) << step;
      });
  // The last check has to see ID 2, which shows that the save got through in the end.
  EXPECT_EQ(last, 2);
}

}  // namespace
