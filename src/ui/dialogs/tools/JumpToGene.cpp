/*
 * Turns a typed gene number into a jump: the genome's gene count sets the range of a modal number
 * dialog, and the host then goes to the chosen gene.
 */
#include "ui/dialogs/tools/JumpToGene.h"

#include <wx/msgdlg.h>
#include <wx/numdlg.h>

#include "model/core/Genome.h"
#include "ui/panels/PanelHost.h"

void JumpToGene(PanelHost& host) {
  const Genome* genome = host.GetGenome();
  if (!genome || genome->GetGeneCount() == 0) {
    wxMessageBox(wxS("Open a genome that contains genes."), wxS("Jump to Gene"), wxOK | wxICON_WARNING,
                 host.GetWindow());
    return;
  }
  // Gene numbers start at 0, so 12 genes give 0-11.
  const std::size_t last = genome->GetGeneCount() - 1;
  host.ShowGeneEditorPage();
  wxNumberEntryDialog dialog(host.GetWindow(), wxString::Format(wxS("Enter gene number (0-%zu):"), last),
                             wxS("Jump to Gene:"), wxS("Gene Number"), 0, 0, static_cast<long>(last));
  if (dialog.ShowModal() == wxID_OK && dialog.GetValue() >= 0)
    host.GoToGene(static_cast<std::size_t>(dialog.GetValue()));
}
