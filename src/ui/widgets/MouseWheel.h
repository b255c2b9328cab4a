#pragma once

// To be called once, at the start. From then on the mouse wheel scrolls the page in every window, also over a
// drop-down list, a slider or a number box. Their value follows the wheel only where nothing can be scrolled,
// in the control that has the focus.
void LetMouseWheelScrollPages();
