/*
 * Builds the editor for an appearance gene: region and variety side by side, and a genus row if
 * the gene has that field. A note about extended part IDs starts hidden, and DescribeValues shows
 * it while the variety is above 25.
 */
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/widgets/ThemeColours.h"

namespace {

constexpr int kRegion = 2001, kVariety = 2002, kSpecies = 2003;
constexpr int kLastGameVariety = 25;

class AppearanceDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("Appearance Setting"));
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    AddRow({box->GetStaticBox(), row}, "region", {.id = kRegion, .width = 120});
    m_variety = &AddRow({box->GetStaticBox(), row}, "variety", {.id = kVariety, .width = 100});
    box->Add(row, 0, wxEXPAND);
    if (HasField("genus")) AddRow(box, "genus", {.id = kSpecies, .width = 100});

    m_note = new wxStaticText(box->GetStaticBox(), wxID_ANY,
                              wxS("Extended part IDs are only functional in the Community Edition"));
    m_note->SetForegroundColour(AdjustTextColourForTheme(wxColour(200, 100, 0)));
    m_note->SetFont(m_note->GetFont().Smaller());
    m_note->Hide();
    box->Add(m_note, 0, wxALIGN_CENTRE_HORIZONTAL | wxALL, FromDIP(5));
  }

  void DescribeValues() override {
    // Show returns true only when the visibility changes, so the dialog is refitted just when the
    // note comes or goes: moving from 25 to 26 resizes it, from 26 to 27 does not.
    if (m_note->Show(m_variety->GetValue() > kLastGameVariety)) FitToContents();
  }

  EditorField* m_variety = nullptr;
  wxStaticText* m_note = nullptr;
};

}  // namespace

BaseGeneDialog* MakeAppearanceDialog(const GeneDialogType& type, DialogContext context) {
  return new AppearanceDialog(type, std::move(context));
}
