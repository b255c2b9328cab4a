/*
 * Edits a copy of a rule and its line notes in a modal dialog, one row of controls for each line.
 * Picks and valid input go straight into m_rule and m_notes, and ShowLine then decides from the
 * instruction's bytes which controls the row needs. Another gene's rule can be copied over the
 * whole dialog. OK first checks the number boxes, and only then does EditSVRule hand the copies
 * back to the caller; cancelling drops them.
 */
#include "ui/dialogs/rules/SVRuleDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/display.h>
#include <wx/msgdlg.h>
#include <wx/scrolwin.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include <algorithm>
#include <array>

#include "model/core/Genome.h"
#include "model/queries/BrainRules.h"
#include "model/queries/ChoiceTexts.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/SVRule.h"
#include "ui/dialogs/rules/SVRuleHelpDialog.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/LazyChoice.h"
#include "ui/widgets/SliderControlUtils.h"
#include "ui/widgets/ToWx.h"
#include "utils/TextEncoding.h"

namespace {

// A control's ID is the base plus its line number, so no block may run into the next. The sliders
// have the least room: 20 lines before they would reach kNumber.
enum ControlId {
  kCopyButton = 1000,
  kCopyGene,
  kCopyRule,
  kHelpButton,
  kOpcode = 2000,  // of the first line, as all below
  kOperand = 2100,
  kValue = 2200,
  kSlider = 2300,
  kNumber = 2320,
  kNote = 2400
};
constexpr int kLineHeight = 36;
constexpr int kControlHeight = 32;
constexpr int kScrollStep = 10;
// Unscaled, like the positions in BuildLine. The width must cover the note boxes, which end at 600
// + 260 = 860.
const wxSize kLinesSize(870, 582);
// A limit for typing; ShowNotes raises it for a stored note that is longer.
constexpr std::size_t kNoteLength = 20;

struct RuleLineControls {
  LazyChoice opcode, operand, value;
  SliderControlUtils::SliderWithTextBox number;  // made when a line first needs it
  wxTextCtrl* note = nullptr;
};

class SVRuleDialog : public wxDialog {
 public:
  SVRuleDialog(wxWindow* parent, const SVRule& rule, const SVNoteStruct& notes, const Genome* genome);

  const SVRule& GetRule() const { return m_rule; }
  const SVNoteStruct& GetNotes() const { return m_notes; }

 private:
  void BuildLine(int line);
  void BuildNumber(int line);
  wxSizer* BuildButtons();
  void FitToScreen();
  void ScrollTo(const wxWindow& control);

  void ShowLine(int line);
  void ShowNotes();
  LazyChoice::Entries GetValueEntries(const SVRuleInstruction& instruction) const;
  wxString GetValueText(const SVRuleInstruction& instruction) const;
  void OnNumberTyped(int line);
  void OnNumberLeft(int line);
  bool CheckNumbers();

  LazyChoice::Entries GetCopySources();
  void OnCopyRule();

  // The callbacks made in BuildLine hold references to the single lines, so these must keep their
  // place in memory as long as the dialog lives.
  SVRule m_rule;
  SVNoteStruct m_notes;
  // May be null; then there is nothing to copy from, and m_game is 0.
  const Genome* m_genome;
  int m_game;  // 0 for none

