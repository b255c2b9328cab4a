/*
 * Collects mutation parameters in a modal dialog and keeps an estimate of their effect up to date.
 * Controls write straight into one parameter object as they change, then refresh the estimate from
 * the site map of the open or the saved genome. Which controls exist depends on the game, so the
 * shared update methods allow for missing ones. The constructor builds the groups in their order
 * on a scrolled page, then brings the gene scope, labels and window size into line with the
 * parameters. The caller gets a copy of the parameters when the dialog ends with OK.
 */
#include "ui/dialogs/tools/MutateGenomeDialog.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/dialog.h>
#include <wx/gdicmn.h>
#include <wx/radiobut.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/statline.h>
#include <wx/stattext.h>

#include <algorithm>

#include "analysis/mutation/MutationEstimate.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ScrolledPage.h"
#include "ui/widgets/SliderControlUtils.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WarningText.h"

namespace {

using SliderControlUtils::FormatType;
using SliderControlUtils::SliderWithTextBox;

// In device-independent pixels, like kBorder; FromDIP converts both where they are used.
constexpr int kWrapWidth = 450;
constexpr int kBorder = 10;

// Ties a check box to the parameter that it sets, so one loop can make and bind the boxes.
struct EngineSetting {
  const wchar_t* label;
  bool MutationParameters::*value;
};
// The first entry must stay the Vanilla Engine: CreateEngineControls treats box 0 as the one that
// disables the others.
constexpr EngineSetting kEngineSettings[] = {
    {L"Vanilla Engine", &MutationParameters::vanillaEngine},
    {L"PreventVariantMutations: keep each gene's variant", &MutationParameters::preventVariantMutations},
    {L"PreventGorf: keep lobe names and tissues, and the lobes tracts join",
     &MutationParameters::preventGorf},
    {L"PreventCrossSpeciesAppearanceMutations: keep appearance species",
     &MutationParameters::preventCrossSpeciesAppearanceMutations},
    {L"UseOffsetChemicalMutations: move chemicals by offsets, not small masks",
     &MutationParameters::useOffsetChemicalMutations},
};

class MutateGenomeDialog : public wxDialog {
 public:
  MutateGenomeDialog(wxWindow* parent, const MutationChoices& choices);

  const MutationParameters& GetParameters() const { return m_parameters; }
  bool Validate() override;

 private:
  wxStaticBoxSizer* AddGroup(const wchar_t* title);
  static wxStaticText* AddNote(wxStaticBoxSizer& group, const wxString& text, bool isSmall = true);
  void AddSlider(wxStaticBoxSizer& group, const wchar_t* label, SliderWithTextBox& row,
                 float MutationParameters::*value);
  void CreateParameterControls();
  void CreateEngineControls();
  void CreateGeneControls();
  void CreateStartControls();

  void OnStartFromSavedChanged();
  void UpdateGeneScope();
  void UpdateSeverityLabel();
  void UpdateEstimate();
  void FitToContent();

  // Not a copy: the caller's choices, and the site map that they refer to, must outlive the
  // dialog.
  const MutationChoices& m_choices;
  // Must be declared before m_maximum, which is initialized from it.
  const int m_game;
  const int m_maximum;  // of the sliders
  MutationParameters m_parameters;

