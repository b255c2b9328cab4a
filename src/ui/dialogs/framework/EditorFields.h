#pragma once
#include <any>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/dialogs/framework/ChoiceValueMap.h"
#include "ui/widgets/FieldControls.h"
#include "ui/widgets/SliderControlUtils.h"

class FieldSelectionPanel;
class Gene;

// The fields of a gene editor with the controls that show them. What the user did not touch is stored as it
// was read, also where the control can't show it exactly.
class EditorFields {
 public:
  using IsSelected = std::function<bool(std::string_view fieldKey)>;

  void Add(const GeneFieldDescriptor& field, wxWindow* control);
  void AddSlider(const GeneFieldDescriptor& field, const SliderControlUtils::SliderWithTextBox& row,
                 SliderControlUtils::FormatType format);
  // Controls that the editor loads and stores itself.
  void AddControls(std::string_view fieldKey, std::vector<wxWindow*> controls);

  void Load(const Gene& gene);
  void Save(Gene& gene, const IsSelected& isSelected) const;
  void RegisterControls(FieldSelectionPanel& panel) const;

 private:
  struct Field {
    std::string key;
    std::vector<wxWindow*> controls;
    const GeneFieldDescriptor* descriptor = nullptr;  // null: the editor sees to it
    SliderControlUtils::SliderWithTextBox row;        // without a slider: the first control shows the value
    SliderControlUtils::FormatType format = SliderControlUtils::FormatType::Integer;
    ChoiceValueMap choice;
    std::any loaded;
    ShownValue shown;  // right after loading
  };
  static void LoadField(Field& field, const Gene& gene);
  static void SaveField(const Field& field, Gene& gene);

  std::vector<Field> m_fields;
};
