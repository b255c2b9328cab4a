/*
 * Keeps the selection of a choice list and the raw value of a gene together. Each selection first
 * drops the entry that was added for an earlier value, then remembers the new value and the index
 * that stands for it. The functions at the end turn a tissue, locus or neuron into such an index
 * and a placeholder text.
 */
#include "ui/dialogs/framework/ChoiceValueMap.h"

#include "model/core/Genome.h"
#include "model/queries/BrainLobes.h"
#include "model/vocabulary/LocusNames.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kCurrentReaction = 3;

int CountItems(const wxWindow* list) {
  return static_cast<int>(GetChoiceCount(list));
}

}  // namespace

void ChoiceValueMap::SetItems(const wxArrayString& items) {
  SetChoiceItems(m_list, items);
  // The old index may mean another item now, so GetValue goes back to the plain selection.
  m_item = -1;
  m_extraItem = false;
}

void ChoiceValueMap::RemoveExtraItem() {
  if (!m_extraItem) return;
  wxArrayString items;
  // The extra entry is the last one, at m_item, so the entries before it are the list as it was.
  for (int i = 0; i < m_item; ++i) items.push_back(GetChoiceString(m_list, i));
  SetItems(items);
}

void ChoiceValueMap::AppendAndSelect(const wxString& text) {
  m_item = CountItems(m_list);
  m_extraItem = true;
  AppendChoiceItem(m_list, text);
  SetChoiceSelection(m_list, m_item);
}

void ChoiceValueMap::SelectIndexOrPlaceholder(int value, int index, const wxString& placeholder) {
  RemoveExtraItem();
  m_rawValue = value;
  if (index < 0 || index >= CountItems(m_list)) return AppendAndSelect(placeholder);
  m_item = index;
  SetChoiceSelection(m_list, index);
}

void ChoiceValueMap::SelectMappedValue(int value, int index, const wxString& placeholder) {
  RemoveExtraItem();
  // Value 12 that means entry 3 gets an extra entry made from the text of entry 3; value 3 at
  // index 3 just selects it.
  if (index == value || index < 0 || index >= CountItems(m_list))
    return SelectIndexOrPlaceholder(value, index, placeholder);
  m_rawValue = value;
  AppendAndSelect(ToWx(WithRawValue(FromWx(GetChoiceString(m_list, index)), index, value)));
}

int ChoiceValueMap::GetValue() const {
  const int selection = GetChoiceSelection(m_list);
  // Without the check for -1, a list with nothing selected would match an unset m_item and give
  // back an old raw value.
  return m_item >= 0 && selection == m_item ? m_rawValue : selection;
}

void SelectTissueValue(ChoiceValueMap& tissues, int organ, int tissue, const Genome* genome) {
  const int game = genome ? genome->GetGame() : 3;
  const int index = NormalizeTissue(organ, tissue, game, CountBrainLayoutLobes(genome));
  tissues.SelectMappedValue(tissue, index, wxString::Format(wxS("Tissue %d (no such tissue)"), tissue));
}

void SelectLocusValue(ChoiceValueMap& loci, int organ, int locus) {
  // For this organ each locus means entry 0: locus 5 gets an extra entry with the text of entry 0
  // and is still read back as 5.
  loci.SelectMappedValue(locus, organ == kCurrentReaction ? 0 : locus,
                         wxString::Format(wxS("Locus %d (no such locus)"), locus));
}

void SelectNeuronValue(ChoiceValueMap& neurons, int neuron) {
  // The extra entry of an earlier neuron is no neuron of the lobe.
  const bool empty = CountItems(neurons.GetList()) == (neurons.HasExtraItem() ? 1 : 0);
  neurons.SelectIndexOrPlaceholder(
      neuron, neuron,
      wxString::Format(empty ? wxS("Neuron %d") : wxS("Neuron %d (past the lobe's end)"), neuron));
}
