#include <wx/menu.h>
#include <wx/uiaction.h>

#include <filesystem>

#include "app/MainWindow.h"
#include "game/engine/ConnectionManager.h"
#include "support/StandIns.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/game/WorldMapCanvas.h"
#include "ui/game/WorldMapStrip.h"
#include "ui/game/WorldMapWindow.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"
#include "undo/commands/ChangeIDCommand.h"

// The map of a running game's world, and what becomes of the genomes that are opened from it.

namespace {

struct WorldMapTest : testing::TestWithParam<int> {
  TestPreferences preferences;
  StandInGames games;
  std::unique_ptr<StandIn> game;
  std::unique_ptr<ConnectionManager> manager = std::make_unique<ConnectionManager>(
      [](std::function<void()> task) { wxTheApp->CallAfter(std::move(task)); });
  MainWindow* window = nullptr;
  wxWindow* map = nullptr;

  WorldMapTest() {
    ::setenv("XDG_STATE_HOME", (games / "").c_str(), 1);
    preferences.showMutationReportAfterLoad = false;
    MainWindow::OfferToOtherWindows();
  }
  ~WorldMapTest() override {
    const std::vector<MainWindow*> windows = MainWindow::GetAll();
    for (MainWindow* each : windows) each->Destroy();
    Settle();
  }

  void Start(int number) {
    game = number == 3 ? games.StartEngine() : games.StartBridge(number, 20100 + number);
    const auto type = static_cast<GameType>(number);
    manager->ConnectAsync(type);
    ASSERT_TRUE(WaitFor([&] { return manager->IsConnected(type); }));
    window = MainWindow::Create(wxString());
    ShowWorldMap(*window, type);
    map = wxWindow::FindWindowByLabel(wxS("World Map"));
    ASSERT_TRUE(map);
  }
  bool Shows(const wxString& text) const {
    const auto holds = [&](const auto& self, const wxWindow& parent) -> bool {
      for (const wxWindow* child : parent.GetChildren())
        if (child->GetLabel().Contains(text) || self(self, *child)) return true;
      return false;
    };
    return holds(holds, *map);
  }
  WorldMapCanvas& GetCanvas() const { return *FindChild<WorldMapCanvas>(*map); }
  void PressRefresh() const {
    wxWindow* button = wxWindow::FindWindowByLabel(wxS("Refresh"), map);
    Send(*button, wxEVT_BUTTON, button->GetId());
  }

  // Chooses from the menu that the list of creatures and eggs opens for an entry.
  void Choose(const wxString& entry, const wxString& command) {
    wxWindow* picker = wxWindow::FindWindowByName(wxS("Creatures and eggs"), map);
    int number = 0;
    while (!GetChoiceString(picker, number).Contains(entry))
      ASSERT_LT(++number, static_cast<int>(GetChoiceCount(picker))) << entry.utf8_string();
    Settle();
    const auto open = [&](wxMenuEvent& event) {
      int steps = 0;
      for (const wxMenuItem* item : event.GetMenu()->GetMenuItems()) {
        if (!item->IsSeparator()) ++steps;
        if (item->GetItemLabel() == command) break;
      }
      map->CallAfter([steps] {
        for (int i = 0; i < steps; ++i) wxUIActionSimulator().Char(WXK_DOWN);
        wxUIActionSimulator().Char(WXK_RETURN);
      });
    };
    map->Bind(wxEVT_MENU_OPEN, open);
    wxCommandEvent event(wxEVT_CHOICE, picker->GetId());
    event.SetInt(number);
    event.SetEventObject(picker);
    picker->ProcessWindowEvent(event);
    map->Unbind(wxEVT_MENU_OPEN, open);
    Settle();
  }
  void Edit() const {
    window->GetUndoManager().Submit(std::make_unique<ChangeIDCommand>(*window, 1, 99, false));
    window->GetUndoManager().Submit(std::make_unique<ChangeIDCommand>(*window, 1, ++m_nextId, false));
  }
  mutable std::uint8_t m_nextId = 100;
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Games, WorldMapTest, testing::Values(1, 2, 3));

TEST_P(WorldMapTest, AnEggIsSavedBackUntilItHatches) {
  Start(GetParam());
  ASSERT_TRUE(WaitFor([&] { return Shows(wxS("2 eggs | 4 creatures")); }));
  Settle();
  if (auto* strip = FindChild<WorldMapStrip>(*map)) {  // from the pond to the meadow
    wxKeyEvent right(wxEVT_KEY_DOWN);
    right.m_keyCode = WXK_RIGHT;
    strip->ProcessWindowEvent(right);
    Settle();
  }
  const wxString moniker = GetParam() == 3 ? wxS("003-leaf") : wxS("5MNO");
  Choose(moniker, wxS("Open Genome"));
  ASSERT_TRUE(WaitFor([&] { return window->GetGenome() != nullptr; }));
  EXPECT_TRUE(wxWindow::FindWindowByLabel(wxS("World Map")));
  const std::string path = window->GetGenomeSource().path;

  Edit();
  EXPECT_TRUE(window->SaveGenome());
  const Bytes saved = ReadBytes(path);
  EXPECT_EQ(saved, window->GetGenome()->GetGenomeBytes());

  Edit();
  game->SetFault(GetParam() == 3 ? "hatch outv ooww" : "hatch doif obv0 eq");
  {
    const Answers answers{[](wxDialog& dialog) {
      EXPECT_EQ(dialog.GetTitle(), wxS("Egg no longer pending"));
      return wxID_OK;
    }};
    EXPECT_TRUE(window->SaveGenome());
  }
  const Bytes last = ReadBytes(path);
  EXPECT_NE(last, saved);

  Edit();
  {
    const Answers answers{Answers::Press(wxID_OK)};
    EXPECT_FALSE(window->SaveGenome());
  }
  EXPECT_EQ(ReadBytes(path), last);
  EXPECT_TRUE(preferences.recentFiles.empty());
}
