/*
 * Checks how catalogue text is read and written. ParseCatalogue turns text into a list of entries,
 * FindCatalogueEntry picks one by its tag, and BuildChemicalCatalogue puts 256 chemical names into
 * a template and hands back the new text. The last test points the shared ModelSettings at the
 * shipped data, so it has to undo that before it ends.
 */
#include "model/vocabulary/Catalogue.h"

#include "support/GameFiles.h"

namespace {

using Spans = std::vector<std::pair<std::size_t, std::size_t>>;

TEST(Catalogue, ReadsTagsAndArrays) {
  std::vector<CatalogueEntry> entries;
  std::string error;
  // Strings ahead of the first entry are skipped, and both # and * hide the rest of their line, so
  // the TAG and ARRAY words there start nothing. Inside quotes, # is plain text.
  ASSERT_TRUE(
      ParseCatalogue("\"ignored\" # TAG\n* ARRAY\nTAG \"a\" \"x#\\\"\\'\\\\\\n\\t\\r\"\n"
                     "TAG OVERRIDE \"a\"\nARRAY \"b\" 0",
                     entries, error));
  ASSERT_EQ(entries.size(), 3u);
  EXPECT_EQ(entries[0].strings, std::vector<std::string>{"x#\"'\\\n\t\r"});
  EXPECT_FALSE(entries[0].isArray || entries[0].isOverride);
  EXPECT_EQ(entries[0].declaredCount, -1);
  EXPECT_TRUE(entries[1].isOverride);
  // Two entries carry the tag "a". The lookup has to give the overriding one, not the first in the
  // list.
  EXPECT_EQ(FindCatalogueEntry(entries, "a"), &entries[1]);
  EXPECT_TRUE(entries[2].isArray);
  EXPECT_EQ(FindCatalogueEntry(entries, "c"), nullptr);

  ASSERT_TRUE(ParseCatalogue("ARRAY \"c\" 2 \"A\" \"B\"", entries, error));
  // Spans are half-open byte offsets that include the quotes: "A" has its quotes at 12 and 14, so
  // its span ends at 15.
  EXPECT_EQ(entries[0].spans, (Spans{{12, 15}, {16, 19}}));
  EXPECT_TRUE(ParseCatalogue(" # only a comment", entries, error));
  EXPECT_TRUE(entries.empty());
}

TEST(Catalogue, SaysWhatIsWrongAndWhere) {
  const std::pair<std::string, std::string> cases[] = {
      {"TAG \"a\"\n\"x\"\nTAG \"a\"", "Tag identifier clash (tag \"a\") at line 2"},
      {"\nARRAY \"x\" 2 \"1\" \"2\"\n\"3\"\nTAG \"y\"",
       "Number of strings doesn't match array count (tag \"x\", declared 2, found 3) at line 3"},
      {"ARRAY \"x\" 4294967298 \"1\" \"2\"",
       "Number of strings doesn't match array count (tag \"x\", declared 2147483647, found 2) at line 0"},
      {"ARRAY \"x\" -2", "Expecting number after ARRAY \"x\" at line 0"},
      {"TAG 5", "Expecting string or OVERRIDE at line 0"},
      {"TAG \"a\" 5", "Unexpected number at line 0"},
      {"\n\xE9", "Syntax error at line 1"},
      {"tag \"a\"", "Syntax error at line 0"},
      {"TAG \"a\" \"\\q\"", "Error parsing catalogue at line 0"},
      {"TAG \"a\" \"x\ny\"", "Error parsing catalogue at line 1"},
      {"TAG \"a\" \"x", "Error parsing catalogue at line 0"},
  };
  for (const auto& [text, message] : cases) {
    std::vector<CatalogueEntry> entries;
    std::string error;
    EXPECT_FALSE(ParseCatalogue(text, entries, error)) << text;
    EXPECT_EQ(error, message);
  }
}

std::string ReadText(const std::string& path) {
  const Bytes bytes = ReadBytes(path);
  return {bytes.begin(), bytes.end()};
}

TEST(Catalogue, ReplacesNothingButTheChemicalNames) {
  const std::string original = ReadText(ORVANE_SAMPLES "/sample.catalogue");
  std::vector<CatalogueEntry> entries;
  std::string error;
  ASSERT_TRUE(ParseCatalogue(original, entries, error)) << error;
  std::vector<std::string> names =
      GetChemicalNamesFromCatalogue(*FindCatalogueEntry(entries, kChemicalNamesArray));
  std::string copy;
  ASSERT_TRUE(BuildChemicalCatalogue(original, names, copy, error)) << error;
  EXPECT_EQ(copy, original);

  // The catalogue holds one byte per character: é becomes the byte E9, while the euro sign has no
  // place and turns into a question mark. Quote and backslash are escaped, the apostrophe is not.
  // Reading back therefore restores all but the euro sign.
  names[1] = "caf\u00E9 \"\\' \u20AC";
  ASSERT_TRUE(BuildChemicalCatalogue(original, names, copy, error));
  EXPECT_NE(copy.find("\"caf\xE9 \\\"\\\\' ?\""), copy.npos);
  ASSERT_TRUE(ParseCatalogue(copy, entries, error));
  names[1] = "caf\u00E9 \"\\' ?";
  EXPECT_EQ(GetChemicalNamesFromCatalogue(*FindCatalogueEntry(entries, kChemicalNamesArray)), names);
}

TEST(Catalogue, NeedsATemplateWithAllChemicals) {
  // The list of names is complete, so both failures come from the template: a TAG of the right
  // name is no array, and one string is not 256.
  const std::vector<std::string> names(256, "x");
  std::string catalogue;
  std::string error;
  EXPECT_FALSE(BuildChemicalCatalogue("TAG \"chemical_names\"", names, catalogue, error));
  EXPECT_EQ(error, "The catalogue has no \"chemical_names\" array.");
  EXPECT_FALSE(BuildChemicalCatalogue("ARRAY \"chemical_names\" 1 \"a\"", names, catalogue, error));
  EXPECT_EQ(error, "The catalogue's \"chemical_names\" array holds 1 strings, not 256.");
}

// The template of the export says the same as the names that the program ships.
TEST(Catalogue, ShippedTemplateHoldsTheShippedNames) {
  ModelSettings::Get().findGameDataFile = [](int game, std::string_view name) {
    return std::string(ORVANE_DATA "/C") + std::to_string(game) + "/" + std::string(name);
  };
  LoadVersionData(3);
  std::vector<CatalogueEntry> entries;
  std::string error;
  ASSERT_TRUE(ParseCatalogue(ReadText(ORVANE_DATA "/C3/ChemicalNames.catalogue"), entries, error)) << error;
  const CatalogueEntry* entry = FindCatalogueEntry(entries, kChemicalNamesArray);
  ASSERT_TRUE(entry && entry->strings.size() == 256);
  for (int chemical = 0; chemical < 256; ++chemical) {
    EXPECT_EQ(entry->strings[chemical], GetChemicalName(chemical, 3));
  }
  EXPECT_EQ(GetChemicalName(203, 3), "WAIT");
  EXPECT_EQ(GetVariableName(15, 3), "Strength");
  // The settings and the loaded names outlive this test. Without the reset and the stale mark,
  // later tests could see the shipped names.
  ModelSettings::Get() = {};
  MarkVersionDataStale(3);
}

}  // namespace
