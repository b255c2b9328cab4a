/*
 * Catches page-turning keys at the top-level window, before the focused control sees them. The
 * book is held by reference and must stay alive as long as the window can send keys.
 */
#include "ui/widgets/PageKeys.h"

#include <wx/bookctrl.h>

#include <algorithm>

#include "ui/settings/Commands.h"
#include "ui/settings/KeyboardShortcutRegistry.h"

namespace {

int GetStep(const wxKeyEvent& event) {  // 0 for other keys
  const int key = event.GetKeyCode();
  const int modifiers = event.GetModifiers();
  // Modifiers must match exactly: Ctrl+Shift+Tab gives -1, but Ctrl+Shift+PageUp gives 0.
  if (modifiers == wxMOD_CONTROL && (key == WXK_PAGEDOWN || key == WXK_TAB)) return 1;
  if (modifiers == wxMOD_CONTROL && key == WXK_PAGEUP) return -1;
  return modifiers == (wxMOD_CONTROL | wxMOD_SHIFT) && key == WXK_TAB ? -1 : 0;
}

bool IsShortcut(const wxKeyEvent& event) {
  return std::ranges::any_of(ShortcutCommands(), [&](const ProgramCommand& command) {
    return KeyboardShortcutRegistry::Get().Matches(command.identifier, event);
  });
}

}  // namespace

void TurnPagesByKeys(wxBookCtrlBase& book) {
  wxWindow* window = wxGetTopLevelParent(&book);
  window->Bind(wxEVT_CHAR_HOOK, [window, &book](wxKeyEvent& event) {
    const int step = GetStep(event);
    const wxWindow* focus = wxWindow::FindFocus();
    const bool isHere = !focus || wxGetTopLevelParent(const_cast<wxWindow*>(focus)) == window;
    // The skip flag carries the decision. Keys that belong to another window or to a program
    // shortcut travel on untouched.
    event.Skip(step == 0 || !isHere || IsShortcut(event));
    if (event.GetSkipped()) return;
    book.AdvanceSelection(step > 0);
    // Otherwise the focus could stay on a control of the page just hidden.
    if (wxWindow* page = book.GetCurrentPage()) page->SetFocus();
  });
}
