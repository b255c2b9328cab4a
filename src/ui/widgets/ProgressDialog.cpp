/*
 * Builds a fixed-width dialog with a text above a gauge and repaints it on request. Status and
 * progress are painted immediately, so they show even while the caller keeps the event loop from
 * running.
 */
#include "ui/widgets/ProgressDialog.h"

#include <wx/gauge.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>

#include "ui/widgets/CentreDialog.h"

ProgressDialog::ProgressDialog(wxWindow* parent, const wxString& title)
    : wxDialog(parent, wxID_ANY, title, wxDefaultPosition, wxDefaultSize, wxCAPTION | wxSYSTEM_MENU) {
  m_status = new wxStaticText(this, wxID_ANY, wxS("Thinking ..."), wxDefaultPosition,
                              FromDIP(wxSize(325, -1)), wxST_ELLIPSIZE_END | wxST_NO_AUTORESIZE);
  // m_range already holds its initial 100 here, and later has to match the range of the gauge.
  m_gauge = new wxGauge(this, wxID_ANY, m_range, wxDefaultPosition, FromDIP(wxSize(325, 17)));

  const int border = FromDIP(12);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->AddSpacer(FromDIP(24));
  layout->Add(m_status, 0, wxTOP | wxLEFT | wxRIGHT, border);
  layout->Add(m_gauge, 0, wxEXPAND | wxTOP | wxLEFT | wxRIGHT, border);
  layout->AddSpacer(FromDIP(24));
  SetSizerAndFit(layout);
  CentreDialog(*this);

  // The user can't close the dialog, but Destroy doesn't send this event and still works.
  Bind(wxEVT_CLOSE_WINDOW, [](wxCloseEvent& event) { event.Veto(); });
}

void ProgressDialog::SetStatus(const wxString& text) {
  m_status->SetLabelText(text);
  Update();
}

void ProgressDialog::SetProgress(int value, int maximum) {
  if (maximum <= 0) return;
  if (maximum != m_range) m_gauge->SetRange(m_range = maximum);
  // Values outside the range stop at its ends: 120 of 100 shows a full bar.
  m_gauge->SetValue(std::clamp(value, 0, maximum));
  Update();
}

void ProgressDialog::Pulse() {
  m_gauge->Pulse();
}
