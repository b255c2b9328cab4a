#include "ui/widgets/CentreDialog.h"

#include <gtk/gtk.h>
#include <wx/dialog.h>
#include <wx/display.h>

#include <algorithm>

void CentreDialog(wxDialog& dialog) {
  // The toolkit shows the first window of each style only after it asked the desktop for the size of the
  // frame, and loses the position meanwhile. It doesn't wait for windows that are already realized.
  GtkWidget* widget = dialog.GetHandle();
  GtkAllocation area;
  gtk_widget_get_allocation(widget, &area);
  if (area.width <= 1) {
    area.width = 2;  // else the controls would be laid out now
    gtk_widget_set_allocation(widget, &area);
  }
  gtk_widget_realize(widget);
  dialog.CentreOnParent();
}

void KeepOnScreen(wxDialog& dialog) {
  if (!dialog.IsShown()) return;
  const wxRect screen = wxDisplay(&dialog).GetClientArea();
  const int hidden = dialog.GetScreenRect().GetBottom() - screen.GetBottom();
  if (hidden > 0) dialog.Move(dialog.GetPosition().x, std::max(screen.y, dialog.GetPosition().y - hidden));
}
