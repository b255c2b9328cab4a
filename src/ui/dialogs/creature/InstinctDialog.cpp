/*
 * Builds the editor for an instinct gene: three lobe and neuron pairs as the condition, an action,
 * and the chemical or drive that rewards or punishes it. Each neuron list depends on the lobe
 * chosen beside it, so the fields are bound in pairs and kept in m_inputs. DescribeValues reads
 * the pairs back and turns them into up to three warnings under the inputs. Games before the third
 * differ in how lobes are numbered, in offering chemicals instead of drives and in the format of
 * the amount.
 */
#include "model/core/Genome.h"
#include "model/queries/InstinctTexts.h"
#include "model/vocabulary/NameTables.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FastVirtualComboBox.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WarningText.h"

using SliderControlUtils::FormatType;

namespace {

constexpr int kFirstLobe = 10000, kAmount = 10003, kAmountText = 10004, kFirstNeuron = 10005,
              kDecision = 10008, kReinforcement = 10009;
constexpr int kNoLobe = 255, kLastOldLobe = 7, kNotListed = -1;

class InstinctDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("When this is true: (lobe/cell)"));
    m_inputBox = box->GetStaticBox();
    // With two columns the grid fills row by row, so the order of adding counts: both headings
    // first, then a lobe and its neuron for each input.
    auto* inputs = new wxGridSizer(2, FromDIP(wxSize(5, 5)));
    for (const wchar_t* heading : {L"Lobe", L"Neuron"})
      inputs->Add(new wxStaticText(m_inputBox, wxID_ANY, heading), 0, wxALIGN_CENTRE);
    for (int i = 0; i < 3; ++i) AddInput(*inputs, i);
    box->Add(inputs, 0, wxEXPAND | wxALL, FromDIP(10));
    for (WarningText*& warning : m_warnings) {
      warning = new WarningText(m_inputBox);
      box->Add(warning, 0, wxALL, FromDIP(5));
    }

    const auto [action, reward] =
        AddBoxPair(wxS("... and you do this:"), wxS("... reward/punish like this:"));
    action->AddStretchSpacer();
    AddRow(action, "decision_script",
           {.id = kDecision,
            .label = wxString(),
            .items = [this] { return ToWxArray(GetDecisionNames(GetGame())); },
            .unlisted = [](int value) { return wxString::Format(wxS("Unknown action (%d)"), value); }});
    action->AddStretchSpacer();
    if (IsOldGame())
      AddChemical(reward);
    else
      AddDrive(reward);
    AddRow(reward, "reinforcement_amount",
           {.id = kAmount,
            .textId = kAmountText,
            .labelAbove = true,
            .format = IsOldGame() ? FormatType::ByteFraction : FormatType::SignedByteFraction});
  }

  // A lobe and a neuron in it.
  void AddInput(wxSizer& grid, int i) {
    const std::string number = std::to_string(i + 1);
    const auto add = [&](int id) {
      wxWindow* list = CreateChoiceControl(m_inputBox, id, {});
      grid.Add(list, 0, wxEXPAND);
      return list;
    };
    // The lobe is bound before the neuron, whose functions hold a reference to this field and ask
    // it for its value whenever they run. The field must therefore stay where it is while the
    // neuron's functions are in use.
    const EditorField& lobe =
        BindField("lobe" + number, add(kFirstLobe + i),
                  {.width = 200,
                   .toPosition = [this](int value) { return FindLobe(value); },
                   .toValue = [this](int position) { return GetLobeAt(position); },
                   .items = [this] { return ToWxArray(BuildInstinctLobeChoices(FindGenome())); },
                   .group = "input" + number});
    // A field without a value counts as no lobe, so the functions below need to handle only 255.
    const auto getLobe = [&lobe] {
      return lobe.GetValue() == EditorField::kNone ? kNoLobe : lobe.GetValue();
    };
    const EditorField& neuron = BindField(
        "neuron" + number, add(kFirstNeuron + i),
        {.width = 200,
         .toPosition =
             [this, getLobe](int value) {
               // Without a lobe the position is 0, whatever neuron the gene holds.
               return getLobe() == kNoLobe ? 0 : WrapInstinctNeuron(FindGenome(), getLobe(), value);
             },
         .toValue = [](int position) { return position; },
         .items = [this, getLobe] { return ToWxArray(BuildInstinctNeuronChoices(FindGenome(), getLobe())); },
         .follows = "lobe" + number,
         .unlisted =
             [this, getLobe](int value) {
               return ToWx(DescribeUnlistedInstinctNeuron(FindGenome(), getLobe(), value));
             },
         .numbersAliases = false});
    m_inputs[i] = {&lobe, &neuron};
  }

  // The lists of Creatures 1 and 2 have lobe 1 where Creatures 3 has lobe 0.
  int FindLobe(int lobe) const {
    // In the older games 1 to 7 are their own positions, while 0 or 8 gives -1 for a lobe that
    // isn't in the list. Having no lobe is handled the same way in all games.
    if (!IsOldGame() || lobe == kNoLobe) return PositionAfterNone(lobe);
    return lobe >= 1 && lobe <= kLastOldLobe ? lobe : kNotListed;
  }
  // The way back from FindLobe: in an older game position 3 is lobe 3, and position 0 goes through
  // ValueAfterNone in every game.
  int GetLobeAt(int position) const {
    return !IsOldGame() || position == 0 ? ValueAfterNone(position) : position;
  }

  void AddDrive(wxStaticBoxSizer* box) {
    // "<None>" takes position 0 and moves each drive down by one, which is why the field needs the
    // two conversions. They and the inserted entry have to change together.
    AddRow(box, "reinforcement_drive",
           {.id = kReinforcement,
            .label = wxString(),
            .toPosition = PositionAfterNone,
            .toValue = ValueAfterNone,
            .items =
                [] {
                  wxArrayString drives = ToWxArray(C3DriveNames);
                  drives.Insert(wxS("<None>"), 0);
                  return drives;
                },
            .unlisted = [](int value) { return wxString::Format(wxS("Unknown drive (%d)"), value); }});
  }

  void AddChemical(wxStaticBoxSizer* box) {
    // The same function fills the new list and later supplies the field's items, so both come from
    // the dialog cache.
    const auto getChemicals = [this] {
      return GetContext().mainWindow->GetDialogCache().GetChemicalChoices();
    };
    const wxArrayString chemicals = getChemicals();
    wxWindow* list = CreateFastChemicalComboBox(box->GetStaticBox(), 0, &chemicals);
    list->SetId(kReinforcement);
    box->Add(list, 0, wxEXPAND | wxALL, FromDIP(5));
    BindField("reinforcement_drive", list, {.items = getChemicals});
  }

  void DescribeValues() override {
    if (!IsShown()) FitToContents();  // for the width of the warnings
    InstinctInputs inputs;
    for (std::size_t i = 0; i < inputs.size(); ++i) {
      const auto [lobe, neuron] = m_inputs[i];
      // An input with either half missing keeps its default entry, because casting kNone to a byte
      // would pass it off as a real lobe or neuron.
      if (lobe->GetValue() == EditorField::kNone || neuron->GetValue() == EditorField::kNone) continue;
      inputs[i] = {static_cast<std::uint8_t>(lobe->GetValue()),
                   static_cast<std::uint8_t>(neuron->GetValue())};
    }
    const Genome* genome = FindGenome();
    const std::string texts[] = {WarnOfUnperceivedInputs(genome, inputs),
                                 WarnOfLargeInputLobes(genome, inputs),
                                 DescribeMisreadInputs(genome, inputs)};
    const int width = m_inputBox->GetSize().x - FromDIP(30);
    bool changed = false;
    // Warn stands before the "or", so it runs for each warning even after an earlier one has
    // changed. Swapped, the first change would keep the later texts from being updated.
    for (std::size_t i = 0; i < m_warnings.size(); ++i)
      changed = m_warnings[i]->Warn(ToWx(texts[i]), width) || changed;
    if (changed) FitToContents();
  }

  // Offers each lobe and its neuron as one choice in a batch, since a neuron's number means little
  // without its lobe. The name "input2" is the group that AddInput gives to "lobe2" and "neuron2",
  // which are excluded as separate fields, so the names must match.
  BatchFields GetBatchFields() const override {
    BatchFields fields;
    for (int i = 1; i <= 3; ++i) {
      const std::string number = std::to_string(i);
      fields.extra.emplace_back("input" + number, wxString::Format(wxS("Input %d (Lobe + Neuron)"), i));
      fields.excluded.insert(fields.excluded.end(), {"lobe" + number, "neuron" + number});
    }
    return fields;
  }

  const Genome* FindGenome() const { return GetContext().GetGenome(); }
  bool IsOldGame() const { return GetGame() < 3; }

  // Points to the two fields that BindField returned for one row of the grid. AddInput fills all
  // three before DescribeValues can follow the pointers.
  struct Input {
    const EditorField* lobe = nullptr;
    const EditorField* neuron = nullptr;
  };
  std::array<Input, 3> m_inputs;
  std::array<WarningText*, 3> m_warnings{};
  wxWindow* m_inputBox = nullptr;
};

}  // namespace

BaseGeneDialog* MakeInstinctDialog(const GeneDialogType& type, DialogContext context) {
  return new InstinctDialog(type, std::move(context));
}
