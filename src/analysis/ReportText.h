#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

// What all reports that are written to files have in common.

// `special` are the characters that get a name, of those that mean something in a page.
std::string HtmlEscape(std::string_view text, std::string_view special = "&<>\"'");

// A spreadsheet would run a text that begins like a formula. It gets an apostrophe, a number doesn't.
std::string DisarmFormula(const std::string& text);

// Rows of cells in quotes.
class CsvTable {
 public:
  void AddRow(std::initializer_list<std::string> cells);
  std::string Take() { return std::move(m_text); }

 private:
  std::string m_text;
};
