/*
 * Drives the genome comparison window through its menu, buttons and check boxes and reads the
 * result back as lines of text. The fixture writes small genomes into a temporary folder, opens a
 * comparison of two sources and keeps a pointer to the shown window. The helpers that press or
 * read something go through that pointer, so Open has to come before them. Dialogs raised on the
 * way are met by an Answers object, which must exist before the action that raises them and lists
 * its replies in the order the dialogs appear.
 */
#include "ui/analysis/ComparisonWindow.h"

#include <gmock/gmock.h>
#include <wx/treectrl.h>

#include <filesystem>
#include <utility>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/TestPreferences.h"
#include "support/files.h"
#include "support/gui_test.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/panels/MainWindows.h"
#include "ui/widgets/DarkModeListCtrl.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

using Rows = std::vector<std::string>;

// Receptors with these IDs and chemicals.
Bytes MakeReceptors(const std::vector<std::pair<int, int>>& genes, int game = 3) {
  GenomeBuilder builder(game);
  // The chemical is the fourth byte of the body, so {3, 0} and {3, 5} make genes that differ in
  // one field.
  for (const auto& [id, chemical] : genes)
    builder.AddFilled(1, 0, {0, 0, 0, static_cast<std::uint8_t>(chemical)}, {.id = id});
  return builder.GetBytes();
}

struct ComparisonWindowTest : testing::Test {
  TestPreferences preferences;
  TempFolder folder;
  FakeHost host;
  // Built from host and declared after it, so it is also destroyed before it.
  GeneDialogManager dialogs{host};
  std::vector<PanelHost*> mainWindows;
  // Null until Open finds a shown window, and still null when the comparison is refused. Only
  // Destroy ends the window; the fixture doesn't own it in the C++ sense.
  ComparisonWindow* window = nullptr;

  ComparisonWindowTest() {
    preferences.geneCompareOpenMode = 0;
    host.geneDialogs = &dialogs;
    // Both callbacks look at the fixture when they are called, so a later change of mainWindows
    // counts at once. They hold this, which is why the destructor has to replace them.
    SetMainWindows({[this] { return mainWindows; }, [this]() -> PanelHost& { return host; }});
  }
  ~ComparisonWindowTest() override {
    // wx puts off the deletion of a destroyed frame, so Settle runs while the host and the folder
    // are still there.
    if (window) window->Destroy();
    Settle();
    SetMainWindows({});
  }

  PartnerSource Write(const std::string& name, const Bytes& bytes) {
    WriteBytes(folder / name, bytes);
    return {.kind = PartnerSource::Kind::File, .file = {folder / name, {}}};
  }
  // Parses the file afresh, so the host has its own copy that a test can change without touching
  // the file. Putting the host into mainWindows is what lets the window find it.
  PartnerSource OpenInHost(const PartnerSource& file) {
    host.genome = ParseTestGenome(ReadBytes(file.file.path));
    host.source = file.file;
    mainWindows = {&host};
    return {.kind = PartnerSource::Kind::Window, .windowNumber = host.GetWindowNumber()};
  }
  void Open(const PartnerSource& left, const PartnerSource& right) {
    ShowComparison(left, right);
    // Looks through the open top-level windows. If none fits, window keeps its former value.
    for (wxWindow* open : wxTopLevelWindows)
      if (auto* found = dynamic_cast<ComparisonWindow*>(open); found && found->IsShown()) window = found;
  }
  void Choose(const wxString& label) {
    // "View|Refresh Comparison" is split at the bar into the menu and its item. A failed assertion
    // leaves this helper alone, not the test that called it.
    const int id = window->GetMenuBar()->FindMenuItem(label.BeforeFirst('|'), label.AfterFirst('|'));
    ASSERT_NE(id, wxNOT_FOUND) << label;
    Send(*window, wxEVT_MENU, id);
  }
  void Press(const wxString& label) {
    wxWindow* button = wxWindow::FindWindowByLabel(label, window);
    // An event sent from code doesn't meet the check that stops a click on a disabled button.
    ASSERT_TRUE(button && button->IsEnabled()) << label;
    Send(*button, wxEVT_BUTTON, button->GetId());
  }
  void Hide(const wxString& label) { Tick(wxWindow::FindWindowByLabel(label, window)); }

  // "~ Receptor 5 0 1 Order changed"
  Rows Summary() const {
    const auto& list = *FindChild<DarkModeListCtrl>(*window);
    Rows rows;
    for (long row = 0; row < list.GetItemCount(); ++row) {
      std::string text;
      // Takes whatever columns the list has now, so caption columns that a preference turns on
      // appear at the end of each line.
      for (int column = 0; column < list.GetColumnCount(); ++column)
        text += (column == 0 ? "" : " ") + list.GetItemText(row, column).utf8_string();
      rows.push_back(text);
    }
    return rows;
  }
  std::string Status(int field = 0) const {
    return window->GetStatusBar()->GetStatusText(field).utf8_string();
  }
};

}  // namespace

