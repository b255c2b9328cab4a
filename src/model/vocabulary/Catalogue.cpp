/*
 * Reads catalogue text into entries and writes a catalogue with other chemical names.
 * CatalogueTokenizer splits the text into strings, numbers and words and remembers where each
 * token stood. CatalogueParser groups the strings under their TAG or ARRAY and stops at the first
 * error. BuildChemicalCatalogue uses the remembered positions to replace just the names and copies
 * everything between them unchanged.
 */
#include "model/vocabulary/Catalogue.h"

#include <charconv>
#include <limits>
#include <set>

#include "model/vocabulary/GameNames.h"
#include "utils/TextEncoding.h"

namespace {

// By the C locale, whatever the session's.
bool IsSpace(char c) {
  // The range from tab to carriage return also takes in line feed, vertical tab and form feed.
  return c == ' ' || (c >= '\t' && c <= '\r');
}
bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}
bool IsGraphic(char c) {
  return c > ' ' && c < 0x7F;
}

struct Escape {
  char letter;
  char character;
};
// Used in both directions: ReadEscape looks up the letter, ToCatalogueLiteral the character.
constexpr Escape kEscapes[] = {{'"', '"'},  {'\'', '\''}, {'0', '\0'}, {'\\', '\\'},
                               {'n', '\n'}, {'r', '\r'},  {'t', '\t'}};

enum class Token { End, Error, String, Number, Word };

class CatalogueTokenizer {
 public:
  explicit CatalogueTokenizer(std::string_view text) : m_text(text) {
    // Skips the UTF-8 byte order mark by position instead of cutting it off, so that spans remain
    // offsets into the whole text.
    if (m_text.starts_with("\xEF\xBB\xBF")) m_position = 3;
  }

  Token Next() {
    m_token.clear();
    SkipBlanks();
    m_start = m_position;
    if (AtEnd()) return Token::End;
    if (m_text[m_position] == '"') return ReadString();
    const bool isNumber = IsDigit(m_text[m_position]);
    // A number ends at the first character that isn't a digit, so 12abc gives a number and then a
    // word. A word runs on to the next blank and takes quotes with it: TAG"x" is one word. A byte
    // that can't start any token gives an empty word, which the parser turns down, so it can't
    // loop here.
    while (!AtEnd() && (isNumber ? IsDigit(m_text[m_position]) : IsGraphic(m_text[m_position]))) {
      m_token += m_text[m_position++];
    }
    return isNumber ? Token::Number : Token::Word;
  }

  const std::string& Text() const { return m_token; }
  // Offsets of the last token, end exclusive. For a string both quotes are inside, and escapes
  // count as they are written.
  std::pair<std::size_t, std::size_t> Span() const { return {m_start, m_position}; }
  std::string Line() const { return std::to_string(m_line); }

 private:
  bool AtEnd() const { return m_position >= m_text.size(); }

  // Blanks and strings are consumed through here so that line ends are counted. Next may skip it
  // for numbers and words, which can't contain one.
  char Take() {
    const char c = m_text[m_position++];
    if (c == '\n') ++m_line;
    return c;
  }

  void SkipBlanks() {
    while (!AtEnd()) {
      const char c = m_text[m_position];
      if (c == '#' || c == '*') {
        // A comment may start with either sign and runs to the end of its line. Inside a word
        // these signs are ordinary characters.
        while (!AtEnd() && Take() != '\n') {
        }
      } else if (IsSpace(c)) {
        Take();
      } else {
        return;
      }
    }
  }

  Token ReadString() {
    ++m_position;
    while (!AtEnd()) {
      const char c = Take();
      if (c == '"') return Token::String;
      // A string can't run over a line end; the \n escape has to be used for that.
      if (c == '\n') return Token::Error;
      if (c != '\\') {
        m_token += c;
      } else if (!ReadEscape()) {
        return Token::Error;
      }
    }
    // The text ended before the closing quote.
    return Token::Error;
  }

  bool ReadEscape() {
    if (AtEnd()) return false;
    const char letter = Take();
    for (const Escape& escape : kEscapes) {
      if (escape.letter != letter) continue;
      m_token += escape.character;
      return true;
    }
    // An unknown letter after a backslash makes the whole string an error instead of being taken
    // literally.
    return false;
  }

  std::string_view m_text;
  std::size_t m_position = 0;
  std::size_t m_start = 0;
  // Line ends passed so far, so the first line is 0 in messages.
  int m_line = 0;
  std::string m_token;
};

// For messages only. Text that goes into a catalogue needs the escapes of ToCatalogueLiteral.
std::string Quoted(std::string_view text) {
  return "\"" + ToReadableText(text) + "\"";
}

class CatalogueParser {
 public:
  CatalogueParser(std::string_view text, std::vector<CatalogueEntry>& entries)
      : m_tokens(text), m_entries(entries) {}

  // The message of the first failure, or nothing.
  std::string Parse() {
    while (true) {
      switch (m_tokens.Next()) {
        case Token::End:
          return CheckArrayCount();
        case Token::Error:
          return "Error parsing catalogue" + AtLine();
        case Token::Number:
          return "Unexpected number" + AtLine();
        case Token::String:
          // Strings ahead of the first TAG or ARRAY are dropped. Later ones belong to the latest
          // entry, with strings and spans growing in step.
          if (!m_entries.empty()) {
            m_entries.back().strings.push_back(m_tokens.Text());
            m_entries.back().spans.push_back(m_tokens.Span());
          }
          break;
        case Token::Word:
          if (std::string error = StartEntry(); !error.empty()) return error;
          break;
      }
    }
  }

 private:
  std::string AtLine() const { return " at line " + m_tokens.Line(); }

