#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "ui/dialogs/framework/EditorField.h"

class FieldSelectionPanel;

// The fields of one gene editor, in the order in which they were added.
class EditorFields {
 public:
  using IsSelected = std::function<bool(std::string_view group)>;

  // `findGene` gives the gene that is shown. `onChange` hears of every change by the user, also while he
  // types.
  EditorFields(EditorField::FindGene findGene, std::function<void()> onChange)
      : m_findGene(std::move(findGene)), m_onChange(std::move(onChange)) {}

  EditorField& Add(const GeneFieldDescriptor* descriptor, std::string_view key, FieldOptions options);

  void Load(const Gene& gene);
  void LoadNeutral(const Gene& gene);  // for a batch with ticked fields
  // Loads only what has changed in the gene since it was loaded, so that nothing typed is lost without need.
  void Follow(const Gene& gene);
  void Save(Gene& gene, const IsSelected& isSelected) const;
  void RefreshLists();  // names have changed; what is chosen stays

  // Takes what was typed but not left yet. Null, or the first field with a wrong number.
  EditorField* Commit();

  void RegisterControls(const std::vector<FieldSelectionPanel*>& panels);
  // Enables and shows what the present values ask for. True when something appeared or went.
  bool UpdateStates();

 private:
  std::string FindGroup(const EditorField& field) const;
  void OnChosen(EditorField& field, int lastValue);
  void RestartFollowers(const EditorField& field);

  EditorField::FindGene m_findGene;
  std::function<void()> m_onChange;
  std::vector<std::unique_ptr<EditorField>> m_fields;
  bool m_ticked = false;  // ticks alone enable the controls
};