  wxScrolledWindow* m_scroller = nullptr;
  wxPanel* m_lines = nullptr;  // inside, because the toolkit can't scroll hidden controls themselves
  std::array<RuleLineControls, SVRule::kLineCount> m_controls;
  LazyChoice m_copyGene, m_copyRule;
  // Entry n of the gene list belongs to ID n. GetCopySources fills both together.
  std::vector<std::uint64_t> m_copyGeneIds;
  // -1 until the user has picked something, as with the rule below.
  int m_copyGeneIndex = -1;
  int m_copyRuleIndex = -1;
};

SVRuleDialog::SVRuleDialog(wxWindow* parent, const SVRule& rule, const SVNoteStruct& notes,
                           const Genome* genome)
    : wxDialog(parent, wxID_ANY, wxS("State Variable Rule")),
      m_rule(rule),
      m_notes(notes),
      m_genome(genome),
      m_game(genome && genome->GetGameVersion() ? genome->GetGame() : 0) {
  auto* box = new wxStaticBoxSizer(wxVERTICAL, this, wxS("State Variable Rule"));
  m_scroller = new wxScrolledWindow(box->GetStaticBox(), wxID_ANY, wxDefaultPosition, FromDIP(kLinesSize),
                                    wxVSCROLL | wxHSCROLL | wxTAB_TRAVERSAL);
  m_scroller->SetVirtualSize(FromDIP(kLinesSize));
  m_scroller->SetMinSize(FromDIP(kLinesSize));
  m_scroller->SetScrollRate(FromDIP(kScrollStep), FromDIP(kScrollStep));
  m_lines = new wxPanel(m_scroller, wxID_ANY, wxDefaultPosition, FromDIP(kLinesSize));
  // Focus events of children travel up to this panel, so one handler serves all lines. It brings a
  // control into view when Tab moves to it outside the visible part.
  m_lines->Bind(wxEVT_CHILD_FOCUS, [this](wxChildFocusEvent& event) {
    event.Skip();
    ScrollTo(*event.GetWindow());
  });
  // ShowLine needs the controls that BuildLine makes, so the two can't change places.
  for (int line = 0; line < static_cast<int>(m_controls.size()); ++line) {
    BuildLine(line);
    ShowLine(line);
  }
  ShowNotes();

  auto* sizer = new wxBoxSizer(wxVERTICAL);
  box->Add(m_scroller, 1, wxEXPAND | wxALL, FromDIP(2));
  sizer->Add(box, 1, wxEXPAND | wxALL, FromDIP(5));
  sizer->Add(BuildButtons(), 0, wxEXPAND | wxALL, FromDIP(10));
  SetSizerAndFit(sizer);
  // Needs the size that the sizer has just given the dialog, and must come before centring because
  // it may shrink it.
  FitToScreen();
  CentreDialog(*this);
  m_controls[0].opcode.GetControl()->SetFocus();
}

void SVRuleDialog::BuildLine(int line) {
  const int top = 5 + kLineHeight * line;
  SVRuleInstruction& instruction = m_rule.lines[static_cast<std::size_t>(line)];
  RuleLineControls& controls = m_controls[static_cast<std::size_t>(line)];
  const auto place = [&](wxWindow* control, int left, int width) {
    control->SetSize(wxRect(FromDIP(wxPoint(left, top)), FromDIP(wxSize(width, kControlHeight))));
  };
  new wxStaticText(m_lines, wxID_ANY, wxString::Format(wxS("Line %d:"), line + 1),
                   FromDIP(wxPoint(10, top + 8)));

  place(controls.opcode.Create(
            m_lines, kOpcode + line,
            [&instruction] {
              return LazyChoice::Entries{ToWxArray(SVRuleOpcodeNames), instruction.opcode};
            },
            [this, line, &instruction](int picked) {
              // The opcode decides whether operand and value are shown at all, so the line is
              // shown anew. Both bytes are kept, and reappear when an opcode that takes them is
              // picked again.
              instruction.opcode = static_cast<std::uint8_t>(picked);
              ShowLine(line);
            }),
        70, 165);
  place(controls.operand.Create(
            m_lines, kOperand + line,
            [&instruction] {
              return LazyChoice::Entries{ToWxArray(SVRuleOperandNames), instruction.operand};
            },
            [this, line, &instruction](int picked) {
              instruction.operand = static_cast<std::uint8_t>(picked);
              // A value has its meaning only together with its operand: the same byte may be a
              // variable, a chemical or a constant. So a new operand starts at 0.
              instruction.value = 0;
              ShowLine(line);
            }),
        240, 165);
  place(controls.value.Create(
            m_lines, kValue + line, [this, &instruction] { return GetValueEntries(instruction); },
            [&instruction](int picked) { instruction.value = static_cast<std::uint8_t>(picked); }),
        410, 180);

  controls.note =
      new wxTextCtrl(m_lines, kNote + line, wxString(), wxDefaultPosition, wxDefaultSize, wxBORDER_SIMPLE);
  controls.note->SetFont(wxFont(wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT).GetPointSize(),
                                wxFONTFAMILY_MODERN, wxFONTSTYLE_NORMAL, wxFONTWEIGHT_NORMAL, false,
                                wxS("Courier New")));
  place(controls.note, 600, 260);
  controls.note->Bind(wxEVT_TEXT, [this, line](wxCommandEvent& event) {
    // Runs only for typing. ShowNotes uses ChangeValue, which sends no event; with SetValue, its
    // emptying of the box would also erase the stored note.
    m_notes.instructionNotes[static_cast<std::size_t>(line)] = FromWx(event.GetString());
  });
}

