#pragma once
#include <wx/richtext/richtextctrl.h>

#include <string>

#include "notes/FormattedText.h"

// Notes in the toolkit's control for formatted text.

wxRichTextAttr ToRichTextStyle(const TextStyle& style);

// Notes have colours of their own, so they stand on white paper in a dark theme as well. `basicStyle` is what
// text without a style of its own looks like.
wxRichTextCtrl* CreateNotesControl(wxWindow* parent, const wxSize& size, const wxRichTextAttr& basicStyle,
                                   bool editable);

// Replaces what the control shows. This can't be taken back with the control's Undo.
void LoadNotesIntoRichText(wxRichTextCtrl& control, const std::string& notes);

// What the control shows, as the user sees it.
FormattedText ReadRichText(const wxRichTextCtrl& control);
std::string RichTextToRtf(const wxRichTextCtrl& control);
