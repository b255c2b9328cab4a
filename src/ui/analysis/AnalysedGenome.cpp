/*
 * Remembers which genome an analysis read and finds the way back to one of its genes. A
 * description pairs the source with a fingerprint; a later jump looks for the window or the file,
 * takes the fingerprint again and moves only when both agree. Failures come back as a reason,
 * which is then turned into text for the user.
 */
#include "ui/analysis/AnalysedGenome.h"

#include <wx/filename.h>

#include "analysis/GenomeFingerprint.h"
#include "model/core/Genome.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"

namespace {

// A genome that can't be saved has no fingerprint, but it is the same one as long as nothing changes.
std::string IdentifyOpenGenome(const Genome* genome) {
  std::string fingerprint = GenomeFingerprint(genome);
  if (!genome || !fingerprint.empty()) return fingerprint;
  return std::to_string(genome->GetGenomeId()) + " " + std::to_string(genome->GetChangeCount());
}

}  // namespace

AnalysedGenome DescribeOpenGenome(PanelHost& window) {
  return {
      {PartnerSource::Kind::Window, window.GetGenomeSource(), window.IsReadOnly(), window.GetWindowNumber()},
      IdentifyOpenGenome(window.GetGenome())};
}

JumpFailure JumpToGene(const AnalysedGenome& genome, std::size_t gene) {
  const auto& [kind, file, isLiveCreature, windowNumber] = genome.source;
  // A genome that was read from a file has no window of its own, so this stays null and the search
  // goes by file.
  PanelHost* own = kind == PartnerSource::Kind::Window ? FindMainWindow(windowNumber) : nullptr;
  // Without a file there is nothing left to search for or to open.
  if (!own && file.IsUntitled()) return JumpFailure::WindowClosed;
  if (PanelHost* window = own ? own : FindMainWindow(file)) {
    // The gene is a position in the genome as it was read, so in changed contents it could point
    // at another gene.
    if (!IsSameGenome(genome.fingerprint, IdentifyOpenGenome(window->GetGenome())))
      return own ? JumpFailure::GenomeChanged : JumpFailure::OtherWindowChanged;
    ShowGeneAt(*window, gene);
  } else {
    if (!IsSameGenome(genome.fingerprint, GenomeFileFingerprint(file))) return JumpFailure::FileChanged;
    OpenGenomeFileAtGene(file, isLiveCreature, gene);
  }
  return JumpFailure::None;
}

wxString ShowAnalysedGene(const AnalysedGenome& genome, std::size_t gene) {
  const wxString advice = wxS(" has changed.\n\nClick Reload to check the current version.");
  switch (JumpToGene(genome, gene)) {
    case JumpFailure::None:
      break;
    case JumpFailure::WindowClosed:
      return kWindowClosed;
    case JumpFailure::GenomeChanged:
    case JumpFailure::OtherWindowChanged:
      return wxS("The genome in that window") + advice;
    case JumpFailure::FileChanged:
      return wxFileName(ToWx(genome.source.file.path)).GetFullName() + advice;
  }
  return {};
}
