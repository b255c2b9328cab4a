/*
 * Checks UTF-8 and converts between it, two single-byte encodings and 32-bit characters.
 * CharacterLength holds the rules of UTF-8, and both IsValidUtf8 and ToCharacters step through a
 * text with it. DecodeText picks an encoding for unknown bytes. ToCharacters sends its input
 * through DecodeText first, so the encoders built on it also take text that isn't valid UTF-8.
 */
#include "utils/TextEncoding.h"

#include <algorithm>
#include <array>
#include <cstdint>

namespace {

// What Windows-1252 means by the bytes 0x80 to 0x9F; 0 where it leaves them undefined.
constexpr std::array<char16_t, 32> kWindows1252 = {
    0x20AC, 0,      0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160,
    0x2039, 0x0152, 0,      0x017D, 0,      0,      0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
    0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0,      0x017E, 0x0178};

bool IsContinuation(char byte) {
  return (static_cast<std::uint8_t>(byte) & 0xC0) == 0x80;
}

// The length of the character at the start of the text; 0 when there is none that UTF-8 allows.
std::size_t CharacterLength(std::string_view text) {
  // The text must not be empty; both callers check that in their loops.
  const auto first = static_cast<std::uint8_t>(text[0]);
  if (first < 0x80) return 1;
  // 0xC0 and 0xC1 could only start forms longer than needed, and bytes from 0xF5 numbers past
  // 0x10FFFF. Lone continuation bytes get 0 too.
  const std::size_t length = first >= 0xC2 && first < 0xE0   ? 2
                             : (first & 0xF0) == 0xE0        ? 3
                             : first >= 0xF0 && first < 0xF5 ? 4
                                                             : 0;
  if (length == 0 || text.size() < length) return 0;
  for (std::size_t i = 1; i < length; ++i)
    if (!IsContinuation(text[i])) return 0;
  // Longer forms than needed, halves of UTF-16 pairs, and numbers past the last character.
  const auto second = static_cast<std::uint8_t>(text[1]);
  // For example, E0 80 80 would be a long form of 0, ED A0 80 would be 0xD800, and F4 90 80 80
  // would be 0x110000.
  const bool refused = (first == 0xE0 && second < 0xA0) || (first == 0xED && second >= 0xA0) ||
                       (first == 0xF0 && second < 0x90) || (first == 0xF4 && second >= 0x90);
  return refused ? 0 : length;
}

}  // namespace

bool IsValidUtf8(std::string_view text) {
  while (!text.empty()) {
    const std::size_t length = CharacterLength(text);
    if (length == 0) return false;
    text.remove_prefix(length);
  }
  return true;
}

std::optional<std::string> DecodeWindows1252(std::string_view bytes) {
  std::string text;
  text.reserve(bytes.size());
  for (const char byte : bytes) {
    const auto value = static_cast<std::uint8_t>(byte);
    const bool special = value >= 0x80 && value < 0xA0;
    const char16_t character = special ? kWindows1252[value - 0x80] : value;
    // The test for special lets a real zero byte through, which is a valid character.
    if (special && character == 0) return std::nullopt;
    AppendUtf8(text, character);
  }
  return text;
}

std::string DecodeLatin1(std::string_view bytes) {
  std::string text;
  text.reserve(bytes.size());
  for (const char byte : bytes) AppendUtf8(text, static_cast<std::uint8_t>(byte));
  return text;
}

std::string EncodeLatin1(std::string_view text) {
  std::string bytes;
  for (const char32_t character : ToCharacters(text))
    bytes += character <= 0xFF ? static_cast<char>(character) : '?';
  return bytes;
}

