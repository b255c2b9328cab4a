/*
 * Builds the editor of a receptor gene on top of AttachmentDialog, which supplies the attachment
 * box and the location choice for batches. BuildControls adds the chemical, three sliders and two
 * flags, all bound by key. Nothing is computed here, so loading and saving stay with the base
 * classes.
 */
#include "ui/dialogs/biochemistry/AttachmentDialog.h"

namespace {

constexpr int kOrgan = 14000, kChemical = 14003, kReduces = 14010, kDigital = 14011, kThreshold = 14004,
              kThresholdText = 14005, kNominal = 14006, kNominalText = 14007, kGain = 14008,
              kGainText = 14009;

class ReceptorDialog final : public AttachmentDialog {
 public:
  using AttachmentDialog::AttachmentDialog;

 private:
  void BuildControls(const Gene&) override {
    // The organ count grows with the game, from 2 in game 1 to 4 in game 3, while lastOrgan stays
    // 3 in all of them. The emitter's dialog instead caps the count at 3 and derives the last
    // index from it.
    AddAttachmentBox({.title = L"Receptor Attachment",
                      .firstId = kOrgan,
                      .organs = GetGame() + 1,
                      .lastOrgan = 3,
                      .warning = L"Warning: %s has %d neurons. A receptor's locus reaches only neurons 0-%d.",
                      .noOrgan = L"No organ found above this receptor",
                      .noReaction = L"No reaction found above this receptor"});
    wxStaticBoxSizer* box = AddBox(wxS("Chemical Information"));
    AddRow(box, "chemical", {.id = kChemical, .labelWidth = 90, .neutral = 0});
    // The three sliders differ only in key, ids and neutral value. The gain is neutral at 255 and
    // the other two at 0.
    const auto addSlider = [&](std::string_view key, int id, int textId, int neutral) {
      AddRow(
          box, key,
          {.id = id, .textId = textId, .labelWidth = 90, .width = 250, .textWidth = 70, .neutral = neutral});
    };
    addSlider("threshold", kThreshold, kThresholdText, 0);
    addSlider("nominal", kNominal, kNominalText, 0);
    addSlider("gain", kGain, kGainText, 255);
    AddRow(box, "output_reduces", {.id = kReduces, .neutral = 0});
    AddRow(box, "digital_mode", {.id = kDigital, .neutral = 0});
  }
  // Only the location is offered as a unit; no field is excluded.
  BatchFields GetBatchFields() const override { return {{GetLocationChoice()}, {}}; }
};

}  // namespace

BaseGeneDialog* MakeReceptorDialog(const GeneDialogType& type, DialogContext context) {
  return new ReceptorDialog(type, std::move(context));
}
