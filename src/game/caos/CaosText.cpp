/*
 * Builds pieces of CAOS source from plain texts and turns the answers of a game back into texts
 * and numbers. CharCodesScript makes the game print a text as character codes, and DecodeCharCodes
 * reads such a reply code by code through ParseLong. TrimReply looks at single bytes, while
 * TrimBlanks and CleanName decode the text to whole characters first. The functions share no
 * state.
 */
#include "game/caos/CaosText.h"

#include <algorithm>
#include <charconv>

#include "utils/TextEncoding.h"

std::string CaosQuote(std::string_view text) {
  // The two strings run in parallel: a character found in kSpecial is written as a backslash and
  // the letter at the same index of kLetters. An addition to one needs its partner at the same
  // place in the other.
  constexpr std::string_view kSpecial = "\t\n\r\"'\\";
  constexpr std::string_view kLetters = "tnr\"'\\";
  std::string literal = "\"";
  for (const char c : text) {
    const std::size_t special = kSpecial.find(c);
    if (special != std::string_view::npos)
      literal.append("\\").append(1, kLetters[special]);
    else if (static_cast<unsigned char>(c) >= 0x20 && c != 0x7F)
      literal += c;
  }
  return literal + '"';
}

std::string WriteGeneInjection(std::string_view agent, std::string_view mother, std::string_view father) {
  const std::string a(agent);
  const auto load = [&](const char* slot, std::string_view name) {
    return "gene load " + a + slot + CaosQuote(name) + "\n";
  };
  if (father.empty()) return load(" 1 ", mother);
  // The parents wait in slots 2 and 3, so both loads must come before "gene cros", which writes
  // the child to slot 1. The two kills then empty the parents' slots again.
  return load(" 2 ", mother) + load(" 3 ", father) +                  //
         "gene cros " + a + " 1 " + a + " 2 " + a + " 3 0 0 0 0\n" +  //
         "gene kill " + a + " 2\n" + "gene kill " + a + " 3\n";
}

// Overwrites va97, va98 and va99, so a script around it can't keep values there. "AB" comes out as
// "65 66 ", an empty text as nothing.
std::string CharCodesScript(std::string_view expression) {
  return "sets va97 " + std::string(expression) +
         "\n"
         "setv va98 strl va97\n"
         "doif va98 > 0\n"
         "  setv va99 1\n"
         "  reps va98\n"
         "    outv char va97 va99 outs \" \"\n"
         "    addv va99 1\n"
         "  repe\n"
         "endi\n";
}

std::optional<std::string> DecodeCharCodes(std::string_view reply) {
  constexpr std::string_view kSpaces = " \t\r\n";
  std::string bytes;
  for (std::size_t start = 0; (start = reply.find_first_not_of(kSpaces, start)) != std::string_view::npos;) {
    const std::size_t end = std::min(reply.find_first_of(kSpaces, start), reply.size());
    const std::optional<long> code = ParseLong(reply.substr(start, end - start));
    // A code may come signed or unsigned: -23 and 233 both become the byte 0xE9.
    if (!code || *code < -128 || *code > 255) return std::nullopt;
    bytes += static_cast<char>(*code);
    start = end;
  }
  return DecodeLatin1(bytes);
}

std::string_view TrimReply(std::string_view text) {
  const auto isText = [](char c) { return static_cast<unsigned char>(c) > 32; };
  const auto first = std::ranges::find_if(text, isText);
  text.remove_prefix(static_cast<std::size_t>(first - text.begin()));
  while (!text.empty() && !isText(text.back())) text.remove_suffix(1);
  return text;
}

std::string TrimBlanks(std::string_view text) {
  const std::u32string characters = ToCharacters(text);
  const auto isText = [](char32_t c) {
    constexpr std::u32string_view kBlanks = U"\x7F\x85\xA0\u202F\u205F\u3000\uFEFF";
    return c > 32 && (c < 0x2000 || c > 0x200B) && kBlanks.find(c) == std::u32string_view::npos;
  };
  const auto first = std::ranges::find_if(characters, isText);
  // The backward search stops at first, so a text of blanks alone gives an empty range.
  const auto end = std::find_if(characters.rbegin(), std::reverse_iterator(first), isText).base();
  return ToUtf8(std::u32string(first, end));
}

std::string CleanName(std::string_view name) {
  constexpr std::size_t kLongest = 255;
  std::u32string characters = ToCharacters(CutUtf8(name, kLongest));
  // Done before the trim, so that "a\nb\n" ends as "a b".
  for (char32_t& c : characters)
    if (c < 0x20 || (c >= 0x7F && c < 0xA0)) c = ' ';
  return TrimBlanks(ToUtf8(characters));
}

std::optional<long> ParseLong(std::string_view text) {
  text = TrimReply(text);
  // from_chars takes a minus but no plus. "+-5" keeps its plus here and so fails below.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  long number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // Refuses an empty text, a number too large for long and leftovers as in "12a".
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

// Gives at least one piece, even for an empty text; "a|b|" gives "a", "b" and "". The separator
// must not be empty: it would be found at 0 each time and the loop would not end.
std::vector<std::string> SplitText(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  while (true) {
    const std::size_t end = text.find(separator);
    pieces.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + separator.size());
  }
}
