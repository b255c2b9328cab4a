/*
 * Lets the user pick one name from a list. The OK button and a double click share one handler,
 * which stores the name and ends the modal loop. Cancelling goes past that handler, so no name is
 * stored.
 */
#include "ui/widgets/SelectGenomeFileDialog.h"

#include <wx/listbox.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"

SelectGenomeFileDialog::SelectGenomeFileDialog(wxWindow* parent, const std::vector<std::string>& names)
    : wxDialog(parent, wxID_ANY, wxS("Select Genome File"), wxDefaultPosition, wxDefaultSize,
               wxCAPTION | wxSYSTEM_MENU | wxCLOSE_BOX | wxMINIMIZE_BOX | wxRESIZE_BORDER),
      m_names(names) {
  // The list isn't sorted, so a row number is also the index into m_names. Adding a sort style
  // would make OnOK return the wrong name.
  m_list = new wxListBox(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, ToWxArray(names), wxLB_SINGLE);
  if (!names.empty()) m_list->SetSelection(0);

  const int border = FromDIP(10);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->Add(new wxStaticText(this, wxID_ANY, wxS("Choose which genome to open from this file.")), 0,
              wxEXPAND | wxALL, border);
  layout->Add(m_list, 1, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, border);
  layout->Add(CreateStdDialogButtonSizer(wxOK | wxCANCEL), 0, wxALIGN_CENTRE_HORIZONTAL | wxALL, border);
  SetSizer(layout);
  SetSize(FromDIP(wxSize(400, 300)));
  CentreDialog(*this);
  m_list->SetFocus();

  // The handler doesn't skip the event, so the dialog's default OK handling can't close it without
  // a selection.
  Bind(wxEVT_BUTTON, &SelectGenomeFileDialog::OnOK, this, wxID_OK);
  m_list->Bind(wxEVT_LISTBOX_DCLICK, &SelectGenomeFileDialog::OnOK, this);
}

void SelectGenomeFileDialog::OnOK(wxCommandEvent&) {
  const int selection = m_list->GetSelection();
  if (selection == wxNOT_FOUND) {
    wxMessageBox(wxS("Please select a genome file."), wxS("No Selection"), wxOK | wxICON_WARNING, this);
    return;
  }
  // Stored before the modal loop ends, so it is ready when ShowModal returns.
  m_selectedName = m_names[static_cast<std::size_t>(selection)];
  EndModal(wxID_OK);
}
