/*
 * Converts shortcuts between text such as "Ctrl+Shift+S" and key codes, and keeps the current
 * shortcut of each command. The free functions GetShortcut and SetShortcut work on the
 * preferences, where a shortcut equal to the default has no entry. LoadFromPreferences copies the
 * results into the registry and then refreshes the open windows that were passed to
 * RefreshMenuShortcuts before. Matches tests a key event against the same table.
 */
#include "ui/settings/KeyboardShortcutRegistry.h"

#include <wx/accel.h>
#include <wx/event.h>
#include <wx/frame.h>
#include <wx/menu.h>
#include <wx/tokenzr.h>

#include <vector>

#include "ui/settings/Preferences.h"

namespace {

// How the preferences keep a shortcut that the user took away.
constexpr const wchar_t* kNoShortcut = L"None";

struct NamedCode {
  const wchar_t* name;
  int code;
};

// The first name of a key is the one that is written.
constexpr NamedCode kKeyNames[] = {
    {L"Enter", WXK_RETURN},  {L"Return", WXK_RETURN}, {L"Space", WXK_SPACE},    {L"Tab", WXK_TAB},
    {L"Esc", WXK_ESCAPE},    {L"Escape", WXK_ESCAPE}, {L"Backspace", WXK_BACK}, {L"Delete", WXK_DELETE},
    {L"Del", WXK_DELETE},    {L"Insert", WXK_INSERT}, {L"Ins", WXK_INSERT},     {L"Home", WXK_HOME},
    {L"End", WXK_END},       {L"PageUp", WXK_PAGEUP}, {L"PgUp", WXK_PAGEUP},    {L"PageDown", WXK_PAGEDOWN},
    {L"PgDn", WXK_PAGEDOWN}, {L"Left", WXK_LEFT},     {L"Right", WXK_RIGHT},    {L"Up", WXK_UP},
    {L"Down", WXK_DOWN},     {L"Plus", '+'},
};

// The first three rows are the spellings that FormatShortcut writes, in this order; the others are
// only read. A new spelling belongs after them.
constexpr NamedCode kModifierNames[] = {
    {L"Ctrl", wxMOD_CONTROL},    {L"Alt", wxMOD_ALT},     {L"Shift", wxMOD_SHIFT},
    {L"Control", wxMOD_CONTROL}, {L"Cmd", wxMOD_CONTROL}, {L"Command", wxMOD_CONTROL},
    {L"Option", wxMOD_ALT},      {L"Opt", wxMOD_ALT},
};
constexpr std::size_t kModifierCount = 3;

// 0 for a name that the table doesn't have.
template <std::size_t Size>
int FindCode(const NamedCode (&table)[Size], const wxString& name) {
  for (const NamedCode& row : table) {
    if (name.IsSameAs(row.name, false)) return row.code;
  }
  // No row of the tables has the code 0, so it can stand for a missing name.
  return 0;
}

int ParseKey(const wxString& name) {
  long number = 0;
  // A lone F is the letter, so only longer names are tried as function keys: "F5" gives WXK_F1 +
  // 4, and "F25" gives 0. If no number follows the F, the name goes on to the table.
  if (name.length() > 1 && (name[0] == 'F' || name[0] == 'f') && name.Mid(1).ToLong(&number)) {
    return number >= 1 && number <= 24 ? WXK_F1 + static_cast<int>(number) - 1 : 0;
  }
  if (name.length() == 1) return wxToupper(name[0]);
  return FindCode(kKeyNames, name);
}

wxString FormatKey(int code) {
  if (code >= WXK_F1 && code <= WXK_F24) return wxString::Format(L"F%d", code - WXK_F1 + 1);
  // The table comes before the printable range, so the plus key is written as Plus. A bare plus
  // sign would be lost when ParseShortcut splits the text.
  for (const NamedCode& row : kKeyNames) {
    if (row.code == code) return row.name;
  }
  return code >= 33 && code <= 126 ? wxString(static_cast<wchar_t>(wxToupper(code))) : wxString();
}

}  // namespace

// Shift alone still types, so only Ctrl and Alt rule text out. The range that starts at WXK_SPACE
// also holds Delete, but not Enter, Tab, Esc, the arrows or the function keys.
bool TypesText(int modifiers, int keyCode) {
  if (modifiers & (wxMOD_CONTROL | wxMOD_ALT)) return false;
  return keyCode == WXK_BACK || (keyCode >= WXK_SPACE && keyCode < WXK_START);
}

// Splits the text at the plus signs and drops empty parts. The last part is the key, and those
// before it must be modifiers. "ctrl + s" gives wxMOD_CONTROL and 'S'; "Ctrl" alone fails, since
// no key has that name.
ParsedShortcut ParseShortcut(const wxString& text) {
  std::vector<wxString> parts;
  for (wxStringTokenizer tokens(text, L"+"); tokens.HasMoreTokens();) {
    const wxString part = tokens.GetNextToken().Trim(true).Trim(false);
    if (!part.empty()) parts.push_back(part);
  }
  if (parts.empty()) return {};
  ParsedShortcut result;
  for (std::size_t i = 0; i + 1 < parts.size(); ++i) {
    const int modifier = FindCode(kModifierNames, parts[i]);
    if (!modifier) return {};
    result.modifiers |= modifier;
  }
  result.keyCode = ParseKey(parts.back());
  result.success = result.keyCode != 0;
  // A failed parse gives a blank result, without the modifiers read so far.
  return result.success ? result : ParsedShortcut();
}

