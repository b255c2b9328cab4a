#pragma once
#include <string>
#include <string_view>

// A UTF-8 text in lower case, letters of all alphabets included, whatever the language of the system.
std::string ToLowerCase(std::string_view text);

// A to Z only, for file names and words of file formats.
constexpr char ToLowerAscii(char c) {
  return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}
std::string ToLowerAscii(std::string_view text);
