/*
 * Carries values between a gene and the controls that edit it, as a GeneFieldDescriptor
 * prescribes. To show a field, FindShown turns the getter's std::any into a ShownValue, a number
 * or a text, and Show puts it on the control. To save, ReadShownValue takes it back, and only if
 * it differs from what the gene would show do ToValue and the setter run. The type inside the
 * std::any must be exactly the one that valueType stands for; a mismatch throws, and the two
 * public functions catch and print it.
 */
#include "ui/widgets/FieldControls.h"

#include <wx/checkbox.h>
#include <wx/radiobut.h>
#include <wx/slider.h>
#include <wx/spinctrl.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <optional>

#include "model/core/Gene.h"
#include "model/vocabulary/NameTables.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FastVirtualComboBox.h"
#include "ui/widgets/ToWx.h"

namespace {

// Depends on the order of the enumerators: a type placed between Chemical and LifeStage is read
// and written as a std::uint8_t.
bool HoldsByte(FieldValueType type) {
  return type == FieldValueType::UInt8 ||
         (type >= FieldValueType::Chemical && type <= FieldValueType::LifeStage);
}

// Fields whose list has entry 3 for value 3. Neurons aren't among them: their lists depend on the lobe.
bool IsListIndex(FieldValueType type) {
  return HoldsByte(type) && type != FieldValueType::Neuron;
}

// any_cast doesn't convert: asking for an int where the getter stored a std::uint8_t throws. Types
// that hold no number give nothing.
std::optional<int> ToNumber(FieldValueType type, const std::any& value) {
  switch (type) {
    case FieldValueType::UInt16:
      return std::any_cast<std::uint16_t>(value);
    case FieldValueType::Int8:
      return std::any_cast<std::int8_t>(value);
    case FieldValueType::Int16:
      return std::any_cast<std::int16_t>(value);
    case FieldValueType::Int32:
    case FieldValueType::IntChoice:
      return std::any_cast<int>(value);
    case FieldValueType::Float:
      // The fraction is cut off, so 2.7 shows as 2 and -2.7 as -2.
      return static_cast<int>(std::any_cast<float>(value));
    default:
      return HoldsByte(type) ? std::optional<int>(std::any_cast<std::uint8_t>(value)) : std::nullopt;
  }
}

// Wraps the number in the same type that ToNumber reads. The casts don't check the range, so 300
// would become 44 in a byte; the limits of the control have to fit the field.
std::any FromNumber(FieldValueType type, int number) {
  switch (type) {
    case FieldValueType::UInt16:
      return static_cast<std::uint16_t>(number);
    case FieldValueType::Int8:
      return static_cast<std::int8_t>(number);
    case FieldValueType::Int16:
      return static_cast<std::int16_t>(number);
    case FieldValueType::Int32:
    case FieldValueType::IntChoice:
      return number;
    case FieldValueType::Float:
      return static_cast<float>(number);
    default:
      return HoldsByte(type) ? std::any(static_cast<std::uint8_t>(number)) : std::any();
  }
}

// Gives the position of the key, not the key. With the keys 0, 5 and 9 in this order, 5 gives 1.
// BuildEntries adds the labels in the same order, so the position is also the list entry.
int FindLabel(const GeneFieldDescriptor& field, int key) {
  const auto label = field.valueLabels.find(key);
  return label == field.valueLabels.end() ? wxNOT_FOUND
                                          : static_cast<int>(std::distance(field.valueLabels.begin(), label));
}

// Radio buttons stand for the number behind the last "_" of their key.
std::optional<int> GetRadioValue(const GeneFieldDescriptor& field) {
  const char* end = field.key.data() + field.key.size();
  int number = 0;
  // Without a "_" rfind gives npos, and npos + 1 is 0, so the whole key is parsed; the test below
  // then rejects it. A key that ends in _2 gives 2, one that ends in _ or _2x gives nothing.
  const auto result = std::from_chars(field.key.data() + field.key.rfind('_') + 1, end, number);
  const bool valid =
      field.key.find('_') != std::string::npos && result.ec == std::errc() && result.ptr == end;
  return valid ? std::optional(number) : std::nullopt;
}

bool IsChoice(const wxWindow* control) {
  return dynamic_cast<const wxChoice*>(control) || dynamic_cast<const FastVirtualComboBox*>(control);
}

// What the control should show for the gene; nothing where it can't show the field.
std::optional<ShownValue> FindShown(const wxWindow* control, const GeneFieldDescriptor& field,
                                    const Gene& gene) {
  const std::any value = field.getter(&gene);
  const auto number = [](std::optional<int> shown) -> std::optional<ShownValue> {
    if (!shown) return std::nullopt;
    return ShownValue{*shown, {}};
  };
  // Without a formatter there is nothing to show, and the control stays as it is.
  const auto formatted = [&]() -> std::optional<ShownValue> {
    if (!field.formatter) return std::nullopt;
    return ShownValue{0, ToWx(field.formatter(value, &gene))};
  };

  if (const auto* spin = dynamic_cast<const wxSpinCtrl*>(control)) {
    // With limits of 0 and 100 a stored 200 shows as 100. SaveControlToGene compares with this
    // same limited number, so the 200 survives unless the user changes the control.
    const int wanted = ToNumber(field.valueType, value).value_or(0);
    return number(std::clamp(wanted, spin->GetMin(), spin->GetMax()));
  }
  if (const auto* slider = dynamic_cast<const wxSlider*>(control)) {
    const auto wanted = ToNumber(field.valueType, value);
    if (!wanted) return std::nullopt;
    return number(std::clamp(*wanted, slider->GetMin(), slider->GetMax()));
  }
  if (dynamic_cast<const wxTextCtrl*>(control)) {
    // Each character is one byte, whatever the byte is.
    if (field.valueType == FieldValueType::Moniker)
      return ShownValue{0, wxString(std::any_cast<std::string>(value).c_str(), wxConvISO8859_1)};
    if (field.valueType != FieldValueType::String) return formatted();
    // Text boxes end a text at its first zero byte.
    return ShownValue{0, ToWx(std::any_cast<std::string>(value).c_str())};
  }
  if (IsChoice(control)) {
    if (field.valueType == FieldValueType::IntChoice)
      return number(FindLabel(field, std::any_cast<int>(value)));
    // A list of neurons is left untouched here, since its entries don't stand for fixed values.
    if (!IsListIndex(field.valueType)) return std::nullopt;
    const int index = std::any_cast<std::uint8_t>(value);
    // A value behind the end, such as 9 in a list of 7, selects nothing. ToValue stores nothing
    // for that, so the gene keeps its 9.
    return number(index < static_cast<int>(GetChoiceCount(control)) ? index : wxNOT_FOUND);
  }
  if (dynamic_cast<const wxCheckBox*>(control)) return number(std::any_cast<bool>(value));
  if (dynamic_cast<const wxRadioButton*>(control)) {
    const auto own = GetRadioValue(field);
    if (!own) return std::nullopt;
    // One button of a group: with a key that ends in _2 it is on exactly when the byte is 2.
    return number(*own == std::any_cast<std::uint8_t>(value));
  }
  if (dynamic_cast<const wxStaticText*>(control)) return formatted();
  return std::nullopt;
}

// Asks for the same classes as FindShown, which has already sorted out the controls that can't
// show the field; what is left at the end is a list.
void Show(wxWindow* control, const GeneFieldDescriptor& field, const ShownValue& shown) {
  if (auto* spin = dynamic_cast<wxSpinCtrl*>(control)) {
    spin->SetValue(shown.number);
  } else if (auto* slider = dynamic_cast<wxSlider*>(control)) {
    slider->SetValue(shown.number);
  } else if (auto* text = dynamic_cast<wxTextCtrl*>(control)) {
    // The toolkit shows nothing at all of a text beyond the limit.
    const auto length = static_cast<int>(shown.text.length());
    // Raised only for a text that is too long: with a limit of 4, a text of 6 characters lifts it
    // to 6, and a shorter one leaves it alone.
    if (field.maxLength > 0 && length > field.maxLength) text->SetMaxLength(shown.text.length());
    text->SetValue(shown.text);
  } else if (auto* box = dynamic_cast<wxCheckBox*>(control)) {
    box->SetValue(shown.number != 0);
  } else if (auto* button = dynamic_cast<wxRadioButton*>(control)) {
    button->SetValue(shown.number != 0);
  } else if (auto* label = dynamic_cast<wxStaticText*>(control)) {
    // SetLabelText shows an "&" as it is, where SetLabel would take it for the mark of a shortcut
    // key.
    label->SetLabelText(shown.text);
  } else {
    SetChoiceSelection(control, shown.number);
  }
}

// The way back from the ISO 8859-1 text that FindShown makes. U+00E9 becomes the single byte E9; a
// character above FF, such as U+20AC, is dropped.
std::string ToMoniker(const wxString& text) {
  std::string bytes;
  for (const wxUniChar character : text)
    if (character <= 0xFF) bytes += static_cast<char>(character.GetValue());
  return bytes;
}

// The value to store; empty where nothing is to be stored, as for a list without a selection.
std::any ToValue(const wxWindow* control, const GeneFieldDescriptor& field, const ShownValue& shown) {
  if (dynamic_cast<const wxSpinCtrl*>(control) || dynamic_cast<const wxSlider*>(control))
    return FromNumber(field.valueType, shown.number);
  if (dynamic_cast<const wxTextCtrl*>(control)) {
    if (field.valueType == FieldValueType::Moniker) return ToMoniker(shown.text);
    if (field.valueType == FieldValueType::String) return FromWx(shown.text);
    // A parser can refuse a text by returning an empty value, because the setter isn't called
    // then.
    return field.parser ? field.parser(FromWx(shown.text)) : std::any();
  }
  if (IsChoice(control)) {
    if (shown.number < 0) return {};
    if (IsListIndex(field.valueType)) return static_cast<std::uint8_t>(shown.number);
    // The position is turned back into its key: with the keys 0, 5 and 9, entry 1 stores 5. The
    // size is checked because std::next must not run past the end.
    const bool named = field.valueType == FieldValueType::IntChoice &&
                       static_cast<std::size_t>(shown.number) < field.valueLabels.size();
    return named ? std::any(std::next(field.valueLabels.begin(), shown.number)->first) : std::any();
  }
  if (dynamic_cast<const wxCheckBox*>(control)) return shown.number != 0;
  if (dynamic_cast<const wxRadioButton*>(control)) {
    const auto own = GetRadioValue(field);
    // A button that is off stores nothing. Only the one that is on writes its number, so the
    // buttons of a group can be saved in any order.
    return own && shown.number ? std::any(static_cast<std::uint8_t>(*own)) : std::any();
  }
  return {};
}

// One entry for each value of a byte, so that entry and value are the same number. The format must
// take exactly one int.
wxArrayString NumberedEntries(const wxString& format) {
  wxArrayString result;
  for (int i = 0; i < 256; ++i) result.push_back(wxString::Format(format, i));
  return result;
}

wxArrayString BuildEntries(const GeneFieldDescriptor& field, int game) {
  switch (field.valueType) {
    case FieldValueType::Organ:
      return NumberedEntries(wxS("Organ %d"));
    case FieldValueType::Tissue:
      return NumberedEntries(wxS("Tissue %d"));
    case FieldValueType::Drive:
      return ToWxArray(GetDriveNames(game));
    case FieldValueType::LifeStage:
      return ToWxArray(GetLifeStageNames(game));
    case FieldValueType::IntChoice: {
      wxArrayString labels;
      for (const auto& [key, label] : field.valueLabels) labels.push_back(ToWx(label));
      return labels;
    }
    // Other types start with an empty list, in which nothing can be selected until entries are
    // added.
    default:
      return {};
  }
}

wxWindow* MakeControl(wxWindow* parent, const GeneFieldDescriptor& field, const Gene* gene,
                      const wxArrayString* chemicals) {
  const int minimum = static_cast<int>(field.minValue);
  const int maximum = static_cast<int>(field.maxValue);
  switch (field.controlType) {
    case FieldControlType::Spin:
      // Starts at the minimum, which stays on show when there is no gene to fill the control from.
      return new wxSpinCtrl(parent, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize, wxSP_ARROW_KEYS,
                            minimum, maximum, minimum);
    case FieldControlType::Text: {
      auto* text = new wxTextCtrl(parent, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize,
                                  field.readOnly ? wxTE_READONLY : 0);
      if (field.maxLength > 0) text->SetMaxLength(static_cast<unsigned long>(field.maxLength));
      return text;
    }
    case FieldControlType::Choice:
      return CreateFieldChoice(parent, field, gene, chemicals);
    case FieldControlType::Slider:
      return new wxSlider(parent, wxID_ANY, minimum, minimum, maximum, wxDefaultPosition, wxDefaultSize,
                          wxSL_HORIZONTAL | wxSL_LABELS);
    case FieldControlType::CheckBox:
      return new wxCheckBox(parent, wxID_ANY, wxString());
    case FieldControlType::Label:
      return new wxStaticText(parent, wxID_ANY, wxString());
    // Other control types get no control here, and CreateFieldControl hands the null on to its
    // caller.
    default:
      return nullptr;
  }
}

}  // namespace

