#include "app/FirstPaint.h"

#include <gtk/gtk.h>
#include <wx/frame.h>

void ShowBeforeFilling(wxFrame& frame) {
  constexpr unsigned kLongestWait = 200;  // milliseconds, for a desktop that never paints it
  bool done = false;
  const auto finish = [](gpointer flag) -> gboolean {
    *static_cast<bool*>(flag) = true;
    return G_SOURCE_CONTINUE;
  };
  const auto onDraw = [](GtkWidget*, cairo_t*, gpointer flag) -> gboolean {
    *static_cast<bool*>(flag) = true;
    return FALSE;
  };
  const guint timer = g_timeout_add(kLongestWait, finish, &done);
  const gulong handler = g_signal_connect_after(frame.GetHandle(), "draw", G_CALLBACK(+onDraw), &done);
  const wxSize size = frame.GetSize();
  frame.SetClientSize(size);  // else the desktop finds a place for an empty frame two pixels wide
  frame.Show();
  while (!done) gtk_main_iteration();
  while (gtk_events_pending()) gtk_main_iteration();
  frame.SetSize(size);
  gdk_display_flush(gdk_display_get_default());
  g_signal_handler_disconnect(frame.GetHandle(), handler);
  g_source_remove(timer);
}
