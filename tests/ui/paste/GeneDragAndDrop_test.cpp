#include "ui/editor/GeneDragAndDrop.h"

#include <cstdlib>
#include <thread>

#include "ListWindow.h"
#include "support/gui_test.h"
#include "ui/editor/VirtualGeneListCtrl.h"

namespace {

void ShowWindow(ListWindow& window, const wxPoint& place) {
  window.SetSize({place, wxSize(600, 500)});
  window.Show();
  ASSERT_TRUE(WaitFor([&] { return window.panel->GetList().IsShownOnScreen() && window.IsActive(); }));
  Settle();
}

wxPoint FindRow(ListWindow& window, long row) {
  wxRect rect;
  EXPECT_TRUE(window.panel->GetList().GetItemRect(row, rect));
  return window.panel->GetList().ClientToScreen(wxPoint(60, rect.y + rect.height / 2));
}

// With the real pointer. The toolkit runs a loop of its own until the button is up.
void Drag(const wxPoint& from, const wxPoint& to) {
  const auto at = [](const wxPoint& point) {
    return " " + std::to_string(point.x) + " " + std::to_string(point.y);
  };
  std::string command = "xdotool mousemove" + at(from) + " sleep .1 mousedown 1";
  for (int step = 1; step <= 10; ++step)
    command += " sleep .03 mousemove" + at(from + (to - from) * step / 10);
  command += " sleep .1 mouseup 1 sleep .2";
  bool done = false;
  std::jthread pointer([&] {
    EXPECT_EQ(std::system(command.c_str()), 0);
    wxTheApp->CallAfter([&] { done = true; });
  });
  EXPECT_TRUE(WaitFor([&] { return done; }));
  Settle();
}

}  // namespace

TEST(GeneDragAndDrop, MovesGenesWithinTheList) {
  ListWindow window(MakeLetters("ABCDEFGHIJ"));
  ShowWindow(window, {50, 50});
  Drag(FindRow(window, 1), FindRow(window, 6));
  EXPECT_EQ(window.GetOrder(), "ACDEFGBHIJ");
}
