/*
 * Tests how two genomes are prepared for crossover and what their simulated children inherit.
 * Bytes are cut into a strand of pieces, two strands are aligned into rows, links and crossover
 * points, and the simulation breeds children from that analysis. Some expected values are
 * literals, others are recounted from the analysis by a longer route. The simulation tests expect
 * exact figures, so changing the order or number of random draws changes their results.
 */
#include <gmock/gmock.h>

#include <random>

#include "analysis/crossover/CrossoverTexts.h"
#include "analysis/crossover/LinkOrder.h"
#include "support/CrossoverPair.h"

using namespace Crossover;
using namespace CrossoverTextUtils;
using testing::ElementsAre;
using testing::Pair;

namespace {

using Row = std::array<std::ptrdiff_t, 2>;

// Flattens each segment to parent, start and end, so that whole children can be compared at once;
// the end is one past the last piece copied.
std::vector<std::array<std::size_t, 3>> SegmentsOf(const Offspring& offspring) {
  std::vector<std::array<std::size_t, 3>> segments;
  for (const OffspringSegment& segment : offspring.segments)
    segments.push_back({static_cast<std::size_t>(segment.parent), segment.start, segment.end});
  return segments;
}

}  // namespace

// The first piece starts at the stray bytes xy, so its key comes from bytes 4 to 6 of "xygene" 01:
// n, e and 1, or 110, 101 and 1. It is 2 + 14 = 16 bytes long and has no gene index. The second
// has index 1, not 0, because a gene marker already stands inside the first.
TEST(CrossoverStrand, IsCutWhereTheGameFindsGenes) {
  Strand strand =
      StrandOf(Hex("'dna3xy 'gene 01 04 05 00 00 07 80 00 20 40 'gene 01 04 06 00 00 07 80 00 20 40 'gend"));
  ASSERT_EQ(strand.pieces.size(), 2u);
  EXPECT_EQ(strand.pieces[0].key, (GeneKey{110, 101, 1}));
  EXPECT_EQ(strand.pieces[0].byteLength, 16);
  EXPECT_EQ(strand.pieces[0].geneIndex, -1);
  EXPECT_EQ(strand.pieces[1].key, (GeneKey{1, 4, 6}));
  EXPECT_EQ(strand.pieces[1].byteLength, 14);
  EXPECT_EQ(strand.pieces[1].geneIndex, 1);
  EXPECT_EQ(strand.length, 34u);

  // Zeros behind the end marker aren't saved, other bytes are.
  Bytes bytes = GenomeWithIds({1, 2});
  const std::size_t length = StrandOf(bytes).length;
  bytes.resize(bytes.size() + 40'000);
  EXPECT_EQ(StrandOf(bytes).length, length);
  // One nonzero byte at the far end makes all 40,000 added bytes count, including the zeros before
  // it.
  bytes.back() = 1;
  EXPECT_EQ(StrandOf(bytes).length, length + 40'000);
}

TEST(CrossoverAnalysis, AlignsTheParentsAndFindsWhatIsOutOfOrder) {
  const auto swapped = AnalysePair({1, 2}, {2, 1});
  // Gene 2 is the aligned one, so gene 1 takes a row of its own for each parent, with -1 on the
  // empty side. Only its link, from 0 to 1, is marked as crossed.
  EXPECT_THAT(swapped->rows, ElementsAre(Row{0, -1}, Row{1, 0}, Row{-1, 1}));
  ASSERT_EQ(swapped->links.size(), 2u);
  EXPECT_TRUE(swapped->links[0].crossed);
  EXPECT_FALSE(swapped->links[1].crossed);

  const auto moved = AnalysePair(kSixty, SixtyWithOneMoved());
  ASSERT_EQ(moved->CountCrossedLinks(), 1u);
  const Link& link = *std::ranges::find(moved->links, true, &Link::crossed);
  EXPECT_THAT(link.positions, ElementsAre(50, 20));
  // Copying this genome up to 50 and then the partner from 20 on repeats genes 20 to 49, which
  // makes 30 extra. The other direction skips the same 30.
  EXPECT_EQ(FormatLinkCrossoverCell(*moved, link, 0), "Extra 30");
  EXPECT_EQ(FormatLinkCrossoverCell(*moved, link, 1), "Skip 30");
  EXPECT_EQ(moved->WorstLinkEffect(link), 30u);
}

// The sums are carried from point to point; here each child is counted anew, and each list of links walked.
TEST(CrossoverAnalysis, CountsWhatEachCrossoverDoes) {
  std::mt19937 random(7);
  for (int pair = 0; pair < 60; ++pair) {
    std::array<std::vector<int>, 2> ids;
    // Lists of 15 to 39 genes draw on 5 ids at first and 24 at the end, so duplicates are common.
    for (auto& list : ids)
      for (std::size_t i = 15 + random() % 25; i > 0; --i)
        list.push_back(static_cast<int>(random() % (5 + pair / 3)));
    const auto analysis = AnalysePair(ids[0], ids[1]);
    std::vector<std::array<int, 2>> expected(analysis->links.size());
    for (std::size_t i = 0; i < analysis->points.size(); ++i) {
      const CrossoverPoint& point = analysis->points[i];
      const KeyEffects effects = analysis->FindPointEffects(point);
      std::vector<std::size_t> keys = effects.missing;
      int excess = 0;
      for (const KeyExcess& extra : effects.extras) {
        keys.push_back(extra.key);
        excess += extra.excess;
      }
      // Missing counts keys, but excess adds up surplus copies: one key with three extra copies
      // counts as 3.
      EXPECT_EQ(point.missing, static_cast<int>(effects.missing.size()));
      EXPECT_EQ(point.excess, excess);
      if (!point.allowed) continue;
      // The point's own link is left out, since a link counts the other allowed points that affect
      // its key, separately for each direction.
      for (const std::size_t key : keys)
        for (const std::size_t link : analysis->crossedLinksOfKey[key])
          if (analysis->linkOfPoint[i] != static_cast<int>(link)) ++expected[link][point.direction];
    }
    for (std::size_t i = 0; i < analysis->links.size(); ++i)
      EXPECT_EQ(analysis->links[i].otherPointCounts, expected[i]);
  }
}

TEST(CrossoverAnalysis, RefusesWhatWouldTakeForever) {
  std::string error;
  const Strand many = StrandOf(GenomeWithIds(std::vector<int>(10'001, 1)));
  EXPECT_FALSE(Analyse(many, many, error));
  EXPECT_EQ(error, "The genome has more than 10,000 genes.");
  // Every gene matches every gene of the other genome, which makes 4,473 * 4,473 = 20,007,729
  // pairs, so this is refused although the gene count is far below 10,000.
  const Strand alike = StrandOf(GenomeWithIds(std::vector<int>(4'473, 1)));
  EXPECT_FALSE(Analyse(alike, alike, error));
  EXPECT_EQ(error, "Too many genes of the two genomes match each other.");
  std::stop_source stop;
  stop.request_stop();
  EXPECT_FALSE(Analyse(StrandOf(GenomeWithIds({1})), StrandOf(GenomeWithIds({1})), error, stop.get_token()));
  // The error still held the previous message, so a stopped analysis has to clear it. The empty
  // text tells a stop from a refusal.
  EXPECT_EQ(error, "");
}

TEST(OffspringSimulation, BreedsAsTheGameDoes) {
  const auto analysis = AnalysePair(kSixty, SixtyWithOneMoved());
  std::mt19937 random(1);
  std::vector<Offspring> children;
  for (int i = 0; i < 5; ++i) children.push_back(SimulateOffspring(*analysis, random, {}));
  using Segment = std::array<std::size_t, 3>;
  // With gene 50 at #20, the partner has genes 20 to 49 one place later, so copying goes on from
  // gene 37 at #38. Its pieces 38 to 54 lack gene 50, and this child never gets it.
  EXPECT_THAT(SegmentsOf(children[2]),
              ElementsAre(Segment{0, 0, 37}, Segment{1, 38, 55}, Segment{0, 55, 60}));
  // The partner's pieces 0 to 22 include the moved gene 50, and this genome brings it again, so
  // this child has it twice.
  EXPECT_THAT(SegmentsOf(children[4]), ElementsAre(Segment{1, 0, 23}, Segment{0, 22, 60}));
}

TEST(OffspringSimulation, GivesTheSameFiguresHoweverItIsDivided) {
  const auto analysis = AnalysePair(kSixty, SixtyWithOneMoved());
  const auto link = static_cast<std::size_t>(std::ranges::find(analysis->links, true, &Link::crossed) -
                                             analysis->links.begin());
  const SimulationStats plain = RunSimulations(analysis, {});
  EXPECT_EQ(plain.simulations, 10'000);
  EXPECT_EQ(plain.offspringAffected, 3'414);
  EXPECT_EQ(plain.offspringMissing, 1'681);
  EXPECT_EQ(plain.offspringTenOrMore, 120);
  EXPECT_EQ(plain.linkCounts[link], 3'414);
  EXPECT_EQ(plain.unattributed, 0);
  EXPECT_EQ(plain.offspringWithRandomEvents, 0);

  // Batches of 777 don't divide 10,000 evenly: after twelve of them 676 simulations remain, and
  // the total must still come out the same.
  SimulationRun run(analysis, {.includeRandomEvents = true});
  while (!run.IsDone()) run.Simulate(777);
  const SimulationStats& stats = run.GetStats();
  EXPECT_EQ(stats.offspringAffected, 3'384);
  EXPECT_EQ(stats.offspringMissing, 1'681);
  EXPECT_EQ(stats.offspringTenOrMore, 103);
  EXPECT_EQ(stats.offspringWithRandomEvents, 66);
  EXPECT_EQ(stats.randomDeletions, 32);
  EXPECT_EQ(stats.randomDuplications, 34);
  EXPECT_EQ(stats.linkCounts, plain.linkCounts);
  EXPECT_EQ(stats.unattributed, 0);
}