  std::string StartEntry() {
    CatalogueEntry entry;
    entry.isArray = m_tokens.Text() == "ARRAY";
    if (!entry.isArray && m_tokens.Text() != "TAG") return "Syntax error" + AtLine();
    // A new entry closes the one before, whose count must be checked while it is still the last.
    // The final entry is checked at the end of the text.
    if (std::string error = CheckArrayCount(); !error.empty()) return error;

    Token token = m_tokens.Next();
    // Only the bare word counts; a quoted "OVERRIDE" is the name of an entry.
    if (token == Token::Word && m_tokens.Text() == "OVERRIDE") {
      entry.isOverride = true;
      token = m_tokens.Next();
    }
    if (token != Token::String) return "Expecting string or OVERRIDE" + AtLine();
    entry.name = m_tokens.Text();
    // An overriding entry may repeat a name, and its own name is recorded too, so a later plain
    // entry with that name clashes.
    if (!m_names.insert(entry.name).second && !entry.isOverride) {
      return "Tag identifier clash (tag " + Quoted(entry.name) + ")" + AtLine();
    }
    m_entries.push_back(std::move(entry));
    // The count must be read at once, since a number anywhere else is an error.
    return m_entries.back().isArray ? ReadCount(m_entries.back()) : std::string();
  }

  std::string ReadCount(CatalogueEntry& entry) {
    if (m_tokens.Next() != Token::Number)
      return "Expecting number after ARRAY " + Quoted(entry.name) + AtLine();
    const std::string& digits = m_tokens.Text();
    // A number that doesn't fit stays larger than any count of strings.
    entry.declaredCount = std::numeric_limits<int>::max();
    // from_chars leaves its target alone on overflow, so 99999999999 keeps the limit set above and
    // fails the count check later.
    std::from_chars(digits.data(), digits.data() + digits.size(), entry.declaredCount);
    return {};
  }

  std::string CheckArrayCount() const {
    if (m_entries.empty() || !m_entries.back().isArray || m_entries.back().name.empty()) return {};
    const CatalogueEntry& entry = m_entries.back();
    const std::size_t found = entry.strings.size();
    if (found == static_cast<std::size_t>(entry.declaredCount)) return {};
    return "Number of strings doesn't match array count (tag " + Quoted(entry.name) + ", declared " +
           std::to_string(entry.declaredCount) + ", found " + std::to_string(found) + ")" + AtLine();
  }

  CatalogueTokenizer m_tokens;
  std::vector<CatalogueEntry>& m_entries;
  std::set<std::string> m_names;
};

std::string ToCatalogueLiteral(std::string_view name) {
  std::string literal = "\"";
  for (const char c : EncodeLatin1(name)) {
    const Escape* found = nullptr;
    for (const Escape& escape : kEscapes) {
      // The reader accepts an escaped apostrophe, but it needs no escape between double quotes and
      // is written bare.
      if (escape.character == c && c != '\'') found = &escape;
    }
    if (found) {
      literal += '\\';
      literal += found->letter;
    } else {
      literal += c;
    }
  }
  return literal + "\"";
}

}  // namespace

bool ParseCatalogue(std::string_view text, std::vector<CatalogueEntry>& entries, std::string& error) {
  // After a failure the entries read before the error remain, so callers have to go by the result.
  // The error text is only written on failure.
  entries.clear();
  std::string message = CatalogueParser(text, entries).Parse();
  if (message.empty()) return true;
  error = std::move(message);
  return false;
}

const CatalogueEntry* FindCatalogueEntry(const std::vector<CatalogueEntry>& entries, std::string_view name) {
  // Searched from the back so that an overriding entry wins over the one it repeats.
  for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
    if (entry->name == name) return &*entry;
  }
  return nullptr;
}

// Gives 256 names in any case: numbers that the entry doesn't reach get the name from
// GetChemicalName, and strings beyond 256 are left out.
std::vector<std::string> GetChemicalNamesFromCatalogue(const CatalogueEntry& entry) {
  std::vector<std::string> names;
  for (int chemical = 0; chemical < 256; ++chemical) {
    const bool given = static_cast<std::size_t>(chemical) < entry.strings.size();
    names.push_back(given ? DecodeLatin1(entry.strings[chemical]) : GetChemicalName(chemical, 0));
  }
  return names;
}

bool BuildChemicalCatalogue(std::string_view templateText, const std::vector<std::string>& names,
                            std::string& catalogue, std::string& error) {
  std::vector<CatalogueEntry> entries;
  if (!ParseCatalogue(templateText, entries, error)) return false;
  const CatalogueEntry* entry = FindCatalogueEntry(entries, kChemicalNamesArray);
  if (!entry || !entry->isArray) {
    error = "The catalogue has no " + Quoted(kChemicalNamesArray) + " array.";
    return false;
  }
  // The numbers must be equal because the loop below pairs each name with the span at the same
  // index.
  if (entry->strings.size() != names.size()) {
    error = "The catalogue's " + Quoted(kChemicalNamesArray) + " array holds " +
            std::to_string(entry->strings.size()) + " strings, not " + std::to_string(names.size()) + ".";
    return false;
  }
  // Nothing is written to the catalogue until all checks have passed. templateText must not be a
  // view of the same string, as it is still read after this.
  catalogue.clear();
  std::size_t copied = 0;
  for (std::size_t i = 0; i < names.size(); ++i) {
    const auto [start, end] = entry->spans[i];
    // Copies what lies between the last replaced string and this one. With spans 20 to 26 and 28
    // to 35, it takes 0 to 20, then 26 to 28, and the rest from 35 follows after the loop.
    catalogue += templateText.substr(copied, start - copied);
    catalogue += ToCatalogueLiteral(names[i]);
    copied = end;
  }
  catalogue += templateText.substr(copied);
  return true;
}
