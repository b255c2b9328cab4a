/*
 * Checks what genes say about themselves: summaries, validity, detail texts, and the rows that
 * compare two genes. Most tests create a gene in a GameFixture, fill it from a genome body, an
 * image or its fields, and compare whole strings. The results depend on the genome the gene points
 * to, so the same gene can change its text or validity when only the target game changes. Two
 * tests on monikers and poses check instead how text is fitted to fields of fixed length.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "GeneFixture.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/FacialExpressionGene.h"
#include "model/genes/GenusGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/PoseGene.h"

namespace {

TEST(GeneTexts, Summaries) {
  // Summaries leave out what has no effect. In the reaction 02 03 01 04 01 00 01 05 00, a
  // proportion of 1 isn't shown and chemical 0 is dropped. The neuro emitter stores its lobes plus
  // one, so 01 is L0 and 00 is no input, and C4 is missing because its amount is 0. The gait list
  // ends at the first 0, so the 07 after it isn't shown.
  const struct {
    int type, subtype, game;
    const char* body;  // in a genome; empty for a new gene
    const char* summary;
  } cases[] = {
      {0, 0, 3, "", "Brain Lobe: UNKN (8x8) at (0,0)"},
      {0, 1, 2, "80 0A 80 07 02", "Brain Organ: ClockRate=128, LTRate=10, LifeForce=128, Biotick=7, ATP=2"},
      {0, 2, 3, "9C 40 'abcd 00*6 'efgh 00*114", "Brain Tract Gene - Src: abcd Dst: efgh Update: 40000"},
      {1, 0, 3, "", "Receptor gene - detects specific chemicals"},
      {1, 1, 3, "",
       "Emitter Gene - Organ: 0, Tissue: 0, Locus: 0, Chem: 0, Threshold: 0.000000, RateCodon: 1, "
       "Gain: 1.000000, Flags: 0"},
      {1, 2, 1, "", "Reaction: nothing -> nothing"},
      {1, 2, 1, "02 03 01 04 01 00 01 05 00", "Reaction: 2C3 + C4 -> C5"},
      {1, 3, 1, "", "Half-lives: decay rates for all 256 chemicals"},
      {1, 4, 1, "05 80", "Initial concentration: C5 = 0.501961"},
      {1, 4, 1, "00 FF", "Initial concentration: C0 = 1"},
      {1, 5, 3, "", "NeuroEmitter: no inputs -> no outputs"},
      {1, 5, 3, "01 03 00 07 03 01 FF 04 00 05 80 06 01 00 00",
       "NeuroEmitter: L0N3, L2N1 -> C5(0.501961), C6(0.00392157)"},
      {2, 0, 1, "01 02 03 04 05 00*8", "Stimulus - Type:1 Significance:2 Neu:3 Intensity:4 Features:5"},
      {2, 1, 2, "", "Genus 0 (Norn) - Parents: ADAM + EVE_"},
      {2, 1, 2, "03 00*8", "Genus 3 (Geat)"},
      {2, 2, 3, "05 02 01", "Appearance Gene - Region: Hair (5), Variety: 2, Genus: 1"},
      {2, 3, 3, "", "Pose Gene - Number: 0, Pose: \"XXXXXXXXXXXXXXXX\""},
      {2, 4, 3, "", "Gait Gene 0 - Poses: "},
      {2, 4, 3, "02 0C 05 00 07 00*4", "Gait Gene 2 - Poses: 12, 5"},
      {2, 5, 3, "", "Instinct Gene - Decision: 0, Drive: 255, Amount: 0.000000 - Inputs: "},
      {2, 5, 3, "01 02 00 00 03 04 05 06 F8",
       "Instinct Gene - Decision: 5, Drive: 6, Amount: 1.000000 - Inputs: Lobe 0/Neuron 2, Lobe 2/Neuron 4"},
      {2, 6, 2, "", "Pigment Gene - Red channel, Normal (128)"},
      {2, 6, 1, "02 3F 'gext 64 C8", "Pigment Gene - Blue channel, Faint (63) [gext: Rot=100 Swap=200]"},
      {2, 7, 2, "80 81", "Pigment Bleed Gene - Rotation: 128 (neutral), Swap: 129"},
      {2, 8, 3, "", "Facial Expression Gene - Normal (0), Weight: 0.000000"},
      {2, 8, 3, "07 00 FF 00 F8 FF 7C 13 00 FF 7C",
       "Facial Expression Gene - Happy (7), Weight: 1.000000, PAIN: 1.000000, WAIT: -1.000000"},
      {3, 0, 2, "80 14 80 00 80",
       "Organ Gene - ClockRate: 0.501961, RepairRate: 0.078431, LifeForce: 0.501961, InitClock: 0.000000, "
       "ZeroEnergyDamage: 0.501961"},
  };
  for (const auto& c : cases) {
    GameFixture game(c.game);
    const auto gene = game.Create(c.type, c.subtype);
    if (*c.body) game.Read(*gene, Hex(c.body));
    EXPECT_EQ(gene->GetSummary(), c.summary);
  }
}

TEST(GeneTexts, ValidityFollowsTheGame) {
  // The values come as images because reading them from a genome would replace those out of range
  // before IsValid could see them. The same bytes can differ by game: FA, or 250, is a valid
  // amount in game 2, but game 3 ends at 248. In the last two cases 7FFF passes and 8000 doesn't,
  // with the low byte stored first.
  const struct {
    int type, subtype, game;
    const char* image;
    bool valid;
  } cases[] = {
      {1, 1, 2, "02 00*7 01 00*5", true},
      {1, 1, 1, "02 00*7 01 00*5", false},
      {1, 1, 2, "02 00*13", false},
      {1, 2, 1, "01 00 01 00 01 00 01 00 00 00 80 3F", true},
      {1, 2, 1, "11 00 01 00 01 00 01 00*5", false},
      {1, 2, 1, "01 00 01 00 01 00 01 00 9A 99 99 3F", false},
      {1, 5, 3, "FF 00 FF 00 FF 00*25", false},
      {2, 0, 2, "00*6 FA 00*6", true},
      {2, 0, 3, "00*6 FA 00*6", false},
      {2, 1, 1, "04 00*64", false},
      {2, 2, 3, "05 FE 04", true},
      {2, 2, 2, "05 00 00", false},
      {2, 2, 3, "00 FF 00", false},
      {2, 3, 1, "00 58*15", true},
      {2, 3, 3, "00 58*15 61", false},
      {2, 4, 3, "0F 00*8", true},
      {2, 4, 3, "10 00*8", false},
      {2, 4, 1, "0F 00*8", false},
      {2, 6, 3, "03 00", false},
      {0, 2, 3, "FF 7F 00*126", true},
      {0, 2, 3, "00 80 00*126", false},
  };
  for (const auto& c : cases) {
    GameFixture game(c.game);
    const auto gene = game.Create(c.type, c.subtype);
    std::size_t position = 0;
    ASSERT_TRUE(gene->SetBodyBytes(Hex(c.image), position));
    EXPECT_EQ(gene->IsValid(), c.valid) << GetGeneFullName(*gene) << " " << c.image;
  }
}

TEST(GeneTexts, ExpressionsFollowTheTargetGame) {
  GameFixture game(3);
  const auto gene = game.Create<FacialExpressionGene>(2, 8);
  // Expression 6 and drive 15 are refused under the target a new genome has, and accepted for
  // Creatures Village. The gene looks the target up through its genome, so it needs no change
  // itself.
  gene->expression_id = 6;
  gene->drives[0].drive = 15;
  EXPECT_FALSE(gene->IsValid());
  game.genome.SetTargetGame(TargetGame::CreaturesVillage);
  EXPECT_TRUE(gene->IsValid());
  EXPECT_EQ(gene->GetSummary(), "Facial Expression Gene - Very Sleepy (6), Weight: 0.000000, UP: 0.000000");
  game.genome.SetTargetGame(TargetGame::CreaturesAdventures);
  // The drive has no name for this target, so the summary leaves it out.
  EXPECT_EQ(gene->GetSummary(), "Facial Expression Gene - Very Sleepy (6), Weight: 0.000000");
}

TEST(GenusGene, MonikersThatWereNotEditedKeepTheirField) {
  GameFixture game(3);
  // Each moniker has a field of 32 bytes. The text ends at the first zero, but the bytes behind it
  // (FF 01*26) have to survive as long as the text is the one that was read.
  const Bytes body = Hex("01 'ABCD 00 FF 01*26 'xyz 00*29");
  const auto gene = game.Create<GenusGene>(2, 1);
  game.Read(*gene, body);
  EXPECT_EQ(gene->mum, "ABCD");
  EXPECT_EQ(game.Write(*gene), body);
  EXPECT_EQ(game.Write(*gene->Clone()), body);

  // A new text clears the old rest: 6 characters and 26 zeros. Game 2 has only 4 bytes, so the
  // same text is cut to "long" there.
  gene->mum = "longer";
  EXPECT_EQ(game.Write(*gene), Hex("01 'longer 00*26 'xyz 00*29"));
  EXPECT_EQ(GameFixture(2).Write(*gene), Hex("01 'long 'xyz 00"));
  // Going back to the old text brings back the old bytes too, so an edit must not throw away the
  // field that was read.
  gene->mum = "ABCD";
  EXPECT_EQ(game.Write(*gene), body);
}

TEST(PoseGene, TheTextIsCutOrFilledToTheGamesLength) {
  GameFixture second(2), third(3);
  const auto pose = third.Create<PoseGene>(2, 3);
  // Game 3 takes 16 characters, so 12 X (58) are added to these four. Game 2 takes 15 and loses
  // the last of the sixteen below.
  pose->pose_string = "0123";
  EXPECT_EQ(third.Write(*pose), Hex("00 '0123 58*12"));
  EXPECT_EQ(pose->GetBodyBytes(), Hex("00 '0123 58*12"));
  pose->pose_string = "0123012301230123";
  EXPECT_EQ(second.Write(*pose), Hex("00 '012301230123012"));
}

// Keeps the order of the rows and marks different sides with " / " and equal ones with " = ", so a
// test can check both in one string.
std::vector<std::string> RowTexts(const std::vector<FieldDifference>& rows, std::string_view containing) {
  std::vector<std::string> texts;
  for (const FieldDifference& row : rows)
    if (row.fieldName.find(containing) != row.fieldName.npos)
      texts.push_back(row.fieldName + ": " + row.leftText + (row.isDifferent ? " / " : " = ") +
                      row.rightText);
  return texts;
}

TEST(GeneTexts, HalfLivesListWhatIsNoDefault) {
  GameFixture game(3);
  const auto left = game.Create<HalfLivesGene>(1, 3), right = game.Create<HalfLivesGene>(1, 3);
  const std::string none = "Chemical Half-Lives";
  EXPECT_THAT(left->GetDetailText(),
              testing::EndsWith("\n----- Chemistry -----\n  Chemical Half-Lives: All at default (255)\n"));
  EXPECT_EQ(left->GetFormattedFields().back(), FormattedField(none, "All at default (255)"));
  EXPECT_THAT(RowTexts(left->GetFieldDifferences(*right), "Chemical "),
              testing::ElementsAre(none + ": All at default (255) = All at default (255)"));

  // A value below zero is shown as 0, and the others as their byte out of 255.
  left->half_lives[0] = -0.1f;
  left->half_lives[7] = 200 / 255.0f;
  // Chemical 9 is the same on both sides but still gets a row, because it isn't at the default.
  // Chemicals that are at 255 on both sides get none.
  left->half_lives[9] = right->half_lives[9] = 100 / 255.0f;
  EXPECT_THAT(
      left->GetDetailText(),
      testing::EndsWith("  Chemical 0 (<nothing>): 0\n  Chemical 7 (7): 200\n  Chemical 9 (9): 100\n"));
  EXPECT_THAT(RowTexts(left->GetFieldDifferences(*right), "Chemical "),
              testing::ElementsAre("Chemical 0 (<nothing>): 0 / 255", "Chemical 7 (7): 200 / 255",
                                   "Chemical 9 (9): 100 = 100"));
  // Genes of different types have no common fields to compare.
  EXPECT_THROW(left->GetFieldDifferences(*game.Create(1, 2)), std::invalid_argument);
}

TEST(GeneTexts, TractsNameTheirSidesAndRules) {
  GameFixture game(3);
  const auto left = game.Create<BrainTractGene>(0, 2), right = game.Create<BrainTractGene>(0, 2);
  left->src_lobe_id = "abcd";
  left->update_rule.lines[4] = {3, 11, 124};
  const auto rows = left->GetFieldDifferences(*right);
  EXPECT_EQ(RowTexts(rows, "Source: ").size(), 5u);
  EXPECT_EQ(RowTexts(rows, "Destination: ").size(), 5u);
  EXPECT_THAT(RowTexts(rows, "Dendrite Rule"),
              testing::ElementsAre("Update Dendrite Rule Line 5: load from value (0.5000) / stop"));

  std::vector<std::string> labels;
  for (const FormattedField& field : left->GetFormattedFields()) labels.push_back(field.first);
  EXPECT_THAT(labels, testing::IsSupersetOf({"Source: Lobe ID", "Destination: Lobe ID", "Source: NGF State",
                                             "Destination: NGF State"}));
}

TEST(GeneTexts, LobesCompareTheirRules) {
  GameFixture game(3);
  const auto left = game.Create<BrainLobeGene>(0, 0), right = game.Create<BrainLobeGene>(0, 0);
  left->init_rule.lines[6].operand = 5;  // not read
  left->update_rule.lines[7] = {30, 0, 0};
  EXPECT_THAT(RowTexts(left->GetFieldDifferences(*right), " Rule Line "),
              testing::ElementsAre("Update Rule Line 8: no operation / stop"));
}

}  // namespace
