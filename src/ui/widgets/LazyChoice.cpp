#include "ui/widgets/LazyChoice.h"

#include <gtk/gtk.h>
#include <wx/app.h>
#include <wx/choice.h>

#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/FastVirtualComboBox.h"

namespace {

// Of the three kinds of lists only this one doesn't tell by itself that it opens or closes.
void OnNativePopup(GObject* widget, GParamSpec*, wxWindow* control) {
  gboolean shown = false;
  g_object_get(widget, "popup-shown", &shown, nullptr);
  wxCommandEvent event(shown ? wxEVT_COMBOBOX_DROPDOWN : wxEVT_COMBOBOX_CLOSEUP, control->GetId());
  event.SetEventObject(control);
  control->ProcessWindowEvent(event);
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
  if (typeid(*m_control) == typeid(wxChoice))
    g_signal_connect(m_control->GetHandle(), "notify::popup-shown", G_CALLBACK(OnNativePopup), m_control);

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
