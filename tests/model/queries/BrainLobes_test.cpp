/*
 * Checks how a genome's lobe genes become the brain of a game: which genes take part, in which
 * order they are numbered, and how many neurons each lobe gets from an engine. Small genomes are
 * built in memory, the queries run on them, and the results are compared with exact lists. Genes
 * are often added between expectations, so the order of statements within a test matters. Games 1
 * and 2 number lobes by their order, while game 3 goes by the tissue stored in the gene.
 */
#include "model/queries/BrainLobes.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/ReceptorGene.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Reduces a layout to its neuron counts in lobe order, so one list checks both the number of lobes
// and their sizes.
std::vector<int> CountNeurons(const Genome& genome, BrainEngine engine) {
  std::vector<int> counts;
  for (const BrainLayoutEntry& entry : BuildBrainLayout(&genome, nullptr, engine)) {
    counts.push_back(entry.neuronCount);
  }
  return counts;
}

TEST(BrainLayout, IsWhatEachEngineBuilds) {
  TestGenome genome(2);
  EXPECT_THAT(CountNeurons(genome, BrainEngine::CommunityEdition),
              ElementsAre(18, 18, 42, 18, 42, 36, 18, 42, 642));
  EXPECT_THAT(CountNeurons(genome, BrainEngine::Stock), ElementsAre(18, 18, 42, 18, 42, 33, 18, 42));

  // With all nine genes perceptible, lobe 0 is as large as the other eight together: 18 + 40 + 16
  // + 40 + 34 + 16 + 40 + 4 = 208. The stock engine builds 32 instead of 34 in lobe 5, hence 206
  // there.
  for (int i = 0; i < 9; ++i) {
    genome.AddLobe("", 0).perceptible = 1;
  }
  EXPECT_THAT(CountNeurons(genome, BrainEngine::CommunityEdition),
              ElementsAre(208, 18, 40, 16, 40, 34, 16, 40, 4));
  EXPECT_THAT(CountNeurons(genome, BrainEngine::Stock), ElementsAre(206, 18, 40, 16, 40, 32, 16, 40, 4));

  // Brings the genome to 17 lobes, where the stock engine's layout comes back empty while the
  // other engine still builds one entry per gene.
  for (int i = 9; i < 17; ++i) {
    genome.AddLobe("", 0);
  }
  EXPECT_THAT(CountNeurons(genome, BrainEngine::Stock), IsEmpty());
  EXPECT_EQ(CountNeurons(genome, BrainEngine::CommunityEdition).size(), 17u);
  EXPECT_EQ(CountBrainLayoutLobes(&genome), 17);

  // A trial size counts as a gene's own would.
  EXPECT_EQ(GetBuiltNeuronCount(&genome, genome.GetGene(3), 40, 40), 1024);
  // A negative trial height must not lead to a negative or zero count.
  EXPECT_EQ(GetBuiltNeuronCount(&genome, genome.GetGene(3), 3, -2), 18);
  EXPECT_EQ(GetBuiltNeuronCount(&genome, genome.GetGene(3), 5, 5, BrainEngine::Stock), 25);
  // Without a genome and gene the count is the plain product, 3 * 5.
  EXPECT_EQ(GetBuiltNeuronCount(nullptr, nullptr, 3, 5), 15);

  TestGenome first(1);
  EXPECT_THAT(CountNeurons(first, BrainEngine::CommunityEdition), IsEmpty());
  for (int i = 0; i < 10; ++i) {
    first.AddLobe("", 0);
  }
  // These genes leave perceptible alone, so lobe 0 comes to 4 and not to a sum of the others.
  EXPECT_THAT(CountNeurons(first, BrainEngine::Stock), ElementsAre(4, 16, 40, 16, 40, 32, 16, 40, 4, 4));
  EXPECT_THAT(CountNeurons(TestGenome(3), BrainEngine::CommunityEdition), IsEmpty());
}