// Must fill the same member as FindShown does for the same class and leave the other at its
// default. Otherwise the comparison in SaveControlToGene would take an untouched control for a
// changed one.
ShownValue ReadShownValue(const wxWindow* control) {
  if (const auto* spin = dynamic_cast<const wxSpinCtrl*>(control)) return {spin->GetValue(), {}};
  if (const auto* slider = dynamic_cast<const wxSlider*>(control)) return {slider->GetValue(), {}};
  if (const auto* text = dynamic_cast<const wxTextCtrl*>(control)) return {0, text->GetValue()};
  if (const auto* box = dynamic_cast<const wxCheckBox*>(control)) return {box->GetValue(), {}};
  if (const auto* button = dynamic_cast<const wxRadioButton*>(control)) return {button->GetValue(), {}};
  return {GetChoiceSelection(control), {}};
}

void UpdateControlFromGene(wxWindow* control, const GeneFieldDescriptor& field, const Gene* gene) {
  if (!control || !gene || !field.getter) return;
  try {
    // Where FindShown gives nothing, the control keeps what it shows.
    if (const auto shown = FindShown(control, field, *gene)) Show(control, field, *shown);
  } catch (const std::exception& error) {
    std::printf("Error updating control from gene for field %s: %s\n", field.key.c_str(), error.what());
  }
}

