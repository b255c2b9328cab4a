#include <wx/menu.h>
#include <wx/uiaction.h>

#include <filesystem>
#include <thread>

#include "app/MainWindow.h"
#include "game/engine/ConnectionManager.h"
#include "game/install/RunningEngines.h"
#include "support/StandIns.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/analysis/ComparisonWindow.h"
#include "ui/game/WorldMapCanvas.h"
#include "ui/game/WorldMapStrip.h"
#include "ui/game/WorldMapWindow.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"
#include "undo/commands/ChangeIDCommand.h"
#include "undo/commands/DeleteGeneCommand.h"

// The map of a running game's world, and what becomes of the genomes that are opened from it.

namespace {

namespace fs = std::filesystem;

// The order of the members matters: they are destroyed from the last to the first, so the manager
// goes before the game it is connected to, and the game before the folder-owning games. The
// windows go even earlier, in the destructor's body.
struct WorldMapTest : testing::TestWithParam<int> {
  TestPreferences preferences;
  StandInGames games;
  std::unique_ptr<StandIn> game;
  // Tasks are queued for the main thread and run when events are handled, so a connection can
  // complete only while WaitFor or the like keeps the loop going.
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
    // A copy, since destroying a window may change the list. Destroy merely queues a top-level
    // window for deletion; Settle lets that happen while the manager still exists.
    const std::vector<MainWindow*> windows = MainWindow::GetAll();
    for (MainWindow* each : windows) each->Destroy();
    Settle();
  }

  void Start(int number) {
    game = number == 3 ? games.StartEngine() : games.StartBridge(number, 20100 + number);
    // The test's parameter doubles as the GameType, so 3 means both the engine started above and
    // the type to connect to.
    const auto type = static_cast<GameType>(number);
    manager->ConnectAsync(type);
    ASSERT_TRUE(WaitFor([&] { return manager->IsConnected(type); }));
    // The engine of the last test is remembered for a second.
    const auto isFound = [&] { return GetMachineConfigPath().starts_with(games.GetFolder(3)); };
    ASSERT_TRUE(number != 3 || WaitFor(isFound));
    window = MainWindow::Create(wxString());
    ShowWorldMap(*window, type);
    map = wxWindow::FindWindowByLabel(wxS("World Map"));
    ASSERT_TRUE(map);
  }
  // Searches the labels of the windows inside the map, at any depth, but not the map's own title.
  // The lambda gets itself as an argument because it cannot name itself.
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

