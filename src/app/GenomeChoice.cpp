/*
 * Settles which genome of a container file is meant, and tells the user when there is none to
 * take. Other files pass at once with the source unchanged. On false the caller should not go on
 * to open the source.
 */
#include "app/GenomeChoice.h"

#include <wx/msgdlg.h>

#include <algorithm>

#include "model/formats/GenomeFile.h"
#include "ui/widgets/SelectGenomeFileDialog.h"
#include "ui/widgets/ToWx.h"

bool ChooseContainerGenome(GenomeSource& source, wxWindow* parent) {
  if (!IsMultiGenomeContainer(source.path)) return true;
  const bool egg = GetGenomeFileKind(source.path) == GenomeFileKind::Egg;
  std::string error;
  std::vector<std::string> names;
  if (!ListGenomes(error, source.path, names)) {
    wxMessageBox(
        wxString::Format(wxS("Failed to read %s file: %s"), egg ? wxS(".egg") : wxS(".agents"), ToWx(error)),
        wxS("Error"), wxOK | wxICON_ERROR, parent);
    return false;
  }
  if (names.empty()) {
    wxMessageBox(egg ? wxS("No genomes found in this .egg file.")
                     : wxS("No genome files (.gen) found in this .agents file."),
                 wxS("No Genomes Found"), wxOK | wxICON_WARNING, parent);
    return false;
  }
  // A name that is already set is only checked against the file's present list, never replaced by
  // another choice.
  if (!source.genomeName.empty()) {
    if (std::ranges::count(names, source.genomeName) > 0) return true;
    wxMessageBox(wxS("The file no longer holds the genome ") + ToWx(source.genomeName) + wxS("."),
                 wxS("Genome Not Found"), wxOK | wxICON_ERROR, parent);
    return false;
  }
  if (names.size() > 1) {
    SelectGenomeFileDialog dialog(parent, names);
    if (egg) dialog.SetTitle(wxS("Select Genome from Egg"));
    if (dialog.ShowModal() != wxID_OK) return false;
    source.genomeName = dialog.GetSelectedName();
  } else {
    // With a single genome there is nothing to ask.
    source.genomeName = names.front();
  }
  // An empty name from the dialog counts as no choice.
  return !source.genomeName.empty();
}
