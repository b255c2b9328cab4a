/*
 * Lays out the lobe editor in pages: general data, cell body, and a growth and a dynamics page for
 * each of two dendrite types. BuildControls sets m_prefix before it builds the pages of a type,
 * and Key puts it before the field names. Rows that later need each other are remembered in
 * m_dendrites, which callbacks refer to, and DescribeValues uses them to refresh notes, role text
 * and warnings. The rows bind themselves to the gene through the base class, so SaveToGene adds
 * only the ordering of ranges.
 */
#include <algorithm>
#include <array>
#include <string>

#include "model/genes/BrainLobeGene.h"
#include "model/queries/BrainLobes.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/NameTables.h"
#include "ui/dialogs/brain/C1C2LobeRows.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "undo/BrainEdits.h"

namespace {

constexpr int kOtherLobe = 8;  // the entry behind the lobes with a role
// A fanout above this brings up the note: 8 leaves it hidden, 9 shows it.
constexpr int kStockFanout = 8;

// The values are places in kWiringFlags and at the same time bit numbers in the wiring byte. Names
// are given just to the flags that KeepWiringSound handles.
enum WiringFlag : std::size_t { Sequential = 0, PerAxisScaling = 2, InsetTarget = 3, Interleave = 4 };
// The order is the bit order: the first text belongs to bit 0, the seventh to bit 6. Moving a text
// would tie it to another bit.
constexpr auto kWiringFlags =
    MakeNames("Sequential dendrites", "Swap destination axes", "Per-axis scaling", "Inset target by fanout",
              "Interleave", "Split lobe by dtype", "Fanout dendrite 0");

// Takes the text by value because Trim changes it. False means that the text as a whole is no
// number, as with "12a".
bool ReadWhole(wxString text, long& number) {
  return text.Trim().Trim(false).ToLong(&number);
}

// "300" becomes 255 and "-1" becomes 0. Text that is no number gives 8, the lowest lobe without an
// entry of its own in the list.
int ReadSource(const wxString& text) {
  long number = 0;
  return ReadWhole(text, number) ? static_cast<int>(std::clamp<long>(number, 0, 255)) : kOtherLobe;
}

// Fields of one dendrite type that other rows or notes depend on. The wiring entries stay null
// unless the game is 2, as AddWiring is called only then.
struct Dendrite {
  EditorField* source = nullptr;
  EditorField* otherSource = nullptr;
  EditorField* fanout = nullptr;
  std::array<EditorField*, kWiringFlags.size()> wiring{};
  wxWindow* fanoutNote = nullptr;  // these two only in Creatures 2
  wxWindow* wiringNote = nullptr;
};

class C1C2LobeDialog final : public C1C2LobeRows {
 public:
  using C1C2LobeRows::C1C2LobeRows;

 private:
  void BuildControls(const Gene&) override {
    CreateBook();
    AddGeneralPage();
    AddCellPage();
    for (int type = 0; type < 2; ++type) {
      // Must come before the two page calls, since they build their keys with it: "den0_" in the
      // first round, "den1_" in the second.
      m_prefix = wxString::Format(wxS("den%d_"), type).utf8_string();
      AddGrowthPage(type);
      AddDynamicsPage(type);
    }
    FocusFirstPage();  // the tabs inside a page took the keyboard to where nobody sees it
  }

  // The number and the role text stay without a gene field of their own; DescribeValues works them
  // out from the lobe's place in the genome.
  void AddGeneralPage() {
    const Place page =
        AddPage(wxS("General"), {"x_position", "y_position", "width", "height", "perceptible"}, 5);
    wxStaticBoxSizer* box = AddBoxTo(page, wxS("Lobe ID"));
    m_number = new wxStaticText(box->GetStaticBox(), wxID_ANY, wxS("Lobe #0"));
    m_number->SetFont(m_number->GetFont().Bold());
    box->Add(m_number, 0, wxEXPAND | wxALL, FromDIP(5));
    const Place row = AddRowTo(page);
    AddSizeBox(row);
    m_role = new wxTextCtrl(row.parent, wxID_ANY, wxString(), wxDefaultPosition, FromDIP(wxSize(200, 80)),
                            wxTE_MULTILINE | wxTE_READONLY);
    row.sizer->Add(m_role, 1, wxEXPAND | wxALL, FromDIP(5));
    // The two controls are bound to no row, so their tooltip has to be attached by hand under its
    // own key.
    GeneValueTooltips::SetForField({m_number, m_role}, GetGene(), "lobe/number");
    AddRow(AddBoxTo(page, wxS("Data copied to Perception Lobe?")), "perceptible",
           {.look = FieldLook::Radio,
            .label = wxString(),
            .radiosInRow = true,
            .radioHelp = {"no", "yes", "exclusive"},
            .items = [] { return ToWxArray(MakeNames("No", "Yes", "Mutually exclusive")); }});
  }

