#pragma once
#include <wx/radiobut.h>
#include <wx/slider.h>
#include <wx/textctrl.h>

#include <span>

#include "EditorHost.h"
#include "model/core/ModelSettings.h"
#include "support/TestPreferences.h"
#include "ui/widgets/ChoiceControls.h"

// What a user reads from the controls of an editor and does to them.

inline wxString Shown(const wxWindow* editor, int id) {
  const wxWindow* control = editor->FindWindow(id);
  const auto* text = dynamic_cast<const wxTextCtrl*>(control);
  return text ? text->GetValue() : GetChoiceStringSelection(control);
}

inline void Type(const wxWindow* editor, int id, const wxString& text) {
  dynamic_cast<wxTextCtrl&>(*editor->FindWindow(id)).SetValue(text);
}

// Takes an entry of a list, moves a slider, ticks a box, types a number or takes a radio button, counted from
// this one.
inline void Change(wxWindow& control, int position) {
  if (auto* slider = dynamic_cast<wxSlider*>(&control)) {
    slider->SetValue(position);
    Send(*slider, wxEVT_SLIDER, slider->GetId());
  } else if (dynamic_cast<wxCheckBox*>(&control)) {
    Tick(&control, position != 0);
  } else if (auto* text = dynamic_cast<wxTextCtrl*>(&control)) {
    text->SetValue(wxString::Format(wxS("%d"), position));
  } else if (auto* radio = dynamic_cast<wxRadioButton*>(&control)) {
    for (int i = 0; i < position; ++i) radio = dynamic_cast<wxRadioButton*>(radio->GetNextSibling());
    radio->SetValue(true);
    Send(*radio, wxEVT_RADIOBUTTON, radio->GetId());
  } else {
    SetChoiceSelection(&control, position);
    Send(control, wxEVT_CHOICE, control.GetId());
  }
}
inline void Change(const wxWindow* editor, int id, int position) {
  wxWindow* control = editor->FindWindow(id);
  ASSERT_TRUE(control) << "no control " << id;
  Change(*control, position);
}

// Fractions are shown as bytes, or not, while it lives.
class BytesOnDisplay {
 public:
  explicit BytesOnDisplay(bool shown) { ModelSettings::Get().bytesInsteadOfFloats = shown; }
  ~BytesOnDisplay() { ModelSettings::Get().bytesInsteadOfFloats = false; }
};

// One control is set, and one step of the history changes these bytes of the body alone, and back.
struct Edit {
  int game, type, subtype;
  const char* before;
  int control, position;
  const char* after;
};
inline void ExpectEdit(const Edit& edit, int round = 0) {
  TestPreferences preferences;
  preferences.comboBoxImplementation = round % 3 + 1;
  const BytesOnDisplay bytes(round % 2 != 0);
  SCOPED_TRACE(testing::Message() << "game " << edit.game << ", gene " << edit.type << " " << edit.subtype
                                  << ", control " << edit.control);
  const auto build = [&](const char* body) {
    return GenomeBuilder(edit.game).Add(edit.type, edit.subtype, Hex(body)).GetBytes();
  };
  EditorHost host(ParseTestGenome(build(edit.before)));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  ASSERT_TRUE(editor);
  Change(editor, edit.control, edit.position);
  ASSERT_TRUE(editor->Apply());
  editor->Destroy();
  EXPECT_EQ(host.genome->GetGenomeBytes(), build(edit.after));
  host.undo.Undo();
  EXPECT_EQ(host.genome->GetGenomeBytes(), build(edit.before));
  EXPECT_FALSE(host.undo.CanUndo());
}

// With each kind of lists, and fractions shown in both ways.
inline void ExpectEdits(std::span<const Edit> edits) {
  int round = 0;
  for (const Edit& edit : edits) ExpectEdit(edit, round++);
}

// Two hundred genes with different bytes. One field is ticked and set, and nothing else changes in any.
struct BatchEdit {
  int type, subtype;
  const char* label;  // of the box to tick
  int control, position;
  void (*apply)(Bytes& body);
};
inline void ExpectBatchEdit(const BatchEdit& edit, const std::function<Bytes(int gene)>& makeBody) {
  SCOPED_TRACE(edit.label);
  GenomeBuilder before(3), after(3);
  std::vector<std::size_t> positions;
  for (int i = 0; i < 200; ++i) {
    Bytes body = makeBody(i);
    before.AddFilled(edit.type, edit.subtype, body, {.id = i});
    edit.apply(body);
    after.AddFilled(edit.type, edit.subtype, body, {.id = i});
    positions.push_back(static_cast<std::size_t>(i));
  }
  EditorHost host(before.Build());
  BaseGeneDialog* editor = OpenBatchEditor(host, positions, true);
  ASSERT_TRUE(editor);
  EXPECT_FALSE(editor->FindWindow(edit.control)->IsEnabled());
  Tick(wxWindow::FindWindowByLabel(wxString::FromUTF8(edit.label), editor));
  EXPECT_TRUE(editor->FindWindow(edit.control)->IsEnabled());
  Change(editor, edit.control, edit.position);
  ASSERT_TRUE(editor->Apply());
  editor->Destroy();
  EXPECT_EQ(host.genome->GetGenomeBytes(), after.GetBytes());
}
