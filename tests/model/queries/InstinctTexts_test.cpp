/*
 * Checks the choices and warnings offered for the inputs of an instinct, each a pair of lobe and
 * neuron. The texts depend on the game and on the lobes in the genome: a lobe's tissue links it to
 * an input, and its width times its height gives the neuron count.
 */
#include "model/queries/InstinctTexts.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/queries/ChoiceTexts.h"

namespace {

TEST(InstinctTexts, OfferTheLobesThatAGameCanName) {
  EXPECT_EQ(BuildInstinctLobeChoices(nullptr).size(), 1U);
  const TestGenome old(2), third(3);
  const std::vector<std::string> lobes = BuildInstinctLobeChoices(&old);
  EXPECT_EQ(lobes.size(), 8U);
  EXPECT_EQ(lobes[3], "Verb i/ps");
  // The tissues start at entry 1. They are offered even when the genome has no lobe there, with no
  // name behind the colon.
  EXPECT_EQ(BuildInstinctLobeChoices(&third)[1], "Tissue 0: ");
}

TEST(InstinctTexts, TellWhatTheOriginalEngineMakesOfVerbs) {
  const std::string start = "In the original C3/DS engine, Input 1 adds ";
  // Neurons 0 and 1 need no remark, so their text is empty. In a lobe of 13 neurons the last is
  // 12, so neuron 13 gets no input.
  const struct {
    int neurons, neuron;
    std::string text;
  } cases[] = {{16, 2, start + "input to the verb neuron for Get it."},
               {16, 14, start + "input to verb neuron 14."},
               {16, 0, ""},
               {16, 1, ""},
               {13, 13, start + "no input."}};
  for (const auto& test : cases) {
    TestGenome genome(3);
    genome.AddLobe("verb", 2, test.neurons, 1);
    // Lobe 255 means that an input is unused, so its neuron, here 7, has no effect.
    const InstinctInputs inputs{{{2, static_cast<std::uint8_t>(test.neuron)}, {255, 7}, {255, 0}}};
    EXPECT_EQ(DescribeMisreadInputs(&genome, inputs), test.text) << test.neuron;
    EXPECT_EQ(BuildInstinctNeuronChoices(&genome, 2).size(), 16U) << "one for each action";
  }
}

TEST(InstinctTexts, WarnOfLobesWithTooManyNeurons) {
  TestGenome genome(3);
  // The sizes are 20 x 15 = 300, 16 x 16 = 256 and 20 x 20 = 400. 256 neurons are still allowed,
  // as they are numbered 0 to 255.
  genome.AddLobe("driv", 3, 20, 15);
  genome.AddLobe("visn", 4, 16, 16);
  genome.AddLobe("verb", 5, 20, 20);
  const std::string end = ". Only neurons 0-255 can be referenced due to genome format limitations.";
  // Tissue 3 is used twice but named once. The verb lobe is passed over for inputs despite its 400
  // neurons, while WarnOfLargeLobes below does name it.
  EXPECT_EQ(WarnOfLargeInputLobes(&genome, {{{3, 0}, {3, 1}, {5, 0}}}),
            "Warning: The following lobe has more than 256 neurons: Tissue 3: driv (300 neurons)" + end);
  EXPECT_EQ(
      WarnOfLargeLobes(&genome, {3, 4, 5}),
      "Warning: The following lobes have more than 256 neurons: Tissue 3: driv (300 neurons), Tissue 5: "
      "verb (400 neurons)" +
          end);
  EXPECT_EQ(WarnOfLargeInputLobes(&genome, {{{4, 0}, {255, 1}, {9, 0}}}), "");
}

TEST(InstinctTexts, NameNeuronsBeyondALobe) {
  TestGenome genome(3);
  genome.AddLobe("driv", 3, 5, 2);
  genome.AddLobe("verb", 5, 5, 2);
  // The lobe has 5 x 2 = 10 neurons, so 12 is past its end. For the verb lobe the number is read
  // as an action, and without a lobe there is no end to compare with.
  EXPECT_EQ(DescribeUnlistedInstinctNeuron(&genome, 3, 12), "Neuron 12 (past the lobe's end)");
  EXPECT_EQ(DescribeUnlistedInstinctNeuron(&genome, 5, 20), "Unknown action (20)");
  EXPECT_EQ(DescribeUnlistedInstinctNeuron(&genome, 9, 12), "Neuron 12");
  EXPECT_EQ(WrapInstinctNeuron(&genome, 3, 12), 12);
}

}  // namespace
