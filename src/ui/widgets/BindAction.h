#pragma once
#include <wx/event.h>

// Runs action() for the button (wxEVT_BUTTON) or menu entry (wxEVT_MENU) with this id.
template <typename Action>
void BindAction(wxEvtHandler& target, const wxEventTypeTag<wxCommandEvent>& type, int id, Action action) {
  const auto run = [action](wxCommandEvent&) { action(); };
  target.Bind(type, run, id);
}
