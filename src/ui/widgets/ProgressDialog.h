#pragma once
#include <wx/dialog.h>

class wxGauge;
class wxStaticText;

// A status line and a bar, shown while something long runs. It goes away only when its owner destroys it. An
// owner that handles events meanwhile disables the other windows.
class ProgressDialog : public wxDialog {
 public:
  ProgressDialog(wxWindow* parent, const wxString& title);

  void SetStatus(const wxString& text);      // on the screen at once
  void SetProgress(int value, int maximum);  // a maximum of 0 leaves the bar as it is
  void Pulse();                              // for steps of unknown length

 private:
  wxStaticText* m_status;
  wxGauge* m_gauge;
  int m_range = 100;
};
