/*
 * Declares a final gene dialog that inherits its constructors and overrides only BuildControls.
 */
#pragma once
#include "ui/dialogs/framework/BaseGeneDialog.h"

class InitialConcentrationDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene& gene) override;
};
