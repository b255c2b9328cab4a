#pragma once
#include <wx/string.h>

// A name from a file as a menu entry: no part of it becomes a shortcut or an underlined letter. `fallback`
// stands in for a blank name.
wxString MenuText(const wxString& name, const wxString& fallback);
