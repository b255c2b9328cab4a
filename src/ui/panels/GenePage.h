#pragma once
#include <cstdint>

#include "ui/panels/BasePanel.h"

class BaseGeneDialog;
class Gene;
class PanelHost;

// A page whose rows stand for genes. Genes are known by their identity, and one that is gone does nothing.
class GenePage : public BasePanel {
 protected:
  using BasePanel::BasePanel;

  Gene* FindGene(std::uint64_t id) const;
  BaseGeneDialog* EditGene(std::uint64_t id);  // null when none opens
  void ShowInGeneList(std::uint64_t id);
};
