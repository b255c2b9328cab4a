/*
 * Tests the notes dialog from the text it is given to the text it returns. EditNotes opens the
 * dialog modally, runs a test's action inside it and ends it with a button; the result is RTF if
 * there is something to save and nullopt otherwise. Typing goes through simulated keys, so the
 * dialog has to be active first, whereas toolbar controls get their events directly.
 */
#include "ui/dialogs/notes/GeneNotesDialog.h"

#include <gtk/gtk.h>
#include <wx/tglbtn.h>
#include <wx/uiaction.h>

#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/dialogs/notes/RichTextNotes.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FastVirtualComboBox.h"

namespace {

constexpr int kColourButton = 7000;
constexpr int kFaceChoice = 7001;
constexpr int kSizeChoice = 7002;
// The group of the font table is left open: a test closes it with "}" at once, or adds a second
// font before that.
const std::string kStart = "{\\rtf1\\ansi\\ansicpg1252\\deff0 {\\fonttbl{\\f0 \\fswiss Times New Roman;}";

// Opens the notes, lets the user do something with them and press a button.
std::optional<std::string> EditNotes(const std::string& notes,
                                     const std::function<void(wxDialog&, wxRichTextCtrl&)>& action,
                                     int button = wxID_OK) {
  // The answer must exist before the dialog is shown, because ShowGeneNotesDialog returns only
  // after the dialog has ended.
  Answers answers{Answers::Operate([&](wxDialog& dialog) {
    // Simulated keys go to whichever window has the focus, so typing before the dialog is active
    // would be lost.
    EXPECT_TRUE(WaitFor([&] { return dialog.IsActive(); }));
    action(dialog, *FindChild<wxRichTextCtrl>(dialog));
    Send(dialog, wxEVT_BUTTON, button);
  })};
  return ShowGeneNotesDialog(nullptr, notes);
}

void Press(int key, int modifiers = wxMOD_NONE) {
  wxUIActionSimulator().Char(key, modifiers);
  Settle();
}
void Type(const char* text) {
  wxUIActionSimulator().Text(text);
  Settle();
}
void Toggle(wxDialog& dialog, int id) {
  Send(*dialog.FindWindow(id), wxEVT_TOGGLEBUTTON, id);
}
void Choose(wxDialog& dialog, int id, const wxString& text) {
  wxWindow* choice = dialog.FindWindow(id);
  if (FindChoiceString(choice, text) < 0) AppendChoiceItem(choice, text);  // a font that isn't installed here
  SetChoiceSelection(choice, FindChoiceString(choice, text));
  // Setting a selection from code doesn't notify the dialog, so the event a user would cause is
  // sent as well.
  Send(*choice, wxEVT_CHOICE, id);
}

int PickRed(wxDialog& colours) {
  GObject* selection = nullptr;
  const GdkRGBA red{1, 0, 0, 1};
  // Reading an object property through g_object_get yields a new reference, which has to be
  // released below.
  g_object_get(colours.GetHandle(), "color-selection", &selection, nullptr);
  g_object_set(selection, "current-rgba", &red, nullptr);
  g_object_unref(selection);
  return wxID_OK;
}

}  // namespace

// With nothing selected, bold applies to what is typed next. The result must still name the
// default font in its table.
TEST(GeneNotesDialog, BoldTextInEmptyNotesKeepsTheFont) {
  EXPECT_EQ(EditNotes("",
                      [](wxDialog& dialog, wxRichTextCtrl&) {
                        Toggle(dialog, wxID_BOLD);
                        Type("x");
                      }),
            kStart + "}{\\colortbl;}\\b x\\b0 }");
}

