#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Reading and writing JSON, as far as the metadata of snippets need it. Texts are bytes: whatever they hold
// comes back.

enum class JsonValueKind { Null, Boolean, Number, String, Array, Object };

// The values of a text stand in one list, in their order. An array is followed by its items, an object by its
// names and values in turn.
struct JsonValue {
  JsonValueKind kind = JsonValueKind::Null;
  std::string_view text;  // as written; of a string what stands between the quotes
  std::size_t size = 1;   // with all that it holds

  std::optional<std::string> GetString() const;
  std::optional<std::uint64_t> GetNumber() const;  // only of digits alone

  // Of an array; none for anything else.
  std::vector<const JsonValue*> GetItems() const;
  // The first member of an object with this name; null without one.
  const JsonValue* FindMember(std::string_view name) const;
};

// Strict, but for the form of numbers. The text must outlive it.
class MetadataJsonReader {
 public:
  explicit MetadataJsonReader(std::string_view text) : m_text(text) { m_values.reserve(256); }

  // The value that the whole text is; null on an error.
  const JsonValue* Read();
  // "expected ':' at offset 17"
  const std::string& GetError() const { return m_error; }

 private:
  bool Fail(const char* message);
  char Look() const { return m_position < m_text.size() ? m_text[m_position] : '\0'; }
  void SkipSpace();
  bool SkipWord(std::string_view word);
  bool ReadValue(int depth);
  bool ReadContent(char start, int depth);
  bool ReadName();
  bool ReadList(char end, const char* expected, int depth);
  bool ReadString();

  std::string_view m_text;
  std::size_t m_position = 0;
  std::vector<JsonValue> m_values;
  std::string m_error;
};

// Without the quotes around it.
std::string EscapeJsonString(std::string_view text);
