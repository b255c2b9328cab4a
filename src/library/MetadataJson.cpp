#include "library/MetadataJson.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdio>
#include <utility>

#include "utils/TextEncoding.h"

namespace {

constexpr int kDeepest = 32;

constexpr std::pair<char, char> kEscapes[] = {{'"', '"'},  {'/', '/'},  {'\\', '\\'}, {'b', '\b'},
                                              {'f', '\f'}, {'n', '\n'}, {'r', '\r'},  {'t', '\t'}};

// Bytes of a string that mean something else than themselves.
constexpr auto kSpecial = [] {
  std::array<bool, 256> special{};
  for (int byte = 0; byte < 0x20; ++byte) special[byte] = true;
  special['"'] = special['\\'] = true;
  return special;
}();

bool IsSpecial(char c) {
  return kSpecial[static_cast<unsigned char>(c)];
}

// Four hexadecimal digits; -1 for anything else, with the position behind the wrong one.
int ReadCode(std::string_view text, std::size_t& position) {
  if (text.size() - position < 4) return -1;
  int code = 0;
  for (int i = 0; i < 4; ++i) {
    const char digit = text[position++];
    int value = 0;
    const auto [end, error] = std::from_chars(&digit, &digit + 1, value, 16);
    if (error != std::errc()) return -1;
    code = code * 16 + value;
  }
  return code;
}

// Takes what follows a backslash. Gives what is wrong with it, or null.
const char* ReadEscape(std::string_view text, std::size_t& position, std::string& decoded) {
  if (position == text.size()) return "unterminated string";
  const char letter = text[position++];
  if (letter != 'u') {
    const auto* escape = std::ranges::find(kEscapes, letter, &std::pair<char, char>::first);
    if (escape == std::end(kEscapes)) return "bad escape";
    decoded += escape->second;
    return nullptr;
  }
  int code = ReadCode(text, position);
  if (code < 0) return "bad \\u escape";
  if (code >= 0xD800 && code < 0xE000) {
    constexpr const char* kUnpaired = "unpaired surrogate";
    if (code >= 0xDC00 || text.substr(position, 2) != "\\u") return kUnpaired;
    position += 2;
    const int low = ReadCode(text, position);
    if (low < 0xDC00 || low > 0xDFFF) return kUnpaired;
    code = 0x10000 + (code - 0xD800) * 1024 + (low - 0xDC00);
  }
  AppendUtf8(decoded, static_cast<char32_t>(code));
  return nullptr;
}

}  // namespace

std::optional<std::string> JsonValue::GetString() const {
  if (kind != JsonValueKind::String) return std::nullopt;
  std::string decoded;
  for (std::size_t position = 0; position < text.size();) {
    const std::size_t escape = std::min(text.find('\\', position), text.size());
    decoded += text.substr(position, escape - position);
    position = escape + 1;
    if (escape < text.size()) ReadEscape(text, position, decoded);
  }
  return decoded;
}

std::optional<std::uint64_t> JsonValue::GetNumber() const {
  std::uint64_t number = 0;
  const char* const end = text.data() + text.size();
  const bool isWhole = kind == JsonValueKind::Number &&
                       std::from_chars(text.data(), end, number) == std::from_chars_result{end, std::errc()};
  return isWhole ? std::optional(number) : std::nullopt;
}

std::vector<const JsonValue*> JsonValue::GetItems() const {
  std::vector<const JsonValue*> items;
  if (kind != JsonValueKind::Array) return items;
  for (const JsonValue* item = this + 1; item < this + size; item += item->size) items.push_back(item);
  return items;
}

const JsonValue* JsonValue::FindMember(std::string_view name) const {
  if (kind != JsonValueKind::Object) return nullptr;
  for (const JsonValue* key = this + 1; key < this + size; key += 1 + (key + 1)->size)
    if (key->text == name || (key->text.find('\\') != key->text.npos && key->GetString() == name))
      return key + 1;
  return nullptr;
}

