/*
 * Tests the lists and field choices behind the editors, mostly without opening one. ChoiceValueMap
 * has to keep a value that its list has no entry for, the cache has to follow the lobes of a
 * genome, and the panel has to offer the fields that fit a batch. Bare controls are put into a
 * frame that is not shown, so they are worked by calls and hand-made events. The last test opens a
 * whole editor to check its help window.
 */
#include <wx/checkbox.h>
#include <wx/collpane.h>
#include <wx/textctrl.h>

#include "EditorHost.h"
#include "model/core/GeneFactory.h"
#include "model/genes/BrainLobeGene.h"
#include "support/GenomeBuilder.h"
#include "support/gui_test.h"
#include "ui/dialogs/framework/ChoiceValueMap.h"
#include "ui/dialogs/framework/FieldSelectionPanel.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

namespace {

wxArrayString MakeItems(int count) {
  wxArrayString items;
  for (int i = 0; i < count; ++i) items.push_back(wxString::Format(wxS("item %d"), i));
  return items;
}

// A value without an entry of its own is shown honestly and read back until another entry is chosen.
TEST(ValueList, KeepsValuesThatItLacks) {
  // Entries count from 0, so a list of 6 ends at value 5, and 6 needs an entry of its own. In the
  // rows named current, the text of the first entry gets the value added: 5 reads item 0 (5). An
  // empty lobe has no end to be past, so there the text is just Neuron 70.
  const struct {
    const char* what;
    int items;
    void (*select)(ChoiceValueMap&);
    const char* shown;
    int value;
  } cases[] = {
      {"plain", 8, [](ChoiceValueMap& map) { SelectTissueValue(map, 1, 5, nullptr); }, "item 5", 5},
      {"no tissue", 6, [](ChoiceValueMap& map) { SelectTissueValue(map, 1, 6, nullptr); },
       "Tissue 6 (no such tissue)", 6},
      {"current organ", 1, [](ChoiceValueMap& map) { SelectTissueValue(map, 2, 5, nullptr); }, "item 0 (5)", 5},
      {"current reaction", 4, [](ChoiceValueMap& map) { SelectLocusValue(map, 3, 7); }, "item 0 (7)", 7},
      {"no locus", 4, [](ChoiceValueMap& map) { SelectLocusValue(map, 1, 9); }, "Locus 9 (no such locus)", 9},
      {"beyond the lobe", 64, [](ChoiceValueMap& map) { SelectNeuronValue(map, 70); },
       "Neuron 70 (past the lobe's end)", 70},
      {"empty lobe", 0, [](ChoiceValueMap& map) { SelectNeuronValue(map, 70); }, "Neuron 70", 70},
  };
  wxFrame frame(nullptr, wxID_ANY, wxString());
  for (const auto& test : cases) {
    SCOPED_TRACE(test.what);
    ChoiceValueMap map(CreateChoiceControlWithSelection(&frame, wxID_ANY, MakeItems(test.items), -1));
    // Selecting the same value twice must not add a second entry, which the limit of items + 1
    // below checks.
    test.select(map);
    test.select(map);
    EXPECT_EQ(GetChoiceStringSelection(map.GetList()), ToWx(test.shown));
    EXPECT_EQ(map.GetValue(), test.value);
    EXPECT_LE(GetChoiceCount(map.GetList()), static_cast<unsigned>(test.items + 1));
    // The rest chooses entry 1, which a list of none or one does not have.
    if (test.items < 2) continue;
    SetChoiceSelection(map.GetList(), 1);
    EXPECT_EQ(map.GetValue(), 1);
    // With 4 items and the value 9, the entry made for the 9 stood at position 4. In the longer
    // list position 4 is an ordinary entry and must read as 4, not as 9.
    map.SetItems(MakeItems(200));
    SetChoiceSelection(map.GetList(), test.items);
    EXPECT_EQ(map.GetValue(), test.items) << "a longer list has an entry where the value's own one was";
  }
}

// Appends a lobe to the genome, which takes over the gene. The numbers have to fit a byte, since
// the casts keep only the low eight bits.
void AddLobe(Genome& genome, const char* id, int tissue, int width, int height) {
  auto gene = CreateGene(0, 0);
  auto& lobe = dynamic_cast<BrainLobeGene&>(*gene);
  lobe.lobe_id = id;
  lobe.tissue = static_cast<std::uint8_t>(tissue);
  lobe.width = static_cast<std::uint8_t>(width);
  lobe.height = static_cast<std::uint8_t>(height);
  genome.AddGene(std::move(gene));
}

TEST(ListCache, FollowsTheLobesOfTheGenome) {
  EditorHost host(GenomeBuilder(3).Add(2, 6, Hex("01 C8")).Build());
  AddLobe(*host.genome, "driv", 3, 4, 5);
  AddLobe(*host.genome, "visn", 3, 10, 10);
  // Both lobes have tissue 3: visn has 10 * 10 = 100 neurons and driv 4 * 5 = 20. The plain count
  // gives the larger number, the one with true the smaller.
  EXPECT_EQ(host.cache.GetLobeChoices()[3], wxS("Tissue 3: driv, visn"));
  EXPECT_EQ(host.cache.GetLobeNeuronCount(3), 100);
  EXPECT_EQ(host.cache.GetLobeNeuronCount(3, true), 20);
  EXPECT_EQ(host.cache.GetNeuronChoices(3).size(), 100U);
  EXPECT_EQ(host.cache.GetNeuronChoices(9)[0], wxS("<NOT USED>"));
  EXPECT_EQ(host.cache.GetPoseChoices().size(), 256U);
  EXPECT_EQ(host.cache.GetChemicalChoices().size(), 256U);

  // The field is written directly, which the genome cannot notice, so NotifyChanged has to tell of
  // it before the cache is asked for 5 * 5 = 25.
  auto& driv = host.GeneAt<BrainLobeGene>(1);
  driv.width = 5;
  host.genome->NotifyChanged(1);
  EXPECT_EQ(host.cache.GetLobeNeuronCount(3, true), 25);
}

TEST(FieldSelection, OffersWhatGenesCanShare) {
  wxFrame frame(nullptr, wxID_ANY, wxString());
  // Collects the labels that are not hidden. IsShown tells a window's own state, not whether it
  // can be seen, so it works even in a closed pane and a frame that is not shown. A panel without
  // a pane gives an empty list.
  const auto labels = [](const FieldSelectionPanel& panel) {
    std::vector<std::string> shown;
    const auto* pane = FindChild<wxCollapsiblePane>(panel);
    if (!pane) return shown;
    for (wxWindow* child : pane->GetPane()->GetChildren())
      if (child->IsShown()) shown.push_back(FromWx(child->GetLabel()));
    return shown;
  };
  using Labels = std::vector<std::string>;
  // Extra takes the place of color, which the next list leaves out. With 3 as the last argument
  // only Intensity remains beside it, while 1 gives the same class five entries.
  FieldSelectionPanel newer(&frame, "PigmentGene", 2, {{"color", wxS("Extra")}}, {"color"}, 3);
  EXPECT_EQ(labels(newer), (Labels{"Intensity", "Extra"}));
  FieldSelectionPanel panel(&frame, "PigmentGene", 3, {}, {}, 1);
  EXPECT_EQ(labels(panel).size(), 5U);
  EXPECT_TRUE(labels(FieldSelectionPanel(&frame, "NoGene", 3, {}, {}, 3)).empty());

  auto* control = new wxTextCtrl(&frame, wxID_ANY);
  panel.RegisterFieldControl("amount", control);
  EXPECT_FALSE(control->IsEnabled());
  auto* box = dynamic_cast<wxCheckBox*>(wxWindow::FindWindowByLabel(wxS("Intensity"), &panel));
  box->SetValue(true);
  // SetValue raises no event, so the one that a click would cause is made by hand, with the new
  // state in SetInt.
  wxCommandEvent event(wxEVT_CHECKBOX, box->GetId());
  event.SetEventObject(box);
  event.SetInt(1);
  box->ProcessWindowEvent(event);
  EXPECT_TRUE(control->IsEnabled());
  // A name that the panel does not know is passed over. Hiding amount does not untick it, and the
  // empty list further down stands for all fields, not for none.
  panel.ShowOnlyFields({"color", "missing"});
  EXPECT_EQ(labels(panel), (Labels{"Color"}));
  EXPECT_TRUE(panel.IsFieldSelected("amount"));
  panel.ShowOnlyFields({});
  EXPECT_EQ(labels(panel).size(), 5U);
}

TEST(Help, OpensOnceBesideTheEditorForTheTargetGame) {
  EditorHost host(GenomeBuilder(3).Add(2, 6, Hex("01 C8")).Build());
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  wxWindow* help = wxWindow::FindWindowByLabel(wxS("Help"), editor);
  ASSERT_TRUE(help);
  const auto press = [&] {
    Send(*help, wxEVT_BUTTON, help->GetId());
    Settle();
    std::vector<wxWindow*> windows;
    for (wxWindow* child : editor->GetChildren())
      if (dynamic_cast<wxDialog*>(child)) windows.push_back(child);
    EXPECT_EQ(windows.size(), 1U);
    return windows.front();
  };
  const wxWindow* first = press();
  EXPECT_EQ(first->GetLabel(), wxS("Pigment Help (C3)"));
  EXPECT_TRUE(FindChild<wxTextCtrl>(*first)->GetValue().Contains(wxS("Intensity")));
  EXPECT_EQ(press(), first);
  host.genome->SetTargetGame(TargetGame::CreaturesVillage);
  // The check is inside press: after the change of game there must still be exactly one help
  // window.
  press();
}

}  // namespace
