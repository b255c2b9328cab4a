#include "analysis/comparison/GenomeComparison.h"

#include <gmock/gmock.h>

#include <numeric>

#include "analysis/comparison/GenePairing.h"
#include "support/GenomeBuilder.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Distances = std::vector<std::vector<std::int64_t>>;

std::vector<int> PairByDistance(const Distances& distances, bool preferFirst = false) {
  const GeneGroup left(distances.size()), right(distances.front().size());
  return PairGenes(
      left, right, [&](std::size_t i, std::size_t j) { return distances[i][j]; },
      [&](std::size_t i, std::size_t j) {
        return preferFirst ? static_cast<std::int64_t>(j) : std::abs(static_cast<std::int64_t>(i - j));
      });
}

// Receptors with these IDs; a value behind each ID makes genes differ.
struct Receptor {
  int id;
  int chemical = 0;
};
std::unique_ptr<Genome> MakeReceptors(const std::vector<Receptor>& receptors) {
  GenomeBuilder builder(3);
  for (const auto& [id, chemical] : receptors)
    builder.AddFilled(1, 0, {0, 0, 0, static_cast<std::uint8_t>(chemical)}, {.id = id});
  return builder.Build();
}

std::vector<int> FindIds(const ComparisonResult& result, DifferenceType type) {
  std::vector<int> ids;
  for (const GeneDifference& difference : result.differences)
    if (difference.type == type && (type != DifferenceType::Changed || difference.isModified))
      ids.push_back(difference.key.id);
  return ids;
}

}  // namespace

TEST(GenePairing, PrefersEqualGenesThenSmallSumsThenNearRanks) {
  EXPECT_THAT(PairByDistance({{0, 1}, {1, 50}}), ElementsAre(0, 1));  // though the crossed pairs sum to 2
  EXPECT_THAT(PairByDistance({{1, 0}, {0, 1}}), ElementsAre(1, 0));
  EXPECT_THAT(PairByDistance({{2}, {5}, {1}}), ElementsAre(-1, -1, 0));
  EXPECT_THAT(PairByDistance({{4, 0, 0}}, true), ElementsAre(1));
  EXPECT_THAT(PairByDistance(Distances(4, std::vector<std::int64_t>(4, 7))), ElementsAre(0, 1, 2, 3));
}

// The quick distances must agree with the rows that a comparison shows.
TEST(GenePairing, MeasuresWhatAComparisonShows) {
  for (const char* sample : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    const auto genome = LoadSampleGenome(sample);
    std::map<std::pair<int, int>, GeneGroup> types;
    for (const Gene* gene : genome->GetGenes()) {
      GeneGroup& group = types[{gene->type, gene->subtype}];
      if (group.size() < 40) group.push_back(gene);
    }
    for (const auto& [type, group] : types) {
      const GeneDistances distances(group, group, GenerationField::Counts);
      for (std::size_t i = 0; i < group.size(); ++i) {
        for (std::size_t j = 0; j < group.size(); ++j) {
          const auto rows = group[i]->GetFieldDifferences(*group[j]);
          ASSERT_EQ(distances.Get(i, j), std::ranges::count_if(rows, &FieldDifference::isDifferent))
              << sample << ": " << group[i]->GetSummary() << " and " << group[j]->GetSummary();
        }
      }
    }
  }
}

TEST(GenePairing, PairsLargeGroupsByTheirRecords) {
  std::vector<Receptor> genes(301);
  for (std::size_t i = 0; i < genes.size(); ++i) genes[i] = {5, static_cast<int>(i % 250)};
  const auto left = MakeReceptors(genes);
  std::ranges::rotate(genes, genes.begin() + 100);
  genes[7].chemical = 251;
  const auto right = MakeReceptors(genes);
  const ComparisonResult result = CompareGenomes({}, *left, *right);
  const DifferenceCounts counts = CountDifferences(result);
  EXPECT_EQ(counts.added + counts.removed, 0);
  EXPECT_EQ(counts.modified, 1);
  EXPECT_EQ(counts.reordered, 100);
}

TEST(GenomeComparison, NamesTheFewestGenesThatExplainTheOrder) {
  const auto left = MakeReceptors({{1}, {2}, {3}, {4}, {5}});
  const auto right = MakeReceptors({{3}, {1}, {2}, {5}, {4}});
  const ComparisonResult result = CompareGenomes({}, *left, *right);
  EXPECT_THAT(FindIds(result, DifferenceType::Reordered), ElementsAre(3, 4));
  EXPECT_DOUBLE_EQ(ComputeSimilarity(result), 96.0);
}

TEST(GenomeComparison, TellsAddedRemovedAndChangedGenesApart) {
  const auto left = MakeReceptors({{1}, {2}, {3, 7}, {3, 8}, {4}});
  const auto right = MakeReceptors({{4, 9}, {1}, {3, 8}, {6}});
  const ComparisonResult result = CompareGenomes({}, *left, *right);
  EXPECT_THAT(FindIds(result, DifferenceType::Added), ElementsAre(6));
  EXPECT_THAT(FindIds(result, DifferenceType::Removed), ElementsAre(2, 3));
  EXPECT_THAT(FindIds(result, DifferenceType::Changed), ElementsAre(4));
  EXPECT_THAT(FindIds(result, DifferenceType::Reordered), IsEmpty());
  const GeneDifference& changed = result.differences[4];
  EXPECT_TRUE(changed.moved);
  EXPECT_EQ(changed.leftIndex, 4);
  EXPECT_EQ(changed.rightIndex, 0);
  EXPECT_DOUBLE_EQ(ComputeSimilarity(result), 20.0);
}

TEST(GenomeComparison, ReportsProgressAndStopsWhenAsked) {
  std::vector<Receptor> genes;
  for (int id = 0; id < 120; ++id) genes.push_back({id});
  const auto genome = MakeReceptors(genes);
  std::vector<std::pair<int, std::string>> reports;
  CompareGenomes(
      [&](int done, int total, std::string_view message) {
        EXPECT_EQ(total, 120);
        reports.emplace_back(done, message);
        return true;
      },
      *genome, *genome);
  EXPECT_THAT(reports,
              ElementsAre(std::pair(0, "Comparing genes..."), std::pair(50, "Comparing genes..."),
                          std::pair(100, "Comparing genes..."), std::pair(120, "Comparison complete")));
  const ComparisonResult stopped =
      CompareGenomes([](int, int, std::string_view) { return false; }, *genome, *genome);
  EXPECT_THAT(stopped.differences, IsEmpty());
  EXPECT_EQ(stopped.leftGeneCount, 120);
}