std::string EncodeWindows1252(std::string_view text) {
  std::string bytes;
  for (const char32_t character : ToCharacters(text)) {
    // Character 0x81 goes out as byte 0x81, which is undefined in the table. Character 0x80
    // becomes "?", because byte 0x80 already means 0x20AC.
    const bool isControl = character >= 0x80 && character < 0xA0;
    const auto special = std::ranges::find(kWindows1252, character);
    // Character 0 would match the first undefined entry of the table and come out as 0x81, so it
    // is kept away from the lookup.
    if (character != 0 && special != kWindows1252.end())
      bytes += static_cast<char>(0x80 + (special - kWindows1252.begin()));
    else if (character > 0xFF || (isControl && kWindows1252[character - 0x80] != 0))
      bytes += '?';
    else
      bytes += static_cast<char>(character);
  }
  return bytes;
}

std::string DecodeText(std::string_view bytes) {
  // The strictest test comes first: most UTF-8 texts would also pass as Windows-1252, with each
  // byte as a character of its own. ISO-8859-1 comes last because it accepts every byte.
  if (IsValidUtf8(bytes)) return std::string(bytes);
  if (auto text = DecodeWindows1252(bytes)) return *std::move(text);
  return DecodeLatin1(bytes);
}

std::string ToReadableText(std::string_view bytes) {
  const std::string text = DecodeText(bytes);
  std::string readable;
  readable.reserve(text.size());
  for (std::size_t i = 0; i < text.size(); ++i) {
    const auto byte = static_cast<std::uint8_t>(text[i]);
    // DecodeText gives valid UTF-8, so a byte always follows 0xC2. The pair C2 85 becomes a single
    // "?", and its second byte is skipped below.
    const bool high = byte == 0xC2 && static_cast<std::uint8_t>(text[i + 1]) < 0xA0;  // U+0080 to U+009F
    const bool low = (byte < 0x20 && byte != '\n' && byte != '\t') || byte == 0x7F;
    readable += high || low ? '?' : text[i];
    if (high) ++i;
  }
  return readable;
}

std::string ToReadableLine(std::string_view bytes) {
  std::string text = ToReadableText(bytes);
  for (char& c : text)
    if (c == '\n' || c == '\t') c = '?';
  return text;
}

std::string_view CutUtf8(std::string_view text, std::size_t limit) {
  // Past this line text[limit] exists: it is the first byte to be dropped. While it continues a
  // character, the cut moves back. With "a" and a two-byte letter, limit 2 would split the letter,
  // so only "a" remains.
  if (text.size() <= limit) return text;
  while (limit > 0 && IsContinuation(text[limit])) --limit;
  return text.substr(0, limit);
}

void AppendUtf8(std::string& text, char32_t character) {
  const bool isHalf = character >= 0xD800 && character < 0xE000;
  if (isHalf || character > 0x10FFFF) return;
  constexpr std::uint8_t kFirstByte[] = {0, 0xC0, 0xE0, 0xF0};
  const int following = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  // The first byte carries the highest bits, the others six each. 0xE9 has one following byte:
  // 0xC0 | 3 gives C3, then 0x80 | 0x29 gives A9.
  text += static_cast<char>(kFirstByte[following] | character >> 6 * following);
  for (int i = following - 1; i >= 0; --i) text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

std::string ToUtf8(std::u32string_view characters) {
  std::string text;
  text.reserve(characters.size());
  for (const char32_t character : characters) AppendUtf8(text, character);
  return text;
}

std::u32string ToCharacters(std::string_view text) {
  // Valid text means that CharacterLength never gives 0 below, which would stop the loop from
  // advancing.
  const std::string valid = DecodeText(text);
  std::u32string characters;
  characters.reserve(valid.size());
  for (std::size_t i = 0; i < valid.size();) {
    const std::size_t length = CharacterLength(std::string_view(valid).substr(i));
    // The mask strips the length marks of the first byte: 0x1F for two bytes, 0x0F for three, 0x07
    // for four. C3 A9 gives 3, then 3 << 6 | 0x29, which is 0xE9.
    char32_t character = static_cast<std::uint8_t>(valid[i]) & (length == 1 ? 0x7F : 0xFF >> (length + 1));
    for (std::size_t k = 1; k < length; ++k) character = character << 6 | (valid[i + k] & 0x3F);
    characters += character;
    i += length;
  }
  return characters;
}
