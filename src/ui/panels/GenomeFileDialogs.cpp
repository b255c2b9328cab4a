/*
 * Asks the user for the path of a genome to open or to save, and hands back the path without
 * touching the file itself.
 */
#include "ui/panels/GenomeFileDialogs.h"

#include <wx/filedlg.h>

#include "ui/widgets/FileDialogs.h"

wxString ShowOpenGenomeDialog(wxWindow* parent, const wxString& title, const wxString& folder) {
  // Built on the first call and kept for later ones. Its first entry joins all the extensions and
  // is the one selected when the dialog opens.
  static const wxString filter = MakeCaseInsensitiveWildcard(
      wxS("All genome files|*.gen;*.creature;*.agents;*.exp;*.exp2;*.egg|Genome files (*.gen)|*.gen|Exported "
          "creatures (*.creature)|*.creature|Agent files (*.agents)|*.agents|C1/C2 Exports "
          "(*.exp;*.exp2)|*.exp;*.exp2|C2 Eggs (*.egg)|*.egg"));
  wxFileDialog dialog(parent, title, folder, wxString(), filter, wxFD_OPEN | wxFD_FILE_MUST_EXIST,
                      wxDefaultPosition, wxDefaultSize, wxS("filedlg"));
  return dialog.ShowModal() == wxID_OK ? dialog.GetPath() : wxString();
}

wxString ShowSaveGenomeDialog(wxWindow* parent, const wxString& folder, const wxString& name) {
  return ChooseSavePath(parent, wxS("Save Genome File"), folder, name, wxS("Genome files (*.gen)|*.gen"),
                        wxS("gen"));
}
