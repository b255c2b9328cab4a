/*
 * Checks where the program looks for its files and how it clears up older layouts. The fixture
 * gives each test a temporary home with a user's data folder and a shipped one. Tests put files
 * there, call the lookup, migration or cleanup, and check what is found or left. Throughout, the
 * user's own files go before shipped ones, and no edited file may get lost.
 */
#include "utils/DataDirectoryManager.h"

#include <gmock/gmock.h>

#include <cstdlib>

#include "support/files.h"

namespace fs = std::filesystem;

namespace {

void WriteText(const std::string& path, const std::string& text) {
  fs::create_directories(fs::path(path).parent_path());
  WriteBytes(path, ToBytes(text));
}

}  // namespace

class DataDirectoryManagerTest : public testing::Test {
 protected:
  DataDirectoryManagerTest() {
    // The environment belongs to the whole process, so variables set by an earlier test would
    // otherwise still count here.
    for (const char* name : {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_STATE_HOME"}) unsetenv(name);
    setenv("HOME", (m_folder / "home").c_str(), 1);
  }

  // The members are built in this order, each path from the ones above it, so the order must stay.
  const TempFolder m_folder;
  const std::string m_home = m_folder / "home/";
  const std::string m_own = m_home + ".local/share/orvane/data/";
  const std::string m_shipped = m_home + "shared/data/";
  DataDirectoryManager m_manager{m_home + ".local/share/orvane", "", m_home + "shared"};
};

TEST_F(DataDirectoryManagerTest, FollowsTheXdgRules) {
  EXPECT_EQ(DataDirectoryManager::GetPreferencesPath(), m_home + ".config/orvane/preferences.ini");
  // The XDG rules allow absolute paths only, so a relative one is ignored in favour of the
  // default.
  setenv("XDG_CONFIG_HOME", "relative", 1);
  EXPECT_EQ(DataDirectoryManager::GetConfigDir(), m_home + ".config/orvane");
  // The slash at the end must not appear twice in the result.
  setenv("XDG_STATE_HOME", "/tmp/s/", 1);
  EXPECT_EQ(DataDirectoryManager::GetCrashReportDir(), "/tmp/s/orvane/Crash Reports");
}

TEST_F(DataDirectoryManagerTest, PrefersTheUsersFileAndIgnoresCase) {
  // With no such file anywhere, the answer is the path where the user's own would be.
  EXPECT_EQ(m_manager.FindGameDataFile(2, "chemicals.txt"), m_own + "C2/chemicals.txt");
  WriteText(m_shipped + "C2/chemicals.txt", "shipped");
  EXPECT_EQ(m_manager.FindGameDataFile(2, "chemicals.txt"), m_shipped + "C2/chemicals.txt");
  WriteText(m_own + "C2/Chemicals.TXT", "own");
  // The path comes back with the spelling on the disk, not the one asked for.
  EXPECT_EQ(m_manager.FindGameDataFile(2, "chemicals.txt"), m_own + "C2/Chemicals.TXT");
  EXPECT_EQ(m_manager.FindDataFile("C2/chemicals.txt"), m_shipped + "C2/chemicals.txt");
  // An unknown game number falls back to the folder of C3.
  EXPECT_EQ(m_manager.FindGameDataFile(7, "x"), m_own + "C3/x");
}

TEST_F(DataDirectoryManagerTest, MovesOldFilesWithoutReplacingNewOnes) {
  const std::string legacy = m_home + ".Orvane/";
  WriteText(legacy + "preferences.ini", "old");
  WriteText(legacy + "Recovery/1.gen", "edit");
  WriteText(legacy + "Library/snippet", "gene");
  // Only this file exists in both places. It must keep its new content, and the old one stays in
  // the legacy folder.
  WriteText(m_home + ".config/orvane/preferences.ini", "new");

  DataDirectoryManager::MigrateLegacyDirectory();

  EXPECT_EQ(ReadBytes(m_home + ".config/orvane/preferences.ini"), ToBytes("new"));
  EXPECT_EQ(ReadBytes(legacy + "preferences.ini"), ToBytes("old"));
  EXPECT_EQ(ReadBytes(m_home + ".local/state/orvane/Recovery/1.gen"), ToBytes("edit"));
  EXPECT_EQ(ReadBytes(m_home + ".local/share/orvane/Library/snippet"), ToBytes("gene"));
  EXPECT_EQ(fs::status(m_home + ".local/state/orvane").permissions(), fs::perms(0700));

  // Once the file in conflict is gone, a second run finds nothing that holds the legacy folder and
  // removes it.
  fs::remove(legacy + "preferences.ini");
  DataDirectoryManager::MigrateLegacyDirectory();
  EXPECT_FALSE(fs::exists(legacy));
}

TEST_F(DataDirectoryManagerTest, DeletesNothingWhereInstalledAndOwnFilesAreTheSame) {
  // m_own ends with a slash, so the first parent_path takes off just the slash and the second
  // takes off "data". The manager gets the same folder as the user's and the shipped one. Each
  // file then equals its shipped copy because it is that copy, and deleting it would lose the only
  // one.
  const std::string home = fs::path(m_own).parent_path().parent_path().string();
  DataDirectoryManager manager(home, "", home);
  WriteText(m_own + "C3/default_norn.gno", "captions");
  EXPECT_THAT(manager.CleanupShippedFiles(), testing::IsEmpty());
  EXPECT_EQ(ReadBytes(m_own + "C3/default_norn.gno"), ToBytes("captions"));
}

TEST_F(DataDirectoryManagerTest, KeepsOnlyUserFilesThatDifferFromTheShippedOnes) {
  WriteText(m_shipped + "C3/chemicals.txt", "shipped");
  WriteText(m_shipped + "C3/PoseName.txt", "shipped");
  WriteText(m_own + "chemicals.txt", "shipped");  // of a release that kept one set for all games
  WriteText(m_own + "PoseName.txt", "edited");
  WriteText(m_own + "C2/.hidden", "");
  fs::create_directories(m_own + "C1/empty");
  const std::string outside = m_home + "outside/chemicals.txt";
  WriteText(outside, "shipped");
  // The link leads to a file that equals a shipped one. The cleanup must not follow it out of the
  // user's folder and delete the file there.
  fs::create_directory_symlink(m_home + "outside", m_own + "link");

  // The migration comes first: it sorts the files from the top folder into the game folders, where
  // the cleanup can compare them with their shipped counterparts.
  m_manager.MigrateLegacyDataFiles();
  EXPECT_THAT(m_manager.CleanupShippedFiles(), testing::IsEmpty());

  // The user's copy equalled the shipped file and is gone, so the lookup ends at the shipped one.
  // PoseName.txt differs and survives in C3.
  EXPECT_EQ(m_manager.FindGameDataFile(3, "chemicals.txt"), m_shipped + "C3/chemicals.txt");
  EXPECT_EQ(ReadBytes(m_own + "C3/PoseName.txt"), ToBytes("edited"));
  // Empty folders are removed, but a hidden file counts as content and keeps its folder.
  EXPECT_FALSE(fs::exists(m_own + "C1"));
  EXPECT_TRUE(fs::exists(m_own + "C2/.hidden"));
  EXPECT_TRUE(fs::exists(outside));
}
