/*
 * Connects one value of a gene with one control. Create picks the control and with it m_kind,
 * which decides how the other methods read and move it; AddTo then places it. Load turns the
 * gene's value into a position and remembers both, so that GetValue can return the loaded value
 * until the control is moved, and Save writes only a value that differs from the gene's. What the
 * user does goes through OnMoved for each move and OnChosen for a settled value, which is reported
 * once.
 */
#include "ui/dialogs/framework/EditorField.h"

#include <wx/checkbox.h>
#include <wx/radiobut.h>
#include <wx/sizer.h>
#include <wx/spinctrl.h>
#include <wx/stattext.h>

#include <algorithm>
#include <stdexcept>

#include "model/core/Gene.h"
#include "model/genes/UnitByte.h"
#include "model/vocabulary/LocusNames.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ToWx.h"

using SliderControlUtils::FormatType;
using SliderControlUtils::kInvalidText;

namespace {

constexpr int kSignedMaximum = 248;

// The types that a registry field may have as a number.
template <typename Visitor>
bool VisitNumber(const std::any& value, Visitor visit) {
  // any_cast needs the exact type, so the types are tried in turn until one matches. The argument
  // only carries the type. Without a match the visitor isn't called and the result is false.
  const auto as = [&]<typename Number>(Number) {
    const auto* number = std::any_cast<Number>(&value);
    if (number) visit(*number);
    return number != nullptr;
  };
  return as(std::uint8_t{}) || as(int{}) || as(bool{}) || as(std::uint16_t{}) || as(std::int8_t{}) ||
         as(std::int16_t{});
}

int ToNumber(const std::any& value, FormatType format) {
  // Stays the result when the value is no number, such as a string.
  int result = EditorField::kNone;
  if (const auto* fraction = std::any_cast<float>(&value))
    return format == FormatType::SignedByteFraction ? SignedUnitToByte(*fraction) : UnitToByte(*fraction);
  VisitNumber(value, [&](auto number) { result = number; });
  return result;
}

std::any ToAny(int number, const std::any& sameType, FormatType format) {
  // Of sameType only the type counts. A 7 for a field that holds std::uint8_t must go back as
  // std::uint8_t, since an any_cast to that type fails on an int.
  if (std::any_cast<float>(&sameType))
    return format == FormatType::SignedByteFraction ? ByteToSignedUnit(number) : ByteToUnit(number);
  std::any result;
  VisitNumber(sameType, [&](auto old) { result = static_cast<decltype(old)>(number); });
  return result;
}

// The entry for a value that the list doesn't have: "Unknown (7)".
wxString DescribeUnlisted(const GeneFieldDescriptor* field, int value, const Gene* gene) {
  const wxString raw = wxString::Format(wxS("%d"), value);
  if (!field || !field->formatter || !gene) return raw;
  const std::any sameType = field->getter(gene);
  const wxString text = ToWx(field->formatter(ToAny(value, sameType, FormatType::Integer), gene));
  if (text.empty()) return raw;
  // "Unknown" becomes "Unknown (7)", while a text that already contains the 7 stays as it is.
  return text.Contains(raw) ? text : text + wxS(" (") + raw + ')';
}

}  // namespace

// Controls

EditorField::EditorField(const GeneFieldDescriptor* descriptor, std::string key, FieldOptions options,
                         const FindGene& findGene)
    : m_descriptor(descriptor), m_key(std::move(key)), m_options(std::move(options)) {
  if (m_options.unlisted) return;
  // The gene is looked up at each call, because the one that exists now may be replaced while the
  // editor is open.
  m_options.unlisted = [descriptor, findGene](int value) {
    return DescribeUnlisted(descriptor, value, findGene());
  };
}

