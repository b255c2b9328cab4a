#pragma once
#include <cstdint>

#include "ui/panels/BasePanel.h"

class DarkModeListCtrl;

// The page with the names that the user gives to the variables of brain rules. Only Creatures 3 has them.
class VariablesPanel : public BasePanel {
 public:
  explicit VariablesPanel(wxWindow* parent);

  void RefreshDisplay() override;
  void OnGenomeChanged(Genome::ChangeType, std::uint64_t) override {}  // genes hold none of these names

 private:
  bool HasVariables() const { return GetGenome() && GetGenome()->GetGame() == 3; }
  void Rename();
  void Save();
  void ShowContextMenu(wxPoint screenPosition);

  DarkModeListCtrl* m_list = nullptr;
  std::uint64_t m_shown = 0;  // the state of the names
};
