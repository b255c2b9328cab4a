#include "ui/panels/GenomeFileDialogs.h"

#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>

#include "ui/widgets/FileDialogs.h"

wxString ShowOpenGenomeDialog(wxWindow* parent, const wxString& title, const wxString& folder) {
  static const wxString filter = MakeCaseInsensitiveWildcard(
      wxS("All genome files|*.gen;*.creature;*.agents;*.exp;*.exp2;*.egg|Genome files (*.gen)|*.gen|Exported "
          "creatures (*.creature)|*.creature|Agent files (*.agents)|*.agents|C1/C2 Exports "
          "(*.exp;*.exp2)|*.exp;*.exp2|C2 Eggs (*.egg)|*.egg"));
  wxFileDialog dialog(parent, title, folder, wxString(), filter, wxFD_OPEN | wxFD_FILE_MUST_EXIST,
                      wxDefaultPosition, wxDefaultSize, wxS("filedlg"));
  return dialog.ShowModal() == wxID_OK ? dialog.GetPath() : wxString();
}

wxString ShowSaveGenomeDialog(wxWindow* parent, const wxString& folder, const wxString& name) {
  wxFileDialog dialog(parent, wxS("Save Genome File"), folder, name,
                      MakeCaseInsensitiveWildcard(wxS("Genome files (*.gen)|*.gen")),
                      wxFD_SAVE | wxFD_OVERWRITE_PROMPT, wxDefaultPosition, wxDefaultSize, wxS("filedlg"));
  if (dialog.ShowModal() != wxID_OK) return {};
  wxFileName file(dialog.GetPath());
  if (file.GetExt().Lower() == wxS("gen")) return file.GetFullPath();

  // The dialog adds no extension, and another one would hide a plain genome from the program. So it has not
  // asked about this name yet.
  file.SetFullName(file.GetFullName() + wxS(".gen"));
  if (file.FileExists() &&
      wxMessageBox(
          wxString::Format(wxS("A file named \"%s\" already exists. Replace it?"), file.GetFullName()),
          wxS("Save Genome File"), wxYES_NO | wxNO_DEFAULT | wxICON_WARNING, parent) != wxYES)
    return {};
  return file.GetFullPath();
}
