#pragma once
#include <wx/scrolwin.h>

// A page of controls that scrolls vertically. It brings the control into view that the keyboard leads to. The
// toolkit would bring its whole group, also under the mouse, and a button that moves away loses the click.
class ScrolledPage : public wxScrolledWindow {
 public:
  ScrolledPage(wxWindow* parent, const wxSize& size, int step);

 private:
  bool ShouldScrollToChildOnFocus(wxWindow*) override { return false; }
  void ShowFocus();
};
