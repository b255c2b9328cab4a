#include "ui/dialogs/creature/PigmentDialog.h"

#include <wx/sizer.h>
#include <wx/statbox.h>

#include <algorithm>

#include "model/genes/PigmentGene.h"

using SliderControlUtils::SliderWithTextBox;

namespace {

constexpr int kColour = 1000, kIntensity = 1001, kIntensityText = 1002, kBleed = 1003, kRotation = 1004,
              kRotationText = 1005, kSwap = 1006, kSwapText = 1007;

wxFlexGridSizer* AddGrid(wxStaticBoxSizer* box) {
  wxWindow* parent = box->GetStaticBox();
  auto* grid = new wxFlexGridSizer(2, parent->FromDIP(wxSize(10, 5)));
  grid->AddGrowableCol(1);
  box->Add(grid, 0, wxEXPAND | wxALL, parent->FromDIP(10));
  return grid;
}

constexpr int kLabelFlags = wxALIGN_RIGHT | wxALIGN_CENTRE_VERTICAL;

// Stands below the slider of the row.
wxSizer* CreateScale(wxWindow* parent, const SliderWithTextBox& row) {
  auto* scale = new wxBoxSizer(wxHORIZONTAL);
  scale->Add(new wxStaticText(parent, wxID_ANY, wxS("Muted")));
  scale->AddStretchSpacer();
  scale->Add(new wxStaticText(parent, wxID_ANY, wxS("Normal")));
  scale->AddStretchSpacer();
  scale->Add(new wxStaticText(parent, wxID_ANY, wxS("Bright")));
  scale->AddSpacer(row.textBox->GetSize().x + parent->FromDIP(4));
  return scale;
}

// Typed numbers are limited to a byte; what is no number leaves the old one.
void StoreByte(const SliderWithTextBox& row, std::uint8_t& byte) {
  const int number = row.parser(row.textBox->GetValue());
  if (number != SliderControlUtils::kInvalidText)
    byte = static_cast<std::uint8_t>(std::clamp(number, 0, 255));
}

}  // namespace

void PigmentDialog::BuildControls(const Gene&) {
  wxStaticBoxSizer* box = AddBox(wxS("Pigment Information"));
  wxWindow* parent = box->GetStaticBox();
  wxFlexGridSizer* grid = AddGrid(box);
  grid->Add(AddLabel(parent, "color"), 0, kLabelFlags);
  grid->Add(AddField(parent, "color", kColour), 0, wxEXPAND);

  SliderWithTextBox intensity;
  grid->Add(AddLabel(parent, "amount"), 0, kLabelFlags);
  grid->Add(AddSlider(parent, "amount", {.sliderId = kIntensity, .textBoxId = kIntensityText}, intensity), 0,
            wxEXPAND);
  grid->AddSpacer(0);
  grid->Add(CreateScale(parent, intensity), 0, wxEXPAND);
  if (GetGame() == 1) BuildBleedBox();
}

void PigmentDialog::BuildBleedBox() {
  wxStaticBoxSizer* box = AddBox(wxS("Gene Extension (Color Bleed)"));
  wxWindow* parent = box->GetStaticBox();
  m_bleedCheck = new wxCheckBox(parent, kBleed, wxS("Enable color bleed extension"));
  AddControls("gext", {m_bleedCheck});
  m_bleedCheck->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { EnableBleedRows(); });
  box->Add(m_bleedCheck, 0, wxALL, FromDIP(5));

  wxFlexGridSizer* grid = AddGrid(box);
  const auto addRow = [&](const wxString& label, const char* key, int id, int textId,
                          SliderWithTextBox& row) {
    grid->Add(new wxStaticText(parent, wxID_ANY, label), 0, kLabelFlags);
    grid->Add(CreateSlider(parent, {.sliderId = id, .textBoxId = textId}, row), 0, wxEXPAND);
    AddControls(key, {row.slider, row.textBox});
  };
  addRow(wxS("Rotation:"), "gext_rotation", kRotation, kRotationText, m_rotation);
  addRow(wxS("Swap:"), "gext_swap", kSwap, kSwapText, m_swap);
}

void PigmentDialog::EnableBleedRows() {
  if (!m_bleedCheck || HasFieldSelection()) return;
  for (const SliderWithTextBox* row : {&m_rotation, &m_swap}) {
    row->slider->Enable(m_bleedCheck->GetValue());
    row->textBox->Enable(m_bleedCheck->GetValue());
  }
}

void PigmentDialog::LoadFromGene(const Gene& gene) {
  if (!m_bleedCheck) return;
  const auto& pigment = static_cast<const PigmentGene&>(gene);
  m_bleedCheck->SetValue(pigment.gext);
  m_rotation.slider->SetValue(pigment.gext_rotation);
  m_swap.slider->SetValue(pigment.gext_swap);
  UpdateSliderText(m_rotation);
  UpdateSliderText(m_swap);
  EnableBleedRows();
}

void PigmentDialog::SaveToGene(Gene& gene) const {
  if (!m_bleedCheck) return;
  auto& pigment = static_cast<PigmentGene&>(gene);
  if (IsFieldSelected("gext")) pigment.gext = m_bleedCheck->GetValue();
  if (IsFieldSelected("gext_rotation")) StoreByte(m_rotation, pigment.gext_rotation);
  if (IsFieldSelected("gext_swap")) StoreByte(m_swap, pigment.gext_swap);
}

bool PigmentDialog::ValidateInput() {
  if (!m_bleedCheck || !m_bleedCheck->GetValue()) return true;
  return CheckNumber(wxS("Rotation"), m_rotation) && CheckNumber(wxS("Swap"), m_swap);
}
