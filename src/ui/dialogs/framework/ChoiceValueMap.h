#pragma once
#include <wx/arrstr.h>
#include <wx/string.h>

class Genome;
class wxWindow;

// A list to choose from, and the value of a gene that it can't show as it is: the value gets an entry of its
// own at the end of the list and is read back unchanged while that entry stays selected.
class ChoiceValueMap {
 public:
  explicit ChoiceValueMap(wxWindow* list = nullptr) : m_list(list) {}

  wxWindow* GetList() const { return m_list; }
  // Another value or other items forget the entry.
  void SetItems(const wxArrayString& items);
  void RemoveExtraItem();

  // Selects entry `index`, or else the placeholder.
  void SelectIndexOrPlaceholder(int value, int index, const wxString& placeholder);
  // The same for a value that means entry `index` without being it: "Drive i/ps (12)".
  void SelectMappedValue(int value, int index, const wxString& placeholder);

  int GetValue() const;  // -1 when nothing is selected
  bool HasExtraItem() const { return m_extraItem; }

 private:
  void AppendAndSelect(const wxString& text);

  wxWindow* m_list;
  int m_item = -1;  // stands for m_rawValue
  int m_rawValue = 0;
  bool m_extraItem = false;
};

// Where a receptor or emitter is attached, and neurons.
void SelectTissueValue(ChoiceValueMap& tissues, int organ, int tissue, const Genome* genome);
void SelectLocusValue(ChoiceValueMap& loci, int organ, int locus);
void SelectNeuronValue(ChoiceValueMap& neurons, int neuron);
