/*
 * Drives the gene list panel with selections, commands, title clicks and simulated keys, then
 * reads the rows back as a string with one letter per gene. Selections are given as indices in the
 * genome, which differ from row numbers once the list is sorted or filtered. Answers to dialogs
 * are queued before the call that opens them, in the order in which they will be asked. Tests with
 * real keys first wait for an active window, and then wait again for the effect of what they sent.
 */
#include "ui/editor/GeneEditorPanel.h"

#include <gmock/gmock.h>
#include <wx/textdlg.h>
#include <wx/uiaction.h>

#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/editor/ChromosomeBadge.h"
#include "ui/editor/GeneListCommands.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/paste/ListWindow.h"
#include "ui/widgets/ToWx.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The descriptions in the order of the rows.
std::string GetRows(ListWindow& window) {
  std::string rows;
  const VirtualGeneListCtrl& list = window.panel->GetList();
  for (long row = 0; row < list.GetItemCount(); ++row) rows += FromWx(list.GetItemText(row, 8));
  return rows;
}

void ClickColumn(ListWindow& window, GeneColumn column) {
  // The event is handled before ProcessWindowEvent returns, so callers can read the new order at
  // once.
  wxListEvent event(wxEVT_LIST_COL_CLICK, window.panel->GetList().GetId());
  event.m_col = static_cast<int>(column);
  event.SetEventObject(&window.panel->GetList());
  window.panel->GetList().ProcessWindowEvent(event);
}

void Select(ListWindow& window, const std::vector<std::size_t>& genes) {
  window.panel->SelectGenes(genes, EditHost::Scroll::Keep);
}

Answers::Answer Type(const wxString& text) {
  return [text](wxDialog& dialog) {
    // A dialog of another kind makes this cast throw, so the text cannot end up in the wrong
    // question.
    dynamic_cast<wxTextEntryDialog&>(dialog).SetValue(text);
    return wxID_OK;
  };
}

// The question stays, with the text, until the last of them.
Answers::Answer TypeInTurn(std::vector<wxString> texts) {
  // A refused text opens a message while Send is still running. The caller therefore queues one
  // kRefused for each text but the last, after this answer.
  return Answers::Operate([texts](wxDialog& dialog) {
    auto* field = FindChild<wxTextCtrl>(dialog);
    for (const wxString& text : texts) {
      EXPECT_TRUE(dialog.IsShown());
      field->SetValue(text);
      Send(dialog, wxEVT_BUTTON, wxID_OK);
      EXPECT_EQ(field->GetValue(), text);
    }
  });
}
const Answers::Answer kRefused = Answers::Press(wxID_OK);  // "Invalid Input"

TEST(GeneEditorPanel, MovesTheSelectedGenes) {
  // Selected genes keep their genome order, so {9, 4} goes to the top as "EJ". Neighbours move as
  // a block: E and F step over G, while H steps over I. A move stops at the edge, so B goes up one
  // place instead of ten, and A at the top does not move at all.
  const struct {
    std::vector<std::size_t> selected;
    int command;
    const char* order;
  } cases[] = {
      {{0, 1, 2}, GeneListCommand::MoveToBottom, "DEFGHIJABC"},
      {{9, 4}, GeneListCommand::MoveToTop, "EJABCDFGHI"},
      {{4, 5, 7}, GeneListCommand::MoveDown, "ABCDGEFIHJ"},
      {{1}, GeneListCommand::MoveUp10, "BACDEFGHIJ"},
      {{0}, GeneListCommand::MoveUp, "ABCDEFGHIJ"},
  };
  for (const auto& each : cases) {
    ListWindow window(MakeLetters("ABCDEFGHIJ"));
    Select(window, each.selected);
    RunGeneListCommand(*window.panel, each.command);
    EXPECT_EQ(GetRows(window), each.order);
    std::string moved;
    // The rows are unsorted here, so an index in the genome is also a place in the expected
    // string.
    for (const std::size_t gene : window.panel->GetSelectedGeneIndices()) moved += each.order[gene];
    EXPECT_EQ(moved.size(), each.selected.size());
    for (const std::size_t gene : each.selected) EXPECT_NE(moved.find("ABCDEFGHIJ"[gene]), moved.npos);
    // A move that changes nothing must not leave an undo step.
    EXPECT_EQ(window.undo.CanUndo(), each.order != std::string("ABCDEFGHIJ"));
    window.undo.Undo();
    EXPECT_EQ(GetRows(window), "ABCDEFGHIJ");
  }
}

