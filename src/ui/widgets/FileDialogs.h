#pragma once
#include <wx/string.h>

// The file types of a file dialog ("Texts (*.txt)|*.txt"), with extensions that match in either case. Every
// file dialog of the program takes its types from here.
wxString MakeCaseInsensitiveWildcard(const wxString& wildcard);
