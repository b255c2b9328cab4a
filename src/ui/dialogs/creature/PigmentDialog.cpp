/*
 * Edits a pigment's colour and amount, and for game 1 adds a box for the colour bleed extension,
 * whose two sliders are enabled while gext isn't zero.
 */
#include "model/genes/PigmentGene.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/SliderScale.h"

namespace {

constexpr int kColour = 1000, kIntensity = 1001, kIntensityText = 1002, kBleed = 1003, kRotation = 1004,
              kRotationText = 1005, kSwap = 1006, kSwapText = 1007;

class PigmentDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    const Place grid = AddGrid(AddBox(wxS("Pigment Information")));
    AddRow(grid, "color", {.id = kColour});
    const EditorField& intensity =
        AddRow(grid, "amount", {.id = kIntensity, .textId = kIntensityText, .width = 200});
    // The grid has two columns, so the empty spacer takes the label's cell and the scale comes to
    // stand under the slider. Without it the scale would land among the labels.
    grid.sizer->AddSpacer(0);
    grid.sizer->Add(CreateSliderScale(grid.parent, intensity, {L"Muted", L"Normal", L"Bright"}), 0, wxEXPAND);
    if (GetGame() == 1) BuildBleedBox();
  }

  // Through the registry, a changed rotation would switch the extension on.
  void BuildBleedBox() {
    wxStaticBoxSizer* box = AddBox(wxS("Gene Extension (Color Bleed)"));
    const EditorField& bleed =
        AddRow(box, "gext", {.id = kBleed, .label = wxS("Enable color bleed extension")});
    // Holds a reference to the field, so the field must keep its address while the rows below are
    // added and for as long as they ask.
    const auto isOn = [&bleed] { return bleed.GetValue() != 0; };
    const Place grid = AddGrid(box);
    // Having its own value accessor, this row can do without a registry descriptor: MakeField
    // looks for one but accepts none.
    AddRow(grid, "gext_rotation",
           {.id = kRotation,
            .textId = kRotationText,
            .label = wxS("Rotation:"),
            .width = 200,
            .value = ByteOf(&PigmentGene::gext_rotation),
            .enabledIf = isOn});
    AddRow(grid, "gext_swap",
           {.id = kSwap,
            .textId = kSwapText,
            .label = wxS("Swap:"),
            .width = 200,
            .value = ByteOf(&PigmentGene::gext_swap),
            .enabledIf = isOn});
  }
};

}  // namespace

BaseGeneDialog* MakePigmentDialog(const GeneDialogType& type, DialogContext context) {
  return new PigmentDialog(type, std::move(context));
}
