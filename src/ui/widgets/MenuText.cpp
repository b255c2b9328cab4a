/*
 * Turns control characters into spaces, because a tab would start a shortcut, then trims and
 * escapes ampersands.
 */
#include "ui/widgets/MenuText.h"

#include <wx/control.h>

wxString MenuText(const wxString& name, const wxString& fallback) {
  wxString text = name;
  for (auto character : text)
    if (wxIscntrl(character)) character = ' ';
  text.Trim().Trim(false);
  return wxControl::EscapeMnemonics(text.empty() ? fallback : text);
}
