/*
 * Edits what a stimulus does: its significance, intensity and modulation, its sensory neuron or
 * reaction, and four chemicals with their amounts. IsOldGame decides which rows, lists and number
 * formats a game gets. From game 3 on, the response bit is also kept in step: LoadFromGene
 * remembers the loaded values, DescribeValues marks the fields that have moved away from them and
 * shows or empties the note, and SaveToGene sets the bit from those marks. UpdateResponseBit makes
 * the decision for both the note and the gene.
 */
#include <wx/statline.h>

#include "model/genes/StimulusGene.h"
#include "model/queries/ChoiceTexts.h"
#include "model/vocabulary/StimulusNames.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"

using SliderControlUtils::FormatType;

namespace {

// The ranges lie close together: the four amounts take 2102 to 2105 and end just before the
// significance text at 2106, so a fifth would clash with it.
constexpr int kSignificance = 2100, kIntensity = 2101, kFirstAmount = 2102, kSignificanceText = 2106,
              kIntensityText = 2107, kFirstAmountText = 2108;
constexpr int kStimulus = 2001, kReaction = 2002, kModulate = 2003, kOffset = 2004, kAsleep = 2005,
              kFirstSilent = 2011, kFirstChemical = 2021;

constexpr int kNone = 255;
constexpr std::uint8_t kModulateBit = 1, kResponseBit = 8;

class StimulusDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    const auto [stimulus, chemicals] = AddBoxPair(wxS("Stimulus"), wxS("Chemicals Emitted"));
    BuildStimulus(stimulus);
    for (int i = 0; i < 4; ++i) {
      if (i > 0)
        chemicals->Add(new wxStaticLine(chemicals->GetStaticBox()), 0, wxEXPAND | wxLEFT | wxRIGHT,
                       FromDIP(10));
      BuildChemical(chemicals, i);
    }
    if (IsOldGame()) return;
    // Created after BuildStimulus has set the fields in m_responses. DescribeValues takes an
    // existing note as the sign that it may use them.
    m_note = new wxStaticText(this, wxID_ANY, kNoteText);
    FollowTheme(*m_note, [note = m_note] { note->SetForegroundColour(AdjustTextColourForTheme(*wxRED)); });
    // The full text fixes the space, so the layout stays the same when DescribeValues empties the
    // note.
    m_note->SetMinSize(m_note->GetBestSize());
    GetSizer()->Add(m_note, 0, wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(10));
  }

  void BuildStimulus(wxStaticBoxSizer* box) {
    AddRow(box, "stimulus", {.id = kStimulus, .labelAbove = true, .items = [this] {
                               return ToWxArray(GetStimulusNames(GetGame()));
                             }});
    // The pointer stays in m_responses for later calls, so adding further rows mustn't move this
    // field.
    m_responses[0].field = &AddFraction(box, "significance", kSignificance, kSignificanceText);
    if (IsOldGame())
      AddSensoryNeuron(box);
    else
      AddReaction(box);
    m_responses[1].field = &AddFraction(box, "intensity", kIntensity, kIntensityText);
    m_responses[2].field = &AddRow(box, "modulate_signal", {.id = kModulate});
    if (IsOldGame()) AddRow(box, "offset_neuron", {.id = kOffset});
    AddRow(box, "detected_asleep", {.id = kAsleep});
  }

  EditorField& AddFraction(wxStaticBoxSizer* box, const char* key, int id, int textId) {
    return AddRow(box, key,
                  {.look = FieldLook::Slider,
                   .id = id,
                   .textId = textId,
                   .labelAbove = true,
                   .width = 169,
                   .format = FormatType::ByteFraction});
  }

  void AddSensoryNeuron(wxStaticBoxSizer* box) {
    AddRow(box, "sensory_neuron",
           {.id = kReaction,
            .label = wxS("Sensory Neuron:"),
            .labelAbove = true,
            .toPosition = PositionAfterNone,
            .toValue = ValueAfterNone,
            .items = [this] { return ToWxArray(BuildStimulusNeuronChoices(GetContext().GetGenome())); },
            .unlisted =
                [this](int neuron) {
                  return ToWx(DescribeUnlistedStimulusNeuron(GetContext().GetGenome(), neuron));
                }});
  }

  // The actions, and behind them "<none>".
  void AddReaction(wxStaticBoxSizer* box) {
    static constexpr int kActions = static_cast<int>(C3DecisionNames.size());
    AddRow(box, "sensory_neuron",
           {.id = kReaction,
            .labelAbove = true,
            .toPosition =
                [](int value) { return value == kNone     ? kActions
                                       : value < kActions ? value
                                                          : value + 1; },
            .toValue = [](int position) { return position == kActions ? kNone : position; },
            .items =
                [] {
                  wxArrayString items = ToWxArray(C3DecisionNames);
                  items.push_back(wxS("<none>"));
                  return items;
                },
            .unlisted = [](int value) { return wxString::Format(wxS("Unknown action (%d)"), value); }});
  }

  void BuildChemical(wxStaticBoxSizer* box, int i) {
    const std::string number = std::to_string(i + 1);
    auto* line = new wxBoxSizer(wxHORIZONTAL);
    const Place place(box->GetStaticBox(), line);
    if (!IsOldGame()) AddRow(place, "silent" + number, {.id = kFirstSilent + i, .label = wxS("Silent")});
    FieldOptions chemical{.id = kFirstChemical + i, .label = wxString(), .width = 200, .items = [this] {
                            return ListChemicals();
                          }};
    if (!IsOldGame()) {
      chemical.toPosition = PositionAfterNone;
      chemical.toValue = ValueAfterNone;
    }
    AddRow(place, "chemical" + number, std::move(chemical));
    box->Add(line, 0, wxEXPAND | wxALL, FromDIP(2));
    AddRow(box, "amount" + number,
           {.look = FieldLook::Slider,
            .id = kFirstAmount + i,
            .textId = kFirstAmountText + i,
            .label = wxS("Amount:"),
            .labelWidth = 70,
            .format = IsOldGame() ? FormatType::ByteFraction : FormatType::SignedByteFraction});
  }

  // In the order of the bytes that stand for them.
  wxArrayString ListChemicals() const {
    const wxArrayString& names = GetContext().mainWindow->GetDialogCache().GetChemicalChoices();
    wxArrayString items;
    items.reserve(names.size());
    // Position 0 stands for no chemical, which leaves 1 to 255 for the others. An older game takes
    // entry 7 straight from names[7]. Game 3 first turns the position into its byte and that into
    // a chemical number, which then is the index into names.
    items.push_back(wxS("Unused"));
    for (int entry = 1; entry < 256; ++entry)
      items.push_back(names[IsOldGame() ? entry : GetStimulusChemical(ValueAfterNone(entry), 3)]);
    return items;
  }

  // Creatures 1 and 2 have no silent chemicals, and mean a neuron by what is a reaction in Creatures 3.
  BatchFields GetBatchFields() const override {
    if (!IsOldGame()) return {};
    return {{{"sensory_neuron", wxS("Sensory Neuron")}}, {"silent1", "silent2", "silent3", "silent4"}};
  }

  // Significance, intensity and modulation count in Creatures 3 only while the gene has the response bit. The
  // bit follows them once the user has touched them.

  void LoadFromGene(const Gene& gene) override {
    const auto& stimulus = static_cast<const StimulusGene&>(gene);
    const std::array<int, 4> values = GetResponses(stimulus);
    // The same values again mean that something else in the gene has changed, so the marks on
    // touched fields stay.
    if (values == m_loaded) return;
    m_loaded = values;
    for (Response& response : m_responses) response.touched = false;
  }

  void DescribeValues() override {
    if (!m_note) return;
    // A mark isn't taken back when the field returns to its loaded value: a slider moved from 0 to
    // 50 and back to 0 still counts as touched.
    for (std::size_t i = 0; i < m_responses.size(); ++i)
      if (m_responses[i].field->GetValue() != m_loaded[i]) m_responses[i].touched = true;
    StimulusGene shown;
    shown.significance = static_cast<std::uint8_t>(m_responses[0].field->GetValue());
    shown.intensity = static_cast<std::uint8_t>(m_responses[1].field->GetValue());
    shown.features = static_cast<std::uint8_t>(m_loaded[3] | m_responses[2].field->GetValue());
    UpdateResponseBit(shown);
    m_note->SetLabelText(shown.features & kResponseBit ? wxString(kNoteText) : wxString());
  }

  void SaveToGene(Gene& gene) const override {
    // SaveAll has already stored the fields in the gene, so the bit is derived from the new values
    // and not from the old ones.
    if (!IsOldGame()) UpdateResponseBit(static_cast<StimulusGene&>(gene));
  }

  static std::array<int, 4> GetResponses(const StimulusGene& gene) {
    return {gene.significance, gene.intensity, gene.features & kModulateBit, gene.features & kResponseBit};
  }

  void UpdateResponseBit(StimulusGene& gene) const {
    const std::array<int, 4> values = GetResponses(gene);
    bool allSelected = true, touched = false, wanted = false;
    for (std::size_t i = 0; i < m_responses.size(); ++i) {
      const bool selected = IsFieldSelected(m_responses[i].key);
      allSelected = allSelected && selected;
      if (!selected || !m_responses[i].touched) continue;
      touched = true;
      wanted = wanted || values[i] != 0;
    }
    const bool isIdle = values[0] == 0 && values[1] == 0 && values[2] == 0;
    // With all three fields selected, the genes of a batch receive the same values and so start
    // from the same loaded bit, the one the note uses. Otherwise each gene's own bit is the
    // starting point.
    const int before = allSelected ? m_loaded[3] : values[3];
    // A touched field that isn't zero sets the bit, so features 1 becomes 9. Touched fields clear
    // it if significance, intensity and modulation are all 0. With significance set to 0 and an
    // untouched intensity of 30, the bit stays as before.
    const int bit = wanted ? kResponseBit : touched && isIdle ? 0 : before;
    gene.features = static_cast<std::uint8_t>((gene.features & ~kResponseBit) | bit);
  }

  bool IsOldGame() const { return GetGame() < 3; }

  static constexpr const wchar_t* kNoteText =
      L"Significance / Intensity / Modulate only take effect in the Community Edition";

  struct Response {
    const char* key;
    const EditorField* field = nullptr;
    bool touched = false;
  };
  // Kept in the order in which GetResponses lists the values, since both are read with the same
  // index.
  std::array<Response, 3> m_responses{{{"significance"}, {"intensity"}, {"modulate_signal"}}};
  // A gene can't hold -1, so the first load differs from this and is taken over.
  std::array<int, 4> m_loaded{-1, -1, -1, -1};  // their values and the bit
  wxStaticText* m_note = nullptr;
};

}  // namespace

BaseGeneDialog* MakeStimulusDialog(const GeneDialogType& type, DialogContext context) {
  return new StimulusDialog(type, std::move(context));
}
