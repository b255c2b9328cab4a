#pragma once
#include <wx/textctrl.h>

#include "support/gui_test.h"
#include "ui/widgets/ChoiceControls.h"

// What a user does with the controls of an editor, by their IDs.

inline wxString Shown(const wxWindow* editor, int id) {
  const wxWindow* control = editor->FindWindow(id);
  const auto* text = dynamic_cast<const wxTextCtrl*>(control);
  return text ? text->GetValue() : GetChoiceStringSelection(control);
}

inline void Choose(wxWindow* list, int position) {
  SetChoiceSelection(list, position);
  Send(*list, wxEVT_CHOICE, list->GetId());
}
inline void Choose(wxWindow* editor, int id, int position) {
  Choose(editor->FindWindow(id), position);
}

inline void Type(wxWindow* editor, int id, const wxString& text) {
  dynamic_cast<wxTextCtrl&>(*editor->FindWindow(id)).SetValue(text);
}

// Takes an entry of a list, moves a slider or ticks a box.
inline void Change(wxWindow* editor, int id, int position) {
  wxWindow* control = editor->FindWindow(id);
  ASSERT_TRUE(control) << "no control " << id;
  if (auto* slider = dynamic_cast<wxSlider*>(control)) {
    slider->SetValue(position);
    Send(*slider, wxEVT_SLIDER, id);
  } else if (dynamic_cast<wxCheckBox*>(control)) {
    Tick(control, position != 0);
  } else {
    Choose(control, position);
  }
}
