#pragma once
#include <wx/arrstr.h>
#include <wx/choice.h>
#include <wx/combobox.h>

#include <string>
#include <vector>

#include "model/vocabulary/NameTables.h"

// Lists to choose from. The user's preferences decide which of three controls stands on the screen: wxChoice,
// a read-only wxComboBox or FastVirtualComboBox. These functions treat them alike; null and any other control
// give -1, 0 or an empty text.

wxWindow* CreateChoiceControl(wxWindow* parent, wxWindowID id, const wxArrayString& items);  // first selected
// A selection outside the list selects nothing.
wxWindow* CreateChoiceControlWithSelection(wxWindow* parent, wxWindowID id, const wxArrayString& items,
                                           int selection);

int GetChoiceSelection(const wxWindow* control);
void SetChoiceSelection(wxWindow* control, int index);  // nothing selected for an index outside the list
inline void SelectFirstChoice(wxWindow* control) {
  SetChoiceSelection(control, 0);
}
void AppendChoiceItem(wxWindow* control, const wxString& text);
void ClearChoiceItems(wxWindow* control);
// A wxChoice keeps its selection where the new list is long enough.
void SetChoiceItems(wxWindow* control, const wxArrayString& items);
unsigned GetChoiceCount(const wxWindow* control);
wxString GetChoiceString(const wxWindow* control, int index);
wxString GetChoiceStringSelection(const wxWindow* control);
int FindChoiceString(const wxWindow* control, const wxString& text);  // whatever the case; -1 when absent
// The first entry that is exactly this text. Without one the selection stays.
void SelectChoiceItemByText(wxWindow* control, const std::string& text);

// The same for a list of chemicals, which is a FastChemicalComboBox or a wxComboBox.
void SetChemicalComboSelection(wxWindow* control, int index);
int GetChemicalComboSelection(wxWindow* control);

// Binds a handler for a selection in whichever control it is: handler(wxCommandEvent&).
template <typename Handler>
void BindChoice(wxWindow* control, Handler handler) {
  control->Bind(wxEVT_CHOICE, handler);
  control->Bind(wxEVT_COMBOBOX, handler);
}

wxArrayString ToWxArray(const std::vector<std::string>& texts);
wxArrayString ToWxArray(NameList names);
