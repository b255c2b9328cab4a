/*
 * Creates slider rows and keeps slider and text box in step. A slider move goes through the
 * formatter into the text. Typed text goes through the parser to the slider, and is itself
 * rewritten only by a commit: on Enter, on leaving the box or through row.commit. The handlers
 * each hold a copy of one RowLink, and the copies share the typing state through a pointer.
 */
#include "ui/widgets/SliderControlUtils.h"

#include <wx/sizer.h>
#include <wx/stattext.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "model/core/ModelSettings.h"
#include "ui/widgets/ControlRow.h"

namespace SliderControlUtils {
namespace {

constexpr int kBorder = 2;
constexpr int kByteMaximum = 255;
constexpr int kSignedMaximum = 248;  // zero is at 124
constexpr int kSignedZero = 124;

// The lower bound is exclusive because the least int is kInvalidText itself. ToLong comes first in
// the condition, as `value` is not set before it succeeds. "2147483648" is too large for an int
// and gives kInvalidText.
int ParseInteger(const wxString& text) {
  long value;
  wxString trimmed = text;
  trimmed.Trim().Trim(false);
  const bool valid = trimmed.ToLong(&value) && value > std::numeric_limits<int>::min() &&
                     value <= std::numeric_limits<int>::max();
  return valid ? static_cast<int>(value) : kInvalidText;
}

// The position for a number, given its place between the least and the greatest number.
int ParseFraction(wxString text, double least, double greatest,
                  const std::function<double(double)>& toPosition) {
  double number;
  text.Trim().Trim(false);
  // Infinity and NaN are refused before the clamp, since converting NaN to int is undefined. A
  // finite number out of range is pulled to the nearer end: "1.7" counts as 1 where 1 is the
  // greatest. The cast drops decimals, so rounding is up to toPosition.
  if (!text.ToCDouble(&number) || !std::isfinite(number)) return kInvalidText;
  return static_cast<int>(toPosition(std::clamp(number, least, greatest)));
}

// Asked once when a formatter or parser is made, not at each use, so an existing row keeps its
// format when the setting changes.
FormatType ResolveFormat(FormatType format) {
  const bool asByte = format == FormatType::ByteFraction || format == FormatType::SignedByteFraction;
  return asByte && ModelSettings::Get().bytesInsteadOfFloats ? FormatType::Integer : format;
}

wxSize GetTextBoxSize(const wxSize& wanted) {
  if (wanted.x == 60 && wanted.y == wxDefaultCoord) return {80, wxDefaultCoord};
  if (wanted.x > 0 && wanted.x < 60) return {60, wxDefaultCoord};
  return wanted;
}

// What the controls do to each other. Texts are changed without events, so no handler answers another.
class RowLink {
 public:
  explicit RowLink(const SliderWithTextBox& row) : m_row(row) {}

  // The slider already holds its final value here, so one event is both a change and an outcome.
  void OnSliderMoved() const {
    UpdateSliderText(m_row);
    TellChange();
    TellCommit();
  }

  // Leaves the text alone, as rewriting it would disturb the typing. A text that is no value or
  // out of range moves nothing.
  void OnTyping() const {
    const int position = m_row.parser(m_row.textBox->GetValue());
    if (!IsInRange(position)) return;
    // A new start is taken only if something other than typing put the slider where it is. With a
    // range of 0 to 255 and the slider at 7, typing "256" passes 2 and 25 while start stays 7;
    // Commit then refuses 256, finds the slider at 25 as reached, and puts it back to 7.
    if (m_row.slider->GetValue() != m_typing->reached) m_typing->start = m_row.slider->GetValue();
    m_row.slider->SetValue(position);
    m_typing->reached = position;
    TellChange();
  }

