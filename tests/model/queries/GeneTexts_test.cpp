/*
 * Checks the texts shown for genes: labels, type names, organ names, the cells and sort keys of
 * the gene list, and the long detail text. Most cases run over a table that gives a gene's numbers
 * and the texts expected for them. The results depend on three sources outside the gene's own
 * fields: the game of its genome, the captions of that genome, and the shared names of chemicals
 * and poses.
 */
#include "model/queries/GeneTexts.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/queries/GeneDetailText.h"
#include "model/vocabulary/GameNames.h"

namespace {

using testing::HasSubstr;
using testing::StartsWith;

TEST(GeneTexts, NameEveryTypeOfGene) {
  TestGenome genome(3);
  // This one object serves for the whole table. Its type and subtype are overwritten, which works
  // because the texts follow these two numbers and not the C++ class.
  Gene& gene = genome.Add<ReactionGene>([](ReactionGene& reaction) { reaction.gene_id = 12; });
  // Each function has its own fallback for unknown numbers. For {1, 6} the label names the type
  // with the bare subtype, the prefix is left out, and the type label says "<unknown id6>". With
  // an unknown type such as 4, the subtype is marked as ignored.
  const struct {
    int type, subtype;
    const char *label, *prefix, *typeLabel;
  } cases[] = {
      {0, 1, "0012 Brain Organ", "[Brain Organ] ", "Brain: Brain Organ"},
      {1, 3, "0012 Half-lives", "[Half-lives] ", "Biochemistry: Chemical Half-Lives"},
      {2, 1, "0012 Genus (Header)", "[Genus] ", "Creature: Genus"},
      {2, 8, "0012 Facial Expression", "[Expression] ", "Creature: Facial Expression"},
      {3, 5, "0012 Organ", "[Organ] ", "Organ: <unknown id5>"},
      {0, 3, "0012 Brain gene 3", "", "Brain: <unknown id3>"},
      {1, 6, "0012 Biochemistry 6", "", "Biochemistry: <unknown id6>"},
      {2, 9, "0012 Creature 9", "", "Creature: <unknown id9>"},
      {4, 3, "0012 Type 4.3", "", "<unknown type 4>: <ignored 3>"},
  };
  for (const auto& test : cases) {
    gene.type = static_cast<std::uint8_t>(test.type);
    gene.subtype = static_cast<std::uint8_t>(test.subtype);
    EXPECT_EQ(GetGeneLabel(&gene), test.label);
    EXPECT_EQ(GeneLabelWithType(&gene), test.prefix + gene.GetSummary());
    EXPECT_EQ(FormatGeneTypeLabel(&gene, false), test.typeLabel);
  }
  EXPECT_EQ(GetGeneLabel(nullptr), "Unknown gene");
  EXPECT_EQ(GeneLabelWithType(nullptr), "Unknown Gene");
}

TEST(GeneTexts, NameOrgansByTheirCaption) {
  TestGenome genome(3);
  genome.Add<ReceptorGene>();
  const Gene& organ = genome.Add<OrganGene>([](OrganGene& gene) { gene.gene_id = 7; });
  genome.Add<ReceptorGene>();
  // The receptor at 0 stands before the first organ gene and so has no organ, while the one at 2
  // belongs to the organ at 1.
  EXPECT_EQ(FormatOrganLabel(&genome, 0), "[no organ]");
  EXPECT_EQ(FormatOrganLabel(&genome, 2), "007 Organ");
  // An organ's ID has three digits and is put before the caption unless the caption already begins
  // with it, so both captions give "007 Heart". GetGeneLabel returns the caption as it is.
  for (const char* caption : {"Heart", "007 Heart"}) {
    // Captions are found by type, subtype and ID, so the second round replaces the caption of the
    // first.
    genome.captions.SetAnnotation(organ.type, organ.subtype, organ.gene_id, caption, "");
    EXPECT_EQ(FormatOrganLabel(&genome, 2), "007 Heart");
    EXPECT_EQ(GetGeneLabel(&organ), caption);
  }
}

TEST(GeneTexts, FillTheColumnsOfTheList) {
  using enum GeneColumn;
  // These names are not held by the genome but shared by number and game. They must be set before
  // the type labels below are built.
  SetChemicalName(3, "Glucose", 3);
  SetPoseName(9, "Sitting", 3);
  // Sort keys are texts, so numbers are padded with zeros to compare in the right order: position
  // 41 shows as "0041" but sorts as "000041". Flags 39 are 32 + 7: Creatures 2 shows the degree in
  // brackets and Creatures 1 does not, and the sort key drops the brackets. Flags 24 set both sex
  // bits, which cancel out to "-". Flags 5 are 1 + 4, mutable and removable but not duplicable,
  // hence "M-C". A column number without a column gives empty texts.
  const struct {
    int game, flags;
    GeneColumn column;
    const char *cell, *sortKey;
  } cases[] = {
      {3, 7, Position, "0041", "000041"},
      {3, 7, Generation, "2", "002"},
      {3, 7, Id, "0012", "0012"},
      {3, 7, Variant, "5", "005"},
      {3, 7, SwitchOn, "Adolescent", "Adolescent"},
      {1, 7, SwitchOn, "Youth", "Youth"},
      {3, 8, Sex, "M", "M"},
      {3, 16, Sex, "F", "F"},
      {3, 24, Sex, "-", "-"},
      {3, 5, Flags, "M-C", "M-C"},
      {3, 7, Degree, "128", "128"},
      {2, 39, Degree, "(128)", "128"},
      {1, 39, Degree, "128", "128"},
      {3, 32, Degree, "(-)", "-"},
      {3, 7, Description, "0012 Initial Concentration", "0012 Initial Concentration"},
      {3, 7, Type, "Biochemistry: Chemical Initial Concentration (Glucose)",
       "Biochemistry: Chemical Initial Concentration (Glucose)"},
      {3, 7, static_cast<GeneColumn>(10), "", ""},
  };
  for (const auto& test : cases) {
    TestGenome genome(test.game);
    // The degree is not set here, so the 128 in the table is what a newly added gene has.
    const Gene& gene = genome.Add<InitialConcentrationGene>([&](InitialConcentrationGene& edited) {
      edited.mutability = static_cast<std::uint8_t>(test.flags);
      edited.generation = 2;
      edited.gene_id = 12;
      edited.switch_on = 2;
      edited.expression_variant = 5;
      edited.chemical = 3;
    });
    EXPECT_EQ(FormatGeneCell(&gene, 41, test.column), test.cell);
    EXPECT_EQ(GetGeneSortKey(&gene, 41, test.column), test.sortKey);
  }
  TestGenome genome(3);
  PoseGene& pose = genome.Add<PoseGene>([](PoseGene& gene) { gene.pose_number = 9; });
  EXPECT_EQ(FormatGeneTypeLabel(&pose, true), "Creature: Pose (Sitting)");
  // No name is set for pose 200, so the brackets vanish altogether. The label is built anew from
  // the gene's current number.
  pose.pose_number = 200;
  EXPECT_EQ(FormatGeneTypeLabel(&pose, true), "Creature: Pose");
}

TEST(GeneDetailText, TellsWhatTheGameHas) {
  // Creatures 1 has no line for carrying, degree or organ, and the variant appears for Creatures 3
  // alone.
  const struct {
    int game;
    const char* lines;
  } cases[] = {
      {1, "  Sex: Both\n\n"},
      {2, "  Sex: Both\n  Do not express (carry): Yes\n  Degree: 128\n  Organ: (none)\n\n"},
      {3, "  Sex: Both\n  Do not express (carry): Yes\n  Degree: 128, Variant: 0\n  Organ: (none)\n\n"}};
  for (const auto& test : cases) {
    TestGenome genome(test.game);
    const Gene& gene = genome.Add<ReceptorGene>([](ReceptorGene& receptor) {
      // 5 is 1 + 4, which gives the "Yes, No, Yes" of the mutable line.
      receptor.mutability = 5 | GeneFlags::DoNotExpress;
      receptor.gain = 0.5f;
    });
    // The context supplies the index and the name for the title line, "#0" and "Liver", as well as
    // the genome in which the organ is looked up.
    const GeneDetailContext context{&genome, 0, "Liver", ""};
    const std::string text = gene.GetDetailText(&context);
    EXPECT_THAT(text, StartsWith("#0: ReceptorGene - Liver [ID: 0]\n\n----- Gene Header -----\n"
                                 "  Switch On: Embryo\n  Mutable: Yes, Duplicable: No, Removable: Yes\n" +
                                 std::string(test.lines) + "----- Location -----\n  Organ: Brain\n"));
    EXPECT_THAT(text, HasSubstr("\n----- Receptor -----\n"));
    EXPECT_THAT(text, HasSubstr("\n  Gain: 0.500\n"));

    const char* header =
        "Biochemistry Gene [ID: 0]\n  Mutable: Yes, Duplicable: No, Removable: Yes\n  Sex: Both\n";
    // Without a context the text starts with a shorter header. It still differs by game: the
    // carried gene is called ignored except in Creatures 1.
    EXPECT_THAT(gene.GetDetailText(),
                StartsWith(header + std::string(test.game == 1 ? "\n" : "  Status: Ignored\n\n")));
  }
  // A context without a genome must work too. The title then has the class name and the ID, but no
  // index.
  const GeneDetailContext nowhere;
  EXPECT_THAT(CreateGene(2, 3)->GetDetailText(&nowhere), StartsWith("PoseGene [ID: 0]\n\n"));
}

}  // namespace
