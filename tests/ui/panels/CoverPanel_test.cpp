#include "ui/panels/CoverPanel.h"

#include <wx/notebook.h>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/StandIns.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/analysis/ComparisonWindow.h"
#include "ui/panels/LiveCreatureTree.h"
#include "ui/panels/MainWindows.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

namespace {

struct CoverPage : testing::Test {
  TestPreferences preferences;
  StandInGames games;
  // Results arrive through CallAfter and thus only while events are processed, as during WaitFor.
  // Being declared after games, the manager is destroyed before them.
  std::unique_ptr<ConnectionManager> manager = std::make_unique<ConnectionManager>(
      [](std::function<void()> task) { wxTheApp->CallAfter(std::move(task)); });
  FakeHost host;
  CoverPanel* page = nullptr;

  void Open() {
    page = new CoverPanel(&host);
    host.Show();
  }
  // Looks through all windows inside the page for the exact label; it doesn't check whether the
  // window is visible.
  bool Shows(const wxString& text) const { return wxWindow::FindWindowByLabel(text, page) != nullptr; }
  void Press(const wxString& label) const {
    wxWindow* button = wxWindow::FindWindowByLabel(label, page);
    ASSERT_TRUE(button && button->IsEnabled()) << label;
    Send(*button, wxEVT_BUTTON, button->GetId());
  }
  void Choose(int choice) const {
    wxWindow* control = wxWindow::FindWindowByName(L"Game", page);
    SetChoiceSelection(control, choice);
    // The control can be a plain choice or a combo box, depending on the preferences, so both
    // kinds of event are sent. Setting the selection alone would not tell the page.
    for (const auto& type : {wxEVT_CHOICE, wxEVT_COMBOBOX}) {
      wxCommandEvent event(type, control->GetId());
      event.SetInt(choice);
      control->ProcessWindowEvent(event);
    }
  }
  std::size_t CountCreatures() const {
    const auto* tree = FindChild<LiveCreatureTree>(*page);
    // Counts only the direct children of the root, without descending into them.
    return tree->GetChildrenCount(tree->GetRootItem(), false);
  }
};

}  // namespace

TEST_F(CoverPage, FollowsTheGame) {
  auto engine = games.StartEngine();
  manager->AutoDetect();
  Open();
  EXPECT_TRUE(Shows(L"Checking for game..."));
  EXPECT_TRUE(WaitFor([&] { return Shows(L"Running Game (Docking Station)") && CountCreatures() == 4; }));
  engine->Stop();
  // The page is asked to look again after the game has stopped, and must empty the tree as well as
  // change the status.
  Press(L"Reconnect");
  EXPECT_TRUE(WaitFor([&] { return Shows(L"No running game detected"); }));
  EXPECT_EQ(CountCreatures(), 0u);
}

TEST_F(CoverPage, KeepsItsGameWhileAnotherIsFound) {
  const auto engine = games.StartEngine();
  const auto c2 = games.StartBridge(2, 20103);
  // Delays the replies of the second game, so that the connecting state lasts long enough to be
  // seen.
  c2->SetFault("late 300");
  manager->AutoDetect();
  Open();
  Choose(1);
  // A search for the other game is run twice, once while the page is still connecting and once
  // when it is connected. Neither may take the page away from the game the user chose.
  for (const wchar_t* status : {L"Connecting to game...", L"Running Game (Creatures 2)"}) {
    ASSERT_TRUE(WaitFor([&] { return Shows(status); }));
    manager->AutoDetect(GameType::C3);
    ASSERT_TRUE(WaitFor([&] { return manager->IsConnected(GameType::C3) && !manager->IsDetecting(); }));
    EXPECT_EQ(page->GetGame(), GameType::C2);
  }
}

