/*
 * Turns a real mouse wheel over each kind of value control on a scrolling page. While the page can
 * scroll, the wheel must move the page and leave the value alone, even if the control has the
 * focus. Once everything fits, the wheel may change the value, but only of the focused control.
 * Every control starts at 4 in a range of 0 to 9 or a list of nine, so a step in either direction
 * would show.
 */
#include "ui/widgets/MouseWheel.h"

#include <wx/scrolwin.h>
#include <wx/slider.h>
#include <wx/spinctrl.h>
#include <wx/uiaction.h>

#include <cstdlib>

#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FieldControls.h"

namespace {

wxWindow* CreateList(wxWindow* parent, int kind) {
  TestPreferences preferences;
  preferences.comboBoxImplementation = kind;
  return CreateChoiceControlWithSelection(parent, wxID_ANY, wxArrayString(9, wxS("Entry")), 4);
}

const struct {
  const char* name;
  wxWindow* (*create)(wxWindow* parent);
  // False for the control that ignores the wheel even when it is focused and the page cannot
  // scroll.
  bool followsWheel = true;  // at all
} kControls[] = {
    {"custom list", [](wxWindow* parent) { return CreateList(parent, 1); }},
    {"standard list", [](wxWindow* parent) { return CreateList(parent, 2); }, false},
    {"native list", [](wxWindow* parent) { return CreateList(parent, 3); }},
    {"slider", [](wxWindow* parent) -> wxWindow* { return new wxSlider(parent, wxID_ANY, 4, 0, 9); }},
    {"labelled slider",
     [](wxWindow* parent) -> wxWindow* {
       return new wxSlider(parent, wxID_ANY, 4, 0, 9, wxDefaultPosition, wxDefaultSize, wxSL_LABELS);
     }},
    {"number box",
     [](wxWindow* parent) -> wxWindow* {
       return new wxSpinCtrl(parent, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize, wxSP_ARROW_KEYS,
                             0, 9, 4);
     }},
};

int GetValue(const wxWindow* control) {
  // Sliders and number boxes are not choice controls and give wxNOT_FOUND here, so their shown
  // number is read instead.
  const int choice = GetChoiceSelection(control);
  return choice == wxNOT_FOUND ? ReadShownValue(control).number : choice;
}

// Up and down would cancel out.
void TurnWheelOver(const wxWindow& window) {
  const wxPoint middle = window.GetScreenRect().GetPosition() + window.GetSize() / 2;
  wxUIActionSimulator().MouseMove(middle);
  Settle();
  // Button 5 is one notch downwards in X11. This needs xdotool to be installed, and the pointer
  // must already be over the control.
  ASSERT_EQ(std::system("xdotool click 5 sleep .05"), 0);
  Settle();
}

}  // namespace

TEST(MouseWheel, ScrollsThePageAndLeavesValuesAlone) {
  LetMouseWheelScrollPages();
  for (const auto& each : kControls) {
    SCOPED_TRACE(each.name);
    wxFrame frame(nullptr, wxID_ANY, wxS("Page"), wxDefaultPosition, wxSize(400, 300));
    frame.Show();
    ASSERT_TRUE(WaitFor([&] { return frame.IsActive(); }));
    auto* page = new wxScrolledWindow(&frame, wxID_ANY, wxDefaultPosition, wxSize(390, 290), wxVSCROLL);
    page->SetScrollRate(0, 5);
    auto* group = new wxPanel(page, wxID_ANY, wxPoint(10, 100), wxSize(300, 60));
    auto* other = new wxButton(page, wxID_ANY, wxS("Other"), wxPoint(10, 20));
    wxWindow* control = each.create(group);
    control->SetSize(10, 5, 250, 50);
    // Far taller than the 290 of the page, so there is room to scroll.
    page->SetVirtualSize(300, 1000);
    Settle();

    control->SetFocus();
    TurnWheelOver(*control);
    EXPECT_TRUE(WaitFor([&] { return page->GetViewStart().y > 0; }));
    EXPECT_EQ(GetValue(control), 4);

    page->Scroll(0, 0);
    // Now shorter than the page, so the wheel has nothing to scroll.
    page->SetVirtualSize(300, 200);
    Settle();
    // With the focus elsewhere, the control under the pointer must still not react.
    other->SetFocus();
    TurnWheelOver(*control);
    EXPECT_EQ(GetValue(control), 4);
    control->SetFocus();
    TurnWheelOver(*control);
    EXPECT_TRUE(WaitFor([&] { return (GetValue(control) != 4) == each.followsWheel; }));
  }
}
