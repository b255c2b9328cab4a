#include "ui/analysis/GeneDetailsWindow.h"

#include <wx/dataview.h>
#include <wx/datetime.h>
#include <wx/filename.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/panel.h>
#include <wx/progdlg.h>
#include <wx/sizer.h>
#include <wx/stopwatch.h>

#include "analysis/GeneDetailsReport.h"
#include "model/core/Genome.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/BindAction.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/ToWx.h"
#include "utils/SafeFile.h"

namespace {

enum Column : unsigned { kPosition, kId, kDescription, kType, kField, kValue, kColumnCount };
constexpr struct {
  const wchar_t* title;
  int width;
} kColumns[kColumnCount] = {{L"#", 52},          {L"G-ID", 52},   {L"Description", 310},
                            {L"Gene Type", 210}, {L"Field", 270}, {L"Value", 280}};

struct Export {
  int id;
  const wchar_t* label;
  const wchar_t* help;
  const wchar_t* dialogTitle;
  const wchar_t* fileTypes;
  const wchar_t* extension;
  std::string (*build)(const GeneDetails& details);
};
constexpr Export kExports[] = {
    {10000, L"Export as &HTML...\tCtrl+H", L"Export all gene details to HTML file", L"Export as HTML",
     L"HTML files (*.html)|*.html", L"html",
     [](const GeneDetails& details) {
       return BuildDetailsPage(details, FromWx(wxDateTime::Now().Format(wxS("%Y-%m-%d %H:%M:%S"))));
     }},
    {10001, L"Export as &Text...\tCtrl+T", L"Export all gene details to text file", L"Export as Text",
     L"Text files (*.txt)|*.txt", L"txt", BuildDetailsText},
    {10002, L"Export as &CSV...\tCtrl+C", L"Export all gene details to CSV file", L"Export as CSV",
     L"CSV files (*.csv)|*.csv", L"csv", BuildDetailsTable},
};
constexpr int kOpenGene = 10003;

class DetailsModel : public wxDataViewVirtualListModel {
 public:
  explicit DetailsModel(const GeneDetails& details)
      : wxDataViewVirtualListModel(static_cast<unsigned>(details.rows.size())), m_details(details) {}

 private:
  unsigned GetColumnCount() const override { return kColumnCount; }
  wxString GetColumnType(unsigned) const override { return wxS("string"); }
  bool SetValueByRow(const wxVariant&, unsigned, unsigned) override { return false; }
  void GetValueByRow(wxVariant& value, unsigned row, unsigned column) const override {
    value = row < m_details.rows.size() ? ToWx(GetText(m_details.rows[row], column)) : wxString();
  }

  std::string GetText(const GeneDetails::Row& row, unsigned column) const {
    if (column == kField) return row.field;
    if (column == kValue) return row.value;
    if (!row.startsGene) return {};
    const GeneDetails::GeneTexts& gene = m_details.genes[row.gene];
    return column == kPosition ? std::to_string(row.gene)
           : column == kId     ? gene.id
           : column == kType   ? gene.type
                               : gene.description;
  }

  const GeneDetails& m_details;
};

// A snapshot, which stays when the main window opens another genome.
class GeneDetailsWindow : public GenomeWindow<wxFrame> {
 public:
  GeneDetailsWindow(PanelHost& host, GeneDetails details)
      : GenomeWindow(&host, wxS("All Gene Details - ") + ToWx(details.genomeName)),
        m_details(std::move(details)),
        m_genomeId(host.GetGenome()->GetGenomeId()) {
    MakeMenu();
    auto* panel = new wxPanel(this);
    auto* layout = new wxBoxSizer(wxVERTICAL);
    layout->Add(MakeTable(panel), 1, wxEXPAND | wxALL, FromDIP(5));
    panel->SetSizer(layout);
    CreateStatusBar();
    SetStatusText(wxString::Format(wxS("Showing %zu genes with all fields"), m_details.genes.size()));
    SetSize(FromDIP(wxSize(1200, 800)));
    CentreOnScreen();
    m_table->SetFocus();
  }

  bool FollowsHost() const override { return true; }

 private:
  void MakeMenu() {
    auto* file = new wxMenu;
    for (const Export& report : kExports) {
      file->Append(report.id, report.label, report.help);
      BindAction(*this, wxEVT_MENU, report.id, [this, &report] { Save(report); });
    }
    file->AppendSeparator();
    file->Append(wxID_CLOSE, wxS("&Close\tCtrl+W"), wxS("Close this window"));
    BindAction(*this, wxEVT_MENU, wxID_CLOSE, [this] { Close(); });
    auto* bar = new wxMenuBar;
    bar->Append(file, wxS("&File"));
    SetMenuBar(bar);
  }