TEST_F(CoverPage, CollectsFilesAndCreatures) {
  const auto engine = games.StartEngine();
  // The first path doesn't exist and must not be listed, so row 1 is the third entry.
  preferences.recentFiles = {L"/gone/a.gen", ToWx(SamplePath("sample-c1.gen")),
                             ToWx(SamplePath("sample-c2.gen"))};
  manager->AutoDetect();
  Open();
  ASSERT_TRUE(WaitFor([&] { return CountCreatures() == 4; }));
  EXPECT_TRUE(Shows(L"Load Genome File..."));
  auto* files = FindChild<DarkModeListCtrl>(*page);
  ASSERT_EQ(files->GetItemCount(), 2);
  files->SetItemState(1, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
  EXPECT_TRUE(Shows(L"Load Recent File"));

  auto* tree = FindChild<LiveCreatureTree>(*page);
  wxTreeItemIdValue cookie = nullptr;
  const wxTreeItemId first = tree->GetFirstChild(tree->GetRootItem(), cookie);
  // The cookie filled in by GetFirstChild carries the place in the tree to GetNextChild.
  const wxTreeItemId second = tree->GetNextChild(tree->GetRootItem(), cookie);
  tree->SelectItem(first);
  tree->SelectItem(second);
  // One file and two creatures make three. Files come first in the collected list, so index 0 is
  // the file and index 2 the second creature.
  EXPECT_TRUE(WaitFor([&] { return Shows(L"Load 3 Genomes"); }));
  const auto genomes = page->CollectSelectedGenomes();
  ASSERT_EQ(genomes.size(), 3u);
  EXPECT_EQ(genomes[0].path, SamplePath("sample-c2.gen"));
  EXPECT_FALSE(genomes[0].isLive);
  EXPECT_TRUE(genomes[2].isLive);
  EXPECT_TRUE(genomes[2].path.ends_with("/My Worlds/Garden/Genetics/001-MOSS-B7HNW-3K9ZE-PQX4T-2VMRA.GEN"));
}

TEST_F(CoverPage, AsksForTheGenomesThatAComparisonLacks) {
  const TempFolder folder;
  for (const char* name : {"a.gen", "b.gen"}) {
    WriteBytes(folder / name, GenomeBuilder(3).AddBlank(1, 0).GetBytes());
    preferences.recentFiles.push_back(ToWx(folder / name));
  }
  // The first function lists the open main windows, the second supplies one when a window is
  // needed; here both give the same host.
  SetMainWindows(
      {[this] { return std::vector<PanelHost*>{&host}; }, [this]() -> PanelHost& { return host; }});
  Open();
  const auto select = [&](long row) {
    FindChild<DarkModeListCtrl>(*page)->SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
  };
  // Closes the comparison that opened, and gives its title.
  const auto takeTitle = [] {
    for (wxWindow* window : wxTopLevelWindows) {
      auto* comparison = dynamic_cast<ComparisonWindow*>(window);
      if (!comparison || !comparison->IsShown()) continue;
      // Destroying a top-level window is put off until later, so it is hidden first to keep the
      // next call from finding it again. For the same reason its title can still be read after
      // Destroy.
      comparison->Hide();
      comparison->Destroy();
      return comparison->GetTitle();
    }
    return wxString();
  };

  EXPECT_TRUE(WaitFor([&] { return Shows(L"Compare Genomes..."); }));
  {
    // With no genome open and nothing selected, two files are needed. The second prompt is
    // cancelled, so no comparison may open.
    const Answers answers{Answers::PickFile(ToWx(folder / "a.gen")), Answers::Press(wxID_CANCEL)};
    Press(L"Compare Genomes...");
  }
  EXPECT_EQ(takeTitle(), L"");
  {
    select(0);
    // The selected file supplies one genome and only one prompt follows. Picking the same file
    // again brings up a message instead of a comparison.
    const Answers answers{Answers::PickFile(ToWx(folder / "a.gen")), Answers::Press(wxID_OK)};
    Press(L"Compare Genomes...");  // twice the same file
  }
  EXPECT_EQ(takeTitle(), L"");

  // The open genome now fills the missing place beside the selected file, so the label loses its
  // dots.
  host.genome = GenomeBuilder(3).AddBlank(1, 0).Build();
  EXPECT_TRUE(WaitFor([&] { return Shows(L"Compare Genomes") && Shows(L"Untitled") && Shows(L"a.gen"); }));
  Press(L"Compare Genomes");
  EXPECT_EQ(takeTitle(), L"Gene Compare - Untitled (unsaved changes) vs a");
  // Row 0 stays selected, and two selected files leave no place for the open genome.
  select(1);
  EXPECT_TRUE(WaitFor([&] { return !Shows(L"Untitled"); }));
  Press(L"Compare Genomes");
  EXPECT_EQ(takeTitle(), L"Gene Compare - a vs b");
  // The registered functions capture this fixture and must not outlive it.
  SetMainWindows({});
}

TEST_F(CoverPage, NeverWaitsForASilentGame) {
  using Clock = std::chrono::steady_clock;
  const auto engine = games.StartEngine();
  const auto c2 = games.StartBridge(2, 20103);
  engine->SetFault("silent");
  c2->SetFault("silent");
  const auto start = Clock::now();
  manager->AutoDetect();
  Open();
  Choose(1);
  EXPECT_TRUE(Shows(L"Connecting to game..."));
  // Waits until both games have received a request, so that both replies are outstanding when the
  // manager is destroyed.
  EXPECT_TRUE(WaitFor([&] { return engine->CountRequests("outs") > 0 && c2->CountRequests("INFO") > 0; }));
  // Destroying the manager must give up on the outstanding replies; waiting for them would exceed
  // the limit below.
  manager.reset();
  EXPECT_LT(Clock::now() - start, std::chrono::seconds(2));  // each silence lasts longer
}
