/*
 * Checks the rule pages of the gene editor for a Creatures 3 lobe and the row that edits one rule
 * of a Creatures 1 lobe. Both are loaded from a gene, edited through dialogs that the test
 * operates, and saved. The pages save into copies, so the gene in the genome shows that an edit
 * alone changes nothing there. Rule bytes live in the gene, while notes live in the genome and are
 * saved separately.
 */
#include "ui/dialogs/rules/RulePage.h"

#include <wx/notebook.h>

#include "model/genes/BrainLobeGene.h"
#include "support/FakeHost.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/dialogs/framework/DialogContext.h"
#include "ui/dialogs/rules/C1C2RuleRow.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"

namespace {

// The button of a rule has this ID plus the number of the rule, so 2101 edits the update rule.
constexpr int kFirstButton = 2100;

// The editor of the first gene of a genome, as far as its rules go.
struct RulePagesTest : testing::Test {
  explicit RulePagesTest(int game = 3) : host(GenomeBuilder(game).AddBlank(0, 0).Build()) {
    context.mainWindow = &host;
    context.expectedGenomeId = host.genome->GetGenomeId();
    context.geneId = lobe().uniqueId;
  }
  BrainLobeGene& lobe() { return dynamic_cast<BrainLobeGene&>(*host.genome->GetGene(0)); }
  // The first three zeros are type, subtype and ID of the gene, the last number is the rule. The
  // array can thus be indexed by InitRule and UpdateRule.
  std::array<SVNoteStruct, 2> GetStoredNotes() const {
    return {host.genome->ruleNotes.GetNotes(0, 0, 0, 0), host.genome->ruleNotes.GetNotes(0, 0, 0, 1)};
  }

  // The host has to stay ahead of the dialog, which takes it as parent: members are built in this
  // order and destroyed in reverse.
  FakeHost host;
  DialogContext context;
  wxDialog editor{&host, wxID_ANY, wxS("Editor")};
  // The dialog owns this window and destroys it along with itself.
  wxNotebook* book = new wxNotebook(&editor, wxID_ANY);
};

// Each rule page holds a notebook of its own. Tab 1 shows the rule as text and tab 2 its notes,
// one line for each instruction.
template <typename Control = wxTextCtrl>
Control& Find(wxWindow& page, int tab) {
  return *FindChild<Control>(*FindChild<wxNotebook>(page)->GetPage(static_cast<std::size_t>(tab)));
}

}  // namespace

TEST_F(RulePagesTest, KeepEditsUntilTheGeneIsApplied) {
  SVNoteStruct stored;
  stored.instructionNotes[1] = "second";
  stored.generalNote = "old";
  host.genome->ruleNotes.SetNotes(0, 0, 0, UpdateRule, stored);
  // This line reads "load from one". The lines after it are zero and read "stop".
  lobe().update_rule.lines[0] = {3, 10, 0};

  RulePages pages;
  pages.Create(book, context, kFirstButton);
  pages.Load(lobe());
  editor.SetSizer(new wxBoxSizer(wxVERTICAL));
  editor.GetSizer()->Add(book);
  editor.Fit();
  CentreDialog(editor);
  editor.Show();
  Settle();
  SelectEditorPage(*book, 7);
  SelectEditorPage(*book, 1);
  wxWindow& page = *book->GetCurrentPage();
  EXPECT_EQ(book->GetPageText(1), wxS("Update Rule"));
  EXPECT_EQ(FindChild<wxNotebook>(page)->GetSelection(), 1);
  EXPECT_TRUE(Find(page, 1).GetValue().StartsWith(wxS("load from one\nstop\n")));
  EXPECT_EQ(Find(page, 2).GetValue(), wxS("\nsecond"));

  // Nothing was edited: nothing changes.
  BrainLobeGene copy = lobe();
  // Saving unedited pages must leave both the gene bytes and the notes as they are.
  std::array<SVNoteStruct, 2> notes = GetStoredNotes();
  pages.SaveRules(copy);
  pages.SaveNotes(notes);
  EXPECT_EQ(copy.GetBytes(), lobe().GetBytes());
  EXPECT_EQ(notes, GetStoredNotes());

  Answers answers{Answers::Operate([](wxDialog& dialog) {
    dynamic_cast<wxTextCtrl&>(*dialog.FindWindow(2402)).SetValue(wxS("third"));
    wxWindow* opcodes = dialog.FindWindow(2002);
    // The list gets its entries when it drops down, so this has to come before entry 30 is
    // selected. IDs ending in 02 belong to the third line.
    Send(*opcodes, wxEVT_COMBOBOX_DROPDOWN, 2002);
    SetChoiceSelection(opcodes, 30);
    Send(*opcodes, wxEVT_CHOICE, 2002);
    Send(dialog, wxEVT_BUTTON, wxID_OK);
  })};
  Send(*page.FindWindow(kFirstButton + 1), wxEVT_BUTTON, kFirstButton + 1);
  EXPECT_EQ(Find(page, 2).GetValue(), wxS("\nsecond\nthird"));
  // The edit is held by the page; the gene in the genome still has its old opcode.
  EXPECT_EQ(lobe().update_rule.lines[2].opcode, 0);

  // The other rule was changed elsewhere meanwhile.
  lobe().init_rule.lines[0].opcode = 42;
  // Loading again takes over the outside change to the init rule but does not discard the pending
  // edit of the update rule.
  pages.Load(lobe());
  BrainLobeGene edited = lobe();
  pages.SaveRules(edited);
  pages.SaveNotes(notes);
  EXPECT_EQ(edited.init_rule.lines[0].opcode, 42);
  EXPECT_EQ(edited.update_rule.lines[2].opcode, 30);
  EXPECT_EQ(notes[UpdateRule].instructionNotes[2], "third");
  EXPECT_EQ(notes[UpdateRule].generalNote, "old");
  EXPECT_TRUE(notes[InitRule].IsEmpty());
}

