/*
 * Edits a gene that connects neurons of two lobes, with one TractEnd of state for the source and
 * one for the destination. BuildControls creates the pages and ties both ends to kEnds by index.
 * Loading fills the fields and notes the stored lobe id. FindLobe then decides which lobe an end
 * means, the user's choice going before the stored name, and the list, the neuron limits and
 * saving all go by its answer. A reload keeps the neurons of a chosen lobe by noting the slider
 * positions before the gene is read again.
 */
#include <algorithm>
#include <array>
#include <cstdint>
#include <utility>

#include "model/core/Genome.h"
#include "model/fields/GeneFieldRegistry.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/queries/BrainLobes.h"
#include "model/vocabulary/GameNames.h"
#include "ui/dialogs/brain/BrainGeneDialog.h"
#include "ui/dialogs/framework/FieldLabels.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/LazyChoice.h"
#include "ui/widgets/ToWx.h"

namespace {

using G = BrainTractGene;

// Serves both as the cap for typed connection counts and as the widest slider range, which is set
// for a moment while positions are being replaced.
constexpr int kLastNeuron = 65535;
constexpr int kFirstRuleButton = 2100;
constexpr std::uint8_t kRandom = 255;

// The order must match m_ends, as both are walked with the same index. The prefix turns a name
// from kEndFields into a field key, and the member pointer reaches the lobe id of that end in the
// gene.
constexpr struct {
  const char* title;
  const char* word;
  const char* prefix;
  std::string G::*lobe;
  int startId, endId, lobeListId, connectionsId;
} kEnds[] = {{"Source Lobe", "Source ", "src_", &G::src_lobe_id, 2010, 2012, 2014, 2016},
             {"Destination Lobe", "Destination ", "dst_", &G::dst_lobe_id, 2011, 2013, 2015, 2017}};
constexpr const char* kEndFields[] = {"lobe_id", "no_connections", "lower_bound", "upper_bound", "ngf_state"};

// A number past the limits means the nearest one.
int ReadConnections(const wxString& text) {
  long number;
  wxString trimmed = text;
  // Trim works in place, hence the copy, and takes one side per call. "70000" becomes 65535, "-3"
  // becomes 0, and "abc" gives kInvalidText.
  return trimmed.Trim().Trim(false).ToLong(&number)
             ? static_cast<int>(std::clamp<long>(number, 0, kLastNeuron))
             : SliderControlUtils::kInvalidText;
}

// The lobe at one end of the tract, and which of its neurons the tract connects.
struct TractEnd {
  // Lobe id as the gene had it at the last load. It finds the lobe only while chosenLobe is 0.
  std::string storedId;
  std::uint64_t chosenLobe = 0;  // by the user: stays his choice when the lobe gets another name or size
  int lastNeuron = 0;            // of the chosen lobe when it was looked at last
  // Slider positions noted just before a reload. LoadFromGene puts them back only for an end with
  // a chosen lobe.
  std::pair<int, int> typedRange;
  std::vector<std::uint64_t> offered;  // lobe genes in the order of the list
  LazyChoice lobes;
  EditorField* start = nullptr;
  EditorField* end = nullptr;
};

class BrainTractDialog final : public BrainGeneDialog {
 public:
  using BrainGeneDialog::BrainGeneDialog;

  void RefreshLobeLists() override {
    for (TractEnd& end : m_ends) ShowLobe(end);
  }

  // The order matters: positions are noted while the sliders still hold them, then the limits are
  // opened to 65535 so that a stored neuron above the present limit fits, and only then is the
  // gene read. ShowLobe narrows the limits again.
  void ReloadFromGene() override {
    for (TractEnd& end : m_ends) {
      end.typedRange = {end.start->GetPosition(), end.end->GetPosition()};
      SetLastNeuron(end, kLastNeuron);
    }
    BaseGeneDialog::ReloadFromGene();
    RefreshLobeLists();
  }

