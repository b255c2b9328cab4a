/*
 * Checks the text tables that list a genome's lobes and tracts, one row of cells per gene and a
 * summary line below. Genes get a few known values, and whole rows are compared, so adding,
 * removing or reordering a column breaks the expectations here. The shortening of long rules is
 * tested on its own.
 */
#include "model/queries/BrainTables.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/BrainTractGene.h"
#include "model/vocabulary/GameNames.h"

namespace {

using testing::ElementsAre;

// Six times "stop, " and one more letter make 37 characters, and the three dots bring the text to
// 40.
const std::string kStops = "stop, stop, stop, stop, stop, stop, s...";

TEST(BrainTables, ListLobesAndTheirClones) {
  TestGenome genome(3);
  // Emptied rules read as nothing but stops, which makes both rule cells predictable.
  for (BrainLobeGene* lobe : {&genome.AddLobe("visn", 2, 10, 20), &genome.AddLobe("visn", 3, 4, 4)})
    lobe->init_rule = lobe->update_rule = {};
  genome.GetLobesByTissue(2)[0]->update_at_time = 5;
  genome.captions.SetAnnotation(0, 0, 0, "Sight", "");
  const BrainTable table = ListLobeTable(&genome);
  ASSERT_EQ(table.rows.size(), 2u);
  EXPECT_THAT(table.rows[0].cells,
              ElementsAre("visn", "Sight", "No", "5", "2", "200", "0", "0", "10", "20", kStops, kStops));
  // The second lobe of the same name is a clone: it has its own row with 4 * 4 = 16 neurons, but
  // the summary counts only the 200 of the first.
  EXPECT_THAT(table.rows[1].cells, ElementsAre("visn", "Sight", "Yes", "don't update", "3", "16", "0", "0",
                                               "4", "4", kStops, kStops));
  EXPECT_EQ(table.summary, "200 neurons in 1 active lobes");
  EXPECT_EQ(ListLobeTable(nullptr).summary, "0 neurons in 0 active lobes");
}

TEST(BrainTables, ListTracts) {
  TestGenome genome(3);
  genome.Add<BrainTractGene>([](BrainTractGene& tract) {
    tract.src_lobe_id = "visn";
    tract.dst_lobe_id = "comb";
    tract.src_upper_bound = 9;
    tract.dst_lower_bound = 3;
    tract.dst_upper_bound = 7;
    tract.random_dendrites = tract.no_connections_is_random = 1;
  });
  genome.Add<BrainTractGene>([](BrainTractGene& tract) {
    tract.src_lobe_id = tract.dst_lobe_id = std::string(4, '\0');  // as a saved tract without lobes
    tract.gene_id = 1;
    tract.update_at_time = 3;
  });
  const BrainTable table = ListTractTable(&genome);
  ASSERT_EQ(table.rows.size(), 2u);
  EXPECT_THAT(table.rows[0].cells, ElementsAre("visn->comb", "No", "don't update", "0 to 9", "3 to 7", "Yes",
                                               "Random", kStops, kStops));
  // The zero bytes of the names must not reach the cell, which leaves just the arrow.
  EXPECT_THAT(table.rows[1].cells,
              ElementsAre("->", "No", "3", "0 to 0", "0 to 0", "No", "Specified", kStops, kStops));
  EXPECT_EQ(table.summary, "2 active tracts");
  EXPECT_EQ(ListTractTable(nullptr).summary, "0 active tracts");
}

TEST(BrainTables, CutRulesBetweenLetters) {
  // The 17 characters before the name and its 19 plain letters make 36. The last letter takes two
  // bytes in UTF-8, so a cut at 37 would split it; the text has to end one byte earlier.
  SetVariableName(0, "ABCDEFGHIJKLMNOPQRS\u00E9", 3);
  SVRule rule;
  rule.lines[0] = {3, 3, 0};
  EXPECT_EQ(SummarizeSVRule(rule, 3), "load from neuron ABCDEFGHIJKLMNOPQRS...");
  // The name was set in shared vocabulary, not in a genome, so the game's data is loaded again for
  // later tests.
  LoadVersionData(3);
}

}  // namespace