void EditorField::Create(wxWindow* parent, const Gene* gene,
                         const std::function<wxArrayString()>& findChemicals) {
  FieldLook look = m_options.look;
  const bool isFraction = m_descriptor && m_descriptor->valueType == FieldValueType::Float;
  // Items of the editor's own go before the slider that the registry would suggest.
  if (look == FieldLook::Registered && m_options.items) look = FieldLook::List;
  if (look == FieldLook::Registered && m_descriptor &&
      (isFraction || m_descriptor->controlType == FieldControlType::Slider))
    look = FieldLook::Slider;

  switch (look) {
    case FieldLook::List:
      // A list without items of its own is left to the registry's control below.
      if (m_options.items)
        return Use(CreateChoiceControlWithSelection(parent, m_options.id, {}, wxNOT_FOUND));
      break;
    case FieldLook::Slider:
      return CreateSlider(parent);
    case FieldLook::Radio:
      return CreateRadios(parent);
    case FieldLook::Number:
      return Use(new wxTextCtrl(parent, m_options.id));
    default:
      break;
  }
  if (m_descriptor && m_descriptor->valueType == FieldValueType::Chemical) {
    // Kept as the source of items, so that RefreshList can fill the list again after names have
    // changed.
    m_options.items = findChemicals;
    m_items = findChemicals();
  }
  wxWindow* control = m_descriptor ? CreateFieldControl(parent, *m_descriptor, gene, &m_items) : nullptr;
  // An error in the editor's code and not of the user: neither the options nor the registry give a
  // control.
  if (!control) throw std::logic_error("The field " + m_key + " needs a look or a list of its own.");
  if (m_options.id != wxID_ANY) control->SetId(m_options.id);
  Use(control);
}

// What a control can show decides how it is used.
void EditorField::Use(wxWindow* control) {
  m_control = control;
  if (m_options.width > 0) {
    // Measuring a long list is slow, and any new limit makes the toolkit measure again unless it is complete.
    const wxSize best = control->GetBestSize();
    const int width = control->FromDIP(m_options.width);
    // A control that is wide enough already keeps its size. Only the Number look takes the given
    // width even when that is narrower than its best size.
    if (best.x < width || m_options.look == FieldLook::Number) control->SetMinSize(wxSize(width, best.y));
  }
  const bool isNumber = m_options.value.read || (m_descriptor && m_descriptor->getter);
  const auto is = [control]<typename Control>(Control*) {
    return dynamic_cast<Control*>(control) != nullptr;
  };
  const auto choose = [this](wxCommandEvent& event) {
    event.Skip();
    OnMoved();
    OnChosen();
  };
  // With nothing to read as a value, no events are bound and m_kind keeps its initial value.
  if (!isNumber) return;
  if (is(static_cast<wxSpinCtrl*>(nullptr))) {
    m_kind = Kind::Spin;
    control->Bind(wxEVT_SPINCTRL, choose);
  } else if (auto* text = dynamic_cast<wxTextCtrl*>(control)) {
    m_kind = Kind::Text;
    const bool holdsText = m_descriptor && (m_descriptor->valueType == FieldValueType::String ||
                                            m_descriptor->valueType == FieldValueType::Moniker);
    // Boxes that are read-only or hold a string or moniker stay Text and are loaded and stored by
    // the registry's functions. The others get a range and a parser.
    if (text->IsEditable() && !holdsText) UseNumber(text);
  } else if (is(static_cast<wxCheckBox*>(nullptr))) {
    m_kind = Kind::Check;
    control->Bind(wxEVT_CHECKBOX, choose);
  } else if (is(static_cast<wxStaticText*>(nullptr))) {
    m_kind = Kind::Text;
  } else {
    m_kind = Kind::List;
    m_list = ChoiceValueMap(control);
    BindChoice(control, choose);
  }
}

void EditorField::CreateSlider(wxWindow* parent) {
  m_kind = Kind::Slider;
  m_row.onChange = [this] { OnMoved(); };
  m_row.onCommit = [this] { OnChosen(); };
  m_row.formatter = m_options.toText;
  m_row.parser = m_options.fromText;
  // The range comes from the options or the registry here, since m_row has no slider yet.
  // Afterwards GetMinimum and GetMaximum ask the slider itself.
  m_sizer = SliderControlUtils::CreateSliderWithTextBox(
      parent, wxString(), m_options.id, m_options.textId, GetMinimum(), GetMaximum(), GetMinimum(), m_row,
      GetFormat(), wxSize(m_options.width, -1), wxSize(m_options.textWidth, -1), 0,
      SliderControlUtils::LabelPosition::Left, m_options.sliderStyle);
  m_control = m_row.slider;
}

