#pragma once
#include <wx/colour.h>

// Whether windows are dark now, by the program's own choice or the desktop's.
bool IsDarkTheme();

// A background colour made for dark text, as it should be behind the present one.
wxColour AdjustColourForTheme(const wxColour& colour);
// The colour of a text made for a light window, as it can be read on the present one.
wxColour AdjustTextColourForTheme(const wxColour& colour);
// Text that stands for something to click.
wxColour GetThemeLinkColour();
// Text that explains, less important than the rest.
wxColour GetNoteColour();

// The program's own choice of appearance: 1 light, 2 dark, anything else as the desktop has it. False when
// the desktop doesn't leave the choice. Open windows get a wxSysColourChangedEvent.
bool SetApplicationTheme(int theme);
int GetApplicationTheme();
