/*
 * Edits a gene that ties three lobe and neuron pairs to four chemicals with amounts and a clock
 * rate. BuildControls puts the sources on top, and the chemicals and the clock side by side below.
 * Each neuron list depends on the lobe chosen beside it, and a lobe of 255 means that the source
 * isn't used. DescribeValues puts the clock rate into words and warns about chosen lobes with more
 * neurons than the gene can address, fitting the window again when that warning changes.
 */
#include <wx/statline.h>

#include <array>
#include <map>

#include "model/vocabulary/RateTexts.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/WarningText.h"

namespace {

// The amounts take ids 1002 to 1005 and their texts 1008 to 1011. A sixth chemical would give its
// amount the id 1007, which is the clock rate's text.
constexpr int kClockRate = 1001, kClockRateText = 1007;  // the amounts have the next ones
// Lists that belong together have consecutive ids, so source 3 uses 1022 and 1032.
constexpr int kLobe1 = 1020, kNeuron1 = 1030, kChemical1 = 1040;
constexpr int kSources = 3, kChemicals = 4;
// A neuron number from 0 to 255 gives 256 reachable neurons. As a lobe number, 255 stands for
// none.
constexpr int kNoLobe = 255, kListedLobes = 254, kReachableNeurons = 256;

wxString GetNotUsed() {
  return wxS("<NOT USED>");
}

class NeuroEmitterDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    BuildSources(AddBox(wxS("When this is true: (lobe/cell)")));
    // The two boxes share a horizontal row, so they are made by hand and not with AddBox. The
    // chemicals take the spare width.
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    GetSizer()->Add(row, 0, wxEXPAND | wxALL, FromDIP(5));
    auto* chemicals = new wxStaticBoxSizer(wxVERTICAL, this, wxS("Chemicals Emitted"));
    row->Add(chemicals, 1, wxEXPAND | wxRIGHT, FromDIP(5));
    for (int i = 1; i <= kChemicals; ++i) AddChemical(chemicals, i);
    auto* clock = new wxStaticBoxSizer(wxVERTICAL, this, wxS("Clock Rate"));
    row->Add(clock);
    m_clockRate =
        &AddRow(clock, "bio_tick_rate",
                {.id = kClockRate, .textId = kClockRateText, .width = 140, .textWidth = 50, .neutral = 128});
    m_description = new wxStaticText(clock->GetStaticBox(), wxID_ANY, wxString(), wxDefaultPosition,
                                     wxDefaultSize, wxALIGN_CENTRE_HORIZONTAL);
    clock->Add(m_description, 0, wxALIGN_CENTRE_HORIZONTAL | wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(5));
  }

  BatchFields GetBatchFields() const override {
    BatchFields fields;
    // A neuron number means little without its lobe, so a batch offers the pair as one choice and
    // leaves out the two single fields. The names "source1" to "source3" must match the groups set
    // in AddSource.
    for (int i = 1; i <= kSources; ++i) {
      const std::string number = std::to_string(i);
      fields.extra.emplace_back("source" + number, wxString::Format(wxS("Source %d (Lobe + Neuron)"), i));
      fields.excluded.push_back("lobe" + number);
      fields.excluded.push_back("neuron" + number);
    }
    return fields;
  }

  void BuildSources(wxStaticBoxSizer* box) {
    wxWindow* parent = box->GetStaticBox();
    // With two columns the grid fills row by row: the headings first, then lobe and neuron of each
    // source. The order of the Add calls is therefore the layout.
    auto* grid = new wxFlexGridSizer(2, FromDIP(wxSize(10, 5)));
    grid->AddGrowableCol(0, 1);
    grid->AddGrowableCol(1, 1);
    for (const wchar_t* heading : {L"Lobe", L"Neuron"})
      grid->Add(new wxStaticText(parent, wxID_ANY, heading), 0, wxALIGN_CENTRE_HORIZONTAL);
    for (int i = 0; i < kSources; ++i) AddSource(parent, *grid, i);
    box->Add(grid, 0, wxEXPAND | wxALL, FromDIP(10));
    m_warning = new WarningText(parent);
    box->Add(m_warning, 0, wxEXPAND | wxALL, FromDIP(5));
  }

  void AddSource(wxWindow* parent, wxSizer& grid, int i) {
    const std::string number = std::to_string(i + 1);
    // Makes an empty list, places it in the next grid cell and binds it to the key. The returned
    // pointer refers to the bound field itself, so m_lobes always reads the current choice.
    const auto addList = [&](const std::string& key, int id, FieldOptions options) {
      wxWindow* list = CreateChoiceControlWithSelection(parent, id, {}, wxNOT_FOUND);
      grid.Add(list, 1, wxEXPAND);
      options.width = 180;
      options.group = "source" + number;
      options.neutral = 0;
      return &BindField(key, list, std::move(options));
    };
    // The lobe field must be bound before the neuron field, whose functions read m_lobes[i]. The
    // list begins with the row for no lobe, so the lobes stand one row lower than their numbers,
    // and the two conversion functions deal with that shift.
    m_lobes[i] = addList("lobe" + number, kLobe1 + i,
                         {.toPosition = PositionAfterNone,
                          .toValue = ValueAfterNone,
                          .items = [this] { return GetLobes(); },
                          .unlisted = [](int lobe) { return wxString::Format(wxS("Lobe %d"), lobe); }});
    // "follows" names the lobe's key, as the neuron list has other items for another lobe. The
    // functions capture i by value because they outlive this call.
    addList("neuron" + number, kNeuron1 + i,
            {.items = [this, i] { return GetNeurons(m_lobes[i]->GetValue()); },
             .follows = "lobe" + number,
             .select =
                 [this, i](ChoiceValueMap& list, int neuron) {
                   // Without a lobe the list has a single row, so a leftover neuron number such as
                   // 7 must not be looked up as a neuron; the text for an unused source stands in
                   // for it.
                   if (m_lobes[i]->GetValue() == kNoLobe)
                     list.SelectIndexOrPlaceholder(neuron, 0, GetNotUsed());
                   else
                     SelectNeuronValue(list, neuron);
                 }});
  }

  void AddChemical(wxStaticBoxSizer* box, int i) {
    // The line goes above each chemical but the first, so that it only separates.
    if (i > 1) box->Add(new wxStaticLine(box->GetStaticBox()), 0, wxEXPAND | wxLEFT | wxRIGHT, FromDIP(10));
    const std::string number = std::to_string(i);
    // Here i counts from 1, as the gene's keys do, while the ids of the chemicals start at
    // kChemical1: chemical 1 has 1040 and chemical 4 has 1043.
    AddRow(box, "chemical" + number,
           {.id = kChemical1 + i - 1, .label = wxString(), .width = 200, .neutral = 0});
    AddRow(box, "amount" + number,
           {.id = kClockRate + i,
            .textId = kClockRateText + i,
            .label = wxS("Amount:"),
            .labelWidth = 70,
            .width = 140,
            .textWidth = 50,
            .neutral = 128});
  }

  wxArrayString GetLobes() const {
    const wxArrayString& lobes = GetContext().mainWindow->GetDialogCache().GetLobeChoices();
    wxArrayString items;
    items.push_back(GetNotUsed());
    // At most lobes 0 to 253 are listed, below the row for none. A lobe number without a row gets
    // its text from the field's "unlisted" function.
    for (std::size_t i = 0; i < lobes.size() && i < kListedLobes; ++i) items.push_back(lobes[i]);
    return items;
  }

  wxArrayString GetNeurons(int lobe) const {
    if (lobe != kNoLobe) return GetContext().mainWindow->GetDialogCache().GetNeuronChoices(lobe);
    wxArrayString items;
    items.push_back(GetNotUsed());
    return items;
  }

  void DescribeValues() override {
    m_description->SetLabelText(ToWx(DescribeNeuroEmitterClock(m_clockRate->GetPosition())));
    // Warn returns true only when its text has changed, so the window isn't resized at every move
    // of the slider. The plain Layout still centres the new description.
    if (m_warning->Warn(DescribeLargeLobes(), FromDIP(560)))
      FitToContents();
    else
      Layout();
  }

  wxString DescribeLargeLobes() const {
    // The map holds a lobe once even if several sources use it, and sorts the names by lobe
    // number. With lobe 3 of 300 neurons in two sources, the text says "lobe has" and names it
    // once.
    std::map<int, wxString> lobes;
    for (const EditorField* field : m_lobes) {
      const int lobe = field->GetValue();
      const int count =
          lobe == kNoLobe ? 0 : GetContext().mainWindow->GetDialogCache().GetLobeNeuronCount(lobe);
      // A lobe of exactly 256 neurons is still fully reachable, as its last one is number 255. The
      // warning starts at 257.
      if (count > kReachableNeurons)
        lobes[lobe] =
            wxString::Format(wxS("%s (%d neurons)"), GetChoiceStringSelection(field->GetControl()), count);
    }
    if (lobes.empty()) return {};
    wxString names;
    for (const auto& [lobe, name] : lobes) names << (names.empty() ? wxS("") : wxS(", ")) << name;
    return wxString::Format(wxS("Warning: The following %s more than 256 neurons: %s. Only neurons 0-255 can "
                                "be referenced due to genome format limitations."),
                            lobes.size() == 1 ? wxS("lobe has") : wxS("lobes have"), names);
  }

  std::array<EditorField*, kSources> m_lobes{};
  EditorField* m_clockRate = nullptr;
  wxStaticText* m_description = nullptr;
  WarningText* m_warning = nullptr;
};

}  // namespace

BaseGeneDialog* MakeNeuroEmitterDialog(const GeneDialogType& type, DialogContext context) {
  return new NeuroEmitterDialog(type, std::move(context));
}
