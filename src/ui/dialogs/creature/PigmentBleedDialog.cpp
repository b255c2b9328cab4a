/*
 * Shows a gene's rotation and swap as two slider rows in one grid, and leaves loading, saving and
 * checking to the base class.
 */
#include "ui/dialogs/framework/BaseGeneDialog.h"

namespace {

constexpr int kRotation = 2001, kSwap = 2002, kRotationText = 2003, kSwapText = 2004;

class PigmentBleedDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    // The grid lies inside the titled box, and its controls get the box's window as their parent.
    const Place grid = AddGrid(AddBox(wxS("Color Information")));
    AddRow(grid, "rotation",
           {.look = FieldLook::Slider, .id = kRotation, .textId = kRotationText, .width = 200});
    AddRow(grid, "swap", {.look = FieldLook::Slider, .id = kSwap, .textId = kSwapText, .width = 200});
  }
};

}  // namespace

BaseGeneDialog* MakePigmentBleedDialog(const GeneDialogType& type, DialogContext context) {
  return new PigmentBleedDialog(type, std::move(context));
}
