/*
 * Lowers text byte by byte for A to Z, or character by character through the C.UTF-8 locale.
 */
#include "utils/LetterCase.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>

#include "utils/TextEncoding.h"

std::string ToLowerAscii(std::string_view text) {
  std::string lower(text);
  for (char& c : lower) c = ToLowerAscii(c);
  return lower;
}

std::string ToLowerCase(std::string_view text) {
  static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  const auto isAscii = [](char c) { return static_cast<unsigned char>(c) < 0x80; };
  // Invalid UTF-8 stays on the ASCII path, since ToCharacters would read it as another encoding
  // and change its bytes.
  if (!unicode || std::ranges::all_of(text, isAscii) || !IsValidUtf8(text)) return ToLowerAscii(text);
  std::u32string letters = ToCharacters(text);
  for (char32_t& letter : letters) letter = towlower_l(letter, unicode);
  return ToUtf8(letters);
}
