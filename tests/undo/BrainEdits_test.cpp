/*
 * Checks the helpers that keep brain genes consistent with each other after an edit: tracts that
 * follow a changed lobe, lobe IDs brought to a fixed form, and dendrite ranges whose second end
 * gives way to the one just set. For the tracts, EditedBrain keeps the originals in a genome and
 * hands out copies to change. The tests edit the copies, pass them to FollowEditedLobes and read
 * the tract's copy back as text.
 */
#include "undo/BrainEdits.h"

#include <gtest/gtest.h>

#include "model/core/GeneFactory.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "support/GenomeBuilder.h"
#include "undo/commands/CommandSupport.h"

namespace {

// Lobes of 4 x 4 neurons and a tract from aaaa to bbbb that uses some of them, as an edit gets them.
struct EditedBrain {
  EditedBrain() : genome(GenomeBuilder(3).Build()) {
    for (const char* id : {"aaaa", "bbbb", "    "}) {
      auto gene = CreateGene(0, 0);
      auto& lobe = dynamic_cast<BrainLobeGene&>(*gene);
      lobe.lobe_id = id;
      lobe.width = lobe.height = 4;
      genome->AddGene(std::move(gene));
    }
    auto gene = CreateGene(0, 2);
    auto& tract = dynamic_cast<BrainTractGene&>(*gene);
    tract.src_lobe_id = "aaaa";
    tract.dst_lobe_id = "bbbb";
    // A 4 x 4 lobe has the neurons 0 to 15, so 2-3 covers just a part of it. That makes a kept
    // range tell apart from one that was reset to the whole lobe.
    tract.src_lower_bound = tract.dst_lower_bound = 2;
    tract.src_upper_bound = tract.dst_upper_bound = 3;
    genome->AddGene(std::move(gene));
    // The originals stay unchanged in the genome, the only place where the old IDs and sizes
    // remain. `copies` owns the edited genes and `genes` points to them in the same order:
    // positions 0 to 2 are the lobes, 3 is the tract.
    for (const Gene* original : genome->GetGenes()) {
      copies.push_back(CopyGene(*original));
      genes.push_back(copies.back().get());
    }
  }
  BrainLobeGene& lobe(std::size_t position) { return dynamic_cast<BrainLobeGene&>(*genes[position]); }
  // "aaaa 2-3 bbbb 2-3"
  std::string DescribeTract(std::size_t position = 3) const {
    const auto& tract = dynamic_cast<const BrainTractGene&>(*genes[position]);
    return tract.src_lobe_id + " " + std::to_string(tract.src_lower_bound) + "-" +
           std::to_string(tract.src_upper_bound) + " " + tract.dst_lobe_id + " " +
           std::to_string(tract.dst_lower_bound) + "-" + std::to_string(tract.dst_upper_bound);
  }

  std::unique_ptr<Genome> genome;
  std::vector<std::unique_ptr<Gene>> copies;
  std::vector<Gene*> genes;
};

TEST(BrainEdits, TractsFollowTheirLobes) {
  const struct {
    const char* id;
    int width, height;
    // A new ID alone keeps the range 2-3. A new size resets it to the whole lobe: 5 x 2 gives 10
    // neurons, so 0-9. A lobe of width 0 has no last neuron, and the range becomes 0-0 instead of
    // ending at -1.
    const char* tract;
  } cases[] = {{"aaaa", 4, 4, "aaaa 2-3 bbbb 2-3"},
               {"wxyz", 4, 4, "wxyz 2-3 bbbb 2-3"},
               {"wxyz", 5, 2, "wxyz 0-9 bbbb 2-3"},
               {"aaaa", 0, 4, "aaaa 0-0 bbbb 2-3"}};
  for (const auto& test : cases) {
    EditedBrain edit;
    edit.lobe(0).lobe_id = test.id;
    edit.lobe(0).width = static_cast<std::uint8_t>(test.width);
    edit.lobe(0).height = static_cast<std::uint8_t>(test.height);
    FollowEditedLobes({edit.genes[0]}, edit.genes);
    EXPECT_EQ(edit.DescribeTract(), test.tract);
  }

  // A batch changes sizes; a lobe without an ID, or one that is new, has no tracts.
  EditedBrain edit;
  // Both ends of the tract now lie in lobes of 5 x 4 = 20 neurons, which gives 0-19 twice.
  edit.lobe(0).width = edit.lobe(1).width = edit.lobe(2).width = 5;
  edit.lobe(2).lobe_id = "cccc";
  const auto newLobe = CreateGene(0, 0);
  // The new lobe knows its genome but was not added to it, so there is no original to compare it
  // with. It bears the ID of the tract's source and still must not affect the tract.
  newLobe->genome = edit.genome.get();
  dynamic_cast<BrainLobeGene&>(*newLobe).lobe_id = "aaaa";
  edit.genes.push_back(newLobe.get());
  FollowEditedLobes({edit.genes[0], edit.genes[1], edit.genes[2], newLobe.get()}, edit.genes);
  EXPECT_EQ(edit.DescribeTract(), "aaaa 0-19 bbbb 0-19");
}

TEST(BrainEdits, LobeIdsHaveFourBytes) {
  // Blanks around the text go, letters become small, and blanks fill up to four bytes. In UTF-8
  // "café" has five bytes; a cut after four would split the é, so the whole letter gives way to a
  // blank. Nothing but blanks yields an empty ID, not four blanks.
  const std::pair<const char*, const char*> cases[] = {{" Ab ", "ab  "}, {"abcdef", "abcd"}, {"café", "caf "},
                                                       {"Éa", "éa "},    {"  ", ""},         {"", ""}};
  for (const auto& [typed, id] : cases) EXPECT_EQ(MakeLobeId(typed), id);
}

TEST(BrainEdits, TheOtherEndOfARangeFollows) {
  // The range starts reversed, from 10 to 5. Setting the minimum lifts the maximum to 10, setting
  // the maximum lowers the minimum to 5. The key den0_min belongs to the other dendrites, so this
  // range stays as it is, even though it is reversed.
  const struct {
    const char* set;
    int minimum, maximum;
  } cases[] = {{"den1_min", 10, 10}, {"den1_max", 5, 5}, {"den0_min", 10, 5}};
  for (const auto& test : cases) {
    BrainLobeGene lobe;
    lobe.dendrites[1].min = 10;
    lobe.dendrites[1].max = 5;
    KeepDendriteRangesInOrder(lobe, [&](std::string_view key) { return key == test.set; });
    EXPECT_EQ(lobe.dendrites[1].min, test.minimum) << test.set;
    EXPECT_EQ(lobe.dendrites[1].max, test.maximum) << test.set;
  }
}

}  // namespace
