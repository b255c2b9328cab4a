#pragma once
#include "ui/panels/GenePage.h"

class OutlineCtrl;
class wxMenu;
class wxStaticText;
struct OutlineRow;

// The page that shows the organs with their receptors, emitters and reactions.
class OrganViewPanel : public GenePage {
 public:
  explicit OrganViewPanel(wxWindow* parent);

  void RefreshDisplay() override;
  bool NeedsGenome() const override { return false; }

 private:
  int GetSelectedGeneIndex() const;  // of a gene in an organ, or -1
  void FillMenu(const OutlineRow& row, wxMenu& menu);

  OutlineCtrl* m_tree = nullptr;
  wxStaticText* m_summary = nullptr;
};