 private:
  void BuildControls(const Gene&) override {
    CreateBook();
    const Place general = AddPage(wxS("General"), {"init_rule_runs_always"}, 1);
    AddSchedule(general, "update_tract");

    const Place page = AddPage(wxS("Connectivity"), GetConnectivityKeys(), 2);
    for (std::size_t i = 0; i < m_ends.size(); ++i) AddEnd(page, i);
    AddFlag(page, wxS("Migration"), "migration", "random_dendrites", &G::random_dendrites, "ordered",
            {"dendrites_migrate_randomly", "dendrites_ordered"});
    AddFlag(page, wxS("Connection Count"), "connection_count", "no_connections_is_random",
            &G::no_connections_is_random, "exact", {"connections_random", "connections_exact"});
    AddRulePages(kFirstRuleButton);
  }

  // Gives the ten keys of the two ends, source first, and then the group names that AddFlag gives
  // to its two radio rows.
  static std::vector<std::string> GetConnectivityKeys() {
    std::vector<std::string> keys;
    for (const auto& end : kEnds)
      for (const char* field : kEndFields) keys.push_back(std::string(end.prefix) + field);
    keys.insert(keys.end(), {"migration", "connection_count"});
    return keys;
  }

  // Excludes the registered fields of this gene type one by one and then offers its own list. The
  // lobe word in front of the label tells source from destination, and the two group names stand
  // in for the flag fields.
  BatchFields GetBatchFields() const override {
    BatchFields fields;
    for (const GeneFieldDescriptor* field : GeneFieldRegistry::Instance().GetFieldsForType(G::kTypeName))
      fields.excluded.push_back(field->key);
    for (const auto& end : kEnds)
      for (const char* field : kEndFields) {
        const std::string key = std::string(end.prefix) + field;
        fields.extra.emplace_back(key, ToWx(end.word) + GetFieldLabel(G::kTypeName, key));
      }
    fields.extra.emplace_back("migration", wxS("Migration (Random/Ordered Dendrites)"));
    fields.extra.emplace_back("connection_count", wxS("Connection Count (Random/Exact)"));
    fields.extra.emplace_back("init_rule_runs_always", GetFieldLabel(G::kTypeName, "init_rule_runs_always"));
    return fields;
  }

  void AddEnd(const Place& page, std::size_t index) {
    const auto& names = kEnds[index];
    TractEnd& end = m_ends[index];
    const auto key = [&names](const char* field) { return std::string(names.prefix) + field; };
    const Place row = AddRowTo(AddBoxTo(page, ToWx(names.title)));

    auto* lists = new wxFlexGridSizer(2, FromDIP(wxSize(10, 5)));
    lists->AddGrowableCol(1);
    lists->Add(new wxStaticText(row.parent, wxID_ANY, GetLabel(key("lobe_id"))), 0,
               wxALIGN_RIGHT | wxALIGN_CENTRE_VERTICAL);
    // Both callbacks hold a reference to this end, which stays valid because m_ends is an array
    // inside the dialog. The selection is an index into offered, so it has a meaning only for the
    // list that OfferLobes filled last.
    wxWindow* lobes = end.lobes.Create(
        row.parent, names.lobeListId, [this, &end] { return OfferLobes(end); },
        [this, &end](int selection) {
          ChooseLobe(end, end.offered.at(static_cast<std::size_t>(selection)));
        });
    lists->Add(lobes, 0, wxEXPAND);
    AddControls(key("lobe_id"), {lobes});
    // The item's position is the variable number from 0 to 7; just its name depends on the game.
    AddRow({row.parent, lists}, key("ngf_state"),
           {.width = 130, .items = [this] {
              wxArrayString texts;
              for (int variable = 0; variable < 8; ++variable)
                texts.push_back(ToWx(GetVariableName(variable, GetGame())));
              return texts;
            }});
    row.sizer->Add(lists, 0, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(5));

    const Place numbers(row.parent, new wxBoxSizer(wxVERTICAL));
    AddRow(numbers, key("no_connections"),
           {.look = FieldLook::Number, .id = names.connectionsId, .width = 60, .fromText = ReadConnections});
    // Returns the address of the field so that the two range callbacks can reach each other's
    // slider later. What this lambda captures by reference is used only while AddEnd runs.
    const auto addNeuron = [&](const char* field, int textId, std::function<void()> onChange) {
      return &AddRow(numbers, key(field),
                     {.look = FieldLook::Slider,
                      .textId = textId,
                      .labelWidth = 120,
                      .width = 120,
                      .onChange = std::move(onChange)});
    };
    // Where the user puts one end of the range, the other one makes way.
    end.start = addNeuron("lower_bound", names.startId, [&end] {
      // Moving the start to 40 while the end is at 25 takes the end to 40 as well.
      if (end.end->GetPosition() < end.start->GetPosition()) end.end->SetPosition(end.start->GetPosition());
    });
    // The mirror case: moving the end to 10 while the start is at 25 takes the start down to 10.
    end.end = addNeuron("upper_bound", names.endId, [&end] {
      if (end.end->GetPosition() < end.start->GetPosition()) end.start->SetPosition(end.end->GetPosition());
    });
    row.sizer->Add(numbers.sizer, 1, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(5));
  }

