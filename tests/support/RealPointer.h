#pragma once
#include <wx/gdicmn.h>

#include <atomic>
#include <cstdlib>
#include <future>
#include <string>
#include <thread>

#include "support/gui_test.h"

// Waits until the window manager has put the window there and leaves it alone.
inline void ShowWindowAt(wxTopLevelWindow& window, const wxRect& place) {
  using Clock = std::chrono::steady_clock;
  window.Show();
  window.Raise();
  ASSERT_TRUE(WaitFor([&] { return window.IsActive(); }));
  window.SetSize(place);
  const wxRect corner(place.GetPosition(), wxSize(20, 80));
  wxPoint origin;
  auto movedAt = Clock::now();
  ASSERT_TRUE(WaitFor([&] {
    const wxPoint now = window.ClientToScreen(wxPoint(0, 0));
    if (std::exchange(origin, now) != now) movedAt = Clock::now();
    return corner.Contains(now) && Clock::now() - movedAt > std::chrono::milliseconds(200);
  }));
  Settle();
}

// Moves the real pointer, from a thread: the toolkit runs a loop of its own until the button is up. After
// each step the program gets the time to see it.
inline void Drag(const wxPoint& from, const wxPoint& to) {
  const auto act = [](const std::string& action) {
    EXPECT_EQ(std::system(("xdotool " + action + " sleep .03").c_str()), 0);
    auto seen = std::make_shared<std::promise<void>>();
    wxTheApp->CallAfter([seen] { seen->set_value(); });
    seen->get_future().wait_for(std::chrono::seconds(2));
  };
  std::atomic<bool> done = false;
  std::jthread pointer([&] {
    for (int step = 0; step <= 10; ++step) {
      const wxPoint point = from + (to - from) * (step * step) / 100;  // slowly at first, as a hand does
      act("mousemove " + std::to_string(point.x) + " " + std::to_string(point.y));
      if (step == 0) act("mousedown 1");
    }
    act("mouseup 1");
    done = true;
  });
  EXPECT_TRUE(WaitFor([&] { return done.load(); }));
  Settle();
}