TEST(GeneEditorPanel, MovesAGeneToATypedPosition) {
  ListWindow window(MakeLetters("ABCDEFGHIJ"));
  Select(window, {1});
  // Ten genes have the positions 0 to 9, so "10" is just past the end. Three texts are refused,
  // and then B goes to position 3.
  Answers answers{TypeInTurn({wxS("12abc"), wxS("10"), wxS("-1"), wxS("3")}), kRefused, kRefused, kRefused};
  window.panel->AskForPosition();
  EXPECT_EQ(GetRows(window), "ACDBEFGHIJ");
}

TEST(GeneEditorPanel, SortsByColumnsAndKeepsTheSelection) {
  ListWindow window(MakeLetters("CADB"));
  Select(window, {1, 2});
  ClickColumn(window, GeneColumn::Description);
  EXPECT_EQ(GetRows(window), "ABCD");
  ClickColumn(window, GeneColumn::Description);
  EXPECT_EQ(GetRows(window), "DCBA");
  // Still D and A, now in the order of the rows: D is gene 2 and comes first when sorted
  // downwards.
  EXPECT_THAT(window.panel->GetSelectedGeneIndices(), ElementsAre(2, 1));
  ClickColumn(window, GeneColumn::Position);
  EXPECT_EQ(GetRows(window), "CADB");
  // SortBy without an offset means column 0, the position. The list is already sorted by it, so
  // this turns the order round.
  RunGeneListCommand(*window.panel, GeneListCommand::SortBy);
  EXPECT_EQ(GetRows(window), "BDAC");
}

TEST(GeneEditorPanel, KeepsSelectionAndPlaceWhileTheGenomeChanges) {
  ListWindow window(MakeLetters(std::string(200, 'A')));
  window.SetSize(700, 400);
  window.Show();
  VirtualGeneListCtrl& list = window.panel->GetList();
  ASSERT_TRUE(WaitFor([&] { return list.GetCountPerPage() > 5; }));
  window.panel->SelectGeneByNumber(100);
  // Also when the desktop opens the window only now, from nothing to its size.
  list.SetSize(500, 0);
  Settle();
  list.SetSize(500, 300);
  ASSERT_TRUE(WaitFor([&] { return list.GetTopItem() > 50; }));
  const long top = list.GetTopItem();
  EXPECT_LT(top, 100);
  // Gene 3 is above the visible rows, and a change there must not scroll the list.
  window.genome->NotifyChanged(3);
  EXPECT_EQ(list.GetTopItem(), top);
  EXPECT_THAT(window.panel->GetSelectedGeneIndices(), ElementsAre(100));

  window.genome->RemoveGene(3);  // the same gene, one place further up
  EXPECT_THAT(window.panel->GetSelectedGeneIndices(), ElementsAre(99));
  {
    // The list keeps its old count until the batch goes out of scope, hence the inner block.
    const GenomeBatch batch(*window.genome);
    window.genome->RemoveGene(3);
    EXPECT_EQ(list.GetItemCount(), 199);
  }
  EXPECT_EQ(list.GetItemCount(), 198);

  ClickColumn(window, GeneColumn::Id);
  // After sorting, the top row is no longer the gene of that number, so the list has to translate
  // it. With the highest ID the gene sorts to the end, and the view must follow it because it is
  // selected.
  const std::size_t changed = *list.GetGeneIndex(list.GetTopItem());
  Select(window, {changed});
  window.genome->GetGene(changed)->gene_id = 255;
  window.genome->NotifyChanged(changed);
  EXPECT_GT(list.GetTopItem(), 150);  // it went to the end
  window.panel->SetFilterText(wxS("none"));
  window.panel->HideFilterBar();

  // 198 genes are left, so 198 is one past the last number. Both calls open a message that has to
  // be closed.
  Answers answers{Answers::Press(wxID_OK), Answers::Press(wxID_OK)};
  window.panel->SelectGeneByNumber(198);
  window.panel->SelectGeneByNumber(-1);
}