  // Any byte but 0 means random; the one that is stored stays unless the user chooses the other.
  void AddFlag(const Place& page, const wxString& title, const char* group, const char* field,
               std::uint8_t G::*flag, const char* otherHelp, std::array<const char*, 2> labels) {
    // Position 0 is the random choice and position 1 the other one. A stored 7 is shown as
    // position 0; choosing position 1 gives 0, and choosing random from there gives 255.
    AddRow(AddBoxTo(page, title), field,
           {.look = FieldLook::Radio,
            .label = wxString(),
            .radioHelp = {"random", otherHelp},
            .value = ByteOf(flag),
            .toPosition = [](int value) { return value == 0 ? 1 : 0; },
            .toValue = [](int position) { return position == 0 ? int{kRandom} : 0; },
            .items =
                [labels] {
                  wxArrayString texts;
                  for (const char* label : labels) texts.push_back(GetFieldLabel(G::kTypeName, label));
                  return texts;
                },
            .group = group});
  }

  // The lobe that the list shows; null when the genome has none of that name.
  const BrainLobeGene* FindLobe(const TractEnd& end) const {
    const Genome* genome = GetContext().GetGenome();
    if (!genome) return nullptr;
    // A lobe picked by the user is looked up by its unique id, so it is still found after its lobe
    // id has been edited.
    if (end.chosenLobe) return As<BrainLobeGene>(genome->FindGeneByUniqueId(end.chosenLobe));
    const auto lobes = GenesOf<BrainLobeGene>(*genome);
    // When several lobes share the name, the first one in the genome's order is taken. A blank id
    // counts as no lobe even if a lobe with a blank id exists.
    const auto lobe = std::ranges::find(lobes, end.storedId, &BrainLobeGene::lobe_id);
    return lobe == lobes.end() || IsBlankLobeId(end.storedId) ? nullptr : *lobe;
  }

  // Fills offered and the texts in step, which lets the selection callback turn a list index back
  // into a gene. With lobes A, blank and B, the blank one is skipped and B gets index 1.
  LazyChoice::Entries OfferLobes(TractEnd& end) const {
    LazyChoice::Entries entries;
    end.offered.clear();
    const BrainLobeGene* shown = FindLobe(end);
    for (const BrainLobeGene* lobe : GenesOf<BrainLobeGene>(*GetContext().GetGenome())) {
      if (IsBlankLobeId(lobe->lobe_id)) continue;
      // The size before the push is the index that this lobe is about to get.
      if (lobe == shown) entries.selection = static_cast<int>(end.offered.size());
      end.offered.push_back(lobe->uniqueId);
      entries.texts.push_back(ToWx(PrintableLobeId(lobe->lobe_id)));
    }
    return entries;
  }

