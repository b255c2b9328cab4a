/*
 * Checks dragging genes within a list, between windows and between two running programs, and
 * dropping files onto a list. Some tests move the real pointer, so their windows must be shown at
 * known places and rows are turned into screen coordinates. Others call the drop target directly,
 * which allows states that are hard to reach with a pointer, such as an open dialog or a missing
 * genome.
 */
#include "ui/editor/GeneDragAndDrop.h"

#include <wx/dnd.h>
#include <wx/process.h>

#include <filesystem>
#include <iostream>

#include "ListWindow.h"
#include "support/RealPointer.h"
#include "support/gui_test.h"
#include "ui/editor/VirtualGeneListCtrl.h"

namespace {

void ShowWindow(ListWindow& window, const wxPoint& place) {
  ShowWindowAt(window, {place, wxSize(600, 400)});
}

// Returns a screen point halfway down the row, a little way in from the left edge of the list.
wxPoint FindRow(ListWindow& window, long row) {
  wxRect rect;
  EXPECT_TRUE(window.panel->GetList().GetItemRect(row, rect));
  return window.panel->GetList().ClientToScreen(wxPoint(60, rect.y + rect.height / 2));
}

}  // namespace

TEST(GeneDragAndDrop, MovesGenesWithinTheList) {
  ListWindow window(MakeLetters("ABCDEFGHIJ"));
  ShowWindow(window, {50, 50});
  // B is dropped on G and lands behind it, as the rows between move up by one.
  Drag(FindRow(window, 1), FindRow(window, 6));
  EXPECT_EQ(window.GetOrder(), "ACDEFGBHIJ");

  // Each by as many rows as the one that the pointer holds.
  auto* relative = dynamic_cast<wxCheckBox*>(wxWindow::FindWindowByLabel(wxS("Relative Drag"), &window));
  relative->SetValue(true);
  // The order is now ACDEFGBHIJ, so C and E are selected. E is pulled from row 3 to row 5, and C
  // moves by the same two rows from 1 to 3.
  window.SelectGenes({1, 3}, EditHost::Scroll::Keep);
  Drag(FindRow(window, 3), FindRow(window, 5));
  EXPECT_EQ(window.GetOrder(), "ADFCGEBHIJ");
}

// The genome is exchanged after the drag has begun, so the rows being dragged no longer belong to
// what the list shows at the drop.
TEST(GeneDragAndDrop, LeavesAGenomeAloneThatWasLoadedMeanwhile) {
  ListWindow window(MakeLetters("ABCDEFGHIJ"));
  ShowWindow(window, {50, 50});
  std::unique_ptr<Genome> next = MakeLetters("KLMNOPQRST");
  window.panel->GetList().Bind(wxEVT_LIST_BEGIN_DRAG, [&](wxListEvent& event) {
    // Queued so that it runs when the drag is under way. The old genome stays alive in the swapped
    // pointer until the test ends.
    window.CallAfter([&] {
      window.panel->SetGenome(next.get());
      std::swap(window.genome, next);
    });
    // Lets the list's own handler run as well; without it no drag would start.
    event.Skip();
  });
  Drag(FindRow(window, 1), FindRow(window, 6));
  EXPECT_EQ(window.GetOrder(), "KLMNOPQRST");
}

class GeneDragToAnotherWindow : public testing::Test {
 protected:
  // An appearance gene, then what was dropped, then the other appearance gene.
  void ExpectDropped(const std::string& letters) {
    // The genes may arrive some time after the pointer is released, so the order is waited for.
    EXPECT_TRUE(WaitFor([&] { return target.GetOrder() == letters; })) << target.GetOrder();
    // The target's own two genes add no letters to the order. Their subtype 2 at the front and a 6
    // behind it show that the drop went between them.
    EXPECT_EQ(target.genome->GetGene(0)->subtype, 2);
    EXPECT_EQ(target.genome->GetGene(1)->subtype, 6);
  }

  // The windows are 600 wide, so the source ends at 620 and the target starts at 640 without
  // covering it.
  const wxPoint sourcePlace{20, 30}, targetPlace{640, 30};
  ListWindow target{GenomeBuilder(3).AddBlank(2, 2).AddBlank(2, 2).Build()};
};

TEST_F(GeneDragToAnotherWindow, CopiesTheSelectedGenes) {
  ListWindow source(MakeLetters("ABC"));
  ShowWindow(source, sourcePlace);
  ShowWindow(target, targetPlace);
  source.SelectGenes({0, 1}, EditHost::Scroll::Keep);
  Drag(FindRow(source, 1), FindRow(target, 0));
  ExpectDropped("AB");
  // A drag to another window copies: the source keeps its genes and also its selection.
  EXPECT_EQ(source.GetOrder(), "ABC");
  EXPECT_EQ(source.panel->GetSelectedGeneIndices(), (std::vector<std::size_t>{0, 1}));
}

