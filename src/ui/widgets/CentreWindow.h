#pragma once
class wxTopLevelWindow;

// Puts a window that will soon be shown over its parent, or in the middle of the screen without one. Use this
// in place of the window's own Centre, after its size is set.
void CentreWindow(wxTopLevelWindow& window);
