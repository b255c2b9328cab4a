/*
 * Checks how names of chemicals, poses, variables and neurons pass between the lists that the
 * whole program shares and the main windows that show them. The lists are kept for each game,
 * outside the windows, so tests change them directly and then let events run before they look at
 * pages and open editors. Other tests follow the names to disk: through the File menu, through the
 * questions when a window closes, and at the end of a session. The fixture keeps recovery files in
 * a temporary folder and removes leftover windows after each test.
 */
#include <wx/menu.h>
#include <wx/textdlg.h>

#include "app/MainWindow.h"
#include "model/vocabulary/NeuronNames.h"
#include "support/GameFiles.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "ui/panels/NameSlotPanel.h"
#include "ui/settings/Commands.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FastVirtualComboBox.h"
#include "ui/widgets/ToWx.h"
#include "undo/commands/ChangeIDCommand.h"

// The names that users keep, as main windows deal with them.

namespace {

struct NamesTest : GameFiles {
  const TempFolder folder;
  TestPreferences preferences;

  // Neuron names live in a registry for the whole process. Loading them for each game drops what
  // an earlier test has put there.
  NamesTest() {
    ::setenv("XDG_STATE_HOME", (folder / "").c_str(), 1);
    preferences.showMutationReportAfterLoad = false;
    for (const int game : {1, 2, 3}) NeuronNameRegistry::Instance().Load(game);
  }
  ~NamesTest() override {
    const std::vector<MainWindow*> windows = MainWindow::GetAll();
    // Iterates over a copy of the list and then handles events, because wxWidgets deletes
    // top-level windows later and they still use the preferences.
    for (MainWindow* window : windows) window->Destroy();
    Settle();
  }
  // Opens the sample itself and not a copy, so a test that uses this must not save the genome. It
  // checks with EXPECT because it returns a value.
  MainWindow& Open(const char* sample) const {
    MainWindow* window = MainWindow::Create(ToWx(SamplePath(sample)));
    EXPECT_TRUE(WaitFor([&] { return window->GetGenome() != nullptr; }));
    return *window;
  }
  // SetSelection sends the events of a page change, so the window reacts as to a click. A title
  // that no page has leaves the selection as it is.
  static void ShowPage(MainWindow& window, const wxString& title) {
    auto& book = *FindChild<wxNotebook>(window);
    for (std::size_t page = 0; page < book.GetPageCount(); ++page)
      if (book.GetPageText(page) == title) book.SetSelection(page);
  }
};

// Reads each cell through the list, so it sees the text that would be drawn now. Part of a cell is
// enough for a match.
bool ListHolds(const MainWindow& window, const wxString& text) {
  const auto& list = *FindChild<VirtualGeneListCtrl>(window);
  for (long row = 0; row < list.GetItemCount(); ++row)
    for (int column = 0; column < list.GetColumnCount(); ++column)
      if (list.GetItemText(row, column).Contains(text)) return true;
  return false;
}

// Each name ends in the number of its slot: "Zuc" gives slot 77 the name Zuc77. So a test can tell
// a wrong slot from an old name.
void NameAllChemicals(const std::string& name) {
  std::vector<NameSlot> slots = GetNameSlots(2, NameFile::Chemicals);
  for (NameSlot& slot : slots) slot.name = name + std::to_string(slot.number);
  SetNameSlots(2, NameFile::Chemicals, std::move(slots));
}

TEST_F(NamesTest, ChangesShowInAllWindows) {
  NameAllChemicals("Zuc");
  MainWindow& first = Open("sample-c2.gen");
  // A file is shown in one window only, so the second window needs a copy under another path.
  const std::string copy = folder / "copy.gen";
  std::filesystem::copy_file(SamplePath("sample-c2.gen"), copy);
  MainWindow& second = *MainWindow::Create(ToWx(copy));
  ASSERT_TRUE(WaitFor([&] { return second.GetGenome() != nullptr; }));
  ASSERT_TRUE(WaitFor([&] { return ListHolds(second, L"Zuc"); }));
  ShowPage(first, L"Biochemistry");
  ShowPage(second, L"Biochemistry");

  constexpr std::uint8_t kBiochemistry = 1;
  const auto& genes = second.GetGenome()->GetGenesOfType(kBiochemistry);
  // Looks for the first gene of subtype 4, whose editor offers the chemicals. The sample has to
  // hold one, as the result is used unchecked.
  const auto concentration = std::ranges::find(genes, 4, [](const Gene* gene) { return gene->subtype; });
  BaseGeneDialog* editor = OpenGeneEditor(second, *concentration);
  auto& chemical = *FindChild<FastChemicalComboBox>(*editor);
  auto& typed = *FindChild<wxTextCtrl>(*editor);
  // Neither value is applied to the gene. Both are input in progress, which new names may relabel
  // but not reset.
  chemical.SetSelection(77);
  typed.SetValue(L"12");

  NameAllChemicals("Neu");
  Settle();
  EXPECT_TRUE(ListHolds(second, L"Neu"));
  EXPECT_FALSE(ListHolds(second, L"Zuc"));
  // The entry still stands for the chosen chemical, now under its new name: Zuc77 has become
  // Neu77. The typed 12 stays too.
  EXPECT_TRUE(chemical.GetString(chemical.GetSelection()).Contains(L"Neu77"));
  EXPECT_EQ(typed.GetValue(), L"12");
  for (MainWindow* window : {&first, &second}) {
    const auto& page = dynamic_cast<NameSlotPanel&>(*window->GetVisiblePage());
    // Row 9 holds slot 9, with the name in column 1. The first window is checked as well, though
    // no editor is open there.
    EXPECT_EQ(FindChild<DarkModeListCtrl>(page)->GetItemText(9, 1), L"Neu9");
  }
  // Destroyed directly, which skips the question about the input that was never applied.
  editor->Destroy();
}

// Walks down the tree of controls and looks at list rows, text fields and the selected entry of a
// choice. Of a list only column 1 counts, where the names are. A window that is no list skips the
// loop, since its pointer is null.
bool Shows(const wxWindow& window, const wxString& text) {
  const auto* list = dynamic_cast<const wxListCtrl*>(&window);
  for (long row = 0; list && row < list->GetItemCount(); ++row)
    if (list->GetItemText(row, 1).Contains(text)) return true;
  const auto* entry = dynamic_cast<const wxTextCtrl*>(&window);
  if ((entry && entry->GetValue().Contains(text)) || GetChoiceStringSelection(&window).Contains(text))
    return true;
  return std::ranges::any_of(window.GetChildren(),
                             [&](const wxWindow* child) { return Shows(*child, text); });
}

TEST_F(NamesTest, EveryKindShowsInPagesAndOpenEditors) {
  MainWindow& window = Open("sample-c3.gen");
  ShowPage(window, L"Neurology");
  auto& lobe = *FindChild<wxChoice>(*window.GetVisiblePage());
  // Setting the selection by code sends no event in wxWidgets, so the event is sent by hand to
  // make the page show this lobe.
  ASSERT_TRUE(lobe.SetStringSelection(L"driv"));
  Send(lobe, wxEVT_CHOICE, lobe.GetId());
  struct Case {
    const wchar_t* page;
    std::function<void()> change;  // as another window does
    std::uint8_t type, subtype;    // of a gene that has such a name
  };
  // The three cases differ in the list they change and in the gene whose editor shows such a name.
  // The change goes to the shared list, never through the window that has to notice it.
  for (const Case& c : {Case{L"Poses", [] { SetPoseName(60, "Zuc", 3); }, 2, 4},
                        Case{L"Variables", [] { SetVariableName(0, "Zuc", 3); }, 0, 0},
                        Case{L"Neurology",
                             [] {
                               NeuronNameRegistry::Instance().SetLobeNeuronNames(3, "driv", {{0, "Zuc"}});
                             },
                             2, 5}}) {
    ShowPage(window, c.page);
    BaseGeneDialog* editor =
        OpenGeneEditor(window, window.GetGenome()->GetGenesOfSubtype(c.type, c.subtype)[0]);
    auto& typed = *FindChild<wxTextCtrl>(*editor);
    typed.SetValue(L"typed");
    Settle();
    // Without this check a name that was there before would let the test pass although nothing was
    // updated.
    EXPECT_FALSE(Shows(*window.GetVisiblePage(), L"Zuc") || Shows(*editor, L"Zuc")) << c.page;
    c.change();
    Settle();
    EXPECT_TRUE(Shows(*window.GetVisiblePage(), L"Zuc")) << c.page;
    EXPECT_TRUE(Shows(*editor, L"Zuc")) << c.page;
    EXPECT_EQ(typed.GetValue(), L"typed");
    editor->Destroy();
  }
}

TEST_F(NamesTest, ClosingAsksAboutAllGames) {
  MainWindow& window = Open("sample-c3.gen");
  SetChemicalName(5, "lost", 3);
  SetPoseName(5, "kept", 1);
  NeuronNameRegistry::Instance().SetLobeNeuronNames(2, "4", {{1, "kept"}});
  {
    // The questions come as chemicals of game 3, poses of game 1, neurons of game 2. Yes saves the
    // poses at once, and Cancel at the third keeps the window open without taking that back.
    const Answers answers{Answers::Press(wxID_NO), Answers::Press(wxID_YES), Answers::Press(wxID_CANCEL)};
    EXPECT_FALSE(window.Close());
  }
  EXPECT_FALSE(HasUnsavedNames(1, NameFile::Poses));
  {
    // Two questions are left, as the poses are saved. Chemicals are asked about again, because the
    // No of a cancelled closing settles nothing.
    const Answers answers{Answers::Press(wxID_NO), Answers::Press(wxID_YES)};
    EXPECT_TRUE(window.Close());
  }
  Settle();
  // Reads game 1 from disk again, so the name below comes from the file and not from memory.
  LoadVersionData(1);
  EXPECT_EQ(GetPoseName(5, 1), "kept");
  EXPECT_TRUE(std::filesystem::exists(Path(2, "neuron_names.txt")));
  EXPECT_FALSE(std::filesystem::exists(Path(3, "chemicals.txt")));
}

TEST_F(NamesTest, ASessionThatEndsKeepsThem) {
  MainWindow& window = Open("sample-c3.gen");
  SetPoseName(5, "kept", 1);
  // No answers are prepared: at the end of a session names are written without a question.
  window.KeepUnsavedWork();
  EXPECT_FALSE(HasUnsavedNames(1, NameFile::Poses));
  EXPECT_TRUE(std::filesystem::exists(Path(1, "PoseName.txt")));
}

TEST_F(NamesTest, TheFileMenuSavesTheListOfThePage) {
  MainWindow& window = Open("sample-c3.gen");
  const wxMenu& file = *window.GetMenuBar()->GetMenu(0);
  // Counted on the first page, before a page with names adds its own item.
  const std::size_t usual = file.GetMenuItemCount();
  struct Case {
    const wchar_t* page;
    int command;
    const char* file;
  };
  SetVariableName(5, "x", 3);
  NeuronNameRegistry::Instance().SetLobeNeuronNames(3, "verb", {{1, "x"}});
  // Each page brings one extra item directly below Save As. The count of usual + 1 in each round
  // shows that the item of the page before was taken out again.
  for (const Case& c : {Case{L"Biochemistry", CommandId::SaveChemicalList, "chemicals.txt"},
                        Case{L"Neurology", CommandId::SaveNeurologyConfiguration, "neuron_names.txt"},
                        Case{L"Poses", CommandId::SavePoseList, "PoseName.txt"},
                        Case{L"Variables", CommandId::SaveVariableList, "VariableName.txt"}}) {
    ShowPage(window, c.page);
    std::size_t position = 0;
    ASSERT_TRUE(file.FindChildItem(c.command, &position)) << c.page;
    EXPECT_EQ(file.FindItemByPosition(position - 1)->GetId(), CommandId::SaveGenomeAs);
    EXPECT_EQ(file.GetMenuItemCount(), usual + 1);
    // Confirms the message that follows the save.
    const Answers answers{Answers::Press(wxID_OK)};
    Send(window, wxEVT_MENU, c.command);
    EXPECT_TRUE(std::filesystem::exists(Path(3, c.file)));
  }
  // A page without names has to leave the menu as it was at the start.
  ShowPage(window, L"Cover");
  EXPECT_EQ(file.GetMenuItemCount(), usual);
}

// Genes hold none of these names, so the lists have nothing to follow. Emptied ones stay empty.
TEST_F(NamesTest, EditsLeaveThePagesAlone) {
  MainWindow& window = Open("sample-c3.gen");
  for (const wchar_t* title : {L"Biochemistry", L"Neurology", L"Poses", L"Variables"}) {
    ShowPage(window, title);
    auto& list = *FindChild<DarkModeListCtrl>(*window.GetVisiblePage());
    EXPECT_GT(list.GetItemCount(), 0) << title;
    // Emptying the list makes an update visible: a page that filled itself again after the edit or
    // its undo would have rows once more.
    list.DeleteAllItems();
    window.GetUndoManager().Submit(std::make_unique<ChangeIDCommand>(window, 1, 77, false));
    window.GetUndoManager().Undo();
    Settle();
    EXPECT_EQ(list.GetItemCount(), 0) << title;
  }
}

}  // namespace
