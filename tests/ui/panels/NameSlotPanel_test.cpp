/*
 * Checks the pages that name the numbered slots of a game: adding, renaming, searching, saving and
 * exchanging names by catalogue. A test opens a page in a fake host, queues the answers to the
 * dialogs it expects and then presses buttons by their labels, so the answers must be in the order
 * in which the dialogs appear. The results are read from the list rows, the shared name tables and
 * the bytes of the saved files.
 */
#include "ui/panels/NameSlotPanel.h"

#include <wx/srchctrl.h>
#include <wx/textdlg.h>

#include "support/FakeHost.h"
#include "support/GameFiles.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/panels/VariablesPanel.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

namespace {

// Types a text into a text entry dialog and closes it with OK.
Answers::Answer Type(const wxString& text) {
  // The text is copied into the answer, which is used only when the dialog appears. Casting to a
  // reference throws if a different kind of dialog comes up.
  return [text](wxDialog& dialog) {
    dynamic_cast<wxTextEntryDialog&>(dialog).SetValue(text);
    return wxID_OK;
  };
}

// Holds one open page with its host and list. The destructor takes the genome off the page before
// the host, a member, is destroyed.
struct NamePages : GameFiles {
  std::unique_ptr<FakeHost> host;
  BasePanel* page = nullptr;
  DarkModeListCtrl* list = nullptr;

  template <typename Page, typename... Arguments>
  void Open(int game, Arguments... arguments) {
    // Opening another page replaces the host, so the page before must have given up its genome by
    // then.
    host = std::make_unique<FakeHost>(GenomeBuilder(game).AddBlank(2, 1).Build());
    page = new Page(host.get(), arguments...);
    page->SetGenome(host->GetGenome());
    list = FindChild<DarkModeListCtrl>(*page);
    host->Show();
  }
  ~NamePages() override {
    if (page) page->SetGenome(nullptr);
  }

