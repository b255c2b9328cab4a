/*
 * Checks the texts shown for numbers from genomes: life stages, stimuli, flags, loci, tissues, and
 * the rates of reactions, half-lives and emitters. Most are plain calls that take a game number
 * and return a string, driven by tables of cases. Two tests touch shared state, ModelSettings and
 * the NeuronNameRegistry instance, and put it back themselves so that the others aren't affected.
 */
#include <gtest/gtest.h>

#include "model/core/ModelSettings.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/LocusNames.h"
#include "model/vocabulary/NeuronNames.h"
#include "model/vocabulary/RateTexts.h"
#include "model/vocabulary/StimulusNames.h"

namespace {

TEST(Labels, LifeStagesWrapInCreatures3Only) {
  EXPECT_EQ(GetLifeStageName(1, 2), "Youth");
  EXPECT_EQ(GetLifeStageName(3, 2), "Adolescent");
  // In game 3 the stage is the remainder after dividing by 7: 8 gives 1, Child, and 255 gives 3,
  // Youth. The value 7 is the exception and reads as Never. The raw number follows in brackets
  // where it was out of the usual range.
  EXPECT_EQ(GetLifeStageName(3, 7), "Never (7)");
  EXPECT_EQ(GetLifeStageName(3, 8), "Child (8)");
  EXPECT_EQ(GetLifeStageName(3, 255), "Youth (255)");
  EXPECT_EQ(GetLifeStageName(2, 8), "Never (8)");
}

TEST(Labels, StimuliGoByGame) {
  EXPECT_EQ(NameAt(GetStimulusNames(1), 24), "<spare action 3>");
  // Stimulus 40 lies beyond the list of game 1 but has a name in game 2. NameAt gives an empty
  // text, or its third argument, for an index without a name.
  EXPECT_EQ(NameAt(GetStimulusNames(1), 40), "");
  EXPECT_EQ(NameAt(GetStimulusNames(2), 40), "Pointer spoken 'Yes'");
  EXPECT_EQ(NameAt(GetStimulusNames(0), 74), "Reached smell 19");
  EXPECT_EQ(NameAt(GetStimulusNames(3), 99, "none"), "none");
}

TEST(Labels, FlagsAndNumbers) {
  constexpr auto names = MakeNames("A", "B", "C");
  // Each bit selects the name at its position: 5 is bits 0 and 2, so A and C. In 13, bit 3 has no
  // name and is reported as unknown.
  const std::pair<std::uint8_t, std::string> cases[] = {
      {5, "A, C (0x05)"}, {0, "None (0x00)"}, {13, "A, C, Unknown bits 0x08 (0x0D)"}};
  for (const auto& [flags, text] : cases) EXPECT_EQ(FormatFlagSet(names, flags), text);
  EXPECT_EQ(FormatFlagSet({}, std::uint8_t{3}), "Unknown bits 0x03 (0x03)");
  // The type of the argument matters as well as its value: a plain int is refused as flags, and a
  // 16-bit number as a neuron. Hence the explicit std::uint8_t elsewhere.
  EXPECT_EQ(FormatFlagSet(names, 5), "Invalid Flags");
  EXPECT_EQ(FormatNeuronValue(std::uint8_t{5}), "Neuron 5");
  EXPECT_EQ(FormatNeuronValue(std::uint16_t{5}), "Invalid Neuron");
  EXPECT_EQ(FormatFixed3(124 / 255.0f), "0.486");

  ModelSettings::Get().bytesInsteadOfFloats = true;
  // As a byte, 0.5 shows as 128. Values outside the range are clamped to 0 or 255, and NaN becomes
  // 0.
  const std::pair<float, std::string> bytes[] = {
      {0.5f, "128"}, {1e30f, "255"}, {-0.1f, "0"}, {std::numeric_limits<float>::quiet_NaN(), "0"}};
  for (const auto& [number, text] : bytes) EXPECT_EQ(FormatFraction(number), text);
  ModelSettings::Get() = {};
  EXPECT_EQ(FormatFraction(0.5f), "0.500");
}

TEST(Labels, NamesSortWithoutRegardToCase) {
  EXPECT_TRUE(LessIgnoringCase("apple", "Banana"));
  // Names that differ only in case count as equal, so neither comes first. Sorting needs this to
  // hold in both directions.
  EXPECT_FALSE(LessIgnoringCase("Zoo", "zoo") || LessIgnoringCase("zoo", "Zoo"));
  EXPECT_TRUE(LessIgnoringCase("abc", "abcd"));
  EXPECT_TRUE(LessIgnoringCase("z", "\u00E9"));
}

TEST(LocusNames, ListsHaveTheLengthAndNamesOfTheGame) {
  struct Case {
    LocusPlace place;
    int count;
    int locus;
    std::string name;
  };
  // Fixed loci come first and the cells follow. In game 2 a receptor's cells start at locus 19, so
  // locus 255 is cell 236; an emitter has three fixed loci, which makes it cell 252. In game 1
  // they are 17 fixed loci and 16 cells, 33 together.
  const Case cases[] = {
      {{2, 0, 0, false}, 256, 13, "Chemical 0"},
      {{2, 0, 0, false}, 256, 19, "Cell(0) State"},
      {{2, 0, 0, false}, 256, 255, "Cell(236) State"},
      {{2, 0, 0, true}, 256, 255, "Cell(252) Output"},
      {{1, 0, 0, false}, 33, 32, "Cell(15) State"},
      {{1, 0, 0, true}, 19, 0, "Lobe Activity"},
      {{3, 0, 9, true}, 256, 5, "Neuron(1) Var 1"},
      {{1, 1, 0, false}, 7, 6, "die of old age"},
      {{1, 1, 1, true}, 8, 7, "Floating recep-emit 7"},
      {{3, 1, 1, true}, 32, 31, "Floating recep-emit 31"},
      {{1, 1, 2, false}, 2, 1, "Receptive to sperm if >0"},
      {{2, 1, 2, false}, 4, 3, "Degree of mutation"},
      {{3, 1, 2, true}, 6, 5, "Degree of mutation"},
      {{1, 1, 4, true}, 6, 5, "Crowdedness"},
      {{2, 1, 4, true}, 14, 8, "Season"},
      {{3, 1, 4, true}, 38, 14, "Involuntary Action 0"},
      {{1, 1, 4, false}, 16, 15, "Special gait 7"},
      {{0, 1, 4, false}, 24, 8, "<normal walk gait (DO NOT USE)>"},
      {{2, 1, 5, true}, 17, 16, "STRESS"},
      {{1, 1, 6, true}, 0, 0, ""},
      {{3, 2, 0, true}, 3, 2, "Life force"},
      {{3, 3, 0, false}, 1, 0, "Reaction Rate"},
      {{3, 4, 0, false}, 0, 0, ""},
  };
  for (const Case& c : cases) {
    const std::vector<std::string> names = GetLocusNames(c.place);
    EXPECT_EQ(static_cast<int>(names.size()), c.count) << c.name;
    EXPECT_EQ(CountLoci(c.place), c.count);
    EXPECT_EQ(GetLocusName(c.place, c.locus), c.name);
    // The count is the first locus past the end, and it must give an empty name, even where the
    // list itself is empty.
    EXPECT_EQ(GetLocusName(c.place, c.count), "");
    // Places without loci return an empty list that must not be indexed.
    if (c.count > 0) {
      EXPECT_EQ(names[c.locus], c.name);
    }
  }
}

TEST(LocusNames, PerceptionShowsTheNeuronsOfOtherLobes) {
  NeuronNameRegistry& names = NeuronNameRegistry::Instance();
  names.SetLobeNeuronNames(1, "8", {{5, "a"}});
  names.SetLobeNeuronNames(1, "9", {{0, "b"}});
  // Lobe 0 shows the neurons of the lobes flagged true, one lobe after the other: lobe 8 fills its
  // places 0 to 5, lobe 9 goes on at 6. With 17 fixed loci, locus 22 is neuron 5 of lobe 8, named
  // "a", and locus 23 is neuron 0 of lobe 9, named "b". The count stays at 17 + 10 = 27, although
  // the two lobes have 14 neurons.
  std::vector<LobeNeurons> lobes(10, {16, false});
  lobes[0].count = 10;
  lobes[8] = {6, true};
  lobes[9] = {8, true};
  LocusPlace place{1, 0, 0, false, &lobes};
  EXPECT_EQ(CountLoci(place), 27);
  EXPECT_EQ(GetLocusName(place, 21), "Neuron 4 State");
  EXPECT_EQ(GetLocusName(place, 22), "a State");
  EXPECT_EQ(GetLocusName(place, 23), "b State");
  place.tissue = 8;
  place.isEmitter = true;
  EXPECT_EQ(GetLocusNames(place).back(), "a Output");
  // There is no lobe 12 among the ten, so only the three fixed emitter loci are left.
  place.tissue = 12;
  EXPECT_EQ(CountLoci(place), 3);
  // The registry is shared by the whole process, so the names set above have to go again.
  names.RemoveLobe(1, "8");
  names.RemoveLobe(1, "9");
}

TEST(LocusNames, TissuesReadAsTheGameUsesThem) {
  const std::vector<std::string> lobes = {"zero", "one", "two", "three"};
  // Game 2 wraps a lobe number around the number of lobes: 12 with 9 lobes is 3. With no lobes
  // there is nothing to divide by and the number stays, as it does in game 3.
  EXPECT_EQ(NormalizeTissue(0, 12, 2, 9), 3);
  EXPECT_EQ(NormalizeTissue(0, 12, 2, 0), 12);
  EXPECT_EQ(NormalizeTissue(0, 12, 3, 9), 12);
  EXPECT_EQ(NormalizeTissue(3, 12, 3, 9), 0);
  // The name belongs to the normalized tissue, the third argument; the raw number is added in
  // brackets when the two differ.
  EXPECT_EQ(GetTissueName(0, 12, 3, lobes), "three (12)");
  EXPECT_EQ(GetTissueName(0, 4, 4, lobes), "Tissue 4");
  EXPECT_EQ(GetTissueName(1, 5, 5, lobes), "Drive levels");
  EXPECT_EQ(GetTissueName(1, 6, 6, lobes), "Tissue 6");
  EXPECT_EQ(GetTissueName(2, 0, 0, lobes), "<no tissue>");
  EXPECT_EQ(GetTissueName(3, 7, 0, lobes), "<no tissue> (7)");
}

TEST(RateTexts, NumbersAndDurations) {
  EXPECT_EQ(FormatOneDecimal(5.0), "5");
  EXPECT_EQ(FormatOneDecimal(12.34), "12.3");
  EXPECT_EQ(FormatOneDecimal(0.04), "0");
  EXPECT_EQ(FormatThousands(999), "999");
  EXPECT_EQ(FormatThousands(1234567), "1,234,567");
  // The unit is chosen before rounding, so 59.99 still reads as 60 secs while 60 becomes 1 min.
  const std::pair<double, std::string> durations[] = {
      {60, "1 min"}, {59.99, "60 secs"}, {5400, "1.5 hrs"}, {1.8, "1.8 secs"}, {0.01, "0 secs"}};
  for (const auto& [seconds, text] : durations) EXPECT_EQ(FormatDuration(seconds), text);
  const std::pair<int, std::uint64_t> steps[] = {{7, 0},   {8, 4},    {32, 22},
                                                 {63, 99}, {64, 198}, {255, 255ull << 24}};
  for (const auto& [rate, count] : steps) EXPECT_EQ(CountDecaySteps(rate), count);
}

TEST(RateTexts, ExplainsReactionRates) {
  struct Case {
    int rate;
    int game;
    double clock;
    std::string text;
  };
  // Game 1 ignores the clock rate and takes about 0.45 seconds per update, so 4 updates are 1.8
  // secs. Games 2 and 3 take 0.2 seconds, and the clock rate stretches that: at 0.5, 4 organ runs
  // need 8 updates, or 1.6 secs. A clock of 0 or -1 has a text of its own there.
  const Case cases[] = {
      {64, 3, 1, "Half-life of about 1.9 mins (563 organ runs at Clockrate 1.000)"},
      {171, 3, 1, "Half-life of about 27 days (11,629,080 organ runs at Clockrate 1.000)"},
      {172, 3, 1, "Converts nothing at this rate (receptors can replace it)"},
      {0, 0, 1, "Converts half the available amount every organ run"},
      {0, 3, 0, "Clockrate 0: no regular organ runs"},
      {0, 2, -1, "Never runs: its organ isn't created"},
      {128, 2, 1, "Never reacts"},
      {3, 2, 1, "Converts the available amount every organ run"},
      {8, 2, 0.5, "Max to 0 in about 1.6 secs (4 organ runs at Clockrate 0.500)"},
      {8, 1, -1, "Max to 0 in about 1.8 secs (4 biochemistry updates)"},
      {7, 1, 1, "Converts the available amount every biochemistry update"},
      {255, 1, 1, "Max to 0 in about 61 years (4,278,190,080 biochemistry updates)"},
  };
  for (const Case& c : cases) EXPECT_EQ(DescribeReactionRate(c.rate, c.game, c.clock), c.text);
}

TEST(RateTexts, ExplainsHalfLives) {
  const struct {
    int rate, game;
    const char* text;
  } cases[] = {
      {0, 3, "Decays completely every biochemistry update"},
      {1, 3, "Half-life of about 0.2 secs (1.1 biochemistry updates)"},
      {16, 3, "Half-life of about 1 sec (4.9 biochemistry updates)"},
      {32, 3, "Half-life of about 4.7 secs (24 biochemistry updates)"},
      {100, 3, "Half-life of about 1.1 hrs (19,811 biochemistry updates)"},
      {128, 3, "Half-life of about 17 hrs (314,299 biochemistry updates)"},
      {171, 3, "Half-life of about 27 days (11,629,080 biochemistry updates)"},
      {172, 3, "Never decays"},
      {255, 3, "Never decays"},
      {7, 2, "Decays completely every biochemistry update"},
      {8, 2, "Max to 0 in about 0.8 secs (4 biochemistry updates)"},
      {8, 1, "Max to 0 in about 1.8 secs (4 biochemistry updates)"},
      {64, 2, "Max to 0 in about 40 secs (198 biochemistry updates)"},
      {64, 1, "Max to 0 in about 1.5 mins (198 biochemistry updates)"},
      {100, 2, "Max to 0 in about 11 mins (3,168 biochemistry updates)"},
      {128, 1, "Max to 0 in about 6.3 hrs (50,688 biochemistry updates)"},
      {255, 2, "Max to 0 in about 27 years (4,278,190,080 biochemistry updates)"},
  };
  for (const auto& test : cases) EXPECT_EQ(DescribeHalfLife(test.rate, test.game), test.text) << test.rate;
}

TEST(RateTexts, ExplainsTheClockOfANeuroEmitter) {
  // The interval is 255 divided by the rate, in updates of 0.2 seconds: rate 3 gives 85 updates,
  // or 17 secs. Rate 0 needs its own text because it can't be a divisor.
  const std::pair<int, const char*> cases[] = {
      {0, "Never reads its inputs"},
      {1, "Reads its inputs about every 51 secs\n(255 biochemistry updates)"},
      {3, "Reads its inputs about every 17 secs\n(85 biochemistry updates)"},
      {128, "Reads its inputs about every 0.4 secs\n(2 biochemistry updates)"},
      {255, "Reads its inputs every 0.2 secs\n(each biochemistry update)"},
  };
  for (const auto& [rate, text] : cases) EXPECT_EQ(DescribeNeuroEmitterClock(rate), text);
}

}  // namespace
