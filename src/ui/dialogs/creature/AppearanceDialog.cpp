#include "ui/dialogs/creature/AppearanceDialog.h"

#include <wx/sizer.h>
#include <wx/statbox.h>

#include "model/genes/AppearanceGene.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ThemeColours.h"

namespace {

constexpr int kRegion = 2001, kVariety = 2002, kSpecies = 2003;
constexpr int kLastGameVariety = 25;

}  // namespace

void AppearanceDialog::AddRow(wxSizer* row, wxWindow* parent, const char* key, int id, int labelWidth,
                              int controlWidth) {
  const int border = FromDIP(5);
  const long style = key == std::string_view("region") ? 0 : wxALIGN_RIGHT;
  wxWindow* control = AddField(parent, key, id);
  WidenTo(*control, controlWidth);
  row->Add(AddLabel(parent, key, labelWidth, style), 0, wxALIGN_CENTRE_VERTICAL | wxALL, border);
  row->Add(control, 0, wxALL, border);
}

void AppearanceDialog::BuildControls(const Gene&) {
  wxStaticBoxSizer* box = AddBox(wxS("Appearance Setting"));
  wxWindow* parent = box->GetStaticBox();
  auto* first = new wxBoxSizer(wxHORIZONTAL);
  AddRow(first, parent, "region", kRegion, 67, 120);
  first->AddStretchSpacer();
  AddRow(first, parent, "variety", kVariety, 67, 100);
  box->Add(first, 0, wxEXPAND);
  if (HasField("genus")) {
    auto* second = new wxBoxSizer(wxHORIZONTAL);
    second->AddStretchSpacer();
    AddRow(second, parent, "genus", kSpecies, 180, 100);
    box->Add(second, 0, wxEXPAND);
  }

  m_extendedPartsNote = new wxStaticText(
      parent, wxID_ANY, wxS("Extended part IDs are only functional in the Community Edition"));
  m_extendedPartsNote->SetForegroundColour(AdjustTextColourForTheme(wxColour(200, 100, 0)));
  m_extendedPartsNote->SetFont(m_extendedPartsNote->GetFont().Smaller());
  m_extendedPartsNote->Hide();
  box->Add(m_extendedPartsNote, 0, wxALIGN_CENTRE_HORIZONTAL | wxALL, FromDIP(5));

  wxWindow* variety = FindWindow(kVariety);
  BindChoice(variety, [this, variety](wxCommandEvent&) { ShowNote(GetChoiceSelection(variety)); });
}

void AppearanceDialog::LoadFromGene(const Gene& gene) {
  ShowNote(static_cast<const AppearanceGene&>(gene).variety);
}

void AppearanceDialog::ShowNote(int variety) {
  if (m_extendedPartsNote->Show(variety > kLastGameVariety)) FitToContents();
}
