/*
 * Runs the snippet dialog against a library that knows one tag, and checks the metadata it leaves
 * behind. The actions run inside the open dialog, some as direct events and the tag input as real
 * keys through TagKeys. Run returns whether the dialog was confirmed, and the tests read the
 * metadata after that.
 */
#include "ui/library/EditSnippetDialog.h"

#include <gmock/gmock.h>
#include <wx/listbox.h>
#include <wx/popupwin.h>
#include <wx/uiaction.h>

#include "LibraryHost.h"
#include "ui/library/TagInputWidget.h"

using testing::ElementsAre;

namespace {

// Types into the tag box with real keys, and looks at the suggestions.
class TagKeys {
 public:
  // The tag widget has to be found first, because the text field and the popup are searched for
  // inside it. Keys reach the field only once the dialog is active.
  explicit TagKeys(wxDialog& dialog)
      : m_dialog(dialog),
        m_tags(*FindChild<TagInputWidget>(dialog)),
        m_text(*FindChild<wxTextCtrl>(m_tags)),
        m_popup(*FindChild<wxPopupWindow>(m_tags)) {
    EXPECT_TRUE(WaitFor([&] { return m_dialog.IsActive(); }));
    m_text.SetFocus();
    Settle();
  }

  void Type(const char* text) {
    wxUIActionSimulator().Text(text);
    // Compares the whole field, so the box must be empty before typing.
    EXPECT_TRUE(WaitFor([&] { return GetText() == text; }));
    Settle();
  }
  void Press(int key) {
    wxUIActionSimulator().Char(key);
    Settle();
  }
  bool IsPopupShown() const { return m_popup.IsShown(); }
  void DoubleClickSuggestion() {
    wxUIActionSimulator pointer;
    pointer.MouseMove(m_popup.GetScreenPosition() + wxPoint(20, 12));
    // The popup must notice the pointer before the clicks arrive.
    Settle();
    pointer.MouseDblClick();
    Settle();
  }
  const std::vector<std::string>& GetTags() const { return m_tags.GetTags(); }
  std::string GetText() const { return m_text.GetValue().utf8_string(); }

 private:
  wxDialog& m_dialog;
  TagInputWidget& m_tags;
  wxTextCtrl& m_text;
  wxPopupWindow& m_popup;
};

}  // namespace

class EditSnippet : public GeneLibraryTest {
 protected:
  // Runs the dialog on a snippet whose library knows the tag "eyebrows".
  bool Run(const std::function<void(wxDialog&)>& action) {
    // Stored before the refresh, so that the library knows the tag when the dialog opens.
    Store("Face", {"eyebrows"});
    library.Refresh();
    Answers answers{Answers::Operate(action)};
    return EditSnippetMetadata(&m_parent, wxS("Edit Snippet"), metadata);
  }
  static void PressOk(wxDialog& dialog) { Send(*dialog.FindWindow(wxID_OK), wxEVT_BUTTON, wxID_OK); }

  SnippetMetadata metadata;

 private:
  FakeHost m_parent;
};

TEST_F(EditSnippet, SuggestsKnownTagsWithoutGettingInTheWay) {
  metadata.name = "Eyes";
  EXPECT_TRUE(Run([](wxDialog& dialog) {
    TagKeys keys(dialog);
    keys.Type("ey");
    EXPECT_TRUE(keys.IsPopupShown());
    // Return takes the text as typed, not the suggestion.
    keys.Press(WXK_RETURN);
    EXPECT_THAT(keys.GetTags(), ElementsAre("ey"));

    keys.Type("ey");
    // Escape closes just the suggestions, while the dialog and the text stay.
    keys.Press(WXK_ESCAPE);
    EXPECT_FALSE(keys.IsPopupShown());
    EXPECT_TRUE(dialog.IsShown());
    EXPECT_EQ(keys.GetText(), "ey");

    // Leaves "e", which matches "eyebrows" again.
    keys.Press(WXK_BACK);
    EXPECT_TRUE(keys.IsPopupShown());
    keys.DoubleClickSuggestion();
    EXPECT_THAT(keys.GetTags(), ElementsAre("ey", "eyebrows"));
    EXPECT_EQ(keys.GetText(), "");

    // Never confirmed as a tag, so OK has to take it along, trimmed and in lower case.
    keys.Type("Big Feet ");
    PressOk(dialog);
  }));
  EXPECT_THAT(metadata.tags, ElementsAre("ey", "eyebrows", "big feet"));
}

TEST_F(EditSnippet, LeavesAloneWhatTheUserDidNotChange) {
  // This byte is not valid UTF-8 and would not survive a text field, so untouched values must keep
  // their original bytes. Tags that differ only in case stay too.
  metadata.name = "\xFF";
  metadata.description = "old \xFF text ";
  metadata.tags = {"Eyes", "eyes"};
  const SnippetMetadata before = metadata;
  EXPECT_TRUE(Run(PressOk));
  EXPECT_EQ(metadata.name, before.name);
  EXPECT_EQ(metadata.description, before.description);
  EXPECT_EQ(metadata.tags, before.tags);
}

TEST_F(EditSnippet, AsksForAName) {
  EXPECT_FALSE(Run([](wxDialog& dialog) {
    // Blanks do not count as a name. OK brings a warning and leaves the dialog open, so the test
    // has to end it itself.
    FindChild<wxTextCtrl>(dialog)->SetValue(wxS("  "));
    {
      Answers warning{Answers::Press(wxID_OK)};
      PressOk(dialog);
    }
    EXPECT_TRUE(dialog.IsShown());
    dialog.EndModal(wxID_CANCEL);
  }));
}