void SaveControlToGene(wxWindow* control, const GeneFieldDescriptor& field, Gene* gene) {
  if (!control || !gene || !field.setter || field.readOnly) return;
  try {
    // Called for its effect alone, and before the control is read, so that an entry found from
    // typed text is the one stored.
    if (field.valueType == FieldValueType::Chemical) GetChemicalComboSelection(control);  // takes typed text
    const ShownValue shown = ReadShownValue(control);
    // A control may show less than the gene holds, so an untouched one stores nothing.
    if (field.getter && shown == FindShown(control, field, *gene)) return;
    const std::any value = ToValue(control, field, shown);
    // An empty value means that there is nothing to store, so the gene stays as it was.
    if (value.has_value()) field.setter(gene, value);
  } catch (const std::exception& error) {
    std::printf("Error saving control to gene for field %s: %s\n", field.key.c_str(), error.what());
  }
}

wxWindow* CreateFieldControl(wxWindow* parent, const GeneFieldDescriptor& field, const Gene* gene,
                             const wxArrayString* chemicals) {
  wxWindow* control = MakeControl(parent, field, gene, chemicals);
  if (!control) return nullptr;
  // Read-only texts stay enabled, so that they can be read and copied.
  const bool isText =
      field.controlType == FieldControlType::Text || field.controlType == FieldControlType::Label;
  if (field.readOnly && !isText) control->Disable();
  // Does nothing without a gene, so a control can be created before one is chosen.
  UpdateControlFromGene(control, field, gene);
  return control;
}

wxWindow* CreateFieldChoice(wxWindow* parent, const GeneFieldDescriptor& field, const Gene* gene,
                            const wxArrayString* chemicals) {
  // Chemicals get the fast picker whatever the preferences say. Nothing is selected until a gene
  // is shown.
  if (field.valueType == FieldValueType::Chemical) return CreateFastChemicalComboBox(parent, -1, chemicals);
  // The names of drives and life stages differ by game; without a gene those of game 3 are listed.
  const int game = gene ? gene->GetGame() : 3;
  return CreateChoiceControlWithSelection(parent, wxID_ANY, BuildEntries(field, game), -1);
}

// An empty text stays empty instead of becoming a lone colon, and an existing colon isn't doubled.
wxString LabelWithColon(const wxString& text) {
  return text.empty() || text.EndsWith(wxS(":")) ? text : text + ':';
}
