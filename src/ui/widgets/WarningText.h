#pragma once
#include <wx/stattext.h>

// Red words below the controls that they speak of; hidden while there is nothing to say.
class WarningText : public wxStaticText {
 public:
  explicit WarningText(wxWindow* parent);

  // In lines of at most this width. True when the text has changed, and with it the layout.
  bool Warn(const wxString& text, int width);

 private:
  wxString m_text;
};
