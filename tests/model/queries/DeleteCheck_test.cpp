/*
 * Checks the two questions asked before genes are deleted: whether the genome would still start
 * properly with a genus gene, and which remaining genes would refer to something gone or
 * renumbered. Both take positions in the genome as it is before the deletion. The expected
 * positions therefore depend on the order in which each test adds its genes.
 */
#include "model/queries/DeleteCheck.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/GenusGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(DeleteCheck, KeepsAGenusGeneOnTop) {
  // What counts is the gene on top afterwards. Deleting 0 to 4 of "G....G...." brings the second
  // genus gene up and is allowed; deleting 0 and 1 leaves an ordinary gene on top. Deleting both
  // of "GG" in either order is refused as the last one, and a genome without genus genes is not
  // held to the rule.
  const struct {
    const char* genes;  // G for a genus gene
    std::vector<std::size_t> deleted;
    const char* refusal;
  } cases[] = {
      {"G....G....", {0, 1, 2, 3, 4}, ""},
      {"G....G....", {0, 1}, "Cannot Delete First Genus Gene"},
      {"GG........", {0}, ""},
      {"GG........", {1, 0}, "Cannot Delete Last Genus Gene"},
      {".G........", {0}, ""},
      {".G........", {1}, "Cannot Delete Last Genus Gene"},
      {"..........", {0, 1}, ""},
  };
  for (const auto& each : cases) {
    TestGenome genome(3);
    for (const char kind : std::string(each.genes)) {
      // Add returns a different type for each gene, so both branches are cast to void to fit one
      // conditional.
      kind == 'G' ? static_cast<void>(genome.Add<GenusGene>())
                  : static_cast<void>(genome.Add<ReactionGene>());
    }
    const auto refusal = CheckGenusDeletion(genome, each.deleted);
    EXPECT_EQ(refusal ? refusal->title : "", each.refusal) << each.genes;
    if (refusal && each.deleted.size() == 2 && refusal->title == "Cannot Delete Last Genus Gene") {
      EXPECT_TRUE(refusal->reason.starts_with("Cannot delete all 2 genus genes. At least one"));
    }
  }
}

// Creatures 1 and 2 number their lobes by order, so deleting one changes what the numbers behind it mean.
TEST(DeleteCheck, FindsReferencesToRenumberedLobes) {
  for (const int game : {1, 2}) {
    TestGenome genome(game);
    for (int lobe = 0; lobe < 9; ++lobe) {
      genome.AddLobe("", 0);
    }
    std::vector<Gene*> receptors;
    for (const int tissue : {0, 2, 3, 4, 8}) {
      receptors.push_back(&genome.Add<ReceptorGene>([tissue](ReceptorGene& gene) {
        gene.organ = 0;
        gene.tissue = static_cast<std::uint8_t>(tissue);
      }));
    }
    // Lobes 0 and 2 lie before the deleted one and keep their numbers. Number 3 loses its lobe,
    // and 4 and 8 would now mean the lobes that were 5 and 9th in line.
    EXPECT_THAT(FindBrokenReferences(genome, {3}), ElementsAre(receptors[2], receptors[3], receptors[4]))
        << game;
    EXPECT_THAT(FindBrokenReferences(genome, {9}), IsEmpty());  // nobody refers to a receptor
  }
}

TEST(DeleteCheck, FindsReferencesByNameAndPose) {
  TestGenome genome(3);
  genome.AddLobe("driv", 1);
  genome.AddLobe("verb", 2);
  Gene& tract = genome.Add<BrainTractGene>([](BrainTractGene& gene) {
    gene.src_lobe_id = "driv";
    gene.dst_lobe_id = "verb";
  });
  genome.Add<PoseGene>([](PoseGene& gene) { gene.pose_number = 5; });
  Gene& gait = genome.Add<GaitGene>([](GaitGene& gene) { gene.poses = {5}; });
  // Positions 0 and 3 are the "driv" lobe and the pose, which the tract and the gait use.
  EXPECT_THAT(FindBrokenReferences(genome, {0, 3}), ElementsAre(&tract, &gait));
  // The tract is deleted along with its lobe, so no reference is left behind.
  EXPECT_THAT(FindBrokenReferences(genome, {0, 2}), IsEmpty());
}

}  // namespace