TEST(GeneNotesDialog, SelectedTextTakesFormatsAndGivesThemBack) {
  const auto edited = EditNotes("plain red end\nx{y}\u00E9\u20AC\u4E2D\U0001F600",
                                [](wxDialog& dialog, wxRichTextCtrl& text) {
                                  // Positions 6 up to but not including 9 are "red". A caret
                                  // position names the character before the caret, so 8 puts it
                                  // right behind the "d".
                                  text.SetSelection(6, 9);
                                  text.SetCaretPosition(8);
                                  Choose(dialog, kFaceChoice, wxS("Arial"));
                                  Choose(dialog, kSizeChoice, wxS("10"));
                                  Toggle(dialog, wxID_BOLD);
                                  // A second set of answers for the colour dialog, which opens on
                                  // top of the notes dialog when the button event is sent.
                                  Answers colour{PickRed};
                                  Send(*dialog.FindWindow(kColourButton), wxEVT_BUTTON, kColourButton);
                                });
  // RTF counts font sizes in half points, so 10 becomes \fs20 and the default 12 is \fs24. The
  // euro sign is byte 80 of code page 1252. U+1F600 needs two surrogates written as signed 16-bit
  // numbers: D83D is 55357 - 65536 = -10179, and DE00 is 56832 - 65536 = -8704.
  EXPECT_EQ(edited,
            kStart +
                "{\\f1 \\fswiss Arial;}}{\\colortbl;\\red255\\green0\\blue0;}plain \\f1 \\fs20 \\b \\cf1 "
                "red\\f0 \\fs24 \\b0 \\cf0  end\\par x\\{y\\}\\'e9\\'80\\u20013?\\u-10179?\\u-8704?}");
  // Reading the written RTF back and pressing OK must not count as a change.
  EXPECT_EQ(EditNotes(*edited, [](wxDialog&, wxRichTextCtrl&) {}), std::nullopt);
}

TEST(GeneNotesDialog, ToolbarShowsTheFormatAtTheCaret) {
  const std::string notes = "{\\rtf1{\\colortbl;\\red255\\green0\\blue0;}plain{\\b\\fs40\\cf1 loud}}";
  EditNotes(notes, [](wxDialog& dialog, wxRichTextCtrl& text) {
    const auto expectFormat = [&](bool isBold, const wxString& size, const wxColour& colour) {
      const auto& bold = dynamic_cast<wxToggleButton&>(*dialog.FindWindow(wxID_BOLD));
      EXPECT_TRUE(WaitFor([&] { return bold.GetValue() == isBold; }));
      EXPECT_EQ(GetChoiceStringSelection(dialog.FindWindow(kSizeChoice)), size);
      EXPECT_EQ(dialog.FindWindow(kColourButton)->GetBackgroundColour(), colour);
    };
    // The text reads "plainloud", so position 7 lies in the bold part, whose \fs40 is shown as 20,
    // and position 2 in the plain part.
    text.SetInsertionPoint(7);
    expectFormat(true, wxS("20"), *wxRED);
    text.SetInsertionPoint(2);
    expectFormat(false, wxS("12"), *wxBLACK);
    Choose(dialog, kSizeChoice, wxS("72"));  // for what is typed next
    Settle();
    // The chosen size must outlast the toolbar updates that follow, although the text at the caret
    // still has size 12.
    expectFormat(false, wxS("72"), *wxBLACK);
  });
}

// The toolbar follows the caret, but not while the user looks for a size in its open list.
TEST(GeneNotesDialog, LettersFindASizeInTheFastList) {
  TestPreferences preferences;
  // With this setting the size control is a FastVirtualComboBox, which the cast below relies on.
  preferences.comboBoxImplementation = 1;
  const auto edited = EditNotes("", [](wxDialog& dialog, wxRichTextCtrl&) {
    auto& sizes = dynamic_cast<FastVirtualComboBox&>(*dialog.FindWindow(kSizeChoice));
    sizes.SetFocus();
    sizes.Popup();
    EXPECT_TRUE(WaitFor([&] { return sizes.IsPopupShown(); }));
    Settle();
    Press('2');
    // Forces the update that would set the control back to the size at the caret. Return must
    // still take the size found by "2", which is 20 and therefore \fs40.
    dialog.UpdateWindowUI(wxUPDATE_UI_RECURSE);
    Press(WXK_RETURN);
    EXPECT_TRUE(WaitFor([&] { return !sizes.IsPopupShown(); }));
    Settle();
    Type("x");
  });
  EXPECT_EQ(edited, kStart + "}{\\colortbl;}\\fs40 x}");
}

