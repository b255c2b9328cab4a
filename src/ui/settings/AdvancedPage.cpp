/*
 * Builds the Advanced tab of the preferences from three groups: the dropdown style, the engine
 * port and a button for diagnostics. The controls work on the options in `edit`, not on stored
 * preferences. Loading copies options into controls, user input goes back into the options, and
 * MarkModified tells `edit` about it. The callbacks keep a reference to `edit`, so it must live as
 * long as the page.
 */
#include <wx/button.h>
#include <wx/radiobut.h>
#include <wx/textctrl.h>

#include "ui/game/EngineDiagnosticsDialog.h"
#include "ui/settings/PreferencesPages.h"

namespace {

// The pointer to a member tells AddChoice which option the dropdown belongs to, so this group
// needs no callbacks of its own.
void AddDropdownStyle(wxWindow* page, PreferencesEdit& edit) {
  auto* group = AddGroup(page, L"Dropdown Style");
  wxWindow* box = group->GetStaticBox();
  AddNote(box, group,
          L"Choose which dropdown control implementation to use. On some platforms, certain implementations "
          L"may be faster but less native-looking.\n\nChanges take effect for newly opened windows and "
          L"dialogs. Those already open keep the previous setting.",
          500, NoteColour::Normal);
  auto* row = new wxFlexGridSizer(2, page->FromDIP(wxSize(10, 0)));
  AddChoice(box, row, edit,
            {L"Dropdown Style",
             {L"Custom Combo Box", L"Standard Combo Box", L"Native Drop-Down"},
             L"",
             &PreferenceOptions::comboBoxImplementation,
             1,
             true});
  group->Add(row, wxSizerFlags().Border(wxALL, page->FromDIP(6)));
}

void AddEnginePort(wxWindow* page, PreferencesEdit& edit) {
  auto* group = AddGroup(page, L"Engine Connection Port Configuration");
  wxWindow* box = group->GetStaticBox();
  // wxRB_GROUP starts a new group, and the next radio button joins it. Selecting one therefore
  // clears the other.
  auto* standard = new wxRadioButton(box, wxID_ANY, L"Use default location (~/.creaturesengine/port)",
                                     wxDefaultPosition, wxDefaultSize, wxRB_GROUP);
  auto* custom = new wxRadioButton(box, wxID_ANY, L"Use custom port number:");
  auto* port = new wxTextCtrl(box, wxID_ANY, L"20001", wxDefaultPosition, page->FromDIP(wxSize(100, -1)));
  port->SetName(L"Port number");
  group->Add(standard, wxSizerFlags().Border(wxALL, page->FromDIP(4)));
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  row->Add(custom, wxSizerFlags().CentreVertical().Border(wxRIGHT, page->FromDIP(6)));
  row->Add(port);
  group->Add(row, wxSizerFlags().Border(wxALL, page->FromDIP(4)));

  // The lambdas run after this function has returned, so they copy the control pointers and hold
  // only `edit` by reference.
  edit.OnLoad([=, &edit] {
    (edit.options.portConfigMode == 0 ? standard : custom)->SetValue(true);
    // ChangeValue sends no wxEVT_TEXT. SetValue would, and loading the page would then mark the
    // preferences as modified.
    port->ChangeValue(wxString::Format(L"%d", edit.options.customPortNumber));
  });
  // The port field can be edited only while the custom port is chosen.
  edit.OnChange([=, &edit] { port->Enable(edit.options.portConfigMode != 0); });
  const auto choose = [=, &edit](wxCommandEvent&) {
    // Both radio buttons share this handler, which asks `custom` for its state instead of looking
    // at which one sent the event. The mode becomes 1 for a custom port and 0 for the default
    // location.
    edit.options.portConfigMode = custom->GetValue();
    edit.MarkModified();
  };
  standard->Bind(wxEVT_RADIOBUTTON, choose);
  custom->Bind(wxEVT_RADIOBUTTON, choose);
  // Runs at every change of the text, so typing 345 into an empty field stores 3, then 34, then
  // 345.
  port->Bind(wxEVT_TEXT, [=, &edit](wxCommandEvent&) {
    port->GetValue().ToInt(&edit.options.customPortNumber);  // what is no number changes nothing
    edit.MarkModified();
  });
}

void AddDiagnostics(wxWindow* page) {
  auto* group = AddGroup(page, L"Engine Connection Diagnostics");
  wxWindow* box = group->GetStaticBox();
  AddNote(box, group, L"Check whether Orvane can find and connect to your game.", 500, NoteColour::Normal);
  auto* diagnose = new wxButton(box, wxID_ANY, L"Diagnose Engine Connection...");
  // The dialog gets the whole preferences window as its parent, not just this page inside it.
  diagnose->Bind(wxEVT_BUTTON,
                 [page](wxCommandEvent&) { ShowEngineConnectionDiagnostics(wxGetTopLevelParent(page)); });
  group->Add(diagnose, wxSizerFlags().Border(wxALL, page->FromDIP(6)));
}

}  // namespace

void CreateAdvancedTab(wxBookCtrlBase* book, PreferencesEdit& edit) {
  wxScrolledWindow* page = AddPage(book, L"Advanced");
  AddDropdownStyle(page, edit);
  AddEnginePort(page, edit);
  AddDiagnostics(page);
}
