/*
 * Changes how value controls react to the mouse wheel throughout the program. Native GTK controls
 * get a replacement scroll handler in their widget class, and wxComboCtrl lists are covered by a
 * global event filter. Both ask the same question, whether the control has the focus and no page
 * around it can scroll.
 */
#include "ui/widgets/MouseWheel.h"

#include <gtk/gtk.h>
#include <wx/combo.h>
#include <wx/eventfilter.h>

namespace {

// Starts at the widget itself and goes on past scrolled windows whose content fits, since an outer
// one may still have room to scroll.
bool StandsOnScrollablePage(GtkWidget* widget) {
  for (; widget; widget = gtk_widget_get_parent(widget)) {
    if (!GTK_IS_SCROLLED_WINDOW(widget)) continue;
    GtkAdjustment* range = gtk_scrolled_window_get_vadjustment(GTK_SCROLLED_WINDOW(widget));
    if (gtk_adjustment_get_upper(range) - gtk_adjustment_get_lower(range) >
        gtk_adjustment_get_page_size(range))
      return true;
  }
  return false;
}

bool MayChangeValue(GtkWidget* control) {
  GtkWidget* window = gtk_widget_get_toplevel(control);
  GtkWidget* focus = GTK_IS_WINDOW(window) ? gtk_window_get_focus(GTK_WINDOW(window)) : nullptr;
  // The focus may sit on a child, such as the entry or button inside a combo box.
  const bool hasFocus = focus && (focus == control || gtk_widget_is_ancestor(focus, control));
  return hasFocus && !StandsOnScrollablePage(control);
}

// What this kind of control does when the wheel turns over it. An event that it leaves goes on to the page.
template <GType (*kGetType)()>
void GuardScrolling() {
  static auto* const type = GTK_WIDGET_CLASS(g_type_class_ref(kGetType()));
  // The statics exist once per widget type, so each type keeps its own former handler and the
  // lambda needs no capture. The class reference is held for good, which keeps the changed class
  // alive.
  static const auto changeValue = type->scroll_event;
  type->scroll_event = [](GtkWidget* control, GdkEventScroll* event) -> gboolean {
    return MayChangeValue(control) && changeValue(control, event);
  };
}

// The toolkit's own drop-down list.
class ComboFilter : public wxEventFilter {
 public:
  ComboFilter() { wxEvtHandler::AddFilter(this); }

 private:
  int FilterEvent(wxEvent& event) override {
    if (event.GetEventType() != wxEVT_MOUSEWHEEL) return Event_Skip;
    const auto* control = dynamic_cast<wxComboCtrl*>(event.GetEventObject());
    // Ignoring ends the handling here but reports the event as unhandled. An open list keeps its
    // wheel.
    return control && !control->IsPopupShown() && !MayChangeValue(control->GetHandle()) ? Event_Ignore
                                                                                        : Event_Skip;
  }
};

}  // namespace

void LetMouseWheelScrollPages() {
  static const bool isDone = [] {
    GuardScrolling<gtk_combo_box_get_type>();
    // A GTK class copies its parent's handlers when it is set up, so a change to the parent may
    // come too late for this one.
    GuardScrolling<gtk_combo_box_text_get_type>();
    GuardScrolling<gtk_scale_get_type>();
    GuardScrolling<gtk_spin_button_get_type>();
    static ComboFilter filter;
    return true;
  }();
  static_cast<void>(isDone);
}
