/*
 * Checks how a choice list deals with a value that it has no entry for: the value gets a text that
 * shows it and is still read back as it was. Each case selects such a value through one of the
 * Select functions, then picks an ordinary entry and swaps in a longer list, to see that nothing
 * of the special entry remains.
 */
#include "ui/dialogs/framework/ChoiceValueMap.h"

#include "support/gui_test.h"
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
      {"current organ", 1, [](ChoiceValueMap& map) { SelectTissueValue(map, 2, 5, nullptr); }, "item 0 (5)",
       5},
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
    test.select(map);
    // Selecting the same value again must reuse its extra entry; the count below allows one more
    // than the list's own items.
    test.select(map);
    EXPECT_EQ(GetChoiceStringSelection(map.GetList()), ToWx(test.shown));
    EXPECT_EQ(map.GetValue(), test.value);
    EXPECT_LE(GetChoiceCount(map.GetList()), static_cast<unsigned>(test.items + 1));
    // With fewer than two items there is no entry 1 to choose.
    if (test.items < 2) continue;
    SetChoiceSelection(map.GetList(), 1);
    EXPECT_EQ(map.GetValue(), 1);
    map.SetItems(MakeItems(200));
    // This index held the extra entry, so a stale mapping would return 70 or 9 here and not the
    // index itself.
    SetChoiceSelection(map.GetList(), test.items);
    EXPECT_EQ(map.GetValue(), test.items) << "a longer list has an entry where the value's own one was";
  }
}

}  // namespace
