/*
 * Builds a single box of five byte sliders for the genes of the brain organ, while loading and
 * saving stay with the base class.
 */
#include <wx/statline.h>

#include "ui/dialogs/framework/BaseGeneDialog.h"

namespace {

class BrainOrganDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("Brain Organ Information"));
    int row = 0;
    for (const char* field :
         {"clock_rate", "lt_rate_change", "life_force", "biotick_start_value", "atp_damage_coefficient"}) {
      // The test runs before the field is added, so the line falls between the third slider and
      // the fourth.
      if (row == 3)
        box->Add(new wxStaticLine(box->GetStaticBox()), 0, wxEXPAND | wxLEFT | wxRIGHT | wxTOP, FromDIP(10));
      // Ids follow the row: the first field gets 1000 and 2001, the fifth 1004 and 2005, so
      // reordering the list moves them to other fields.
      AddRow(box, field,
             {.look = FieldLook::Slider,
              .id = 1000 + row,
              .textId = 2001 + row,
              .labelWidth = 140,
              .width = 250,
              .format = SliderControlUtils::FormatType::ByteFraction});
      ++row;
    }
  }
};

}  // namespace

BaseGeneDialog* MakeBrainOrganDialog(const GeneDialogType& type, DialogContext context) {
  return new BrainOrganDialog(type, std::move(context));
}
