#pragma once
#include <wx/frame.h>
#include <wx/string.h>
#include <wx/weakref.h>

#include <map>
#include <string_view>
#include <vector>

#include "ui/settings/Commands.h"

struct PreferenceOptions;
class wxKeyEvent;

// A key with its modifiers: the toolkit's flags for Alt, Ctrl and Shift.
struct ParsedShortcut {
  bool success = false;
  int modifiers = 0;
  int keyCode = 0;
};

// Reads "Ctrl+Shift+N" and what else people write for it.
ParsedShortcut ParseShortcut(const wxString& text);
// The text of a pressed key, empty for one that has none (number pad, media keys). Other modifiers are
// ignored.
wxString FormatShortcut(int modifiers, int keyCode);
// Whether text fields need the key for themselves. A menu command can't have it.
bool TypesText(int modifiers, int keyCode);

// A command's shortcut under given preferences; empty for none.
wxString GetShortcut(const PreferenceOptions& preferences, const ProgramCommand& command);
void SetShortcut(PreferenceOptions& preferences, const ProgramCommand& command, const wxString& shortcut);

// The shortcuts that are in force. GUI thread only.
class KeyboardShortcutRegistry {
 public:
  static KeyboardShortcutRegistry& Get();

  // Also renews the menus of the windows below.
  void LoadFromPreferences(const PreferenceOptions& preferences);

  // The command's shortcut now; empty for none.
  wxString GetShortcut(std::string_view identifier) const;
  // The text with its shortcut behind it, as a menu item wants it.
  wxString GetMenuLabel(std::string_view identifier, const wxString& text) const;
  // Whether a key-down event is the command's shortcut.
  bool Matches(std::string_view identifier, const wxKeyEvent& event) const;

  // Gives a main window's menu items their labels, help texts and shortcuts, now and whenever these change.
  void RefreshMenuShortcuts(wxFrame& window);

 private:
  KeyboardShortcutRegistry();
  std::map<std::string_view, wxString> m_shortcuts;
  std::vector<wxWeakRef<wxFrame>> m_windows;
};
