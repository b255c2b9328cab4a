/*
 * Tests the viewer that lists the notes of a genome, with gene notes on its first tab and rule
 * notes on its second. The fixture writes notes into a small genome, opens the viewer on a fake
 * host and reads rows and preview from whichever tab is current. Menu commands are sent to the
 * viewer as events and act on the selected row, so a test selects one first.
 */
#include "ui/dialogs/notes/NotesViewerDialog.h"

#include <gmock/gmock.h>
#include <wx/clipbrd.h>
#include <wx/notebook.h>

#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/dialogs/notes/RichTextNotes.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "undo/commands/GeneTextCommand.h"

using testing::ElementsAre;

namespace {

// These are sent without opening a menu, so they must match the ids that the viewer handles.
enum MenuCommand { kEditNote = 8002, kShowGene = 8004, kCopyNote = 8005 };

class NotesViewerDialogTest : public testing::Test {
 protected:
  // The two genes at positions 2 and 3 have the same type, subtype and id, so they share one
  // annotation. Rule notes belong to the lobe with id 7 at position 1.
  NotesViewerDialogTest()
      : host(GenomeBuilder(3)
                 .AddBlank(2, 1)
                 .AddBlank(0, 0, {.id = 7})
                 .AddBlank(2, 6, {.id = 3})
                 .AddBlank(2, 6, {.id = 3})
                 .Build()),
        genome(*host.genome) {
    genome.captions.SetAnnotation(2, 6, 3, "Fur", "{\\rtf1 first {\\b bold}\\par second}");
    genome.ruleNotes.SetNotes(0, 0, 7, 0, {.instructionNotes = {"zero"}, .generalNote = "general"});
    SVNoteStruct fifth;
    // Rule 1 has neither a general note nor a note in slot 0, so its row must show the first text
    // there is.
    fifth.instructionNotes[5] = "five";
    genome.ruleNotes.SetNotes(0, 0, 7, 1, fifth);
    // The notes have to be in the genome by now, because the tests expect them in the list right
    // after opening.
    ShowNotesViewer(host);
    viewer = FindChild<wxDialog>(host);
    notebook = FindChild<wxNotebook>(*viewer);
    Settle();
  }

  DarkModeListCtrl& GetList() { return *FindChild<DarkModeListCtrl>(*notebook->GetCurrentPage()); }
  std::string GetPreview() {
    return FindChild<wxRichTextCtrl>(*notebook->GetCurrentPage())->GetValue().utf8_string();
  }
  std::vector<std::string> GetRows() {
    std::vector<std::string> rows;
    for (long row = 0; row < GetList().GetItemCount(); ++row) {
      std::string cells;
      for (int column = 0; column < GetList().GetColumnCount(); ++column)
        cells += GetList().GetItemText(row, column).utf8_string() + "|";
      rows.push_back(cells);
    }
    return rows;
  }
  // Leaves it to the control to notify the viewer, which then fills the preview.
  void Select(long row) { GetList().SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED); }
  std::string GetNotes() { return genome.captions.GetAnnotation(2, 6, 3).notes; }
  // Opens the editor for the selected note, writes at the caret, which is at the start, and
  // confirms. The answer is set up first because the menu event returns only when that dialog has
  // closed.
  void TypeIntoNotes(const char* text) {
    Answers answers{Answers::Operate([&](wxDialog& dialog) {
      FindChild<wxRichTextCtrl>(dialog)->WriteText(wxString::FromUTF8(text));
      Send(dialog, wxEVT_BUTTON, wxID_OK);
    })};
    Send(*viewer, wxEVT_MENU, kEditNote);
  }

  // Must be declared before genome, which is a reference into the host and is bound in this order.
  FakeHost host;
  Genome& genome;
  wxDialog* viewer;
  wxNotebook* notebook;
};

}  // namespace

TEST_F(NotesViewerDialogTest, ListsAndShowsAllNotes) {
  // Both genes get a row for the one note they share. Rows put the text on a single line, while
  // the preview keeps the line break.
  EXPECT_THAT(GetRows(), ElementsAre("Pigment|2|Fur|first bold second|", "Pigment|3|Fur|first bold second|"));
  Select(1);
  EXPECT_EQ(GetPreview(), "first bold\nsecond");
  notebook->SetSelection(1);
  EXPECT_THAT(GetRows(), ElementsAre("Lobe|1|Init|general|", "Lobe|1|Update|five|"));
  Select(0);
  EXPECT_EQ(GetPreview(), "General Rule Notes:\ngeneral\n\nInstruction Notes:\n  [0] zero\n");
}

