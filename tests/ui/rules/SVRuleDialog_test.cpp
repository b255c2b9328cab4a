/*
 * Checks the dialog that edits an SVRule line by line, along with its notes. The fixture holds the
 * rule, the notes and, for some tests, a genome to copy from; the dialog changes rule and notes
 * only if it ends with OK. The central rule is that looking at a line never alters its bytes, even
 * where they are out of range and shown as something else. Lists hold all their entries only while
 * open, so tests open a list before they choose from it.
 */
#include "ui/dialogs/rules/SVRuleDialog.h"

#include <gtk/gtk.h>
#include <wx/uiaction.h>

#include <set>

#include "model/genes/BrainTractGene.h"
#include "model/queries/BrainRules.h"
#include "model/vocabulary/SVRule.h"
#include "support/GenomeBuilder.h"
#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/widgets/ChoiceControls.h"

namespace {

// The window IDs of line 1; those of line 2 are one higher.
enum { kOpcode = 2000, kOperand = 2100, kValue = 2200, kSlider = 2300, kNumber = 2320, kNote = 2400 };

struct RuleEditor : testing::Test {
  TestPreferences preferences;
  wxFrame frame{nullptr, wxID_ANY, wxS("Editor")};
  SVRule rule;
  SVNoteStruct notes;
  // Stays null unless a test needs a genome.
  std::unique_ptr<Genome> genome;

  void SetUp() override {
    frame.Show();
    // The tests use focus and real key strokes, which need an active window.
    ASSERT_TRUE(WaitFor([this] { return frame.IsActive(); }));
  }

  // Opens the editor, lets the test use it and ends it by this button.
  bool Edit(const std::function<void(wxDialog&)>& use, int button = wxID_OK) {
    // The dialog is modal, so the test code has to run from inside it. The result is true for OK
    // and false for Cancel.
    Answers answers{Answers::Operate([&](wxDialog& dialog) {
      use(dialog);
      Send(dialog, wxEVT_BUTTON, button);
    })};
    return SVRuleUtils::EditSVRule(&frame, rule, notes, genome.get());
  }
};

// As the user does it: the list opens, fills itself, tells the choice and closes.
void Pick(wxDialog& dialog, int id, int entry) {
  wxWindow* list = dialog.FindWindow(id);
  // A closed list holds just its current entry, so the chosen one would not be found without this
  // event.
  Send(*list, wxEVT_COMBOBOX_DROPDOWN, id);
  SetChoiceSelection(list, entry);
  // The event depends on the control: a combo box reports a choice differently from a wxChoice.
  Send(*list, dynamic_cast<wxComboBox*>(list) ? wxEVT_COMBOBOX : wxEVT_CHOICE, id);
  Send(*list, wxEVT_COMBOBOX_CLOSEUP, id);
  Settle();
}
wxString GetShownText(wxDialog& dialog, int id) {
  wxWindow* control = dialog.FindWindow(id);
  // A dash stands for a control that is hidden or does not exist. The operand decides whether a
  // line shows a value list, a number or neither.
  if (!control || !control->IsShown()) return wxS("-");
  const auto* text = dynamic_cast<const wxTextCtrl*>(control);
  return text ? text->GetValue() : GetChoiceStringSelection(control);
}

}  // namespace

TEST_F(RuleEditor, ShowsWhatTheBytesMean) {
  // Bytes beyond their range are shown as the nearest meaning: 250 reads 1.0000 or, as an integer,
  // 248. Variable 8 reads "Invalid", opcode 200 "stop" and operand 20 "accumulator".
  const struct {
    SVRuleInstruction instruction;
    const wchar_t *opcode, *operand, *value, *number;
  } cases[] = {
      {{0, 7, 9}, L"stop", L"-", L"-", L"-"},
      {{16, 0, 9}, L"add", L"accumulator", L"-", L"-"},
      {{16, 2, 1}, L"add", L"dendrite", L"Var 1", L"-"},
      {{16, 3, 8}, L"add", L"neuron", L"Invalid", L"-"},
      {{16, 7, 200}, L"add", L"chemical", L"200", L"-"},
      {{16, 11, 250}, L"add", L"value", L"-", L"1.0000"},
      {{16, 12, 0}, L"add", L"negative value", L"-", L"-0.0000"},
      {{16, 15, 250}, L"add", L"value integer", L"-", L"248"},
      {{200, 20, 7}, L"stop", L"accumulator", L"-", L"-"},
  };
  int line = 0;
  for (const auto& test : cases) rule.lines[line++] = test.instruction;
  const SVRule before = rule;
  EXPECT_TRUE(Edit([&](wxDialog& dialog) {
    line = 0;
    for (const auto& test : cases) {
      SCOPED_TRACE(line);
      EXPECT_EQ(GetShownText(dialog, kOpcode + line), test.opcode);
      EXPECT_EQ(GetShownText(dialog, kOperand + line), test.operand);
      EXPECT_EQ(GetShownText(dialog, kValue + line), test.value);
      EXPECT_EQ(GetShownText(dialog, kNumber + line), test.number);
      ++line;
    }
  }));
  // The dialog ended with OK, and still the odd bytes such as 200 and 250 were not replaced by
  // what was shown.
  EXPECT_EQ(rule, before);
}

