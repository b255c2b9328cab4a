/*
 * Tells RTF notes from plain ones by their first characters and brings both into one form, either
 * formatted text or a one-line preview.
 */
#include "notes/RtfNotes.h"

#include "utils/TextEncoding.h"

bool IsRtf(std::string_view notes) {
  return notes.starts_with("{\\rtf");
}

FormattedText ReadNotes(std::string_view notes) {
  if (IsRtf(notes)) return ReadRtfNotes(notes);
  FormattedText text;
  text.AppendText(notes, {});
  return text;
}

std::string NotesToPlainPreview(std::string_view notes) {
  constexpr std::size_t kLongestPreview = 1000;
  constexpr std::u32string_view kSpace = U" \t\r\n\x1D";  // the last is a line break within a paragraph
  constexpr std::u32string_view kTrimmed = U" \v\f";
  std::u32string line;
  for (const char32_t c :
       ToCharacters(IsRtf(notes) ? ReadRtfNotes(notes).GetPlainText() : std::string(notes))) {
    const bool isSpace = kSpace.find(c) != kSpace.npos;
    // A run of white space becomes one space: "a\r\n\tb" gives "a b".
    if (!isSpace || !line.ends_with(U' ')) line += isSpace ? U' ' : c;
  }
  // Without any other character the search gives npos, and npos + 1 is 0, so the whole line goes.
  line.erase(line.find_last_not_of(kTrimmed) + 1);
  line.erase(0, line.find_first_not_of(kTrimmed));
  if (line.size() <= kLongestPreview) return ToUtf8(line);
  return ToUtf8(line.substr(0, kLongestPreview)) + "...";
}
