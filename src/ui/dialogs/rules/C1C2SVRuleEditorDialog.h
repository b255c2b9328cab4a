#pragma once
#include <wx/string.h>

class wxWindow;
struct C1C2SVRule;

// Lets the user edit a rule of a Creatures 1 or 2 lobe, which takes the form of that game. False, with the
// rule as it was, when the user cancelled.
bool EditC1C2SVRule(wxWindow* parent, C1C2SVRule& rule, int game, const wxString& title);
