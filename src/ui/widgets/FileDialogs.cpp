#include "ui/widgets/FileDialogs.h"

#include <wx/arrstr.h>

wxString MakeCaseInsensitiveWildcard(const wxString& wildcard) {
  wxArrayString parts = wxSplit(wildcard, '|', '\0');
  for (std::size_t i = 1; i < parts.size(); i += 2) {
    wxArrayString patterns;
    for (const wxString& pattern : wxSplit(parts[i], ';', '\0')) {
      if (pattern == wxS("*.*")) {
        patterns.Add(wxS("*"));
        continue;
      }
      patterns.Add(pattern);
      if (pattern.Upper() != pattern) patterns.Add(pattern.Upper());
    }
    parts[i] = wxJoin(patterns, ';', '\0');
  }
  return wxJoin(parts, '|', '\0');
}