  ScrolledPage* m_page = nullptr;  // for low screens
  // The slider callbacks hold references to these rows, so they have to be members rather than
  // locals.
  SliderWithTextBox m_chance, m_degree;
  // Stays null for game 1, which has no degree to name.
  wxStaticText* m_severity = nullptr;
  // Filled for game 3 alone.
  wxCheckBox* m_engineBoxes[std::size(kEngineSettings)] = {};
  wxRadioButton* m_allGenes = nullptr;
  wxRadioButton* m_selectedGenes = nullptr;
  wxCheckBox* m_startFromSaved = nullptr;
  WarningText* m_warning = nullptr;
  wxStaticText* m_estimate = nullptr;
};

MutateGenomeDialog::MutateGenomeDialog(wxWindow* parent, const MutationChoices& choices)
    : wxDialog(parent, wxID_ANY, wxS("Mutate Genome"), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_choices(choices),
      m_game(choices.sites.gameVersionNumber),
      m_maximum(m_game == 2 ? 255 : 1000) {
  // Parameters are fractions of the slider's range. For game 2 that range is 0-255, so both
  // sliders start at 127.
  if (m_game == 2) m_parameters.chance = m_parameters.degree = 127 / 255.0f;
  m_parameters.selectedGenes = choices.selectedGenes;

  m_page = new ScrolledPage(this, wxSize(500, 300), 10);
  m_page->SetSizer(new wxBoxSizer(wxVERTICAL));
  CreateParameterControls();
  if (m_game == 3) CreateEngineControls();
  CreateGeneControls();
  CreateStartControls();
  // Made after the other groups; UpdateEstimate does nothing while this label is still null.
  m_estimate = AddNote(*AddGroup(L"Estimated Impact"), wxString(), false);

  auto* main = new wxBoxSizer(wxVERTICAL);
  main->Add(m_page, 1, wxEXPAND);
  main->Add(new wxStaticLine(this), 0, wxEXPAND | wxLEFT | wxRIGHT, FromDIP(kBorder));
  auto* buttons = new wxBoxSizer(wxHORIZONTAL);
  auto* mutate = new wxButton(this, wxID_OK, wxS("Mutate Genome"));
  buttons->Add(mutate, 0, wxRIGHT, FromDIP(5));
  buttons->Add(new wxButton(this, wxID_CANCEL, wxS("Cancel")));
  main->Add(buttons, 0, wxALIGN_RIGHT | wxALL, FromDIP(kBorder));
  SetSizer(main);
  mutate->SetDefault();

  // Has to come before the next test, as it disables the button for selected genes when there are
  // none.
  UpdateGeneScope();
  if (choices.preferSelected && m_selectedGenes->IsEnabled()) {
    m_selectedGenes->SetValue(true);
    // Setting a radio button from code sends no event, so the parameter is changed by hand.
    m_parameters.allGenes = false;
  }
  UpdateSeverityLabel();
  UpdateEstimate();
  CentreDialog(*this);  // small letters are only measured right once the window is there
  FitToContent();
  // Fitting may have changed the size, so the window is centred once more.
  CentreDialog(*this);
  mutate->SetFocus();
}

// The box becomes a child of the scrolled page, so m_page and its sizer must exist before the
// first group is added.
wxStaticBoxSizer* MutateGenomeDialog::AddGroup(const wchar_t* title) {
  auto* group = new wxStaticBoxSizer(wxVERTICAL, m_page, title);
  m_page->GetSizer()->Add(group, 0, wxEXPAND | wxALL, FromDIP(kBorder));
  return group;
}

// The font is set before wrapping because Wrap measures the text with the current font. Small
// notes are scaled by 1/1.2, so 12 points become 10. The result is returned for notes whose text
// changes later.
wxStaticText* MutateGenomeDialog::AddNote(wxStaticBoxSizer& group, const wxString& text, bool isSmall) {
  wxWindow* box = group.GetStaticBox();
  auto* note = new wxStaticText(box, wxID_ANY, text);
  if (isSmall) note->SetFont(note->GetFont().Scaled(1 / 1.2f));
  note->Wrap(box->FromDIP(kWrapWidth));
  group.Add(note, 0, wxALL, box->FromDIP(5));
  return note;
}

// Connects one slider row to one float parameter. The callback turns a position into a fraction,
// so 250 of 1000 is stored as 0.25, and then refreshes what depends on it. `row` is captured by
// reference and must live as long as the dialog.
void MutateGenomeDialog::AddSlider(wxStaticBoxSizer& group, const wchar_t* label, SliderWithTextBox& row,
                                   float MutationParameters::*value) {
  row.onChange = [this, &row, value] {
    m_parameters.*value = static_cast<float>(row.slider->GetValue()) / static_cast<float>(m_maximum);
    UpdateSeverityLabel();
    UpdateEstimate();
  };
  // Adding 0.5 rounds to the nearest position. Without it, a product that comes out just below 127
  // would be cut to 126.
  const auto position = static_cast<int>(static_cast<float>(m_maximum) * m_parameters.*value + 0.5f);
  group.Add(
      SliderControlUtils::CreateSliderWithTextBox(
          group.GetStaticBox(), label, wxID_ANY, wxID_ANY, 0, m_maximum, position, row,
          m_game == 2 ? FormatType::Integer : FormatType::PercentOfMax, wxSize(300, -1), wxSize(60, -1), 120),
      0, wxEXPAND);
}

void MutateGenomeDialog::CreateParameterControls() {
  wxStaticBoxSizer& group = *AddGroup(L"Mutation Parameters");
  if (m_game == 1) {
    AddNote(
        group,
        wxS("Creatures 1 has no chance or degree of mutation. When it breeds, a mutable gene's switch-on "
            "time and each codon after its flags mutate at a chance of 21 in 32768, flipping one bit, most "
            "often the lowest."),
        false);
    // Leaves m_severity null and both slider rows without controls; UpdateSeverityLabel and
    // Validate check for that.
    return;
  }
  AddSlider(group, L"Chance:", m_chance, &MutationParameters::chance);
  AddNote(group,
          m_game == 2
              ? wxS("The parents' chance-of-mutation locus. Higher values mean more mutations. A new "
                    "creature's locus starts at 127, and NEW: GENE uses 0.")
              : wxS("The parents' chance of mutation. Higher values mean more mutations. Vanilla Engine "
                    "rounds chance and degree to the original engine's 0-255 parameters."));
  group.Add(new wxStaticLine(group.GetStaticBox()), 0, wxEXPAND | wxALL, FromDIP(5));
  AddSlider(group, L"Degree:", m_degree, &MutationParameters::degree);
  m_severity = new wxStaticText(group.GetStaticBox(), wxID_ANY, wxS("Medium"));
  m_severity->SetFont(m_severity->GetFont().Bold());
  group.Add(m_severity, 0, wxALIGN_CENTRE_HORIZONTAL | wxALL, FromDIP(5));
  AddNote(group, (m_game == 2 ? wxString(wxS("The parents' degree-of-mutation locus. "))
                              : wxString(wxS("The parents' degree of mutation. "))) +
                     wxS("Higher = more dramatic mutations (larger bit changes). Lower = subtler mutations "
                         "(smaller bit changes)."));
}

void MutateGenomeDialog::CreateEngineControls() {
  wxStaticBoxSizer& group = *AddGroup(L"Engine Settings");
  for (std::size_t i = 0; i < std::size(kEngineSettings); ++i) {
    const auto& [label, value] = kEngineSettings[i];
    m_engineBoxes[i] = new wxCheckBox(group.GetStaticBox(), wxID_ANY, label);
    m_engineBoxes[i]->SetValue(m_parameters.*value);
    m_engineBoxes[i]->Bind(wxEVT_CHECKBOX, [this, value](wxCommandEvent& event) {
      m_parameters.*value = event.IsChecked();
      // The other boxes are disabled but keep their ticks and parameters, so switching the Vanilla
      // Engine off brings the earlier choice back.
      for (wxCheckBox* box : m_engineBoxes)
        if (box != m_engineBoxes[0]) box->Enable(!m_parameters.vanillaEngine);
      UpdateEstimate();
    });
    group.Add(m_engineBoxes[i], 0, wxLEFT | wxRIGHT | wxTOP, FromDIP(5));
  }
  m_engineBoxes[0]->SetToolTip(
      wxS("Use the original C3/DS mutation rules. Chance and degree are rounded to byte values (0-255)."));
  AddNote(group,
          wxS("Vanilla Engine uses the original C3/DS mutation rules and ignores the settings below it. "
              "Otherwise, match the settings to Community Edition's user.cfg. Each starts at CE's default."));
}

void MutateGenomeDialog::CreateGeneControls() {
  wxStaticBoxSizer& group = *AddGroup(L"Genes to Mutate");
  wxWindow* box = group.GetStaticBox();
  const std::size_t count = m_choices.selectedGenes.size();
  // wxRB_GROUP starts a new group, which the next button joins by not having that style.
  m_allGenes = new wxRadioButton(box, wxID_ANY, wxS("All genes in genome"), wxDefaultPosition, wxDefaultSize,
                                 wxRB_GROUP);
  m_selectedGenes = new wxRadioButton(box, wxID_ANY,
                                      count == 0 ? wxString(wxS("Selected genes (none selected)"))
                                                 : wxString::Format(wxS("Selected genes (%zu %s)"), count,
                                                                    count == 1 ? wxS("gene") : wxS("genes")));
  m_allGenes->SetValue(true);
  for (wxRadioButton* button : {m_allGenes, m_selectedGenes}) {
    button->Bind(wxEVT_RADIOBUTTON, [this](wxCommandEvent&) {
      // Both buttons share this handler. It reads the state of one of them, so it doesn't matter
      // which was clicked.
      m_parameters.allGenes = m_allGenes->GetValue();
      UpdateEstimate();
    });
    group.Add(button, 0, wxALL, FromDIP(5));
  }
}

void MutateGenomeDialog::CreateStartControls() {
  wxStaticBoxSizer& group = *AddGroup(L"Starting Point");
  m_startFromSaved = new wxCheckBox(group.GetStaticBox(), wxID_ANY, wxS("Start from the saved genome"));
  m_startFromSaved->SetToolTip(
      wxS("Apply mutations to the saved genome. Applying the result discards unsaved edits."));
  // An empty function compares equal to null. The box therefore can't be ticked without a way to
  // get the saved sites, and UpdateEstimate relies on that when it calls the function.
  m_startFromSaved->Enable(m_choices.getSavedSites != nullptr);
  m_startFromSaved->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { OnStartFromSavedChanged(); });
  group.Add(m_startFromSaved, 0, wxLEFT | wxRIGHT | wxTOP, FromDIP(5));
  AddNote(group,
          wxS("Start from the saved file to generate several variants from the same genome. This option "
              "uses the whole saved genome."));
  m_warning = new WarningText(group.GetStaticBox());
  m_warning->SetFont(m_warning->GetFont().Bold());
  group.Add(m_warning, 0, wxALL, FromDIP(5));
}

// The parameter is set first because the gene scope and the estimate both read it. The window is
// fitted last, after the warning and the estimate have taken their new heights.
void MutateGenomeDialog::OnStartFromSavedChanged() {
  m_parameters.startFromSaved = m_startFromSaved->GetValue();
  m_warning->Warn(m_parameters.startFromSaved
                      ? wxString(wxS("WARNING: Applying these mutations will discard unsaved edits."))
                      : wxString(),
                  FromDIP(kWrapWidth));
  UpdateGeneScope();
  UpdateEstimate();
  FitToContent();
}

// The positions of selected genes say nothing about the saved genome.
void MutateGenomeDialog::UpdateGeneScope() {
  const bool canSelect = !m_choices.selectedGenes.empty() && !m_parameters.startFromSaved;
  m_selectedGenes->Enable(canSelect);
  // Falls back to all genes, so a disabled button is never the chosen one. Unticking the saved
  // genome enables the button again but doesn't restore the earlier choice.
  if (!canSelect) m_allGenes->SetValue(true);
  m_parameters.allGenes = m_allGenes->GetValue();
}

void MutateGenomeDialog::UpdateSeverityLabel() {
  if (!m_severity) return;
  constexpr const wchar_t* kNames[] = {L"Very Mild", L"Mild", L"Medium", L"Severe", L"Very Severe"};
  constexpr float kLimits[] = {0.2f, 0.4f, 0.6f, 0.8f};
  // The number of limits reached is the index of the name, so there must be one more name than
  // limits. A degree of 0.5 reaches 0.2 and 0.4, which gives index 2, "Medium"; 0.8 reaches all
  // four and gives "Very Severe".
  const auto passed =
      std::ranges::count_if(kLimits, [this](float limit) { return m_parameters.degree >= limit; });
  m_severity->SetLabel(kNames[passed]);
  // The new name has another width, so the sizer has to centre it again.
  m_severity->GetContainingSizer()->Layout();
}

void MutateGenomeDialog::UpdateEstimate() {
  if (!m_estimate) return;
  // The first call for the saved sites reads the file, so ticking the box can take a moment. A
  // null map means that the reading failed.
  const MutationSiteMap* sites = m_parameters.startFromSaved ? m_choices.getSavedSites() : &m_choices.sites;
  wxString text = sites ? ToWx(DescribeMutationEstimate(*sites, m_parameters))
                        : wxString(wxS("The saved file didn't load"));
  if (sites && m_parameters.startFromSaved && sites->error.empty())
    text += wxS("\n(based on the saved file)");
  // SetLabelText shows an ampersand as it is instead of taking it for a mnemonic. Wrap puts line
  // breaks into the label, so each update starts from the whole text.
  m_estimate->SetLabelText(text);
  m_estimate->Wrap(FromDIP(kWrapWidth));
}

// Makes the page as high as its content, up to what the screen allows. With a client height of
// 1080 and no scaling the limit is 950: content of 700 is shown in full, while content of 1200
// gets a page of 950 that scrolls.
void MutateGenomeDialog::FitToContent() {
  const int highest = wxGetClientDisplayRect().height - FromDIP(130);  // leaves the buttons and the frame
  wxSize size = m_page->GetSizer()->GetMinSize();
  // The scroll bar takes its width from the page, so that much is added to keep the content from
  // being cut off at the side.
  if (size.y > highest) size = wxSize(size.x + wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, this), highest);
  m_page->SetMinSize(size);
  m_page->FitInside();
  // Computes the window's smallest size from the page's minimum, so that must be set before.
  GetSizer()->SetSizeHints(this);
  KeepOnScreen(*this);
}

// wxWidgets calls this on OK before the dialog closes, which is the last chance to settle typed
// text before the parameters are read. Rows that were never created have no commit function and
// are passed over.
bool MutateGenomeDialog::Validate() {
  // What was typed and is no number takes the slider back.
  for (const SliderWithTextBox& row : {m_chance, m_degree})
    if (row.commit) row.commit();
  return wxDialog::Validate();
}

}  // namespace

// The dialog lives on the stack, so the parameters are returned as a copy.
std::optional<MutationParameters> ShowMutateGenomeDialog(wxWindow* parent, const MutationChoices& choices) {
  MutateGenomeDialog dialog(parent, choices);
  if (dialog.ShowModal() != wxID_OK) return std::nullopt;
  return dialog.GetParameters();
}
