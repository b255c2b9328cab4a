#include "ui/analysis/GeneticErrorsDialog.h"

#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/filedlg.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>

#include <algorithm>

#include "analysis/validation/GeneticErrorDetection.h"
#include "analysis/validation/GeneticErrorsReport.h"
#include "model/core/Genome.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "utils/SafeFile.h"

namespace {

constexpr int kExportReport = 6200;
constexpr int kOpenGene = 6201;
constexpr int kBorder = 10;

struct Column {
  const wchar_t* title;
  wxListColumnFormat alignment;
  int width;
};
constexpr Column kColumns[] = {
    {L"Gene", wxLIST_FORMAT_LEFT, 220},        {L"Field", wxLIST_FORMAT_LEFT, 140},
    {L"Original", wxLIST_FORMAT_RIGHT, 80},    {L"Engine reads as", wxLIST_FORMAT_RIGHT, 120},
    {L"Valid Range", wxLIST_FORMAT_LEFT, 120}, {L"Description", wxLIST_FORMAT_LEFT, 220},
};

class GeneticErrorsDialog : public wxDialog {
 public:
  explicit GeneticErrorsDialog(PanelHost& host);

 private:
  Genome& GetGenome() const { return *m_host.GetGenome(); }
  void AddNote(wxSizer& layout, const wxString& text);
  void AddList(wxSizer& layout);
  void AddTargetGame(wxSizer& layout);
  void AddButtons(wxSizer& layout);
  void PopulateList();
  void WidenForDescriptions();
  void ShowGene(long row);
  void OnErrorRightClick(wxListEvent& event);
  void OnTargetGameChanged();
  void OnExportReport();

  PanelHost& m_host;
  wxStaticText* m_summary;
  DarkModeListCtrl* m_list = nullptr;
  wxWindow* m_targetGame = nullptr;  // only for Creatures 3 genomes
  std::vector<int> m_rowGenes;       // the position of each row's gene; -1 when it is gone
};

GeneticErrorsDialog::GeneticErrorsDialog(PanelHost& host)
    : wxDialog(host.GetWindow(), wxID_ANY, wxS("Genetic Errors Report"), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_host(host) {
  auto* layout = new wxBoxSizer(wxVERTICAL);
  m_summary = new wxStaticText(this, wxID_ANY, wxString());
  m_summary->SetLabelText(ToWx(BuildGeneticErrorsSummary(GetGenome())));
  m_summary->SetFont(m_summary->GetFont().Bold().Scaled(1.2f));
  m_summary->SetForegroundColour(AdjustTextColourForTheme(wxColour(200, 100, 0)));
  layout->Add(m_summary, 0, wxEXPAND | wxALL, FromDIP(kBorder));
  AddNote(*layout, wxS("The game reads these fields differently from how they are stored.\n"
                       "Orvane saves the original bytes for fields you leave unchanged."));
  layout->Add(new wxStaticLine(this), 0, wxEXPAND | wxLEFT | wxRIGHT, FromDIP(kBorder));
  AddList(*layout);
  AddNote(*layout, wxS("Double-click or right-click an error to open the affected gene in the editor."));
  if (GetGenome().GetGameVersion() && GetGenome().GetGameVersion()->IsDna3()) AddTargetGame(*layout);
  layout->Add(new wxStaticLine(this), 0, wxEXPAND | wxLEFT | wxRIGHT, FromDIP(kBorder));
  AddButtons(*layout);
  SetSizer(layout);
  PopulateList();
  SetSize(FromDIP(wxSize(900, 600)));
  WidenForDescriptions();
  CentreDialog(*this);
}

// No description is cut if the main window is as wide as that.
void GeneticErrorsDialog::WidenForDescriptions() {
  int columns = 0;
  for (int column = 0; column < m_list->GetColumnCount(); ++column) columns += m_list->GetColumnWidth(column);
  const int wanted = columns + FromDIP(4 * kBorder);
  SetSize(std::max(GetSize().x, std::min(wanted, GetParent()->GetSize().x)), GetSize().y);
}

void GeneticErrorsDialog::AddNote(wxSizer& layout, const wxString& text) {
  auto* note = new wxStaticText(this, wxID_ANY, text);
  note->SetForegroundColour(AdjustTextColourForTheme(wxColour(100, 100, 100)));
  layout.Add(note, 0, wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(kBorder));
}

void GeneticErrorsDialog::AddList(wxSizer& layout) {
  m_list =
      new DarkModeListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_SINGLE_SEL);
  for (const Column& column : kColumns)
    m_list->AppendColumn(column.title, column.alignment, FromDIP(column.width));
  layout.Add(m_list, 1, wxEXPAND | wxALL, FromDIP(kBorder));
  m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) { ShowGene(event.GetIndex()); });
  m_list->Bind(wxEVT_LIST_ITEM_RIGHT_CLICK, &GeneticErrorsDialog::OnErrorRightClick, this);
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

