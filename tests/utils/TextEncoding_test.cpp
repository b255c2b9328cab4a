/*
 * Checks UTF-8 validation, the fallback for other bytes, cleaning of text for display, cutting to
 * a byte limit and conversion to and from UTF-32.
 */
#include "utils/TextEncoding.h"

#include <gtest/gtest.h>

TEST(TextEncoding, KnowsUtf8) {
  for (const char* valid :
       {"", "a", "\xC2\x80", "\xE4\xB8\xAD", "\xEF\xBF\xBD", "\xF0\x9F\x98\x80", "\xF4\x8F\xBF\xBF"})
    EXPECT_TRUE(IsValidUtf8(valid)) << valid;
  // Alone, cut short, longer than needed, half a UTF-16 pair, past the last character.
  for (const char* invalid : {"\x80", "\xE9", "\xE4\xB8", "\xC0\xAF", "\xE0\x80\xAF", "\xF0\x80\x80\xAF",
                              "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xF8\x88\x80\x80\x80"})
    EXPECT_FALSE(IsValidUtf8(invalid)) << invalid;
}

TEST(TextEncoding, DecodesWhatIsNoUtf8) {
  EXPECT_EQ(DecodeText("caf\xC3\xA9"), "caf\xC3\xA9");
  // The lone E9 makes this invalid UTF-8, so Windows-1252 applies, where 80 is the euro sign
  // U+20AC.
  EXPECT_EQ(DecodeText("caf\xE9 \x80"), "caf\xC3\xA9 \xE2\x82\xAC");
  EXPECT_EQ(DecodeText("\x81\x80"), "\xC2\x81\xC2\x80");  // no Windows-1252, so ISO-8859-1 as a whole
  EXPECT_FALSE(DecodeWindows1252("\x81"));
}

TEST(TextEncoding, MessagesShowNoControlCharacters) {
  // The explicit length 9 keeps the bytes after the embedded NUL.
  EXPECT_EQ(ToReadableText(std::string_view("\x89PNG\0\x7F\r\n\t", 9)), "\xE2\x80\xB0PNG???\n\t");
  EXPECT_EQ(ToReadableText("\xC2\x85\xC2\xA0"), "?\xC2\xA0");
}

TEST(TextEncoding, CutsBetweenCharacters) {
  // The limit counts bytes: the whole text needs 4, so 3 drops the last character entirely.
  EXPECT_EQ(CutUtf8("a\xE4\xB8\xAD", 3), "a");
  EXPECT_EQ(CutUtf8("a\xE4\xB8\xAD", 4), "a\xE4\xB8\xAD");
  EXPECT_EQ(CutUtf8("\xE4\xB8\xAD", 0), "");
}

TEST(TextEncoding, CountsInCharacters) {
  const std::string text = "a\xC3\xA9\xE4\xB8\xAD\xF0\x9F\x98\x80";
  EXPECT_EQ(ToCharacters(text), U"a\u00E9\u4E2D\U0001F600");
  EXPECT_EQ(ToUtf8(ToCharacters(text)), text);
  // A lone surrogate and a value above 0x10FFFF have no UTF-8 form and are dropped.
  EXPECT_EQ(ToUtf8(std::u32string{U'a', 0xD800, 0x110000, U'b'}), "ab");
}
