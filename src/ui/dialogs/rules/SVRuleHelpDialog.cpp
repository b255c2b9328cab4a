/*
 * Shows a modal reference of what a rule can consist of, in a notebook whose pages depend on the
 * game. Game 3 gets opcodes, operands and state variables; the other games get the operands and
 * opcodes of their byte format. The entries come from the model's vocabulary tables, are turned
 * into rows of text by two helpers, and go into searchable tables or, for state variables, into
 * plain grids. The constructor makes the book first, then the pages as its children, and adds the
 * Close button last.
 */
#include "ui/dialogs/rules/SVRuleHelpDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/notebook.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

#include "model/vocabulary/SVRule.h"
#include "model/vocabulary/SVRuleReference.h"
#include "ui/dialogs/rules/ReferenceTable.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/ToWx.h"

namespace {

wxString ToText(int number) {
  return wxString::Format(wxS("%d"), number);
}

// Takes the name from SVRuleOpcodeName by number, not from the entry. The four cells must stay in
// the order of the columns that AddC3Pages declares: Opcode, Name, Category, Description.
std::vector<ReferenceRow> MakeOpcodeRows() {
  std::vector<ReferenceRow> rows;
  for (const OpcodeReferenceEntry& entry : OpcodeReferenceTable())
    rows.push_back({ToText(entry.number), ToWx(SVRuleOpcodeName(entry.number)), ToWx(entry.category),
                    ToWx(entry.description)});
  return rows;
}

// The cells are number, name and description, which fits the three columns of the tables that use
// it, whether the first is headed Operand or Byte.
std::vector<ReferenceRow> MakeRows(std::span<const RuleReferenceEntry> entries) {
  std::vector<ReferenceRow> rows;
  for (const RuleReferenceEntry& entry : entries)
    rows.push_back({ToText(entry.number), ToWx(entry.name), ToWx(entry.description)});
  return rows;
}

class SVRuleHelpDialog : public wxDialog {
 public:
  SVRuleHelpDialog(wxWindow* parent, int game);

 private:
  void AddC3Pages();
  void AddC1C2Pages(int game);
  void AddVariables(wxWindow* page, const wxString& title, std::span<const RuleReferenceEntry> variables);

