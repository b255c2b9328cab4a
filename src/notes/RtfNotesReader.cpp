/*
 * Turns the tokens of an RTF document into formatted text. The current state says how text looks
 * and where it goes: into the body, the font table, the colour table or nowhere. An opening brace
 * saves that state and a closing one brings it back, while fonts, colours and the text itself are
 * shared by all groups. Styles are looked up when text is added, so the tables must come before
 * the text that uses them.
 */
#include <algorithm>
#include <map>
#include <vector>

#include "notes/RtfNotes.h"
#include "notes/RtfTokenizer.h"
#include "utils/TextEncoding.h"

namespace {

enum class Destination { Body, FontTable, ColourTable, Ignored };

// What a group saves and its end brings back.
struct RtfReaderState {
  int fontNumber = 0;
  int halfPoints = 24;
  bool bold = false;
  bool italic = false;
  bool underline = false;
  int colourNumber = 0;
  Destination destination = Destination::Body;
  int ucCount = 1;  // fallback characters behind each \u
};

// Every run holds its font's name, so an endless one would fill the memory.
constexpr std::size_t kLongestFontName = 255;

void SetFontSize(RtfReaderState& state, int halfPoints) {
  // A size outside 1 to 400 points leaves the current one in force.
  if (halfPoints >= 2 && halfPoints <= 800) state.halfPoints = halfPoints;
}

// Control words that only change the state.
struct FormatWord {
  std::u32string_view name;
  // Taken when the word has no number: \b alone switches bold on, and \fs alone means 22
  // half-points, which is 11 points.
  int missingParameter;
  void (*apply)(RtfReaderState&, int);
};
constexpr FormatWord kFormatWords[] = {
    {U"f", 0, [](RtfReaderState& state, int value) { state.fontNumber = value; }},
    {U"fs", 22, SetFontSize},
    {U"b", 1, [](RtfReaderState& state, int value) { state.bold = value != 0; }},
    {U"i", 1, [](RtfReaderState& state, int value) { state.italic = value != 0; }},
    {U"ul", 1, [](RtfReaderState& state, int value) { state.underline = value != 0; }},
    {U"ulnone", 0, [](RtfReaderState& state, int) { state.underline = false; }},
    {U"cf", 0, [](RtfReaderState& state, int value) { state.colourNumber = value; }},
    {U"uc", 1, [](RtfReaderState& state, int value) { state.ucCount = value; }},
    {U"plain", 0, [](RtfReaderState& state, int) { state = {}; }},
};

class RtfNotesReader {
 public:
  explicit RtfNotesReader(std::string_view rtf) : m_tokenizer(ToCharacters(rtf)) {}

  FormattedText Read() {
    for (RtfToken token = m_tokenizer.NextToken(); token.kind != RtfToken::Kind::End;
         token = m_tokenizer.NextToken())
      HandleToken(std::move(token));
    // The text is moved out, so a reader serves for one document.
    return std::move(m_text);
  }

 private:
  void HandleToken(RtfToken token) {
    using Kind = RtfToken::Kind;
    // Braces come before the look at the destination, so that groups nested in ignored parts are
    // counted and the right state returns at their end. They also end a fallback that is shorter
    // than announced.
    if (token.kind == Kind::GroupStart) {
      m_pendingSkip = 0;
      m_groups.push_back(m_state);
    } else if (token.kind == Kind::GroupEnd) {
      m_pendingSkip = 0;
      EndGroup();
    } else if (!SkipFallback(token) && m_state.destination != Destination::Ignored) {
      // \* hides the rest of its group, until the group's end restores the destination. Other
      // symbols, such as the no-break space of \~, count only in the body.
      if (token.kind == Kind::Text)
        AddText(token.text);
      else if (token.kind == Kind::ControlWord)
        HandleControlWord(token);
      else if (token.text == U"*")
        m_state.destination = Destination::Ignored;
      else if (m_state.destination == Destination::Body)
        AddText(token.text);
    }
  }

  void EndGroup() {
    if (m_state.destination == Destination::FontTable) m_definedFont = nullptr;
    // A surplus closing brace changes no formatting.
    if (m_groups.empty()) return;
    m_state = m_groups.back();
    m_groups.pop_back();
  }

  // Takes away what stands for a \u in programs that don't know it. True when nothing of the token is left.
  bool SkipFallback(RtfToken& token) {
    if (m_pendingSkip <= 0) return false;
    if (token.kind != RtfToken::Kind::Text) {
      // A control word or symbol counts as one fallback character, whatever its length.
      --m_pendingSkip;
      return true;
    }
    const std::size_t count = token.bytes.empty() ? token.text.size() : token.bytes.size();
    const std::size_t skipped = std::min(count, static_cast<std::size_t>(m_pendingSkip));
    m_pendingSkip -= static_cast<int>(skipped);
    if (skipped == count) return true;
    if (token.bytes.empty())
      token.text.erase(0, skipped);
    else
      token.text =
          DecodeCodePageBytes(m_tokenizer.GetCodePage(), std::string_view(token.bytes).substr(skipped));
    return false;
  }

