/*
 * Shows the copied genes and the missing ones they depend on in a modal dialog, and returns those
 * that the user settles on. The rows of the check list and m_items have the same order, so a row
 * number serves for both. A paste button records a choice and ends the dialog, and GetChosenGenes
 * then combines that choice with the check marks. Genes and report are borrowed: the caller has to
 * keep their owners alive during the dialog and for as long as it uses the returned pointers.
 */
#include "ui/editor/SmartPasteDialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/checklst.h>
#include <wx/dialog.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "model/formats/GeneClipboard.h"
#include "model/queries/GeneTexts.h"
#include "model/queries/PastePlan.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"

namespace {

// Zero takes the plural, as in "0 genes".
wxString CountOf(std::size_t count, const wxString& one, const wxString& many) {
  return count == 1 ? one : many;
}

// No dependencies is taken to mean that some are needed but were not found, not that none are
// needed. Three genes with one dependency give "Pasting 3 genes. Found 1 missing dependency."
wxString MakeSummary(std::size_t genes, std::size_t dependencies) {
  const wxString word = CountOf(genes, wxS("gene"), wxS("genes"));
  if (dependencies == 0)
    return wxString::Format(wxS("Pasting %zu %s. Some genes they depend on could not be found."), genes,
                            word);
  return wxString::Format(wxS("Pasting %zu %s. Found %zu missing %s."), genes, word, dependencies,
                          CountOf(dependencies, wxS("dependency"), wxS("dependencies")));
}

class SmartPasteDialog : public wxDialog {
 public:
  SmartPasteDialog(wxWindow* parent, const ClipboardGeneData& data, const DependencyCheckResult& report);

  std::vector<Gene*> GetChosenGenes() const;

 private:
  // PasteSelected is the one choice that goes by the check marks. PasteWithoutDependencies takes
  // every copied gene, even an unchecked one.
  enum class SmartPasteChoice { Cancel, PasteAll, PasteSelected, PasteWithoutDependencies };
  struct SmartPasteItem {
    Gene* gene;
    bool isDependency;
  };

  wxSizer* MakeGeneBox();
  wxSizer* MakeWarningBox();
  wxSizer* MakeButtons();
  void PopulateList(const ClipboardGeneData& data);
  void UpdateSelectionState();
  void UpdateWarnings();
  void OnSelectAll();
  void OnPasteWithoutDependencies();
  void End(SmartPasteChoice choice);

  // A reference, not a copy, so the report must outlive the dialog.
  const DependencyCheckResult& m_checkResult;
  std::vector<SmartPasteItem> m_items;  // one for each row
  // Cancel from the start, so that the Cancel button, Escape and the title bar need no handler to
  // give an empty result.
  SmartPasteChoice m_choice = SmartPasteChoice::Cancel;
  wxCheckListBox* m_checkList = nullptr;
  wxCheckBox* m_selectAllCheck = nullptr;
  wxTextCtrl* m_warningsText = nullptr;  // null when there is nothing to warn of
  wxButton* m_pasteSelectedButton = nullptr;
};

SmartPasteDialog::SmartPasteDialog(wxWindow* parent, const ClipboardGeneData& data,
                                   const DependencyCheckResult& report)
    : wxDialog(parent, wxID_ANY, wxS("Dependency Check"), wxDefaultPosition, wxSize(600, 500),
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_checkResult(report) {
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(new wxStaticText(this, wxID_ANY, MakeSummary(data.genes.size(), report.dependencyGenes.size())),
             wxSizerFlags().Expand().Border(wxALL, 10));
  sizer->Add(MakeGeneBox(), wxSizerFlags(1).Expand().Border(wxALL, 10));
  if (!report.warnings.empty())
    sizer->Add(MakeWarningBox(), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, 10));
  sizer->Add(MakeButtons(), wxSizerFlags().Expand().Border(wxALL, 10));
  // The boxes and buttons must exist by now, since these three calls fill and read them. The list
  // comes first, because the other two look at its rows and check marks.
  PopulateList(data);
  UpdateSelectionState();
  UpdateWarnings();
  SetSizer(sizer);
  Layout();
  CentreDialog(*this);
}

wxSizer* SmartPasteDialog::MakeGeneBox() {
  auto* box = new wxStaticBoxSizer(wxVERTICAL, this, wxS("Genes to Paste"));
  m_checkList = new wxCheckListBox(box->GetStaticBox(), wxID_ANY, wxDefaultPosition, wxSize(-1, 200));
  m_selectAllCheck = new wxCheckBox(box->GetStaticBox(), wxID_ANY, wxS("Select All"));
  box->Add(m_checkList, wxSizerFlags(1).Expand().Border(wxALL, 5));
  box->Add(m_selectAllCheck, wxSizerFlags().Border(wxALL, 5));
  // This event comes from the user's clicks. Check() doesn't send it, which is why OnSelectAll
  // makes the same two updates itself.
  m_checkList->Bind(wxEVT_CHECKLISTBOX, [this](wxCommandEvent&) {
    UpdateSelectionState();
    UpdateWarnings();
  });
  m_selectAllCheck->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { OnSelectAll(); });
  return box;
}