TEST_F(ComparisonWindowTest, KeepsItsResultAndJumpsWhenASwapFails) {
  const PartnerSource left = Write("a.gen", MakeReceptors({{1, 0}, {2, 0}, {3, 0}}));
  const PartnerSource right = Write("b.gen", MakeReceptors({{1, 0}, {3, 5}}));
  Open(left, right);
  const Rows rows = Summary();
  // Receptor 2 stands at position 1 on the left and nowhere on the right. Receptor 3 stands at 2
  // and at 1, with chemical 0 against 5. Receptor 1 is equal and gets no row.
  EXPECT_THAT(rows, ElementsAre("- Receptor 2 1 -- Only in left genome",
                                "~ Receptor 3 2 1 1 field changed (Chemical)"));
  // Without this file the swap can't be done. It should end in one message and leave the old rows,
  // with left still meaning a.gen.
  std::filesystem::remove(right.file.path);
  {
    const Answers answers{Answers::Press(wxID_OK)};
    Choose(L"View|Swap Left and Right Genomes");
  }
  EXPECT_EQ(Summary(), rows);
  Press(L"Show in Left Genome");
  EXPECT_EQ(host.openedFiles, std::vector<wxString>{wxString::FromUTF8(left.file.path)});
  EXPECT_TRUE(host.wentTo.empty()) << "the fake window opens nothing";

  // Now a main window holds a.gen, so the button jumps there instead of opening the file: to
  // position 1, that of receptor 2 in the first row.
  OpenInHost(left);
  Press(L"Show in Left Genome");
  EXPECT_THAT(host.wentTo, ElementsAre(1));

  // With the file back the same command works, and each row is mirrored: minus turns to plus, and
  // positions 2 1 to 1 2.
  Write("b.gen", MakeReceptors({{1, 0}, {3, 5}}));
  Choose(L"View|Swap Left and Right Genomes");
  EXPECT_THAT(Summary(), ElementsAre("+ Receptor 2 -- 1 Only in right genome",
                                     "~ Receptor 3 1 2 1 field changed (Chemical)"));
}

TEST_F(ComparisonWindowTest, FoldsTheFirstDetailsByKey) {
  Open(Write("a.gen", MakeReceptors({{1, 0}})), Write("b.gen", MakeReceptors({{1, 5}})));
  auto* tree = FindChild<wxTreeCtrl>(*window);
  wxTreeItemIdValue cookie;
  const wxTreeItemId first = tree->GetFirstChild(tree->GetRootItem(), cookie);
  ASSERT_TRUE(first.IsOk() && tree->IsExpanded(first));
  // The event goes straight to the tree, so the test doesn't depend on the keyboard focus.
  wxKeyEvent minus(wxEVT_CHAR);
  minus.m_keyCode = '-';
  tree->ProcessWindowEvent(minus);
  EXPECT_FALSE(tree->IsExpanded(first));
}

TEST_F(ComparisonWindowTest, KeepsCaptionsThatAFileCantReplace) {
  const PartnerSource file = Write("walk.gen", ReadBytes(SamplePath("sample-c3.gen")));
  Write("walk.gno", ReadBytes(SamplePath("sample-c3.gno")));
  for (const wchar_t* column : {L"leftcaption", L"rightcaption"})
    preferences.SetCompareColumnVisible(L"Summary", column, true);
  const PartnerSource open = OpenInHost(file);
  LoadCaptions(*host.genome, file.file);
  // Changes the host's copy alone. It now differs from its own file in one field, which gives the
  // single row and the "unsaved changes" in the title.
  host.genome->GetGene(4)->generation = 9;
  Open(open, file);
  EXPECT_EQ(window->GetTitle(), L"Gene Compare - walk (unsaved changes) vs walk");
  const Rows rows{"~ Appearance 4 4 4 1 field changed (Generation) Striped back Striped back"};
  EXPECT_EQ(Summary(), rows);

  Write("text.gno", ToBytes("no captions"));
  {
    // Two replies: the file picker, then the message about a file without captions. The captions
    // shown before must survive it.
    const Answers answers{Answers::PickFile(wxString::FromUTF8(folder / "text.gno")),
                          Answers::Press(wxID_OK)};
    Choose(L"Captions|Load Left Captions...");
  }
  Hide(L"Hide position-only changes");  // fills the list again
  EXPECT_EQ(Summary(), rows);

  // A proper caption file raises no message, so one reply is enough.
  const Answers answers{Answers::PickFile(wxString::FromUTF8(folder / "walk.gno"))};
  Choose(L"Captions|Load Left Captions...");
  EXPECT_EQ(Summary(), rows);
}