TEST(GeneEditorPanel, LeavesNoGapAboveTheFirstGene) {
  ListWindow window(MakeLetters(std::string(60, 'A')));
  window.SetSize(700, 400);
  window.Show();
  VirtualGeneListCtrl& list = window.panel->GetList();
  ASSERT_TRUE(WaitFor([&] { return window.IsActive() && list.GetCountPerPage() > 5; }));
  ASSERT_TRUE(WaitUntilDrawn(list));
  const auto getTop = [&] {
    wxRect first;
    list.GetItemRect(0, first);
    return first.y;
  };
  // Taken before scrolling, this is the lowest place where the first row may ever be. Scrolled
  // rows have a smaller y.
  const int top = getTop();
  list.EnsureVisible(59);
  {
    // In a batch the list meets the drop from 60 to 20 genes at once, while its scroll position
    // still belongs to the longer list.
    const GenomeBatch batch(*window.genome);
    while (window.genome->GetGeneCount() > 20) window.genome->RemoveGene(0);
  }
  Settle();
  EXPECT_LE(getTop(), top);
  EXPECT_TRUE(list.IsInView(19));  // still at the end

  list.EnsureVisible(19);
  const int page = list.GetCountPerPage();
  window.SetSize(700, 500);
  ASSERT_TRUE(WaitFor([&] { return list.GetCountPerPage() > page; }));
  EXPECT_TRUE(WaitFor([&] { return getTop() <= top; }));
}

TEST(GeneEditorPanel, FiltersWhenTheUserPausesTyping) {
  ListWindow window(MakeLetters("AXCX"));
  Select(window, {3});
  window.panel->ShowFilterBar();
  auto* box = dynamic_cast<wxTextEntry*>(wxWindow::FindWindowByName(wxS("searchCtrl"), window.panel));
  ASSERT_TRUE(box);
  box->SetValue(wxS("x"));
  // Typing only starts the delay, so the rows change later. Clearing the box below takes effect at
  // once.
  EXPECT_EQ(GetRows(window), "AXCX");
  EXPECT_TRUE(WaitFor([&] { return GetRows(window) == "XX"; }));
  EXPECT_THAT(window.panel->GetSelectedGeneIndices(), ElementsAre(3));
  box->SetValue(wxString());
  EXPECT_EQ(GetRows(window), "AXCX");

  // The IDs start at 1, so 2 and 3 belong to the genes 1 and 2. The box shows the text without its
  // key.
  window.panel->SetFilterText(wxS("ID:2-3"));
  EXPECT_EQ(GetRows(window), "XC");
  EXPECT_EQ(box->GetValue(), wxS("2-3"));
  Select(window, {1});
  // An unknown key is searched for as plain text and stays in the box. Nothing matches, so the
  // selection is empty, but it comes back with the rows when the bar is hidden.
  window.panel->SetFilterText(wxS("no:key"));
  EXPECT_EQ(box->GetValue(), wxS("no:key"));
  EXPECT_THAT(window.panel->GetSelectedGeneIndices(), IsEmpty());
  window.panel->HideFilterBar();
  EXPECT_EQ(GetRows(window), "AXCX");
  EXPECT_THAT(window.panel->GetSelectedGeneIndices(), ElementsAre(1));
}

TEST(GeneEditorPanel, RenamesAndRenumbers) {
  ListWindow window(MakeLetters("ABC"));
  Select(window, {1});
  // CanUndo stays true after the first real edit, so the cases that must change nothing have to
  // run first.
  const auto run = [&](int command, std::initializer_list<Answers::Answer> answers) {
    const Answers scope(answers);
    RunGeneListCommand(*window.panel, command);
    return window.undo.CanUndo();
  };
  EXPECT_FALSE(run(GeneListCommand::Rename, {Type(wxS("B"))}));
  EXPECT_FALSE(run(GeneListCommand::Rename, {Type(wxString())}));
  // Three texts are refused, and 2 is the ID that the gene already has, so no step is recorded.
  EXPECT_FALSE(run(GeneListCommand::ChangeId, {TypeInTurn({wxS("256"), wxS("-1"), wxS("abc"), wxS("2")}),
                                               kRefused, kRefused, kRefused}));
  // Gene C already has ID 3, so the dialog asks once more, and No stops the change.
  EXPECT_FALSE(run(GeneListCommand::ChangeId, {Type(wxS("3")), Answers::Press(wxID_NO)}));

  EXPECT_TRUE(run(GeneListCommand::Rename, {Type(wxS("X"))}));
  // Read as a decimal number, this is 7. The gene itself is checked below, because the rename
  // alone would make CanUndo true.
  EXPECT_TRUE(run(GeneListCommand::ChangeId, {Type(wxS("007"))}));
  EXPECT_EQ(GetRows(window), "AXC");
  EXPECT_EQ(window.genome->GetGene(1)->gene_id, 7);
}