wxSizer* SmartPasteDialog::MakeWarningBox() {
  auto* box = new wxStaticBoxSizer(wxVERTICAL, this, wxS("Warnings"));
  m_warningsText = new wxTextCtrl(box->GetStaticBox(), wxID_ANY, wxString(), wxDefaultPosition,
                                  wxSize(-1, 100), wxTE_MULTILINE | wxTE_READONLY | wxTE_WORDWRAP);
  m_warningsText->SetBackgroundColour(AdjustColourForTheme(wxColour(255, 255, 230)));
  box->Add(m_warningsText, wxSizerFlags(1).Expand().Border(wxALL, 5));
  return box;
}

wxSizer* SmartPasteDialog::MakeButtons() {
  auto* without = new wxButton(this, wxID_IGNORE, wxS("Paste Without Dependencies"));
  without->SetToolTip(wxS("Paste only the originally copied genes, ignoring missing dependencies"));
  auto* all = new wxButton(this, wxID_OK, wxS("Paste All"));
  m_pasteSelectedButton = new wxButton(this, wxID_APPLY, wxS("Paste Selected"));
  all->SetDefault();

  // wxStdDialogButtonSizer finds its buttons by their standard ids and puts them in the order of
  // the platform. The button without dependencies has an id that it doesn't arrange, and stands
  // alone at the left.
  auto* standard = new wxStdDialogButtonSizer;
  for (wxButton* button : {all, m_pasteSelectedButton, new wxButton(this, wxID_CANCEL, wxS("Cancel"))})
    standard->AddButton(button);
  standard->Realize();
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  row->Add(without, wxSizerFlags().CentreVertical().Border(wxALL, 5));
  row->AddStretchSpacer();
  row->Add(standard, wxSizerFlags().CentreVertical());

  without->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { OnPasteWithoutDependencies(); });
  // Handled here rather than by the dialog's default for wxID_OK, which would end it with the
  // choice still at Cancel.
  all->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { End(SmartPasteChoice::PasteAll); });
  m_pasteSelectedButton->Bind(wxEVT_BUTTON,
                              [this](wxCommandEvent&) { End(SmartPasteChoice::PasteSelected); });
  return row;
}

// The copied genes come first, then the dependencies: two copied genes and one dependency fill
// rows 0 and 1, and row 2 with the mark. Append returns the new row, which is checked at once, so
// "Paste Selected" equals "Paste All" until the user clears a row.
void SmartPasteDialog::PopulateList(const ClipboardGeneData& data) {
  for (const GeneInsertEntry& entry : data.genes) m_items.push_back({entry.gene.get(), false});
  for (Gene* gene : m_checkResult.dependencyGenes) m_items.push_back({gene, true});
  for (const SmartPasteItem& item : m_items)
    m_checkList->Check(m_checkList->Append(ToWx(GeneLabelWithType(item.gene)) +
                                           (item.isDependency ? wxS(" (required dependency)") : wxS(""))));
}

