#include "app/RecoveryPrompt.h"

#include <wx/msgdlg.h>

#include <algorithm>

#include "ui/widgets/ToWx.h"

namespace {

LoadRequest MakeRequest(const RecoverableWork& work, std::unique_ptr<AutosaveSlot> slot) {
  LoadRequest request;
  request.source = work.source;
  // Earlier releases didn't note which genome of an archive the work was: it has no place to go back to.
  if (IsMultiGenomeContainer(work.source.path) && work.source.genomeName.empty()) request.source = {};
  request.targetGame = work.targetGame;
  request.recovery = work;
  request.recoverySlot = std::move(slot);
  return request;
}

// With the path when other work would be called the same: No deletes it for good.
std::string Describe(const GenomeSource& source, const std::vector<RecoverableWork>& all) {
  const std::string name = DescribeSource(source);
  const bool isAmbiguous = std::ranges::any_of(all, [&](const RecoverableWork& other) {
    return other.source != source && DescribeSource(other.source) == name;
  });
  return isAmbiguous ? name + " (" + source.path + ")" : name;
}

}  // namespace

std::vector<LoadRequest> OfferRecovery(const GenomeSource* source) {
  std::vector<LoadRequest> accepted;
  const std::vector<RecoverableWork> all = FindRecoverableWork();
  for (const RecoverableWork& work : all) {
    if (source && !BelongsTo(work, *source)) continue;
    std::unique_ptr<AutosaveSlot> slot = AutosaveSlot::TryTake(work.autosavePath);
    if (!slot || !slot->HasGenome()) continue;  // in use, or another copy of the program was faster
    const int answer =
        wxMessageBox(wxString::Format(wxS("Recover unsaved changes to %s?\nLast autosave at %s."),
                                      ToWx(Describe(work.source, all)), ToWx(work.time)),
                     wxS("Recover Unsaved Work?"), wxYES_NO | wxICON_QUESTION);
    if (answer == wxYES) {
      accepted.push_back(MakeRequest(work, std::move(slot)));
      if (source) break;  // the window can show one; the next time offers the others
    } else if (answer == wxNO) {
      slot->DeleteFiles();
    }
  }
  return accepted;
}