// The other running copy of the program, started by the test below.
TEST_F(GeneDragToAnotherWindow, DISABLED_OtherProgram) {
  ListWindow source(MakeLetters("ABC"));
  ShowWindow(source, sourcePlace);
  // Ending the line with a flush sends it through the pipe at once; the waiting test takes it as
  // the sign that the window is up.
  std::cout << "ready" << std::endl;
  // The condition is never true, so the window stays for half a minute unless the process is ended
  // before.
  WaitFor([] { return false; }, std::chrono::seconds(30));
}

TEST_F(GeneDragToAnotherWindow, CopiesGenesOfAnotherProgram) {
  auto* other = new wxProcess;  // deletes itself at the end
  other->Redirect();
  // Runs this same test binary again with a filter for the disabled test. The brief output leaves
  // out the usual progress lines, which could be mistaken for the ready sign.
  const long id =
      wxExecute(std::filesystem::read_symlink("/proc/self/exe").wstring() +
                    L" --gtest_also_run_disabled_tests --gtest_filter=*OtherProgram --gtest_brief=1",
                wxEXEC_ASYNC, other);
  ASSERT_GT(id, 0);
  ASSERT_TRUE(WaitFor([&] { return other->IsInputAvailable(); }));
  ShowWindow(target, targetPlace);
  // The rows of the other program cannot be asked for their place. Its window has the same size
  // and layout, so row 1 of the target is measured and shifted by the distance between the
  // windows.
  Drag(FindRow(target, 1) + (sourcePlace - targetPlace), FindRow(target, 0));
  ExpectDropped("B");
  // Ends the other program, which would otherwise keep its window open until its wait runs out.
  wxProcess::Kill(static_cast<int>(id), wxSIGTERM);
  WaitFor([&] { return !wxProcess::Exists(static_cast<int>(id)); });
}

TEST(GeneDragAndDrop, OpensADroppedFile) {
  ListWindow window(MakeLetters("ABC"));
  wxWindow& source = *window.CreateStatusBar();
  ShowWindow(window, {50, 50});
  // Turns the status bar into a source of files: the first motion with the button held starts a
  // drag that lasts until the drop.
  source.Bind(wxEVT_MOTION, [&](wxMouseEvent& event) {
    if (!event.LeftIsDown()) return;
    wxFileDataObject file;
    // The blank in the path checks that it survives the way through the drag data. The window only
    // records the path, so the file need not exist.
    file.AddFile(wxS("/a b.gen"));
    wxDropSource(file, &source).DoDragDrop();
  });
  Drag(source.ClientToScreen(wxPoint(60, 5)), FindRow(window, 1));
  EXPECT_TRUE(WaitFor([&] { return window.openedFiles == std::vector<wxString>{wxS("/a b.gen")}; }));
  EXPECT_EQ(window.GetOrder(), "ABC");
}

TEST(GeneDragAndDrop, ScrollsWhileThePointerRestsNearTheEdge) {
  ListWindow window(MakeLetters(std::string(200, 'A')));
  ShowWindow(window, {50, 50});
  VirtualGeneListCtrl& list = window.panel->GetList();
  wxDropTarget& target = *list.GetDropTarget();
  // One call is enough: the list has to go on scrolling by itself while no further motion is
  // reported.
  target.OnDragOver(60, list.GetSize().GetHeight() - 40, wxDragMove);
  EXPECT_TRUE(WaitFor([&] { return list.GetTopItem() > 20; }));
  target.OnDragOver(60, 5, wxDragMove);
  EXPECT_TRUE(WaitFor([&] { return list.GetTopItem() == 0; }));
  // Tells the target that the drag is over, so that nothing keeps scrolling after the test.
  target.OnLeave();
}

TEST(GeneDragAndDrop, RefusesGenesWhileADialogIsOpen) {
  ListWindow window(MakeLetters("ABC"));
  window.Show();
  wxDropTarget& target = *window.panel->GetList().GetDropTarget();
  wxDialog dialog(&window, wxID_ANY, wxS("Question"));
  // ShowModal returns only when the dialog is closed, so the checks are queued to run inside it
  // and then close it themselves.
  dialog.CallAfter([&] {
    EXPECT_EQ(target.OnDragOver(5, 5, wxDragMove), wxDragNone);
    EXPECT_EQ(target.OnData(5, 5, wxDragMove), wxDragNone);
    dialog.EndModal(wxID_OK);
  });
  dialog.ShowModal();
  // The same call is accepted once the dialog is gone, so the refusal came from the dialog.
  EXPECT_EQ(target.OnDragOver(5, 5, wxDragMove), wxDragMove);
  target.OnLeave();
}

// A genome without genes and no genome at all both let the pointer pass over the list, but without
// a genome the drop itself yields nothing.
TEST(GeneDragAndDrop, BearsAnEmptyList) {
  ListWindow window(GenomeBuilder(3).Build());
  window.Show();
  wxDropTarget& target = *window.panel->GetList().GetDropTarget();
  EXPECT_EQ(target.OnDragOver(5, 5, wxDragMove), wxDragMove);
  window.panel->SetGenome(nullptr);
  EXPECT_EQ(target.OnDragOver(5, 5, wxDragCopy), wxDragCopy);
  EXPECT_EQ(target.OnData(5, 5, wxDragCopy), wxDragNone);
}
