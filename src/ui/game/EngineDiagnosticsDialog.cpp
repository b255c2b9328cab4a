/*
 * Runs the engine tests on a worker thread and lists the results in a modal dialog as they come
 * in. The thread touches no control: it hands its results over with CallAfter, so the list and
 * m_results change on the UI thread alone. Once the tests have ended, the results can be copied as
 * a report, together with facts about the system that are gathered at that moment. Closing the
 * dialog raises the stop signal and waits for the thread.
 */
#include "ui/game/EngineDiagnosticsDialog.h"

#include <wx/button.h>
#include <wx/datetime.h>
#include <wx/dialog.h>
#include <wx/msgdlg.h>
#include <wx/platinfo.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/utils.h>

#include <algorithm>
#include <thread>
#include <vector>

#include "game/engine/Diagnostics.h"
#include "game/install/RunningEngines.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ClipboardText.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"

namespace {

class EngineConnectionDebugDialog : public wxDialog {
 public:
  explicit EngineConnectionDebugDialog(wxWindow* parent);
  ~EngineConnectionDebugDialog() override;

 private:
  void CreateControls();
  void AddResult(const DiagnosticResult& result);
  void Finish();
  void CopyResults();

  DarkModeListCtrl* m_list = nullptr;
  wxButton* m_copy = nullptr;
  std::vector<DiagnosticResult> m_results;
  StopSignal m_stop;
  std::thread m_tests;
};

EngineConnectionDebugDialog::EngineConnectionDebugDialog(wxWindow* parent)
    : wxDialog(parent, wxID_ANY, L"Engine Connection Diagnostics", wxDefaultPosition,
               parent->FromDIP(wxSize(720, 500)), wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER) {
  CreateControls();
  SetEscapeId(wxID_CLOSE);
  CentreDialog(*this);
  // The capture fetches the OS description, so this still happens on the UI thread, before the
  // worker starts.
  m_tests = std::thread([this, system = FromWx(wxGetOsDescription())] {
    const auto report = [this](const DiagnosticResult& result) {
      // The inner lambda copies the result, because AddResult runs later from the event loop, when
      // the reference may be gone.
      CallAfter([this, result] { AddResult(result); });
    };
    RunDiagnostics(system, report, m_stop);
    // Queued behind the results posted before it, so these are in the list when Finish runs.
    CallAfter([this] { Finish(); });
  });
}

EngineConnectionDebugDialog::~EngineConnectionDebugDialog() {
  // The thread uses this dialog and m_stop, so it has to end before they are destroyed. The signal
  // must come first, or join would wait for the remaining tests.
  m_stop.Raise();
  m_tests.join();
}

void EngineConnectionDebugDialog::CreateControls() {
  auto* content = new wxBoxSizer(wxVERTICAL);
  content->Add(new wxStaticText(this, wxID_ANY, L"Testing the connection to Creatures..."),
               wxSizerFlags().Border(wxALL, FromDIP(10)));
  m_list =
      new DarkModeListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_SINGLE_SEL);
  m_list->AppendColumn(L"Test", wxLIST_FORMAT_LEFT, FromDIP(260));
  m_list->AppendColumn(L"Status", wxLIST_FORMAT_CENTRE, FromDIP(70));
  m_list->AppendColumn(L"Details", wxLIST_FORMAT_LEFT, FromDIP(360));
  content->Add(m_list, wxSizerFlags(1).Expand().Border(wxALL, FromDIP(10)));

  auto* buttons = new wxBoxSizer(wxHORIZONTAL);
  m_copy = new wxButton(this, wxID_ANY, L"Copy Results");
  m_copy->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { CopyResults(); });
  // Stays off until Finish, so that no report is made from part of the results.
  m_copy->Disable();
  buttons->Add(m_copy);
  buttons->AddStretchSpacer();
  buttons->Add(new wxButton(this, wxID_CLOSE, L"Close"));
  Bind(
      wxEVT_BUTTON, [this](wxCommandEvent&) { EndModal(wxID_CLOSE); }, wxID_CLOSE);
  content->Add(buttons, wxSizerFlags().Expand().Border(wxALL, FromDIP(10)));
  SetSizer(content);
}

void EngineConnectionDebugDialog::AddResult(const DiagnosticResult& result) {
  m_results.push_back(result);
  const long row = m_list->InsertItem(m_list->GetItemCount(), ToWx(result.name));
  m_list->SetItem(row, 1, result.passed ? L"PASS" : L"FAIL");
  m_list->SetItem(row, 2, ToWx(result.details));
  m_list->SetItemTextColour(
      row, AdjustTextColourForTheme(result.passed ? wxColour(0, 128, 0) : wxColour(192, 0, 0)));
}

void EngineConnectionDebugDialog::Finish() {
  m_list->SetColumnWidth(2, wxLIST_AUTOSIZE);
  // Short details would make the autosized column narrower than it began, so its initial width is
  // the minimum.
  m_list->SetColumnWidth(2, std::max(m_list->GetColumnWidth(2), FromDIP(360)));
  m_copy->Enable();
}

void EngineConnectionDebugDialog::CopyResults() {
  const wxBusyCursor busy;
  wxArrayString lines;
  wxArrayString errors;
  // The quotes keep the filter for the port a single argument. wxEXEC_BLOCK handles no events
  // until the command ends, hence the busy cursor. What it writes to stderr goes to `errors` and
  // stays out of the report.
  wxExecute(wxString::Format(L"ss -lptn 'sport = :%d'", GetConfiguredCaosPort()), lines, errors,
            wxEXEC_BLOCK);
  DiagnosticSystem system;
  system.time = FromWx(wxDateTime::Now().Format(L"%Y-%m-%d %H:%M:%S"));
  system.operatingSystem = FromWx(wxGetOsDescription());
  system.architecture = FromWx(wxPlatformInfo::Get().GetBitnessName());
  system.toolkitVersion = wxVERSION_NUM_DOT_STRING;
  for (const wxString& line : lines) system.listeners.push_back(FromWx(line));
  if (CopyTextToClipboard(BuildDiagnosticReport(m_results, system)))
    wxMessageBox(L"Diagnostic report copied to clipboard", L"Success", wxOK | wxICON_INFORMATION, this);
  else
    wxMessageBox(L"Failed to open clipboard", L"Error", wxOK | wxICON_ERROR, this);
}

}  // namespace

void ShowEngineConnectionDiagnostics(wxWindow* parent) {
  EngineConnectionDebugDialog(parent).ShowModal();
}
