#include "analysis/crossover/CrossoverTexts.h"

#include <gmock/gmock.h>

#include "analysis/crossover/LinkOrder.h"
#include "support/CrossoverPair.h"

using namespace Crossover;
using namespace CrossoverTextUtils;
using testing::ElementsAre;

namespace {

Rows RowsOf(const Analysis& analysis, const std::vector<std::string>& labels = {}) {
  Rows rows;
  for (const int parent : {0, 1})
    for (const StrandPiece& piece : analysis.strands[parent].pieces)
      rows[parent].push_back({piece.key.id < labels.size() ? labels[piece.key.id] : "gene", "Receptor"});
  return rows;
}

}  // namespace

// One gene of this genome, two of the partner: both links name the one, but only the first has its point.
TEST(CrossoverTexts, TellWhatACrossoverAtALinkDoes) {
  std::vector<int> twice = CountUp(13);
  twice.push_back(11);
  const auto analysis = AnalysePair(CountUp(13), twice);
  const Link& link = *std::ranges::find(analysis->links, true, &Link::crossed);
  EXPECT_THAT(
      DescribeLink(*analysis, RowsOf(*analysis), link),
      ElementsAre("This genome: gene (#11). Partner: gene (#13). Matching type, subtype, and ID: Receptor, "
                  "ID 11.",
                  "A crossover at this genome's #11 resumes copying at the partner's #11, the first match "
                  "in the other parent.",
                  "A crossover at the partner's #13 resumes copying at this genome's #11, so the offspring "
                  "gets 1 extra copy.",
                  "Recommendation: If these are the same gene, align their order in both genomes. If "
                  "they're different genes with the same type and ID, give one an unused ID."));
  EXPECT_EQ(FormatLinkCrossoverCell(*analysis, link, 0), "No crossover");
  ASSERT_EQ(ListLinkEffects(*analysis, link).size(), 1u);
  EXPECT_EQ(FormatPositions(*analysis, 1, link.key), "#11, #13");
}

TEST(CrossoverTexts, SummarizeOneOffspring) {
  const auto analysis = AnalysePair(kSixty, kSixty, 2);
  Offspring offspring;
  EXPECT_EQ(SummarizeOffspring(*analysis, offspring, false), "");
  offspring.segments = {{1, 0, 5}};
  EXPECT_EQ(
      SummarizeOffspring(*analysis, offspring, false),
      "Started with the partner. 0 crossovers. No shared genes are missing and no extra copies were found.");
  offspring.crossovers.resize(1);
  offspring.effects = {{3}, {{4, 1}, {5, 2}}};
  offspring.deletions = 2;
  offspring.end = OffspringEnd::MemoryExceeded;
  EXPECT_EQ(
      SummarizeOffspring(*analysis, offspring, true),
      "Started with the partner. 1 crossover. Missing 1 shared gene; 3 extra copies. Random gene events: 2 "
      "deletions, 0 duplications. The genome exceeded the C2 Community Edition's memory allocation.");
}

// Where no crossover alone does harm, the reason is named only if it is known.
TEST(CrossoverTexts, BlameRandomEventsOnlyForWhatTheyDo) {
  const auto analysis = AnalysePair(kSixty, kSixty);
  SimulationStats stats;
  stats.simulations = 10'000;
  const auto explain = [&](bool randomEvents) {
    return SummarizeSimulations(*analysis, stats, {randomEvents, false}).explanation;
  };
  EXPECT_EQ(explain(true),
            "Matching genes have the same order in both parents, so crossovers preserve that order.");
  stats.offspringAffected = 8;
  EXPECT_THAT(explain(true), testing::StartsWith("Gene order causes no skipped genes or extra copies here."));
  stats.unattributed = 8;
  EXPECT_EQ(explain(true), "No crossover directly skips genes or copies them twice.");
  stats.reachedLengthLimit = 1;
  EXPECT_EQ(explain(false),
            "No crossover directly skips genes or copies them twice. Some simulated genomes ended early.");
}

TEST(LinkOrder, SortsByColumnThenByEffect) {
  // Genes 12, 13 and 14 of this genome stand in the reverse order in the partner.
  std::vector<int> other = kSixty;
  std::swap(other[12], other[14]);
  const auto analysis = AnalysePair(kSixty, other);
  std::vector<std::string> labels(15, "gene");
  labels[12] = "\u00DCber";
  labels[13] = "\u00E4rmel";
  labels[14] = "Zahn";
  const Rows rows = RowsOf(*analysis, labels);
  std::vector<int> counts(analysis->links.size());
  const auto list = [&](const LinkSort& sort) {
    std::vector<std::size_t> positions;
    for (const std::size_t link : ListCrossedLinks(*analysis, rows, counts, sort))
      positions.push_back(analysis->links[link].positions[0]);
    return positions;
  };
  LinkSort sort;
  const std::vector<std::size_t> plain = list(sort);
  ASSERT_EQ(plain.size(), 2u);
  counts[ListCrossedLinks(*analysis, rows, counts, sort)[1]] = 5;
  EXPECT_THAT(list(sort), ElementsAre(plain[1], plain[0]));
  sort.Click(static_cast<int>(LinkColumn::ThisPosition));
  EXPECT_THAT(list(sort), ElementsAre(std::min(plain[0], plain[1]), std::max(plain[0], plain[1])));
  sort.Click(static_cast<int>(LinkColumn::ThisPosition));
  EXPECT_THAT(list(sort), ElementsAre(std::max(plain[0], plain[1]), std::min(plain[0], plain[1])));
  sort.Click(static_cast<int>(LinkColumn::ThisGene));
  // By character, without regard to case: zahn, ärmel, über.
  EXPECT_THAT(list(sort), ElementsAre(std::max(plain[0], plain[1]), std::min(plain[0], plain[1])));
  sort.Click(static_cast<int>(LinkColumn::Affected));
  EXPECT_FALSE(sort.ascending);
  EXPECT_EQ(list(sort).front(), plain[1]);
}
