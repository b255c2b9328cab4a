/*
 * Edits a reaction: two reactants, two products and a rate. BuildControls lays out the two sides
 * through AddSide and AddSlot, then the rate slider with its scale and a description. The rate
 * passes through ReadRate and WriteRate, since its direction in the gene model depends on the
 * game. DescribeValues joins the slider with the clock rate of the organ around the gene, so it
 * runs again in RefreshTitle when the gene may have moved.
 */
#include <wx/statline.h>

#include "model/core/Genome.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/UnitByte.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/RateTexts.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/SliderScale.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kRate = 4000, kRateText = 4001;
// Reactant 1 has 4010 and 4011, reactant 2 has 4012 and 4013; the products do the same from 4020.
constexpr int kReactants = 4010, kProducts = 4020;  // each with proportion, chemical, proportion, chemical
constexpr int kLabelWidth = 70;

// The byte that the game stores.
int ReadRate(const Gene& gene) {
  // From game 3 on, the model holds the rate the other way round: a rate of 1.0 is converted as
  // 0.0. A gene without a genome is taken as it is.
  const float rate = static_cast<const ReactionGene&>(gene).rate;
  return UnitToByte(gene.genome && gene.genome->GetGame() > 2 ? 1.0f - rate : rate);
}
// The exact reverse of ReadRate. Both must decide by the same test, or a rate that is loaded and
// saved unchanged would come back mirrored.
void WriteRate(Gene& gene, int byte) {
  const float rate = ByteToUnit(byte);
  static_cast<ReactionGene&>(gene).rate = gene.genome && gene.genome->GetGame() > 2 ? 1.0f - rate : rate;
}

class ReactionDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

  void RefreshTitle() override {
    BaseGeneDialog::RefreshTitle();
    if (GetGene()) DescribeValues();  // the gene may be in another organ now
  }

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* details = AddBox(wxS("Reaction Details"));
    const int border = FromDIP(5);
    AddSide(details, "reactant", kReactants);
    details->Add(new wxStaticLine(details->GetStaticBox()), 0, wxEXPAND | wxALL, border);
    AddSide(details, "product", kProducts);

    wxStaticBoxSizer* box = AddBox(wxS("Reaction Rate"));
    // The value pair replaces the plain access by key, so the slider works with the byte and not
    // with the model's rate. wxSL_INVERSE puts the highest byte at the left.
    m_rate = &AddRow(box, "rate",
                     {.look = FieldLook::Slider,
                      .id = kRate,
                      .textId = kRateText,
                      .labelWidth = kLabelWidth,
                      .width = 280,
                      .sliderStyle = wxSL_HORIZONTAL | wxSL_INVERSE,
                      .value = {ReadRate, WriteRate},
                      .neutral = 128});
    const wchar_t* slowest = GetGame() == 1 ? L"Extremely slow" : L"Never";
    const wchar_t* fastest = GetGame() >= 3 ? L"Fastest" : L"Instant";
    // The scale gets the same label width as the slider's row, so that its texts stand below the
    // slider and not below the label.
    box->Add(CreateSliderScale(box->GetStaticBox(), *m_rate, {slowest, L"Fast", fastest}, kLabelWidth), 0,
             wxEXPAND | wxALL, border);
    m_description = new wxStaticText(box->GetStaticBox(), wxID_ANY, wxString());
    box->Add(m_description, 0, wxALIGN_CENTRE_HORIZONTAL | wxALL, border);
  }

  // "= 1 Glucose + 2 Oxygen". The reactants have the room of the "=", so that both sides line up.
  void AddSide(wxStaticBoxSizer* box, const std::string& side, int firstId) {
    wxWindow* parent = box->GetStaticBox();
    const int border = FromDIP(5);
    box->Add(new wxStaticText(parent, wxID_ANY, GetLabel(side + "s")), 0, wxALL, border);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    auto* sign = new wxStaticText(parent, wxID_ANY, wxS("="));
    row->Add(sign, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT | wxRESERVE_SPACE_EVEN_IF_HIDDEN, border);
    // The sign is created for both sides and hidden for the reactants. The sizer flag above keeps
    // its room; without it the reactants would start further left than the products.
    sign->Show(firstId == kProducts);
    AddSlot({parent, row}, side + "1", firstId);
    row->Add(new wxStaticText(parent, wxID_ANY, wxS("+")), 0, wxALIGN_CENTRE_VERTICAL | wxLEFT | wxRIGHT,
             border);
    AddSlot({parent, row}, side + "2", firstId + 2);
    box->Add(row, 0, wxEXPAND | wxALL, border);
  }

  void AddSlot(const Place& place, const std::string& slot, int firstId) {
    auto* proportion = new wxTextCtrl(place.parent, firstId, wxString(), wxDefaultPosition,
                                      FromDIP(wxSize(40, -1)), wxTE_CENTRE);
    // Three characters still allow numbers such as 999, so the length doesn't replace the range of
    // 1 to 16 named in the error text.
    proportion->SetMaxLength(3);
    place.sizer->Add(proportion, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(5));
    // The label is lowered as a whole, then its first letter is raised again and the colon at its
    // end removed, so that it can open the sentence of the error text.
    wxString name = GetLabel(slot + "_proportion").Lower();  // "Reactant 1 proportion"
    name[0] = wxToupper(name[0]);
    name.RemoveLast();
    BindField(slot + "_proportion", proportion,
              {.limitsValue = true,
               .neutral = 1,
               .errorTitle = wxS("Invalid Reaction Proportion"),
               .errorText = name + wxS(" must be an integer from 1 to 16.")});
    AddRow(place, slot + "_chemical", {.id = firstId + 1, .label = wxString(), .width = 140, .neutral = 0});
  }

  void DescribeValues() override {
    // Position 0 with a pending gene gives -1, which is why the sum is done in a signed type.
    const Genome* genome = GetContext().GetGenome();
    // A new gene belongs to the organ of the gene before it.
    const std::int64_t position =
        static_cast<std::int64_t>(GetGenePosition()) - (GetContext().pendingGene ? 1 : 0);
    m_description->SetLabelText(
        ToWx(DescribeReactionRate(m_rate->GetPosition(), GetGame(), GetOrganClockRate(genome, position))));
    Layout();
  }

  EditorField* m_rate = nullptr;
  wxStaticText* m_description = nullptr;
};

}  // namespace

BaseGeneDialog* MakeReactionDialog(const GeneDialogType& type, DialogContext context) {
  return new ReactionDialog(type, std::move(context));
}
