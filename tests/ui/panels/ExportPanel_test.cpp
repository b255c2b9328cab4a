#include "ui/panels/ExportPanel.h"

#include <filesystem>
#include <set>

#include "game/install/InstalledGames.h"
#include "game/install/RunningEngines.h"
#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/StandIns.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

namespace fs = std::filesystem;

namespace {

struct ExportPage : testing::Test {
  TestPreferences preferences;
  // Created in Open because the name of the game differs between tests. Members go in reverse
  // order, so the manager is destroyed before the game it talks to, and the game before its
  // folders.
  std::unique_ptr<StandInGames> games;
  std::unique_ptr<StandIn> game;
  std::unique_ptr<ConnectionManager> manager = std::make_unique<ConnectionManager>(
      [](std::function<void()> task) { wxTheApp->CallAfter(std::move(task)); });
  FakeHost host;
  ExportPanel* page = nullptr;
  GameType type = GameType::C3;

  // A running game and the page with a genome for it.
  void Open(int number, const char* gameName = "Docking Station") {
    type = static_cast<GameType>(number);
    games = std::make_unique<StandInGames>(gameName);
    game = number == 3 ? games->StartEngine() : games->StartBridge(number, 20101);
    OpenGenome(LoadSampleGenome("sample-c" + std::to_string(number) + ".gen"));
    manager->ConnectAsync(type);
    ASSERT_TRUE(WaitFor(
        [&] { return IsEnabled(L"Remove Selected Creature") && CountCreatures() == 4 && KnowsFolder(); }));
  }
  // What the program knows of running engines may be a second old, and from another test.
  bool KnowsFolder() const {
    return type != GameType::C3 || GetMachineConfigPath().starts_with(games->GetFolder(3));
  }
  void OpenGenome(std::unique_ptr<Genome> genome) {
    // The page has to let go of the old genome before the assignment below destroys it.
    if (page) page->SetGenome(nullptr);
    host.genome = std::move(genome);
    // The blank and the exclamation mark can't go into the game's file name unchanged; a test
    // below looks for "ov_My_Norn_.gen".
    host.source.path = "/genomes/My Norn!.gen";
    if (!page) page = new ExportPanel(&host);
    host.Show();
    page->SetGenome(host.genome.get());
  }
  // This body runs before the members are destroyed, so the page goes while its host and the
  // manager still exist.
  ~ExportPage() override {
    if (page) page->Destroy();
  }

  wxWindow* Find(const wxString& label) const { return wxWindow::FindWindowByLabel(label, page); }
  bool IsEnabled(const wxString& label) const { return Find(label) && Find(label)->IsEnabled(); }
  void Press(const wxString& label) const {
    // A button can be disabled while the page waits for the game, so the click is held back until
    // it is enabled.
    ASSERT_TRUE(WaitFor([&] { return IsEnabled(label); })) << label;
    Send(*Find(label), wxEVT_BUTTON, Find(label)->GetId());
  }
  std::size_t CountCreatures() const { return manager->GetCreatures(type).creatures.size(); }
  std::set<std::string> ListFiles() const {
    std::set<std::string> files;
    for (const auto& entry : fs::recursive_directory_iterator(games->GetFolder(static_cast<int>(type))))
      if (entry.path().filename() != "requests") files.insert(entry.path().filename().string());
    return files;
  }
};

// The messages differ from game to game, so each case brings the texts it expects.
struct GameWords {
  int game;
  const char* name;
  const wchar_t* eggLaid;
  const wchar_t* nobodySelected;
};
struct EveryGame : ExportPage, testing::WithParamInterface<GameWords> {};

INSTANTIATE_TEST_SUITE_P(
    ExportPage, EveryGame,
    testing::Values(
        GameWords{1, "", L"Egg laid successfully", L"CAOS error -1: No creature is selected"},
        GameWords{2, "", L"Egg laid successfully", L"CAOS error -1: No creature is selected"},
        GameWords{3, "Docking Station", L"Egg laid successfully", L"Invalid agent handle: TARG is NULL"},
        GameWords{3, "Creatures Village", L"Egg laid in the nestery basket.", L"No creature is selected."}));

}  // namespace

