/*
 * Prepares text for HTML pages and spreadsheet files. CsvTable only takes care of quotes, so
 * callers pass doubtful cells through DisarmFormula before AddRow.
 */
#include "analysis/ReportText.h"

#include <utility>

std::string HtmlEscape(std::string_view text, std::string_view special) {
  constexpr std::pair<char, std::string_view> kNames[] = {
      {'&', "&amp;"}, {'<', "&lt;"}, {'>', "&gt;"}, {'"', "&quot;"}, {'\'', "&#39;"}};
  std::string escaped;
  for (const char c : text) {
    std::string_view written(&c, 1);
    // A character in the special set that has no name in the list is written unchanged.
    if (special.find(c) != special.npos)
      for (const auto& [character, name] : kNames)
        if (character == c) written = name;
    escaped += written;
  }
  return escaped;
}

std::string DisarmFormula(const std::string& text) {
  if (text.find_first_of("=+-@") != 0) return text;
  const std::size_t digits = text.find_first_not_of("0123456789", 1);
  // Signed numbers stay as they are, such as -5 or +1.25. A lone sign, -.5, -5., -1+2 and =5 get
  // the apostrophe.
  const bool isNumber =
      text.size() > 1 && digits != 1 && text[0] != '=' && text[0] != '@' &&
      (digits == text.npos || (text[digits] == '.' && digits + 1 < text.size() &&
                               text.find_first_not_of("0123456789", digits + 1) == text.npos));
  return isNumber ? text : "'" + text;
}

void CsvTable::AddRow(std::initializer_list<std::string> cells) {
  // Opens the first cell; from then on the separator closes one cell and opens the next.
  const char* separator = "\"";
  for (const std::string& cell : cells) {
    m_text += separator;
    for (const char c : cell) m_text += c == '"' ? "\"\"" : std::string(1, c);
    separator = "\",\"";
  }
  m_text += "\"\n";
}