wxString FormatShortcut(int modifiers, int keyCode) {
  const wxString key = FormatKey(keyCode);
  if (key.empty()) return key;
  wxString text;
  // Stops before the alternative spellings, or Ctrl would be written again as Control.
  // "shift+cmd+s", once parsed, comes back as "Ctrl+Shift+S".
  for (std::size_t i = 0; i < kModifierCount; ++i) {
    if (modifiers & kModifierNames[i].code) text += wxString(kModifierNames[i].name) + L"+";
  }
  return text + key;
}

wxString GetShortcut(const PreferenceOptions& preferences, const ProgramCommand& command) {
  const auto found = preferences.keyBindings.find(command.identifier);
  // No entry means the default, the stored word None means no shortcut, and anything else is the
  // user's own choice.
  if (found == preferences.keyBindings.end()) return command.defaultShortcut;
  return found->second == kNoShortcut ? wxString() : found->second;
}

void SetShortcut(PreferenceOptions& preferences, const ProgramCommand& command, const wxString& shortcut) {
  const std::string identifier(command.identifier);
  // Without an entry the command follows its default. Empty text has to be stored as None, because
  // a missing entry would bring the default back.
  if (shortcut == command.defaultShortcut) {
    preferences.keyBindings.erase(identifier);
  } else {
    preferences.keyBindings[identifier] = shortcut.empty() ? wxString(kNoShortcut) : shortcut;
  }
}

KeyboardShortcutRegistry& KeyboardShortcutRegistry::Get() {
  static KeyboardShortcutRegistry registry;
  return registry;
}

KeyboardShortcutRegistry::KeyboardShortcutRegistry() {
  // Fills the table at once, so that lookups work before the user's preferences are loaded.
  LoadFromPreferences(PreferenceOptions());
}

void KeyboardShortcutRegistry::LoadFromPreferences(const PreferenceOptions& preferences) {
  for (const ProgramCommand& command : ShortcutCommands()) {
    // The leading :: is needed, since the member function of the same name hides the free one.
    m_shortcuts[command.identifier] = ::GetShortcut(preferences, command);
  }
  // RefreshMenuShortcuts removes and adds entries in m_windows, so the loop runs over a copy.
  for (const auto& window : std::vector(m_windows)) {
    if (window) RefreshMenuShortcuts(*window);
  }
}

wxString KeyboardShortcutRegistry::GetShortcut(std::string_view identifier) const {
  const auto found = m_shortcuts.find(identifier);
  return found == m_shortcuts.end() ? wxString() : found->second;
}

wxString KeyboardShortcutRegistry::GetMenuLabel(std::string_view identifier, const wxString& text) const {
  wxString shortcut = GetShortcut(identifier);
  wxString modifiers;
  // Only the menu label changes: "Ctrl+Plus" becomes "Ctrl++" there, while the registry keeps the
  // form that ParseShortcut can read.
  if (shortcut.EndsWith(L"+Plus", &modifiers))
    shortcut = modifiers + L"++";  // as the toolkit's menus write it
  return shortcut.empty() ? text : text + L"\t" + shortcut;
}

bool KeyboardShortcutRegistry::Matches(std::string_view identifier, const wxKeyEvent& event) const {
  // Other modifier flags of the event are ignored, but these three must agree exactly: Ctrl+S
  // doesn't match Ctrl+Shift+S.
  constexpr int kCompared = wxMOD_CONTROL | wxMOD_ALT | wxMOD_SHIFT;
  // An unknown identifier or a removed shortcut gives empty text, which fails to parse and so
  // matches no key.
  const ParsedShortcut shortcut = ParseShortcut(GetShortcut(identifier));
  return shortcut.success && shortcut.keyCode == event.GetKeyCode() &&
         shortcut.modifiers == (event.GetModifiers() & kCompared);
}

void KeyboardShortcutRegistry::RefreshMenuShortcuts(wxFrame& window) {
  // Drops closed windows and this window itself before adding it again, so an open window is
  // listed once however often this runs.
  std::erase_if(m_windows, [&](const wxWeakRef<wxFrame>& open) { return !open || open == &window; });
  m_windows.emplace_back(&window);
  std::vector<wxAcceleratorEntry> accelerators;
  for (const ProgramCommand& command : ShortcutCommands()) {
    // Without an id there is no menu item to label and no command for an accelerator to send.
    if (command.menuCommand == CommandId::None) continue;
    if (wxMenuItem* item =
            window.GetMenuBar() ? window.GetMenuBar()->FindItem(command.menuCommand) : nullptr) {
      item->SetItemLabel(GetMenuLabel(command.identifier, command.menuText));
      item->SetHelp(command.help);
    }
    // This doesn't depend on the menu item, so a command can have an accelerator in a window whose
    // menu bar lacks it.
    const ParsedShortcut shortcut = ParseShortcut(GetShortcut(command.identifier));
    // The accelerators come before a text field that has the focus, the menu after it.
    if (shortcut.success && !TypesText(shortcut.modifiers, shortcut.keyCode))
      accelerators.emplace_back(shortcut.modifiers, shortcut.keyCode, command.menuCommand);
  }
  // Added outside the loop, so this entry is there whatever the user's bindings are.
  accelerators.emplace_back(wxACCEL_CTRL, ',', CommandId::Options);
  window.SetAcceleratorTable(wxAcceleratorTable(static_cast<int>(accelerators.size()), accelerators.data()));
}
