/*
 * Loads one side of a comparison, either from a file or from a genome open in a main window, and
 * tells the user what went wrong. Loading also updates the side: its source, its fingerprint and,
 * for an open genome, a copy that outlasts the window. Attached captions are laid over the loaded
 * genome last.
 */
#include "ui/analysis/ComparisonSide.h"

#include <wx/filename.h>
#include <wx/msgdlg.h>

#include <filesystem>
#include <utility>

#include "analysis/GenomeFingerprint.h"
#include "game/install/GameIdentity.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/SelectGenomeFileDialog.h"
#include "ui/widgets/ToWx.h"

namespace {

// 64 MiB, that is 67,108,864 bytes.
constexpr std::uint64_t kLargestCaptionFile = 64 * 1024 * 1024;

void ShowLoadFailure(const PartnerGenome& loaded, const wxString& sideName, wxWindow* parent) {
  const wxString path = ToWx(loaded.source.path);
  const wxString container =
      GetGenomeFileKind(loaded.source.path) == GenomeFileKind::Egg ? wxS(".egg") : wxS(".agents");
  const auto show = [parent](const wxString& text, const wxString& title, long icon = wxICON_ERROR) {
    wxMessageBox(text, title, wxOK | icon, parent);
  };
  switch (loaded.failure) {
    // Cancelling was the user's own decision, so it gets no message.
    case PartnerFailure::None:
    case PartnerFailure::Cancelled:
      return;
    case PartnerFailure::List:
      return show(wxS("Failed to read ") + container + wxS(" file: ") + ToWx(loaded.reason), wxS("Error"));
    case PartnerFailure::Empty:
    case PartnerFailure::Gone:
      return show(wxS("No genome files (.gen) found in this ") + container + wxS(" file:\n") + path,
                  wxS("No Genomes Found"), wxICON_WARNING);
    case PartnerFailure::Extract:
      return show(wxS("Failed to extract genome from ") + container + wxS(" file: ") + ToWx(loaded.reason),
                  wxS("Error"));
    case PartnerFailure::Read:
      return show(wxS("Failed to load ") + sideName.Lower() + wxS(" genome file:\n") + path +
                      wxS("\n\nThe file may be corrupted or in an invalid format."),
                  wxS("Genome Load Error"));
  }
}

std::unique_ptr<Genome> LoadFile(ComparisonSide& side, const wxString& sideName, wxWindow* parent) {
  // These are references into the side, so the assignment to `file` further down changes the side
  // itself.
  auto& [kind, file, isLiveCreature, windowNumber] = side.origin.source;
  if (!wxFileName::FileExists(PathToWx(file.path))) {
    wxMessageBox(sideName + wxS(" genome file not found:\n") + ToWx(file.path), wxS("File Not Found"),
                 wxOK | wxICON_ERROR, parent);
    return nullptr;
  }
  // An empty name tells the loader that the user cancelled the dialog.
  const auto choose = [&](const std::vector<std::string>& names) {
    SelectGenomeFileDialog dialog(parent, names);
    dialog.SetTitle(wxS("Select Genome from ") + wxFileName(ToWx(file.path)).GetFullName());
    return dialog.ShowModal() == wxID_OK ? dialog.GetSelectedName() : std::string();
  };
  PartnerGenome loaded = LoadPartnerGenome(file, choose);
  // The genome chosen earlier isn't in the container any more. The second try passes the path
  // alone, so the earlier choice no longer binds it.
  if (loaded.failure == PartnerFailure::Gone) loaded = LoadPartnerGenome({file.path, {}}, choose);
  ShowLoadFailure(loaded, sideName, parent);
  // Up to here the side is unchanged, so a failed load leaves its source and fingerprint as they
  // were.
  if (!loaded.genome) return nullptr;
  // Keeps the source that was really loaded, including a choice just made in the dialog.
  file = std::move(loaded.source);
  if (loaded.genome->GetGame() == 3)
    loaded.genome->SetTargetGame(DetectEngineDialect(file.path, isLiveCreature));
  side.origin.fingerprint = GenomeFingerprint(loaded.genome.get());
  return std::move(loaded.genome);
}

std::unique_ptr<Genome> LoadOpenGenome(ComparisonSide& side, wxWindow* parent) {
  PanelHost* window = FindMainWindow(side.origin.source.windowNumber);
  // While the window is open its present genome replaces the description and the copy. Once it has
  // closed or is empty, the copy from an earlier load serves, and only without one does loading
  // fail.
  if (window && window->GetGenome()) {
    side.origin = DescribeOpenGenome(*window);
    side.windowCopy = CopyOpenGenome(*window->GetGenome());
  }
  if (!side.windowCopy) {
    wxMessageBox(wxS("That window's genome is no longer available for comparison."),
                 wxS("Genome Not Available"), wxOK | wxICON_ERROR, parent);
    return nullptr;
  }
  const GenomeSource& file = side.origin.source.file;
  // The file is compared with the copy and not with the window, so this works after the window has
  // closed too. An untitled genome has no file to match and counts as unsaved.
  side.isUnsaved = file.IsUntitled() ||
                   !IsSameGenome(GenomeFileFingerprint(file), GenomeFingerprint(side.windowCopy.get()));
  // The caller gets a clone that it may change, for example with attached captions, while the copy
  // stays as it was for the next load.
  return side.windowCopy->CloneWithNotes();
}

}  // namespace

std::string GetComparisonSideTitle(const ComparisonSide& side, bool withExtension) {
  const std::filesystem::path path = side.origin.source.file.path;
  // For "norn.gen" this gives "norn.gen" with the extension and "norn" without.
  const std::string title =
      path.empty() ? "Untitled" : (withExtension ? path.filename() : path.stem()).string();
  return side.isUnsaved ? title + " (unsaved changes)" : title;
}

std::unique_ptr<Genome> LoadComparisonSide(ComparisonSide& side, const wxString& sideName, wxWindow* parent) {
  const bool isOpen = side.origin.source.kind == PartnerSource::Kind::Window;
  std::unique_ptr<Genome> genome = isOpen ? LoadOpenGenome(side, parent) : LoadFile(side, sideName, parent);
  if (genome && !side.captionOverridePath.empty() && !ReadCaptionFile(*genome, side.captionOverridePath)) {
    wxMessageBox(wxS("The attached captions file can't be read any more, so the genome's own captions are "
                     "shown:\n") +
                     ToWx(side.captionOverridePath),
                 wxS("Error"), wxOK | wxICON_ERROR, parent);
    // Forgotten after the message, so the next load uses the genome's own captions without
    // complaining again.
    side.captionOverridePath.clear();
  }
  return genome;
}

bool ReadCaptionFile(Genome& genome, const std::string& path) {
  // Reading goes into local objects first. Both are moved into the genome only after the whole
  // file has been parsed, so a failure can't leave new captions beside old notes.
  Bytes bytes;
  GeneAnnotationManager captions;
  SVRuleNotesManager ruleNotes;
  if (!ReadWholeFileBytes(path, bytes, kLargestCaptionFile) ||
      !CaptionFile().Parse(bytes, genome.GetGame(), &captions, &ruleNotes))
    return false;
  genome.captions = std::move(captions);
  genome.ruleNotes = std::move(ruleNotes);
  return true;
}
