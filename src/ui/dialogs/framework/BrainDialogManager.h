#pragma once
#include <cstdint>
#include <vector>

#include "model/core/GenomeListener.h"
#include "utils/SafeFile.h"

class GeneDialogManager;

// Keeps the open lobe and tract editors of a main window in step with the other brain genes: their place in
// the update order, and the lobes that they can choose.
class BrainDialogManager {
 public:
  explicit BrainDialogManager(GeneDialogManager& dialogs) : m_dialogs(dialogs) {}

  void SetGenome(Genome* genome);  // null lets go of the genome

  void RefreshAll();
  // After one editor changed the order: all but that gene's.
  void RefreshOtherSchedules(std::uint64_t uniqueId);

 private:
  void OnGenomeChanged();
  std::vector<Bytes> CopyBrainGenes() const;

  GeneDialogManager& m_dialogs;
  GenomeListener m_listener{[this](Genome::ChangeType, std::uint64_t) { OnGenomeChanged(); }};
  std::vector<Bytes> m_brainGenes;  // as the editors last saw them
};
