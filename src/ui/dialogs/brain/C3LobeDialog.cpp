/*
 * Builds the tabbed editor for a Creatures 3 lobe gene: one page for its ID, size and colour, one
 * for tissue and update schedule, and the rule pages that AddRulePages makes. LoadFromGene turns
 * the stored ID into a list choice or custom text and remembers both forms. SaveToGene compares
 * the controls with that memory, so an ID nobody touched is not written again. DescribeValues
 * repaints the swatch from the three colour fields. SaveToBrain lets the base class save first and
 * then calls FollowEditedLobes for the edited lobes.
 */
#include <wx/colordlg.h>

#include <array>

#include "model/genes/BrainLobeGene.h"
#include "model/queries/BrainLobes.h"
#include "model/vocabulary/BrainLabels.h"
#include "ui/dialogs/brain/BrainLobeDialog.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"
#include "undo/BrainEdits.h"

namespace {

constexpr int kLobeId = 999, kRed = 1004, kSwatch = 1010, kFirstRuleButton = 1017;
constexpr auto kLobeIds =
    MakeNames("verb", "noun", "smel", "visn", "driv", "detl", "situ", "forf", "attn", "decn", "Custom...");
// The index of "Custom...", which must stay the last name: 11 names give 10. The search in
// LoadFromGene stops there when no listed ID matches.
constexpr int kCustom = static_cast<int>(kLobeIds.size()) - 1;
constexpr int kNoTissue = 255;

class C3LobeDialog final : public BrainLobeDialog {
 public:
  using BrainLobeDialog::BrainLobeDialog;

 private:
  void BuildControls(const Gene&) override {
    CreateBook();
    const Place general =
        AddPage(wxS("General"), {"x_position", "y_position", "width", "height", "red", "green", "blue"}, 7);
    AddDefinition(general);
    const Place row = AddRowTo(general);
    AddSizeBox(row);
    AddColour(row);

    const Place processing = AddPage(wxS("Processing"), {"tissue", "init_rule_runs_always"}, 2);
    // The two text functions mirror each other: 255 shows as "(none)", and that text gives 255
    // back without reaching the integer parser.
    AddRow(
        AddRowTo(AddBoxTo(processing, wxS("Processing"))), "tissue",
        {.look = FieldLook::Number,
         .width = 60,
         .toText =
             [](int tissue) { return tissue == kNoTissue ? wxString(wxS("(none)")) : wxString() << tissue; },
         .fromText = [read =
                          SliderControlUtils::MakeParser(SliderControlUtils::FormatType::Integer, kNoTissue)](
                         const wxString& text) { return text == wxS("(none)") ? kNoTissue : read(text); }});
    AddSchedule(processing, "update_enabled");
    AddRulePages(kFirstRuleButton);
  }

  void AddDefinition(const Place& page) {
    const Place row = AddRowTo(AddBoxTo(page, wxS("Definition")));
    const int border = FromDIP(5);
    row.sizer->Add(new wxStaticText(row.parent, wxID_ANY, GetLabel("lobe_id")), 0,
                   wxALIGN_CENTRE_VERTICAL | wxALL, border);
    m_ids = CreateChoiceControl(row.parent, kLobeId, ToWxArray(kLobeIds));
    m_customId = new wxTextCtrl(row.parent, wxID_ANY, wxString(), wxDefaultPosition, FromDIP(wxSize(70, -1)));
    m_customId->SetMaxLength(4);
    m_idMeaning = new wxTextCtrl(row.parent, wxID_ANY, wxString(), wxDefaultPosition,
                                 FromDIP(wxSize(180, -1)), wxTE_READONLY | wxTE_CENTRE);
    for (wxWindow* control : {m_ids, static_cast<wxWindow*>(m_customId)})
      row.sizer->Add(control, 0, wxALIGN_CENTRE_VERTICAL | wxALL, border);
    row.sizer->AddSpacer(FromDIP(20));
    row.sizer->Add(m_idMeaning, 0, wxALIGN_CENTRE_VERTICAL | wxALL, border);
    // A batch leaves before the handler is bound. SaveToGene also stops before the ID in a batch,
    // so the disabled list is never written to the genes.
    if (GetContext().IsBatch()) {
      m_ids->Disable();
      m_ids->SetToolTip(wxS("Each lobe keeps its own ID in a batch edit"));
      return;
    }
    GeneValueTooltips::SetForField({m_ids, m_customId, m_idMeaning}, GetGene(), "lobe_id");
    // ShowIdMeaning has to run first, because it shows and enables the text box that then takes
    // the focus.
    BindChoice(m_ids, [this](wxCommandEvent&) {
      ShowIdMeaning();
      if (GetChoiceSelection(m_ids) == kCustom) m_customId->SetFocus();
    });
  }

  void ShowIdMeaning() {
    const bool isCustom = GetChoiceSelection(m_ids) == kCustom;
    m_customId->Show(isCustom);
    m_customId->Enable(isCustom && !GetContext().IsBatch());
    m_idMeaning->ChangeValue(isCustom ? wxString(wxS("User defined lobe"))
                                      : ToWx(DescribeLobeId(FromWx(GetChoiceStringSelection(m_ids)))));
    // Showing or hiding the custom box changes how much room the row needs, so the sizer around it
    // is laid out again.
    m_ids->GetParent()->GetContainingSizer()->Layout();
  }

