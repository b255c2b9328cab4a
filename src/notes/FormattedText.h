#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct TextColour {
  std::uint8_t red = 0;
  std::uint8_t green = 0;
  std::uint8_t blue = 0;
  auto operator<=>(const TextColour&) const = default;
};

struct TextStyle {
  std::string face = "Times New Roman";
  int points = 12;
  bool bold = false;
  bool italic = false;
  bool underline = false;
  TextColour colour;
  bool operator==(const TextStyle&) const = default;
};

struct TextRun {
  std::string text;  // UTF-8, not empty, without line breaks
  TextStyle style;
  bool operator==(const TextRun&) const = default;
};

using TextParagraph = std::vector<TextRun>;

// What a window for notes shows: paragraphs of runs. There is always a last paragraph, which may be empty.
struct FormattedText {
  std::vector<TextParagraph> paragraphs = {{}};

  bool IsEmpty() const;  // nothing at all, not even an empty line
  // Line breaks in the text end paragraphs.
  void AppendText(std::string_view text, const TextStyle& style);
  void EndParagraph() { paragraphs.emplace_back(); }
  std::string GetPlainText() const;  // paragraphs joined by line feeds
  bool operator==(const FormattedText&) const = default;
};
