/*
 * Validates the host's genome and lists the issues in a modal dialog. ShowValidationResults turns
 * away a missing or empty genome and passes the validator's issues to the dialog, which keeps them
 * unchanged while it is open. A row number is an index into that list; the overrides answer from
 * it with texts, colours and genes, and the report is built from it too. Genes are looked up by id
 * in the genome that the host has at that moment.
 */
#include "ui/analysis/ValidationResultsDialog.h"

#include <wx/msgdlg.h>
#include <wx/sizer.h>

#include <algorithm>
#include <vector>

#include "analysis/validation/GenomeValidator.h"
#include "model/core/Genome.h"
#include "ui/analysis/FindingsDialog.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kExportReport = 6001;
constexpr int kOpenGene = 6100;

using Issues = std::vector<ValidationIssue>;

// Indexed by the enum value, so the three colours must follow the order of ValidationSeverity.
wxColour GetColour(ValidationSeverity severity) {
  const wxColour colours[] = {{0, 0, 200}, {200, 100, 0}, {255, 0, 0}};
  return colours[static_cast<int>(severity)];
}

class ValidationResultsDialog : public FindingsDialog {
 public:
  ValidationResultsDialog(PanelHost& host, Issues issues);

 private:
  const ValidationIssue& GetIssue(long row) const { return m_issues[static_cast<std::size_t>(row)]; }
  wxString GetCell(long row, long column) const override;
  wxColour GetRowColour(long row) const override { return GetColour(GetIssue(row).severity); }
  bool HasGene(long row) const override { return GetIssue(row).geneId != 0; }
  // The issue holds an id and not a position, because the genome may have changed since it was
  // validated. Without a genome the answer is -1.
  int FindGene(long row) const override {
    const Genome* genome = GetHost().GetGenome();
    return genome ? genome->IndexOf(genome->FindGeneByUniqueId(GetIssue(row).geneId)) : -1;
  }
  void SayGeneIsGone() override {
    wxMessageBox(wxS("Could not find the gene in the current genome."), wxS("Error"), wxOK | wxICON_ERROR,
                 this);
  }
  std::string BuildReport() const override { return GenomeValidator::BuildReport(m_issues); }
  void ShowDetails(long row);

  const Issues m_issues;
};

ValidationResultsDialog::ValidationResultsDialog(PanelHost& host, Issues issues)
    : FindingsDialog(host, wxS("Genome Validation Results")), m_issues(std::move(issues)) {
  // Static, so that the columns and the report whose address goes to AddButtons outlast the
  // constructor.
  static constexpr Column kColumns[] = {{L"Severity", 80}, {L"Category", 150}, {L"Description", 500}};
  static constexpr Report kReport{kExportReport, L"Export Validation Report", L"validation_report.txt",
                                  L"Validation report exported successfully."};
  auto* layout = new wxBoxSizer(wxVERTICAL);
  // The highest enum value wins, so the order of the severities matters here. Without issues the
  // result is end(), which must be tested before it is dereferenced; the summary is then green, as
  // it is when nothing is worse than Info.
  const auto worst = std::ranges::max_element(m_issues, {}, &ValidationIssue::severity);
  const bool isHarmless = worst == m_issues.end() || worst->severity == ValidationSeverity::Info;
  AddSummary(*layout, GenomeValidator::Summarize(m_issues),
             isHarmless ? wxColour(0, 128, 0) : GetColour(worst->severity));
  AddLine(*layout);
  DarkModeListCtrl& list = AddList(*layout, kColumns, kOpenGene);
  list.Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) { ShowDetails(event.GetIndex()); });
  if (!m_issues.empty())
    AddNote(*layout, wxS("Right-click an issue to open the affected gene in the editor."));
  AddLine(*layout);
  AddButtons(*layout, m_issues.empty() ? nullptr : &kReport);
  SetSizer(layout);
  SetRowCount(m_issues.size());
  FitToList(wxSize(800, 600));
  // There is no row 0 to select in an empty list.
  if (m_issues.empty()) return;
  list.SetFocus();
  list.SetItemState(0, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED,
                     wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED);
}

wxString ValidationResultsDialog::GetCell(long row, long column) const {
  const ValidationIssue& issue = GetIssue(row);
  if (column == 0) return ToWx(GenomeValidator::GetSeverityName(issue.severity));
  if (column == 1) return ToWx(issue.category);
  // An id of 0 means that the issue concerns no single gene; the description then stands without
  // the bracketed summary.
  const std::string gene = issue.geneId ? " [" + issue.geneSummary + "]" : "";
  return ToWx(GenomeValidator::DescribeOnOneLine(issue) + gene);
}

void ValidationResultsDialog::ShowDetails(long row) {
  // The row must be tested first: GetIssue casts it to an unsigned index, so -1 would reach far
  // beyond the list. Issues without a gene open no details.
  if (row < 0 || !HasGene(row)) return;
  const ValidationIssue& issue = GetIssue(row);
  wxMessageBox(ToWx("Gene: " + issue.geneSummary + "\n\n" + *issue.description), wxS("Issue Details"),
               wxOK | wxICON_INFORMATION, this);
}

}  // namespace

void ShowValidationResults(PanelHost& host) {
  const Genome* genome = host.GetGenome();
  if (!genome || genome->GetGeneCount() == 0) {
    wxMessageBox(wxS("Open a genome first."), wxS("No Genome"), wxOK | wxICON_INFORMATION, host.GetWindow());
    return;
  }
  ValidationResultsDialog(host, GenomeValidator::Validate(genome)).ShowModal();
}