  wxNotebook* m_book;
};

// The size is scaled through the parent because the dialog's own window doesn't exist yet at that
// point, so the parent must not be null.
SVRuleHelpDialog::SVRuleHelpDialog(wxWindow* parent, int game)
    : wxDialog(
          parent, wxID_ANY,
          game == 3 ? wxString(wxS("SVRule Reference")) : wxString::Format(wxS("C%d SVRule Reference"), game),
          wxDefaultPosition, parent->FromDIP(game == 3 ? wxSize(1000, 700) : wxSize(850, 600)),
          wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_book(new wxNotebook(this, wxID_ANY, wxDefaultPosition, GetClientSize())) {
  LayOutPagesBeforeFirstAllocation(m_book);
  if (game == 3)
    AddC3Pages();
  else
    AddC1C2Pages(game);

  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(m_book, 1, wxEXPAND | wxALL, FromDIP(10));
  sizer->Add(new wxButton(this, wxID_CLOSE, wxS("Close")), 0, wxALIGN_CENTRE | wxBOTTOM, FromDIP(10));
  SetSizer(sizer);
  // Without this, Escape would look for a Cancel button, and the dialog has none.
  SetEscapeId(wxID_CLOSE);
  BindAction(*this, wxEVT_BUTTON, wxID_CLOSE, [this] { EndModal(wxID_CLOSE); });
  CentreDialog(*this);
}

void SVRuleHelpDialog::AddC3Pages() {
  // The column widths of this table and of the operand table each add up to 940, just under the
  // 1000 that the constructor gives the dialog.
  m_book->AddPage(
      new ReferenceTable(m_book,
                         wxS("SVRules control neuron activity and how connection weights change.\n"
                             "Each SVRule has up to 16 instruction slots. Most values are automatically kept "
                             "between -1.0 and 1.0."),
                         wxS("Search opcodes..."),
                         {{"Opcode", 60}, {"Name", 180}, {"Category", 150}, {"Description", 550}},
                         MakeOpcodeRows(), 0),
      wxS("Opcodes"));
  m_book->AddPage(
      new ReferenceTable(m_book,
                         wxS("Operands specify what value an SVRule opcode will work with.\nYou choose both "
                             "the opcode (what operation to perform) and the operand (what value to use)."),
                         wxS("Search operands..."), {{"Operand", 70}, {"Name", 150}, {"Description", 720}},
                         MakeRows(OperandReferenceTable()), 0),
      wxS("Operands"));

  auto* page = new wxPanel(m_book);
  page->SetSizer(new wxBoxSizer(wxVERTICAL));
  auto* introduction = new wxStaticText(
      page, wxID_ANY,
      wxS("When using operand types like 'neuron' or 'dendrite', the value field selects which of 8 internal "
          "state variables to access.\nNote: These are the default/standard variable names. Custom names "
          "defined in the Variables panel are not reflected here."));
  // Static text doesn't break its lines to fit the window, so it is wrapped at 950, a little less
  // than the dialog's width.
  introduction->Wrap(FromDIP(950));
  page->GetSizer()->Add(introduction, 0, wxALL, FromDIP(5));
  AddVariables(page, wxS("Neuron State Variables (for operands: input neuron, neuron, spare neuron)"),
               NeuronStateVariableTable());
  AddVariables(page, wxS("Dendrite State Variables (for operand: dendrite)"), DendriteStateVariableTable());
  m_book->AddPage(page, wxS("State Variables"));
}

// Needs a page that already has a sizer. Both boxes are added with proportion 1, so they share the
// height left under the introduction.
void SVRuleHelpDialog::AddVariables(wxWindow* page, const wxString& title,
                                    std::span<const RuleReferenceEntry> variables) {
  auto* box = new wxStaticBoxSizer(wxVERTICAL, page, title);
  std::vector<ReferenceRow> rows;
  for (const RuleReferenceEntry& variable : variables)
    rows.push_back({ToWx(variable.name), ToWx(variable.description)});
  wxGrid* grid = CreateReferenceGrid(box->GetStaticBox(), {{"Name", 140}, {"Description", 780}}, rows);
  grid->SetRowLabelSize(FromDIP(30));
  // The number serves as the row index, while the rows were added in table order. So the table has
  // to run from 0 without gaps: the entry numbered 3 labels the fourth row.
  for (const RuleReferenceEntry& variable : variables)
    grid->SetRowLabelValue(variable.number, ToText(variable.number));
  box->Add(grid, 1, wxEXPAND | wxALL, FromDIP(5));
  page->GetSizer()->Add(box, 1, wxEXPAND | wxALL, FromDIP(5));
}

void SVRuleHelpDialog::AddC1C2Pages(int game) {
  m_book->AddPage(new ReferenceTable(
                      m_book,
                      wxString::Format(
                          wxS("C%d SVRules are byte sequences where each byte is either an operand or an "
                              "opcode.\nAn operand loads a value from the state variable table into the "
                              "accumulator.\nA byte of 0 terminates the rule. The final accumulator value is "
                              "the rule's result."),
                          game),
                      wxS("Search operands..."), {{"Byte", 50}, {"Name", 200}, {"Description", 550}},
                      MakeRows(GetC1C2OperandReference(game)), 1),
                  wxS("Operands"));
  m_book->AddPage(
      new ReferenceTable(m_book,
                         wxS("Opcodes perform operations on the accumulator. Most consume one or more "
                             "additional\nbytes from the rule as operands (noted in each description)."),
                         wxS("Search opcodes..."), {{"Byte", 50}, {"Name", 120}, {"Description", 630}},
                         MakeRows(GetC1C2OpcodeReference(game)), 1),
      wxS("Opcodes"));
}

}  // namespace

// The dialog lives on the stack: ShowModal returns only after it is closed, and then it is
// destroyed with its pages.
void ShowSVRuleHelp(wxWindow* parent, int game) {
  SVRuleHelpDialog(parent, game).ShowModal();
}
