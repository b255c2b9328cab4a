#include "utils/LetterCase.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>

#include "utils/TextEncoding.h"

namespace {

void AppendUtf8(std::string& text, wint_t letter) {
  const int following = letter < 0x80 ? 0 : letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
  static constexpr int kLeads[] = {0, 0xC0, 0xE0, 0xF0};
  text += static_cast<char>(kLeads[following] | (letter >> (6 * following)));
  for (int shift = 6 * (following - 1); shift >= 0; shift -= 6) {
    text += static_cast<char>(0x80 | ((letter >> shift) & 0x3F));
  }
}

}  // namespace

std::string ToLowerCase(std::string_view text) {
  const auto isAscii = [](char c) { return static_cast<unsigned char>(c) < 0x80; };
  const auto lowerAscii = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
  static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);

  std::string lower;
  lower.reserve(text.size());
  if (!unicode || std::all_of(text.begin(), text.end(), isAscii) || !IsValidUtf8(text)) {
    std::transform(text.begin(), text.end(), std::back_inserter(lower), lowerAscii);
    return lower;
  }
  for (std::size_t at = 0; at < text.size();) {
    const auto lead = static_cast<unsigned char>(text[at++]);
    wint_t letter = lead < 0x80 ? lead : lead < 0xE0 ? lead & 0x1F : lead < 0xF0 ? lead & 0x0F : lead & 0x07;
    for (; at < text.size() && (text[at] & 0xC0) == 0x80; ++at) {
      letter = letter << 6 | (text[at] & 0x3F);
    }
    AppendUtf8(lower, towlower_l(letter, unicode));
  }
  return lower;
}