void EditorField::CreateRadios(wxWindow* parent) {
  m_kind = Kind::Radio;
  m_sizer = new wxBoxSizer(m_options.radiosInRow ? wxHORIZONTAL : wxVERTICAL);
  for (const wxString& text : m_options.items()) {
    // The first button opens the group, takes the id and becomes m_control, which is position 0.
    // Position 2 is then m_others[1].
    auto* button = new wxRadioButton(parent, m_control ? wxID_ANY : m_options.id, wxString(),
                                     wxDefaultPosition, wxDefaultSize, m_control ? 0 : wxRB_GROUP);
    // SetLabelText shows an ampersand as it is, where the constructor would take it for a
    // mnemonic.
    button->SetLabelText(text);
    button->Bind(wxEVT_RADIOBUTTON, [this](wxCommandEvent& event) {
      event.Skip();
      OnMoved();
      OnChosen();
    });
    m_sizer->Add(button, 0, wxALL, parent->FromDIP(2));
    if (m_control)
      m_others.push_back(button);
    else
      m_control = button;
  }
}

void EditorField::UseNumber(wxTextCtrl* box) {
  m_kind = Kind::Number;
  m_row.textBox = box;
  m_row.minValue = GetMinimum();
  m_row.maxValue = GetMaximum();
  m_row.formatter =
      m_options.toText ? m_options.toText : SliderControlUtils::MakeFormatter(GetFormat(), m_row.maxValue);
  m_row.parser =
      m_options.fromText ? m_options.fromText : SliderControlUtils::MakeParser(GetFormat(), m_row.maxValue);
  box->Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
    event.Skip();
    // While the text is out of range, such as 300 where 255 is the maximum, no move is reported.
    if (!IsMistyped()) OnMoved();
  });
  // What was left in the box is what will be stored.
  box->Bind(wxEVT_KILL_FOCUS, [this, box](wxFocusEvent& event) {
    event.Skip();
    // Put off until the focus has arrived at its new control, because FindFocus could not name it
    // during the event.
    box->CallAfter([this] {
      // An OK button that is being pressed judges what was typed.
      const wxWindow* focused = wxWindow::FindFocus();
      if (focused && focused->GetId() == wxID_OK) return;
      if (IsMistyped()) MoveTo(m_lastPosition);
      Commit();
    });
  });
}

void EditorField::AddTo(wxSizer& sizer, wxWindow* parent) {
  const int border = parent->FromDIP(2);
  wxString text = m_options.label ? *m_options.label
                  : m_descriptor  ? LabelWithColon(ToWx(m_descriptor->label))
                                  : wxString();
  // A check box carries its own label, so no separate one is made and the colon goes.
  if (auto* box = dynamic_cast<wxCheckBox*>(m_control)) {
    if (text.EndsWith(wxS(":"))) text.RemoveLast();
    box->SetLabelText(text);
    text.clear();
  }
  if (!text.empty()) {
    auto* label = new wxStaticText(parent, wxID_ANY, wxString());
    label->SetLabelText(text);
    m_label = label;
    // Labels of one labelWidth line up their controls; a longer text gets the room that it needs.
    const int width = std::max(label->GetBestSize().x, parent->FromDIP(m_options.labelWidth));
    m_label->SetMinSize(wxSize(width, -1));
  }
  const bool isWide = m_kind == Kind::List || m_kind == Kind::Slider || m_kind == Kind::Text;
  const auto add = [&](wxSizer& target, int proportion, int flags) {
    if (m_sizer)
      target.Add(m_sizer, proportion, flags, border);
    else
      target.Add(m_control, proportion, flags, border);
  };
  // A grid fills cell by cell, so a field without a label needs a spacer, or all later fields
  // would be shifted by a column.
  if (dynamic_cast<wxFlexGridSizer*>(&sizer)) {
    if (m_label)
      sizer.Add(m_label, 0, wxALIGN_RIGHT | wxALIGN_CENTRE_VERTICAL);
    else
      sizer.AddSpacer(0);
    return add(sizer, 0, wxEXPAND);
  }
  auto* box = dynamic_cast<wxBoxSizer*>(&sizer);
  // A vertical sizer gets a row of its own for label and control. In another sizer both are added
  // directly, one after the other.
  const bool isOwnRow = box && box->GetOrientation() == wxVERTICAL;
  wxSizer* row = isOwnRow ? new wxBoxSizer(m_options.labelAbove ? wxVERTICAL : wxHORIZONTAL) : &sizer;
  if (m_label) row->Add(m_label, 0, (m_options.labelAbove ? 0 : wxALIGN_CENTRE_VERTICAL) | wxALL, border);
  if (m_options.labelAbove)
    add(*row, 0, wxEXPAND | wxALL);
  else
    add(*row, isWide ? 1 : 0, wxALIGN_CENTRE_VERTICAL | wxALL);
  if (isOwnRow) sizer.Add(row, 0, wxEXPAND | wxALL, border);
}