TEST_F(NotesViewerDialogTest, CopiesTheTextOfANote) {
  const auto copy = [&] {
    Send(*viewer, wxEVT_MENU, kCopyNote);
    wxTextDataObject text;
    // The clipboard has to be opened for reading and closed again, or the next copy could not open
    // it.
    EXPECT_TRUE(wxTheClipboard->Open() && wxTheClipboard->GetData(text));
    wxTheClipboard->Close();
    return text.GetText().utf8_string();
  };
  Select(0);
  // A gene note is copied as it is stored, with its RTF codes, and not as the preview shows it.
  EXPECT_EQ(copy(), GetNotes());
  notebook->SetSelection(1);
  Select(0);
  EXPECT_EQ(copy(), "General Notes:\ngeneral\n\n[0] zero\n");
}

TEST_F(NotesViewerDialogTest, EditedNotesAreOneStepOfTheUndoHistory) {
  const std::string before = GetNotes();
  Select(1);
  TypeIntoNotes("new ");
  EXPECT_THAT(GetNotes(), testing::HasSubstr("new first"));
  EXPECT_EQ(GetPreview(), "new first bold\nsecond");
  // Editing refills the list, yet the same row must stay selected.
  EXPECT_EQ(GetList().GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED), 1);
  EXPECT_TRUE(host.undo.Undo());
  EXPECT_EQ(GetNotes(), before);
  // The edit was the only step, so one undo empties the history.
  EXPECT_FALSE(host.undo.CanUndo());
}

TEST_F(NotesViewerDialogTest, ShowsNotesWrittenElsewhere) {
  Select(1);
  host.undo.Submit(std::make_unique<EditGeneNotesCommand>(host, 0, "kind"));
  // Writing to the gene at position 3 changes both rows, since the gene at position 2 shares its
  // note.
  host.undo.Submit(std::make_unique<EditGeneNotesCommand>(host, 3, "other"));
  EXPECT_TRUE(WaitFor([&] { return GetList().GetItemCount() == 3; }));
  EXPECT_THAT(GetRows(), ElementsAre("Genus|0|0000 Genus (Header)|kind|", "Pigment|2|Fur|other|",
                                     "Pigment|3|Fur|other|"));
  // The new row on top moves the selected gene from row 1 to row 2; the selection must follow the
  // gene and not the row number.
  EXPECT_EQ(GetList().GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED), 2);
  EXPECT_EQ(GetPreview(), "other");
  host.undo.Undo();
  host.undo.Undo();
  EXPECT_TRUE(WaitFor([&] { return GetList().GetItemCount() == 2; }));
  EXPECT_EQ(GetPreview(), "first bold\nsecond");
}

TEST_F(NotesViewerDialogTest, FollowsTheGeneOfANote) {
  Select(1);
  // The lobe moves to position 3 and the gene of the selected note to position 1, which is where
  // the command must go.
  genome.SwapGenes(1, 3);
  Send(*viewer, wxEVT_MENU, kShowGene);
  EXPECT_THAT(host.wentTo, ElementsAre(1u));

  genome.RemoveGene(1);  // another gene still has the note
  Send(*viewer, wxEVT_MENU, kShowGene);
  EXPECT_THAT(host.wentTo, ElementsAre(1u, 1u));
  // Now no gene with that key is left. The command shows a message instead, and the host isn't
  // asked to go anywhere, so the count stays at two.
  genome.RemoveGene(1);
  Answers answers{Answers::Press(wxID_OK)};
  Send(*viewer, wxEVT_MENU, kShowGene);
  EXPECT_EQ(host.wentTo.size(), 2u);
}

TEST_F(NotesViewerDialogTest, CloseDestroysIt) {
  Send(*viewer->FindWindow(wxID_CLOSE), wxEVT_BUTTON, wxID_CLOSE);
  // Lets a postponed destruction take place; the viewer pointer must not be used afterwards.
  Settle();
  EXPECT_EQ(FindChild<wxDialog>(host), nullptr);
}
