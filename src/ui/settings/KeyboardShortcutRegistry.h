#pragma once
#include <wx/string.h>
#include <map>
#include <string>
#include <string_view>
#include "ui/settings/Commands.h"

struct PreferenceOptions;
class wxFrame;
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

// A command's shortcut under given preferences; empty for none.
wxString GetShortcut(const PreferenceOptions& preferences, const ProgramCommand& command);
void SetShortcut(PreferenceOptions& preferences, const ProgramCommand& command, const wxString& shortcut);

// The shortcuts that are in force. GUI thread only.
class KeyboardShortcutRegistry {
 public:
  static KeyboardShortcutRegistry& Get();

  void LoadFromPreferences(const PreferenceOptions& preferences);

  // The command's shortcut now; empty for none.
  wxString GetShortcut(std::string_view identifier) const;
  // The text with its shortcut behind it, as a menu item wants it.
  wxString GetMenuLabel(std::string_view identifier, const wxString& text) const;
  // Whether a key-down event is the command's shortcut.
  bool Matches(std::string_view identifier, const wxKeyEvent& event) const;

  // Labels, help texts and accelerators of one main window. Call it when the menu bar is built, and for every
  // open main window after shortcuts changed.
  void RefreshMenuShortcuts(wxFrame& window) const;

 private:
  KeyboardShortcutRegistry();
  std::map<std::string_view, wxString> m_shortcuts;
};
