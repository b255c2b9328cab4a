/*
 * Checks the outline that ListGenotype makes of a genome: a fixed row of kinds, each with its
 * count and, below it, the genes that were counted. A gene can stand below several kinds.
 * FormatGenotypeGene gives the text of a single gene.
 */
#include "model/queries/Genotype.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/PoseGene.h"

namespace {

using testing::ElementsAre;

// "12 7" for each kind, with "+" for each gene below it.
std::vector<std::string> Count(const Genome* genome) {
  std::vector<std::string> counts;
  for (const OutlineRow& row : ListGenotype(genome)) {
    // A row of level 0 opens a kind, and the rows after it belong to that kind. The outline must
    // begin with such a row, since back() on an empty vector is undefined.
    if (row.level == 0)
      counts.push_back(row.texts[1] + " " + row.texts[2]);
    else
      counts.back() += "+";
  }
  return counts;
}

TEST(Genotype, CountsGenesByKind) {
  const auto fill = [](TestGenome& genome) {
    for (int i = 0; i < 2; ++i) genome.Add<EmitterGene>();
    genome.Add<PoseGene>([](PoseGene& pose) {
      // These three flags make the one pose count four times: once as a pose and once in each of
      // the last three kinds.
      pose.mutability = GeneFlags::MaleOnly | GeneFlags::FemaleOnly | GeneFlags::DoNotExpress;
    });
  };
  TestGenome c3(3), c2(2), c1(1), none(0);
  for (TestGenome* genome : {&c3, &c2, &c1, &none}) fill(*genome);
  const std::string zero = "0 -";
  EXPECT_THAT(Count(&c3), ElementsAre("2 41++", zero, zero, zero, zero, zero, zero, zero, "1 241+", zero,
                                      zero, zero, zero, "1 8+", "1 16+", "1 1+"));
  EXPECT_THAT(Count(&c2), ElementsAre("2 -++", zero, zero, zero, zero, zero, zero, zero, "1 -+", zero, zero,
                                      zero, zero, "1 -+", "1 -+", "1 -+"));
  // Game number 0 gives the same rows as Creatures 2, with "-" in place of the second number.
  EXPECT_EQ(Count(&none), Count(&c2));
  // The last kind counts carried genes, and Creatures 1 has none, although the flag is set in its
  // pose.
  EXPECT_EQ(Count(&c1).back(), zero);
  EXPECT_EQ(Count(nullptr), std::vector<std::string>(kGenotypeCategoryCount, zero));
}

TEST(Genotype, DoesNotRepeatTheKindOfAGene) {
  TestGenome genome(3);
  const struct {
    // The kind is cut off once, and just where " - " stands before it: "Sit - Pose - Pose" keeps
    // its first "Pose", and "Sit-Pose" stays whole.
    const char *caption, *text;
  } cases[] = {{"Sit - Pose", "Sit"}, {"Sit - Pose - Pose", "Sit - Pose"}, {"Sit-Pose", "Sit-Pose"}};
  for (const auto& test : cases) {
    PoseGene& pose = genome.Add<PoseGene>();
    genome.captions.SetAnnotation(pose.type, pose.subtype, pose.gene_id, test.caption, "");
    EXPECT_EQ(FormatGenotypeGene(pose), test.text);
  }
}

}  // namespace