TEST_P(EveryGame, GetsEggsAndCreatures) {
  const GameWords& words = GetParam();
  ASSERT_NO_FATAL_FAILURE(Open(words.game, words.name));
  const Answers nothingToAsk{};
  const std::set<std::string> before = ListFiles();
  Press(L"Lay Egg");
  // The message is looked for without waiting, because the request is finished when the button's
  // handler returns.
  EXPECT_TRUE(Find(words.eggLaid));
  Press(L"Create Creature");
  EXPECT_TRUE(Find(L"Creature created successfully"));
  ASSERT_TRUE(WaitFor([&] { return CountCreatures() == 5; }));

  // It lives with the genes that were open, and nothing else is left behind.
  const std::string moniker = manager->GetCreatures(type).creatures.back().moniker;
  // The new creature is the last in the list, and its genome file must match the open genome byte
  // for byte.
  EXPECT_EQ(ReadBytes(FindLiveGenome(type, moniker, manager->GetWorldName())), host.genome->GetGenomeBytes());
  constexpr std::size_t kGenomesOfTheGame = 2;  // of the egg and of the creature
  EXPECT_EQ(ListFiles().size(), before.size() + kGenomesOfTheGame);
  // The file used to hand the genome to the game must be gone again.
  EXPECT_FALSE(ListFiles().contains("ov_My_Norn_.gen"));

  Press(L"Remove Selected Creature");
  EXPECT_TRUE(Find(L"Selected creature removed"));
  ASSERT_TRUE(WaitFor([&] { return CountCreatures() == 4; }));
  // Removing the creature left nobody selected, so a second try must show the game's own error.
  Press(L"Remove Selected Creature");
  EXPECT_TRUE(Find(words.nobodySelected));
}

TEST_F(ExportPage, CarriesOutNoClickTwice) {
  ASSERT_NO_FATAL_FAILURE(Open(3));
  const Answers nothingToAsk{};
  game->SetFault("late 700 new: simp");
  // The clicks are sent directly, since Press would wait for the button to be enabled again. While
  // the late reply to the first is pending, the other two must not reach the game.
  for (int i = 0; i < 3; ++i) Send(*Find(L"Lay Egg"), wxEVT_BUTTON, Find(L"Lay Egg")->GetId());
  EXPECT_EQ(game->CountRequests("new: simp"), 1U);
}

// The connection ends after the request was received but before a reply. The page can't know
// whether the egg was laid, and has to say so.
struct UnsureEnd : ExportPage, testing::WithParamInterface<std::pair<int, const char*>> {};
INSTANTIATE_TEST_SUITE_P(ExportPage, UnsureEnd,
                         testing::Values(std::pair(1, "close new: simp"), std::pair(3, "gone new: simp")));

TEST_P(UnsureEnd, IsToldOf) {
  ASSERT_NO_FATAL_FAILURE(Open(GetParam().first));
  const Answers nothingToAsk{};
  game->SetFault(GetParam().second);
  Press(L"Lay Egg");
  EXPECT_TRUE(
      Find(L"The engine closed the connection without replying. The game may have done it all the same."));
}

TEST_F(ExportPage, AsksBeforeItChangesTheWorld) {
  ASSERT_NO_FATAL_FAILURE(Open(3, "Creatures Village"));
  wxWindow* sex = FindChild<wxChoice>(*page);
  // No event is sent for this choice; its index shows up as the "2" at the end of the request.
  SetChoiceSelection(sex, 2);
  {
    // No must keep the request from being sent at all.
    const Answers answers{Answers::Press(wxID_NO)};
    Press(L"Lay Egg");
  }
  EXPECT_EQ(game->CountRequests("setv ov90 2"), 0U);
  {
    const Answers answers{Answers::Press(wxID_YES)};
    Press(L"Lay Egg");
  }
  EXPECT_EQ(game->CountRequests("setv ov90 2"), 1U);
  // Once agreed to, the question isn't repeated: the third click goes through with no answer
  // prepared.
  const Answers nothingToAsk{};
  Press(L"Lay Egg");
  EXPECT_EQ(game->CountRequests("setv ov90 2"), 2U);
  // The name of the game is asked for just once over all these clicks.
  EXPECT_EQ(game->CountRequests("outs gnam"), 1U);

  // Only Norns hatch in a nestery.
  OpenGenome(GenomeBuilder(3).AddFilled(2, 1, Hex("01")).Build());
  EXPECT_FALSE(IsEnabled(L"Lay Egg"));
  EXPECT_TRUE(WaitFor([&] { return IsEnabled(L"Create Creature"); }));
}

TEST_F(ExportPage, SharesItsScriptsWithOtherWindows) {
  ASSERT_NO_FATAL_FAILURE(Open(3));
  // A second page on the same host must show the command that is added on the first.
  auto* other = new ExportPanel(&host);
  const auto enter = [](const char* text) {
    return Answers::Operate([text](wxDialog& dialog) {
      FindChild<wxTextCtrl>(dialog)->SetValue(ToWx(text));
      Send(dialog, wxEVT_BUTTON, wxID_OK);
    });
  };
  // The first dialog takes the name of the command, the second its code.
  const Answers answers{enter("World"), enter("outs wnam")};
  Press(L"Add Command");
  auto* list = FindChild<DarkModeListCtrl>(*other);
  ASSERT_EQ(list->GetItemCount(), 1);
  FindChild<DarkModeListCtrl>(*page)->SetItemState(0, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
  Press(L"Run Selected Command");
  // The command ran on the first page, yet its output, the name of the world, must appear in the
  // list of the other.
  EXPECT_EQ(FromWx(list->GetItemText(0, 2)), "Garden");
  // The fixture destroys only its own page, so this one has to go here.
  other->Destroy();
}
