/*
 * Builds the editor of an emitter gene: its attachment, its analogue or digital mode, and the
 * chemical with its rate, gain, threshold and two flags. BuildControls lays out the boxes from top
 * to bottom and ties the rows to the gene's keys, with the attachment part coming from
 * AttachmentDialog. A slider that moves also reports its value as a fraction through the main
 * window's status text. GetBatchFields names what a batch offers as a unit.
 */
#include <algorithm>

#include "model/core/ModelSettings.h"
#include "ui/dialogs/biochemistry/AttachmentDialog.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/panels/PanelHost.h"

namespace {

constexpr int kOrgan = 13000, kChemical = 13003, kGain = 13004, kRate = 13005, kThreshold = 13006,
              kGainText = 13007, kRateText = 13008, kThresholdText = 13009, kType = 13011,
              kClearSource = 13012, kInvert = 13013;

class EmitterDialog final : public AttachmentDialog {
 public:
  using AttachmentDialog::AttachmentDialog;

 private:
  void BuildControls(const Gene& gene) override {
    // Game 1 gives 2 organs and game 2 gives 3; the cap keeps game 3 at 3 as well. The last index
    // follows from the count, so it is 1, 2 and 2.
    const int organs = std::min(GetGame() + 1, 3);
    AddAttachmentBox({.title = L"Emitter Attachment",
                      .firstId = kOrgan,
                      .organs = organs,
                      .lastOrgan = organs - 1,
                      .warning = L"Warning: %s has %d neurons. An emitter's locus reaches only neurons 0-%d.",
                      .noOrgan = L"Body (no Organ gene)",
                      .noReaction = L""});
    BuildTypeBox(gene);
    wxStaticBoxSizer* box = AddBox(wxS("Chemical Information"));
    AddRow(box, "chemical", {.id = kChemical, .labelWidth = 90, .neutral = 0});
    // Only the rate sets limitsValue. It is a divisor in ShowMovedValue, where 0 would have no
    // meaning, so its neutral value is 1. The gain's neutral 255 is a factor of 1.000.
    const auto addSlider = [&](std::string_view key, int id, int textId, int neutral) {
      AddRow(box, key,
             {.look = FieldLook::Slider,
              .id = id,
              .textId = textId,
              .labelWidth = 90,
              .width = 250,
              .textWidth = 70,
              .limitsValue = id == kRate,
              .neutral = neutral});
    };
    addSlider("rate", kRate, kRateText, 1);
    addSlider("gain", kGain, kGainText, 255);
    addSlider("threshold", kThreshold, kThresholdText, 0);
    AddRow(box, "clear_source", {.id = kClearSource, .neutral = 0});
    const wxString inverted = ModelSettings::Get().bytesInsteadOfFloats
                                  ? wxS("Invert input signal (s = 255 - s)")
                                  : wxS("Invert input signal (s = 1 - s)");
    AddRow(box, "invert_signal", {.id = kInvert, .label = inverted, .neutral = 0});
    // Slider events travel up from the controls to the dialog, so one handler serves the three
    // sliders. Skip() lets other handlers of the same event run too.
    Bind(wxEVT_SLIDER, [this](wxCommandEvent& event) {
      event.Skip();
      ShowMovedValue(event.GetId(), event.GetInt());
    });
  }

  // At position 4 the rate reads "1/4 = 0.250", and at position 51 the gain reads 51 / 255 =
  // 0.200. An id that is neither rate nor gain counts as the threshold, so a further slider needs
  // its own branch.
  void ShowMovedValue(int slider, int position) const {
    const wxString text = slider == kRate
                              ? wxString::Format(wxS("Rate: 1/%d = %.3f"), position, 1.0 / position)
                          : slider == kGain ? wxString::Format(wxS("Gain: %.3f"), position / 255.0)
                                            : wxString::Format(wxS("Threshold: %.3f"), position / 255.0);
    GetContext().mainWindow->ShowStatus(text);
  }

  void BuildTypeBox(const Gene& gene) {
    const auto getLabel = [this](std::string_view key) {
      wxString label = GetLabel(key);
      label.RemoveLast();  // the colon
      return label;
    };
    // The items function holds getLabel by value, because a reference to this local would dangle
    // once the method has returned.
    const EditorField& type = AddRow(AddBox(wxS("Emitter Type")), "digital_mode",
                                     {.look = FieldLook::Radio,
                                      .id = kType,
                                      .label = wxString(),
                                      .items =
                                          [getLabel] {
                                            wxArrayString labels;
                                            // The order carries meaning: analogue is position 0
                                            // and digital position 1, in line with digital_mode as
                                            // a flag and with the neutral value 0.
                                            for (const char* key : {"analogue_mode", "digital_mode"})
                                              labels.push_back(getLabel(key));
                                            return labels;
                                          },
                                      .group = "emitter_type",
                                      .neutral = 0});
    GeneValueTooltips::SetForField({type.GetControl()}, &gene, "analogue_mode");
  }

  BatchFields GetBatchFields() const override {
    // "emitter_type" has to match the group given to the radio field in BuildTypeBox.
    return {{GetLocationChoice(), {"emitter_type", wxS("Emitter Type (Analogue/Digital)")}}, {}};
  }
};

}  // namespace

BaseGeneDialog* MakeEmitterDialog(const GeneDialogType& type, DialogContext context) {
  return new EmitterDialog(type, std::move(context));
}