std::vector<wxWindow*> EditorField::GetControls() const {
  std::vector<wxWindow*> controls = m_others;
  // For a number the text box is m_control itself, which must not appear twice in the list.
  for (wxWindow* control : {m_control, static_cast<wxWindow*>(m_row.textBox)})
    if (control && std::ranges::find(controls, control) == controls.end()) controls.push_back(control);
  return controls;
}

void EditorField::Show(bool shown) {
  m_shown = shown;
  if (m_label) m_label->Show(shown);
  for (wxWindow* control : GetControls()) control->Show(shown);
}

// Positions and values

FormatType EditorField::GetFormat() const {
  if (m_options.format) return *m_options.format;
  const bool isFraction = m_descriptor && m_descriptor->valueType == FieldValueType::Float;
  // A value with a read function of its own is an int, even when the registry field is a fraction.
  return isFraction && !m_options.value.read ? FormatType::ByteFraction : FormatType::Integer;
}

int EditorField::GetMinimum() const {
  if (m_row.slider) return m_row.slider->GetMin();
  if (m_options.minimum) return *m_options.minimum;
  const bool isWhole = m_descriptor && m_descriptor->valueType != FieldValueType::Float;
  // The limits of the registry are for values. With toPosition they don't fit positions, and the
  // range starts at 0.
  return isWhole && !m_options.toPosition ? static_cast<int>(m_descriptor->minValue) : 0;
}

int EditorField::GetMaximum() const {
  if (m_row.slider) return m_row.slider->GetMax();
  if (m_options.maximum) return *m_options.maximum;
  if (GetFormat() == FormatType::SignedByteFraction) return kSignedMaximum;
  const bool isWhole = m_descriptor && m_descriptor->valueType != FieldValueType::Float;
  return isWhole && !m_options.toPosition ? static_cast<int>(m_descriptor->maxValue) : 255;
}

void EditorField::SetRange(int minimum, int maximum) {
  // The options are changed too, because GetMinimum and GetMaximum read them where there is no
  // slider.
  m_options.minimum = m_row.minValue = minimum;
  m_options.maximum = m_row.maxValue = maximum;
  if (!m_row.slider) return;
  m_row.slider->SetRange(minimum, maximum);
  UpdateSliderText(m_row);
}

int EditorField::GetPosition() const {
  switch (m_kind) {
    case Kind::List:
      return GetChoiceSelection(m_control);
    case Kind::Spin:
      return static_cast<const wxSpinCtrl*>(m_control)->GetValue();
    case Kind::Check:
      return static_cast<const wxCheckBox*>(m_control)->GetValue();
    case Kind::Radio:
      for (std::size_t i = 0; i < m_others.size(); ++i)
        if (static_cast<const wxRadioButton*>(m_others[i])->GetValue()) return static_cast<int>(i) + 1;
      return 0;
    case Kind::Slider:
    case Kind::Number: {
      const int fallback = m_row.slider ? m_row.slider->GetValue() : m_lastPosition;
      const wxString text = m_row.textBox->GetValue();
      // Text that still says what the control stands at needs no parsing, which could give another
      // position after rounding.
      if (text == m_row.formatter(fallback)) return fallback;
      const int typed = m_row.parser(text);
      // With a range of 0 to 255, a typed 300 counts as 255, and text that can't be read counts as
      // the last position.
      return typed == kInvalidText ? fallback : std::clamp(typed, GetMinimum(), GetMaximum());
    }
    default:
      return kNone;
  }
}

int EditorField::GetValue() const {
  const int position = GetPosition();
  // A check box shows a 7 as ticked, which is position 1. As long as that position is the shown
  // one, the 7 is returned and not the 1.
  if (position == m_shownPosition) return m_shownValue;
  if (position == kNone || (m_kind == Kind::List && position < 0)) return kNone;
  return m_options.toValue ? m_options.toValue(position) : position;
}

