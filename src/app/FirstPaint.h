#pragma once
class wxFrame;

// Brings an empty frame to the screen before its contents are built, so that a program that starts is there
// at once. For the time before the main loop only: it lets GTK work off what comes in.
void ShowBeforeFilling(wxFrame& frame);
