#pragma once
#include <wx/string.h>
#include <map>
#include <string>
#include <string_view>
#include "ui/settings/Commands.h"

struct PreferenceOptions;
class wxFrame;
class wxKeyEvent;

// A key with its modifiers; the modifiers are the toolkit's wxMOD_ and wxACCEL_ flags for Alt, Ctrl and
// Shift.
struct ParsedShortcut {
  bool success = false;
  int modifiers = 0;
  int keyCode = 0;
};

// "Ctrl+Shift+N" and what people write for it.
ParsedShortcut ParseShortcut(const wxString& text);
// The text of a key that was pressed, empty for one that has none (number pad, media keys).
wxString FormatShortcut(int modifiers, int keyCode);

// The shortcuts of all commands: their defaults and what the user changed. GUI thread only.
class KeyboardShortcutRegistry {
 public:
  static KeyboardShortcutRegistry& Get();

  // The command's shortcut now; empty for none.
  wxString GetShortcut(std::string_view identifier) const;
  // The text with its shortcut behind it, as a menu item wants it.
  wxString GetMenuLabel(std::string_view identifier, const wxString& text) const;
  // Whether a key-down event is the command's shortcut.
  bool Matches(std::string_view identifier, const wxKeyEvent& event) const;

  void LoadFromPreferences(const PreferenceOptions& preferences);

  // Labels, help texts and accelerators of one main window. Call it when the menu bar is built, and for every
  // open main window after shortcuts changed.
  void RefreshMenuShortcuts(wxFrame& window) const;

 private:
  std::map<std::string, wxString, std::less<>> m_overrides;  // an empty text: no shortcut
};

// How keyBindings of the preferences store a command whose shortcut the user took away.
inline constexpr const wchar_t* kNoShortcut = L"None";