const JsonValue* MetadataJsonReader::Read() {
  SkipSpace();
  if (!ReadValue(0)) return nullptr;
  SkipSpace();
  if (m_position < m_text.size()) {
    Fail("text after the metadata");
    return nullptr;
  }
  return m_values.data();
}

bool MetadataJsonReader::Fail(const char* message) {
  m_error = std::string(message) + " at offset " + std::to_string(m_position);
  return false;
}

void MetadataJsonReader::SkipSpace() {
  const auto isSpace = [](char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; };
  while (m_position < m_text.size() && isSpace(m_text[m_position])) ++m_position;
}

bool MetadataJsonReader::SkipWord(std::string_view word) {
  if (!m_text.substr(m_position).starts_with(word)) return Fail("unexpected character");
  m_position += word.size();
  return true;
}

bool MetadataJsonReader::ReadValue(int depth) {
  if (depth > kDeepest) return Fail("metadata nested too deeply");
  if (m_position == m_text.size()) return Fail("metadata ends early");
  const char start = Look();
  if (start == '"') return ReadString();
  const std::size_t place = m_values.size();
  const std::size_t begin = m_position;
  m_values.emplace_back();
  if (!ReadContent(start, depth)) return false;
  m_values[place].text = m_text.substr(begin, m_position - begin);
  m_values[place].size = m_values.size() - place;
  return true;
}

bool MetadataJsonReader::ReadContent(char start, int depth) {
  JsonValueKind& kind = m_values.back().kind;
  switch (start) {
    case '[':
      kind = JsonValueKind::Array;
      return ReadList(']', "expected ',' or ']'", depth);
    case '{':
      kind = JsonValueKind::Object;
      return ReadList('}', "expected ',' or '}'", depth);
    case 't':
      kind = JsonValueKind::Boolean;
      return SkipWord("true");
    case 'f':
      kind = JsonValueKind::Boolean;
      return SkipWord("false");
    case 'n':
      return SkipWord("null");
    default:
      if (start != '-' && (start < '0' || start > '9')) return Fail("unexpected character");
      kind = JsonValueKind::Number;
      m_position = std::min(m_text.find_first_not_of("0123456789+-.eE", m_position), m_text.size());
      return true;
  }
}

// The items of an array, or the members of an object.
bool MetadataJsonReader::ReadList(char end, const char* expected, int depth) {
  ++m_position;
  SkipSpace();
  char next = Look();
  if (next == end) ++m_position;
  while (next != end) {
    SkipSpace();
    if ((end == '}' && !ReadName()) || !ReadValue(depth + 1)) return false;
    SkipSpace();
    next = Look();
    if (next != end && next != ',') return Fail(expected);
    ++m_position;
  }
  return true;
}

bool MetadataJsonReader::ReadName() {
  if (Look() != '"') return Fail("expected a member name");
  if (!ReadString()) return false;
  SkipSpace();
  if (Look() != ':') return Fail("expected ':'");
  ++m_position;
  SkipSpace();
  return true;
}

bool MetadataJsonReader::ReadString() {
  const std::size_t begin = ++m_position;
  std::string decoded;  // only to learn whether it can be done
  while (true) {
    while (m_position < m_text.size() && !IsSpecial(m_text[m_position])) ++m_position;
    if (m_position == m_text.size()) return Fail("unterminated string");
    const char special = m_text[m_position++];
    if (special == '"') break;
    if (special != '\\') return Fail("control character in a string");
    if (const char* error = ReadEscape(m_text, m_position, decoded)) return Fail(error);
  }
  m_values.push_back({JsonValueKind::String, m_text.substr(begin, m_position - 1 - begin)});
  return true;
}

std::string EscapeJsonString(std::string_view text) {
  std::string escaped;
  for (const char c : text) {
    const auto* escape = std::ranges::find(kEscapes, c, &std::pair<char, char>::second);
    if (!IsSpecial(c)) {
      escaped += c;
    } else if (escape != std::end(kEscapes)) {
      escaped += {'\\', escape->first};
    } else {
      char code[7];
      std::snprintf(code, sizeof code, "\\u%04x", static_cast<unsigned>(c));
      escaped += code;
    }
  }
  return escaped;
}