TEST_F(RulePagesTest, AreOnlyReadInBatches) {
  context.batchGeneIds = {lobe().uniqueId};
  RulePages pages;
  pages.Create(book, context, kFirstButton);
  for (const int rule : {0, 1}) {
    const wxWindow* button = book->FindWindow(kFirstButton + rule);
    EXPECT_FALSE(button->IsEnabled());
    EXPECT_EQ(button->GetToolTipText(), wxS("SVRules cannot be batch edited"));
    EXPECT_FALSE(Find(*book->GetPage(static_cast<std::size_t>(rule)), 0).IsEditable());
  }
}

struct C1C2RuleTest : RulePagesTest {
  C1C2RuleTest() : RulePagesTest(1) {}
};

TEST_F(C1C2RuleTest, EachByteHasItsList) {
  C1C2SVRule& rule = lobe().dendrites[1].sus_rule;
  rule.bytes = {30, 0, 0, 0, 0, 0, 0, 0};  // no token of the game
  C1C2RuleRow row;
  // The name selects the rule: den1 stands for dendrites[1], which the dialog title calls D1.
  row.Create(&host, context, "den1_sus_rule");
  row.Load(lobe());
  EXPECT_EQ(row.GetText()->GetValue(), wxS("<ERROR>"));

  const auto edit = [&](std::initializer_list<int> tokens, int button) {
    Answers answers{Answers::Operate([&](wxDialog& dialog) {
      EXPECT_EQ(dialog.GetTitle(), wxS("Edit D1 Susceptibility Rule"));
      std::vector<wxWindow*> lists;
      for (wxWindow* child : dialog.GetChildren())
        if (GetChoiceCount(child) > 0) lists.push_back(child);
      EXPECT_EQ(lists.size(), 8U);
      auto list = lists.begin();
      // The tokens go into the lists from the first on; lists without a token keep their entry.
      for (const int token : tokens) SetChoiceSelection(*list++, token);
      Send(dialog, wxEVT_BUTTON, button);
    })};
    Send(*row.GetButton(), wxEVT_BUTTON, row.GetButton()->GetId());
    // The row is saved after a cancelled dialog too, so cancelling must leave the row itself
    // unchanged.
    row.Save(lobe());
  };
  edit({}, wxID_OK);
  // Byte 30 is 1E in hex. It survives OK although no token has this number, because its list was
  // not touched.
  EXPECT_EQ(rule.bytes, Hex("1E 00*7"));
  edit({9, 23, 0, 10}, wxID_CANCEL);
  EXPECT_EQ(rule.bytes, Hex("1E 00*7"));
  edit({9, 23, 0, 10}, wxID_OK);
  // 9, 23, 0 and 10 become 09 17 00 0A. In the text, a zero between tokens reads <blank> and zeros
  // at the end are dropped; a rule of zeros only reads <undefined>.
  EXPECT_EQ(rule.bytes, Hex("09 17 00 0A 00*4"));
  EXPECT_EQ(row.GetText()->GetValue(), wxS("state:PLUS:<blank>:output"));
  edit({0, 0, 0, 0}, wxID_OK);
  EXPECT_EQ(row.GetText()->GetValue(), wxS("<undefined>"));
}