  // An untouched text says less than the slider knows, so it moves nothing.
  void Commit() const {
    const wxString text = m_row.textBox->GetValue();
    // With PercentOfMax and a maximum of 255, position 100 shows as "39%", which would parse to
    // 99. The comparison keeps such a slider at 100, yet still reports the end of earlier typing.
    if (text == m_row.formatter(m_row.slider->GetValue())) return EndTyping();
    const int position = m_row.parser(text);
    const int before = m_row.slider->GetValue();
    if (IsInRange(position))
      m_row.slider->SetValue(position);
    else if (before == m_typing->reached)
      m_row.slider->SetValue(m_typing->start);
    // Comes before the callbacks, so that they find text and slider in agreement.
    UpdateSliderText(m_row);
    if (IsInRange(position) || m_row.slider->GetValue() != before) TellChange();
    EndTyping();
  }

 private:
  bool IsInRange(int position) const {
    return position >= m_row.slider->GetMin() && position <= m_row.slider->GetMax();
  }
  void EndTyping() const {
    // The state is cleared before onCommit runs. When Enter has committed and the box then loses
    // focus, the second commit finds nothing pending and stays silent.
    if (std::exchange(m_typing->reached, kInvalidText) != kInvalidText) TellCommit();
  }
  void TellCommit() const {
    if (m_row.onCommit) m_row.onCommit();
  }
  void TellChange() const {
    if (m_row.onChange) m_row.onChange();
  }

