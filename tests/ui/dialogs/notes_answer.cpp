/*
 * Replaces the notes dialog: keeps the text it was given and returns the preset answer.
 */
#include "notes_answer.h"

#include "ui/dialogs/notes/GeneNotesDialog.h"

std::optional<std::string> notesAnswer;
std::string notesShown;

std::optional<std::string> ShowGeneNotesDialog(wxWindow*, const std::string& notes) {
  notesShown = notes;
  return notesAnswer;
}
