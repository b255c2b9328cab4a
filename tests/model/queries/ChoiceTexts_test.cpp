/*
 * Checks the texts offered in lists of lobes, neurons, chemicals and poses. A choice stands at the
 * index of the value it represents in the lobe, chemical and pose lists, so the tests check the
 * length of a list as well as single entries. Names come from registries shared by the whole
 * program, from captions loaded for a game, or from the genome, with a number as the fallback. The
 * pose test uses the game file fixture under an alias, which gives the suite its name.
 */
#include "model/queries/ChoiceTexts.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NeuronNames.h"
#include "support/GameFiles.h"

namespace {

using namespace std::string_view_literals;
using testing::ElementsAre;
using testing::IsEmpty;
using PoseChoices = GameFiles;

TEST(LobeChoices, FollowTheGame) {
  const struct {
    int game;
    std::size_t count;
    const char *first, *ninth;
  } cases[] = {{1, 33, "Perception i/ps", "Lobe 8"},
               {2, 256, "Perception i/ps", "Lobe 8"},
               {3, 255, "Tissue 0: ", "Tissue 8: "}};
  for (const auto& test : cases) {
    const std::vector<std::string> choices = BuildLobeChoices(nullptr, GameVersionRegistry::Find(test.game));
    ASSERT_EQ(choices.size(), test.count);
    EXPECT_EQ(choices[0], test.first);
    EXPECT_EQ(choices[8], test.ninth);
  }
}

TEST(LobeChoices, NameTheLobesOfATissueOnce) {
  TestGenome genome(3);
  // The sv suffix keeps the zero bytes that a plain C string would end at. They pad the name to
  // four bytes and must not show up in the choice.
  for (const std::string_view id : {"driv"sv, "dr\0\0"sv, "visn"sv, "driv"sv, "dr\0\0"sv}) {
    genome.AddLobe(id, 3);
  }
  // Game 3 offers tissues 0 to 254, so this lobe has no entry to be named in.
  genome.AddLobe("last", 255);
  EXPECT_EQ(GetLobeChoices(&genome)[3], "Tissue 3: driv, dr, visn");
  genome.RemoveGene(0);
  // Names stand in the order of their first lobe. With the first "driv" gone, its second one puts
  // it behind "visn".
  EXPECT_EQ(GetLobeChoices(&genome)[3], "Tissue 3: dr, visn, driv");
  EXPECT_EQ(GetLobeChoices(nullptr)[3], "Tissue 3: ");
}

TEST(NeuronChoices, NameTheNeuronsOfALobe) {
  // Game 3 finds neuron names by the lobe's ID, game 1 by its number written as text.
  NeuronNameRegistry::Instance().SetLobeNeuronNames(3, "driv", {{1, "Hunger"}, {2, ""}});
  NeuronNameRegistry::Instance().SetLobeNeuronNames(1, "0", {{0, "Seen"}});
  TestGenome third(3), first(1);
  third.AddLobe("driv", 3, 3, 1);
  third.AddLobe("visn", 3, 40, 10);
  third.AddLobe("none", 4, 0, 8);
  first.AddLobe("", 0, 1, 2);

  // Starts at a value that no call should return, so a count that is not written is noticed.
  int count = 7;
  // Two lobes share tissue 3. With true the first answers, with 3 neurons; with false the last,
  // whose 40 * 10 = 400 neurons are counted in full while the list stops at 256.
  EXPECT_THAT(BuildNeuronChoices(&third, 3, true, &count), ElementsAre("Neuron 0", "Hunger (1)", "Neuron 2"));
  EXPECT_EQ(count, 3);
  EXPECT_EQ(BuildNeuronChoices(&third, 3, false, &count).size(), 256u);
  EXPECT_EQ(count, 400);
  EXPECT_THAT(BuildNeuronChoices(&third, 4), IsEmpty());
  EXPECT_THAT(BuildNeuronChoices(&first, 0), ElementsAre("Seen (0)", "Neuron 1"));
  for (const Genome* genome : {static_cast<const Genome*>(&third), static_cast<const Genome*>(&first)}) {
    EXPECT_THAT(BuildNeuronChoices(genome, 9, false, &count), ElementsAre("<NOT USED>"));
    EXPECT_EQ(count, 0);
    EXPECT_THAT(BuildNeuronChoices(genome, 255), IsEmpty());
  }
  EXPECT_THAT(BuildNeuronChoices(nullptr, 3), IsEmpty());
}

TEST(StimulusNeurons, AreThoseOfTheSixthLobeThatAByteCanHold) {
  // A lobe of 17 by 2 has neurons 0 to 33, so 33 is merely unlisted while 34 is past the end. Of
  // 1000 neurons the list keeps to 256 entries. Game 2 knows an end even without lobe genes; game
  // 1 with five lobes has no sixth to measure against.
  const struct {
    int game, lobes, width, height;
    std::size_t choices;
    int neuron;
    const char* unlisted;
  } cases[] = {{1, 5, 4, 4, 1, 3, "Neuron 3"},
               {1, 6, 17, 2, 33, 33, "Neuron 33"},
               {1, 6, 17, 2, 33, 34, "Neuron 34 (past the lobe's end)"},
               {2, 6, 40, 25, 256, 255, "Neuron 255"},
               {2, 0, 0, 0, 37, 40, "Neuron 40 (past the lobe's end)"}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.unlisted);
    TestGenome genome(test.game);
    for (int i = 0; i < test.lobes; ++i) genome.AddLobe("", 0, test.width, test.height);
    EXPECT_EQ(BuildStimulusNeuronChoices(&genome).size(), test.choices);
    EXPECT_EQ(DescribeUnlistedStimulusNeuron(&genome, test.neuron), test.unlisted);
  }
}

TEST(ChemicalChoices, ShowNameAndNumber) {
  SetChemicalName(3, "Glucose", 3);
  const std::vector<std::string> choices = BuildChemicalChoices(GameVersionRegistry::Find(3));
  ASSERT_EQ(choices.size(), 256u);
  EXPECT_EQ(choices[3], "Glucose (3)");
  // Without a game there are no names, and the number takes their place.
  EXPECT_EQ(BuildChemicalChoices(nullptr)[7], "7 (7)");
}

// A file of Creatures 1 has 100 poses.
TEST_F(PoseChoices, HaveANumberWhereTheGameHasNoName) {
  // The length 8 is given because the text starts with a zero byte and would otherwise be empty.
  Write(1, "PoseName.txt", std::string("\0\0\4\0Walk", 8) + std::string(396, '\0'));
  LoadVersionData(1);
  const std::vector<std::string> choices = BuildPoseChoices(GameVersionRegistry::Find(1));
  ASSERT_EQ(choices.size(), 256u);
  EXPECT_EQ(choices[0], "<empty>");
  EXPECT_EQ(choices[1], "Walk");
  // The first pose behind those of the file, shown by its number.
  EXPECT_EQ(choices[100], "100");
}

}  // namespace