// The position now speaks for itself: the loaded value is forgotten, and the new one counts as
// already reported, so OnChosen stays quiet about it.
void EditorField::SetPosition(int position) {
  MoveTo(position);
  m_shownPosition = kNone;
  m_toldValue = GetValue();
}

void EditorField::MoveTo(int position) {
  switch (m_kind) {
    case Kind::List:
      return SetChoiceSelection(m_control, position);
    case Kind::Spin:
      return static_cast<wxSpinCtrl*>(m_control)->SetValue(position);
    case Kind::Check:
      return static_cast<wxCheckBox*>(m_control)->SetValue(position != 0);
    case Kind::Radio: {
      // With three buttons, positions 1 and 2 are in m_others; 0 and anything out of range select
      // the first button.
      const bool isOther = position > 0 && static_cast<std::size_t>(position) <= m_others.size();
      return static_cast<wxRadioButton*>(isOther ? m_others[position - 1] : m_control)->SetValue(true);
    }
    case Kind::Slider:
      m_row.slider->SetValue(position);
      return UpdateSliderText(m_row);
    case Kind::Number:
      // What the box goes back to when the user leaves it with a wrong text.
      m_lastPosition = position;
      // ChangeValue sends no text event, so a value set by the program isn't taken for typing.
      return m_row.textBox->ChangeValue(m_row.formatter(position));
    default:
      return;
  }
}

void EditorField::ShowValue(int value) {
  const int position = m_options.toPosition ? m_options.toPosition(value) : value;
  if (m_kind == Kind::List && m_options.select) {
    m_options.select(m_list, value);
  } else if (m_kind == Kind::List) {
    const int count = static_cast<int>(GetChoiceCount(m_control));
    const bool exists = position >= 0 && position < count;
    const int meaning = exists && m_options.toValue ? m_options.toValue(position) : position;
    // Several values may share a position. If 4 and 5 both lead to entry 1 and that entry means 4,
    // a 5 gets an entry of its own with its raw value. The index -1 asks for that entry.
    if (exists && m_options.numbersAliases && meaning != value)
      m_list.SelectIndexOrPlaceholder(
          value, -1, ToWx(WithRawValue(FromWx(GetChoiceString(m_control, position)), meaning, value)));
    else
      m_list.SelectIndexOrPlaceholder(value, position, exists ? wxString() : m_options.unlisted(value));
  } else {
    MoveTo(position);
  }
  // Asked back from the control, which may stand elsewhere than at `position`, such as on an extra
  // entry at the end.
  m_shownPosition = GetPosition();
  m_shownValue = value;
}

void EditorField::FillList() {
  if (m_kind != Kind::List) return;
  // m_items doesn't contain the extra entry, so it has to go before the lists can be treated as
  // equal.
  m_list.RemoveExtraItem();
  if (!m_options.items) return;
  wxArrayString items = m_options.items();
  // Equal items are not set again, which spares the work for long lists.
  if (items == m_items) return;
  m_list.SetItems(items);
  m_items = std::move(items);
}

void EditorField::RefreshList() {
  if (m_kind != Kind::List || !m_options.items) return;
  // Read before the list is filled, since filling can lose the selection and the raw value with
  // it.
  const int value = GetValue();
  FillList();
  if (value != kNone) ShowValue(value);
}

void EditorField::RestartList() {
  if (m_kind != Kind::List) return;
  FillList();
  // The old value has no meaning in the new list, so the field starts at its first entry.
  SetPosition(0);
}

// Genes

ShownValue EditorField::ReadGene(const Gene& gene) const {
  if (m_options.value.read) return {m_options.value.read(gene), {}};
  if (!m_descriptor || !m_descriptor->getter) return {};
  const std::any value = m_descriptor->getter(&gene);
  // A text field is compared by its text and keeps the number 0.
  if (m_kind != Kind::Text) return {ToNumber(value, GetFormat()), {}};
  if (const auto* text = std::any_cast<std::string>(&value)) return {0, ToWx(*text)};
  return {0, m_descriptor->formatter ? ToWx(m_descriptor->formatter(value, &gene)) : wxString()};
}