void SVRuleDialog::BuildNumber(int line) {
  RuleLineControls& controls = m_controls[static_cast<std::size_t>(line)];
  SliderControlUtils::SliderWithTextBox& number = controls.number;
  // ShowLine calls this each time a line shows a number, but the controls are made once and then
  // only shown or hidden.
  if (number.slider) return;
  const auto place = [&](int left) { return FromDIP(wxPoint(left, 5 + kLineHeight * line)); };
  // Slider and box share the place of the value list: 410 to 510 and 515 to 590, against 410 to
  // 590. ShowLine must therefore never show both forms at once.
  number.slider = new wxSlider(m_lines, kSlider + line, 0, 0, 255, place(410),
                               FromDIP(wxSize(100, kControlHeight)), wxSL_HORIZONTAL);
  number.textBox = new wxTextCtrl(m_lines, kNumber + line, wxS("0"), place(515),
                                  FromDIP(wxSize(75, kControlHeight)), wxTE_PROCESS_ENTER);
  // Made after all other controls of the panel, these would come last when tabbing. This puts them
  // between the value list and the note of their own line.
  number.slider->MoveAfterInTabOrder(controls.value.GetControl());
  number.textBox->MoveAfterInTabOrder(number.slider);

  number.slider->Bind(wxEVT_SLIDER, [this, line, &number](wxCommandEvent&) {
    m_rule.lines[static_cast<std::size_t>(line)].value = static_cast<std::uint8_t>(number.slider->GetValue());
    UpdateSliderText(number);
  });
  // The wheel scrolls the lines; it must not change a value that happens to come under the pointer.
  number.slider->Bind(wxEVT_MOUSEWHEEL, [this](wxMouseEvent& event) {
    // One notch, 120 of 120, gives 3 steps. Multiplying first keeps small movements: 40 of 120
    // still gives 1 step, where dividing first would give 0. The event isn't skipped, so the
    // slider doesn't get it.
    const int steps = 3 * event.GetWheelRotation() / event.GetWheelDelta();
    m_scroller->Scroll(wxDefaultCoord, m_scroller->GetViewStart().y - steps);
  });
  number.textBox->Bind(wxEVT_TEXT, [this, line](wxCommandEvent&) { OnNumberTyped(line); });
  number.textBox->Bind(wxEVT_TEXT_ENTER, [this, line](wxCommandEvent&) { OnNumberLeft(line); });
  number.textBox->Bind(wxEVT_KILL_FOCUS, [this, line](wxFocusEvent& event) {
    event.Skip();
    // While the focus is being lost, the control that receives it may not be known yet, so the
    // question is put off until the event is done.
    CallAfter([this, line] {
      // An OK button that is being pressed judges what was typed.
      const wxWindow* focused = FindFocus();
      if (!focused || focused->GetId() != wxID_OK) OnNumberLeft(line);
    });
  });
}

