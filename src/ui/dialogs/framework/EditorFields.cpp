#include "ui/dialogs/framework/EditorFields.h"

#include "model/core/Gene.h"
#include "model/genes/UnitByte.h"
#include "ui/dialogs/framework/FieldSelectionPanel.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

using SliderControlUtils::FormatType;

namespace {

int ToPosition(const std::any& value, FormatType format) {
  if (const auto* byte = std::any_cast<std::uint8_t>(&value)) return *byte;
  const auto fraction = std::any_cast<float>(value);
  return format == FormatType::SignedByteFraction ? SignedUnitToByte(fraction) : UnitToByte(fraction);
}

std::any FromPosition(int position, FieldValueType type, FormatType format) {
  if (type != FieldValueType::Float) return static_cast<std::uint8_t>(position);
  return format == FormatType::SignedByteFraction ? ByteToSignedUnit(position) : ByteToUnit(position);
}

// The entry for a value that the list doesn't have: "Unknown (7)".
wxString DescribeUnlisted(const GeneFieldDescriptor& field, const std::any& value, const Gene& gene) {
  wxString text = field.formatter ? ToWx(field.formatter(value, &gene)) : wxString();
  const auto* byte = std::any_cast<std::uint8_t>(&value);
  const auto* number = std::any_cast<int>(&value);
  if (!byte && !number) return text;
  const wxString raw = wxString::Format(wxS("%d"), byte ? *byte : *number);
  if (text.empty()) return raw;
  return text.Contains(raw) ? text : text + wxS(" (") + raw + ')';
}

}  // namespace

void EditorFields::Add(const GeneFieldDescriptor& field, wxWindow* control) {
  Field added;
  added.key = field.key;
  added.controls = {control};
  added.descriptor = &field;
  if (GetChoiceCount(control) > 0) added.choice = ChoiceValueMap(control);
  m_fields.push_back(std::move(added));
}

void EditorFields::AddSlider(const GeneFieldDescriptor& field,
                             const SliderControlUtils::SliderWithTextBox& row, FormatType format) {
  Field added;
  added.key = field.key;
  added.controls = {row.slider, row.textBox};
  added.descriptor = &field;
  added.row = row;
  added.format = format;
  m_fields.push_back(std::move(added));
}

void EditorFields::AddControls(std::string_view fieldKey, std::vector<wxWindow*> controls) {
  Field added;
  added.key = fieldKey;
  added.controls = std::move(controls);
  m_fields.push_back(std::move(added));
}

void EditorFields::LoadField(Field& field, const Gene& gene) {
  const GeneFieldDescriptor& descriptor = *field.descriptor;
  wxWindow* control = field.controls.front();
  field.loaded = descriptor.getter(&gene);
  if (field.row.slider) {
    field.row.slider->SetValue(ToPosition(field.loaded, field.format));
    UpdateSliderText(field.row);
  } else {
    field.choice.RemoveExtraItem();
    UpdateControlFromGene(control, descriptor, &gene);
    if (field.choice.GetList())
      field.choice.SelectIndexOrPlaceholder(0, GetChoiceSelection(control),
                                            DescribeUnlisted(descriptor, field.loaded, gene));
  }
  field.shown = ReadShownValue(control);
}

void EditorFields::SaveField(const Field& field, Gene& gene) {
  const GeneFieldDescriptor& descriptor = *field.descriptor;
  if (descriptor.readOnly || !descriptor.setter) return;
  wxWindow* control = field.controls.front();
  if (ReadShownValue(control) == field.shown)
    descriptor.setter(&gene, field.loaded);
  else if (field.row.slider)
    descriptor.setter(&gene, FromPosition(field.row.slider->GetValue(), descriptor.valueType, field.format));
  else
    SaveControlToGene(control, descriptor, &gene);
}

void EditorFields::Load(const Gene& gene) {
  for (Field& field : m_fields)
    if (field.descriptor) LoadField(field, gene);
}

void EditorFields::Save(Gene& gene, const IsSelected& isSelected) const {
  for (const Field& field : m_fields)
    if (field.descriptor && isSelected(field.key)) SaveField(field, gene);
}

void EditorFields::RegisterControls(FieldSelectionPanel& panel) const {
  for (const Field& field : m_fields)
    for (wxWindow* control : field.controls) panel.RegisterFieldControl(field.key, control);
}