  // The ID as the controls now say it. Loading and saving both read it here, so that they compare
  // like with like.
  wxString GetTypedId() const {
    return GetChoiceSelection(m_ids) == kCustom ? m_customId->GetValue() : GetChoiceStringSelection(m_ids);
  }

  void AddColour(const Place& row) {
    wxStaticBoxSizer* box = AddBoxTo(row, wxS("Color"), 1);
    int id = kRed;
    // Each colour takes two IDs, one for the control and one for its text: red 1004 and 1005,
    // green 1006 and 1007, blue 1008 and 1009. The swatch follows at 1010.
    for (std::size_t i = 0; i < m_colour.size(); ++i, id += 2) {
      const char* field = std::array{"red", "green", "blue"}[i];
      m_colour[i] = &AddRow(box, field, {.id = id, .textId = id + 1, .labelWidth = 45, .width = 150});
    }
    m_swatch = new wxPanel(box->GetStaticBox(), kSwatch, wxDefaultPosition, FromDIP(wxSize(-1, 20)));
    box->Add(m_swatch, 0, wxEXPAND | wxALL, FromDIP(5));
    GeneValueTooltips::SetForField({m_swatch}, GetGene(), "blue");
    m_swatch->Bind(wxEVT_LEFT_DOWN, [this](wxMouseEvent&) { ChooseColour(); });
  }

  void ChooseColour() {
    wxColourData data;
    data.SetColour(m_swatch->GetBackgroundColour());
    wxColourDialog dialog(this, &data);
    if (dialog.ShowModal() != wxID_OK) return;
    const wxColour colour = dialog.GetColourData().GetColour();
    const std::array parts{colour.Red(), colour.Green(), colour.Blue()};
    // A colour part whose control is disabled keeps its value, so the result can differ from the
    // picked colour. The swatch is therefore repainted from the fields and not from the dialog's
    // colour.
    for (std::size_t i = 0; i < parts.size(); ++i)
      if (m_colour[i]->GetControl()->IsEnabled()) m_colour[i]->SetPosition(parts[i]);
    DescribeValues();
  }

  void DescribeValues() override {
    BrainLobeDialog::DescribeValues();
    const auto part = [this](std::size_t i) {
      return static_cast<unsigned char>(m_colour[i]->GetPosition());
    };
    m_swatch->SetBackgroundColour(wxColour(part(0), part(1), part(2)));
    m_swatch->Refresh();
  }

  void LoadFromGene(const Gene& gene) override {
    BrainLobeDialog::LoadFromGene(gene);
    const std::string& id = static_cast<const BrainLobeGene&>(gene).lobe_id;
    // A reload with the same stored ID leaves the controls alone, so an ID that the user has
    // chosen but not yet saved survives it.
    if (id == m_storedId) return;
    m_storedId = id;
    const wxString text = ToWx(PrintableLobeId(id)).Trim();
    // Ends at the matching name or at kCustom: "driv" gives 4, while an ID outside the list gives
    // 10 and goes into the text box.
    int selection = 0;
    while (selection < kCustom && GetChoiceString(m_ids, selection) != text) ++selection;
    SetChoiceSelection(m_ids, selection);
    if (selection == kCustom) m_customId->ChangeValue(text);
    // Read back after the controls are set, so that trimming the text for display doesn't count as
    // an edit in SaveToGene.
    m_shownId = GetTypedId();
    ShowIdMeaning();
  }

  void SaveToGene(Gene& gene) const override {
    BrainLobeDialog::SaveToGene(gene);
    const wxString typed = GetTypedId();
    // Text that is still as shown leaves the gene's own ID in place, including trailing spaces
    // that the display trimmed away.
    if (GetContext().IsBatch() || typed == m_shownId) return;
    const std::string id = MakeLobeId(FromWx(typed));
    // An empty result from MakeLobeId keeps the old ID.
    if (!id.empty()) static_cast<BrainLobeGene&>(gene).lobe_id = id;
  }

  // The order matters: UpdateScheduleBox wants its schedule applied before anything gives lobes
  // other names, so following the edited lobes comes last.
  void SaveToBrain(const BrainEdit& edit) const override {
    BrainLobeDialog::SaveToBrain(edit);
    FollowEditedLobes(edit.edited, edit.genes);
  }

  wxWindow* m_ids = nullptr;
  wxTextCtrl* m_customId = nullptr;
  wxTextCtrl* m_idMeaning = nullptr;
  std::string m_storedId;
  wxString m_shownId;  // what the controls say of it
  std::array<EditorField*, 3> m_colour{};
  wxWindow* m_swatch = nullptr;
};

}  // namespace

BaseGeneDialog* MakeC3LobeDialog(const GeneDialogType& type, DialogContext context) {
  return new C3LobeDialog(type, std::move(context));
}
