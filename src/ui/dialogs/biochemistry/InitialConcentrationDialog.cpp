/*
 * Builds the editor of a gene with just a chemical and an amount. Both rows are bound by key in
 * BuildControls, and loading and saving are left to BaseGeneDialog, as nothing here needs
 * converting or describing.
 */
#include "ui/dialogs/framework/BaseGeneDialog.h"

namespace {

constexpr int kChemical = 11000, kAmount = 11001, kAmountText = 11002;

class InitialConcentrationDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("Chemical Information"));
    AddRow(box, "chemical", {.id = kChemical, .labelWidth = 100, .width = 300});
    AddRow(box, "amount",
           {.id = kAmount, .textId = kAmountText, .labelWidth = 100, .width = 300, .textWidth = 70});
  }
};

}  // namespace

BaseGeneDialog* MakeInitialConcentrationDialog(const GeneDialogType& type, DialogContext context) {
  return new InitialConcentrationDialog(type, std::move(context));
}
