/*
 * Checks how folders, game name and engine dialect are derived from a machine.cfg. The parser
 * tests feed text straight to ReadConfigStream, while the others let Installation write the text
 * into a temporary folder and then ask about the file or about paths beneath that folder. A Main
 * Directory of "./" stands for the folder that holds machine.cfg, so the expected paths can be
 * built from the fixture itself. An empty string is how the folder lookups say that there is no
 * answer.
 */
#include "game/install/GameFolders.h"

#include <gmock/gmock.h>

#include "game/install/GameIdentity.h"
#include "support/files.h"

namespace fs = std::filesystem;
using testing::ElementsAre;

namespace {

// An installation with this machine.cfg.
class Installation : public TempFolder {
 public:
  // The base class and config are set up before this body runs, so the folder exists and the path
  // is known when the file is written.
  explicit Installation(std::string_view machineConfig) { WriteBytes(config, ToBytes(machineConfig)); }
  void MakeFolder(const std::string& name) const { fs::create_directories(*this / name); }

  const std::string config = *this / "machine.cfg";
};

}  // namespace

TEST(ConfigFile, ReadsItsOwnSyntax) {
  const struct {
    const char* text;
    const char* value;  // of "Main Directory", null when the file is malformed
  } cases[] = {
      {R"("Main Directory" "C:\\Games\\DS\\")", R"(C:\Games\DS\)"},
      {R"("Main Directory" "C:\Programs")", nullptr},
      {R"("Main Directory""./" # where it lies)", "./"},
      {R"("Main Directory" # nowhere)", nullptr},
      {R"("Main Directory" "a" b)", nullptr},
      {R"("Main Directory" "say \"hi\)", R"(say "hi)"},
      {"\"Main Directory\" one\r\n\"Main Directory\" two\r\n", "two"},
      {"\"Main Directory\" \"open end\r\n", "open end"},
      {"\"Main Directory\" \"\xE9\"", "\xE9"},
      {"\n# nothing\n\"\" empty\n\"main directory\" small", ""},
  };
  for (const auto& row : cases) {
    ConfigMap config;
    EXPECT_EQ(ReadConfigStream(row.text, config), row.value != nullptr) << row.text;
    if (row.value) {
      EXPECT_EQ(GetConfigValue(config, "Main Directory"), row.value) << row.text;
    }
  }
}

