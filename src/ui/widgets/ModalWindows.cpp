#include "ui/widgets/ModalWindows.h"

#include <gtk/gtk.h>
#include <wx/modalhook.h>

namespace {

// Other events arrive before the desktop shows a dialog, and after it is hidden, while its caller waits.
class WaitingCallers : public wxModalDialogHook {
 public:
  WaitingCallers() { Register(); }
  int count = 0;

 private:
  int Enter(wxDialog*) override {
    ++count;
    return wxID_NONE;
  }
  void Exit(wxDialog*) override { --count; }
} g_waitingCallers;

}  // namespace

bool IsModalWindowOpen() {
  return g_waitingCallers.count > 0 || gtk_grab_get_current();  // menus take the input too
}
