/*
 * Checks the arithmetic for moving selected genes as one block. FindMoveTarget turns the index
 * where the block shall start into the target that MoveGenes takes, and ChangesOrder tells
 * beforehand whether that target alters anything. LimitMoveOffset cuts a step down to what the
 * list allows, and FindOrganEnd gives the index behind an organ's last gene.
 */
#include "model/queries/GeneMoves.h"

#include <gtest/gtest.h>

#include "TestGenome.h"
#include "model/genes/GenusGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/ReactionGene.h"

namespace {

using Genes = std::vector<std::size_t>;

// Genes A, B, C and so on.
std::unique_ptr<TestGenome> MakeLetters(int count, bool withGenus = false) {
  auto genome = std::make_unique<TestGenome>(3);
  for (int id = 0; id < count; ++id) {
    if (withGenus && id == 0) {
      genome->Add<GenusGene>([](GenusGene& gene) { gene.gene_id = 0; });
    } else {
      genome->Add<ReactionGene>([id](ReactionGene& gene) { gene.gene_id = static_cast<std::uint8_t>(id); });
    }
  }
  return genome;
}

std::string GetOrder(const Genome& genome) {
  std::string order;
  for (const Gene* gene : genome.GetGenes()) {
    order += static_cast<char>('A' + gene->gene_id);
  }
  return order;
}

TEST(GeneMoves, PutABlockWhereItShallStand) {
  // The position is the index of the block's first gene after the move. The block keeps genome
  // order whatever the order of selection: {4, 2} at 2 puts C at 2 and E at 3.
  const struct {
    Genes genes;
    std::size_t position;
    const char* order;
  } cases[] = {{{0}, 9, "BCDEFGHIJA"},       {{0, 1, 2}, 7, "DEFGHIJABC"}, {{1}, 3, "ACDBEFGHIJ"},
               {{6}, 3, "ABCGDEFHIJ"},       {{4, 2}, 2, "ABCEDFGHIJ"},    {{5}, 5, "ABCDEFGHIJ"},
               {{1, 5, 8}, 0, "BFIACDEGHJ"}, {{0, 9}, 1, "BAJCDEFGHI"}};
  for (const auto& each : cases) {
    const auto genome = MakeLetters(10);
    const std::size_t target = FindMoveTarget(*genome, each.genes, each.position);
    EXPECT_EQ(ChangesOrder(*genome, each.genes, target), each.order != std::string("ABCDEFGHIJ"));
    genome->MoveGenes(each.genes, target);
    EXPECT_EQ(GetOrder(*genome), each.order);
  }
}

TEST(GeneMoves, KnowWhenNothingCanMove) {
  const auto genome = MakeLetters(10, true);
  // The genus gene at 0 neither moves nor lets others above it, so {0, 2} by -10 gives -1: gene 2
  // rises to 1. Downwards, {5} by 10 gives 9 - 5 = 4.
  const struct {
    Genes genes;
    int offset, possible;
  } steps[] = {{{0}, 1, 0},  {{1}, -1, 0},   {{0, 2}, -10, -1}, {{9, 3}, 1, 0},
               {{5}, 10, 4}, {{5, 4}, 1, 1}, {{5}, -10, -4},    {{}, 1, 0}};
  for (const auto& step : steps) {
    EXPECT_EQ(LimitMoveOffset(*genome, step.genes, step.offset), step.possible) << step.offset;
  }
  EXPECT_FALSE(ChangesOrder(*genome, {0, 1, 2}, 0));  // the genus gene stays on top
  // Targets count places before the block is taken out, so genes 3 and 4 put before gene 5 stay
  // where they are.
  EXPECT_FALSE(ChangesOrder(*genome, {4, 3}, 5));
  EXPECT_TRUE(ChangesOrder(*genome, {3, 5}, 5));
}

TEST(GeneMoves, FindTheEndOfAnOrgan) {
  TestGenome genome(3);
  // Organs stand at 0, 2 and 4, but the carried one at 2 neither ends an organ nor counts as one.
  // Organ 0 ends at 4, organ 1 at the gene count of 6, and there is no organ 2.
  for (const bool carried : {false, true, false}) {
    genome.Add<OrganGene>([carried](OrganGene& gene) {
      gene.mutability = carried ? GeneFlags::DoNotExpress : GeneFlags::Mutable;
    });
    genome.Add<ReactionGene>();
  }
  EXPECT_EQ(FindOrganEnd(genome, 0), 4u);
  EXPECT_EQ(FindOrganEnd(genome, 1), 6u);
  EXPECT_EQ(FindOrganEnd(genome, 2), std::nullopt);
}

}  // namespace
