#pragma once
#include "ui/panels/GenePage.h"

class OutlineCtrl;
class wxStaticText;

// The page that counts the genes by their kinds and lists those of each.
class GenotypePanel : public GenePage {
 public:
  explicit GenotypePanel(wxWindow* parent);

  void RefreshDisplay() override;
  bool NeedsGenome() const override { return false; }

 private:
  OutlineCtrl* m_tree = nullptr;
  wxStaticText* m_total = nullptr;
};
