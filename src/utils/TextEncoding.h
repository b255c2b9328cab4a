#pragma once
#include <optional>
#include <string>
#include <string_view>

bool IsValidUtf8(std::string_view text);

// UTF-8 of a Windows-1252 text; nothing when it holds one of the five bytes that Windows-1252 leaves
// undefined.
std::optional<std::string> DecodeWindows1252(std::string_view bytes);
std::string DecodeLatin1(std::string_view bytes);

// UTF-8 to the single bytes of other programs. What they lack becomes "?". The undefined bytes of
// Windows-1252 stand for the characters of the same number.
std::string EncodeWindows1252(std::string_view text);
std::string EncodeLatin1(std::string_view text);

// Text from a file of unknown encoding: UTF-8 as it is, else Windows-1252, else ISO-8859-1.
std::string DecodeText(std::string_view bytes);

// The same for messages and labels: control characters (line feed and tab excepted) are shown as "?".
std::string ToReadableText(std::string_view bytes);
// For a part of a line: line feeds and tabs as well.
std::string ToReadableLine(std::string_view bytes);

// The longest beginning of a UTF-8 text that has at most `limit` bytes and ends with a whole character.
std::string_view CutUtf8(std::string_view text, std::size_t limit);

// Between UTF-8 and characters. Halves of UTF-16 pairs and numbers that are no character are left out.
std::u32string ToCharacters(std::string_view text);
void AppendUtf8(std::string& text, char32_t character);
std::string ToUtf8(std::u32string_view characters);