  // The text may appear before the work that came with it is finished, hence the Settle after the
  // wait.
  void WaitForWorld(const wxString& status) {
    ASSERT_TRUE(WaitFor([&] { return Shows(status); })) << status.utf8_string();
    Settle();
  }
  void SelectNextMetaroom() const {
    // Without a strip there is no other metaroom to go to, and the call does nothing. The key is
    // handed to the strip directly, so it needs no focus.
    auto* strip = FindChild<WorldMapStrip>(*map);
    if (!strip) return;
    wxKeyEvent right(wxEVT_KEY_DOWN);
    right.m_keyCode = WXK_RIGHT;
    strip->ProcessWindowEvent(right);
    Settle();
  }
  // A click on a marker, or an empty place.
  void Click(const wxPoint& at, bool withShift = false) const {
    // Both halves of the click are needed, at the same place in the canvas's own coordinates. They
    // bypass the real mouse, unlike the clicks in WaitsOnceForASlowGame.
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_UP}) {
      wxMouseEvent event(type);
      event.SetPosition(at);
      event.SetShiftDown(withShift);
      GetCanvas().ProcessWindowEvent(event);
    }
    Settle();
  }

  // Chooses from the menu that the list of creatures and eggs opens for an entry.
  void Choose(const wxString& entry, const wxString& command) {
    wxWindow* picker = wxWindow::FindWindowByName(wxS("Creatures and eggs"), map);
    int number = 0;
    // Takes the first entry that contains the text, so a part of a moniker is enough. When number
    // reaches the count, the entry is missing and the test fails.
    while (!GetChoiceString(picker, number).Contains(entry))
      ASSERT_LT(++number, static_cast<int>(GetChoiceCount(picker))) << entry.utf8_string();
    Settle();
    // The menu blocks the code that opens it, so the keys have to be prepared from inside its
    // opening event. Down skips separators: for an entry, a separator and then the command, steps
    // is 2, and the second Down lands on the command.
    const auto open = [&](wxMenuEvent& event) {
      int steps = 0;
      for (const wxMenuItem* item : event.GetMenu()->GetMenuItems()) {
        if (!item->IsSeparator()) ++steps;
        if (item->GetItemLabel() == command) break;
      }
      // Queued, so the keys come once the menu is up. By then the handler has returned, hence
      // steps is captured by value.
      map->CallAfter([steps] {
        for (int i = 0; i < steps; ++i) wxUIActionSimulator().Char(WXK_DOWN);
        wxUIActionSimulator().Char(WXK_RETURN);
      });
    };
    map->Bind(wxEVT_MENU_OPEN, open);
    // Stands for the user's choice: the index travels in the event. Handling it opens the menu and
    // returns after the menu has closed.
    wxCommandEvent event(wxEVT_CHOICE, picker->GetId());
    event.SetInt(number);
    event.SetEventObject(picker);
    picker->ProcessWindowEvent(event);
    // Unbind finds the handler by the same object that was bound. Left in place, it would send its
    // keys a second time at the next call.
    map->Unbind(wxEVT_MENU_OPEN, open);
    Settle();
  }
  // The last ID differs from call to call: 101, then 102, then 103. A later save therefore has
  // bytes to write that differ from those of the one before.
  void Edit() const {
    window->GetUndoManager().Submit(std::make_unique<ChangeIDCommand>(*window, 1, 99, false));
    window->GetUndoManager().Submit(std::make_unique<ChangeIDCommand>(*window, 1, ++m_nextId, false));
  }
  mutable std::uint8_t m_nextId = 100;
};

}  // namespace

// The TEST_P tests run once for each of these games. The TEST_F tests have no parameter and start
// game 3 themselves.
INSTANTIATE_TEST_SUITE_P(Games, WorldMapTest, testing::Values(1, 2, 3));

TEST_P(WorldMapTest, AnEggIsSavedBackUntilItHatches) {
  Start(GetParam());
  WaitForWorld(wxS("2 eggs | 4 creatures"));
  SelectNextMetaroom();  // from the pond to the meadow
  // The same egg goes by another moniker in each kind of game; Choose needs just a part of it.
  const wxString moniker = GetParam() == 3 ? wxS("003-leaf") : wxS("5MNO");
  Choose(moniker, wxS("Open Genome"));
  ASSERT_TRUE(WaitFor([&] { return window->GetGenome() != nullptr; }));
  EXPECT_TRUE(wxWindow::FindWindowByLabel(wxS("World Map")));
  const std::string path = window->GetGenomeSource().path;

  Edit();
  EXPECT_TRUE(window->SaveGenome());
  const Bytes saved = ReadBytes(path);
  EXPECT_EQ(saved, window->GetGenome()->GetGenomeBytes());
  if (GetParam() == 3) {  // whose history has the genus already
    // Answering No must stop the save. The undo then restores the gene, so the steps below start
    // from a genome that can be saved.
    window->GetUndoManager().Submit(std::make_unique<DeleteGeneCommand>(*window, 0));
    const Answers answers{[](wxDialog& dialog) {
      EXPECT_EQ(dialog.GetTitle(), wxS("Genus gene changed"));
      return wxID_NO;
    }};
    EXPECT_FALSE(window->SaveGenome());
    window->GetUndoManager().Undo();
  }

  Edit();
  // From here the egg hatches during the save. That save still returns true and changes the file,
  // with a notice; the next one is refused and must leave the file as it was.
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
  // A genome opened from the world does not enter the list of recent files, although it was loaded
  // and saved from a path.
  EXPECT_TRUE(preferences.recentFiles.empty());
}

