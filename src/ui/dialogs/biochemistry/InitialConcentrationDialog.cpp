#include "ui/dialogs/biochemistry/InitialConcentrationDialog.h"

#include <wx/sizer.h>
#include <wx/statbox.h>

namespace {

constexpr int kChemical = 11000, kAmount = 11001, kAmountText = 11002;
constexpr int kLabelWidth = 100;

}  // namespace

void InitialConcentrationDialog::BuildControls(const Gene&) {
  wxStaticBoxSizer* box = AddBox(wxS("Chemical Information"));
  wxWindow* parent = box->GetStaticBox();
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  wxWindow* chemical = AddField(parent, "chemical", kChemical);
  WidenTo(*chemical, 300);
  row->Add(AddLabel(parent, "chemical", kLabelWidth), 0, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(2));
  row->Add(chemical, 1, wxEXPAND | wxALL, FromDIP(2));
  box->Add(row, 0, wxEXPAND | wxALL, FromDIP(5));

  const SliderLayout layout{.sliderId = kAmount,
                            .textBoxId = kAmountText,
                            .format = SliderControlUtils::FormatType::ByteFraction,
                            .label = GetLabel("amount"),
                            .labelWidth = kLabelWidth,
                            .sliderWidth = 300,
                            .textBoxWidth = 70};
  SliderControlUtils::SliderWithTextBox amount;
  box->Add(AddSlider(parent, "amount", layout, amount), 0, wxEXPAND | wxALL, FromDIP(5));
}