TEST_F(RuleEditor, ChangesOnlyWhatTheUserChanges) {
  // The preference selects how the lists are implemented, and the editor has to behave the same
  // with each kind.
  for (const int kind : {1, 2, 3}) {
    SCOPED_TRACE(kind);
    preferences.comboBoxImplementation = kind;
    rule = {};
    rule.lines[0] = {0, 11, 250};
    rule.lines[1] = {16, 7, 38};
    rule.lines[2] = {16, 11, 100};
    EXPECT_TRUE(Edit([&](wxDialog& dialog) {
      // A "stop" line hides its operand and value but keeps them, so 11 and 250 reappear with the
      // new opcode.
      Pick(dialog, kOpcode, 16);
      EXPECT_EQ(GetShownText(dialog, kNumber), wxS("1.0000"));
      // Choosing the selected entry again must not reset the value, whereas a different operand,
      // as on the third line below, sets it to zero.
      Pick(dialog, kOperand, 11);  // it was selected
      EXPECT_EQ(GetShownText(dialog, kNumber), wxS("1.0000"));
      Pick(dialog, kValue + 1, 35);
      EXPECT_EQ(GetShownText(dialog, kValue + 1), wxS("35 (35)"));
      Pick(dialog, kOperand + 2, 13);
      auto& number = dynamic_cast<wxTextCtrl&>(*dialog.FindWindow(kNumber + 2));
      EXPECT_EQ(number.GetValue(), wxS("0.0000"));
      number.SetValue(wxS("3.3"));
    }));
    SVRule expected;
    expected.lines[0] = {16, 11, 250};
    expected.lines[1] = {16, 7, 35};
    // With operand 13, ten corresponds to 248 steps: 3.3 / 10 * 248 = 81.84, which is stored as
    // 82.
    expected.lines[2] = {16, 13, 82};
    EXPECT_EQ(rule, expected);
  }
}

TEST_F(RuleEditor, CopiesAnotherRuleWithItsNotes) {
  genome = GenomeBuilder(3).AddBlank(0, 0).AddBlank(0, 1).AddBlank(0, 2, {.id = 7}).Build();
  auto& tract = dynamic_cast<BrainTractGene&>(*genome->GetGene(2));
  tract.src_lobe_id = "driv";
  tract.dst_lobe_id = "decn";
  tract.update_rule.lines[3] = {3, 10, 0};
  SVNoteStruct stored;
  stored.instructionNotes[3] = "a note of more than twenty characters";
  genome->ruleNotes.SetNotes(0, 2, 7, UpdateRule, stored);
  notes.generalNote = "stays";

  const auto copy = [](wxDialog& dialog) {
    // List 1001 selects the gene to copy from, 1002 its rule, and button 1000 copies.
    Pick(dialog, 1001, 0);
    EXPECT_EQ(GetShownText(dialog, 1001), wxS("driv > decn"));
    {
      // No rule is selected yet, so the button only brings up a message. The answer is limited to
      // this block, since the second press copies without asking.
      Answers asked{Answers::Press(wxID_OK)};  // which rule?
      Send(dialog, wxEVT_BUTTON, 1000);
    }
    Pick(dialog, 1002, 1);
    Send(dialog, wxEVT_BUTTON, 1000);
    EXPECT_EQ(GetShownText(dialog, kOpcode + 3), wxS("load from"));
    EXPECT_EQ(GetShownText(dialog, kNote + 3), wxS("a note of more than twenty characters"));
  };
  EXPECT_FALSE(Edit(copy, wxID_CANCEL));
  // Cancel discards a copied rule and its notes, although the dialog had already shown them.
  EXPECT_EQ(rule, SVRule());
  EXPECT_TRUE(notes.instructionNotes[3].empty());
  EXPECT_TRUE(Edit(copy));
  EXPECT_EQ(rule, tract.update_rule);
  EXPECT_EQ(notes.instructionNotes, stored.instructionNotes);
  // Only the notes of the instructions are copied; the general note belongs to the rule being
  // edited.
  EXPECT_EQ(notes.generalNote, "stays");
}