TEST(GeneNotesDialog, ShowsDamagedRtf) {
  EditNotes("{\\rtf1{\\fonttbl{\\f0\\fswiss Arial;}}\\u8212 abc\\par\\'93x\\'94{\\*\\g {\\b no}}\\fs-20 z}",
            [](wxDialog&, wxRichTextCtrl& text) {
              FormattedText expected;
              TextStyle arial;
              arial.face = "Arial";
              expected.AppendText("\u2014bc\n\u201Cx\u201Dz", arial);
              EXPECT_EQ(ReadRichText(text), expected);
            });
}

TEST(GeneNotesDialog, WhatIsNoChangeIsNotSaved) {
  for (const std::string notes : {"", "two\n\nlines\n", "{\\rtf1 {\\b bold}\\par}"}) {
    EXPECT_EQ(EditNotes(notes, [](wxDialog&, wxRichTextCtrl&) {}), std::nullopt) << notes;
    // Loading the notes must not be a step that Ctrl+Z can take back, or the dialog would return
    // emptied notes.
    EXPECT_EQ(EditNotes(notes, [](wxDialog&, wxRichTextCtrl&) { Press('Z', wxMOD_CONTROL); }), std::nullopt)
        << notes << ": nothing to undo";
  }
  EXPECT_EQ(EditNotes(
                "old", [](wxDialog&, wxRichTextCtrl&) { Type("new"); }, wxID_CANCEL),
            std::nullopt);
}

TEST(GeneNotesDialog, UndoesAndRepeatsTyping) {
  EditNotes("old", [](wxDialog&, wxRichTextCtrl& text) {
    Type("x");
    // The caret starts in front of the existing text, so typing yields "xold".
    EXPECT_EQ(text.GetValue(), wxS("xold"));
    Press('Z', wxMOD_CONTROL);
    EXPECT_EQ(text.GetValue(), wxS("old"));
    Press('Z', wxMOD_CONTROL | wxMOD_SHIFT);
    EXPECT_EQ(text.GetValue(), wxS("xold"));
  });
}

TEST(GeneNotesDialog, TextAfterADeletionLooksLikeTheTextBefore) {
  const auto edited = EditNotes("{\\rtf1 {\\b bold}{\\i italic}}", [](wxDialog&, wxRichTextCtrl& text) {
    // Position 6 is behind "it". Two backspaces remove these letters and leave the caret between
    // "bold" and "alic", where new text takes the style on its left.
    text.SetInsertionPoint(6);
    Press(WXK_BACK);
    Press(WXK_BACK);
    Type("x");
  });
  EXPECT_EQ(edited, kStart + "}{\\colortbl;}\\b boldx\\b0 \\i alic\\i0 }");
}

TEST(GeneNotesDialog, RefusesNotesThatNoFileCanHold) {
  const auto edited = EditNotes("", [](wxDialog& dialog, wxRichTextCtrl& text) {
    text.WriteText(wxString(wxUniChar(0x4E2D), 9000));  // eight bytes each
    Answers refusal{Answers::Press(wxID_OK)};
    Send(dialog, wxEVT_BUTTON, wxID_OK);
    // After the refusal the dialog stays open with its text untouched, so the user can shorten it.
    // Cutting it to one character lets the OK that EditNotes sends succeed.
    EXPECT_TRUE(dialog.IsModal());
    EXPECT_EQ(text.GetLastPosition(), 9000);
    text.Remove(1, 9000);
  });
  EXPECT_EQ(edited, kStart + "}{\\colortbl;}\\u20013?}");
}

// Cancel says that the text may go; the close box and Escape don't.
TEST(GeneNotesDialog, AsksBeforeEscapeDropsText) {
  // EditNotes would finish with a button, so the dialog is shown directly here. The first
  // question, raised by Escape, is answered No and keeps the dialog; the second, raised by Close,
  // is answered Yes and drops the text.
  const Answers answers{Answers::Operate([](wxDialog& dialog) {
                          ASSERT_TRUE(WaitFor([&] { return dialog.IsActive(); }));
                          Type("new");
                          Press(WXK_ESCAPE);
                          EXPECT_TRUE(dialog.IsModal());
                          dialog.Close();
                        }),
                        Answers::Press(wxID_NO), Answers::Press(wxID_YES)};
  EXPECT_FALSE(ShowGeneNotesDialog(nullptr, "old"));
}
