#pragma once
#include <cstdint>
#include <string>
#include <string_view>

struct RtfToken {
  enum class Kind { Text, ControlWord, ControlSymbol, GroupStart, GroupEnd, End };
  Kind kind = Kind::End;
  std::u32string text;  // characters, or the name of a control word
  std::int32_t parameter = 0;
  bool hasParameter = false;
  std::string bytes;  // for a text that came as hexadecimal escapes
};

// Cuts an RTF document into tokens.
class RtfTokenizer {
 public:
  explicit RtfTokenizer(std::u32string text) : m_text(std::move(text)) {}
  RtfToken NextToken();
  // The Windows code page of hexadecimal escapes from here on.
  int GetCodePage() const { return m_codePage; }

 private:
  char32_t Peek(std::size_t ahead = 0) const {
    return m_position + ahead < m_text.size() ? m_text[m_position + ahead] : U'\0';
  }
  RtfToken ReadText();
  RtfToken ReadControlWord();
  RtfToken ReadByteEscapes();

  std::u32string m_text;
  std::size_t m_position = 0;
  int m_codePage = 1252;
};

// Text in a Windows code page. A byte that means nothing there stands for the character of its number.
std::u32string DecodeCodePageBytes(int codePage, std::string_view bytes);
