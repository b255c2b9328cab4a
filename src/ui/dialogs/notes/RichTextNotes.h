#pragma once
#include <wx/richtext/richtextctrl.h>

#include <string>

#include "notes/FormattedText.h"

// Notes in the toolkit's control for formatted text.

// The style below all text that says nothing else; without arguments that of notes.
wxRichTextAttr ToRichTextStyle(const TextStyle& style = {});

// Replaces what the control shows. This can't be taken back with the control's Undo.
void LoadNotesIntoRichText(wxRichTextCtrl& control, const std::string& notes);

// What the control shows, as the user sees it.
FormattedText ReadRichText(const wxRichTextCtrl& control);
std::string RichTextToRtf(const wxRichTextCtrl& control);