void EditorField::Load(const Gene& gene) {
  // Holds the value as the gene has it, before any limit is applied for the control.
  m_inGene = ReadGene(gene);
  if (m_kind == Kind::Text) {
    UpdateControlFromGene(m_control, *m_descriptor, &gene);
  } else if (m_kind != Kind::Own) {
    FillList();
    // With limitsValue and a maximum of 255, a 300 is loaded as 255. Save then finds a difference
    // from the gene and writes the 255, even if the user touched nothing.
    const int value =
        m_options.limitsValue ? std::clamp(m_inGene.number, GetMinimum(), GetMaximum()) : m_inGene.number;
    ShowValue(value);
    m_toldValue = value;
  }
}

void EditorField::LoadNeutral() {
  FillList();
  // Needs options.neutral to be set. The neutral value is a position, not a value for toPosition.
  SetPosition(*m_options.neutral);
}

void EditorField::Save(Gene& gene) const {
  if (m_kind == Kind::Own || (m_descriptor && m_descriptor->readOnly)) return;
  if (m_kind == Kind::Text) return SaveControlToGene(m_control, *m_descriptor, &gene);
  // kNone stands for nothing that could be stored, such as a list without a selection, and leaves
  // the gene alone.
  const int value = GetValue();
  // A gene that has the value already may hold it more exactly than the control can say.
  if (value == kNone || value == ReadGene(gene).number) return;
  // A write function of the editor goes before the registry's setter, which needs the value in the
  // type that its getter returns.
  if (m_options.value.write)
    m_options.value.write(gene, value);
  else if (m_descriptor && m_descriptor->setter)
    m_descriptor->setter(&gene, ToAny(value, m_descriptor->getter(&gene), GetFormat()));
}

// The user

bool EditorField::IsMistyped() const {
  // What is typed in a disabled control is not judged, so it can't keep the editor open.
  if (!m_row.textBox || !m_control->IsEnabled()) return false;
  const wxString text = m_row.textBox->GetValue();
  // A text that the program has put there is accepted even when it lies outside the range.
  if (text == m_row.formatter(m_row.slider ? m_row.slider->GetValue() : m_lastPosition)) return false;
  const int typed = m_row.parser(text);
  return typed == kInvalidText || typed < GetMinimum() || typed > GetMaximum();
}

std::pair<wxString, wxString> EditorField::DescribeError() const {
  wxString name = m_options.label ? *m_options.label : m_descriptor ? ToWx(m_descriptor->label) : wxString();
  if (name.EndsWith(wxS(":"))) name.RemoveLast();
  // The formatter writes the limits in the form that the box itself uses, such as fractions
  // instead of byte positions.
  const wxString text = name + wxS(" must be between ") + m_row.formatter(GetMinimum()) + wxS(" and ") +
                        m_row.formatter(GetMaximum());
  return {m_options.errorTitle.empty() ? wxString(wxS("Invalid Input")) : m_options.errorTitle,
          m_options.errorText.empty() ? text : m_options.errorText};
}

void EditorField::Commit() {
  if (m_kind == Kind::Spin) return OnChosen();
  if (!m_row.textBox || !m_control->IsEnabled()) return;
  // A row with a commit function of its own settles its text itself.
  if (m_row.commit) return m_row.commit();
  if (IsMistyped()) return;
  const wxString typed = m_row.textBox->GetValue();
  // Writes the text again in the formatter's form, so the box shows what will be stored.
  MoveTo(GetPosition());
  // MoveTo sends no event for the rewritten text, so the move is reported here.
  if (m_row.textBox->GetValue() != typed) OnMoved();
  OnChosen();
}

// Unticking a box that stood for 7 and ticking it again gives 1, because the 7 is dropped on the
// way. A list keeps it: going back to its extra entry brings the raw value back.
void EditorField::OnMoved() {
  // The place no longer stands for a value that it could not show.
  if (m_kind != Kind::List && GetPosition() != m_shownPosition) m_shownPosition = kNone;
  if (m_onMoved) m_onMoved(*this);
}

void EditorField::OnChosen() {
  const int value = GetValue();
  if (value == m_toldValue) return;
  // Updated before the callback runs, so that a call from inside it with the same value ends at
  // the check above. The callback gets the earlier value to compare with.
  const int lastValue = std::exchange(m_toldValue, value);
  if (m_onChosen) m_onChosen(*this, lastValue);
}
