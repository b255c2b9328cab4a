#pragma once
#include <cstdint>

class GeneDialogManager;

// The open lobe and tract editors of a main window: their place in the update order, and the lobes that they
// can choose. They are refreshed when brain genes have changed, and only then, because a refresh drops a place
// that was chosen but not applied yet.
class BrainDialogManager {
 public:
  explicit BrainDialogManager(GeneDialogManager& dialogs) : m_dialogs(dialogs) {}

  void RefreshAll();
  // After one editor changed the order: all but that gene's.
  void RefreshOtherSchedules(std::uint64_t uniqueId);

 private:
  GeneDialogManager& m_dialogs;
};
