/*
 * Checks the conversion between styled notes and RTF in both directions. Exact strings pin down
 * what the writer emits, random texts show that the reader restores it, and hand-written RTF
 * covers forms that the writer doesn't produce. The previews reduce either RTF or plain text to
 * one line, and damaged input must still give valid UTF-8.
 */
#include "notes/RtfNotes.h"

#include <gmock/gmock.h>

#include <random>

#include "support/files.h"
#include "utils/TextEncoding.h"

namespace {

// The font table is left open here, because each expected text adds its further fonts and then the
// closing brace.
constexpr const char* kStart = "{\\rtf1\\ansi\\ansicpg1252\\deff0 {\\fonttbl{\\f0 \\fswiss Times New Roman;}";

TextStyle Arial(int points) {
  TextStyle style;
  style.face = "Arial";
  style.points = points;
  return style;
}

std::string PlainText(const std::string& rtf) {
  return ReadRtfNotes(rtf).GetPlainText();
}

}  // namespace

TEST(RtfNotes, WritesOnlyWhatChanges) {
  TextStyle red = Arial(10);
  red.bold = true;
  red.colour = {255, 0, 0};
  FormattedText text;
  text.AppendText("plain ", {});
  text.AppendText("red", red);
  text.AppendText(" end\nx{y}\u00E9\u20AC\u4E2D\U0001F600", {});
  const std::string rtf = WriteRtfNotes(text);
  // Sizes are in half points, so 10 points become fs20. Letters of code page 1252 are written as
  // hex bytes, others as signed 16-bit numbers: the emoji is the pair 55357 and 56832, and less
  // 65536 these are -10179 and -8704. Of the two blanks after cf0 the first ends the control word
  // and the second is text.
  EXPECT_EQ(rtf,
            std::string(kStart) +
                "{\\f1 \\fswiss Arial;}}{\\colortbl;\\red255\\green0\\blue0;}plain \\f1 \\fs20 \\b \\cf1 red"
                "\\f0 \\fs24 \\b0 \\cf0  end\\par x\\{y\\}\\'e9\\'80\\u20013?\\u-10179?\\u-8704?}");
  EXPECT_EQ(ReadNotes(rtf), text);

  FormattedText bold;
  // Byte 80 means the euro sign in code page 1252, so the character U+0080 can't use it and is
  // written by number. U+0081 has no such conflict.
  bold.AppendText("x\u0081\u0080", [] {
    TextStyle style;
    style.bold = true;
    return style;
  }());
  EXPECT_EQ(WriteRtfNotes(bold), std::string(kStart) + "}{\\colortbl;}\\b x\\'81\\u128?\\b0 }");
  EXPECT_EQ(WriteRtfNotes({}), "");
}

TEST(RtfNotes, ReadsBackEverythingThatItWrites) {
  // The fixed seed gives the same 300 texts in each run, so a failure can be repeated.
  std::mt19937 random(1);
  const auto below = [&](int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); };
  const char* const faces[] = {"Times New Roman", "Arial", "Sans", "\u660E\u671D"};
  // Several pieces begin with a blank, a digit or a minus sign, which would be swallowed by a
  // control word in front of them if the writer didn't separate the two.
  const char* const texts[] = {"a",   " ",       "\\{}", "\u00A0\u2019\u201D", "\U0001F600", "\n",
                               "\t5", "\u0081;", "-7 "};
  for (int i = 0; i < 300; ++i) {
    FormattedText text;
    for (int run = below(12); run > 0; --run) {
      TextStyle style{faces[below(4)], 1 + below(400), below(2) == 0, below(2) == 0, below(2) == 0, {}};
      style.colour.green = static_cast<std::uint8_t>(below(3));
      text.AppendText(texts[below(9)], style);
    }
    ASSERT_EQ(ReadNotes(WriteRtfNotes(text)), text) << WriteRtfNotes(text);
  }
}

