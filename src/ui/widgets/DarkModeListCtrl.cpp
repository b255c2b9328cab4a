#include "ui/widgets/DarkModeListCtrl.h"

#include <wx/settings.h>

bool DarkModeListCtrl::Create(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                              long style, const wxValidator& validator, const wxString& name) {
  if (!wxListCtrl::Create(parent, id, position, size, style, validator, name)) return false;
  Bind(wxEVT_SYS_COLOUR_CHANGED, [this](wxSysColourChangedEvent& event) {
    ApplyColours();
    event.Skip();
  });
  return true;
}

void DarkModeListCtrl::ApplyColours() {
  SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOX));
  SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOXTEXT));
  for (wxWindow* child : GetChildren()) {  // the rows and the header
    child->SetBackgroundColour(GetBackgroundColour());
    child->SetForegroundColour(GetForegroundColour());
  }
  Refresh();
}
