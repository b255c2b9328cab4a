/*
 * Checks the texts and rules for pose strings, in which each character is one setting of the body.
 * What a character means, which ones are valid and how long the string is depend on the game.
 */
#include "model/vocabulary/PoseTexts.h"

#include <gtest/gtest.h>

namespace {

TEST(PoseTexts, SayWhatACharacterDoesInTheGame) {
  const struct {
    int setting, game;
    bool isGrendel;
    std::size_t entry;
    // The entry is a position in the list, not the digit. For setting 14, entry 0 is X, so digit 0
    // comes at entry 1; setting 0 has an order of its own, with 3 at entry 3.
    const char* text;
  } cases[] = {{0, 3, false, 3, "3 - Facing left (West)"},
               {0, 1, false, 5, "? - Towards IT"},
               {1, 2, false, 1, "? - Toward IT"},
               {2, 1, false, 1, "0 - Leaning far forward"},
               {2, 1, true, 1, "0 - Most upright"},
               {2, 2, true, 1, "0 - Leaning far forward"},
               {3, 3, false, 2, "1 - Down"},
               {8, 3, false, 3, "2 - Flat"},
               {10, 3, false, 2, "1 - Angled forward"},
               {12, 3, false, 4, "3 - Raised"},
               {13, 1, false, 1, "0 - No stock tail"},
               {13, 2, false, 1, "0 - Raised most"},
               {14, 3, false, 1, "0 - Raised least"},
               {14, 3, false, 0, "X - Don't change"}};
  for (const auto& test : cases)
    EXPECT_EQ(BuildPoseSettingChoices(test.setting, test.game, test.isGrendel)[test.entry], test.text);
  EXPECT_EQ(GetPoseSetting(12).name, "Right Radius");
}

TEST(PoseTexts, FindWhatMakesNoSense) {
  const struct {
    const char *pose, *before;
    int game, wrong;
  } cases[] = {{"3?15", "XXXX", 3, 3},
               {"3?15", "XXX5", 3, -1},
               {"3?1", "", 3, -1},
               {"4", "X", 2, 0},
               {"09999", "", 2, -1},
               {"0!", "", 1, 1},
               {"XXXXXXXXXXXXXXXA", "", 3, -1}};
  for (const auto& test : cases)
    EXPECT_EQ(FindWrongPoseSetting(test.pose, test.before, test.game), test.wrong) << test.pose;
}

TEST(PoseTexts, MakeAPoseOfAnyText) {
  const struct {
    const char* text;
    int game;
    const char* pose;
  } cases[] = {{"3?1", 3, "3?1XXXXXXXXXXXXX"},
               {"0?1X9XXXXXXXXXXA", 3, "0?1XXXXXXXXXXXXA"},
               {"0?1X9XXXXXXXXXXA", 2, "0?1X9XXXXXXXXXX"},
               {"\x86", 1, "0XXXXXXXXXXXXXX"}};
  for (const auto& test : cases) EXPECT_EQ(NormalizePose(test.text, test.game), test.pose);
}

}  // namespace
