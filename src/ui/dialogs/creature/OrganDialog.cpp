/*
 * Builds the editor for an organ gene: five slider rows in one box, with loading and saving left
 * to the base class.
 */
#include <wx/statline.h>

#include "ui/dialogs/framework/BaseGeneDialog.h"

namespace {

constexpr int kFirstSlider = 12000, kFirstText = 12005;
constexpr int kNeutral = 128;

class OrganDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("Header Information"));
    // The running number gives each row its two ids, so clock_rate gets 12000 and 12005 and
    // zero_energy_damage 12004 and 12009. A sixth key would make a slider clash with the first
    // text.
    int number = 0;
    for (const char* key : {"clock_rate", "repair_rate", "life_force", "init_clock", "zero_energy_damage"}) {
      if (number == 3) box->Add(new wxStaticLine(box->GetStaticBox()), 0, wxEXPAND | wxALL, FromDIP(5));
      AddRow(box, key,
             {.id = kFirstSlider + number,
              .textId = kFirstText + number,
              .labelWidth = 140,
              .width = 169,
              .neutral = kNeutral});
      ++number;
    }
  }
};

}  // namespace

BaseGeneDialog* MakeOrganDialog(const GeneDialogType& type, DialogContext context) {
  return new OrganDialog(type, std::move(context));
}