// Reads the height GTK really gave to the open popup. The control must be a native GTK combo box,
// so this is called only for kind 3.
int GetNativePopupHeight(const wxWindow& list) {
  AtkObject* popup = gtk_combo_box_get_popup_accessible(GTK_COMBO_BOX(list.GetHandle()));
  return gtk_widget_get_allocated_height(gtk_accessible_get_widget(GTK_ACCESSIBLE(popup)));
}

TEST_F(RuleEditor, ListsOpenWithTheirEntries) {
  for (const int kind : {1, 2, 3}) {
    SCOPED_TRACE(kind);
    preferences.comboBoxImplementation = kind;
    rule = {};
    // Opcode 200 is shown as "stop". Opening and closing the list must not turn it into 0.
    rule.lines[0] = {200, 7, 38};
    const SVRule before = rule;
    const auto press = [](int key, int modifiers = 0) {
      wxUIActionSimulator().Char(key, modifiers);
      Settle();
    };
    EXPECT_TRUE(Edit([&](wxDialog& dialog) {
      // Simulated keys go to whichever window is active, so the dialog must be that first.
      ASSERT_TRUE(WaitFor([&] { return dialog.IsActive(); }));
      wxWindow* list = dialog.FindWindow(kOpcode);
      list->SetFocus();
      const auto open = [&](bool withMouse = false) {
        if (withMouse) {
          wxUIActionSimulator().MouseMove(list->GetScreenRect().GetPosition() + list->GetSize() / 2);
          wxUIActionSimulator().MouseClick();
        } else {
          press(WXK_DOWN, wxMOD_ALT);
        }
        // Opening fills in the 69 opcodes, 0 to 68; closing leaves one entry again.
        EXPECT_TRUE(WaitFor([&] { return GetChoiceCount(list) == 69; }));
        if (kind == 3) {
          // A popup that had not grown with its new entries would stay small.
          EXPECT_GT(GetNativePopupHeight(*list), 300);
        }
      };
      open();
      press(WXK_ESCAPE);
      EXPECT_TRUE(WaitFor([&] { return GetChoiceCount(list) == 1; }));
      EXPECT_EQ(GetShownText(dialog, kOpcode), wxS("stop"));
      EXPECT_EQ(rule, before);
      open(kind == 3);
      // Home goes to entry 0 and Down to entry 1, "blank". Only the opcode changes, so the line
      // ends up as 1, 7, 38.
      press(WXK_HOME);
      press(WXK_DOWN);
      press(WXK_RETURN);
      EXPECT_TRUE(WaitFor([&] { return GetChoiceCount(list) == 1; }));
      EXPECT_EQ(GetShownText(dialog, kOpcode), wxS("blank"));
    }));
    EXPECT_EQ(rule.lines[0], (SVRuleInstruction{1, 7, 38}));
  }
}

// All lines of the rules in a genome, with every list opened and left as it was.
TEST_F(RuleEditor, LookingAtARuleKeepsItsBytes) {
  preferences.comboBoxImplementation = 1;
  const auto openLists = [](wxDialog& dialog) {
    // A rule has 16 lines, so each group covers 16 IDs. The events are sent without selecting
    // anything, as if the user had opened the list and kept its entry.
    for (const int first : {kOpcode, kOperand, kValue})
      for (int id = first; id < first + 16; ++id) {
        wxWindow* list = dialog.FindWindow(id);
        if (list->IsShown())
          for (const auto& event : {wxEVT_COMBOBOX_DROPDOWN, wxEVT_COMBOBOX, wxEVT_COMBOBOX_CLOSEUP})
            Send(*list, event, id);
      }
    Settle();
  };
  genome = LoadSampleGenome("sample-c3.gen");
  // The set drops repeated lines, so each combination of bytes is tried once and fewer dialogs are
  // needed.
  std::set<std::array<std::uint8_t, 3>> lines;
  for (const Gene* gene : genome->GetGenesOfType(0))
    for (const unsigned which : {InitRule, UpdateRule})
      if (const SVRule* stored = FindSVRule(*gene, which))
        for (const SVRuleInstruction& line : stored->lines)
          lines.insert({line.opcode, line.operand, line.value});
  // Without enough different lines the loop below would pass while testing next to nothing.
  EXPECT_GT(lines.size(), 50U);
  // The iterator advances inside, by up to 16 lines for each dialog. The last rule may be filled
  // up with zero lines.
  for (auto line = lines.begin(); line != lines.end();) {
    rule = {};
    for (SVRuleInstruction& shown : rule.lines)
      if (line != lines.end()) {
        shown = {(*line)[0], (*line)[1], (*line)[2]};
        ++line;
      }
    const SVRule before = rule;
    EXPECT_TRUE(Edit(openLists));
    EXPECT_EQ(rule, before);
  }
}
