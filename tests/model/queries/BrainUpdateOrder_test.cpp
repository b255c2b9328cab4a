/*
 * Checks the schedule in which lobes and tracts are updated, where genes with equal update times
 * share a slot and time 0 means no update. The tests read the labels of the slots, ask where one
 * gene stands relative to the others, and then move a gene and compare all times. The fixture
 * holds one genome of game 3 and supplies lobes from a plain list of times, so a case is written
 * as numbers.
 */
#include "model/queries/BrainUpdateOrder.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/ReceptorGene.h"

namespace {

using testing::ElementsAre;

// Lobes A, B, C... with these update times.
struct UpdateOrder : testing::Test {
  TestGenome genome{3};

  std::vector<Gene*> AddLobes(const std::vector<std::uint32_t>& times) {
    for (const std::uint32_t time : times) {
      // The name comes from the number of genes already there, so the genome has to be empty for
      // the first lobe to be A.
      genome.AddLobe(std::string(1, static_cast<char>('A' + genome.GetGeneCount())), 0).update_at_time = time;
    }
    genome.NotifyAllChanged();
    return genome.GetGenes();
  }
  std::vector<std::uint32_t> GetTimes() const {
    std::vector<std::uint32_t> times;
    for (const Gene* gene : genome.GetGenes()) {
      // A cast to a reference throws if a gene is not a lobe, so this works only on genomes made
      // by AddLobes.
      times.push_back(dynamic_cast<const BrainLobeGene&>(*gene).update_at_time);
    }
    return times;
  }
};

TEST_F(UpdateOrder, NamesTheSlots) {
  EXPECT_TRUE(BrainUpdateOrder({}, nullptr).empty());
  genome.Add<ReceptorGene>();
  genome.AddLobe("driv", 0).update_at_time = 1;
  genome.Add<BrainTractGene>([](BrainTractGene& tract) {
    tract.src_lobe_id = "driv";
    tract.dst_lobe_id = "decn";
    tract.update_at_time = 3;
  });
  BrainLobeGene& decision = genome.AddLobe("decn", 0);
  decision.update_at_time = 3;
  const std::vector<Gene*> genes = genome.GetGenes();
  // The receptor has no part in the schedule, and nothing uses time 2, which still gets a label so
  // that the positions match the times.
  EXPECT_THAT(GetUpdateSlotLabels(genes, nullptr),
              ElementsAre("driv", "unused update slot", "driv->decn, decn"));
  EXPECT_THAT(GetUpdateSlotLabels(genes, &decision), ElementsAre("driv", "unused update slot", "driv->decn"));
  // The lobe was alone in slot 1, so leaving it out removes that slot. The decision lobe above
  // shared slot 3, which therefore stayed.
  EXPECT_THAT(GetUpdateSlotLabels(genes, genes[1]), ElementsAre("unused update slot", "driv->decn, decn"));
}

TEST_F(UpdateOrder, TellsWhereAGeneStands) {
  // A gene at time 0 does not count as a neighbour, so {7, 0} is alone. Sharing a slot goes before
  // being next to one: {1, 1, 2} is With, not JustBefore.
  const struct {
    std::vector<std::uint32_t> times;  // of the gene itself first
    int relation;
  } cases[] = {{{0, 1}, NotUpdated}, {{1, 2}, JustBefore},  {{2, 2}, With},   {{3, 2}, JustAfter},
               {{1}, UpdateAlone},   {{7, 0}, UpdateAlone}, {{1, 1, 2}, With}};
  for (const auto& test : cases) {
    genome.Clear();
    const std::vector<Gene*> genes = AddLobes(test.times);
    EXPECT_EQ(GetRelativeUpdateTime(genes[0], genes), test.relation) << testing::PrintToString(test.times);
    EXPECT_EQ(GetRelativeUpdateTime(genes[0]), test.relation) << testing::PrintToString(test.times);
    const auto copy = genes[0]->Clone();  // as an editor has it
    // Without a list of genes, the copy's genome is the only way to find the others.
    copy->genome = &genome;
    EXPECT_EQ(GetRelativeUpdateTime(copy.get(), genes), test.relation) << testing::PrintToString(test.times);
    EXPECT_EQ(GetRelativeUpdateTime(copy.get()), test.relation) << testing::PrintToString(test.times);
  }
  EXPECT_EQ(GetRelativeUpdateTime(&genome.Add<ReceptorGene>()), NotUpdated);
  EXPECT_EQ(GetRelativeUpdateTime(nullptr), NotUpdated);
}

TEST_F(UpdateOrder, MovesOneGeneAndKeepsTheOthersInOrder) {
  using Times = std::vector<std::uint32_t>;
  // The slot index counts from 0 in the schedule without the moving gene. In {0, 1, 2, 3}, index 1
  // is time 2: JustBefore takes 2 and pushes 2 and 3 to 3 and 4, JustAfter takes 3 and pushes only
  // the last, With pushes nobody. A slot left empty is closed, as {2, 1, 3, 4} becoming {0, 1, 2,
  // 3} shows. At 65535 either insertion would need time 65536, so the call fails and must leave
  // all times alone.
  const struct {
    Times before;  // of the gene that moves first
    bool scheduled;
    int placement, slotIndex;
    Times after;
    bool done = true;
  } cases[] = {
      {{0, 1, 2, 3}, true, JustBefore, 1, {2, 1, 3, 4}},
      {{0, 1, 2, 3}, true, JustAfter, 1, {3, 1, 2, 4}},
      {{0, 1, 2, 3}, true, With, 1, {2, 1, 2, 3}},
      {{2, 1, 3, 4}, false, With, 0, {0, 1, 2, 3}},
      {{3, 1, 2, 4, 5}, true, JustAfter, 3, {5, 1, 2, 3, 4}},
      {{0, 0}, true, With, 0, {1, 0}},
      {{2, 1}, true, With, 5, {2, 1}},
      {{0, 65535, 1}, true, JustBefore, 65534, {0, 65535, 1}, false},
      {{0, 65535, 1}, true, JustAfter, 65534, {0, 65535, 1}, false},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(testing::PrintToString(test.before));
    genome.Clear();
    const std::vector<Gene*> genes = AddLobes(test.before);
    EXPECT_EQ(RescheduleBrainGene(genes[0], genes, test.scheduled, test.placement, test.slotIndex),
              test.done);
    EXPECT_EQ(GetTimes(), test.after);

    // What the controls show leaves everything as it is.
    bool scheduled = false;
    int placement = 0, slotIndex = 0;
    // Reads the placement back and applies it again, also after a refused move, where the gene is
    // still unscheduled.
    GetUpdatePlacement(genes[0], genes, scheduled, placement, slotIndex);
    EXPECT_TRUE(RescheduleBrainGene(genes[0], genes, scheduled, placement, slotIndex));
    EXPECT_EQ(GetTimes(), test.after);
  }
}

}  // namespace
