/*
 * Wraps a warning into a label that shows only while it has text. Repeating the last text returns
 * early and spares the caller a new layout.
 */
#include "ui/widgets/WarningText.h"

#include <wx/textwrapper.h>

#include "ui/widgets/ThemeColours.h"

namespace {

// The toolkit's own way of wrapping a label loses every "&" in it.
struct Lines : wxTextWrapper {
  wxString text;
  void OnOutputLine(const wxString& line) override { text += line; }
  void OnNewLine() override { text += '\n'; }
};

}  // namespace

WarningText::WarningText(wxWindow* parent) : wxStaticText(parent, wxID_ANY, wxString()) {
  FollowTheme(*this, [this] { SetForegroundColour(AdjustTextColourForTheme(*wxRED)); });
  Hide();
}

bool WarningText::Warn(const wxString& text, int width) {
  if (text == m_text) return false;
  m_text = text;
  Lines lines;
  lines.Wrap(this, text, width);
  // Escapes each "&", so that none is taken for a mnemonic.
  SetLabelText(lines.text);
  Show(!text.empty());
  return true;
}
