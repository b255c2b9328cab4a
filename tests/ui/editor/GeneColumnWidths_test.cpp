/*
 * Checks how ten column widths are worked out, first from the widths of the texts and then from
 * widths already present.
 */
#include "ui/editor/GeneColumnWidths.h"

#include <gmock/gmock.h>

#include "model/core/Genome.h"

namespace {

using testing::ElementsAre;

constexpr GeneColumnWidths kShortTexts{20, 20, 20, 20, 20, 20, 20, 20, 500, 150};

TEST(GeneColumnWidths, ShareTheWidthOfTheList) {
  // The columns fill the list exactly: the first eight take 440, and 440 + 400 + 360 = 1200.
  EXPECT_THAT(AutoSizeColumns(1200, kShortTexts, nullptr),
              ElementsAre(55, 55, 55, 60, 80, 40, 55, 40, 400, 360));
  EXPECT_THAT(AutoSizeColumns(1000, kShortTexts, nullptr),
              ElementsAre(55, 55, 55, 60, 80, 40, 55, 40, 330, 230));
  // These add up to 750, so a narrow list does not squeeze its columns until they fit.
  EXPECT_THAT(AutoSizeColumns(500, kShortTexts, nullptr),
              ElementsAre(40, 45, 40, 50, 70, 30, 45, 30, 250, 150));

  Genome genome;
  for (const auto& [game, variant, degree] :
       {std::tuple(1, 0, 0), std::tuple(2, 0, 40), std::tuple(3, 60, 40)}) {
    genome.SetGameVersion(GameVersionRegistry::Find(game));
    const GeneColumnWidths widths = AutoSizeColumns(1200, kShortTexts, &genome);
    EXPECT_EQ(widths[3], variant) << game;
    EXPECT_EQ(widths[7], degree) << game;
  }
}

TEST(GeneColumnWidths, GrowWithTheTextsAndKeepWhatTheUserChose) {
  const GeneColumnWidths present{10, 100, 20, 0, 20, 20, 20, 0, 300, 10};
  // 10 grows to its text's 20, 100 and 300 stay, 0 stays hidden, and the last column takes the
  // remaining 500.
  EXPECT_THAT(FitColumnsToContent(1000, kShortTexts, present),
              ElementsAre(20, 100, 20, 0, 20, 20, 20, 0, 300, 500));
  EXPECT_THAT(FitColumnsToContent(500, kShortTexts, present),
              ElementsAre(20, 100, 20, 0, 20, 20, 20, 0, 300, 150));
}

}  // namespace