  void HandleControlWord(const RtfToken& token) {
    const std::u32string& name = token.text;
    const int value = token.parameter;
    if (name == U"u") {
      if (token.hasParameter) AddUnicode(value);
    } else if (m_state.destination == Destination::FontTable) {
      if (name != U"f") return;
      // A map doesn't move its entries, so the pointer stays valid while more fonts are added. A
      // number defined twice keeps the later name.
      m_definedFont = &m_fonts[value];
      m_definedFont->clear();
    } else if (name == U"par" || name == U"line") {
      if (m_state.destination == Destination::Body) m_text.EndParagraph();
    } else if (name == U"fonttbl") {
      m_state.destination = Destination::FontTable;
    } else if (name == U"colortbl") {
      m_state.destination = Destination::ColourTable;
      m_colours = {{}};
    } else if (m_state.destination == Destination::ColourTable && SetColourPart(name, value)) {
      return;
    } else {
      // Words that aren't in the table change nothing, and their names don't get into the text.
      for (const FormatWord& word : kFormatWords)
        if (word.name == name) word.apply(m_state, token.hasParameter ? value : word.missingParameter);
    }
  }

  bool SetColourPart(const std::u32string& name, int value) {
    TextColour& colour = m_colours.back();
    std::uint8_t* part = name == U"red"     ? &colour.red
                         : name == U"green" ? &colour.green
                         : name == U"blue"  ? &colour.blue
                                            : nullptr;
    if (part) *part = static_cast<std::uint8_t>(value);
    // False lets HandleControlWord go on to the formatting words.
    return part != nullptr;
  }

  // Characters above U+FFFF come as two halves, each written as a signed or unsigned 16-bit number.
  void AddUnicode(int value) {
    m_pendingSkip = m_state.ucCount;
    const char32_t unit = static_cast<std::uint16_t>(value);
    if (unit >= 0xD800 && unit < 0xDC00) {
      m_pendingHighSurrogate = unit;
    } else if (unit >= 0xDC00 && unit < 0xE000) {
      if (m_pendingHighSurrogate != 0)
        AddText({0x10000 + ((m_pendingHighSurrogate & 0x3FF) << 10 | (unit & 0x3FF))});
    } else {
      AddText({unit});
    }
  }

  void AddText(std::u32string characters) {
    std::erase(characters, U'\0');
    if (characters.empty()) return;
    // Any text that is kept breaks up an unfinished pair, so a later low half can't join with it.
    m_pendingHighSurrogate = 0;
    switch (m_state.destination) {
      case Destination::Body:
        m_text.AppendText(ToUtf8(characters), GetStyle());
        break;
      case Destination::FontTable:
        // Set from \f up to the semicolon, so text outside a name is dropped. A name may come in
        // several pieces.
        if (!m_definedFont) break;
        *m_definedFont += ToUtf8(characters.substr(0, characters.find(U';')));
        if (characters.find(U';') != std::u32string::npos) m_definedFont = nullptr;
        break;
      case Destination::ColourTable:  // each semicolon ends an entry
        // After "{\colortbl;\red255;}" there are three entries: the default colour as 0, red as 1
        // and an unfinished one as 2.
        m_colours.resize(m_colours.size() +
                         static_cast<std::size_t>(std::count(characters.begin(), characters.end(), U';')));
        break;
      case Destination::Ignored:
        break;
    }
  }

  TextStyle GetStyle() const {
    TextStyle style;
    const auto font = m_fonts.find(m_state.fontNumber);
    if (font != m_fonts.end() && !font->second.empty() && font->second.size() <= kLongestFontName)
      style.face = font->second;
    // Odd sizes are rounded down: 23 half-points give 11 points.
    style.points = m_state.halfPoints / 2;
    style.bold = m_state.bold;
    style.italic = m_state.italic;
    style.underline = m_state.underline;
    // A negative number becomes a huge one here, so it fails the check below and leaves the
    // default colour.
    const auto colour = static_cast<std::size_t>(m_state.colourNumber);
    if (colour < m_colours.size()) style.colour = m_colours[colour];
    return style;
  }

  RtfTokenizer m_tokenizer;
  FormattedText m_text;
  RtfReaderState m_state;
  std::vector<RtfReaderState> m_groups;
  std::map<int, std::string> m_fonts;
  std::string* m_definedFont = nullptr;   // the name being read
  std::vector<TextColour> m_colours{{}};  // the last entry is the one being read
  int m_pendingSkip = 0;
  char32_t m_pendingHighSurrogate = 0;
};

}  // namespace

FormattedText ReadRtfNotes(std::string_view rtf) {
  return RtfNotesReader(rtf).Read();
}