void GeneticErrorsDialog::AddButtons(wxSizer& layout) {
  auto* exportReport = new wxButton(this, kExportReport, wxS("Export Report..."));
  auto* close = new wxButton(this, wxID_CLOSE, wxS("Close"));
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  row->Add(exportReport, 0, wxALL, FromDIP(5));
  row->AddStretchSpacer();
  row->Add(close, 0, wxALL, FromDIP(5));
  layout.Add(row, 0, wxEXPAND | wxALL, FromDIP(kBorder));
  close->SetDefault();
  SetEscapeId(wxID_CLOSE);
  exportReport->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { OnExportReport(); });
}

void GeneticErrorsDialog::PopulateList() {
  m_list->DeleteAllItems();
  m_rowGenes.clear();
  for (const GeneWithErrors& gene : ListGenesWithErrors(GetGenome())) {
    for (const GeneticError& error : gene.entry->errors) {
      const long row = m_list->InsertItem(m_list->GetItemCount(), ToWx(gene.label));
      int column = 0;
      for (const std::string& text :
           {error.field, FormatStoredByte(error, error.storedValue), FormatStoredByte(error, error.readValue),
            FormatValidRange(error), DescribeGeneticError(error)})
        m_list->SetItem(row, ++column, ToWx(text));
      m_rowGenes.push_back(gene.position);
    }
  }
  for (int column = 0; column < m_list->GetColumnCount(); ++column) {
    m_list->SetColumnWidth(column, wxLIST_AUTOSIZE);
    const int least = FromDIP(kColumns[column].width);
    if (m_list->GetColumnWidth(column) < least) m_list->SetColumnWidth(column, least);
  }
}

void GeneticErrorsDialog::ShowGene(long row) {
  if (row < 0 || static_cast<std::size_t>(row) >= m_rowGenes.size()) return;
  const int position = m_rowGenes[static_cast<std::size_t>(row)];
  if (position < 0) {
    wxMessageBox(wxS("This gene has been deleted."), GetTitle(), wxOK | wxICON_INFORMATION, this);
    return;
  }
  m_host.GoToGene(static_cast<std::size_t>(position));
  m_host.GetWindow()->Raise();
}

void GeneticErrorsDialog::OnErrorRightClick(wxListEvent& event) {
  const long row = event.GetIndex();
  if (row < 0) return;
  wxMenu menu;
  menu.Append(kOpenGene, wxS("Open Gene in Editor"));
  BindAction(menu, wxEVT_MENU, kOpenGene, [this, row] { ShowGene(row); });
  PopupMenu(&menu);
}

void GeneticErrorsDialog::OnTargetGameChanged() {
  const int selection = GetChoiceSelection(m_targetGame);
  if (selection < 0) return;
  const int game = GetTargetGames()[static_cast<std::size_t>(selection)];
  ChangeTargetGame(m_host, static_cast<TargetGame>(game));
  m_summary->SetLabelText(ToWx(BuildGeneticErrorsSummary(GetGenome())));
  PopulateList();
  Layout();
}

void GeneticErrorsDialog::OnExportReport() {
  wxFileDialog dialog(this, wxS("Export Genetic Errors Report"), wxString(), wxS("genetic_errors_report.txt"),
                      MakeCaseInsensitiveWildcard(wxS("Text files (*.txt)|*.txt|All files (*.*)|*.*")),
                      wxFD_SAVE | wxFD_OVERWRITE_PROMPT);
  if (dialog.ShowModal() != wxID_OK) return;
  const std::string report = BuildGeneticErrorsReport(GetGenome());
  if (!WriteFileSafely(FromWx(dialog.GetPath()), Bytes(report.begin(), report.end()))) {
    wxMessageBox(wxS("Failed to create file: ") + dialog.GetPath(), wxS("Export Error"), wxOK | wxICON_ERROR,
                 this);
    return;
  }
  wxMessageBox(wxS("Genetic errors report exported successfully."), wxS("Export Complete"),
               wxOK | wxICON_INFORMATION, this);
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
}
