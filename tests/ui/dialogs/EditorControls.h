#pragma once
#include <wx/textctrl.h>

#include "EditorHost.h"

// What a user reads from the controls of an editor and does to them. For lists, sliders and boxes to tick
// there is Change.

inline wxString Shown(const wxWindow& editor, int id) {
  const wxWindow* control = editor.FindWindow(id);
  const auto* text = dynamic_cast<const wxTextCtrl*>(control);
  return text ? text->GetValue() : GetChoiceStringSelection(control);
}

inline void Type(const wxWindow& editor, int id, const wxString& text) {
  dynamic_cast<wxTextCtrl&>(*editor.FindWindow(id)).SetValue(text);
}

// One control is set, and one step of the history changes these bytes of the body alone, and back.
struct Edit {
  int game, type, subtype;
  const char* before;
  int control, position;
  const char* after;
};
inline void ExpectEdit(const Edit& edit) {
  SCOPED_TRACE(testing::Message() << "game " << edit.game << ", gene " << edit.type << " " << edit.subtype
                                  << ", control " << edit.control);
  const auto build = [&](const char* body) {
    return GenomeBuilder(edit.game).Add(edit.type, edit.subtype, Hex(body)).GetBytes();
  };
  EditorHost host(ParseTestGenome(build(edit.before)));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  ASSERT_TRUE(editor);
  Change(*editor, edit.control, edit.position);
  ASSERT_TRUE(editor->Apply());
  editor->Destroy();
  EXPECT_EQ(host.genome->GetGenomeBytes(), build(edit.after));
  host.undo.Undo();
  EXPECT_EQ(host.genome->GetGenomeBytes(), build(edit.before));
  EXPECT_FALSE(host.undo.CanUndo());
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
  Change(*editor, edit.control, edit.position);
  ASSERT_TRUE(editor->Apply());
  editor->Destroy();
  EXPECT_EQ(host.genome->GetGenomeBytes(), after.GetBytes());
}
