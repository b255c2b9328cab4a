/*
 * Cuts RTF into braces, control words, control symbols and text, one token per call, and moves
 * `m_position` past what it has read. The first character decides which kind is read. The only
 * thing carried from one token to later ones besides the position is the code page set by
 * \ansicpg, which decides how byte escapes are decoded.
 */
#include "notes/RtfTokenizer.h"

#include <charconv>
#include <optional>

namespace {

bool IsLetter(char32_t c) {
  return (c >= U'A' && c <= U'Z') || (c >= U'a' && c <= U'z');
}
bool IsDigit(char32_t c) {
  return c >= U'0' && c <= U'9';
}

std::optional<int> HexValue(char32_t c) {
  if (IsDigit(c)) return static_cast<int>(c - U'0');
  const char32_t lower = c | 0x20;
  if (c < 0x80 && lower >= U'a' && lower <= U'f') return static_cast<int>(lower - U'a' + 10);
  return std::nullopt;
}

// What a backslash before this character stands for; nothing when it only takes its special meaning away.
std::optional<char32_t> FindControlSymbol(char32_t c) {
  switch (c) {
    case U'\r':
    case U'\n':
      // A backslash before a line break counts as a line break in the text, unlike a bare one.
      return U'\n';
    case U'-':
      return U'\u00AD';
    case U'_':
      return U'\u2011';
    case U'~':
      return U'\u00A0';
    case U'*':
    case U':':
    case U'|':
      return c;
    default:
      return std::nullopt;
  }
}

}  // namespace

RtfToken RtfTokenizer::NextToken() {
  using Kind = RtfToken::Kind;
  RtfToken token;
  if (m_position >= m_text.size()) return token;
  const char32_t c = Peek();
  if (c == U'{' || c == U'}') {
    ++m_position;
    token.kind = c == U'{' ? Kind::GroupStart : Kind::GroupEnd;
    return token;
  }
  if (c != U'\\') return ReadText();
  ++m_position;
  if (m_position >= m_text.size()) return token;
  const char32_t next = Peek();
  if (IsLetter(next)) return ReadControlWord();
  if (next == U'\'') return ReadByteEscapes();
  ++m_position;
  const auto symbol = FindControlSymbol(next);
  token.kind = symbol ? Kind::ControlSymbol : Kind::Text;
  // \{ gives a plain brace as text.
  token.text = symbol.value_or(next);
  return token;
}

// Line breaks in the document mean nothing.
RtfToken RtfTokenizer::ReadText() {
  RtfToken token;
  token.kind = RtfToken::Kind::Text;
  const std::size_t end = std::min(m_text.find_first_of(U"{}\\", m_position), m_text.size());
  // The token's text stays empty when there is nothing but line breaks.
  for (; m_position < end; ++m_position)
    if (const char32_t c = Peek(); c != U'\r' && c != U'\n') token.text += c;
  return token;
}

RtfToken RtfTokenizer::ReadControlWord() {
  RtfToken token;
  token.kind = RtfToken::Kind::ControlWord;
  for (; IsLetter(Peek()); ++m_position) token.text += Peek();
  std::string number;
  if (Peek() == U'-') {
    number += '-';
    ++m_position;
  }
  for (; IsDigit(Peek()); ++m_position) number += static_cast<char>(Peek());
  // Fails without digits and for numbers too big for an int; the word then counts as having no
  // parameter.
  token.hasParameter =
      std::from_chars(number.data(), number.data() + number.size(), token.parameter).ec == std::errc();
  // One space belongs to the word; a second one is text.
  if (Peek() == U' ') ++m_position;
  if (token.text == U"ansicpg" && token.hasParameter) m_codePage = token.parameter;
  return token;
}

// Adjacent escapes belong together: one character of an East Asian code page takes two.
RtfToken RtfTokenizer::ReadByteEscapes() {
  RtfToken token;
  token.kind = RtfToken::Kind::Text;
  for (;;) {
    ++m_position;  // the apostrophe
    const auto high = HexValue(Peek());
    if (high) ++m_position;
    const auto low = high ? HexValue(Peek()) : std::nullopt;
    if (!low) break;
    ++m_position;
    token.bytes += static_cast<char>(*high << 4 | *low);
    // Goes on only if another escape follows directly. The position then moves to its apostrophe,
    // where the loop expects it.
    if (Peek() != U'\\' || Peek(1) != U'\'') break;
    ++m_position;
  }
  // The bytes stay in the token too, so that the reader can drop some as fallback and decode the
  // rest.
  token.text = DecodeCodePageBytes(m_codePage, token.bytes);
  return token;
}