// With two of three rows checked "Select All" is cleared, and with none checked "Paste Selected"
// is disabled too. SetValue sends no event, so this doesn't set off OnSelectAll.
void SmartPasteDialog::UpdateSelectionState() {
  wxArrayInt checked;
  m_checkList->GetCheckedItems(checked);
  m_selectAllCheck->SetValue(checked.size() == m_items.size());
  m_pasteSelectedButton->Enable(!checked.empty());
}

// Writes the whole text anew on each change: the fixed warnings of the report, then the
// dependencies that are unchecked now. A copied gene that is unchecked isn't listed, as the user
// merely leaves it out.
void SmartPasteDialog::UpdateWarnings() {
  if (!m_warningsText) return;
  wxString text;
  for (const std::string& line : m_checkResult.warnings) text += wxS("- ") + ToWx(line) + wxS("\n");
  wxString unchecked;
  for (unsigned row = 0; row < m_items.size(); ++row)
    if (m_items[row].isDependency && !m_checkList->IsChecked(row))
      unchecked += wxS("- ") + ToWx(GeneLabelWithType(m_items[row].gene)) + wxS("\n");
  if (!unchecked.empty())
    text += wxS("\nWarning: The selected genes depend on the unchecked genes listed below.\n") + unchecked;
  m_warningsText->ChangeValue(text);
  // The list of unchecked genes is at the end, where it could be out of view below long warnings.
  if (!unchecked.empty()) m_warningsText->ShowPosition(m_warningsText->GetLastPosition());
}

void SmartPasteDialog::OnSelectAll() {
  for (unsigned row = 0; row < m_items.size(); ++row) m_checkList->Check(row, m_selectAllCheck->GetValue());
  UpdateSelectionState();
  UpdateWarnings();
}

// The question says whether the dependencies were found at all, since leaving out genes that are
// at hand is another decision than doing without lost ones. No is the default and returns to the
// dialog with nothing recorded.
void SmartPasteDialog::OnPasteWithoutDependencies() {
  const wxString question =
      wxS("Are you sure you want to paste without dependencies?\n\n") +
      wxString(m_checkResult.dependencyGenes.empty()
                   ? wxS("The required dependencies cannot be found in the source genome.\n")
                   : wxS("The required dependencies are available but will not be included.\n")) +
      wxS("This may result in broken gene references and unexpected behavior.\n\nFor example, brain tracts "
          "may connect to the wrong lobes.");
  if (wxMessageBox(question, wxS("Confirm Paste Without Dependencies"),
                   wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, this) == wxYES)
    End(SmartPasteChoice::PasteWithoutDependencies);
}

// The return code is the same for all paste buttons and nobody reads it; m_choice tells them
// apart.
void SmartPasteDialog::End(SmartPasteChoice choice) {
  m_choice = choice;
  EndModal(wxID_OK);
}

// Meant for after the dialog has ended, while its check list still exists. With A and B copied, C
// a dependency and B unchecked, PasteAll gives A, B, C, PasteSelected gives A, C, and
// PasteWithoutDependencies gives A, B.
std::vector<Gene*> SmartPasteDialog::GetChosenGenes() const {
  std::vector<Gene*> genes;
  for (unsigned row = 0; row < m_items.size(); ++row)
    if (m_choice == SmartPasteChoice::PasteAll ||
        (m_choice == SmartPasteChoice::PasteSelected && m_checkList->IsChecked(row)) ||
        (m_choice == SmartPasteChoice::PasteWithoutDependencies && !m_items[row].isDependency))
      genes.push_back(m_items[row].gene);
  return genes;
}

}  // namespace

std::vector<Gene*> ShowSmartPasteDialog(wxWindow* parent, const ClipboardGeneData& data,
                                        const DependencyCheckResult& report) {
  SmartPasteDialog dialog(parent, data, report);
  dialog.ShowModal();
  return dialog.GetChosenGenes();
}
