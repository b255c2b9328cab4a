/*
 * Checks one genome against the files of a folder and lists the outcome, one row per file. Start
 * resets the run and hands the file list to CheckFiles, whose callback posts each result to the
 * event loop, where TakeResult stores it and adds a row. m_run.results is indexed by file, while
 * m_rows maps a list row to such an index, so sorting reorders m_rows and leaves the results
 * alone. A run that has begun ends in Stop, which the last result calls as well as the button.
 */
#include "ui/analysis/CrossoverFolderDialog.h"

#include <wx/button.h>
#include <wx/gauge.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>
#include <utility>

#include "ui/analysis/CrossoverWindow.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/CloseKeys.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WrappedTextPanel.h"

using namespace Crossover;

namespace {

constexpr int kGap = 8;

constexpr struct {
  const wchar_t* title;
  int width;
} kColumns[kFolderColumnCount] = {{L"File", 260},          {L"Genes", 60},
                                  {L"Out of order", 140},  {L"Skipped/extra (%)", 130},
                                  {L"10+ genes (%)", 140}, {L"Worst crossover", 140}};

}  // namespace

CrossoverFolderDialog::CrossoverFolderDialog(CrossoverWindow& window, const wxString& folder)
    : wxDialog(&window, wxID_ANY, wxS("Crossover analysis: folder"), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_window(window),
      m_folder(folder) {
  AddControls();
  SetSize(FromDIP(wxSize(920, 620)));
  CentreDialog(*this);
  BindCloseKeys(*this, [this] { Close(); });
  // The dialog is modeless, so closing has to delete it; the default handling of wxDialog would
  // just hide it. The job is stopped first because its callback uses this dialog.
  Bind(wxEVT_CLOSE_WINDOW, [this](wxCloseEvent&) {
    m_check.Stop();
    Destroy();
  });
}

void CrossoverFolderDialog::AddControls() {
  auto* layout = new wxBoxSizer(wxVERTICAL);
  m_heading = new WrappedTextPanel(this);
  layout->Add(m_heading, 0, wxEXPAND | wxLEFT | wxRIGHT | wxTOP, FromDIP(kGap));

  auto* progress = new wxBoxSizer(wxHORIZONTAL);
  m_gauge = new wxGauge(this, wxID_ANY, 1);
  progress->Add(m_gauge, 1, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(kGap));
  m_stopButton = new wxButton(this, wxID_ANY, wxS("Stop"));
  m_stopButton->SetToolTip(wxS("Stop checking the remaining files."));
  m_stopButton->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { Stop(); });
  progress->Add(m_stopButton, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(kGap));
  auto* again = new wxButton(this, wxID_ANY, wxS("Check Again"));
  again->SetToolTip(wxS("Rerun the folder check using the current genome."));
  again->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { Start(); });
  progress->Add(again, 0, wxALIGN_CENTRE_VERTICAL);
  layout->Add(progress, 0, wxEXPAND | wxALL, FromDIP(kGap));

  m_summary = new WrappedTextPanel(this);
  layout->Add(m_summary, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(kGap));

  m_list =
      new DarkModeListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_SINGLE_SEL);
  for (const auto& [title, width] : kColumns)
    m_list->AppendColumn(title, m_list->GetColumnCount() == 0 ? wxLIST_FORMAT_LEFT : wxLIST_FORMAT_RIGHT,
                         FromDIP(width));
  m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) { UsePartner(event.GetIndex()); });
  m_list->Bind(wxEVT_LIST_COL_CLICK, [this](wxListEvent& event) {
    const int column = event.GetColumn();
    if (column < 0) return;
    // A second click on the same column reverses the order. A first click sorts names upwards and
    // figures downwards, so that the largest figures come first.
    m_sortAscending = column == m_sortColumn ? !m_sortAscending : column == 0;
    m_sortColumn = column;
    Sort();
  });
  layout->Add(m_list, 1, wxEXPAND | wxLEFT | wxRIGHT, FromDIP(kGap));

  auto* bottom = new wxBoxSizer(wxHORIZONTAL);
  auto* hint =
      new wxStaticText(this, wxID_ANY,
                       wxS("Double-click a file to use it as the partner. Worst crossover shows the largest "
                           "number of genes skipped or copied twice by one crossover."));
  hint->Wrap(FromDIP(640));
  bottom->Add(hint, 1, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(kGap));
  auto* close = new wxButton(this, wxID_CLOSE, wxS("Close"));
  close->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { Close(); });
  bottom->Add(close, 0, wxALIGN_CENTRE_VERTICAL);
  layout->Add(bottom, 0, wxEXPAND | wxALL, FromDIP(kGap));
  SetSizer(layout);
}

