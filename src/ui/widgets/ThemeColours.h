#pragma once
#include <wx/colour.h>

// A colour made for a light background, as it should be on the present one.
wxColour AdjustColourForTheme(const wxColour& colour);
// Text that stands for something to click.
wxColour GetThemeLinkColour();

// The program's own choice of appearance: 1 light, 2 dark, anything else as the desktop has it.
enum class AppearanceResult { Ok, Failure, CannotChange };
AppearanceResult SetApplicationTheme(int theme);
int GetApplicationTheme();
