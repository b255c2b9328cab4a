#pragma once
#include <wx/window.h>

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

// Runs show() now, and again whenever the window turns dark or light.
template <typename Show>
void FollowTheme(wxWindow& window, Show show) {
  show();
  window.Bind(wxEVT_SYS_COLOUR_CHANGED, [show](wxSysColourChangedEvent& event) {
    show();
    event.Skip();
  });
}

// The program's own choice of appearance: 1 light, 2 dark, anything else as the desktop has it. False when
// the desktop doesn't leave the choice. Open windows get a wxSysColourChangedEvent.
bool SetApplicationTheme(int theme);
int GetApplicationTheme();
