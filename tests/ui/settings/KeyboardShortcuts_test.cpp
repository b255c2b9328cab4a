/*
 * Checks that shortcut text survives the way from a user's typing through the stored options to
 * menu labels and key events. ParseShortcut and FormatShortcut are tested as a pair, then their
 * text goes through SetShortcut and LoadFromPreferences into the registry. That registry is one
 * shared object, so the tests that load options into it load default ones before they end.
 */
#include "ui/settings/KeyboardShortcutRegistry.h"

#include "support/gui_test.h"
#include "ui/settings/Preferences.h"

TEST(KeyboardShortcuts, ReadsWhatPeopleWrite) {
  const struct {
    const wchar_t* text;
    // A row that fails expects 0 here as well: "Ctrl+F25" begins with a valid modifier, yet
    // wxMOD_CONTROL must not be left in the result.
    int modifiers;
    int keyCode;  // 0: no shortcut
  } cases[] = {
      {L"Ctrl+Shift+N", wxMOD_CONTROL | wxMOD_SHIFT, 'N'},
      {L" control + shift + n ", wxMOD_CONTROL | wxMOD_SHIFT, 'N'},
      {L"Cmd+S", wxMOD_CONTROL, 'S'},
      {L"Shift+F12", wxMOD_SHIFT, WXK_F12},
      {L"f", 0, 'F'},
      {L"Ctrl+,", wxMOD_CONTROL, ','},
      {L"Ctrl+Plus", wxMOD_CONTROL, '+'},
      {L"Opt+PgDn", wxMOD_ALT, WXK_PAGEDOWN},
      {L"", 0, 0},
      {L"+", 0, 0},
      {L"Ctrl++", 0, 0},
      {L"F0", 0, 0},
      {L"Ctrl+F25", 0, 0},
      {L"Hyper+A", 0, 0},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(wxString(row.text).utf8_string());
    const ParsedShortcut shortcut = ParseShortcut(row.text);
    EXPECT_EQ(shortcut.success, row.keyCode != 0);
    EXPECT_EQ(shortcut.modifiers, row.modifiers);
    EXPECT_EQ(shortcut.keyCode, row.keyCode);
  }
}

TEST(KeyboardShortcuts, WritesEveryKeySoThatItWorksInMenusToo) {
  for (int key = 1; key < WXK_WINDOWS_MENU; ++key) {
    const int modifiers = wxMOD_CONTROL | wxMOD_ALT;
    // Meta goes in but is not expected back: the text names Ctrl and Alt alone.
    const wxString text = FormatShortcut(modifiers | wxMOD_META, key);
    if (text.empty()) continue;
    SCOPED_TRACE(text.utf8_string());
    const ParsedShortcut shortcut = ParseShortcut(text);
    // Letters are written in upper case, so key 97 ('a') comes back as 65 ('A').
    EXPECT_EQ(shortcut.keyCode, wxToupper(key));
    EXPECT_EQ(shortcut.modifiers, modifiers);
    PreferenceOptions options;
    SetShortcut(options, *FindCommand("file.new"), text);
    KeyboardShortcutRegistry::Get().LoadFromPreferences(options);
    wxAcceleratorEntry menuKey;
    // FromString reads the part after the tab in the label, so wxWidgets' own parser has to agree
    // with ParseShortcut.
    EXPECT_TRUE(menuKey.FromString(KeyboardShortcutRegistry::Get().GetMenuLabel("file.new", L"New")));
    EXPECT_EQ(menuKey.GetKeyCode(), shortcut.keyCode);
  }
  KeyboardShortcutRegistry::Get().LoadFromPreferences(PreferenceOptions());
  EXPECT_EQ(FormatShortcut(0, WXK_NUMPAD5), L"");
  EXPECT_EQ(FormatShortcut(wxMOD_SHIFT, 'a'), L"Shift+A");
}

TEST(KeyboardShortcuts, MenusFollowThePreferences) {
  KeyboardShortcutRegistry& registry = KeyboardShortcutRegistry::Get();
  wxFrame frame(nullptr, wxID_ANY, L"Menus");
  auto* menu = new wxMenu;
  menu->Append(CommandId::OpenGenome, L"x");
  menu->Append(CommandId::PasteReplaceSelected, L"x");
  auto* bar = new wxMenuBar;
  bar->Append(menu, L"&File");
  frame.SetMenuBar(bar);
  registry.RefreshMenuShortcuts(frame);
  EXPECT_EQ(bar->FindItem(CommandId::OpenGenome)->GetItemLabel(), L"&Open Genome...\tCtrl+O");
  EXPECT_EQ(bar->FindItem(CommandId::PasteReplaceSelected)->GetItemLabel(),
            L"Paste and Replace Se&lected Genes");

  PreferenceOptions options;
  SetShortcut(options, *FindCommand("file.open"), L"");
  SetShortcut(options, *FindCommand("panel.delete_gene"), L"Ctrl+D");
  // Loading alone has to change the labels of the open frame; RefreshMenuShortcuts is not called
  // again.
  registry.LoadFromPreferences(options);
  EXPECT_EQ(bar->FindItem(CommandId::OpenGenome)->GetItemLabel(), L"&Open Genome...");

  wxKeyEvent event(wxEVT_KEY_DOWN);
  event.m_keyCode = 'D';
  event.SetControlDown(true);
  // Meta is ignored in the comparison, whereas the extra Shift below prevents a match.
  event.SetMetaDown(true);
  EXPECT_TRUE(registry.Matches("panel.delete_gene", event));
  event.SetShiftDown(true);
  EXPECT_FALSE(registry.Matches("panel.delete_gene", event));
  EXPECT_FALSE(registry.Matches("no.such", event));

  registry.LoadFromPreferences(PreferenceOptions());
}