  void AddCellPage() {
    const Place page = AddPage(wxS("Cell Body"),
                               {"celltype_threshold", "celltype_leakage", "celltype_rest_state",
                                "celltype_attenuation", "celltype_flags"},
                               3, false);
    const Place row = AddRowTo(page);
    wxStaticBoxSizer* cells = AddBoxTo(row, wxS("Cell Body Dynamics"), 1);
    AddSlider(cells, "celltype_threshold", wxS("Nominal Threshold"), 135, 200);
    AddSteppedRate(cells, "celltype_leakage", wxS("Leakage rate"), 135, "Rest State");
    AddSlider(cells, "celltype_rest_state", wxS("Rest State"), 135, 200);
    AddSlider(cells, "celltype_attenuation", wxS("Input gain lo-hi"), 135, 200);

    const Place flags(page.parent, new wxBoxSizer(wxVERTICAL));
    row.sizer->Add(flags.sizer, 0, wxALIGN_CENTRE_VERTICAL | wxALL, FromDIP(5));
    // The winner flag is bit 0 of the same byte that holds the flags in the box below. Each
    // checkbox changes its own bit.
    AddFlag(flags, "celltype_flags", 0, wxS("Winner Takes All (WTA)"), "wta");
    wxStaticBoxSizer* unused = AddBoxTo(flags, wxS("Un-used Flags"));
    // The labels count from 1 and the bits from 0, so "Flag 2" to "Flag 4" stand for bits 1 to 3.
    for (int flag = 2; flag <= 4; ++flag)
      AddFlag(unused, "celltype_flags", flag - 1, wxString::Format(wxS("Flag %d"), flag),
              std::to_string(flag));
    AddRule(AddBoxTo(page, wxS("Neuron State Rule")), "celltype_state_rule");
  }

  void AddGrowthPage(int type) {
    const Place page = AddPage(wxString::Format(wxS("D%d growth"), type),
                               {Key("source"), Key("min"), Key("max"), Key("spread"), Key("fanwidth"),
                                Key("wiring_flags"), Key("initial_ltw_min"), Key("initial_ltw_max"),
                                Key("initial_strength_min"), Key("initial_strength_max"), Key("migration")},
                               4, false);
    // The callbacks set up below keep this reference after the method has returned. That works
    // because m_dendrites is a fixed array in the dialog.
    Dendrite& dendrite = m_dendrites.at(static_cast<std::size_t>(type));
    const Place row = AddRowTo(page);
    const Place left(page.parent, new wxBoxSizer(wxVERTICAL));
    row.sizer->Add(left.sizer, 0, wxEXPAND);
    AddSource(AddRowTo(AddBoxTo(left, wxS("Source Lobe"))), dendrite);
    const Place grid = AddGrid(AddBoxTo(left, wxS("Dendrite Properties")));
    // The callback receives the short name and adds the prefix itself, so "min" becomes "den0_min"
    // on the first growth page.
    AddPair(
        "min", "max",
        [&](const char* name, const wxString& label, FieldOptions options) {
          options.label = label;
          return &AddRow(grid, Key(name), std::move(options));
        },
        wxS("Minimum #"), wxS("Maximum #"));
    // The drawn shape and the name are both looked up by the same number, so kShapes must keep the
    // order of DendriteSpreadName.
    AddRow(grid, Key("spread"), {.label = wxS("Spread"), .width = 100, .items = [] {
                                   constexpr auto kShapes = MakeNames("--- ", "/\\ ", "|\\ ", "/| ");
                                   wxArrayString texts;
                                   for (int spread = 0; spread < 4; ++spread)
                                     texts.push_back(ToWx(kShapes[static_cast<std::size_t>(spread)]) +
                                                     ToWx(DendriteSpreadName(spread)));
                                   return texts;
                                 }});

    wxStaticBoxSizer* attachment = AddBoxTo(row, wxS("Initial Attachment"), 1);
    dendrite.fanout = &AddSlider(attachment, Key("fanwidth"), wxS("Fanout"), 100, 150);
    // DescribeValues relies on the same test: it touches the notes only when the game is 2.
    if (GetGame() == 2) dendrite.fanoutNote = AddNote(attachment);
    const auto addSlider = [&](const char* name, const wxString& label, FieldOptions options) {
      return &AddSlider(attachment, Key(name), label, 100, 150, std::move(options));
    };
    AddPair("initial_ltw_min", "initial_ltw_max", addSlider, wxS("Min LTW"), wxS("Max LTW"));
    AddPair("initial_strength_min", "initial_strength_max", addSlider, wxS("Min. Strength"),
            wxS("Max. Strength"));

    if (GetGame() == 2) AddWiring(page, dendrite);
    AddRow(AddBoxTo(page, wxS("Migration Rules")), Key("migration"),
           {.look = FieldLook::Radio, .label = wxString(), .radioHelp = {"0", "1", "2"}, .items = [] {
              wxArrayString texts;
              for (int rule = 0; rule < 3; ++rule) texts.push_back(ToWx(DendriteMigrationName(rule)));
              return texts;
            }});
  }

