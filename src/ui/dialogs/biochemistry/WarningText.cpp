/*
 * Shows or hides a red, wrapped warning, and tells the caller whether its layout has to be redone.
 */
#include "ui/dialogs/biochemistry/WarningText.h"

#include "ui/widgets/ThemeColours.h"

// The colour is set through FollowTheme, so that it can be adapted when the theme changes. The
// text starts hidden, in step with the empty m_text.
WarningText::WarningText(wxWindow* parent) : wxStaticText(parent, wxID_ANY, wxString()) {
  FollowTheme(*this, [this] { SetForegroundColour(AdjustTextColourForTheme(*wxRED)); });
  Hide();
}

// Compares with m_text and not with the label, because Wrap puts line breaks into the label. The
// label must be set before Wrap. The same text with another width counts as unchanged and isn't
// wrapped again.
bool WarningText::Warn(const wxString& text, int width) {
  if (text == m_text) return false;
  m_text = text;
  SetLabelText(text);
  Wrap(width);
  Show(!text.empty());
  return true;
}
