/*
 * Checks that SortGenes orders gene indices by a column's value and, where values are equal, by
 * their place in the genome.
 */
#include "model/queries/GeneSort.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/ReactionGene.h"

namespace {

using testing::ElementsAre;

TEST(GeneSort, OrdersByValueAndThenByPlace) {
  TestGenome genome(3);
  // The -1 stands for a gene without the mutable bit, which sorts below any degree here. 9 comes
  // before 128 because degrees compare as numbers.
  for (const int degree : {128, 9, 128, -1}) {
    genome.Add<ReactionGene>([degree](ReactionGene& gene) {
      gene.mutability = degree < 0 ? 6 : 7;
      gene.mutability_degree = static_cast<std::uint8_t>(std::max(degree, 0));
    });
  }
  EXPECT_THAT(SortGenes(genome, {0, 1, 2, 3}, GeneColumn::Degree, true), ElementsAre(3, 1, 0, 2));
  // Descending order reverses the ties as well, so 2 comes before 0.
  EXPECT_THAT(SortGenes(genome, {0, 1, 2, 3}, GeneColumn::Degree, false), ElementsAre(2, 0, 1, 3));
  EXPECT_THAT(SortGenes(genome, {0, 2, 3}, GeneColumn::Description, false), ElementsAre(3, 2, 0));
}

}  // namespace
