#pragma once
#include <wx/textctrl.h>

#include <functional>

// Lets a text box take only some characters. `accept` gives the character to use in place of a typed or
// pasted one, or 0 for none.
void LimitCharacters(wxTextCtrl& box, std::function<wxUniChar(wxUniChar)> accept);
