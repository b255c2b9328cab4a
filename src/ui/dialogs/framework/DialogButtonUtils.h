#pragma once

class Gene;
class wxDialog;
class wxSizer;
class wxWindow;
struct DialogContext;

// The row of buttons below every gene editor, and the keys that close a window.
namespace DialogButtonUtils {

constexpr int kNotesButton = 2000;

// "Notes", "Help", "OK", "Cancel". Help opens the help window of the gene's type and is there when it has
// something to say.
wxSizer* CreateStandardButtonLayout(wxWindow* parent, int notesId, const Gene* gene);

// Escape and Ctrl+W work like the Cancel button. An open list takes Escape for itself, a text box Ctrl+W.
void SetupDialogAccelerators(wxDialog& dialog);

// Lets the user edit the notes of the context's gene. The result waits in the context until it is applied.
void EditGeneNotes(wxWindow* parent, DialogContext& context);

}  // namespace DialogButtonUtils
