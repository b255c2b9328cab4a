#pragma once
class GeneDialogManager;

// The open lobe and tract editors of a main window: their place in the update order, and the lobes that they
// can choose. They are refreshed when brain genes have changed; what was chosen and not applied yet stays.
class BrainDialogManager {
 public:
  explicit BrainDialogManager(GeneDialogManager& dialogs) : m_dialogs(dialogs) {}

  void RefreshAll();

 private:
  GeneDialogManager& m_dialogs;
};
