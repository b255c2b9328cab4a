#include "ui/widgets/CentreWindow.h"

#include <gtk/gtk.h>
#include <wx/toplevel.h>

void CentreWindow(wxTopLevelWindow& window) {
  // The toolkit loses a position that it is given before the desktop knows the window: it would then open in
  // the corner of the screen.
  gtk_widget_realize(window.GetHandle());
  window.CentreOnParent();
}
