/*
 * Tests editors of single genes from the outside: each test builds an EditorHost around a small
 * genome, opens the editor of gene 0, works its controls and then looks at the gene, the open
 * dialogs or the undo state. Input comes either as simulated mouse and keys, which need an active
 * window and time to arrive, or as values and events sent straight to the controls. WaitFor and
 * Settle stand between a simulated input and the check that depends on it. Where a message box is
 * expected, an Answers object has to exist before the input that brings it up.
 */
#include <wx/msgdlg.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

#include "EditorHost.h"
#include "model/genes/AppearanceGene.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/PigmentGene.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FastVirtualComboBox.h"
#include "ui/widgets/ToWx.h"

namespace {

// These have to match the ids that the editor gives its controls, since FindWindow is asked by id.
constexpr int kIntensityText = 1002, kBleed = 1003, kRotation = 1004, kRotationText = 1005, kSwapText = 1007;

// The id has to be that of a text box in the editor; another kind of control makes the cast throw
// std::bad_cast.
wxTextCtrl& TextBox(const wxWindow& editor, int id) {
  return dynamic_cast<wxTextCtrl&>(*editor.FindWindow(id));
}

// Makes an answer that checks the message and replies with OK. It captures the pointer alone, so
// the text must live as long as the answer, as string literals do.
Answers::Answer Read(const char* text) {
  return [text](wxDialog& dialog) {
    EXPECT_EQ(dynamic_cast<wxMessageDialog&>(dialog).GetMessage(), ToWx(text));
    return wxID_OK;
  };
}

// The user's own mouse and keys, because a text box gives way when it loses the focus.
TEST(PigmentEditor, RefusesNumbersThatAreNoByte) {
  EditorHost host(MakePigments({0}));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  ASSERT_TRUE(WaitFor([&] { return editor->IsActive(); }));
  wxUIActionSimulator user;
  TextBox(*editor, kIntensityText).SetFocus();
  TextBox(*editor, kIntensityText).SelectAll();
  user.Text("256");
  ASSERT_TRUE(WaitFor([&] { return TextBox(*editor, kIntensityText).GetValue() == wxS("256"); }));
  {
    bool told = false;
    // Wraps Read to note that the message came at all; without the flag a missing message would go
    // unnoticed, as the check inside Read would never run.
    const Answers answers{[&told](wxDialog& dialog) {
      told = true;
      return Read("Intensity must be between 0 and 255")(dialog);
    }};
    const wxWindow* ok = editor->FindWindow(wxID_OK);
    user.MouseMove(ok->GetScreenRect().GetPosition() + ok->GetSize() / 2);
    // Press and release are sent apart: the press moves the focus from the box to the button, and
    // the box has time to react to that before the release completes the click.
    user.MouseDown();
    EXPECT_TRUE(WaitFor([&] { return ok->HasFocus(); }));
    Settle();
    user.MouseUp();
    EXPECT_TRUE(WaitFor([&] { return told; }));
  }
  // 256 cut to a byte would be 0, so the old 200 shows that nothing was stored. The editor must
  // still be open.
  EXPECT_EQ(host.GeneAt<PigmentGene>(0).amount, 200);
  EXPECT_EQ(host.dialogs.GetDialogs(), std::vector{editor});
}

TEST(PigmentEditor, EditsColourBleedInCreatures1) {
  // A refusal stores nothing at all: in the first row the rotation 10 is valid, yet the swap 999
  // keeps the gene at 128. Without bleed no message is expected, so 300 ends as 255 and x leaves
  // 128. A space after a number does no harm.
  const struct {
    bool bleed;
    const char* rotation;
    const char* swap;
    const char* message;  // null: accepted
    int storedRotation;
  } cases[] = {{true, "10", "999", "Swap must be between 0 and 255", 128},
               {true, "x", "1", "Rotation must be between 0 and 255", 128},
               {true, "10 ", "1", nullptr, 10},
               {false, "300", "1", nullptr, 255},
               {false, "x", "1", nullptr, 128}};
  for (const auto& test : cases) {
    SCOPED_TRACE(testing::Message() << test.bleed << " " << test.rotation << " " << test.swap);
    EditorHost host(GenomeBuilder(1).Add(2, 6, Hex("01 C8")).Build());
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    EXPECT_FALSE(editor->FindWindow(kRotation)->IsEnabled());
    Tick(editor->FindWindow(kBleed), test.bleed);
    EXPECT_EQ(editor->FindWindow(kRotation)->IsEnabled(), test.bleed);
    TextBox(*editor, kRotationText).SetValue(ToWx(test.rotation));
    TextBox(*editor, kSwapText).SetValue(ToWx(test.swap));
    if (test.message) {
      const Answers answers{Read(test.message)};
      Send(*editor, wxEVT_BUTTON, wxID_OK);
    } else {
      Send(*editor, wxEVT_BUTTON, wxID_OK);
    }
    // Bleed may be set only where it was ticked and the numbers were accepted, which is the third
    // row alone.
    EXPECT_EQ(host.GeneAt<PigmentGene>(0).gext, test.bleed && !test.message);
    EXPECT_EQ(host.GeneAt<PigmentGene>(0).gext_rotation, test.storedRotation);
  }
}

TEST(AppearanceEditor, WarnsOfPartsThatTheGamesLack) {
  EditorHost host(GenomeBuilder(3).Add(2, 2, Hex("01 19 01")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  const wxWindow* note = wxWindow::FindWindowByLabel(
      wxS("Extended part IDs are only functional in the Community Edition"), editor);
  // Measured while the note is hidden: the dialog has to grow for the note and shrink back to
  // exactly this height.
  const int height = editor->GetSize().y;
  // Setting a selection by code raises no event, so the one that a user's choice would cause is
  // sent after it.
  const auto choose = [&](int variety) {
    wxWindow* parts = editor->FindWindow(2002);
    SetChoiceSelection(parts, variety);
    Send(*parts, wxEVT_CHOICE, 2002);
  };
  EXPECT_FALSE(note->IsShown());
  choose(26);
  EXPECT_TRUE(note->IsShown());
  EXPECT_GT(editor->GetSize().y, height);
  choose(3);
  EXPECT_FALSE(note->IsShown());
  EXPECT_EQ(editor->GetSize().y, height);
  Send(*editor, wxEVT_BUTTON, wxID_OK);
  EXPECT_EQ(host.GeneAt<AppearanceGene>(0).variety, 3);
}

// From opening to OK without a mouse.
TEST(InitialConcentrationEditor, WorksWithTheKeyboardAlone) {
  EditorHost host(GenomeBuilder(3).Add(1, 4, Hex("21 80")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  ASSERT_TRUE(WaitFor([&] { return editor->IsActive(); }));
  // 0x80 is 128, and 128 / 255 is shown as 0.502.
  EXPECT_EQ(TextBox(*editor, 11002).GetValue(), wxS("0.502"));
  wxUIActionSimulator user;
  // Walks by Tab until the control has the focus, with 20 steps as the limit, so that an
  // unreachable control fails the test instead of hanging it. FindFocus can be null, hence the
  // check before GetId.
  const auto tabTo = [&](int id) {
    for (int i = 0; i < 20 && !(wxWindow::FindFocus() && wxWindow::FindFocus()->GetId() == id); ++i) {
      user.Char(WXK_TAB);
      Settle();
    }
    return wxWindow::FindFocus() && wxWindow::FindFocus()->GetId() == id;
  };
  ASSERT_TRUE(tabTo(11000));
  // One entry down from chemical 0x21 is 0x22, which is checked at the end.
  user.Char(WXK_DOWN);
  ASSERT_TRUE(tabTo(11002));
  // Relies on Tab selecting the text of the box that it enters: the 1 has to replace 0.502, not be
  // added to it, for the amount to become 1.0.
  user.Text("1");
  ASSERT_TRUE(tabTo(wxID_OK));
  user.Char(WXK_RETURN);
  EXPECT_TRUE(WaitFor([&] { return host.dialogs.GetDialogs().empty(); }));
  EXPECT_EQ(host.GeneAt<InitialConcentrationGene>(0).chemical, 0x22);
  EXPECT_EQ(host.GeneAt<InitialConcentrationGene>(0).amount, 1.0f);
}

TEST(Editors, CloseWithEscapeAndControlW) {
  // Escape closes the editor from the text box and from control 1001 alike, but Control+W closes
  // it only from the latter: inside the text box the editor stays open.
  const struct {
    int key, modifiers, focus;
    bool closes;
  } cases[] = {{WXK_ESCAPE, 0, kIntensityText, true},
               {WXK_ESCAPE, 0, 1001, true},
               {'W', wxMOD_CONTROL, 1001, true},
               {'W', wxMOD_CONTROL, kIntensityText, false}};
  for (const auto& test : cases) {
    EditorHost host(MakePigments({0}));
    BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
    ASSERT_TRUE(WaitFor([&] { return editor->IsActive(); }));
    // Leaves an edit that is not stored, so the check of the undo state below proves that closing
    // the editor does not save it.
    TextBox(*editor, kIntensityText).SetValue(wxS("7"));
    editor->FindWindow(test.focus)->SetFocus();
    Settle();
    wxUIActionSimulator().Char(test.key, test.modifiers);
    Settle();
    // The result is not used, as the next line decides. Where the editor must stay open there is
    // nothing to wait for, so the limit is 0 and the Settle above gives a wrong close its chance
    // to show.
    WaitFor([&] { return host.dialogs.GetDialogs().empty(); }, std::chrono::seconds(test.closes ? 60 : 0));
    EXPECT_EQ(host.dialogs.GetDialogs().empty(), test.closes) << test.key << " in " << test.focus;
    EXPECT_FALSE(host.undo.CanUndo());
  }
}

TEST(Editors, EscapeInAnOpenListClosesOnlyTheList) {
  EditorHost host(GenomeBuilder(3).Add(1, 4, Hex("21 80")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  ASSERT_TRUE(WaitFor([&] { return editor->IsActive(); }));
  auto* chemicals = FindChild<FastVirtualComboBox>(*editor);
  chemicals->SetFocus();
  chemicals->Popup();
  // Escape has to meet an open list; sent too early, it would test the editor's own reaction
  // instead.
  ASSERT_TRUE(WaitFor([&] { return chemicals->IsPopupShown(); }));
  Settle();
  wxUIActionSimulator().Char(WXK_ESCAPE);
  EXPECT_TRUE(WaitFor([&] { return !chemicals->IsPopupShown(); }));
  // Gives the editor time to react to the same key, should it be passed on, before the check that
  // it is still there.
  Settle();
  EXPECT_EQ(host.dialogs.GetDialogs(), std::vector{editor});
}

}  // namespace
