/*
 * Pins the text of the scripts that bring creatures and eggs into the games, and checks how
 * scripts already in a world are read, changed and replaced. Long scripts are compared by size and
 * by the start of their SHA-256, short ones word for word. Replies plays the game: it hands out
 * prepared answers in turn and keeps what it was sent, so a test can tell what was asked and how
 * often.
 */
#include "game/caos/BirthScripts.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "game/caos/Replies.h"
#include "game/caos/WorldScripts.h"
#include "support/files.h"

TEST(BirthScripts, AreWhatTheGamesKnow) {
  const BirthOptions virgin{"ov_norn", "", 1, 2};
  BirthOptions variant3 = virgin;
  variant3.variant = 3;
  const struct {
    std::string script;
    std::size_t size;
    const char* hash;
  } cases[] = {
      {BuildCreatureScript(ScriptDialect::Nestery, virgin, "Bob"), 1277, "994153c8115fc5c4"},
      {BuildCreatureScript(ScriptDialect::Nestery, virgin), 1501, "1c83a674fbc72801"},
      {BuildCreatureScript(ScriptDialect::C3, virgin, "Bob"), 301, "ca25144d36a5b316"},
      {BuildEggScript(ScriptDialect::C3, variant3, {1, 2}), 263, "bbcfe7e7c3a3da03"},
      {BuildNesteryRemovalScript(true, 1), 2601, "5c0e779ee3e8bba0"},
  };
  for (const auto& expected : cases) {
    EXPECT_EQ(expected.script.size(), expected.size) << expected.script;
    EXPECT_EQ(HashStart(expected.script), expected.hash);
  }
}

// With a father, both monikers are first joined in var0 (obv0 in an egg) and "eve" goes in as EVE.
// Without one, the moniker goes straight into new: crea, and in the egg a 0 stands in the father's
// place.
TEST(BirthScripts, OfTheOlderGamesAreOneLine) {
  const BirthOptions cross{"5MQK", "eve", 2};
  EXPECT_EQ(BuildCreatureScript(ScriptDialect::C1, {"5MQK", "", 1}),
            "inst new: crea tokn 5MQK 1 drea 100 mcrt 2591 927 dde: live evnt targ slim setv norn targ endm");
  EXPECT_EQ(
      BuildCreatureScript(ScriptDialect::C2, cross),
      "inst new: gene tokn 5MQK tokn EVE var0 new: crea var0 2 drea 100 mcrt 4900 800 dde: live evnt targ "
      "slim setv grav 1 setv norn targ endm");
  EXPECT_EQ(BuildEggScript(ScriptDialect::C1, cross, {7}),
            "inst,sys: wtop,sys: cmra 2223 724,new: simp eggs 8 0 90 0,setv clas 33882624,setv attr 67,anim "
            "[0123],new: gene tokn 5MQK tokn EVE obv0,setv obv1 2,tick 2400,mvto 2600 870,endm");
  EXPECT_EQ(
      BuildEggScript(ScriptDialect::C2, {"5MQK", ""}, {2, 1}),
      "inst,sys: wtop,new: simp eggs 8 16 90 0,sys: camt,setv clas 33882880,setv attr 195,anim [0123],new: "
      "gene tokn 5MQK 0 obv0,setv obv1 0,tick 2400,mvto 4964 735,slim,setv grav 1,endm");
  // The scripts above carry monikers without quotes, where a blank or a comma would end the word
  // and turn the rest into further code.
  for (const char* moniker : {"", "ABCDE", "a b", "a,kil"}) EXPECT_FALSE(IsBareMoniker(moniker)) << moniker;
}

TEST(WorldScripts, LetEggsChooseTheirVariant) {
  // The reply comes in a frame that must be gone in the end: the scrp line in front, endm and a
  // null byte behind.
  Replies game{{"scrp 3 4 1 9\ninst doif ov01 eq 1 newc 4 targ 1 ov01 0 endi endm\n" + std::string(1, '\0')},
               {}};
  EXPECT_EQ(AddVariantChoice(ReadWorldScript(game.GetRunner(), {3, 4, 1, 9}).reply),
            "inst\ndoif ov01 eq 1\nnewc 4\ntarg 1 ov01 name \"ov_variant\" endi");
  // It is the last 0 after ov01 that gives way to the name. Letter case and blanks don't matter
  // outside quotes, but quoted text is no code, 00 is not the word 0, and a script already changed
  // yields nothing.
  const struct {
    const char* source;
    const char* changed;  // null when it is to stay
  } cases[] = {
      {"outs \"please wait here\" NEWC 4  ownr\n1 OV01 0 stop",
       "outs \"please wait here\"\nnewc 4 ownr 1 ov01 name \"ov_variant\" stop"},
      {"outs \"newc 4 targ 1 ov01 0\"", nullptr},
      {"newc 4 targ 1 ov01 00", nullptr},
      {"newc 4 targ 1 ov01 name \"ov_variant\"", nullptr},
  };
  for (const auto& expected : cases)
    EXPECT_EQ(AddVariantChoice(expected.source),
              expected.changed ? std::optional<std::string>(expected.changed) : std::nullopt);
}

TEST(WorldScripts, TellWhichGenusTheyCount) {
  // The genus is the second number after totl, so "totl 4 1 0" gives 1. The two long numbers
  // overflow 32 and 64 bits; like the variable va00 they must give no genus rather than a wrong
  // one.
  const struct {
    std::string source;
    std::optional<int> genus;
  } cases[] = {{"doif TOTL 4 1 0 ge 4 stop", 1},
               {"totl" + std::string(100'000, ' ') + "4 2\n0 ge 4", 2},
               {"totl 4 99999999999 0 ge 4", std::nullopt},
               {"totl 4 99999999999999999999999 0 ge 4", std::nullopt},
               {"totl 4 va00 0 ge 4", std::nullopt}};
  for (const auto& expected : cases) EXPECT_EQ(FindCountedGenus(expected.source), expected.genus);
}

TEST(WorldScripts, AreKeptBeforeTheyAreReplaced) {
  const TempFolder folder;
  Replies game{{""}, {}};
  EXPECT_TRUE(ReplaceWorldScript(game.GetRunner(), {3, 4, 1, 9}, "old", "new", folder / "kept").ok);
  ASSERT_EQ(game.scripts, std::vector<std::string>{"scrp 3 4 1 9\nnew\nendm"});
  const auto kept = std::filesystem::directory_iterator(folder / "kept");
  EXPECT_EQ(ReadBytes(kept->path()), ToBytes("scrp 3 4 1 9\nold\nendm\n"));

  // Where nothing can be kept nothing changes, and the game's refusal is a failure.
  EXPECT_FALSE(ReplaceWorldScript(game.GetRunner(), {3, 4, 1, 9}, "old", "new", kept->path() / "x").ok);
  // A path below a regular file can't become a folder, so keeping fails before a second script is
  // sent.
  EXPECT_EQ(game.scripts.size(), 1U);
  // The next script is the second, so it takes the second reply. The runner itself reports success
  // here; the text alone makes it a refusal.
  game.replies = {"", "Syntax error\n"};
  EXPECT_EQ(ReplaceWorldScript(game.GetRunner(), {3, 4, 1, 9}, "old", "new", folder / "kept").error,
            "Syntax error");
}
