#include "app/RecoveryPrompt.h"

#include <wx/msgdlg.h>

#include "ui/widgets/ToWx.h"

namespace {

LoadRequest MakeRequest(const RecoverableWork& work, std::unique_ptr<AutosaveSlot> slot) {
  LoadRequest request;
  request.source = work.source;
  // Earlier releases didn't note which genome of an archive the work was: it has no place to go back to.
  if (IsMultiGenomeContainer(work.source.path) && work.source.genomeName.empty()) request.source = {};
  request.recovery = work;
  request.recoverySlot = std::move(slot);
  return request;
}

}  // namespace

std::vector<LoadRequest> OfferRecovery(const GenomeSource* source) {
  std::vector<LoadRequest> accepted;
  for (const RecoverableWork& work : FindRecoverableWork()) {
    if (source && !BelongsTo(work, *source)) continue;
    std::unique_ptr<AutosaveSlot> slot = AutosaveSlot::TryTake(work.autosavePath);
    if (!slot || !slot->HasGenome()) continue;  // in use, or another copy of the program was faster
    const int answer =
        wxMessageBox(wxString::Format(wxS("Recover unsaved changes to %s?\nLast autosave at %s."),
                                      ToWx(DescribeSource(work.source)), ToWx(work.time)),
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