wxSizer* SVRuleDialog::BuildButtons() {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  const auto add = [&](wxWindow* control, int gap) {
    row->Add(control, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(gap));
  };
  add(new wxButton(this, kCopyButton, wxS("Copy Rule")), 5);
  add(m_copyGene.Create(
          this, kCopyGene, [this] { return GetCopySources(); },
          [this](int picked) { m_copyGeneIndex = picked; }),
      5);
  // The two names stand in the order of the rule numbers, because OnCopyRule uses the picked index
  // as the rule number.
  const auto getRules = [this] {
    return LazyChoice::Entries{ToWxArray(MakeNames("Initialize", "Update")), m_copyRuleIndex};
  };
  add(m_copyRule.Create(this, kCopyRule, getRules, [this](int picked) { m_copyRuleIndex = picked; }), 0);
  for (const LazyChoice* list : {&m_copyGene, &m_copyRule})
    list->GetControl()->SetMinSize(FromDIP(wxSize(130, kControlHeight)));
  row->AddStretchSpacer();
  add(new wxButton(this, kHelpButton, wxS("Help")), 10);
  auto* buttons = new wxStdDialogButtonSizer;
  auto* ok = new wxButton(this, wxID_OK);
  ok->SetDefault();
  buttons->AddButton(ok);
  buttons->AddButton(new wxButton(this, wxID_CANCEL));
  buttons->Realize();
  row->Add(buttons, 0, wxALIGN_CENTRE_VERTICAL);

  BindAction(*this, wxEVT_BUTTON, kCopyButton, [this] { OnCopyRule(); });
  BindAction(*this, wxEVT_BUTTON, kHelpButton, [this] { ShowSVRuleHelp(this, 3); });
  // Takes the place of the toolkit's own handling of OK, so the dialog stays open while a number
  // is invalid.
  BindAction(*this, wxEVT_BUTTON, wxID_OK, [this] {
    if (CheckNumbers()) EndModal(wxID_OK);
  });
  return row;
}

// On a small screen the lines scroll.
void SVRuleDialog::FitToScreen() {
  // The dialog isn't centred yet, so the parent tells which screen it will appear on.
  const wxWindow* shown = GetParent() ? GetParent() : this;
  const wxSize screen = wxDisplay(shown).GetClientArea().GetSize() - FromDIP(wxSize(0, 40));  // title bar
  const wxSize excess = GetSize() - screen;
  if (excess.x <= 0 && excess.y <= 0) return;
  // Takes the excess off the scrolled area, as the rest of the dialog can't shrink. If a dialog of
  // 900 x 700 has 1000 x 600 to fit in, the excess is -100 x 100 and an area of 870 x 582 becomes
  // 970 x 482.
  wxSize size = m_scroller->GetMinSize() - excess;
  const wxSize whole = FromDIP(kLinesSize);
  // A direction that fits has grown by its negative excess. It is cut back to the full size plus
  // one scrollbar, which the other direction now needs: the 970 above becomes 870 plus the bar's
  // width.
  if (excess.x <= 0) size.x = std::min(size.x, whole.x + wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, this));
  if (excess.y <= 0) size.y = std::min(size.y, whole.y + wxSystemSettings::GetMetric(wxSYS_HSCROLL_Y, this));
  size.IncTo(wxSize(kLineHeight, kLineHeight));
  m_scroller->SetMinSize(size);
  GetSizer()->SetSizeHints(this);
}

// No further than needed to see the whole control.
void SVRuleDialog::ScrollTo(const wxWindow& control) {
  const wxSize view = m_scroller->GetClientSize();
  const wxRect place(m_scroller->ScreenToClient(control.GetScreenPosition()), control.GetSize());
  // Turns pixels outside the view into scroll steps, rounded so that the edge comes fully into
  // view. With steps of 10, a control starting at -25 gives -3, and one ending 5 beyond the view
  // gives 1. If both edges are outside, the first one wins.
  const auto countSteps = [step = FromDIP(kScrollStep)](int first, int last, int end) {
    return first < 0 ? first / step - 1 : last > end ? (last - end) / step + 1 : 0;
  };
  // Scroll and GetViewStart both count in scroll steps, not in pixels.
  m_scroller->Scroll(m_scroller->GetViewStart() +
                     wxPoint(countSteps(place.GetLeft(), place.GetRight(), view.x),
                             countSteps(place.GetTop(), place.GetBottom(), view.y)));
}

// Lines

