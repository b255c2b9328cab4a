#include "ui/analysis/GeneticErrorsDialog.h"

#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>

#include "analysis/validation/GeneticErrorDetection.h"
#include "analysis/validation/GeneticErrorsReport.h"
#include "model/core/Genome.h"
#include "ui/analysis/FindingsDialog.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kExportReport = 6200;
constexpr int kOpenGene = 6201;

class GeneticErrorsDialog : public FindingsDialog {
 public:
  explicit GeneticErrorsDialog(PanelHost& host);

 private:
  Genome& GetGenome() const { return *GetHost().GetGenome(); }
  struct Row {
    std::size_t gene;    // in m_genes
    GeneticError error;  // a copy: the genome's own ones go when it is checked again
  };
  const Row& GetRow(long row) const { return m_rows[static_cast<std::size_t>(row)]; }
  wxString GetCell(long row, long column) const override;
  bool HasGene(long) const override { return true; }
  int FindGene(long row) const override { return m_genes[GetRow(row).gene].position; }
  void SayGeneIsGone() override {
    wxMessageBox(wxS("This gene has been deleted."), GetTitle(), wxOK | wxICON_INFORMATION, this);
  }
  std::string BuildReport() const override { return BuildGeneticErrorsReport(GetGenome()); }
  void AddErrorList(wxSizer& layout);
  void AddTargetGame(wxSizer& layout);
  void PopulateList();
  void OnTargetGameChanged();

  wxStaticText* m_summary;
  wxWindow* m_targetGame = nullptr;  // only for Creatures 3 genomes
  std::vector<GeneWithErrors> m_genes;
  std::vector<Row> m_rows;
};

GeneticErrorsDialog::GeneticErrorsDialog(PanelHost& host)
    : FindingsDialog(host, wxS("Genetic Errors Report")) {
  static constexpr Report kReport{kExportReport, L"Export Genetic Errors Report",
                                  L"genetic_errors_report.txt",
                                  L"Genetic errors report exported successfully."};
  auto* layout = new wxBoxSizer(wxVERTICAL);
  m_summary = AddSummary(*layout, BuildGeneticErrorsSummary(GetGenome()), wxColour(200, 100, 0));
  m_summary->SetFont(m_summary->GetFont().Scaled(1.2f));
  AddNote(*layout, wxS("The game reads these fields differently from how they are stored.\n"
                       "Orvane saves the original bytes for fields you leave unchanged."));
  AddLine(*layout);
  AddErrorList(*layout);
  AddNote(*layout, wxS("Double-click or right-click an error to open the affected gene in the editor."));
  if (GetGenome().GetGameVersion() && GetGenome().GetGameVersion()->IsDna3()) AddTargetGame(*layout);
  AddLine(*layout);
  AddButtons(*layout, &kReport);
  SetSizer(layout);
  PopulateList();
  FitToList(wxSize(900, 600));
}

void GeneticErrorsDialog::AddErrorList(wxSizer& layout) {
  static constexpr Column kColumns[] = {
      {L"Gene", 220},
      {L"Field", 140},
      {L"Original", 80, wxLIST_FORMAT_RIGHT},
      {L"Engine reads as", 120, wxLIST_FORMAT_RIGHT},
      {L"Valid Range", 120},
      {L"Description", 220},
  };
  AddList(layout, kColumns, kOpenGene).Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) {
    ShowGene(event.GetIndex());
  });
}

void GeneticErrorsDialog::AddTargetGame(wxSizer& layout) {
  const std::vector<int>& games = GetTargetGames();
  wxArrayString names;
  for (const int game : games) names.push_back(ToWx(GetTargetGameName(game)));
  const auto current = std::find(games.begin(), games.end(), static_cast<int>(GetGenome().GetTargetGame()));

  auto* row = new wxBoxSizer(wxHORIZONTAL);
  row->Add(new wxStaticText(this, wxID_ANY, wxS("Target game:")), 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT,
           FromDIP(5));
  m_targetGame = CreateChoiceControl(this, wxID_ANY, names);
  if (current != games.end()) SetChoiceSelection(m_targetGame, static_cast<int>(current - games.begin()));
  m_targetGame->SetToolTip(wxS("The game this genome is checked for"));
  BindChoice(m_targetGame, [this](wxCommandEvent&) { OnTargetGameChanged(); });
  row->Add(m_targetGame, 0, wxALIGN_CENTRE_VERTICAL);
  layout.Add(row, 0, wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(kBorder));
}

void GeneticErrorsDialog::PopulateList() {
  m_rows.clear();
  m_genes = ListGenesWithErrors(GetGenome());
  for (std::size_t gene = 0; gene < m_genes.size(); ++gene)
    for (const GeneticError& error : m_genes[gene].entry->errors) m_rows.push_back({gene, error});
  SetRowCount(m_rows.size());
}

wxString GeneticErrorsDialog::GetCell(long row, long column) const {
  const auto& [gene, error] = GetRow(row);
  switch (column) {
    case 0:
      return ToWx(m_genes[gene].label);
    case 1:
      return ToWx(error.field);
    case 2:
      return ToWx(FormatStoredByte(error, error.storedValue));
    case 3:
      return ToWx(FormatStoredByte(error, error.readValue));
    case 4:
      return ToWx(FormatValidRange(error));
    default:
      return ToWx(DescribeGeneticError(error));
  }
}

void GeneticErrorsDialog::OnTargetGameChanged() {
  const int selection = GetChoiceSelection(m_targetGame);
  if (selection < 0) return;
  const int game = GetTargetGames()[static_cast<std::size_t>(selection)];
  ChangeTargetGame(GetHost(), static_cast<TargetGame>(game));
  m_summary->SetLabelText(ToWx(BuildGeneticErrorsSummary(GetGenome())));
  PopulateList();
  Layout();
}

}  // namespace

void ShowGeneticErrorsDialog(PanelHost& host) {
  const Genome* genome = host.GetGenome();
  if (!genome || genome->geneticErrors.totalCount <= 0) return;
  GeneticErrorsDialog(host).ShowModal();
}

void ChangeTargetGame(PanelHost& host, TargetGame game) {
  Genome* genome = host.GetGenome();
  if (!genome || !ChangeTargetGame(*genome, game)) return;
  host.GetGeneDialogs().RefreshChoiceLists();
  host.RequestRefresh();
  if (genome->modified) host.GenomeChanged();  // the recovery copy names the game
}
