#pragma once
#include <wx/string.h>

class wxWindow;

// The file types of a file dialog ("Texts (*.txt)|*.txt"), with extensions that match in either case. Every
// file dialog of the program takes its types from here.
wxString MakeCaseInsensitiveWildcard(const wxString& wildcard);

// Where to save a file of one kind: the name always ends in its extension ("gen"), and replacing a file was
// agreed to. Empty when cancelled.
wxString ChooseSavePath(wxWindow* parent, const wxString& title, const wxString& folder, const wxString& name,
                        const wxString& wildcard, const wxString& extension);

// Shows an existing folder in the desktop's file manager, or says that there is none.
void OpenFolder(wxWindow* parent, const wxString& folder);
