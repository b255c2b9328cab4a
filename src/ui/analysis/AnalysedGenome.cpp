#include "ui/analysis/AnalysedGenome.h"

#include <wx/filename.h>

#include "analysis/GenomeFingerprint.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"

AnalysedGenome DescribeOpenGenome(PanelHost& window) {
  return {
      {PartnerSource::Kind::Window, window.GetGenomeSource(), window.IsReadOnly(), window.GetWindowNumber()},
      GenomeFingerprint(window.GetGenome())};
}

wxString ShowAnalysedGene(const AnalysedGenome& genome, std::size_t gene) {
  const auto& [kind, file, isLiveCreature, windowNumber] = genome.source;
  PanelHost* window = kind == PartnerSource::Kind::Window ? FindMainWindow(windowNumber) : nullptr;
  if (!window && file.IsUntitled())
    return wxS("That genome's window has closed, and the genome was never saved, so it can't be reopened.");
  if (!window) window = FindMainWindow(file);
  const wxString advice = wxS(" has changed.\n\nClick Reload to check the current version.");
  if (window) {
    if (!IsSameGenome(genome.fingerprint, GenomeFingerprint(window->GetGenome())))
      return wxS("The genome in that window") + advice;
    ShowGeneAt(*window, gene);
  } else {
    if (!IsSameGenome(genome.fingerprint, GenomeFileFingerprint(file)))
      return wxFileName(ToWx(file.path)).GetFullName() + advice;
    OpenGenomeFileAtGene(file, isLiveCreature, gene);
  }
  return {};
}
