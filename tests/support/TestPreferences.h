#pragma once
#include "support/files.h"
#include "ui/settings/Preferences.h"

// The application's settings for as long as it lives, kept in a folder of their own.
class TestPreferences : TempFolder, public Preferences {
 public:
  TestPreferences() : Preferences(static_cast<TempFolder&>(*this) / "preferences.ini") { SetCurrent(this); }
};
