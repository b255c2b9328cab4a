#include <gmock/gmock.h>
#include <wx/msgdlg.h>
#include <wx/uiaction.h>

#include "BrainHost.h"
#include "model/core/GeneInsertEntry.h"

namespace {

using testing::ElementsAre;
using Box = UpdateScheduleBox;

// aaaa, bbbb and cccc at 1 to 3, and a tract beside cccc.
struct SmallBrain : BrainHost {
  SmallBrain() {
    AddLobe("aaaa", 1);
    AddLobe("bbbb", 2);
    AddLobe("cccc", 3);
    AddTract("aaaa", "bbbb", 3);
    before = genome->GetGenomeBytes();
  }
  void UndoAll() {
    undo.Undo();
    EXPECT_FALSE(undo.CanUndo());
    EXPECT_EQ(genome->GetGenomeBytes(), before);
  }
  Bytes before;
};

TEST(UpdateScheduleBox, MovesALobeAmongTheOthers) {
  SmallBrain host;
  BaseGeneDialog& editor = host.Edit(1);
  EXPECT_TRUE(dynamic_cast<wxRadioButton&>(*editor.FindWindow(Box::kJustAfter)).GetValue());
  EXPECT_EQ(Shown(&editor, Box::kSlot), wxS("aaaa"));
  EXPECT_THAT(GetEntries(editor, Box::kSlot), ElementsAre(wxS("aaaa"), wxS("cccc, aaaa->bbbb")));
  Pick(editor, Box::kSlot, 1);
  PressOk(editor);
  EXPECT_THAT(host.Describe(), ElementsAre("aaaa 1", "bbbb 3", "cccc 2", "aaaa->bbbb 0-3 0-3 2"));
  host.UndoAll();
}

TEST(UpdateScheduleBox, IsUsedWithTheKeyboardAlone) {
  SmallBrain host;
  BaseGeneDialog& editor = host.Edit(1);
  FindChild<wxNotebook>(editor)->SetSelection(1);
  ASSERT_TRUE(WaitFor([&] { return editor.IsActive(); }));
  wxWindow* slot = editor.FindWindow(Box::kSlot);
  slot->SetFocus();
  wxUIActionSimulator user;
  user.Char(WXK_DOWN);
  ASSERT_TRUE(WaitFor([&] { return GetChoiceCount(slot) == 2; }));
  Settle();
  user.Char(WXK_DOWN);
  Settle();
  user.Char(WXK_RETURN);
  ASSERT_TRUE(WaitFor([&] { return GetChoiceCount(slot) == 1; }));
  EXPECT_EQ(Shown(&editor, Box::kSlot), wxS("cccc, aaaa->bbbb"));
  user.Char('O', wxMOD_ALT);
  EXPECT_TRUE(WaitFor([&] { return host.dialogs.GetDialogs().empty(); }));
  EXPECT_EQ(host.Describe()[1], "bbbb 3");
}

TEST(UpdateScheduleBox, PutsANewLobeIntoTheOrderInOneStep) {
  SmallBrain host;
  GeneInsertEntry entry;
  entry.gene = CreateGene(0, 0);
  entry.gene->gene_id = 9;
  entry.gene->genome = host.genome.get();
  BaseGeneDialog& editor = *OpenNewGeneEditor(host, std::move(entry), -1);
  EXPECT_FALSE(editor.FindWindow(Box::kSlot)->IsEnabled());
  Tick(editor.FindWindow(Box::kUpdated));
  ChoosePlace(editor, Box::kJustBefore, 0);
  auto& pages = *FindChild<wxNotebook>(editor);
  TypeNote(*pages.GetPage(3), wxS("why"));
  PressOk(editor);
  EXPECT_THAT(host.Describe(), ElementsAre("aaaa 2", "bbbb 3", "cccc 4", "aaaa->bbbb 0-3 0-3 4", "UNKN 1"));
  EXPECT_EQ(host.genome->ruleNotes.GetNotes(0, 0, 9, 1).generalNote, "why");
  host.UndoAll();
  EXPECT_FALSE(host.genome->ruleNotes.FindNotes(0, 0, 9, 1));
}

// The list of the open editor changes under the user's choice.
TEST(UpdateScheduleBox, KeepsTheChosenSlotWhileOthersMove) {
  SmallBrain host;
  BaseGeneDialog& tract = host.Edit(3);
  ChoosePlace(tract, Box::kWith, 0);
  BaseGeneDialog& lobe = host.Edit(2);
  BaseGeneDialog& onlooker = host.Edit(1);
  ChoosePlace(lobe, Box::kJustBefore, 0);
  PressOk(lobe);
  EXPECT_THAT(host.Describe(), ElementsAre("aaaa 2", "bbbb 3", "cccc 1", "aaaa->bbbb 0-3 0-3 4"));
  EXPECT_EQ(Shown(&tract, Box::kSlot), wxS("aaaa"));
  EXPECT_EQ(Shown(&onlooker, Box::kSlot), wxS("aaaa"));
  EXPECT_TRUE(tract.HasInput());
  EXPECT_FALSE(onlooker.HasInput());
  PressOk(tract);
  EXPECT_THAT(host.Describe(), ElementsAre("aaaa 2", "bbbb 3", "cccc 1", "aaaa->bbbb 0-3 0-3 2"));
}

// Told only when the rest of the edit stands.
TEST(UpdateScheduleBox, TellsWhyTheOrderIsNotAsWanted) {
  const struct {
    std::size_t gene;
    const char* title;
    const char* lobeTime;
    const char* tract;
  } cases[] = {{0, "Update Schedule", "aaaa 0", "    ->aaaa 0-3 0-3 1"},
               {2, "Invalid Schedule Configuration", "aaaa 0", "    ->aaaa 0-3 0-3 0"}};
  for (const auto& test : cases) {
    BrainHost host;
    host.AddLobe("aaaa", 0);
    host.AddLobe("last", 65535);
    host.AddTract("    ", "aaaa", 1);
    BaseGeneDialog& editor = host.Edit(test.gene);
    if (test.gene == 0) Tick(editor.FindWindow(Box::kUpdated));
    ChoosePlace(editor, test.gene == 0 ? Box::kJustBefore : Box::kWith, 1);
    const Answers answers{[&](wxDialog& dialog) {
      EXPECT_EQ(dialog.GetTitle(), ToWx(test.title));
      EXPECT_TRUE(host.undo.CanUndo());
      return wxID_OK;
    }};
    PressOk(editor);
    EXPECT_EQ(host.Describe()[0], test.lobeTime);
    EXPECT_EQ(host.Describe()[2], test.tract);
  }
}

}  // namespace
