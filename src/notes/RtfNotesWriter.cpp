#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "notes/RtfNotes.h"
#include "utils/TextEncoding.h"

namespace {

// Entries in the order in which they are first met; their positions are their numbers.
template <typename Entry>
std::size_t NumberOf(std::vector<Entry>& table, const Entry& entry) {
  const auto found = std::find(table.begin(), table.end(), entry);
  if (found != table.end()) return static_cast<std::size_t>(found - table.begin());
  table.push_back(entry);
  return table.size() - 1;
}

// A name as the font table can hold it: it knows no escapes.
std::string ToTableFace(const std::string& face) {
  std::string name = face;
  std::erase_if(name, [](char c) {
    return static_cast<unsigned char>(c) < 0x20 || c == '{' || c == '}' || c == '\\' || c == ';';
  });
  // Nothing may be left of the name, and then the default face takes its place.
  return name.empty() ? TextStyle().face : name;
}

// The byte from 0x80 to 0x9F that means this character in Windows-1252. Where that leaves a byte undefined,
// the byte stands for the character of its number, as in other programs.
std::optional<int> FindWesternByte(char32_t character) {
  // Worked out once, at the first call. The euro sign stands at 0x80, for example, and so is
  // written as \'80.
  static const auto characters = [] {
    std::array<char32_t, 32> table{};
    for (int i = 0; i < 32; ++i) {
      const char byte = static_cast<char>(0x80 + i);
      table[i] = ToCharacters(DecodeWindows1252({&byte, 1}).value_or(DecodeLatin1({&byte, 1})))[0];
    }
    return table;
  }();
  const auto found = std::find(characters.begin(), characters.end(), character);
  if (found == characters.end()) return std::nullopt;
  return 0x80 + static_cast<int>(found - characters.begin());
}

void AppendByteEscape(std::string& rtf, int byte) {
  constexpr const char* kDigits = "0123456789abcdef";
  rtf += {'\\', '\'', kDigits[byte >> 4], kDigits[byte & 15]};
}

void AppendUnicodeEscape(std::string& rtf, char32_t unit) {
  rtf += "\\u" + std::to_string(static_cast<std::int16_t>(unit)) + "?";
}

void AppendCharacter(std::string& rtf, char32_t c) {
  if (c == U'\\' || c == U'{' || c == U'}') {
    rtf += {'\\', static_cast<char>(c)};
  } else if (c < 0x80) {
    rtf += static_cast<char>(c);
  } else if (c >= 0xA0 && c <= 0xFF) {
    // From 0xA0 to 0xFF, Windows-1252 bytes equal the character numbers: U+00E9 is \'e9.
    AppendByteEscape(rtf, static_cast<int>(c));
  } else if (const auto byte = FindWesternByte(c)) {
    AppendByteEscape(rtf, *byte);
  } else if (c < 0x10000) {
    AppendUnicodeEscape(rtf, c);
  } else {
    AppendUnicodeEscape(rtf, ((c - 0x10000) >> 10) + 0xD800);
    AppendUnicodeEscape(rtf, (c & 0x3FF) + 0xDC00);
  }
}

class RtfNotesWriter {
 public:
  std::string Write(const FormattedText& text) {
    for (const TextParagraph& paragraph : text.paragraphs) {
      if (&paragraph != &text.paragraphs.front()) m_body += "\\par ";
      for (const TextRun& run : paragraph) AppendRun(run);
    }
    // Switches still on are turned off before the document ends.
    AppendSwitch("\\b", m_style.bold, false);
    AppendSwitch("\\i", m_style.italic, false);
    AppendSwitch("\\ul", m_style.underline, false);
    // The tables can be made only now that the body has filled them. The members keep their
    // contents, so each document needs a new writer.
    return "{\\rtf1\\ansi\\ansicpg1252\\deff0 " + GetFontTable() + GetColourTable() + m_body + "}";
  }

 private:
  // The style runs on from one run and paragraph to the next; only changes are written.
  void AppendRun(const TextRun& run) {
    // An empty run would leave style changes in the body that no text uses, and equal content
    // would no longer give equal text.
    if (run.text.empty()) return;
    const std::string face = ToTableFace(run.style.face);
    // Compared in cleaned form, so names that differ only in removed characters share one entry.
    if (m_style.face != face) AppendNumber("\\f", NumberOf(m_faces, face));
    m_style.face = face;
    // The range that SetFontSize accepts when reading; 12 points are written as \fs24.
    const int points = std::clamp(run.style.points, 1, 400);
    if (m_style.points != points) AppendNumber("\\fs", static_cast<std::size_t>(2 * points));
    m_style.points = points;
    AppendSwitch("\\b", m_style.bold, run.style.bold);
    AppendSwitch("\\i", m_style.italic, run.style.italic);
    AppendSwitch("\\ul", m_style.underline, run.style.underline);
    if (m_style.colour != run.style.colour) AppendNumber("\\cf", NumberOf(m_colours, run.style.colour));
    m_style.colour = run.style.colour;
    for (const char32_t character : ToCharacters(run.text)) AppendCharacter(m_body, character);
  }

  // The space ends the word, so that digits in the text aren't taken for part of its number;
  // readers swallow it.
  void AppendNumber(const char* word, std::size_t number) { m_body += word + std::to_string(number) + " "; }
  void AppendSwitch(const char* word, bool& current, bool wanted) {
    if (current != wanted) m_body += std::string(word) + (wanted ? " " : "0 ");
    current = wanted;
  }

  std::string GetFontTable() const {
    std::string table = "{\\fonttbl";
    for (std::size_t i = 0; i < m_faces.size(); ++i)
      table += "{\\f" + std::to_string(i) + " \\fswiss " + m_faces[i] + ";}";
    return table + "}";
  }
  std::string GetColourTable() const {
    std::string table = "{\\colortbl;";  // the first entry is the automatic colour
    // Entry 0 is the lone semicolon above, which reads back as the default colour.
    for (std::size_t i = 1; i < m_colours.size(); ++i) {
      const TextColour& colour = m_colours[i];
      table += "\\red" + std::to_string(colour.red) + "\\green" + std::to_string(colour.green) + "\\blue" +
               std::to_string(colour.blue) + ";";
    }
    return table + "}";
  }

  // Number 0 is the default face, the one \deff0 names.
  std::vector<std::string> m_faces{TextStyle().face};
  std::vector<TextColour> m_colours{TextColour()};
  TextStyle m_style;  // in force at the end of the body
  std::string m_body;
};

}  // namespace

std::string WriteRtfNotes(const FormattedText& text) {
  return text.IsEmpty() ? std::string() : RtfNotesWriter().Write(text);
}
