#pragma once
class wxWindow;
class Preferences;

// Opens the preferences. After every apply, and after a Cancel that discards changes, the parent gets a menu
// command with the id wxID_APPLY. Gives wxID_OK or wxID_CANCEL.
int ShowPreferencesDialog(wxWindow* parent, Preferences& preferences);
