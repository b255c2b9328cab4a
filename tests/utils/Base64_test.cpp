/*
 * Checks Base64 in both directions with known pairs, and that malformed text is refused.
 */
#include "utils/Base64.h"

#include <gtest/gtest.h>

TEST(Base64, EncodesAndDecodes) {
  // The bytes FF EF BE split into the six-bit values 63, 62, 62 and 62, so the last pair covers
  // both special signs, / and +.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
      {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFF\xEF\xBE", "/+++"}};
  for (const auto& [text, code] : cases) {
    EXPECT_EQ(EncodeBase64(text), code);
    EXPECT_EQ(DecodeBase64(code), Bytes(text.begin(), text.end())) << code;
  }
}

TEST(Base64, RefusesWhatIsNone) {
  for (const std::string_view text :
       {"Zg", "Zg=", "Zg==\r", "Zm9v\n", "Z===", "====", "Zm=v", "Zm 9", "Zm-_", "=Zg="})
    EXPECT_FALSE(DecodeBase64(text)) << text;
}
