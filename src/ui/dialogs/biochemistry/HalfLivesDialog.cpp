/*
 * Edits 256 half-lives of one gene through a single slider, which shows the chemical chosen in the
 * list. The dialog keeps its own bytes: LoadFromGene merges the gene into m_edited, DescribeValues
 * copies the slider into it, and SaveToGene writes back the bytes that differ. Choosing another
 * chemical moves the slider first and then describes it, and that order keeps one chemical's value
 * from ending up in another.
 */
#include <wx/listbox.h>

#include <algorithm>

#include "model/genes/HalfLivesGene.h"
#include "model/genes/UnitByte.h"
#include "model/vocabulary/RateTexts.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/dialogs/framework/SliderScale.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kHalfLife = 3000, kHalfLifeText = 3001;

using HalfLives = std::array<std::uint8_t, 256>;

// The cast isn't checked, so the gene must be a HalfLivesGene. It must also hold 256 values: fewer
// would leave bytes uninitialised, and more would be written past the end of the array.
HalfLives GetHalfLives(const Gene& gene) {
  HalfLives bytes;
  std::ranges::transform(static_cast<const HalfLivesGene&>(gene).half_lives, bytes.begin(), UnitToByte);
  return bytes;
}

// A list of all chemicals, and one slider for the chosen one.
class HalfLivesDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

  void RefreshChoiceLists() override {
    FillList();
    BaseGeneDialog::RefreshChoiceLists();
  }

 private:
  void BuildControls(const Gene& gene) override {
    wxStaticBoxSizer* box = AddBox(wxS("Half Lives"));
    wxWindow* parent = box->GetStaticBox();
    const int border = FromDIP(8);
    m_list = new wxListBox(parent, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(400, 200)));
    m_list->Bind(wxEVT_LISTBOX, [this](wxCommandEvent&) { ShowChemical(); });
    GeneValueTooltips::SetForField({m_list}, &gene, "half_lives");
    box->Add(m_list, 1, wxEXPAND | wxALL, border);
    // This runs before the slider exists. It is possible because SetSelection sends no event in
    // wxWidgets, so ShowChemical isn't called yet.
    FillList();

    // With wxSL_INVERSE the highest value is at the left end and the lowest at the right.
    m_halfLife = &AddRow(box, "half_life",
                         {.look = FieldLook::Slider,
                          .id = kHalfLife,
                          .textId = kHalfLifeText,
                          .labelAbove = true,
                          .width = 280,
                          .textWidth = 50,
                          .sliderStyle = wxSL_HORIZONTAL | wxSL_INVERSE});
    const wchar_t* slowest = GetGame() >= 3 ? L"Never" : L"Extremely slow";
    box->Add(CreateSliderScale(parent, *m_halfLife, {slowest, L"Instant"}), 0, wxEXPAND | wxLEFT | wxRIGHT,
             border);
    box->AddSpacer(border);
    m_description = new wxStaticText(parent, wxID_ANY, wxString());
    box->Add(m_description, 0, wxALIGN_CENTRE_HORIZONTAL | wxLEFT | wxRIGHT | wxBOTTOM, border);
  }

  void FillList() {
    // Set() drops the selection, so it is read before and restored after. On the first fill there
    // is none (-1), which becomes the first chemical.
    const int selection = std::max(m_list->GetSelection(), 0);
    m_list->Set(GetContext().mainWindow->GetDialogCache().GetChemicalChoices());
    m_list->SetSelection(selection);
  }

  // m_chemical and the slider must both change before DescribeValues, which stores the slider's
  // value under m_chemical. Without a selection the previous chemical stays current.
  void ShowChemical() {
    const int chemical = m_list->GetSelection();
    if (chemical < 0) return;
    m_chemical = chemical;
    m_halfLife->SetPosition(m_edited[m_chemical]);
    DescribeValues();
  }

  // What was changed here stays, unless the gene got another value for the same chemical.
  void LoadFromGene(const Gene& gene) override {
    // For example, a byte loaded as 10 and edited to 20 stays 20 while the gene still has 10, but
    // becomes 30 once the gene has 30. The first load takes all bytes.
    const HalfLives inGene = GetHalfLives(gene);
    for (std::size_t i = 0; i < inGene.size(); ++i)
      if (!m_isLoaded || inGene[i] != m_loaded[i]) m_edited[i] = inGene[i];
    m_loaded = inGene;
    m_isLoaded = true;
    ShowChemical();
  }

  void SaveToGene(Gene& gene) const override {
    // Only differing bytes are written, so an untouched chemical keeps its exact value in the gene
    // instead of one rounded through a byte.
    const HalfLives inGene = GetHalfLives(gene);
    for (std::size_t i = 0; i < inGene.size(); ++i)
      if (m_edited[i] != inGene[i]) static_cast<HalfLivesGene&>(gene).half_lives[i] = ByteToUnit(m_edited[i]);
  }

  void DescribeValues() override {
    // Not only a description: this is where the slider's value enters m_edited, from which
    // SaveToGene reads.
    m_edited[m_chemical] = static_cast<std::uint8_t>(m_halfLife->GetValue());
    m_description->SetLabelText(ToWx(DescribeHalfLife(m_edited[m_chemical], GetGame())));
    Layout();
  }

  wxListBox* m_list = nullptr;
  EditorField* m_halfLife = nullptr;
  wxStaticText* m_description = nullptr;
  HalfLives m_loaded{}, m_edited{};
  bool m_isLoaded = false;
  int m_chemical = 0;  // whose value the slider shows
};

}  // namespace

BaseGeneDialog* MakeHalfLivesDialog(const GeneDialogType& type, DialogContext context) {
  return new HalfLivesDialog(type, std::move(context));
}
