#pragma once
class wxBookCtrlBase;

// The desktop gives a new window its size only after it is shown. Until then pages would be laid out one
// pixel wide, and some controls never recover from that. Call this right after making a notebook.
void LayOutPagesBeforeFirstAllocation(wxBookCtrlBase* book);