TEST(RtfNotes, ReadsWhatOthersWrite) {
  FormattedText expected;
  expected.AppendText("\u2014bc\n\u201Cx\u201Dz", Arial(12));
  // The letter a is the substitute for readers without Unicode and is skipped after u8212. The
  // starred group vanishes with the group inside it, and the negative size leaves the 12 points as
  // they are.
  EXPECT_EQ(
      ReadNotes(
          "{\\rtf1{\\fonttbl{\\f0\\fswiss Arial;}}\\u8212 abc\\par\\'93x\\'94{\\*\\g {\\b no}}\\fs-20 z}"),
      expected);

  // By default one substitute character follows a Unicode number; after uc0 there is none, so the
  // question mark stays. Hex bytes follow the declared code page: in 932 the bytes 82 and a0 form
  // one letter, while a lone 81 becomes U+0081.
  const std::pair<const char*, const char*> texts[] = {
      {"{\\rtf1 a\\par\\par b}", "a\n\nb"},
      {"{\\rtf1 a\r\nb\\\nc\\line d}", "ab\nc\nd"},
      {"{\\rtf1 \\u8212??\\uc0\\u8212?}", "\u2014?\u2014?"},
      {"{\\rtf1 \\u55357?\\u56832?}", "\U0001F600"},       // halves as positive numbers
      {"{\\rtf1 \\u-10179?x\\u-8704?y\\u0?}", "xy"},       // lone halves and no character at all
      {"{\\rtf1\\ansicpg1251 \\'e9\\'g\\'4}", "\u0439g"},  // an unfinished escape adds nothing
      {"{\\rtf1\\ansicpg932 \\'82\\'a0 \\'81}", "\u3042 \u0081"},
      {"{\\rtf1 \\'81\\\\\\{\\~\\_\\-}", "\u0081\\{\u00A0\u2011\u00AD"},
      {"{\\rtf1 a  b{\\info c}{{ d", "a  bc d"},
      {"}}{\\rtf1 \\", ""},
  };
  for (const auto& [rtf, text] : texts) EXPECT_EQ(PlainText(rtf), text) << rtf;
}

TEST(RtfNotes, ReadsStyles) {
  const char* const head =
      "{\\rtf1{\\fonttbl{\\f0 X;}{\\f1\\fnil\\fcharset0 Ari\\'61l{\\*\\falt Other};}}"
      "{\\colortbl;\\red255;\\green1\\blue2;}";
  // Font 0 applies without being selected, hence the face X. Colour parts that are not given count
  // as 0.
  TextStyle red, plainX;
  red.face = plainX.face = "X";
  red.colour = {255, 0, 0};
  TextStyle second = plainX;
  second.colour = {0, 1, 2};
  // Odd half points are rounded down, so fs25 gives 12, and an absurd size is ignored. A colour
  // that isn't in the table falls back to the default colour, and a missing font to the default
  // face instead of X.
  const std::pair<const char*, TextStyle> cases[] = {
      {"\\f1\\fs20 x", Arial(10)},  {"\\f1\\fs x", Arial(11)},
      {"\\f1\\fs25 x", Arial(12)},  {"\\cf1 x", red},
      {"\\cf2 x", second},          {"\\cf9 x", plainX},
      {"{\\b\\i\\ul}x", plainX},    {"\\b\\i\\cf1\\plain x", plainX},
      {"\\fs2147483646 x", plainX}, {"\\f7 x", TextStyle()},
  };
  for (const auto& [body, style] : cases) {
    FormattedText expected;
    expected.AppendText("x", style);
    EXPECT_EQ(ReadNotes(std::string(head) + body), expected) << body;
  }
}

TEST(RtfNotes, Previews) {
  EXPECT_EQ(NotesToPlainPreview("  line one\r\n\tline two  "), "line one line two");
  EXPECT_EQ(NotesToPlainPreview("{\\rtf1 one\\par\\par two\x1Dthree\\par}"), "one two three");
  EXPECT_EQ(NotesToPlainPreview(" {\\rtf1 no}"), "{\\rtf1 no}");
  std::string text;
  // Each letter takes two bytes, so the text has 2000 bytes but 1000 characters. The limit counts
  // characters: this text passes whole, and one more letter brings the dots.
  for (int i = 0; i < 1000; ++i) text += "\u00E9";
  EXPECT_EQ(NotesToPlainPreview(text), text);
  EXPECT_EQ(NotesToPlainPreview(text + "x"), text + "...");
}

TEST(RtfNotes, SurviveDamage) {
  const std::string rtf =
      "{\\rtf1\\ansicpg932{\\fonttbl{\\f0 "
      "Arial;}}{\\colortbl;\\red1;}\\uc2\\u-10179??\\u-8704??\\'82\\'a0\\fs20{\\*x}}";
  FeedDamaged(ToBytes(rtf), [](const std::vector<std::uint8_t>& bytes) {
    // The bytes go in with their length, as they need not end in a zero. Only the plain text is
    // compared afterwards, not the styles.
    const FormattedText text = ReadRtfNotes({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    ASSERT_TRUE(IsValidUtf8(text.GetPlainText()));
    ASSERT_EQ(ReadNotes(WriteRtfNotes(text)).GetPlainText(), text.GetPlainText());
  });
}
