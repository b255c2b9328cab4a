/*
 * Walks up from a window to the PanelHost around it, and converts genome texts for display.
 */
#include "ui/panels/PanelHost.h"

#include <wx/window.h>

#include "model/queries/GeneTexts.h"
#include "ui/widgets/ToWx.h"

wxString PanelHost::GetGeneDisplayName(const Gene* gene) {
  return ToWx(GetGeneLabel(gene, GetGenome()));
}

wxString PanelHost::GetGenomePath() const {
  return PathToWx(GetGenomeSource().path);
}

// The search starts with the window itself; null gives null.
PanelHost* FindPanelHost(wxWindow* window) {
  for (; window; window = window->GetParent())
    if (auto* host = dynamic_cast<PanelHost*>(window)) return host;
  return nullptr;
}
