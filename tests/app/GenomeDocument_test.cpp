/*
 * Simulates two running copies of the program that edit and save the same genome, and checks that
 * a saved text or gene disappears only after a conflict was reported. Each copy remembers what it
 * last read or wrote, and every save is judged by reading the place before and after it. One test
 * runs through all orders in which the two copies can take turns, for a plain file and for an
 * archive. The other saves beside a caption file that came from a different genome.
 */
#include "app/GenomeDocument.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "app/GenomeLoad.h"
#include "model/formats/PrayArchive.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

namespace {

// The texts and genes at a place: what nobody may lose.
struct Saved {
  std::map<int, std::string> captions;  // by gene
  Bytes genome;
};

// Reads through the normal loader, so it sees what a user would get on opening the place. If
// nothing can be loaded the result is empty, and Save then has nothing to compare.
Saved ReadSaved(const GenomeSource& source) {
  LoadRequest request;
  request.source = source;
  const LoadedGenome loaded = LoadGenome(request);
  Saved saved;
  if (!loaded.genome) return saved;
  for (const GeneAnnotation& record : loaded.genome->captions.GetRecords())
    saved.captions[record.id] = record.caption;
  saved.genome = loaded.genome->GetGenomeBytes();
  return saved;
}

void Open(GenomeDocument& document, const GenomeSource& source) {
  LoadRequest request;
  request.source = source;
  LoadedGenome loaded = LoadGenome(request);
  ASSERT_TRUE(loaded.genome) << loaded.error;
  // The digest from loading goes along with the genome, tying the document to the state of the
  // file it was read from.
  document.SetGenome(std::move(loaded.genome), source, false, loaded.digest);
}

// One of two running copies of the program.
struct RunningCopy {
  int number;
  GenomeDocument document;
  Saved known;  // what it read or saved last
  int edits = 0;

  void EditCaption() {
    // The text is the copy's number and a running count, such as "1.1" or "2.1", so a lost caption
    // shows who wrote it.
    document.GetGenome()->captions.SetAnnotation(2, 1, static_cast<std::uint16_t>(number),
                                                 std::to_string(number) + "." + std::to_string(++edits), "");
    document.GetGenome()->modified = true;
  }
  void EditGene() {
    // Keeps the copies apart within one byte: as the second edit, copy 1 writes 102 and copy 2
    // writes 202.
    document.GetGenome()->GetGene(0)->generation = static_cast<std::uint8_t>(100 * number + ++edits);
    // The gene is changed directly, without a command, so the flag has to be set by hand.
    document.GetGenome()->modified = true;
  }
  // True when it asked.
  bool Save(const GenomeSource& place, bool replace) {
    const Saved before = ReadSaved(place);
    GenomeSaveResult result = document.Save(place);
    const bool asked = result.HasConflict();
    if (asked) {
      EXPECT_FALSE(result.saved);
      if (!replace) return true;
      // Passes back what the first attempt found there, as consent to replace exactly that.
      result = document.Save(place, result.present);
    }
    EXPECT_TRUE(result.saved) << result.message;
    const Saved after = ReadSaved(place);
    // After a question a loss is allowed. Without one, each earlier text must either have been
    // known to this copy, which may then change it, or still be there.
    if (!asked) {
      for (const auto& [gene, text] : before.captions) {
        const auto holds = [&](const Saved& saved) {
          const auto found = saved.captions.find(gene);
          return found != saved.captions.end() && found->second == text;
        };
        EXPECT_TRUE(holds(known) || holds(after)) << "lost without a question: " << text;
      }
      EXPECT_TRUE(before.genome == known.genome || before.genome == after.genome);
    }
    known = after;
    return asked;
  }
};

TEST(GenomeDocument, NoSavedTextGoesWithoutAQuestion) {
  const TempFolder folder;
  const Bytes genes = GenomeBuilder(2).AddBlank(2, 1).GetBytes();
  // An empty second part means the path is the genome file itself; otherwise it names the genome
  // inside the archive.
  const GenomeSource places[] = {{folder / "a.gen", {}}, {folder / "a.agents", "a.gen"}};
  for (const GenomeSource& place : places) {
    int questions = 0, orders = 0;
    // Each copy does these steps; `turns` says whose turn it is.
    const std::string steps = "csgs";
    // Starts sorted because next_permutation stops after the last order and would skip any that
    // sort before the start. Four turns each give 8! / (4! * 4!) = 70 orders.
    std::string turns = "00001111";
    do {
      std::string error;
      // Captions left by the previous order would otherwise be loaded into this one.
      std::filesystem::remove(folder / "a.gno");
      if (place.genomeName.empty())
        WriteBytes(place.path, genes);
      else
        ASSERT_TRUE(WritePrayFile(error, place.path, {MakePrayFileChunk("a.gen", genes)}));
      RunningCopy copies[] = {{1, {}, {}}, {2, {}, {}}};
      // Both copies load before either takes a step, so each starts from the same saved state.
      for (RunningCopy& copy : copies) {
        Open(copy.document, place);
        copy.known = ReadSaved(place);
      }
      std::size_t done[2] = {};
      for (const char turn : turns) {
        RunningCopy& copy = copies[turn - '0'];
        // The turn picks the copy, and its own counter picks the step: with "0011..." copy 0 edits
        // a caption and saves, then copy 1 does the same.
        const char step = steps[done[turn - '0']++];
        if (step == 'c') copy.EditCaption();
        if (step == 'g') copy.EditGene();
        // Even orders answer with replace, odd ones decline, so both answers get tried.
        if (step == 's') questions += copy.Save(place, orders % 2 == 0);
      }
      ++orders;
    } while (std::next_permutation(turns.begin(), turns.end()) && !testing::Test::HasFailure());
    EXPECT_EQ(orders, 70);
    EXPECT_GE(questions, orders);  // two copies can't both save without one
  }
}

TEST(GenomeDocument, AsksBeforeItReplacesCaptionsOfAnotherGenome) {
  const TempFolder folder;
  const Bytes notes = ReadBytes(SamplePath("sample-c2.gno"));
  WriteBytes(folder / "x.gno", notes);
  GenomeDocument document;
  document.SetGenome(GenomeBuilder(2).AddBlank(2, 1).Build());
  const GenomeSaveResult result = document.Save({folder / "x.gen", {}});
  EXPECT_GT(result.othersCaptionCount, 0u);
  // The refusal must come before anything is written, so neither the genome nor the captions may
  // have changed.
  EXPECT_FALSE(std::filesystem::exists(folder / "x.gen"));
  EXPECT_EQ(ReadBytes(folder / "x.gno"), notes);
  EXPECT_TRUE(document.Save({folder / "x.gen", {}}, result.present).saved);

  // Captions that say the same are no loss.
  document.GetGenome()->captions.SetAnnotation(2, 1, 0, "Mother", "");
  EXPECT_TRUE(document.Save({folder / "y.gen", {}}).saved);
  EXPECT_TRUE(document.Save({folder / "x.gen", {}}).saved);
  // This file already holds "Mother" from two saves ago, so writing it again takes nothing away.
  EXPECT_TRUE(document.Save({folder / "y.gen", {}}).saved);
}

}  // namespace