TEST(GeneEditorPanel, DeletesInOneStep) {
  ListWindow window(MakeLetters("ABCDEFGH"));
  Select(window, {4, 1, 3});
  {
    Answers answers{Answers::Press(wxID_NO), Answers::Press(wxID_YES)};
    window.panel->DeleteSelectedGenes();
    EXPECT_EQ(GetRows(window), "ABCDEFGH");
    window.panel->DeleteSelectedGenes();
  }
  EXPECT_EQ(GetRows(window), "ACFGH");
  EXPECT_EQ(window.panel->GetList().GetFocusedRow(), 2);  // on the gene below the one that had it
  EXPECT_EQ(window.undo.GetUndoName(), "Delete Multiple Genes");
  window.undo.Undo();
  EXPECT_EQ(GetRows(window), "ABCDEFGH");
  EXPECT_THAT(window.panel->GetSelectedGeneIndices(), ElementsAre(1, 3, 4));

  // The list starts sorted by position, so one click reverses it. Below E comes D, which is gene
  // 3.
  ClickColumn(window, GeneColumn::Position);
  Select(window, {4});
  Answers answers{Answers::Press(wxID_YES)};
  window.panel->DeleteSelectedGenes();
  EXPECT_EQ(GetRows(window), "HGFDCBA");
  EXPECT_THAT(window.panel->GetSelectedGeneIndices(), ElementsAre(3));  // the next row
}

TEST(GeneEditorPanel, OffersWhatFitsTheSelection) {
  ListWindow window(MakeLetters("ABC"));
  // The menu is built from the current selection, so it is made anew for each question. A missing
  // item gives an empty text, a disabled one ends in "(grey)".
  const auto find = [&](int command) {
    const std::unique_ptr<wxMenu> menu = MakeGeneListMenu(*window.panel);
    const wxMenuItem* item = menu->FindItem(command);
    return item ? FromWx(item->GetItemLabelText()) + (item->IsEnabled() ? "" : " (grey)") : "";
  };
  EXPECT_EQ(find(GeneListCommand::Edit), "");
  EXPECT_EQ(find(GeneListCommand::Delete), "Delete Genes (grey)");
  Select(window, {0});
  EXPECT_EQ(find(GeneListCommand::Edit), "Edit Gene");
  EXPECT_EQ(find(GeneListCommand::Delete), "Delete Gene");
  EXPECT_EQ(find(GeneListCommand::BatchEditAll), "");
  EXPECT_EQ(find(GeneListCommand::MoveUp), "Up (grey)");
  Select(window, {0, 1});
  EXPECT_EQ(find(GeneListCommand::Edit), "Edit Gene (grey)");
  EXPECT_EQ(find(GeneListCommand::BatchEditAll), "Batch Edit All Fields for 2 Genes");
}

// The filter follows typing a little later, when the menu may be open.
TEST(GeneEditorPanel, OpensItsMenuForOneGene) {
  ListWindow window(MakeLetters("ABCDEFGH"));
  window.Show();
  ASSERT_TRUE(WaitFor([&] { return window.IsActive(); }));
  Select(window, {7});
  // Opening the menu blocks until it closes, so this is queued first and runs while the menu is
  // open. The filter moves gene 7 from row 7 to row 0, yet the menu must still belong to it.
  // Without Escape the test would hang.
  window.CallAfter([&] {
    window.panel->SetFilterText(wxS("H"));
    EXPECT_EQ(window.panel->GetMenuGene(), 7u);
    wxUIActionSimulator().Char(WXK_ESCAPE);
  });
  VirtualGeneListCtrl& list = window.panel->GetList();
  // Without a position the event counts as coming from the keyboard, so the panel has to find the
  // gene by itself.
  wxContextMenuEvent menuKey(wxEVT_CONTEXT_MENU, list.GetId());
  list.ProcessWindowEvent(menuKey);
}