  // Refreshes the enabled state first and then sends the click directly, without the pointer. A
  // failed assertion ends only this helper, and the test goes on.
  void Press(const wxString& label) const {
    wxWindow* button = wxWindow::FindWindowByLabel(label, page);
    page->UpdateWindowUI(wxUPDATE_UI_RECURSE);
    ASSERT_TRUE(button && button->IsEnabled()) << label;
    Send(*button, wxEVT_BUTTON, button->GetId());
  }
  bool CanPress(const wxString& label) const {
    page->UpdateWindowUI(wxUPDATE_UI_RECURSE);
    return wxWindow::FindWindowByLabel(label, page)->IsEnabled();
  }
  bool Shows(const wxString& text) const { return wxWindow::FindWindowByLabel(text, page) != nullptr; }
  wxString GetRow(long row) const {
    return list->GetItemText(row, 0) + L"|" + list->GetItemText(row, 1) + L"|" + list->GetItemText(row, 2);
  }
};

// Takes chemical 1 from no name to a name and back. A slot without a name shows its number, so its
// row reads "1|1|".
TEST_F(NamePages, ChemicalsGetNamesAndLoseThem) {
  Open<NameSlotPanel>(2, NameFile::Chemicals);
  EXPECT_EQ(list->GetItemCount(), 256);
  EXPECT_TRUE(Shows(L"1 chemical in use, 255 slots free"));
  EXPECT_FALSE(CanPress(L"Add Here"));  // nothing can be named nothing
  EXPECT_FALSE(CanPress(L"Save"));
  EXPECT_FALSE(CanPress(L"Export As Catalogue"));
  {
    // The first answer is the name and the second the description. Blanks around the name are cut
    // off, those around the description are kept, and the ampersand stays a plain character.
    const Answers answers{Type(L"  Gly & cogen "), Type(L" stored ")};
    Press(L"Add");
  }
  EXPECT_EQ(GetRow(1), L"1|Gly & cogen| stored ");
  EXPECT_EQ(list->GetFirstSelected(), 1);
  EXPECT_TRUE(Shows(L"2 chemicals in use, 254 slots free"));
  {
    // The blank name is refused and the row stays as it was; the empty text clears the
    // description; the "1" goes to the second rename.
    const Answers answers{Type(L"  "), Type(L""), Type(L"1")};
    Press(L"Rename");
    EXPECT_EQ(GetRow(1), L"1|Gly & cogen| stored ");
    Press(L"Edit Description");
    // Changes the name behind the page's back, so the rename that follows starts from a name the
    // page did not set.
    SetChemicalCaption(1, "another window", 2);
    Press(L"Rename");  // to what a chemical without a name is called
  }
  EXPECT_EQ(GetRow(1), L"1|1|");
  EXPECT_FALSE(CanPress(L"Save"));
  {
    // Cancelling the second dialog also drops the name typed into the first.
    const Answers answers{Type(L"new"), Answers::Press(wxID_CANCEL)};
    Press(L"Add Here");
  }
  EXPECT_EQ(GetRow(1), L"1|1|");
}

TEST_F(NamePages, ANameThatDoesNotFitIsTypedAgain) {
  Open<NameSlotPanel>(1, NameFile::Poses);
  EXPECT_EQ(list->GetItemCount(), 100);
  // The longest name that is accepted has 32767 characters, and one more is refused. Each é counts
  // once, although it takes two bytes in UTF-8.
  const wxString fits(32767, L'\u00E9');
  // The name that is too long leads to a message, closed with OK, and then the name is asked for
  // again before the description.
  const Answers answers{Type(fits + L"\u00E9"), Answers::Press(wxID_OK), Type(fits), Type(L"")};
  Press(L"Add Here");
  EXPECT_EQ(ToWx(GetPoseName(0, 1)), fits);
}

// "sIt" matches "Sit" in slot 7 and "after SITTING" in slot 9, whatever the case, but not "Run" in
// slot 11.
TEST_F(NamePages, TheSearchFindsNamesAndDescriptions) {
  SetNameSlots(3, NameFile::Poses, {{7, "Sit", ""}, {9, "Stand", "after SITTING"}, {11, "Run", ""}});
  Open<NameSlotPanel>(3, NameFile::Poses);
  list->SelectRow(9);
  auto& poses = static_cast<NameSlotPanel&>(*page);
  poses.ToggleSearch();
  FindChild<wxSearchCtrl>(*page)->SetValue(L"sIt");
  ASSERT_TRUE(WaitFor([&] { return list->GetItemCount() == 2; }));
  // Slot 9 was selected before the search and is now the second of two rows, so the selection
  // follows the slot and not the row index.
  EXPECT_EQ(list->GetFirstSelected(), 1);
  // The summary goes on counting the whole table and not just the rows found.
  EXPECT_TRUE(Shows(L"3 poses in use, 253 slots free"));
  Send(*page, wxEVT_MENU, 7007);
  // The filter carries slot number 9 although the row index is 1.
  EXPECT_EQ(host->geneFilters, std::vector<wxString>{L"pose_ref:9"});
  poses.ToggleSearch();
  EXPECT_EQ(list->GetItemCount(), 256);
  EXPECT_EQ(list->GetFirstSelected(), 9);
}

// One name is changed on its page: no other byte of the file may be.
TEST_F(NamePages, SavingChangesOneRecord) {
  const auto save = [&](const char* file, long row) {
    SCOPED_TRACE(file);
    const Bytes before = ReadBytes(SamplePath(file));
    const std::string old = FromWx(list->GetItemText(row, 1));
    list->SelectRow(row);
    {
      const Answers answers{Type(L"Zuc\u00E9"), Answers::Press(wxID_OK)};
      Press(L"Rename");
      Press(L"Save");
    }
    EXPECT_FALSE(CanPress(L"Save"));
    // Builds a record as the file stores it: the length in two bytes, low byte first, then the
    // text. "Sit" becomes 3, 0 and three letters. The high byte is fixed at zero, so names must be
    // shorter than 256 bytes.
    const auto record = [](const std::string& name) {
      return std::string{static_cast<char>(name.size()), '\0'} + name;
    };
    std::string expected(before.begin(), before.end());
    // Searching for the length together with the text keeps a longer name that contains the old
    // one from matching.
    const std::size_t place = expected.find(record(old));
    ASSERT_NE(place, std::string::npos);
    expected.replace(place, old.size() + 2, record("Zuc\u00E9"));
    EXPECT_EQ(ReadBytes(Path(3, file)), ToBytes(expected));
    // The next Open replaces the host, so the page has to let go of the genome here and not only
    // in the destructor.
    page->SetGenome(nullptr);
  };
  for (const char* file : {"chemicals.txt", "PoseName.txt", "VariableName.txt"})
    Write(3, file, ReadBytes(SamplePath(file)));
  LoadVersionData(3);
  // Finds the first named slot above 0. Its number serves as the row too, since an unfiltered list
  // has one row for each slot.
  const auto findNamed = [](NameFile file) {
    const auto slots = GetNameSlots(3, file);
    return std::ranges::find_if(slots, [](const NameSlot& slot) { return slot.number > 0 && !slot.IsFree(); })
        ->number;
  };
  Open<NameSlotPanel>(3, NameFile::Chemicals);
  save("chemicals.txt", findNamed(NameFile::Chemicals));
  Open<NameSlotPanel>(3, NameFile::Poses);
  save("PoseName.txt", findNamed(NameFile::Poses));
  Open<VariablesPanel>(3);
  save("VariableName.txt", 9);
}

// Exports two names, changes the table and imports the file again: the table has to match the
// export, including slots that had no name.
TEST_F(NamePages, ChemicalsTravelAsACatalogue) {
  const std::string shipped = ORVANE_DATA "/C3/ChemicalNames.catalogue";
  Write(3, "ChemicalNames.catalogue", ReadBytes(shipped));
  const wxString exported = ToWx(Path(3, "exported.catalogue"));
  SetNameSlots(3, NameFile::Chemicals, {{4, "ATP \"\u00E9\"", "kept"}, {5, "\u0416", ""}});
  Open<NameSlotPanel>(3, NameFile::Chemicals);
  {
    const Answers answers{Answers::PickFile(exported), Answers::Press(wxID_OK)};
    Press(L"Export As Catalogue");
  }
  SetNameSlots(3, NameFile::Chemicals, {{4, "other", "kept"}, {6, "no longer", "there"}});
  {
    // Answers the file choice, then a question, then the closing message.
    const Answers answers{Answers::PickFile(exported), Answers::Press(wxID_YES), Answers::Press(wxID_OK)};
    Press(L"Import From Catalogue");
  }
  EXPECT_EQ(GetRow(4), L"4|ATP \"\u00E9\"|kept");
  // The Cyrillic letter of slot 5 cannot be written to the catalogue and comes back as a question
  // mark.
  EXPECT_EQ(GetRow(5), L"5|?|");
  // Slot 6 was named only after the export, so the import takes away both its name and its
  // description.
  EXPECT_EQ(GetRow(6), L"6|6|");
}

}  // namespace