  // The slider follows every digit. When "256" turns out to be no value, it must not stay at 25.
  struct Typing {
    int start = kInvalidText;    // where the slider stood before
    int reached = kInvalidText;  // where typing has brought it
  };
  SliderWithTextBox m_row;
  // Shared, because each handler owns a copy of the link and all must see the same typing.
  std::shared_ptr<Typing> m_typing = std::make_shared<Typing>();
};

void BindRow(SliderWithTextBox& row) {
  // The link copies the row, so callbacks, formatter and parser must be in place by now; later
  // changes to them in `row` go unheard.
  const RowLink link(row);
  row.commit = [link] { link.Commit(); };
  row.slider->Bind(wxEVT_SLIDER, [link](wxCommandEvent& event) {
    link.OnSliderMoved();
    event.Skip();
  });
  row.textBox->Bind(wxEVT_TEXT, [link](wxCommandEvent& event) {
    link.OnTyping();
    event.Skip();
  });
  row.textBox->Bind(wxEVT_TEXT_ENTER, [link](wxCommandEvent&) { link.Commit(); });
  row.textBox->Bind(wxEVT_KILL_FOCUS, [link, box = row.textBox](wxFocusEvent& event) {
    event.Skip();
    // The focus is still moving during the event, so the check waits until the new holder is
    // known. Without any focused window the row commits too.
    box->CallAfter([link] {
      // An OK button that is being pressed judges what was typed, not what the row makes of it.
      const wxWindow* focused = wxWindow::FindFocus();
      if (!focused || focused->GetId() != wxID_OK) link.Commit();
    });
  });
}

}  // namespace

std::function<wxString(int)> MakeFormatter(FormatType format, int maximum) {
  // At least 1, so that a maximum of 0 doesn't divide by zero.
  const float scale = static_cast<float>(std::max(maximum, 1));
  switch (ResolveFormat(format)) {
    case FormatType::FractionOfMax:
      return [scale](int position) { return wxString::Format(wxS("%.3f"), position / scale); };
    case FormatType::PercentOfMax:
      return [scale](int position) { return wxString::Format(wxS("%.0f%%"), position / scale * 100.0f); };
    case FormatType::ByteFraction:
      return [](int position) { return wxString::Format(wxS("%.3f"), position / double{kByteMaximum}); };
    case FormatType::SignedByteFraction:
      return [](int position) {
        // Position 0 gives -1.000, 124 gives 0.000 and 248 gives 1.000; higher positions stay at
        // 1.000.
        const double value = std::clamp(position, 0, kSignedMaximum) / double{kSignedZero} - 1.0;
        return wxString::Format(wxS("%.3f"), value);
      };
    default:
      return [](int position) { return wxString::Format(wxS("%d"), position); };
  }
}

std::function<int(const wxString&)> MakeParser(FormatType format, int maximum) {
  switch (ResolveFormat(format)) {
    case FormatType::FractionOfMax:
      return [maximum](const wxString& text) {
        return ParseFraction(text, 0, 1, [maximum](double value) { return std::round(value * maximum); });
      };
    case FormatType::PercentOfMax:
      return [maximum](wxString text) {
        text.Replace(wxS("%"), wxString());
        // A hair more, because 29 of 100 is a little less than 0.29 in binary.
        return ParseFraction(text, 0, 100,
                             [maximum](double value) { return maximum * (value / 100) + 1e-9; });
      };
    case FormatType::ByteFraction:
      return [](const wxString& text) {
        // The cast in ParseFraction cuts, so the added half rounds to the nearest: "0.502" gives
        // 128.51 and so 128.
        return ParseFraction(text, 0, 1, [](double value) { return value * kByteMaximum + 0.5; });
      };
    case FormatType::SignedByteFraction:
      return [](const wxString& text) {
        // The sum is never negative, as the value is at least -1, so cutting rounds properly here
        // too: "-0.25" gives 93.5 and so 93.
        return ParseFraction(text, -1, 1, [](double value) { return (value + 1) * kSignedZero + 0.5; });
      };
    default:
      return ParseInteger;
  }
}

wxSizer* CreateSliderWithTextBox(wxWindow* parent, const wxString& label, wxWindowID sliderId,
                                 wxWindowID textBoxId, int minimum, int maximum, int initial,
                                 SliderWithTextBox& row, FormatType format, const wxSize& sliderSize,
                                 const wxSize& textBoxSize, int labelWidth, LabelPosition labelPosition,
                                 long sliderStyle) {
  const int border = parent->FromDIP(kBorder);
  const bool above = labelPosition == LabelPosition::Above;
  auto* controls = new wxBoxSizer(wxHORIZONTAL);
  // With the label on the left both names mean one sizer, which is why `controls` is added to
  // `whole` only in the other case.
  wxSizer* whole = above ? new wxBoxSizer(wxVERTICAL) : controls;
  if (!label.empty()) {
    auto* text = new wxStaticText(parent, wxID_ANY, wxString());
    // SetLabelText shows an "&" as it is, where the constructor would take it for a mnemonic.
    text->SetLabelText(label);
    if (!above) text->SetMinSize(parent->FromDIP(wxSize(labelWidth, -1)));
    whole->Add(text, 0, above ? wxALL : wxALL | wxALIGN_CENTRE_VERTICAL, border);
  }
  if (above) whole->Add(controls, 0, wxEXPAND);

  row.slider = new wxSlider(parent, sliderId, initial, minimum, maximum, wxDefaultPosition,
                            parent->FromDIP(sliderSize), sliderStyle);
  row.textBox = new wxTextCtrl(parent, textBoxId, wxS("0"), wxDefaultPosition,
                               parent->FromDIP(GetTextBoxSize(textBoxSize)), wxTE_PROCESS_ENTER);
  LeaveRoomFor(*row.textBox, wxS("0.000"));
  controls->Add(row.slider, 1, wxALL, border);
  controls->Add(row.textBox, 0, wxALL | wxALIGN_CENTRE_VERTICAL, border);

  row.minValue = minimum;
  row.maxValue = maximum;
  if (!row.formatter) row.formatter = MakeFormatter(format, maximum);
  if (!row.parser) row.parser = MakeParser(format, maximum);
  UpdateSliderText(row);
  // Last, because the link copies the finished row.
  BindRow(row);
  return whole;
}

}  // namespace SliderControlUtils

void UpdateSliderText(const SliderControlUtils::SliderWithTextBox& row) {
  // SetValue would send wxEVT_TEXT, and OnTyping would then read the rounded text back into the
  // slider.
  if (row.textBox && row.formatter) row.textBox->ChangeValue(row.formatter(row.slider->GetValue()));
}