TEST(ConfigFile, SurvivesDamage) {
  // The result is ignored on purpose: damaged text may parse or not, as long as the parser comes
  // back.
  FeedDamaged(ReadBytes(SamplePath("machine.cfg")), [](const std::vector<std::uint8_t>& bytes) {
    ConfigMap config;
    ReadConfigStream({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, config);
  });
}

TEST(GameFolders, FollowMachineConfig) {
  const Installation game(
      "\"Main Directory\"\"./\" # here\r\n\"Genetics Directory\" Store\r\n"
      "\"Auxiliary 1 Genetics Directory\" \"./c3/Genetics\"\r\n\"Game Name\" \"Creatures 3\"\r\n"
      "\"Sounds Directory\" \"\"\r\n");
  // The unquoted Store is taken relative to the main directory and gets a closing slash. It does
  // not have to exist on disk.
  EXPECT_EQ(GetInstallDirectory("Genetics Directory", game.config), game / "Store/");
  EXPECT_EQ(GetWorldDirectory("Genetics Directory", "Garden", game.config), game / "My Worlds/Garden/Store/");
  // An empty value falls back to the default name here, while the key that the file lacks, asked
  // for next, gives the main directory itself.
  EXPECT_EQ(GetEffectiveDirectory("Sounds Directory", game.config), game / "Sounds/");
  EXPECT_EQ(GetInstallDirectory("Users Directory", game.config), game / "");
  // An auxiliary folder counts only once it exists, so the same question has two answers around
  // MakeFolder.
  EXPECT_EQ(GetInstallDirectory("Auxiliary 1 Genetics Directory", game.config), "");
  game.MakeFolder("c3/Genetics");
  EXPECT_EQ(GetInstallDirectory("Auxiliary 1 Genetics Directory", game.config), game / "c3/Genetics/");
  // The order matters: the main folder first, then the world's, then the auxiliary ones.
  EXPECT_THAT(GetCandidateDirectories("Genetics Directory", "Garden", game.config),
              ElementsAre(game / "Store/", game / "My Worlds/Garden/Store/", game / "c3/Genetics/"));
}

TEST(GameFolders, KeepWorldNamesInTheirFolder) {
  const Installation game("\"Main Directory\" \"./\"\n");
  // A world name becomes part of a path, so names that climb out, are empty or hold a backslash
  // give no folder at all.
  for (const char* name : {"../../etc", "..", "", "a\\b"})
    EXPECT_EQ(GetWorldDirectory("Genetics Directory", name, game.config), "") << name;
}

TEST(GameFolders, AreUnknownWithoutAMainDirectory) {
  const Installation game("\"Game Name\" \"Creatures 3\"\n\"Main Directory\" \"\"\n");
  EXPECT_EQ(GetInstallDirectory("Genetics Directory", game.config), "");
  EXPECT_EQ(GetInstallDirectory("Genetics Directory", game / "no.cfg"), "");
}

TEST(GameIdentity, NamesTheGame) {
  // A Game Name wins over the folder names, so the first row ignores "Creatures 3" in its path.
  // Without one, the paths in the file are searched for a known game. A file without any hint, or
  // one that is malformed because of \q, leaves the engine's general name.
  const struct {
    const char* config;
    const char* name;
  } cases[] = {
      {"\"Game Name\" \"My Game\"\n\"Main Directory\" \"/opt/Creatures 3/\"\n", "My Game"},
      {"\"Main Directory\" \"/opt/Creatures 3/Docking Station/\"\n", "Docking Station"},
      {"\"Main Directory\" ./\n\"Game Directory\" \"/opt/Creatures Adventures/\"\n", "Creatures Village"},
      {"\"Main Directory\" ./\n", "Creatures Evolution Engine"},
      {"\"Game Name\" \"\\q\"\n", "Creatures Evolution Engine"},
  };
  // The temporary Installation lives until the comparison is done, so its file is still there
  // while GetGameName reads it.
  for (const auto& row : cases)
    EXPECT_EQ(GetGameName(Installation(row.config).config), row.name) << row.config;
}

TEST(GameIdentity, JudgesAGenomeByItsInstallation) {
  // Creatures Playground alone does not settle the game: the bootstrap folder decides between the
  // third and the fourth row.
  const struct {
    const char* config;
    const char* bootstrap;
    TargetGame game;
  } cases[] = {
      {"Dialect 3", "", TargetGame::CreaturesAdventures},
      {"Dialect 2", "", TargetGame::C3DockingStation},
      {"\"Game Name\" \"Creatures Playground\"", "001 Main", TargetGame::CreaturesAdventures},
      {"\"Game Name\" \"Creatures Playground\"", "002 Playground", TargetGame::CreaturesVillage},
      {"\"Game Name\" \"Creatures Village\"", "", TargetGame::CreaturesVillage},
      {"\"Game Name\" \"Docking Station\"", "001 World", TargetGame::C3DockingStation},
  };
  for (const auto& row : cases) {
    const Installation game(std::string("\"Main Directory\" \"./\"\n") + row.config + "\n");
    game.MakeFolder("Genetics");
    game.MakeFolder("My Worlds/Garden/Genetics");
    game.MakeFolder("Elsewhere");
    if (*row.bootstrap) game.MakeFolder(std::string("Bootstrap/") + row.bootstrap);
    // No a.gen is ever written, so the answer comes from where the path lies and from the
    // installation around it.
    EXPECT_EQ(DetectEngineDialect(game / "Genetics/a.gen", false), row.game) << row.config;
    EXPECT_EQ(DetectEngineDialect(game / "My Worlds/Garden/Genetics/a.gen", false), row.game) << row.config;
    // This folder lies beside machine.cfg but is no genetics folder, so the configuration is not
    // consulted and the default holds for each row.
    EXPECT_EQ(DetectEngineDialect(game / "Elsewhere/a.gen", false), TargetGame::C3DockingStation);
  }
}