  // A lobe with a role is chosen from the list, any other is typed.
  void AddSource(const Place& row, Dendrite& dendrite) {
    const std::string key = Key("source");
    // The list and the number box edit the same byte. A stored 12 shows the last entry, and
    // leaving it there keeps 12. Choosing entry 3 writes 3; going from 3 to "Other..." writes 8,
    // the larger of the two.
    dendrite.source =
        &AddRow(row, key,
                {.label = wxString(),
                 .value = FromByte(
                     key, [](int lobe) { return std::min(lobe, kOtherLobe); },
                     [](int lobe, int entry) { return entry < kOtherLobe ? entry : std::max(lobe, entry); }),
                 .items = [] {
                   wxArrayString texts;
                   for (int lobe = 0; lobe < kOtherLobe; ++lobe)
                     texts.push_back(ToWx(C1C2LobeRoleName(lobe)));
                   texts.push_back(wxS("Other..."));
                   return texts;
                 }});
    // Appears only while the list stands on "Other...". For a byte below 8 it starts from 8, so it
    // opens with a number that agrees with that entry. What is typed is written as it is, so a 3
    // means the lobe that the list has as entry 3.
    dendrite.otherSource = &AddRow(
        row, key,
        {.look = FieldLook::Number,
         .label = wxString(),
         .width = 60,
         .fromText = ReadSource,
         .value = FromByte(
             key, [](int lobe) { return std::max(lobe, kOtherLobe); }, [](int, int typed) { return typed; }),
         .shownIf = [&dendrite] { return dendrite.source->GetPosition() == kOtherLobe; }});
  }

  void AddWiring(const Place& page, Dendrite& dendrite) {
    wxStaticBoxSizer* box = AddBoxTo(page, wxS("Wiring Flags (CE build 19+)"));
    auto* grid = new wxGridSizer(3, FromDIP(wxSize(10, 3)));
    box->Add(grid, 0, wxEXPAND | wxALL, FromDIP(3));
    // The index is the bit number, the help key and what KeepWiringSound gets as the clicked flag.
    // It is captured by value because the callback runs long after the loop.
    for (std::size_t i = 0; i < kWiringFlags.size(); ++i)
      dendrite.wiring[i] = &AddFlag({box->GetStaticBox(), grid}, Key("wiring_flags"), static_cast<int>(i),
                                    ToWx(kWiringFlags[i]), std::to_string(i),
                                    [&dendrite, i] { KeepWiringSound(dendrite, i); });
    dendrite.wiringNote = AddNote(box);
  }