TEST_P(WorldMapTest, EveryGenomeCanBeSavedAndCompared) {
  Start(GetParam());
  WaitForWorld(wxS("2 eggs | 4 creatures"));
  SelectNextMetaroom();
  const bool isNew = GetParam() == 3;
  const wxString fern = isNew ? wxS("001-fern-a4kqz-8m2xw-ltv5r-7cypd") : wxS("1ABC");
  const std::string source = games.GetFolder(GetParam()) + "/Genetics/" + FromWx(fern) + ".gen";
  const Bytes genome = ReadBytes(source);
  {
    // The answers stand in the order of the dialogs, two for each save. The first name has no
    // extension and must gain .gen; the second is the genome's own file, which must survive being
    // saved onto itself.
    const Answers answers{Answers::PickFile(ToWx(games / "fern")), Answers::Press(wxID_OK),
                          Answers::PickFile(ToWx(source)),  // its own place
                          Answers::Press(wxID_OK)};
    Choose(fern, wxS("Save Genome (.gen)..."));
    Choose(fern, wxS("Save Genome (.gen)..."));
  }
  EXPECT_EQ(ReadBytes(games / "fern.gen"), genome);
  EXPECT_EQ(ReadBytes(source), genome);

  const wxString egg = isNew ? wxS("003-leaf") : wxS("5MNO");
  {
    const Answers answers{[](wxDialog& dialog) {
      EXPECT_TRUE(dialog.GetTitle().StartsWith(wxS("Create Egg")));
      return wxID_CANCEL;
    }};
    Choose(egg, isNew ? wxS("Save Egg Agent...") : wxS("Save Hatchery Egg..."));
  }

  // Looks a marker up by its moniker, which is why the egg is spelled out in full for game 3
  // below, while Choose makes do with the beginning. A marker that is not visible gives the point
  // 0, 0.
  const auto find = [&](const wxString& moniker) {
    CreatureInfo item;
    item.moniker = FromWx(moniker);
    return GetCanvas().FindVisibleMarker(item).value_or(wxPoint());
  };
  const wxPoint first = find(fern);
  // The first Shift-click picks Fern, the second on the same marker drops it again and brings the
  // normal status back. The third picks it anew, so that the one on the egg completes the pair.
  Click(first, true);
  EXPECT_TRUE(Shows(wxS("Shift-click another creature or egg to compare with Fern.")));
  Click(first, true);
  EXPECT_TRUE(Shows(wxS("2 eggs | 4 creatures")));
  Click(first, true);
  Click(find(isNew ? wxS("003-leaf-e5wzr-2p6hx-ktm8v-4nqya") : wxS("5MNO")), true);
  // New top-level windows are added at the end of the list, so the comparison must be the last
  // one.
  auto* comparison = dynamic_cast<ComparisonWindow*>(wxTopLevelWindows.back());
  ASSERT_TRUE(comparison);
  comparison->Destroy();

  // A plain click opens the genome in the main window. A creature's is read-only, while the egg's
  // in the test above could be saved.
  Click(first);
  ASSERT_TRUE(WaitFor([&] { return window->GetGenome() != nullptr; }));
  EXPECT_TRUE(window->IsReadOnly());
  EXPECT_EQ(window->GetGenomeSource().path, source);
}

