/*
 * Checks what SnippetMetadata makes of JSON text, and what it writes itself. Parse fills the
 * object in place and returns a message, which is empty on success, so the tests compare that
 * message first and then the members left behind. Bad syntax has to be reported with its offset,
 * while well-formed but unusable members are passed over. The last test sends every byte value
 * through ToJson and back.
 */
#include "library/MetadataJson.h"

#include <gtest/gtest.h>

#include <memory>

#include "library/GeneSnippet.h"

TEST(MetadataJson, SaysWhatIsWrongAndWhere) {
  const std::string kInvalid = "Invalid snippet metadata: ";
  // 32 brackets are still within the depth limit, so this fails only for not being an object. One
  // more bracket trips the limit, at offset 33, just past the 33rd bracket.
  const std::string kNested32 = std::string(32, '[') + "1" + std::string(32, ']');
  // Offsets count bytes from zero. In {"name": "a"} x the closing brace is at 12 and the stray x
  // at 14.
  const std::pair<std::string, std::string> kCases[] = {
      {" ", kInvalid + "metadata ends early at offset 1"},
      {"[1]", kInvalid + "not a JSON object"},
      {"{}", "Missing 'name' field in JSON"},
      {R"({"name": 5})", "Missing 'name' field in JSON"},
      {R"({"name": "a"} x)", kInvalid + "text after the metadata at offset 14"},
      {R"({"name" "a"})", kInvalid + "expected ':' at offset 8"},
      {R"({"name": "a")", kInvalid + "expected ',' or '}' at offset 12"},
      {R"({"name": "a",})", kInvalid + "expected a member name at offset 13"},
      {R"({"tags": ["a",]})", kInvalid + "unexpected character at offset 14"},
      {R"({"tags": ["a" "b"]})", kInvalid + "expected ',' or ']' at offset 14"},
      {R"({"name": nul})", kInvalid + "unexpected character at offset 9"},
      {R"({"name": truex})", kInvalid + "expected ',' or '}' at offset 13"},
      {R"({"name": "a)", kInvalid + "unterminated string at offset 11"},
      {"{\"name\": \"a\tb\"}", kInvalid + "control character in a string at offset 12"},
      {R"({"name": "\q"})", kInvalid + "bad escape at offset 12"},
      {R"({"name": "\u00)", kInvalid + "bad \\u escape at offset 12"},
      {R"({"name": "\u0g00"})", kInvalid + "bad \\u escape at offset 14"},
      {R"({"name": "\uDE00"})", kInvalid + "unpaired surrogate at offset 16"},
      {R"({"name": "\uD83D!"})", kInvalid + "unpaired surrogate at offset 16"},
      {kNested32, kInvalid + "not a JSON object"},
      {"[" + kNested32 + "]", kInvalid + "metadata nested too deeply at offset 33"},
      {R"( {"name": "a"} )", ""},
  };
  for (const auto& [json, error] : kCases) EXPECT_EQ(SnippetMetadata().Parse(json), error) << json;
}

TEST(MetadataJson, TakesTheFirstOfEachMemberAndSkipsWhatItDoesNotKnow) {
  SnippetMetadata read;
  // These values are set beforehand to show that a member of an unusable form, such as 1e3 or
  // null, leaves the old value alone.
  read.gene_count = 7;
  read.author = "before";
  ASSERT_EQ(read.Parse(R"({"name": "\u00e9\uD83D\uDE00", "name": 3, "gene_count": 1e3, "author": null,
      "t\u0061gs": ["a", 1, "b"], "other": [true, {"x": {}}],
      "captions": [5, {"annotation": "n", "caption": "c"}],
      "rule_notes": [[{"rule": 70000}, {"general": "g"}, {"rule": 1, "general": "g", "annotations": [0, "x"]}], 4]})"),
            "");
  EXPECT_EQ(read.name, "\xC3\xA9\xF0\x9F\x98\x80");
  EXPECT_EQ(read.gene_count, 7u);
  EXPECT_EQ(read.author, "before");
  EXPECT_EQ(read.tags, (std::vector<std::string>{"a", "b"}));
  // The 5 is no caption but still takes up an entry, so the real caption stays at index 1.
  ASSERT_EQ(read.captions.size(), 2u);
  EXPECT_EQ(read.captions[1].caption + read.captions[1].annotation, "cn");
  ASSERT_EQ(read.rule_notes.size(), 2u);
  // Rule 70000 and the note without a rule are both dropped, which leaves one of three.
  ASSERT_EQ(read.rule_notes[0].size(), 1u);
  EXPECT_EQ(read.rule_notes[0][0].notes.generalNote, "g");
  EXPECT_EQ(read.rule_notes[0][0].notes.instructionNotes[1], "x");
}

TEST(MetadataJson, GivesEveryByteBack) {
  std::string bytes;
  // The counter is an int because an unsigned char could never reach 256 and the loop would not
  // end.
  for (int byte = 0; byte < 256; ++byte) bytes += static_cast<char>(byte);
  SnippetMetadata written;
  written.name = written.description = bytes;
  written.tags = {bytes, ""};
  SnippetMetadata read;
  ASSERT_EQ(read.Parse(written.ToJson()), "");
  EXPECT_EQ(read.name, bytes);
  EXPECT_EQ(read.description, bytes);
  EXPECT_EQ(read.tags, written.tags);
}