  // Some flags need others.
  static void KeepWiringSound(Dendrite& dendrite, std::size_t clicked) {
    const auto isOn = [&](WiringFlag flag) { return dendrite.wiring[flag]->GetPosition() != 0; };
    const auto set = [&](WiringFlag flag, bool on) { dendrite.wiring[flag]->SetPosition(on); };
    // Turning a flag on brings along what it needs: the inset needs per-axis scaling, and
    // interleaving needs both that and sequential dendrites.
    if (clicked == InsetTarget && isOn(InsetTarget)) set(PerAxisScaling, true);
    if (clicked == Interleave && isOn(Interleave)) {
      set(Sequential, true);
      set(PerAxisScaling, true);
    }
    // From here on it is about flags that others need. Clicks on the rest are done with.
    if (clicked != Sequential && clicked != PerAxisScaling) return;
    // Turning a needed flag off takes its dependants with it. Clearing sequential dendrites clears
    // interleaving; clearing per-axis scaling clears interleaving and the inset.
    if (!isOn(Sequential) || !isOn(PerAxisScaling)) set(Interleave, false);
    if (clicked == PerAxisScaling && !isOn(PerAxisScaling)) set(InsetTarget, false);
  }

  void AddDynamicsPage(int type) {
    const Place page = AddPage(
        wxString::Format(wxS("D%d dynamics"), type),
        {Key("relax_sus"), Key("relax_stw"), Key("ltw_rate"), Key("gain_strength"), Key("lose_strength")}, 3,
        false);
    wxStaticBoxSizer* atrophy = AddBoxTo(page, wxS("Atrophy and Consolidation"));
    const Place scale = AddRowTo(atrophy);
    // The fixed spaces roughly make up for the label in front of the sliders and the number behind
    // them, so "Fast" and "Slow" stand near the slider's ends. They have to follow if the label
    // width of 140 changes.
    scale.sizer->AddSpacer(FromDIP(150));
    scale.sizer->Add(new wxStaticText(scale.parent, wxID_ANY, wxS("Fast")));
    scale.sizer->AddStretchSpacer();
    scale.sizer->Add(new wxStaticText(scale.parent, wxID_ANY, wxS("Slow")));
    scale.sizer->AddSpacer(FromDIP(80));
    // The last argument names the value that the rate moves towards and ends up in the line of
    // text below the slider.
    AddSteppedRate(atrophy, Key("relax_sus"), wxS("Relax Susceptibility"), 140, "0");
    AddSteppedRate(atrophy, Key("relax_stw"), wxS("Relax STW"), 140, "LTW");
    // No rule is passed here, so this rate gets a checkbox and a slider but no rule button.
    AddSwitchedRate(AddRowTo(atrophy), Key("ltw_rate"), wxS("LTW gain rate"), 114);

    AddLearningRules(page);
    wxStaticBoxSizer* strength = AddBoxTo(page, wxS("Strength Adjustment"));
    // Both rows come from one body, gains first. In each the rule button depends on the checkbox
    // of its rate.
    for (const bool gains : {true, false}) {
      const Place row = AddRowTo(strength);
      AddSwitchedRate(row, Key(gains ? "gain_strength" : "lose_strength"),
                      gains ? wxS("Gain every") : wxS("Lose every"), 80,
                      Key(gains ? "gain_strength_rule" : "lose_strength_rule"));
      row.sizer->Add(new wxStaticText(row.parent, wxID_ANY, wxS("> 0")), 0, wxALIGN_CENTRE_VERTICAL | wxALL,
                     FromDIP(5));
    }
  }

  // Games other than 2 get two rules in one plain box. Game 2 has four, split between two tabs,
  // and the keys of the propagation rules are used only there.
  void AddLearningRules(const Place& page) {
    if (GetGame() != 2) {
      wxStaticBoxSizer* box = AddBoxTo(page, wxString());
      for (const char* rule : {"sus_rule", "reinforce_rule"}) AddRule(box, Key(rule));
      return;
    }
    auto* tabs = new wxNotebook(page.parent, wxID_ANY);
    LayOutPagesBeforeFirstAllocation(tabs);
    const auto addTab = [&](const wxString& title, std::initializer_list<const char*> rules) {
      auto* tab = new wxPanel(tabs);
      tab->SetSizer(new wxBoxSizer(wxVERTICAL));
      for (const char* rule : rules) AddRule({tab, tab->GetSizer()}, Key(rule));
      tabs->AddPage(tab, title);
    };
    addTab(wxS("Susceptibility / Reinforcement"), {"sus_rule", "reinforce_rule"});
    addTab(wxS("Back / Forward Propagation"), {"charge_back_prop_rule", "charge_forward_prop_rule"});
    page.sizer->Add(tabs, 0, wxEXPAND | wxALL, FromDIP(5));
  }