TEST_F(WorldMapTest, CreaturesLeaveAndEggsHatch) {
  Start(3);
  WaitForWorld(wxS("2 eggs | 4 creatures"));
  const auto answer = [](const wxString& text, int id) {
    // Copies the text and the answer, since the returned function runs long after this call. The
    // cast to a reference throws if another kind of dialog appears.
    return [=](wxDialog& dialog) {
      const auto& box = dynamic_cast<wxMessageDialog&>(dialog);
      EXPECT_TRUE(box.GetMessage().Contains(text)) << box.GetMessage().utf8_string();
      return id;
    };
  };
  {
    const Answers answers{answer(wxS("Export Moss as a .creature file?"), wxID_YES),
                          answer(wxS("Moss was exported and removed from the world."), wxID_OK),
                          answer(wxS("Export 002-dusk"), wxID_YES),
                          answer(wxS("The creature could not be exported"), wxID_OK)};
    Choose(wxS("Moss"), wxS("Export (.creature)..."));
    EXPECT_TRUE(Shows(wxS("2 eggs | 3 creatures")));
    Choose(wxS("002-dusk"), wxS("Export (.creature)..."));
  }
  SelectNextMetaroom();
  // Now the game answers the hatching request with the contents of the file "reply". An error text
  // is shown as it is; an empty answer leaves open whether the command ran, and the message says
  // so.
  game->SetFault("reply setv va01 -1");
  WriteBytes(games.GetFolder(3) + "/reply", ToBytes("Invalid command: pose"));
  {
    const Answers answers{answer(wxS("Failed to run the command:\nInvalid command: pose"), wxID_OK),
                          answer(wxS("It may have done it all the same"), wxID_OK)};
    Choose(wxS("003-leaf"), wxS("Hatch Now"));
    WriteBytes(games.GetFolder(3) + "/reply", {});
    Choose(wxS("003-leaf"), wxS("Hatch Now"));
  }
  game->SetFault("");
  {
    const Answers answers{answer(wxS("The egg will hatch shortly"), wxID_OK),
                          answer(wxS("Permanently remove this egg from the world?"), wxID_YES),
                          answer(wxS("Permanently remove this creature from the world?\n\nFern"), wxID_YES)};
    Choose(wxS("003-leaf"), wxS("Hatch Now"));
    // Hatching takes effect in the map only with the next refresh: 2 eggs and 3 creatures become 1
    // and 4. Removing the other egg and Fern then leaves 0 and 3, without a refresh by the test.
    EXPECT_TRUE(Shows(wxS("2 eggs | 3 creatures")));
    PressRefresh();
    EXPECT_TRUE(Shows(wxS("1 eggs | 4 creatures")));
    Choose(wxS("003-seed"), wxS("Remove Egg"));
    Choose(wxS("Fern"), wxS("Kill Creature"));
  }
  EXPECT_TRUE(Shows(wxS("0 eggs | 3 creatures")));
}

TEST_F(WorldMapTest, ShowsWhateverTheGameAnswers) {
  Start(3);
  WaitForWorld(wxS("2 eggs | 4 creatures"));
  // Sections end with SEC and records with REC. The three records with rectangles give the 3
  // metarooms, and "2|fav_place_Old_Mill" names the second: the prefix goes and underscores become
  // spaces, hence "Old Mill  (metaroom 2)".
  const std::string reply =
      "Garden@@@SEC@@@1|0 0 800 600|forest,lake@@@REC@@@5|0 0 9 9|x@@@REC@@@2|900 0 400 "
      "300|@@@REC@@@@@@SEC@@@"
      "7|2|fav_place_Old_Mill@@@REC@@@@@@SEC@@@001-a|72 105 |100.5|200|1|1|2|0@@@REC@@@@@@SEC@@@"
      "egg1|10|20|-1|1@@@REC@@@@@@SEC@@@7|3@@@REC@@@@@@SEC@@@";
  WriteBytes(games.GetFolder(3) + "/reply", ToBytes(reply));
  game->SetFault("reply emid");
  PressRefresh();
  WaitForWorld(wxS("3 metarooms | 1 eggs | 1 creatures"));
  EXPECT_TRUE(Shows(wxS("Old Mill  (metaroom 2)")));
  EXPECT_FALSE(wxWindow::FindWindowByName(wxS("Creatures and eggs"), map)->IsEnabled());

  // A game that stops answering must not empty the map: the status reports the failure and the
  // last world stays in view.
  game->SetFault("silent emid");
  PressRefresh();
  WaitForWorld(wxS("Could not read the world: Failed to receive response from engine"));
  EXPECT_TRUE(Shows(wxS("Old Mill  (metaroom 2)")));
  game->SetFault("");
  PressRefresh();  // finds the game again by itself
  WaitForWorld(wxS("2 eggs | 4 creatures"));
}

TEST_F(WorldMapTest, ReadsAPictureOnlyWhenItIsAnother) {
  Start(3);
  WaitForWorld(wxS("2 eggs | 4 creatures"));
  const fs::path file = games.GetFolder(3) + "/My Worlds/Garden/Backgrounds/Pond.BLK";
  const auto time = fs::last_write_time(file);
  // The contents change but the size does not, and the next line puts the old time back. The
  // refresh therefore has no sign of a change and keeps the picture it has.
  WriteBytes(file, Bytes(fs::file_size(file)));
  fs::last_write_time(file, time);
  PressRefresh();
  EXPECT_TRUE(GetCanvas().GetBackground().HasPicture());
  Settle();
  // One second later is enough to have the file read again. Its new contents are no picture, so
  // the old one goes.
  fs::last_write_time(file, time + std::chrono::seconds(1));
  PressRefresh();
  EXPECT_FALSE(GetCanvas().GetBackground().HasPicture());
}

