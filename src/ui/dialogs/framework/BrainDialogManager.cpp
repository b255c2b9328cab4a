#include "ui/dialogs/framework/BrainDialogManager.h"

#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneDialogManager.h"

void BrainDialogManager::SetGenome(Genome* genome) {
  m_listener.SetGenome(genome);
  if (genome) m_brainGenes = CopyBrainGenes();
}

std::vector<Bytes> BrainDialogManager::CopyBrainGenes() const {
  std::vector<Bytes> genes;
  for (const Gene* gene : m_listener.GetGenome()->GetGenesOfType(0)) genes.push_back(gene->GetBytes());
  return genes;
}

// Only when the brain changed, because a refresh drops a place that was chosen but not applied yet.
void BrainDialogManager::OnGenomeChanged() {
  std::vector<Bytes> genes = CopyBrainGenes();
  if (genes == m_brainGenes) return;
  m_brainGenes = std::move(genes);
  RefreshAll();
}

void BrainDialogManager::RefreshAll() {
  for (BaseGeneDialog* dialog : m_dialogs.GetDialogs()) {
    auto* editor = dynamic_cast<BrainEditDialogInterface*>(dialog);
    if (!editor) continue;
    editor->RefreshUpdateSchedule();
    editor->RefreshLobeLists();
  }
}

void BrainDialogManager::RefreshOtherSchedules(std::uint64_t uniqueId) {
  const BaseGeneDialog* own = m_dialogs.FindDialog(uniqueId);
  for (BaseGeneDialog* dialog : m_dialogs.GetDialogs())
    if (auto* editor = dialog == own ? nullptr : dynamic_cast<BrainEditDialogInterface*>(dialog))
      editor->RefreshUpdateSchedule();
}
