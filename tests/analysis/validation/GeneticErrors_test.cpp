/*
 * Checks how stored gene bytes that a game reads as other values are found, renewed and put into
 * words. Detection fills a GeneticErrorLog keyed by gene position; SetGeneticErrors hands such a
 * log to a genome, and the summary and report are then built from that genome. Detection tests
 * start from genes with bytes, while the report tests make GeneticError values by hand, so a wrong
 * reading and a wrong wording fail in different tests.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "analysis/validation/GeneticErrorDetection.h"
#include "analysis/validation/GeneticErrorsReport.h"
#include "model/core/GeneFactory.h"
#include "support/GenomeBuilder.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr auto kC3 = TargetGame::C3DockingStation;
constexpr auto kVillage = TargetGame::CreaturesVillage;
constexpr auto kAdventures = TargetGame::CreaturesAdventures;

// The body of a facial expression: number, spare byte, weighting, four pairs of drive and amount.
Bytes Face(std::uint8_t expression, const Bytes& slots = Bytes(8)) {
  Bytes body{expression, 0, 0};
  body.insert(body.end(), slots.begin(), slots.end());
  return body;
}

// Flattens the log into one list, genes in the log's own order. It also checks that totalCount
// equals the number of errors, so each test that compares descriptions covers the counter too.
std::vector<std::string> Descriptions(const GeneticErrorLog& log) {
  std::vector<std::string> texts;
  for (const auto& [position, entry] : log.genes)
    for (const GeneticError& error : entry.errors) texts.push_back(error.description);
  EXPECT_EQ(log.totalCount, static_cast<int>(texts.size()));
  return texts;
}

GeneticError Outside(const char* field, int stored, int read, int minimum, int maximum,
                     const char* validValues = "") {
  GeneticError error;
  error.field = field;
  error.storedValue = stored;
  error.readValue = read;
  error.minValue = minimum;
  error.maxValue = maximum;
  error.validValues = validValues;
  return error;
}

}  // namespace

// In the first and third cases the reading equals a remainder: 7 mod 6 = 1 and 12 mod 12 = 0. In
// the Adventures cases a drive that is None or past Comfort takes no amount, so the reading falls
// one byte behind. With 2, 200, 20, 7, 3, 50, 255, 1 the 20 in Drive 2 does this: Drive 3 becomes
// 7, Amount 3 becomes 3 and Drive 4 becomes 50. That 50 is again past Comfort, and no finding is
// expected for Amount 4.
TEST(GeneticErrorDetection, ReadsFacialExpressionsAsTheTargetGameDoes) {
  const struct {
    TargetGame game;
    Bytes body;
    std::vector<std::string> descriptions;
  } cases[] = {
      {kC3,
       Face(7, {255, 3, 5, 100, 0, 0, 0, 0}),
       {"Expression: 7 read as 1 (Happy) by Creatures 3 and Docking Station (valid: 0-5)"}},
      {kVillage, Face(7), {}},
      {kVillage,
       Face(12),
       {"Expression: 12 read as 0 (Normal) by Creatures Village and Playground (valid: 0-11)"}},
      {kAdventures, Face(0, {1, 250, 2, 9, 3, 255, 14, 1}), {}},
      // Shifted, but with the same meaning.
      {kAdventures, Face(0, {15, 0, 0, 0, 0, 0, 0, 0}), {}},
      {kAdventures,
       Face(0, {255, 3, 5, 100, 0, 0, 0, 0}),
       {"Drive 2: 5 read as 3 (Drive 1 is None or past Comfort, so Creatures Adventures reads Amount 1 as "
        "this drive)",
        "Amount 2: 100 read as 5 (Creatures Adventures reads Drive 2 as this amount)",
        "Drive 3: 0 read as 100 (Drive 1 is None or past Comfort, so Creatures Adventures reads Amount 2 as "
        "this drive)"}},
      {kAdventures,
       Face(0, {2, 200, 20, 7, 3, 50, 255, 1}),
       {"Drive 3: 3 read as 7 (Drive 2 is None or past Comfort, so Creatures Adventures reads Amount 2 as "
        "this drive)",
        "Amount 3: 50 read as 3 (Creatures Adventures reads Drive 3 as this amount)",
        "Drive 4: 255 read as 50 (Drive 2 is None or past Comfort, so Creatures Adventures reads Amount 3 as "
        "this drive)"}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::PrintToString(c.body));
    const auto genome = GenomeBuilder(3).Add(2, 8, c.body).Build();
    genome->SetTargetGame(c.game);
    GeneticErrorLog log;
    DetectGeneticErrorsFromSourceBytes(*genome, log);
    EXPECT_EQ(Descriptions(log), c.descriptions);
  }
}

TEST(GeneticErrorDetection, ReadsOnPastAShortGene) {
  const auto genome = GenomeBuilder(3).Add(2, 8, Face(0)).Build();
  GeneticErrorLog log;
  // The twelve bytes are zero, so the 103 read for Expression must come from what follows them.
  // 103 = 17 * 6 + 1, which gives expression 1.
  DetectFacialExpressionErrors(*genome, {Bytes(12)}, {}, log);  // the end marker follows the header
  EXPECT_THAT(Descriptions(log), ElementsAre(HasSubstr("Expression: 103 read as 1 (Happy)")));
}

TEST(ChangeTargetGame, ChecksTheGenomeAsItWouldBeSaved) {
  const auto genome = GenomeBuilder(3).Add(2, 8, Face(7)).Add(2, 6, {7, 0}).Build();
  genome->AddGene(CreateGene(2, 6));  // has no bytes from a file
  // Clears what building and adding may have set, so that the last check shows that switching
  // games leaves the flag alone.
  genome->modified = false;

  // The genome is already set to C3, so the call returns false and looks for nothing, although
  // both stored 7s are errors there. Village allows expression 7, which leaves the pigment as one
  // finding; back in C3 both count.
  EXPECT_FALSE(ChangeTargetGame(*genome, kC3));
  EXPECT_EQ(genome->geneticErrors.totalCount, 0);
  EXPECT_TRUE(ChangeTargetGame(*genome, kVillage));
  EXPECT_EQ(BuildGeneticErrorsSummary(*genome), "1 genetic error for Creatures Village / Playground");
  EXPECT_TRUE(ChangeTargetGame(*genome, kC3));
  EXPECT_EQ(genome->geneticErrors.totalCount, 2);
  EXPECT_FALSE(genome->modified);
}

TEST(ChangeTargetGame, KeepsWhatTheReaderFoundWhenTheGenomeCannotBeSaved) {
  Genome genome;
  genome.SetGameVersion(GameVersionRegistry::Find(3));
  // One error is marked as computed from the whole genome and one is not. Switching games drops
  // the marked ones: gene 0 keeps one of its two, and gene 1 loses its entry.
  GeneticError found = Outside("Pigment Channel", 7, 1, 0, 2), computed = found;
  computed.fromWholeGenomeCheck = true;
  genome.geneticErrors.Add(0, "Creature", "Pigment", found);
  genome.geneticErrors.Add(0, "Creature", "Pigment", computed);
  genome.geneticErrors.Add(1, "Creature", "Pigment", computed);
  ChangeTargetGame(genome, kVillage);
  EXPECT_EQ(genome.geneticErrors.totalCount, 1);
  EXPECT_EQ(genome.geneticErrors.genes.size(), 1u);
}

TEST(GeneticErrorsReport, FollowsTheGenes) {
  const auto genome = GenomeBuilder(1).AddBlank(2, 2).AddBlank(2, 6).AddBlank(2, 3).Build();
  GeneticErrorLog log;
  log.Add(0, "Creature", "Appearance", Outside("Body Region", 9, 4, 0, 4));
  log.Add(1, "Creature", "Pigment", Outside("Pigment Channel", 7, 1, 0, 2));
  log.Add(2, "Creature", "Pose", Outside("Pose Char 1", 126, 'X', 32, 90, "?!X0123456789"));
  // Must come before the genes move, since the log speaks of the positions they have now. After
  // the swap and the removal, Pose is #0 and Pigment is #1; the error of the removed gene comes
  // last and is still counted in the 3.
  SetGeneticErrors(*genome, log);
  genome->SwapGenes(1, 2);
  genome->RemoveGene(0);
  EXPECT_EQ(BuildGeneticErrorsReport(*genome),
            "Genetic Errors Report\n"
            "=====================\n"
            "\n"
            "3 genetic errors detected during genome loading\n"
            "\n"
            "The game reads these fields differently from how they are stored.\n"
            "Orvane saves the original bytes for fields you leave unchanged.\n"
            "\n"
            "Gene #0 - Creature (Pose):\n"
            "  Pose Char 1: '~' read as 'X' (valid: ?!X0123456789)\n"
            "\n"
            "Gene #1 - Creature (Pigment):\n"
            "  Pigment Channel: Invalid(7) corrected to Green (valid: 0=Red, 1=Green, 2=Blue)\n"
            "\n"
            "Gene (deleted) - Creature (Appearance):\n"
            "  Body Region: invalid value 9 corrected to 4 (valid range: 0-4)\n"
            "\n");
}

TEST(GeneticErrorsReport, WordsEachKindOfField) {
  const struct {
    GeneticError error;
    const char* inList;
    const char* inReport;
  } cases[] = {
      {Outside("Pose Char 1", 126, 'X', 32, 90, "?!X"),
       "The engine reads this as X (keep the current angle or direction)",
       "Pose Char 1: '~' read as 'X' (valid: ?!X)"},
      {Outside("Pose Char 1", 95, '0', 32, 90, "?!X0"),
       "The engine folds this byte into its pose character range",
       "Pose Char 1: '_' read as '0' (valid: ?!X0)"},
      {Outside("Organ Type", 6, 2, 0, 3), "0=Brain, 1=Creature, 2=Current Organ, 3=Current Reaction",
       "Organ Type: Invalid(6) corrected to Current Organ"},
      {Outside("Reactant 1 Proportion", 0, 1, 1, 16), "Proportion in chemical reaction",
       "Reactant 1 Proportion: invalid value 0 corrected to 1 (valid range: 1-16, represents proportion in "
       "chemical reaction)"},
      {Outside("Decision Script ID", 20, 4, 0, 15), "Chemical ID number",
       "Decision Script ID: chemical ID 20 corrected to 4 (valid chemical IDs: 0-15)"},
      {Outside("Intensity", 249, 0, 0, 248), "0=minimum, 255=maximum",
       "Intensity: 249 corrected to 0 (valid: 0-248, where 0=minimum, 255=maximum)"},
      {Outside("Gain", 9, 1, 0, 7), "Biochemistry parameter",
       "Gain: 9 corrected to 1 (biochemistry parameter, valid: 0-7)"},
  };
  for (const auto& c : cases) {
    const auto genome = GenomeBuilder(1).AddBlank(2, 6).Build();
    GeneticErrorLog log;
    log.Add(0, "", "", c.error);
    SetGeneticErrors(*genome, log);
    EXPECT_EQ(DescribeGeneticError(c.error), c.inList);
    // The indent and the newline belong to the searched text, so the wording must end there: the
    // Organ Type line must not go on with a list of valid values.
    EXPECT_THAT(BuildGeneticErrorsReport(*genome), HasSubstr(std::string("  ") + c.inReport + "\n"));
  }
}
