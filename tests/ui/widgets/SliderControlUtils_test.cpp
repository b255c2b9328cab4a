/*
 * Checks the pair of slider and text box that show one value in several formats. Typed text is
 * parsed on Enter, turned into a slider position and written back in the form of that position, so
 * the text may differ from what was typed. Text that cannot be used restores the earlier value.
 * Moving the slider goes the other way and updates the text.
 */
#include "ui/widgets/SliderControlUtils.h"

#include "model/core/ModelSettings.h"
#include "support/gui_test.h"

using namespace SliderControlUtils;

namespace {

class SliderRowTest : public testing::Test {
 protected:
  SliderWithTextBox Make(FormatType format, int maximum, int initial) {
    SliderWithTextBox row;
    row.onChange = [this] { ++m_changes; };
    // The sizer is never given to a window, so it has to be deleted here. The controls belong to
    // the frame and outlive it.
    const std::unique_ptr<wxSizer> layout(CreateSliderWithTextBox(&m_frame, wxS("Amount"), wxID_ANY, wxID_ANY,
                                                                  0, maximum, initial, row, format));
    return row;
  }
  static void Enter(const SliderWithTextBox& row) {
    Send(*row.textBox, wxEVT_TEXT_ENTER, row.textBox->GetId());
  }

  wxFrame m_frame{nullptr, wxID_ANY, wxS("Slider")};
  int m_changes = 0;
};

}  // namespace

TEST_F(SliderRowTest, TakesTypedValuesOfEachFormat) {
  // Some of the sums: 50% of 255 is 127.5 and becomes 127, yet still reads 50%. A byte fraction of
  // 0.3 is 76.5, rounds to 77 and reads 77 / 255 = 0.302. Signed, 124 + 0.3 * 124 = 161.2 gives
  // 161, which reads 37 / 124 = 0.298. 29% of 100 must not fall to 28, although 0.29 * 100 is
  // slightly below 29 in floating point. Too large an integer is refused, but too large a fraction
  // is limited.
  const struct {
    FormatType format;
    int maximum, initial;
    const wchar_t* shown;
    const wchar_t* typed;
    int position;
    const wchar_t* shownThen;
  } cases[] = {
      {FormatType::Integer, 255, 128, L"128", L" 7 ", 7, L"7"},
      {FormatType::Integer, 255, 128, L"128", L"256", 128, L"128"},
      {FormatType::Integer, 255, 128, L"128", L"99999999999", 128, L"128"},
      {FormatType::FractionOfMax, 1000, 504, L"0.504", L"0.0005", 1, L"0.001"},
      {FormatType::PercentOfMax, 255, 0, L"0%", L"50%", 127, L"50%"},
      {FormatType::PercentOfMax, 100, 0, L"0%", L"29", 29, L"29%"},
      {FormatType::ByteFraction, 255, 128, L"0.502", L"0.3", 77, L"0.302"},
      {FormatType::ByteFraction, 255, 128, L"0.502", L"2", 255, L"1.000"},
      {FormatType::ByteFraction, 255, 128, L"0.502", L"x", 128, L"0.502"},
      {FormatType::ByteFraction, 255, 128, L"0.502", L"nan", 128, L"0.502"},
      {FormatType::SignedByteFraction, 248, 124, L"0.000", L"0.3", 161, L"0.298"},
      {FormatType::SignedByteFraction, 248, 124, L"0.000", L"-1", 0, L"-1.000"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(wxString(c.typed).utf8_string());
    const SliderWithTextBox row = Make(c.format, c.maximum, c.initial);
    EXPECT_EQ(row.textBox->GetValue(), c.shown);
    row.textBox->SetValue(c.typed);
    Enter(row);
    EXPECT_EQ(row.slider->GetValue(), c.position);
    EXPECT_EQ(row.textBox->GetValue(), c.shownThen);
  }
}

TEST_F(SliderRowTest, RefusedTextGivesBackTheValueFromBeforeTheTyping) {
  const SliderWithTextBox row = Make(FormatType::Integer, 255, 200);
  // Each SetValue sends a text event as typing would. The valid steps 2 and 25 must not replace
  // 200 as the value to return to.
  for (const wchar_t* typed : {L"2", L"25", L"256"}) row.textBox->SetValue(typed);
  Enter(row);
  EXPECT_EQ(row.slider->GetValue(), 200);
  EXPECT_EQ(row.textBox->GetValue(), wxS("200"));
}

TEST_F(SliderRowTest, LeavingAnUntouchedTextMovesNothing) {
  // 504 of 1000 is shown as 50%. Parsing that text again would move the slider to 500.
  const SliderWithTextBox row = Make(FormatType::PercentOfMax, 1000, 504);
  wxFocusEvent focusLost(wxEVT_KILL_FOCUS);
  row.textBox->ProcessWindowEvent(focusLost);
  Settle();
  EXPECT_EQ(row.slider->GetValue(), 504);
  EXPECT_EQ(m_changes, 0);
}

TEST_F(SliderRowTest, TellsEachMoveOfTheSliderOnce) {
  const SliderWithTextBox row = Make(FormatType::ByteFraction, 255, 0);
  // Setting the value from code sends no event, so the event follows by hand. 51 / 255 is 0.200,
  // and writing that text must not count as a second change.
  row.slider->SetValue(51);
  Send(*row.slider, wxEVT_SLIDER, row.slider->GetId());
  EXPECT_EQ(row.textBox->GetValue(), wxS("0.200"));
  EXPECT_EQ(m_changes, 1);
}

TEST_F(SliderRowTest, ShowsBytesToThoseWhoPreferThem) {
  // A global setting, reset below for the other tests. It replaces the signed fraction by the
  // plain byte but leaves percentages alone.
  ModelSettings::Get().bytesInsteadOfFloats = true;
  EXPECT_EQ(Make(FormatType::SignedByteFraction, 248, 124).textBox->GetValue(), wxS("124"));
  EXPECT_EQ(Make(FormatType::PercentOfMax, 100, 50).textBox->GetValue(), wxS("50%"));
  ModelSettings::Get().bytesInsteadOfFloats = false;
}
