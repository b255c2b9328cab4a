/*
 * Checks how game files and genetics folders are found on disk, by Steam's library list or by what
 * a connected bridge reports. Home points the HOME variable at an empty temporary folder, so a
 * test sees only what it creates there. HOME and the connected bridge belong to the whole process,
 * so both are put back at the end.
 */
#include "game/install/InstalledGames.h"

#include "game/engine/BridgeProtocol.h"
#include "game/install/GameFiles.h"
#include "support/files.h"

namespace fs = std::filesystem;

namespace {

class Home : public TempFolder {
 public:
  // The old value is copied into m_before before setenv replaces it.
  Home() : m_before(std::getenv("HOME") ? std::getenv("HOME") : "") { setenv("HOME", GetPath().c_str(), 1); }
  ~Home() { setenv("HOME", m_before.c_str(), 1); }
  std::string GetPath() const { return fs::canonical(*this / ".").string(); }

 private:
  std::string m_before;
};

}  // namespace

TEST(GameFiles, AreFoundWhateverTheirCase) {
  const TempFolder folder;
  WriteBytes(folder / "1ABC.GEN", ToBytes("x"));
  // The result carries the spelling on disk, not the one asked for.
  EXPECT_EQ(FindFileIgnoringCase(folder / "1abc.gen"), folder / "1ABC.GEN");
  EXPECT_EQ(FindFileIgnoringCase(folder / "2abc.gen"), "");
  // A closing backslash already counts as a separator, so no slash is added.
  EXPECT_EQ(JoinGamePath("/games/Images\\", "a"), "/games/Images\\a");
}

TEST(InstalledGames, FindsSteamLibraries) {
  const Home home;
  const std::string root = home.GetPath() + "/.local/share/Steam";
  fs::create_directories(root + "/steamapps");
  EXPECT_EQ(FindDefaultGeneticsFolder(GameType::C3), home.GetPath());
  EXPECT_EQ(FindDefaultGeneticsFolder(GameType::C1), "");

  // The list breaks off without its closing braces, its path holds a space, and the "label" of "/"
  // must not be taken for a library.
  const std::string library = home.GetPath() + "/big disk";
  WriteBytes(
      root + "/steamapps/libraryfolders.vdf",
      ToBytes("\"libraryfolders\"\n{\n \"0\"\n {\n  \"path\"  \"" + library + "\"\n  \"label\" \"/\"\n"));
  const std::string genetics =
      library + "/steamapps/common/Creatures Docking Station/Docking Station/Genetics";
  fs::create_directories(genetics);
  EXPECT_EQ(FindDefaultGeneticsFolder(GameType::C3), genetics);
  EXPECT_EQ(GetGeneticsFolder({}, GameType::None), genetics);
  EXPECT_EQ(GetGeneticsFolder({"", "", "/mine"}, GameType::C3), "/mine");
}

TEST(InstalledGames, LookIntoAllFoldersThatABridgeNames) {
  const Home home;
  BridgeInfo bridge;
  bridge.game = GameType::C2;
  bridge.unixValues = {{"user.Genetics Directory", home / "user"},
                       {"install.Genetics Directory", home / "install"},
                       {"Executable", home / "game/Creatures2.exe"}};
  SetConnectedBridge(GameType::C2, &bridge);
  // The folders are filled from the lowest rank to the highest and earlier copies stay, so each
  // round shows that the new folder goes first. The middle one is found through the folder of the
  // Executable.
  for (const char* folder : {"install", "game/Genetics", "user"}) {
    fs::create_directories(home / folder);
    WriteBytes(home / folder + "/1ABC.GEN", ToBytes("x"));
    // Comparing as fs::path makes doubled slashes irrelevant.
    EXPECT_EQ(fs::path(FindLiveGenome(GameType::C2, "1abc", "")), fs::path(home / folder + "/1ABC.GEN"));
  }
  // The file would exist at install/../user, so only the refusal of path parts in a moniker
  // explains the empty answer.
  EXPECT_EQ(FindLiveGenome(GameType::C2, "/../user/1abc", ""), "");
  EXPECT_EQ(FindDefaultGeneticsFolder(GameType::C2), home / "user/");
  // The registered pointer refers to a local variable and has to be withdrawn before that goes out
  // of scope.
  SetConnectedBridge(GameType::C2, nullptr);
  EXPECT_EQ(FindLiveGenome(GameType::C2, "1abc", ""), "");
}
