/*
 * Checks which lobes are offered for naming neurons and how their use is described. ListNamedLobes
 * joins the lobes of a genome with those that have names in NeuronNameRegistry. Creatures 3 lobes
 * go by a text ID, those of the older games by their number. FindLobeTissues and DescribeLobeUse
 * then tell where one lobe is used.
 */
#include "model/queries/NamedLobes.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/vocabulary/NeuronNames.h"
#include "support/GameFiles.h"

namespace {

using testing::ElementsAre;

// The registry is one shared instance, so names left by one test would appear in the lists of the
// next. It is emptied before and after each test.
struct NamedLobes : GameFiles {
  NamedLobes() { Forget(); }
  ~NamedLobes() override { Forget(); }

  static void Forget() {
    NeuronNameRegistry& names = NeuronNameRegistry::Instance();
    for (const int game : {1, 2, 3})
      for (const std::string& lobe : names.GetNamedLobes(game)) names.RemoveLobe(game, lobe);
  }
  static std::vector<std::string> ListTexts(const Genome* genome, std::string_view another = {}) {
    std::vector<std::string> texts;
    for (const NamedLobe& lobe : ListNamedLobes(genome, another)) texts.push_back(lobe.text);
    return texts;
  }
};

TEST_F(NamedLobes, AreThoseOfTheGenomeAndThoseWithNames) {
  NeuronNameRegistry::Instance().SetLobeNeuronNames(3, "verb", {{0, "Look"}});
  NeuronNameRegistry::Instance().SetLobeNeuronNames(3, "ab", {{0, "x"}});
  TestGenome genome(3);
  // The padding of "ab  " is cut, so it merges with the named "ab", and the second "noun" merges
  // with the first. The blank ID and the one with brackets are left out.
  for (const char* id : {"noun", "driv", "ab  ", "noun", "    ", "a[b]"}) genome.AddLobe(id, 4);
  EXPECT_THAT(ListTexts(&genome), ElementsAre("ab", "driv", "noun", "verb"));
  // The extra lobe keeps its leading blank. Without a genome, the names of Creatures 3 are used.
  EXPECT_THAT(ListTexts(nullptr, " new"), ElementsAre(" new", "ab", "verb"));

  TestGenome numbered(2);
  for (int lobe = 0; lobe < 11; ++lobe) numbered.AddLobe("", 0);
  // Here a key must be a number that fits: "verb" and the eleven digits are dropped, which leaves
  // 11 lobes and the named 12.
  for (const char* key : {"12", "verb", "99999999999"})
    NeuronNameRegistry::Instance().SetLobeNeuronNames(2, key, {{0, "x"}});
  const std::vector<std::string> texts = ListTexts(&numbered);
  ASSERT_EQ(texts.size(), 12u);
  EXPECT_EQ(texts[1], "1 - Drive i/ps");
  EXPECT_EQ(texts[2], "2 - Stim source i/ps");
  // The order is by number. As texts, "10" would stand before "2".
  EXPECT_EQ(texts[10], "10 - Lobe 10");
  EXPECT_EQ(texts[11], "12 - Lobe 12");
}

TEST_F(NamedLobes, AreDescribedByTheirTissues) {
  TestGenome genome(3);
  // The tissues come out sorted and without repeats, and 255 is left out because it means that
  // none is assigned: 9, 255, 4, 9 gives 4, 9.
  for (const int tissue : {9, 255, 4, 9}) genome.AddLobe("verb", tissue);
  genome.AddLobe("lone", 255);
  TestGenome numbered(1);
  numbered.AddLobe("", 0);
  struct Case {
    const Genome* genome;
    const char* lobe;
    std::vector<int> tissues;
    const char* text;
  };
  // A lobe that has nothing but tissue 255 is told apart from one that is absent, although both
  // have an empty list of tissues. A numbered lobe's tissue is its own number.
  const Case cases[] = {
      {&genome, "verb", {4, 9}, "Lobe 'verb' uses tissue: 4, 9 in current genome"},
      {&genome, "lone", {}, "Lobe 'lone' exists in genome but has no tissue assignment (tissue 255)"},
      {&genome, "noun", {}, "Lobe 'noun' is not used in the current genome"},
      {&numbered, "0", {0}, "Lobe '0' uses tissue: 0 in current genome"},
      {&numbered, "1", {}, "Lobe 1 (Drive i/ps) is not used in the current genome"},
      {nullptr, "verb", {}, ""},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(DescribeLobeUse(c.genome, c.lobe), c.text);
    EXPECT_EQ(FindLobeTissues(c.genome, c.lobe), c.tissues) << c.text;
  }
}

}  // namespace
