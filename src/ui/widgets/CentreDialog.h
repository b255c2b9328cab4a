#pragma once
class wxDialog;

// Puts a dialog that will soon be shown over its parent, or in the middle of the screen without one. Use this
// in place of the toolkit's Centre, when the controls are there and the size is set.
void CentreDialog(wxDialog& dialog);

// For a dialog that grows while it is open: its buttons must not get below the screen.
void KeepOnScreen(wxDialog& dialog);
