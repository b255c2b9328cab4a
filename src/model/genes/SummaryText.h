#pragma once
#include <charconv>
#include <concepts>
#include <string>
#include <string_view>

// Puts the summary of a gene together from texts, whole numbers and fractions (six decimals).

// A zero byte ends the part: IDs from genomes can be filled up with them.
inline void AppendPart(std::string& text, std::string_view part) {
  text += part.substr(0, part.find('\0'));
}
inline void AppendPart(std::string& text, std::integral auto number) {
  text += std::to_string(number);
}
inline void AppendPart(std::string& text, float number) {
  char buffer[64];
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed, 6).ptr;
  text.append(buffer, end);
}

template <class... Parts>
std::string JoinText(const Parts&... parts) {
  std::string text;
  (AppendPart(text, parts), ...);
  return text;
}

// Up to six significant digits, without trailing zeros.
inline std::string ShortNumber(float number) {
  char buffer[32];
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::general, 6).ptr};
}