TEST(BrainLobes, AreNumberedInTheOrderOfTheGame) {
  for (const int game : {1, 2, 3}) {
    SCOPED_TRACE(game);
    TestGenome genome(game);
    BrainLobeGene& later = genome.AddLobe("late", 9);
    // Added first but of a later generation, so it must come last in all three games.
    later.generation = 1;
    BrainLobeGene& youth = genome.AddLobe("yout", 8);
    youth.switch_on = 3;
    BrainLobeGene& carried = genome.AddLobe("carr", 7);
    carried.mutability |= GeneFlags::DoNotExpress;
    BrainLobeGene& male = genome.AddLobe("male", 6);
    male.mutability |= GeneFlags::MaleOnly;
    // The fields were set after the genes had joined the genome, so it is told before the order is
    // asked for.
    genome.NotifyAllChanged();

    using Order = std::vector<BrainLobeGene*>;
    // Game 1 leaves out the youth lobe but keeps the one marked DoNotExpress; game 2 does the
    // reverse; game 3 keeps both. The male-only lobe counts in each of them.
    const Order expected = game == 1   ? Order{&carried, &male, &later}
                           : game == 2 ? Order{&youth, &male, &later}
                                       : Order{&youth, &carried, &male, &later};
    EXPECT_EQ(GetApplicableBrainLobes(&genome), expected);
    const ExcludedGenes excluded{expected.front()};
    EXPECT_EQ(GetApplicableBrainLobes(&genome, &excluded), Order(expected.begin() + 1, expected.end()));

    EXPECT_EQ(GetBrainLobeAt(&genome, 1), expected[1]);
    EXPECT_EQ(GetBrainLobeAt(&genome, -1), nullptr);
    EXPECT_EQ(GetBrainLobeAt(&genome, 4), nullptr);
    // The tissue of the gene, 6, in game 3; otherwise its position in the expected order.
    EXPECT_EQ(GetBrainLobeIndex(&genome, &male), game == 3 ? 6 : 1);
    const auto copy = male.Clone();  // as an editor has it
    // The clone is not in the genome, so it cannot be found by its address alone.
    EXPECT_EQ(GetBrainLobeIndex(&genome, copy.get()), game == 3 ? 6 : 1);
    EXPECT_EQ(GetBuiltNeuronCount(&genome, copy.get(), 20, 20), GetBuiltNeuronCount(&genome, &male, 20, 20));
    EXPECT_EQ(GetBrainLobeIndex(&genome, &youth), game == 3 ? 8 : game == 2 ? 0 : -1);
    EXPECT_EQ(GetBrainLobeIndex(&genome, &genome.Add<ReceptorGene>()), -1);
    EXPECT_EQ(FindBrainLobeByTissue(&genome, game == 3 ? 9 : 2, true), &later);
    EXPECT_EQ(FindBrainLobeByTissue(&genome, 200), nullptr);
  }
  TestGenome crowded(1);
  for (int i = 0; i < 40; ++i) {
    crowded.AddLobe("", 0);
  }
  // Of 40 lobe genes only 32 count in game 1.
  EXPECT_EQ(GetApplicableBrainLobes(&crowded).size(), 32u);
  EXPECT_THAT(GetApplicableBrainLobes(nullptr), IsEmpty());
}

TEST(BrainLobes, StandForOthersWhereInstinctsNameThem) {
  TestGenome genome(3);
  BrainLobeGene& attention = genome.AddLobe("attn", 4);
  BrainLobeGene& second = genome.AddLobe("driv", 4);
  genome.AddLobe("decn", 5);
  // When lobes share a tissue, the last one answers for it; the list form returns both in gene
  // order.
  EXPECT_EQ(FindBrainLobeByTissue(&genome, 4), &second);
  EXPECT_THAT(FindBrainLobesByTissue(&genome, 4), ElementsAre(&attention, &second));
  EXPECT_EQ(FindBrainLobeByTissue(&genome, 4, true), nullptr);
  EXPECT_FALSE(ResolveInstinctVerbNeuron(&genome, 5, 0).valid);

  BrainLobeGene& noun = genome.AddLobe("noun", 1);
  genome.AddLobe("verb", 2, 4, 2);
  genome.AddLobe("verb", 2, 16, 16);
  // With the third argument set, tissue 4 is answered by the noun lobe, and by nothing before that
  // lobe exists.
  EXPECT_EQ(FindBrainLobeByTissue(&genome, 4, true), &noun);
  // Action 9 gets no direct neuron although the 16 by 16 verb lobe has room for it; the 4 by 2
  // lobe, with neurons 0 to 7, has none. The mapping stays valid even if both numbers are -1.
  const struct {
    int action, verbNeuron, directNeuron;
  } actions[] = {{2, 5, 2}, {3, -1, 3}, {9, -1, -1}, {-1, -1, -1}, {200, -1, -1}};
  for (const auto& test : actions) {
    const VerbNeuronMapping mapping = ResolveInstinctVerbNeuron(&genome, 5, test.action);
    EXPECT_TRUE(mapping.valid);
    EXPECT_EQ(mapping.verbNeuron, test.verbNeuron) << test.action;
    EXPECT_EQ(mapping.directNeuron, test.directNeuron) << test.action;
  }
  EXPECT_FALSE(ResolveInstinctVerbNeuron(&genome, 4, 0).valid);
}

TEST(BrainLobes, TellTractsTheirLastNeuron) {
  TestGenome genome(3);
  genome.AddLobe("driv", 0, 16, 1);
  genome.AddLobe("driv", 0, 9, 9);
  genome.AddLobe("none", 0, 0, 4);
  // The first lobe of a name decides, so 16 * 1 gives 15 and the 9 by 9 lobe is ignored. A lobe
  // without neurons gives 0, not -1, and the case of the name matters.
  const std::pair<const char*, int> cases[] = {{"driv", 15}, {"none", 0}, {"DRIV", 0}, {"", 0}};
  for (const auto& [id, last] : cases) EXPECT_EQ(GetLobeLastNeuronIndex(&genome, id), last) << id;
  EXPECT_EQ(GetLobeLastNeuronIndex(nullptr, "driv"), 0);
}

TEST(BrainLobes, ShowEveryChangeInTheirSnapshot) {
  TestGenome genome(3);
  BrainLobeGene& lobe = genome.AddLobe("driv", 1);
  genome.AddLobe("verb", 2);
  const std::vector<Bytes> before = SnapshotBrainGenes(&genome);
  genome.Add<ReceptorGene>();
  EXPECT_EQ(SnapshotBrainGenes(&genome), before);
  lobe.red ^= 1;
  EXPECT_NE(SnapshotBrainGenes(&genome), before);
  // Flipping the bit again restores the lobe, so only the swap can cause the next difference.
  lobe.red ^= 1;
  genome.SwapGenes(0, 1);
  EXPECT_NE(SnapshotBrainGenes(&genome), before);
}

}  // namespace
