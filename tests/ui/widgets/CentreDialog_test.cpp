#include "ui/widgets/CentreDialog.h"

#include <gtk/gtk.h>

#include "support/gui_test.h"

// Shows the fault it guards against only as the first window of the program, which it is here.
TEST(CentreDialog, AlsoTheFirstWindowOpensInTheMiddle) {
  auto* dialog = new wxDialog(nullptr, wxID_ANY, wxS("First"), wxDefaultPosition, wxSize(300, 200));
  CentreDialog(*dialog);
  dialog->Show();
  GtkWidget* widget = dialog->GetHandle();
  ASSERT_TRUE(WaitFor([&] { return gtk_window_is_active(GTK_WINDOW(widget)) != 0; }));
  wxPoint corner;
  gdk_window_get_origin(gtk_widget_get_window(widget), &corner.x, &corner.y);
  const wxSize screen = wxGetDisplaySize();
  EXPECT_NEAR(corner.x + 150, screen.x / 2, 30);
  EXPECT_NEAR(corner.y + 100, screen.y / 2, 30);
  dialog->Destroy();
  Settle();
}
