/*
 * Declares a pigment editor on top of BaseGeneDialog that loads, checks and saves through its own
 * overrides and keeps the controls of the bleed extension as members.
 */
#pragma once
#include <wx/checkbox.h>

#include "ui/dialogs/framework/BaseGeneDialog.h"

class PigmentDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene& gene) override;
  void LoadFromGene(const Gene& gene) override;
  void SaveToGene(Gene& gene) const override;
  bool ValidateInput() override;

  void BuildBleedBox();
  void EnableBleedRows();

  // Creatures 1 only
  wxCheckBox* m_bleedCheck = nullptr;
  SliderControlUtils::SliderWithTextBox m_rotation;
  SliderControlUtils::SliderWithTextBox m_swap;
};