// With real keys, as a user without a mouse has it.
TEST(GeneEditorPanel, ItsBadgeOpensTheChromosomeMapUnlessItIsHidden) {
  TestPreferences preferences;
  ListWindow window(MakeLetters("AB"));
  auto& badge = *FindChild<ChromosomeBadge>(*window.panel);
  EXPECT_TRUE(badge.IsShown());
  wxMouseEvent click(wxEVT_LEFT_UP);
  // The second click must not open a second map.
  for (int i = 0; i < 2; ++i) badge.ProcessWindowEvent(click);
  EXPECT_EQ(GetGenomeViews(*window.panel->GetHost()).size(), 1u);
  preferences.displayGeneBadge = false;
  window.panel->ReloadAppearance();
  EXPECT_FALSE(badge.IsShown());
}

TEST(GeneEditorPanel, WorksWithTheKeyboardAlone) {
  ListWindow window(MakeLetters("ABCDEFGH"));
  window.SetSize(700, 400);
  window.Show();
  VirtualGeneListCtrl& list = window.panel->GetList();
  ASSERT_TRUE(WaitFor([&] { return window.IsActive() && list.GetCountPerPage() > 5; }));
  list.SetFocus();
  Settle();
  const auto press = [](int key, int modifiers = wxMOD_NONE) {
    wxUIActionSimulator().Char(key, modifiers);
    Settle();
  };
  const wxWindow* edit = wxWindow::FindWindowById(GeneListCommand::Edit, window.panel);
  // Shift extends from gene 4: down gives 4 and 5, up gives 4 alone, and up again gives 3 and 4.
  Select(window, {4});  // as a jump to a gene does
  press(WXK_DOWN, wxMOD_SHIFT);
  press(WXK_UP, wxMOD_SHIFT);
  press(WXK_UP, wxMOD_SHIFT);
  EXPECT_TRUE(WaitFor([&] {
    return window.panel->GetSelectedGeneIndices() == std::vector<std::size_t>{3, 4};
  }));
  // Alt moves the focus without selecting, from row 3 to row 6, where Space adds that gene.
  press(WXK_DOWN, wxMOD_ALT);
  press(WXK_DOWN, wxMOD_ALT);
  press(WXK_DOWN, wxMOD_ALT);
  press(WXK_SPACE);
  EXPECT_TRUE(WaitFor([&] {
    return window.panel->GetSelectedGeneIndices() == std::vector<std::size_t>{3, 4, 6};
  }));
  Select(window, {0});
  press(WXK_DOWN);
  EXPECT_TRUE(WaitFor([&] { return edit->IsEnabled(); }));
  press(WXK_DOWN, wxMOD_SHIFT);
  EXPECT_TRUE(WaitFor([&] { return window.panel->GetSelectedGeneIndices().size() == 2; }));
  EXPECT_TRUE(WaitFor([&] { return !edit->IsEnabled(); }));
  // B and C are selected, and together they step over D.
  press(WXK_DOWN, wxMOD_CONTROL);
  EXPECT_TRUE(WaitFor([&] { return GetRows(window) == "ADBCEFGH"; })) << GetRows(window);
  {
    Answers answers{Answers::Press(wxID_YES)};
    press(WXK_DELETE);
    EXPECT_TRUE(WaitFor([&] { return GetRows(window) == "ADEFGH"; })) << GetRows(window);
  }
  press(WXK_DOWN);  // on from where the genes were
  EXPECT_TRUE(WaitFor([&] { return window.panel->GetSelectedGeneIndices() == std::vector<std::size_t>{3}; }));
  {
    Answers answers{Type(wxS("X"))};
    press(WXK_F2);
    EXPECT_TRUE(WaitFor([&] { return GetRows(window) == "ADEXGH"; })) << GetRows(window);
  }
  // This opens the filter bar with the focus in its box, so the next key is typed there. Escape
  // must clear the filter and return the focus to the list.
  press('F', wxMOD_CONTROL);
  press('H');
  EXPECT_TRUE(WaitFor([&] { return GetRows(window) == "H"; })) << GetRows(window);
  press(WXK_ESCAPE);
  EXPECT_TRUE(WaitFor([&] { return GetRows(window) == "ADEXGH" && list.HasFocus(); }));
  press('A', wxMOD_CONTROL);
  EXPECT_TRUE(WaitFor([&] { return window.panel->GetSelectedGeneIndices().size() == 6; }));
}

}  // namespace