void SVRuleDialog::ShowLine(int line) {
  // Carries the instruction's bytes to the controls, and must run after each change of opcode or
  // operand. The opcode decides whether there is an operand, and the kind of operand whether the
  // value appears as a list, as a number or not at all.
  const SVRuleInstruction& instruction = m_rule.lines[static_cast<std::size_t>(line)];
  RuleLineControls& controls = m_controls[static_cast<std::size_t>(line)];
  // Bytes without a name read like 0.
  controls.opcode.ShowText(ToWx(NameAt(SVRuleOpcodeNames, instruction.opcode, SVRuleOpcodeNames[0])));
  controls.operand.ShowText(ToWx(NameAt(SVRuleOperandNames, instruction.operand, SVRuleOperandNames[0])));
  controls.value.ShowText(GetValueText(instruction));

  const bool takesOperand = SVRuleOpcodeTakesOperand(instruction.opcode);
  const SVRuleValueKind kind =
      takesOperand ? GetSVRuleOperandType(instruction.operand).kind : SVRuleValueKind::NoValue;
  const bool isNumber = kind == SVRuleValueKind::Constant;
  controls.operand.GetControl()->Show(takesOperand);
  controls.value.GetControl()->Show(kind == SVRuleValueKind::Variable || kind == SVRuleValueKind::Chemical);
  if (isNumber) {
    BuildNumber(line);
    // Replaced each time, since the operand decides how a byte is written as text. It must be set
    // before UpdateSliderText writes the box anew, and CheckNumbers uses it for the limits in its
    // message.
    controls.number.formatter = [operand = instruction.operand](int value) {
      return ToWx(FormatOperandValue(operand, value));
    };
    controls.number.slider->SetValue(instruction.value);
    UpdateSliderText(controls.number);
  }
  // Lines that have never shown a number have no slider or box to hide.
  if (!controls.number.slider) return;
  controls.number.slider->Show(isNumber);
  controls.number.textBox->Show(isNumber);
}

LazyChoice::Entries SVRuleDialog::GetValueEntries(const SVRuleInstruction& instruction) const {
  if (GetSVRuleOperandType(instruction.operand).kind == SVRuleValueKind::Chemical)
    return {ToWxArray(BuildChemicalChoices(GameVersionRegistry::Find(m_game))), instruction.value};
  wxArrayString variables;
  // Everything but chemicals is treated as a variable, because ShowLine shows the list for these
  // two kinds only.
  for (int value = 0; value < 8; ++value)
    variables.push_back(ToWx(SVRuleVariableText(instruction.operand, value, m_game)));
  return {variables, instruction.value};
}

wxString SVRuleDialog::GetValueText(const SVRuleInstruction& instruction) const {
  switch (GetSVRuleOperandType(instruction.operand).kind) {
    case SVRuleValueKind::Variable:
      return ToWx(SVRuleVariableText(instruction.operand, instruction.value, m_game));
    case SVRuleValueKind::Chemical:
      return ToWx(GetChemicalName(instruction.value, m_game));
    default:
      return {};
  }
}

void SVRuleDialog::ShowNotes() {
  for (std::size_t line = 0; line < m_controls.size(); ++line) {
    wxTextCtrl& box = *m_controls[line].note;
    const wxString note = ToWx(m_notes.instructionNotes[line]);
    // A text above the limit would not be shown at all.
    box.ChangeValue(wxString());
    // A note of 12 characters may grow to 20; one of 35 keeps its length but can't grow.
    box.SetMaxLength(static_cast<unsigned long>(std::max(kNoteLength, note.length())));
    box.ChangeValue(note);
  }
}

void SVRuleDialog::OnNumberTyped(int line) {
  SVRuleInstruction& instruction = m_rule.lines[static_cast<std::size_t>(line)];
  const SliderControlUtils::SliderWithTextBox& number = m_controls[static_cast<std::size_t>(line)].number;
  const auto value = ParseOperandValue(instruction.operand, FromWx(number.textBox->GetValue()));
  // Text that is no valid number yet, as in the middle of typing, leaves the last valid value in
  // the rule and on the slider. The box itself isn't rewritten, so typing isn't disturbed.
  if (!value) return;
  instruction.value = *value;
  number.slider->SetValue(*value);
}

