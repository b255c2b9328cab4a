#pragma once
#include <wx/gdicmn.h>
#include <wx/slider.h>
#include <wx/string.h>
#include <wx/textctrl.h>

#include <functional>
#include <limits>

class wxSizer;

// A slider and a text box that show the same value.
namespace SliderControlUtils {

constexpr int kInvalidText = std::numeric_limits<int>::min();

struct SliderWithTextBox {
  wxSlider* slider = nullptr;
  wxTextCtrl* textBox = nullptr;
  int minValue = 0;  // at the start; the slider knows its present range
  int maxValue = 0;
  std::function<wxString(int)> formatter;  // this and the next follow the format unless set before creating
  std::function<int(const wxString&)> parser;  // kInvalidText for a text that is no value
  // For the user's changes; set them before creating. The first hears each digit, the second only the outcome:
  // when the slider was moved or the text box was left.
  std::function<void()> onChange;
  std::function<void()> onCommit;
  std::function<void()> commit;  // takes a typed number as leaving the text box does
};

enum class FormatType : int {
  Integer = 0,
  FractionOfMax = 1,       // 0.000 to 1.000
  PercentOfMax = 2,        // 50%
  ByteFraction = 3,        // 0 to 255 as 0.000 to 1.000
  SignedByteFraction = 4,  // 0 to 248 as -1.000 to 1.000
};
enum class LabelPosition : int { Left = 0, Above = 1 };

// Fills `row` and gives the sizer with the controls. A text box narrower than its texts is widened.
wxSizer* CreateSliderWithTextBox(wxWindow* parent, const wxString& label, wxWindowID sliderId,
                                 wxWindowID textBoxId, int minimum, int maximum, int initial,
                                 SliderWithTextBox& row, FormatType format,
                                 const wxSize& sliderSize = wxDefaultSize,
                                 const wxSize& textBoxSize = wxSize(60, -1), int labelWidth = -1,
                                 LabelPosition labelPosition = LabelPosition::Left,
                                 long sliderStyle = wxSL_HORIZONTAL);

// The two directions of a format.
std::function<wxString(int)> MakeFormatter(FormatType format, int maximum);
std::function<int(const wxString&)> MakeParser(FormatType format, int maximum);

}  // namespace SliderControlUtils

// Writes the slider's value into the text box, after code has moved the slider. Sends no event.
void UpdateSliderText(const SliderControlUtils::SliderWithTextBox& row);
