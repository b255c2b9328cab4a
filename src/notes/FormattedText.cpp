/*
 * Builds up formatted text piece by piece and gives it back as plain text. New text goes to the
 * last paragraph, so `paragraphs` must not be empty when AppendText is called.
 */
#include "notes/FormattedText.h"

#include <algorithm>

bool FormattedText::IsEmpty() const {
  return paragraphs.empty() || (paragraphs.size() == 1 && paragraphs[0].empty());
}

void FormattedText::AppendText(std::string_view text, const TextStyle& style) {
  while (!text.empty()) {
    const std::size_t length = std::min(text.find_first_of("\r\n"), text.size());
    // Looked up anew in each round, since EndParagraph may move the paragraphs.
    TextParagraph& paragraph = paragraphs.back();
    if (length > 0) {
      if (paragraph.empty() || paragraph.back().style != style) paragraph.push_back({{}, style});
      paragraph.back().text += text.substr(0, length);
    }
    text.remove_prefix(length);
    if (text.empty()) return;
    EndParagraph();
    // "a\r\nb" makes two paragraphs, not three.
    text.remove_prefix(text.starts_with("\r\n") ? 2 : 1);
  }
}

std::string FormattedText::GetPlainText() const {
  std::string text;
  for (const TextParagraph& paragraph : paragraphs) {
    if (&paragraph != &paragraphs.front()) text += '\n';
    for (const TextRun& run : paragraph) text += run.text;
  }
  return text;
}
