#pragma once
#include <string>
#include <string_view>

#include "notes/FormattedText.h"

// Notes are stored as plain text or as RTF, which begins with "{\rtf". All texts are UTF-8.
bool IsRtf(std::string_view notes);

// A stored note as a window shows it.
FormattedText ReadNotes(std::string_view notes);

// Never fails: what it doesn't understand it skips or takes as text.
FormattedText ReadRtfNotes(std::string_view rtf);

// An RTF document of one line that ReadRtfNotes reads back; equal content gives equal text. Empty for an
// empty text.
std::string WriteRtfNotes(const FormattedText& text);

// A stored note as one line of at most 1000 characters, followed by "..." when there were more.
std::string NotesToPlainPreview(std::string_view notes);
