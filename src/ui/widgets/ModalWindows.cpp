#include "ui/widgets/ModalWindows.h"

#include <gtk/gtk.h>

bool IsModalWindowOpen() {
  return gtk_grab_get_current() != nullptr;
}