  // Right only while pages are being built. Afterwards the prefix stays at "den1_", so code that
  // runs later has to spell out its keys, as DescribeSource does.
  std::string Key(const char* name) const { return m_prefix + name; }

  wxWindow* AddNote(wxStaticBoxSizer* box) {
    auto* note = new wxStaticText(box->GetStaticBox(), wxID_ANY,
                                  wxS("Requires Creatures 2 Community Edition build 19+"));
    // The colour is worked out inside the callback so that it can be adjusted again when the theme
    // changes.
    FollowTheme(*note, [note] { note->SetForegroundColour(AdjustTextColourForTheme(*wxRED)); });
    // The space stays reserved while the note is hidden, so showing it doesn't push the controls
    // below it around.
    box->Add(note, 0, wxRESERVE_SPACE_EVEN_IF_HIDDEN | wxLEFT | wxBOTTOM, FromDIP(3));
    return note;
  }

  void SaveToGene(Gene& gene) const override {
    C1C2LobeRows::SaveToGene(gene);
    // A save of selected fields can write a minimum without its maximum, which may then be out of
    // order with what the gene already holds. The test on the keys tells the helper which side was
    // just written. It has to run after the base class has stored the values.
    if (HasFieldSelection())
      KeepDendriteRangesInOrder(static_cast<BrainLobeGene&>(gene),
                                [this](std::string_view key) { return IsFieldSelected(key); });
  }

  void DescribeValues() override {
    C1C2LobeRows::DescribeValues();
    // GetBrain also covers a lobe that isn't in the genome yet, so a new lobe gets a number too. A
    // negative result means that it has none.
    const int number = GetBrainLobeIndex(GetBrain(), GetGene());
    m_number->SetLabel(number < 0 ? wxString(wxS("No lobe number"))
                                  : wxString::Format(wxS("Lobe #%d"), number));
    // ChangeValue sends no text event, unlike SetValue, so refreshing the role isn't taken for
    // typing.
    m_role->ChangeValue(ToWx(DescribeC1C2LobeRole(GetGame(), number)));
    for (const Dendrite& dendrite : m_dendrites) {
      DescribeSource(dendrite);
      // In other games the notes and the wiring fields are null, so the lines below must not be
      // reached.
      if (GetGame() != 2) continue;
      dendrite.fanoutNote->Show(dendrite.fanout->GetPosition() > kStockFanout);
      dendrite.wiringNote->Show(std::ranges::any_of(
          dendrite.wiring, [](const EditorField* flag) { return flag->GetPosition() != 0; }));
    }
  }

  // Needs a reference to an element of m_dendrites itself, not to a copy, because its address
  // tells which tooltip key applies.
  void DescribeSource(const Dendrite& dendrite) const {
    wxTextCtrl* box = dendrite.otherSource->GetTextBox();
    long number = 0;
    // Only a whole number outside 0 to 255 is marked, such as 300, which ReadSource turns into
    // 255. Empty text or letters are not marked.
    const bool isWrong = ReadWhole(box->GetValue(), number) && (number < 0 || number > 255);
    // The background colour doubles as the memory of the last state. When nothing has changed, the
    // tooltip and the drawing are left alone.
    if (isWrong == (box->GetBackgroundColour() == *wxRED)) return;
    // The null colour gives the box its default background back.
    box->SetBackgroundColour(isWrong ? *wxRED : wxNullColour);
    if (isWrong)
      GeneValueTooltips::Set(box, wxS("Valid lobe range: 0-255 (genome file format limit)"));
    else
      GeneValueTooltips::SetForField({box}, GetGene(),
                                     &dendrite == &m_dendrites[0] ? "den0_source" : "den1_source");
    box->Refresh();
  }

  std::string m_prefix;  // of the dendrite type whose pages are being built
  wxStaticText* m_number = nullptr;
  wxTextCtrl* m_role = nullptr;
  // The index is the dendrite type, the same number as in the prefix and the page titles.
  std::array<Dendrite, 2> m_dendrites;
};

}  // namespace

BaseGeneDialog* MakeC1C2LobeDialog(const GeneDialogType& type, DialogContext context) {
  return new C1C2LobeDialog(type, std::move(context));
}
