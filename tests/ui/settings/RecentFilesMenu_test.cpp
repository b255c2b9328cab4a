/*
 * Checks the menu that RebuildRecentFilesMenu() fills from the recent files in the preferences:
 * which entries appear and how their labels are escaped and numbered.
 */
#include "ui/settings/RecentFilesMenu.h"

#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/settings/Commands.h"
#include "ui/widgets/ToWx.h"

TEST(RecentFilesMenu, ShowsTheFilesThatExist) {
  const TempFolder folder;
  TestPreferences preferences;
  wxMenu menu;
  RebuildRecentFilesMenu(&menu);
  ASSERT_EQ(menu.GetMenuItemCount(), 1U);
  EXPECT_EQ(menu.FindItemByPosition(0)->GetItemLabel(), L"(No recent files)");
  EXPECT_FALSE(menu.FindItemByPosition(0)->IsEnabled());

  for (const char* name : {"a&b.gen", "tab\there.gen"}) WriteBytes(folder / name, {});
  preferences.recentFiles = {ToWx(folder / "a&b.gen"), L"/missing.gen", ToWx(folder / "tab\there.gen")};
  RebuildRecentFilesMenu(&menu);
  ASSERT_EQ(menu.GetMenuItemCount(), 4U);
  // The ampersand is doubled and the tab becomes a space, or wxWidgets would read a mnemonic and
  // an accelerator. Numbers and ids follow the place in the list, so the missing second file
  // leaves a gap.
  EXPECT_EQ(menu.FindItem(CommandId::RecentFile)->GetItemLabel(), L"&1 a&&b.gen");
  EXPECT_EQ(menu.FindItem(CommandId::RecentFile + 2)->GetItemLabel(), L"&3 tab here.gen");
  EXPECT_EQ(menu.FindItemByPosition(3)->GetId(), CommandId::ClearRecentFiles);

  preferences.recentFiles = {L"/missing.gen"};
  RebuildRecentFilesMenu(&menu);
  // The list is not empty, but none of its files exists: no placeholder then.
  EXPECT_EQ(menu.GetMenuItemCount(), 0U);
}