  wxWindow* MakeTable(wxWindow* parent) {
    m_table = new wxDataViewCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                 wxDV_VERT_RULES | wxDV_ROW_LINES | wxDV_SINGLE);
    m_table->SetFont(wxFontInfo(10).Family(wxFONTFAMILY_TELETYPE));
    for (unsigned i = 0; i < kColumnCount; ++i)
      m_table
          ->AppendTextColumn(kColumns[i].title, i, wxDATAVIEW_CELL_INERT, FromDIP(kColumns[i].width),
                             wxALIGN_LEFT, wxDATAVIEW_COL_RESIZABLE)
          ->GetRenderer()
          ->EnableEllipsize(wxELLIPSIZE_END);
    m_model = new DetailsModel(m_details);
    m_table->AssociateModel(m_model);
    m_model->DecRef();
    m_table->Bind(wxEVT_DATAVIEW_ITEM_CONTEXT_MENU,
                  [this](wxDataViewEvent& event) { ShowGeneMenu(event.GetItem()); });
    m_table->Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent& event) {  // the menu key
      if (event.GetPosition() == wxDefaultPosition) ShowGeneMenu(m_table->GetSelection());
    });
    return m_table;
  }

  // Null when the gene is gone, or its genome.
  const Gene* FindGene(const wxDataViewItem& item) const {
    const Genome* genome = GetGenome();
    if (!item.IsOk() || !genome || genome->GetGenomeId() != m_genomeId) return nullptr;
    const GeneDetails::Row& row = m_details.rows.at(m_model->GetRow(item));
    return genome->FindGeneByUniqueId(m_details.genes[row.gene].uniqueId);
  }

  void ShowGeneMenu(const wxDataViewItem& item) {
    if (!FindGene(item)) return;
    wxMenu menu;
    menu.Append(kOpenGene, wxS("Open Gene in Main Window"));
    BindAction(menu, wxEVT_MENU, kOpenGene, [this, item] {
      const Gene* gene = FindGene(item);
      if (!gene) return;
      GetHost()->GoToGene(static_cast<std::size_t>(gene->genomeIndex));
      GetHost()->GetWindow()->Raise();
    });
    PopupMenu(&menu);
  }

  void Save(const Export& report) {
    const wxString name = wxFileName(ToWx(m_details.genomeName)).GetName();
    const wxString path =
        ChooseSavePath(this, report.dialogTitle, wxString(), name + wxS("_details.") + report.extension,
                       report.fileTypes, report.extension);
    if (path.empty()) return;
    const std::string text = report.build(m_details);
    if (WriteFileSafely(FromWx(path), Bytes(text.begin(), text.end())))
      wxMessageBox(wxS("Export completed successfully"), wxS("Export Complete"), wxOK | wxICON_INFORMATION,
                   this);
    else
      wxMessageBox(wxS("Failed to create export file"), wxS("Export Error"), wxOK | wxICON_ERROR, this);
  }

  const GeneDetails m_details;
  const std::uint64_t m_genomeId;
  wxDataViewCtrl* m_table = nullptr;
  DetailsModel* m_model = nullptr;  // owned by the table
};

// Appears when it takes long enough to be noticed.
class DetailsProgressDialog {
 public:
  DetailsProgressDialog(wxWindow* parent, std::size_t count) : m_parent(parent), m_count(count) {}

  bool Update(std::size_t done) {
    constexpr long kPatience = 300;  // milliseconds
    const int range = static_cast<int>(m_count);
    if (!m_dialog && m_watch.Time() > kPatience)
      m_dialog.emplace(wxS("Loading Gene Details"), wxS("Processing genes..."), range, m_parent,
                       wxPD_CAN_ABORT | wxPD_APP_MODAL | wxPD_AUTO_HIDE | wxPD_SMOOTH);
    return !m_dialog ||
           m_dialog->Update(static_cast<int>(done),
                            wxString::Format(wxS("Processing gene %zu of %zu"), done + 1, m_count));
  }

 private:
  wxWindow* m_parent;
  const std::size_t m_count;
  const wxStopWatch m_watch;
  std::optional<wxProgressDialog> m_dialog;
};

}  // namespace

void ShowAllGeneDetails(PanelHost& host) {
  const Genome* genome = host.GetGenome();
  if (!genome || genome->GetGeneCount() == 0) {
    wxMessageBox(wxS("Open a genome that contains genes."), wxS("All Gene Details"),
                 wxOK | wxICON_INFORMATION, host.GetWindow());
    return;
  }
  std::optional<GeneDetails> details;
  {
    DetailsProgressDialog progress(host.GetWindow(), genome->GetGeneCount());
    details = CollectGeneDetails(*genome, host.GetGenomeSource().path,
                                 [&progress](std::size_t done) { return progress.Update(done); });
  }
  if (details) (new GeneDetailsWindow(host, std::move(*details)))->BringToFront();
}
