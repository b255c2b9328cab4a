/*
 * Fills small Creatures 3 genomes with reaction genes and checks that ListGenes returns the
 * indices of the genes a filter text lets through, in genome order, and that CollectColumnTexts
 * returns each distinct cell text of a column once.
 */
#include "model/queries/GeneList.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/ReactionGene.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

TEST(GeneList, ShowsWhatPassesTheFilter) {
  TestGenome genome(3);
  for (const int id : {4, 5, 4}) {
    genome.Add<ReactionGene>([id](ReactionGene& gene) { gene.gene_id = static_cast<std::uint8_t>(id); });
  }
  EXPECT_THAT(ListGenes(genome, ""), ElementsAre(0, 1, 2));
  EXPECT_THAT(ListGenes(genome, "id:4"), ElementsAre(0, 2));
}

TEST(GeneList, CollectsTheTextsOfAColumn) {
  TestGenome genome(3);
  // Flags without bit 1 give "-" whatever the degree, so 7 and 9 merge there. 33 is 32 + 1, and
  // bit 32 puts the degree in brackets.
  const struct { int flags, degree; } headers[] = {{1, 7}, {1, 7}, {0, 7}, {0, 9}, {33, 7}};
  for (const auto& header : headers) {
    genome.Add<ReactionGene>([&](ReactionGene& gene) {
      gene.mutability = static_cast<std::uint8_t>(header.flags);
      gene.mutability_degree = static_cast<std::uint8_t>(header.degree);
    });
  }
  EXPECT_THAT(CollectColumnTexts(genome, GeneColumn::Degree), UnorderedElementsAre("7", "-", "(7)"));
  EXPECT_THAT(CollectColumnTexts(genome, GeneColumn::Type),
              UnorderedElementsAre("Biochemistry: Chemical Reaction"));
}

}  // namespace
