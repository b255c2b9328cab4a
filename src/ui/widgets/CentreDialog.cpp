#include "ui/widgets/CentreDialog.h"

#include <gtk/gtk.h>
#include <wx/dialog.h>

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
