/*
 * Goes through the open gene editors and has those with the brain interface renew their update
 * schedule, then their lobe lists.
 */
#include "ui/dialogs/framework/BrainDialogManager.h"

#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneDialogManager.h"

void BrainDialogManager::RefreshAll() {
  for (BaseGeneDialog* dialog : m_dialogs.GetDialogs()) {
    auto* editor = dynamic_cast<BrainEditDialogInterface*>(dialog);
    if (!editor) continue;
    editor->RefreshUpdateSchedule();
    editor->RefreshLobeLists();
  }
}