// Clicks that arrive late would hit what lies there then.
TEST_F(WorldMapTest, WaitsOnceForASlowGame) {
  Start(3);
  WaitForWorld(wxS("2 eggs | 4 creatures"));
  CreatureInfo moss;
  moss.moniker = "001-moss-b7hnw-3k9ze-pqx4t-2vmra";
  // Places on the screen are worked out before the thread starts, so that it need not touch the
  // windows, which belong to the main thread.
  const wxPoint marker = GetCanvas().ClientToScreen(GetCanvas().FindVisibleMarker(moss).value_or(wxPoint()));
  wxWindow* refresh = wxWindow::FindWindowByLabel(wxS("Refresh"), map);
  const wxPoint button = refresh->ClientToScreen(wxPoint(10, 10));
  // Earlier reads of the world count too, so the check below is against this number and not
  // against zero.
  const std::size_t before = game->CountRequests("outs wnam\nouts \"@@@");
  game->SetFault("late 1000");
  wxUIActionSimulator mouse;
  mouse.MouseMove(button);
  mouse.MouseClick();
  // Sends its clicks while the main thread is still waiting for the late answer: two more on
  // Refresh and one on a marker.
  std::jthread late([=] {
    std::this_thread::sleep_for(std::chrono::milliseconds(400));
    wxUIActionSimulator user;
    for (const wxPoint& place : {button, button, marker}) {
      user.MouseMove(place);
      user.MouseClick();
    }
  });
  EXPECT_TRUE(WaitFor([&] { return game->CountRequests("outs wnam\nouts \"@@@") > before; }));
  WaitForWorld(wxS("2 eggs | 4 creatures"));
  // Joined first, so that the clicks have been sent, then given several rounds to arrive. Just one
  // request more than before means the extra clicks on Refresh were dropped; the empty window
  // means the one on the marker was too.
  late.join();
  for (int i = 0; i < 20; ++i) Settle();
  EXPECT_EQ(game->CountRequests("outs wnam\nouts \"@@@"), before + 1);
  EXPECT_TRUE(window->IsEmpty());
}

TEST_F(WorldMapTest, AMovedMapMovesItsPicture) {
  Start(3);
  WaitForWorld(wxS("2 eggs | 4 creatures"));
  WorldMapCanvas& canvas = GetCanvas();
  const auto send = [&](const wxEventTypeTag<wxMouseEvent>& type, const wxPoint& at, int wheel = 0) {
    wxMouseEvent event(type);
    event.SetPosition(at);
    // Equal rotation and delta make one notch of the wheel. Update paints at once, so a drawing
    // that a step needs is counted before the next step.
    event.m_wheelRotation = event.m_wheelDelta = wheel;
    canvas.ProcessWindowEvent(event);
    canvas.Update();
    Settle();
  };
  for (int i = 0; i < 3; ++i) send(wxEVT_MOUSEWHEEL, {500, 300}, 120);
  const int zoomed = canvas.GetBackground().GetRenderCount();
  EXPECT_TRUE(WaitFor([&] { return canvas.GetBackground().GetRenderCount() > zoomed; }));  // the margin
  send(wxEVT_LEFT_DOWN, {500, 300});
  // Moves one pixel at a time. The first 250 pixels are covered by the margin drawn beforehand and
  // need no new drawing; somewhere in the next 50 it runs out, and exactly one more is made.
  for (int x = 499; x >= 250; --x) send(wxEVT_MOTION, {x, 300});
  EXPECT_EQ(canvas.GetBackground().GetRenderCount(), zoomed + 1);
  for (int x = 249; x >= 200; --x) send(wxEVT_MOTION, {x, 300});
  EXPECT_EQ(canvas.GetBackground().GetRenderCount(), zoomed + 2);
  send(wxEVT_LEFT_UP, {200, 300});
}