  // chosenLobe must be set first because FindLobe reads it. The new choice starts with the whole
  // lobe: if its last neuron is 39, the range becomes 0 to 39. With lastNeuron already up to date,
  // ShowLobe finds nothing to stretch.
  void ChooseLobe(TractEnd& end, std::uint64_t lobeId) {
    end.chosenLobe = lobeId;
    const BrainLobeGene* lobe = FindLobe(end);
    end.lastNeuron = lobe ? GetLobeLastNeuronIndex(GetContext().GetGenome(), lobe->lobe_id) : 0;
    SetNeurons(end, 0, end.lastNeuron);
    ShowLobe(end);
  }

  // Also after lobes have changed. A range that covers the whole chosen lobe goes on doing so.
  void ShowLobe(TractEnd& end) {
    const BrainLobeGene* lobe = FindLobe(end);
    end.lobes.ShowText(lobe ? ToWx(PrintableLobeId(lobe->lobe_id)) : wxString());
    const int last = lobe ? GetLobeLastNeuronIndex(GetContext().GetGenome(), lobe->lobe_id) : 0;
    // Only a lobe picked in this dialog can stretch its range. One found through the stored name
    // keeps the numbers from the gene.
    if (lobe && end.chosenLobe) {
      // Compares with the last neuron from the previous look, not the present one. If that was 39
      // and is now 59, a range of 0 to 39 becomes 0 to 59, while 5 to 39 stays. So lastNeuron may
      // be renewed only after this test.
      const bool isWhole = end.start->GetPosition() == 0 && end.end->GetPosition() == end.lastNeuron;
      if (isWhole && last != end.lastNeuron) SetNeurons(end, 0, last);
      end.lastNeuron = last;
    }
    // Without a lobe, or with one whose last neuron is 0, the sliders go up to 255. The limit also
    // gives way to the present positions: with a last neuron of 39 and an end at 100 it becomes
    // 100, so the number in the gene isn't cut.
    SetLastNeuron(end, std::max({last < 1 ? 255 : last, end.start->GetPosition(), end.end->GetPosition()}));
  }

  // Opens the limits before moving the sliders, since the old limit may lie below the new
  // positions. They stay open until ShowLobe sets the proper one.
  static void SetNeurons(TractEnd& end, int first, int last) {
    SetLastNeuron(end, kLastNeuron);
    end.start->SetPosition(first);
    end.end->SetPosition(last);
  }
  static void SetLastNeuron(TractEnd& end, int last) {
    end.start->SetRange(0, last);
    end.end->SetRange(0, last);
  }

  void LoadFromGene(const Gene& gene) override {
    // The base class puts the gene's numbers into the sliders. For an end with a chosen lobe the
    // noted range then goes over them, so this call must come first.
    BrainGeneDialog::LoadFromGene(gene);
    for (std::size_t i = 0; i < m_ends.size(); ++i) {
      TractEnd& end = m_ends[i];
      end.storedId = static_cast<const G&>(gene).*kEnds[i].lobe;
      // The neurons of a lobe that the user has chosen stay, whatever happens to the one that the gene names.
      if (end.chosenLobe) SetNeurons(end, end.typedRange.first, end.typedRange.second);
      ShowLobe(end);
    }
  }

  // Writes the present id of the lobe, so a chosen lobe that was renamed is saved under its new
  // name. If no lobe is found, or the key isn't among the selected fields, the id in the gene
  // stays as it is.
  void SaveToGene(Gene& gene) const override {
    BrainGeneDialog::SaveToGene(gene);
    for (std::size_t i = 0; i < m_ends.size(); ++i) {
      const BrainLobeGene* lobe = FindLobe(m_ends[i]);
      if (lobe && IsFieldSelected(std::string(kEnds[i].prefix) + "lobe_id"))
        static_cast<G&>(gene).*kEnds[i].lobe = lobe->lobe_id;
    }
  }

  std::array<TractEnd, 2> m_ends;
};

}  // namespace

BaseGeneDialog* MakeBrainTractDialog(const GeneDialogType& type, DialogContext context) {
  return new BrainTractDialog(type, std::move(context));
}