void CrossoverFolderDialog::Start() {
  const std::shared_ptr<BackgroundJob> job = m_check.Begin();
  // Each run gets its own number, which its callback carries along, so that results still queued
  // from an earlier run can be told apart and dropped.
  const int number = ++m_runNumber;
  m_run = {};
  m_rows.clear();
  m_list->DeleteAllItems();
  m_gauge->SetValue(0);
  m_stopButton->Disable();
  m_summary->SetText({});
  // Brings in edits that the window hasn't analysed yet, since the strand and options below come
  // from it. The early returns leave m_run.isRunning false and the Stop button disabled.
  if (!m_window.BringUpToDate()) return m_heading->SetText(ToWx(kCannotCheck));
  m_heading->SetText(wxS("Comparing ") + m_window.GetThisGenomeName() + wxS(" with .gen files in ") +
                     m_folder + wxS("."));
  if (!ListGenomeFiles(FromWx(m_folder), m_run.paths))
    return m_summary->SetText(wxS("This folder can't be opened."));

  m_run.game = m_window.GetStrand().game;
  m_run.options = m_window.GetOptions();
  m_run.results.resize(m_run.paths.size());
  m_run.isRunning = !m_run.paths.empty();
  // An empty folder would give a range of 0, so the gauge gets at least 1. Such a run never counts
  // as running.
  m_gauge->SetRange(std::max(static_cast<int>(m_run.paths.size()), 1));
  m_stopButton->Enable(m_run.isRunning);
  CheckFiles(job, m_window.GetStrand(), m_run.options, m_run.paths,
             [this, number](std::size_t file, FileResult result) {
               // CallAfter moves the work to the event loop, as the list and m_run belong to the
               // UI thread. Both conditions are tested there and not here, because the run may be
               // stopped or replaced while the result waits in the queue.
               CallAfter([this, number, file, result = std::move(result)] {
                 if (number == m_runNumber && m_run.isRunning) TakeResult(file, result);
               });
             });
  ShowSummary();
}

void CrossoverFolderDialog::Stop() {
  m_check.Stop();
  // Results that are already queued see this flag and are ignored, so the rows and the count stay
  // as they are from here on.
  m_run.isRunning = false;
  m_stopButton->Disable();
  Sort();
  ShowSummary();
}

void CrossoverFolderDialog::TakeResult(std::size_t file, FileResult result) {
  m_run.results[file] = std::move(result);
  ++m_run.checkedCount;
  // The row must be in m_rows before FillRow looks it up. New rows go to the end in the order of
  // arrival, even after a click on a column header; Stop sorts them in.
  m_rows.push_back(file);
  FillRow(m_list->InsertItem(m_list->GetItemCount(), wxString()));
  m_gauge->SetValue(static_cast<int>(m_run.checkedCount));
  if (m_run.checkedCount == m_run.paths.size())
    Stop();
  else
    ShowSummary();
}

void CrossoverFolderDialog::FillRow(long row) {
  int column = 0;
  for (const std::string& cell : FormatFolderRow(m_run, m_rows[static_cast<std::size_t>(row)]))
    m_list->SetItem(row, column++, ToWx(cell));
}

void CrossoverFolderDialog::Sort() {
  SortFolderRows(m_run, m_rows, m_sortColumn, m_sortAscending);
  m_list->Freeze();
  // The list items stay where they are and just get new text, which relies on m_rows and the list
  // having the same length.
  for (long row = 0; row < m_list->GetItemCount(); ++row) FillRow(row);
  FitColumns();
  m_list->Thaw();
}

// The reasons why files can't be read stand in a narrow column. Names make room for them, but no figure does.
void CrossoverFolderDialog::FitColumns() {
  constexpr int kReasons = static_cast<int>(FolderColumn::OutOfOrder);
  const int names = FromDIP(kColumns[0].width), reasons = FromDIP(kColumns[kReasons].width);
  m_list->SetColumnWidth(0, wxLIST_AUTOSIZE);
  m_list->SetColumnWidth(kReasons, wxLIST_AUTOSIZE);
  const int name = std::min(m_list->GetColumnWidth(0), names);
  // Room is what the reasons may take once the names have shrunk to their text and the other
  // columns keep their widths. With 900 pixels, names 150 wide and 470 for the other four columns,
  // 280 are left; reasons that need 300 then get 280, which is 140 more than usual. The names fall
  // from 260 to 150, not to 120, because they never go below their own text or 260, whichever is
  // less.
  int room = m_list->GetClientSize().x - name;
  for (int column = 1; column < m_list->GetColumnCount(); ++column)
    if (column != kReasons) room -= m_list->GetColumnWidth(column);
  const int more = std::max(std::min(m_list->GetColumnWidth(kReasons), room) - reasons, 0);
  m_list->SetColumnWidth(kReasons, reasons + more);
  m_list->SetColumnWidth(0, std::max(names - more, name));
}

void CrossoverFolderDialog::ShowSummary() {
  m_summary->SetText(ToWx(SummarizeFolderRun(m_run)));
}

void CrossoverFolderDialog::UsePartner(long row) {
  if (row < 0 || static_cast<std::size_t>(row) >= m_rows.size()) return;
  const std::size_t file = m_rows[static_cast<std::size_t>(row)];
  // A row whose file couldn't be checked has nothing to offer as a partner, so activating it does
  // nothing.
  if (m_run.results[file].status != FileStatus::Checked) return;
  if (m_window.SetPartner({.kind = PartnerSource::Kind::File, .file = {m_run.paths[file], {}}}))
    m_window.BringToFront();
}
