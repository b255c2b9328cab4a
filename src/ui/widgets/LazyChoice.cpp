#include "ui/widgets/LazyChoice.h"

#include <gtk/gtk.h>
#include <wx/app.h>
#include <wx/choice.h>

#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FastVirtualComboBox.h"

namespace {

void SendFrom(wxWindow* control, wxEventType type) {
  wxCommandEvent event(type, control->GetId());
  event.SetEventObject(control);
  control->ProcessWindowEvent(event);
}

// Of the three kinds of lists only the native one doesn't tell by itself that it opens or closes. It must be
// filled before it opens, because it keeps the height that it opens with: keys send a signal before, and the
// mouse presses the button inside.
void OnNativeOpening(GtkWidget*, wxWindow* control) {
  SendFrom(control, wxEVT_COMBOBOX_DROPDOWN);
}
gboolean OnNativeButtonEvent(GtkWidget*, GdkEvent* event, wxWindow* control) {
  if (event->type == GDK_BUTTON_PRESS && event->button.button == GDK_BUTTON_PRIMARY)
    SendFrom(control, wxEVT_COMBOBOX_DROPDOWN);
  return false;
}
void OnNativePopup(GObject* widget, GParamSpec*, wxWindow* control) {
  gboolean shown = false;
  g_object_get(widget, "popup-shown", &shown, nullptr);
  SendFrom(control, shown ? wxEVT_COMBOBOX_DROPDOWN : wxEVT_COMBOBOX_CLOSEUP);
}
void WatchButtonsInside(GtkWidget* widget, void* control) {
  if (GTK_IS_TOGGLE_BUTTON(widget))
    g_signal_connect(widget, "event", G_CALLBACK(OnNativeButtonEvent), control);
  else if (GTK_IS_CONTAINER(widget))
    gtk_container_forall(GTK_CONTAINER(widget), WatchButtonsInside, control);
}
void WatchNativeList(wxWindow* control) {
  GtkWidget* list = control->GetHandle();
  g_signal_connect(list, "popup", G_CALLBACK(OnNativeOpening), control);
  g_signal_connect(list, "notify::popup-shown", G_CALLBACK(OnNativePopup), control);
  WatchButtonsInside(list, control);
}

}  // namespace

wxWindow* LazyChoice::Create(wxWindow* parent, wxWindowID id, std::function<Entries()> getEntries,
                             std::function<void(int)> onPick, bool mayBeHuge) {
  m_getEntries = std::move(getEntries);
  m_onPick = std::move(onPick);
  wxArrayString none;
  none.push_back(wxString());
  if (mayBeHuge) {
    auto* list = new FastVirtualComboBox;
    list->Create(parent, id, none, 0);
    m_control = list;
  } else {
    m_control = CreateChoiceControl(parent, id, none);
  }
  if (typeid(*m_control) == typeid(wxChoice)) WatchNativeList(m_control);

  // Without the other entries an arrow key would find nowhere to go.
  if (auto* list = dynamic_cast<FastVirtualComboBox*>(m_control))
    list->Bind(wxEVT_KEY_DOWN, [this, list](wxKeyEvent& event) {
      const int key = event.GetKeyCode();
      const bool opens = key == WXK_DOWN || key == WXK_UP || key == WXK_SPACE;
      if (opens && !event.HasModifiers() && !m_filled)
        list->Popup();
      else
        event.Skip();
    });
  m_control->Bind(wxEVT_COMBOBOX_DROPDOWN, [this](wxCommandEvent& event) {
    event.Skip();
    OnOpened();
  });
  m_control->Bind(wxEVT_COMBOBOX_CLOSEUP, [this](wxCommandEvent& event) {
    event.Skip();
    m_closed = true;
    wxWakeUpIdle();
  });
  BindChoice(m_control, [this](wxCommandEvent&) { OnPicked(); });
  m_control->Bind(wxEVT_IDLE, [this](wxIdleEvent& event) {
    event.Skip();
    OnIdle();
  });
  return m_control;
}

void LazyChoice::ShowText(const wxString& text) {
  m_text = text;
  if (!m_filled) Collapse();
}

void LazyChoice::OnOpened() {
  if (m_filled && !m_closed) return;
  const Entries entries = m_getEntries();
  m_filled = true;
  m_closed = false;
  m_selection = entries.selection;
  SetChoiceItems(m_control, entries.texts);
  SetChoiceSelection(m_control, entries.selection);
}

// Some lists also tell when the selected entry was picked again.
void LazyChoice::OnPicked() {
  const int selection = GetChoiceSelection(m_control);
  if (!m_filled || selection < 0 || selection == m_selection) return;
  m_selection = selection;
  m_text = GetChoiceString(m_control, selection);
  m_onPick(selection);
}

// The lists tell what was picked only after they have closed, but before the program has nothing to do.
void LazyChoice::OnIdle() {
  if (!m_closed) return;
  m_closed = m_filled = false;
  Collapse();
}

void LazyChoice::Collapse() {
  wxArrayString shown;
  shown.push_back(m_text);
  SetChoiceItems(m_control, shown);
  SelectFirstChoice(m_control);
}
