/*
 * Scrolls a focused child into view unless a mouse press moved the focus. The focus event triggers
 * a measurement in client pixels, which is then converted to whole scroll units.
 */
#include "ui/widgets/ScrolledPage.h"

#include <gtk/gtk.h>

#include <algorithm>
#include <memory>

namespace {

// GTK hands out a copy of the current event, or null outside of one, and the copy must be freed.
bool IsMousePressed() {
  const std::unique_ptr<GdkEvent, void (*)(GdkEvent*)> event(gtk_get_current_event(), [](GdkEvent* each) {
    if (each) gdk_event_free(each);
  });
  return event && event->type == GDK_BUTTON_PRESS;
}

}  // namespace

ScrolledPage::ScrolledPage(wxWindow* parent, const wxSize& size, int step)
    : wxScrolledWindow(parent, wxID_ANY, wxDefaultPosition, size, wxVSCROLL) {
  SetScrollRate(0, step);
  Bind(wxEVT_CHILD_FOCUS, [this](wxChildFocusEvent& event) {
    event.Skip();
    if (!IsMousePressed()) ShowFocus();
  });
}

void ScrolledPage::ShowFocus() {
  const wxWindow* control = FindFocus();
  if (!control || !IsDescendant(FindFocus())) return;
  if (GetClientSize().GetHeight() < control->GetSize().GetHeight()) return;  // still without a size
  int step = 0;
  GetScrollPixelsPerUnit(nullptr, &step);
  const int top = ScreenToClient(control->GetScreenPosition()).y - step;
  const int below = top + control->GetSize().GetHeight() + 2 * step - GetClientSize().GetHeight();
  const int distance = top < 0 ? top : std::max(below, 0);
  // Both distances include a margin of one step, and rounding goes away from zero so that it is
  // fully visible. With a step of 10, 25 pixels too low scrolls 3 units down, and -5 scrolls 1
  // unit up.
  if (distance != 0) Scroll(-1, GetViewStart().y + (distance + (distance > 0 ? step - 1 : 1 - step)) / step);
}
