/*
 * Checks the outline that ListOrgans makes of a genome. Walking the genes in order, it puts
 * emitters, receptors and reactions below the organ they follow, or below "Body" when they come
 * before the first organ. Each organ ends with its counts, and totals for the genome close the
 * list. Whether an organ that is not expressed opens a group of its own depends on the game.
 */
#include "model/queries/OrganOutline.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/UnitByte.h"

namespace {

using testing::ElementsAreArray;

std::vector<std::string> Read(const Genome& genome) {
  std::vector<std::string> lines;
  for (const OutlineRow& row : ListOrgans(genome).rows) {
    const Gene* gene = genome.FindGeneByUniqueId(row.gene);
    // Rows for genes have no text of their own, just the gene's unique ID, so their text is made
    // here. The gene is used for such rows alone, as headings and counts belong to no single gene.
    // One ">" stands for each level.
    lines.push_back(std::string(row.level, '>') +
                    (row.texts.empty() ? FormatOrganGene(*gene) : row.texts[0]));
  }
  return lines;
}

std::vector<std::string> Join(std::vector<std::string> lines, std::vector<std::string> more) {
  lines.insert(lines.end(), more.begin(), more.end());
  return lines;
}

TEST(OrganOutline, GroupsGenesBelowTheirOrgans) {
  // The genes get the indices 0 to 6: an emitter and a half-lives gene before any organ, organ 4
  // at 2 with two genes, and the carried organ 5 at 5 with one.
  const auto fill = [](TestGenome& genome) {
    genome.Add<EmitterGene>([](EmitterGene& gene) { gene.chemical = 7; });
    genome.Add<HalfLivesGene>();
    genome.Add<OrganGene>([](OrganGene& gene) { gene.gene_id = 4; });
    genome.Add<ReceptorGene>([](ReceptorGene& gene) { gene.mutability = GeneFlags::MaleOnly; });
    // With both sex flags set, the row shows "F".
    genome.Add<EmitterGene>(
        [](EmitterGene& gene) { gene.mutability = GeneFlags::MaleOnly | GeneFlags::FemaleOnly; });
    genome.Add<OrganGene>([](OrganGene& gene) {
      gene.gene_id = 5;
      gene.mutability = GeneFlags::DoNotExpress;
    });
    genome.Add<ReceptorGene>();
  };
  // A kind without genes gets no heading, but its zero still appears in the counts. The half-lives
  // gene at index 1 has no row.
  const std::vector<std::string> start{"Body",
                                       ">Emitters",
                                       ">>[000] - B [Chem = 7] Gene 0",
                                       ">Emitters: 1, Receptors: 0, Reactions: 0 (Total: 1)",
                                       "Organ 4",
                                       ">Receptors",
                                       ">>[003] - M [Chem = <nothing>] Gene 0"};
  // Four of the seven genes are emitters or receptors, and the "Body" emitter counts among them.
  // The three outside are the half-lives gene and the two organ genes themselves.
  const std::vector<std::string> totals{"Total genes in organ status",
                                        ">Emitters: 2",
                                        ">Receptors: 2",
                                        ">Reactions: 0",
                                        ">Total genes in organs: 4",
                                        ">Genes outside organs: 3"};
  TestGenome c3(3), c2(2);
  fill(c3);
  fill(c2);
  // In Creatures 3 the carried organ opens no group, so receptor 6 falls to organ 4. Receptors
  // come before emitters, which is why 6 is listed ahead of 4.
  EXPECT_THAT(Read(c3),
              ElementsAreArray(Join(Join(start, {">>[006] - B [Chem = <nothing>] Gene 0", ">Emitters",
                                                 ">>[004] - F [Chem = <nothing>] Gene 0",
                                                 ">Emitters: 1, Receptors: 2, Reactions: 0 (Total: 3)"}),
                                    totals)));
  EXPECT_EQ(ListOrgans(c3).summary, "Total genes in organs: 4 over 2 organs.");
  // In Creatures 2 the carried organ does open a group and is marked as not expressed. Receptor 6
  // moves there, and the totals stay the same.
  EXPECT_THAT(Read(c2),
              ElementsAreArray(Join(Join(start, {">Emitters", ">>[004] - F [Chem = <nothing>] Gene 0",
                                                 ">Emitters: 1, Receptors: 1, Reactions: 0 (Total: 2)",
                                                 "Organ 5 (not expressed)", ">Receptors",
                                                 ">>[006] - B [Chem = <nothing>] Gene 0",
                                                 ">Emitters: 0, Receptors: 1, Reactions: 0 (Total: 1)"}),
                                    totals)));
}

TEST(OrganOutline, LeavesOutWhatCreatures1HasNoOrgansFor) {
  TestGenome genome(1);
  genome.Add<EmitterGene>();
  // Creatures 1 gets neither a "Body" group nor organs, so the list begins with the totals and the
  // emitter counts as outside.
  EXPECT_EQ(Read(genome).front(), "Total genes in organ status");
  EXPECT_EQ(Read(genome).back(), ">Genes outside organs: 1");
  EXPECT_EQ(ListOrgans(genome).summary, "Total genes in organs: 0 over 0 organs.");
}

TEST(OrganOutline, DescribesReactions) {
  TestGenome genome(3);
  // Seven genes in front put the reaction at index 7, which the text shows with three digits.
  for (int i = 0; i < 7; ++i) genome.Add<HalfLivesGene>();
  const ReactionGene& reaction = genome.Add<ReactionGene>([](ReactionGene& gene) {
    gene.gene_id = 3;
    // Each slot is an amount and a chemical, written without a gap: {1, 5} gives "15" and {2, 9}
    // gives "29". Chemical 0 gives "<nothing>", and its amount is left out.
    gene.slots = {{{1, 5}, {1, 0}, {2, 9}, {1, 0}}};
    gene.rate = 1.0f - ByteToUnit(64);
  });
  EXPECT_EQ(FormatOrganGene(reaction),
            "[007] - B 15 + <nothing> --> 29 + <nothing> (Half-life of about 3.8 mins (563 organ runs at "
            "Clockrate 0.500)) Gene 3");
}

}  // namespace
