/*
 * Closes a window by key through a char hook, which sees the key before the focused control does
 * and skips the keys it doesn't use.
 */
#include "ui/widgets/CloseKeys.h"

#include <wx/combobox.h>
#include <wx/event.h>
#include <wx/spinctrl.h>

#include <utility>

namespace {

// Texts that are only there to be read don't.
bool TakesText(const wxWindow* window) {
  if (!window) return false;
  // Tested before IsEditable, so a read-only combo box also keeps Ctrl+W for itself.
  if (dynamic_cast<const wxComboBox*>(window)) return true;
  if (const auto* text = dynamic_cast<const wxTextEntryBase*>(window)) return text->IsEditable();
  return dynamic_cast<const wxSpinCtrlBase*>(window) != nullptr;
}

}  // namespace

void BindCloseKeys(wxWindow& window, std::function<void()> close) {
  window.Bind(wxEVT_CHAR_HOOK, [close = std::move(close)](wxKeyEvent& event) {
    const bool controlW = event.GetModifiers() == wxMOD_CONTROL && event.GetKeyCode() == 'W';
    const bool escape = event.GetKeyCode() == WXK_ESCAPE;
    if (escape || (controlW && !TakesText(wxWindow::FindFocus())))
      close();
    else
      event.Skip();
  });
}