TEST_F(ComparisonWindowTest, HidesUpdateTimes) {
  const auto makeLobe = [](int updateTime, bool isFirst) {
    // The last byte is the update time, 3 on the left against 7 on the right.
    const Bytes lobe{'b', 'o', 'd', 'y', 0, static_cast<std::uint8_t>(updateTime)};
    GenomeBuilder builder(3);
    if (isFirst) builder.AddFilled(0, 0, lobe);
    // The lobe stands before or behind two receptors, at position 0 or 2. The receptors keep their
    // order, so the lobe alone counts as moved.
    builder.AddBlank(1, 0).AddBlank(1, 0, {.id = 1});
    if (!isFirst) builder.AddFilled(0, 0, lobe);
    return builder.GetBytes();
  };
  const PartnerSource left = Write("a.gen", makeLobe(3, true));
  const struct {
    bool hasMoved;
    Rows rows;
  } cases[] = {{false, {}}, {true, {"~ Brain Lobe 0 0 2 Order changed"}}};
  for (const auto& [hasMoved, rows] : cases) {
    Open(left, Write("b.gen", makeLobe(7, !hasMoved)));
    EXPECT_THAT(Summary(), ElementsAre(HasSubstr("1 field changed (Update Time)")));
    Hide(L"Hide brain update time changes");
    EXPECT_EQ(Summary(), rows);
    // The status bar goes on counting the whole result: the lobe remains modified, not reordered,
    // even when its row is hidden or shown as a move.
    EXPECT_THAT(Status(), HasSubstr("Modified: 1 | Reordered: 0"));
    Hide(L"Hide position-only changes");
    EXPECT_EQ(Summary(), Rows());
    // Clears the pointer as well, or the destructor would destroy the last window a second time.
    std::exchange(window, nullptr)->Destroy();
  }
}

TEST_F(ComparisonWindowTest, ReadsEveryKindOfFile) {
  const auto open = [&](const std::string& name) {
    const PartnerSource source{.kind = PartnerSource::Kind::File, .file = {SamplePath(name), {}}};
    Open(source, source);
    EXPECT_EQ(Status(1), "100.0% similar") << name;
  };
  for (const char* name : {"sample-c1.egg", "sample.exp", "sample.exp2", "sample.creature"}) {
    open(name);
    std::exchange(window, nullptr)->Destroy();
  }
  for (const char* name : {"sample-c2.egg", "sample.agents"}) {  // two genomes each
    const auto takeFirst = Answers::Operate([](wxDialog& dialog) { Send(dialog, wxEVT_BUTTON, wxID_OK); });
    {
      // Each side asks for its genome, even though both name the same file. The replies end with
      // this block, before the refresh that must not ask.
      const Answers answers{takeFirst, takeFirst};
      open(name);
    }
    Choose(L"View|Refresh Comparison");  // doesn't ask again
    std::exchange(window, nullptr)->Destroy();
  }
}

TEST_F(ComparisonWindowTest, TellsWhetherAReportWasWritten) {
  const PartnerSource file = Write("a.gen", MakeReceptors({{1, 0}}));
  Open(file, file);
  const auto expect = [](const wxString& title) {
    return [title](wxDialog& dialog) {
      EXPECT_EQ(dialog.GetTitle(), title);
      return wxID_OK;
    };
  };
  {
    const Answers answers{Answers::PickFile(wxString::FromUTF8(folder / "report.csv")),
                          expect(L"Export Complete")};
    Choose(L"File|Export as CSV...");
  }
  const Bytes report = ReadBytes(folder / "report.csv");
  EXPECT_THAT(std::string(report.begin(), report.end()), StartsWith("\"Difference Type\",\"Gene Type\","));
  // Linux lets nobody create a file in /proc, so this export has to fail.
  const Answers answers{Answers::PickFile(L"/proc/report.html"), expect(L"Export Error")};
  Choose(L"File|Export as HTML...");
}

TEST_F(ComparisonWindowTest, RefusesGenomesOfTwoGames) {
  const Answers answers{Answers::Press(wxID_OK)};
  // The left genome is for game 2, the right one for the default, 3.
  Open(Write("a.gen", MakeReceptors({{1, 0}}, 2)), Write("b.gen", MakeReceptors({{1, 0}})));
  EXPECT_EQ(window, nullptr);
}
