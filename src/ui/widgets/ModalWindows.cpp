#include "ui/widgets/ModalWindows.h"

#include <gtk/gtk.h>
#include <wx/dialog.h>

#include <algorithm>

bool IsModalWindowOpen() {
  // A dialog takes the input only once the desktop shows it.
  return gtk_grab_get_current() || std::ranges::any_of(wxTopLevelWindows, [](const wxWindow* window) {
           const auto* dialog = dynamic_cast<const wxDialog*>(window);
           return dialog && dialog->IsModal();
         });
}
