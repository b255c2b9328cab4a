/*
 * Checks a handful of small window helpers, each on its own: menu labels, file filters, the list
 * of genome names, the progress window and the panel that wraps its text. The dialogs are shown
 * for real and operated by scripted answers or direct calls.
 */
#include "support/gui_test.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/MenuText.h"
#include "ui/widgets/ProgressDialog.h"
#include "ui/widgets/SelectGenomeFileDialog.h"
#include "ui/widgets/WrappedTextPanel.h"

TEST(MenuText, TakesNothingInANameForAShortcut) {
  wxMenu menu;
  // In a wxWidgets menu a tab starts a shortcut and a single ampersand marks an access key, so
  // both have to be neutralised in a name.
  const auto* item = menu.Append(wxID_ANY, MenuText(wxS("Heart\tCtrl+S & \"more\""), wxS("Organ")));
  EXPECT_EQ(item->GetItemLabelText(), wxS("Heart Ctrl+S & \"more\""));
  EXPECT_EQ(item->GetAccel(), nullptr);
  // A name of nothing but white space gives way to the second text, which is escaped as well.
  EXPECT_EQ(MenuText(wxS(" \n"), wxS("Organ & more")), wxS("Organ && more"));
}

TEST(MakeCaseInsensitiveWildcard, AddsUpperCase) {
  EXPECT_EQ(MakeCaseInsensitiveWildcard(wxS("Exports|*.exp;*.exp2|All files (*.*)|*.*")),
            wxS("Exports|*.exp;*.EXP;*.exp2;*.EXP2|All files (*.*)|*"));
}

TEST(SelectGenomeFileDialog, GivesTheChosenName) {
  wxFrame frame(nullptr, wxID_ANY, wxS("Parent"));
  {
    // The second name is UTF-8 with a two-byte letter and must come back as the same bytes.
    SelectGenomeFileDialog dialog(&frame, {"first", "Zo\xC3\xAB"});
    Answers answers{Answers::Operate([](wxDialog& open) {
      auto* list = FindChild<wxListBox>(open);
      list->SetSelection(1);
      Send(*list, wxEVT_LISTBOX_DCLICK, list->GetId());
    })};
    EXPECT_EQ(dialog.ShowModal(), wxID_OK);
    EXPECT_EQ(dialog.GetSelectedName(), "Zo\xC3\xAB");
  }
  {
    SelectGenomeFileDialog dialog(&frame, {});
    // OK without a choice opens a message while this answer is still running; the second answer
    // closes it. The dialog must then still be there to be cancelled.
    Answers answers{Answers::Operate([](wxDialog& open) {
                      Send(open, wxEVT_BUTTON, wxID_OK);
                      EXPECT_TRUE(open.IsShown());
                      Send(open, wxEVT_BUTTON, wxID_CANCEL);
                    }),
                    Answers::Press(wxID_OK)};
    EXPECT_EQ(dialog.ShowModal(), wxID_CANCEL);
    EXPECT_EQ(dialog.GetSelectedName(), "");
  }
}

TEST(ProgressDialog, StaysUntilItsOwnerEndsIt) {
  auto* dialog = new ProgressDialog(nullptr, wxS("Comparing Genomes"));
  dialog->Show();
  dialog->SetStatus(wxS("A && B"));
  // Progress past the end and a total of zero must both be harmless.
  dialog->SetProgress(12, 10);
  dialog->SetProgress(1, 0);
  // The user cannot close it, so only Destroy ends it.
  EXPECT_FALSE(dialog->Close());
  EXPECT_TRUE(dialog->IsShown());
  dialog->Destroy();
  Settle();
}

TEST(WrappedTextPanel, AsksForTheHeightOfItsText) {
  wxFrame frame(nullptr, wxID_ANY, wxS("Text"), wxDefaultPosition, wxSize(600, 400));
  auto* panel = new WrappedTextPanel(&frame);
  auto* rest = new wxPanel(&frame);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->Add(panel, 0, wxEXPAND);
  layout->Add(rest, 1, wxEXPAND);
  frame.SetSizer(layout);
  frame.Show();
  Settle();

  panel->SetText(wxS("one\n\nthree"));
  ASSERT_EQ(panel->GetLines().size(), 3u);
  // The first line starts at 0, so the top of the second is the height of one.
  const int lineHeight = panel->GetLines()[1].y;
  EXPECT_TRUE(WaitFor([&] { return panel->GetSize().y == 3 * lineHeight; }));

  panel->SetSegments({{wxS("wide  words wrap")}, {wxS("second"), true, true, 2.0}});
  EXPECT_EQ(panel->GetLines()[1].y, lineHeight + 4);
  // 10 is narrower than any word, so each gets its own line: "wide", "words", "wrap" and "second".
  // The double space adds no empty line.
  EXPECT_GT(panel->LayoutLines(10), 3 * lineHeight);
  ASSERT_EQ(panel->GetLines().size(), 4u);  // words are never broken
  EXPECT_EQ(panel->GetLines()[2].text, wxS("wrap"));
}
