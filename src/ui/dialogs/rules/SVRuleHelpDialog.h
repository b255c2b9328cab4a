#pragma once
class wxWindow;

// Explains everything that a rule of this game can consist of.
void ShowSVRuleHelp(wxWindow* parent, int game);
