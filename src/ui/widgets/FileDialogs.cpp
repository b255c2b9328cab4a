#include "ui/widgets/FileDialogs.h"

#include <wx/arrstr.h>
#include <wx/msgdlg.h>
#include <wx/utils.h>

namespace {

wxString WidenPatterns(const wxString& patterns) {
  wxArrayString widened;
  for (const wxString& pattern : wxSplit(patterns, ';', '\0')) {
    const bool everything = pattern == wxS("*.*");
    widened.push_back(everything ? wxString(wxS("*")) : pattern);
    if (!everything && pattern.Upper() != pattern) widened.push_back(pattern.Upper());
  }
  return wxJoin(widened, ';', '\0');
}

}  // namespace

wxString MakeCaseInsensitiveWildcard(const wxString& wildcard) {
  wxArrayString parts = wxSplit(wildcard, '|', '\0');  // description, patterns, description, patterns...
  for (std::size_t i = 1; i < parts.size(); i += 2) parts[i] = WidenPatterns(parts[i]);
  return wxJoin(parts, '|', '\0');
}

void OpenFolder(wxWindow* parent, const wxString& folder) {
  if (wxLaunchDefaultApplication(folder)) return;
  wxMessageBox(wxS("No program was found to show this folder:\n\n") + folder, wxS("Open Folder"),
               wxOK | wxICON_INFORMATION, parent);
}
