#pragma once
#include <wx/stattext.h>

// A red text among the controls, which most of the time isn't there.
class WarningText : public wxStaticText {
 public:
  explicit WarningText(wxWindow* parent);

  // Empty for none. The width is that of a line. True when the window has to be fitted again.
  bool Warn(const wxString& text, int width);

 private:
  wxString m_text;
};