void SVRuleDialog::OnNumberLeft(int line) {
  const SVRuleInstruction& instruction = m_rule.lines[static_cast<std::size_t>(line)];
  const SliderControlUtils::SliderWithTextBox& number = m_controls[static_cast<std::size_t>(line)].number;
  // Invalid text gives way to the last valid value, which the slider still holds. Valid text stays
  // as it was typed.
  if (!ParseOperandValue(instruction.operand, FromWx(number.textBox->GetValue()))) UpdateSliderText(number);
}

// What was typed last may be no number; then it must not vanish without a word.
bool SVRuleDialog::CheckNumbers() {
  for (std::size_t line = 0; line < m_controls.size(); ++line) {
    const SliderControlUtils::SliderWithTextBox& number = m_controls[line].number;
    // Boxes that were never made or are hidden don't count, so text left over from an earlier
    // operand can't block OK.
    if (!number.textBox || !number.textBox->IsShown() ||
        ParseOperandValue(m_rule.lines[line].operand, FromWx(number.textBox->GetValue())))
      continue;
    wxMessageBox(wxString::Format(wxS("Line %zu must be between %s and %s"), line + 1, number.formatter(0),
                                  number.formatter(255)),
                 wxS("Invalid Input"), wxOK | wxICON_ERROR, this);
    // Stops at the first invalid line and leads the user there; later ones are reported at the
    // next OK.
    number.textBox->SetFocus();
    return false;
  }
  return true;
}

// Copying another rule

LazyChoice::Entries SVRuleDialog::GetCopySources() {
  LazyChoice::Entries entries{{}, m_copyGeneIndex};
  // Emptied together with the texts, so that indexes and IDs stay in step when the list is built
  // again.
  m_copyGeneIds.clear();
  if (!m_genome) return entries;
  for (const Gene* gene : m_genome->GetGenesOfType(0)) {
    const std::string name = GetRuleSourceName(*gene);
    // Genes without a source name are left out, so an index in this list is not a position in the
    // genome.
    if (name.empty()) continue;
    entries.texts.push_back(ToWx(ToReadableText(name)));
    m_copyGeneIds.push_back(gene->uniqueId);
  }
  return entries;
}

void SVRuleDialog::OnCopyRule() {
  if (m_copyGeneIndex < 0 || m_copyRuleIndex < 0) {
    wxMessageBox(wxS("Please select a gene and rule type to copy from."), wxS("Copy Rule"),
                 wxOK | wxICON_INFORMATION, this);
    return;
  }
  // An index of 0 or more means that GetCopySources has found genes, so m_genome isn't null here.
  // The lookup by ID may still find nothing, which ends in the message below.
  const Gene* gene = m_genome->FindGeneByUniqueId(m_copyGeneIds[static_cast<std::size_t>(m_copyGeneIndex)]);
  const auto ruleNumber = static_cast<unsigned>(m_copyRuleIndex);
  const SVRule* rule = gene ? FindSVRule(*gene, ruleNumber) : nullptr;
  if (!rule) {
    wxMessageBox(wxS("Selected gene does not contain SVRules."), wxS("Error"), wxOK | wxICON_ERROR, this);
    return;
  }
  // Replaces all lines and their notes, but only in the dialog's copies, so Cancel still undoes
  // it. The general note is not copied.
  m_rule = *rule;
  m_notes.instructionNotes =
      m_genome->ruleNotes.GetNotes(gene->type, gene->subtype, gene->gene_id, ruleNumber).instructionNotes;
  for (int line = 0; line < static_cast<int>(m_controls.size()); ++line) ShowLine(line);
  ShowNotes();
}

}  // namespace

bool SVRuleUtils::EditSVRule(wxWindow* parent, SVRule& rule, SVNoteStruct& notes, const Genome* genome) {
  SVRuleDialog dialog(parent, rule, notes, genome);
  if (dialog.ShowModal() != wxID_OK) return false;
  rule = dialog.GetRule();
  // The dialog doesn't edit the general note, so the caller's is left alone.
  notes.instructionNotes = dialog.GetNotes().instructionNotes;
  return true;
}
