/*
 * Checks how two genes are compared, both as a yes or no from Equals and as rows of field texts
 * for display. The rows depend on the game of each gene, which comes from its genome, so clones
 * are lent one for the duration of a comparison. Samples of all three games show that a clone
 * equals its source; single edits and genes of different games then show what counts as a
 * difference.
 */
#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/ReceptorGene.h"
#include "support/GenomeBuilder.h"

namespace {

// "left|right", with "!" behind differences and "1" behind rows of one game only; empty without such a row.
std::string FindRow(const std::vector<FieldDifference>& rows, std::string_view name) {
  for (const FieldDifference& row : rows) {
    if (row.fieldName == name) {
      return row.leftText + "|" + row.rightText + (row.isDifferent ? "!" : "") +
             (row.onlyInOneGame ? "1" : "");
    }
  }
  // A row that exists has at least the bar in its text, so an empty result can only mean that
  // there is none.
  return {};
}

TEST(GeneComparison, FindsNothingBetweenAGeneAndItsClone) {
  for (const char* sample : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    const std::unique_ptr<Genome> genome = LoadSampleGenome(sample);
    for (const Gene* gene : genome->GetGenes()) {
      const std::unique_ptr<Gene> clone = gene->Clone();
      // A clone outside a genome has no game, and without one only the header would be compared.
      const GeneGameContext context(*clone, genome.get());
      EXPECT_TRUE(gene->Equals(*clone)) << sample << " " << gene->genomeIndex;
      for (const FieldDifference& row : gene->GetFieldDifferences(*clone)) {
        EXPECT_FALSE(row.isDifferent) << sample << " " << gene->genomeIndex << " " << row.fieldName;
      }
    }
  }
}

TEST(GeneComparison, SeesEveryKindOfValue) {
  TestGenome genome(2);
  // Adds a fresh gene, edits a clone of it and tells whether Equals notices. The gene class is
  // deduced from the parameter of the edit, which works only with a function pointer; the plus
  // sign before each lambda below makes it one.
  const auto differs = [&]<class GeneClass>(void (*edit)(GeneClass&)) {
    const GeneClass& gene = genome.Add<GeneClass>();
    const std::unique_ptr<Gene> clone = gene.Clone();
    const GeneGameContext context(*clone, &genome);
    edit(static_cast<GeneClass&>(*clone));
    return !gene.Equals(*clone);
  };
  EXPECT_TRUE(differs(+[](EmitterGene& gene) { gene.mutability_degree ^= 1; }));
  EXPECT_TRUE(differs(+[](EmitterGene& gene) { gene.chemical = 5; }));
  EXPECT_TRUE(differs(+[](EmitterGene& gene) { gene.gain = 0.5f; }));
  EXPECT_TRUE(differs(+[](EmitterGene& gene) { gene.flags ^= 2; }));
  // Reaches a single byte of a rule inside the second dendrite, the most deeply nested value tried
  // here.
  EXPECT_TRUE(differs(+[](BrainLobeGene& gene) { gene.dendrites[1].sus_rule.bytes[11] = 3; }));
}

TEST(GeneComparison, ShowsWhatOnlyOneGameHas) {
  TestGenome first(1), second(2), third(3);
  const auto receptor = [](ReceptorGene& gene) {
    gene.mutability = 7 | GeneFlags::MaleOnly | GeneFlags::DoNotExpress;
    gene.switch_on = 2;
  };
  const Gene& old = first.Add<ReceptorGene>(receptor);
  const Gene& young = third.Add<ReceptorGene>(receptor);
  // 24 sets the bits 8 and 16 together, and the row for the sex shows this as male only.
  const Gene& young2 = third.Add<ReceptorGene>([](ReceptorGene& gene) { gene.mutability = 7 | 24; });

  const std::vector<FieldDifference> acrossGames = old.GetFieldDifferences(young);
  EXPECT_EQ(FindRow(acrossGames, "Switch On"), "Youth|Youth");
  // Both genes carry the same bit, but game 1 has no such flag, so it reads as No there and the
  // row differs.
  EXPECT_EQ(FindRow(acrossGames, "Do not express"), "No|Yes!");
  EXPECT_EQ(FindRow(acrossGames, "Expression Variant"), "0|0");
  EXPECT_EQ(FindRow(young.GetFieldDifferences(young2), "Sex Restriction"), "Male only|Male only");

  // A field that neither game has gets no row at all, whereas a comparison with game 3 above does
  // show it.
  const std::vector<FieldDifference> withinFirst = old.GetFieldDifferences(old);
  for (const char* name : {"Do not express", "Expression Variant", "Mutability Degree"}) {
    EXPECT_EQ(FindRow(withinFirst, name), "");
  }

  const Gene& lobe2 = second.AddLobe("", 0);
  const Gene& lobe3 = third.AddLobe("driv", 3);
  const std::vector<FieldDifference> lobes = lobe3.GetFieldDifferences(lobe2);
  // A field of one game is marked as different and as belonging to one game, whichever side lacks
  // it.
  EXPECT_EQ(FindRow(lobes, "Lobe ID"), "driv|N/A (not in C2)!1");
  EXPECT_EQ(FindRow(lobes, "Cell Threshold"), "N/A (not in C3)|0!1");
  EXPECT_EQ(FindRow(lobes, "Width"), "2|2");

  const Gene& digital = third.Add<EmitterGene>([](EmitterGene& gene) { gene.flags = 2; });
  EXPECT_EQ(FindRow(digital.GetFieldDifferences(third.Add<EmitterGene>()), "Emitter Type"),
            "Digital|Analogue!");
  // Genes of different kinds give no rows, so an empty list must not be taken for equality; Equals
  // tells them apart.
  EXPECT_TRUE(old.GetFieldDifferences(digital).empty());
  EXPECT_FALSE(old.Equals(digital));
}

TEST(GeneComparison, IsLimitedToTheHeaderWithoutAGame) {
  const TestGenome genome(3);
  const std::unique_ptr<Gene> gene = CreateGene(1, 0);
  // The capture has to begin before the call, as the message is printed during it. The gene was
  // never added to a genome, which leaves the 10 rows of the header.
  testing::internal::CaptureStdout();
  EXPECT_EQ(gene->GetFieldDifferences(*gene).size(), 10u);
  EXPECT_EQ(testing::internal::GetCapturedStdout(),
            "ERROR: GetFieldDifferences() called on genes without version information\n"
            "  Left gene type: ReceptorGene, has genome: no\n"
            "  Right gene type: ReceptorGene, has genome: no\n");
}

}  // namespace
