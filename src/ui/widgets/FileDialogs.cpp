/*
 * Prepares the wildcards of file dialogs and asks where a file goes. The chosen path passes
 * through the extension check after the dialog closes, so a name completed there gets its own
 * question about replacing a file. A refusal returns the same empty string as a cancelled dialog.
 */
#include "ui/widgets/FileDialogs.h"

#include <wx/arrstr.h>
#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>
#include <wx/utils.h>

namespace {

// For example, "*.txt;*.*" becomes "*.txt;*.TXT;*". The last one loses its dot so that names
// without an extension match too. The '\0' turns off the escape character, so backslashes stay as
// they are.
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

wxString ChooseSavePath(wxWindow* parent, const wxString& title, const wxString& folder, const wxString& name,
                        const wxString& wildcard, const wxString& extension) {
  wxFileDialog dialog(parent, title, folder, name, MakeCaseInsensitiveWildcard(wildcard),
                      wxFD_SAVE | wxFD_OVERWRITE_PROMPT, wxDefaultPosition, wxDefaultSize, wxS("filedlg"));
  if (dialog.ShowModal() != wxID_OK) return {};
  wxFileName file(dialog.GetPath());
  // The comparison lowers only the file's side, so `extension` must come in lower case and without
  // a dot. "A.GEN" passes for "gen" and keeps its spelling, while "a.txt" becomes "a.txt.gen".
  if (file.GetExt().Lower() == extension) return file.GetFullPath();

  // The dialog adds no extension, and another one would hide the file from the program. So it has not asked
  // about this name yet.
  file.SetFullName(file.GetFullName() + wxS(".") + extension);
  if (file.FileExists() &&
      wxMessageBox(
          wxString::Format(wxS("A file named \"%s\" already exists. Replace it?"), file.GetFullName()), title,
          wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, parent) != wxYES)
    return {};
  return file.GetFullPath();
}

void OpenFolder(wxWindow* parent, const wxString& folder) {
  if (wxLaunchDefaultApplication(folder)) return;
  wxMessageBox(wxS("No program was found to show this folder:\n\n") + folder, wxS("Open Folder"),
               wxOK | wxICON_INFORMATION, parent);
}
