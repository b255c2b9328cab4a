#pragma once
#include <wx/string.h>

class wxWindow;

// Lets the user choose an existing genome file of any kind. Empty when cancelled.
wxString ShowOpenGenomeDialog(wxWindow* parent, const wxString& title, const wxString& folder);
// Where to save a plain genome: the name always ends in ".gen", and replacing a file was agreed to.
wxString ShowSaveGenomeDialog(wxWindow* parent, const wxString& folder, const wxString& name);
