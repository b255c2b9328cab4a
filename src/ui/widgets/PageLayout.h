#pragma once
class wxBookCtrlBase;
class wxFrame;

// The desktop gives a new window its size only after it is shown. Until then pages would be laid out one
// pixel wide, and some controls never recover from that. Call this right after making a notebook.
void LayOutPagesBeforeFirstAllocation(wxBookCtrlBase* book);

// Without this a frame is laid out once with no room at all, and GTK complains about the menu bar and
// notebook.
void GiveSizeBeforeShowing(wxFrame& frame);
