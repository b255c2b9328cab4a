/*
 * Checks that embedded icons load in the requested size and that colours are adapted to the chosen
 * theme.
 */
#include "ui/widgets/Icons.h"

#include "support/gui_test.h"
#include "ui/widgets/ThemeColours.h"

TEST(Icons, EveryNameGivesABitmapOfItsSize) {
  for (const wchar_t* name : {L"Organ.svg", L"Emitter.svg", L"Receptor.svg", L"Reaction.svg", L"Other.svg"})
    for (const int size : {16, 32})
      EXPECT_EQ(LoadIconBitmap(name, size).GetLogicalSize(), wxSize(size, size)) << size;
  EXPECT_EQ(LoadIconBitmap(L"Other.svg", 16).ConvertToImage().GetRed(0, 0), 220);
  EXPECT_TRUE(LoadEmbeddedImage("organ_icon").HasAlpha());
  // An unknown name gives an invalid image instead of failing.
  EXPECT_FALSE(LoadEmbeddedImage("nothing").IsOk());
  EXPECT_EQ(LoadApplicationIcons().GetIconCount(), 5U);
}

TEST(ThemeColours, FollowTheProgramsTheme) {
  // Asserted, since the colours below mean nothing if the theme was not set.
  ASSERT_TRUE(SetApplicationTheme(1));
  EXPECT_EQ(AdjustColourForTheme(*wxWHITE), *wxWHITE);
  EXPECT_EQ(GetThemeLinkColour(), wxColour(0, 0, 255));
  ASSERT_TRUE(SetApplicationTheme(2));
  // In theme 2 white turns dark grey and red gets darker, while black stays as it is.
  EXPECT_EQ(AdjustColourForTheme(*wxWHITE), wxColour(89, 89, 89));
  EXPECT_EQ(AdjustColourForTheme(wxColour(255, 0, 0)), wxColour(198, 0, 0));
  EXPECT_EQ(AdjustColourForTheme(*wxBLACK), *wxBLACK);
  EXPECT_EQ(GetThemeLinkColour(), wxColour(70, 130, 255));
  // The theme belongs to the whole application, so it is put back for later tests.
  ASSERT_TRUE(SetApplicationTheme(0));
  EXPECT_EQ(AdjustColourForTheme(*wxWHITE), *wxWHITE);
}
