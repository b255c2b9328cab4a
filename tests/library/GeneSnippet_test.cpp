/*
 * Checks that gene snippets are written, read and refused as expected, and that they can be
 * gathered for the clipboard. FillPigmentSnippet builds a small snippet with fixed contents, and a
 * sample file covers a richer one. A file starts with a magic number, a version and the length of
 * its JSON metadata, and the genes follow. Each refusal leaves its reason in lastError or in the
 * error argument.
 */
#include "library/GeneSnippet.h"

#include <gtest/gtest.h>

#include "model/formats/GeneClipboard.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "utils/Sha256.h"

namespace {

// One gene that makes a creature blue.
void FillPigmentSnippet(GeneSnippet& snippet) {
  const auto genome = GenomeBuilder(3).Add(2, 6, Hex("01 C8"), {.id = 7}).Build();
  // The quotes in the name have to be escaped in the JSON.
  snippet.name = "Walk \"1\"";
  snippet.tags = {"red", "blue eyes"};
  // A fixed time, since the hash of the whole file is compared.
  snippet.created = "2024-05-01T13:07:09Z";
  snippet.game_version = "C3";
  snippet.genes.SetGameVersion(genome->GetGameVersion());
  // The gene is cloned because the genome it comes from ends with this function.
  snippet.AddGene({genome->GetGene(0)->Clone(), "Walk", "", {}});
}

}  // namespace

TEST(GeneSnippet, WritesTheKnownBytes) {
  const TempFolder folder;
  GeneSnippet snippet;
  FillPigmentSnippet(snippet);
  ASSERT_TRUE(snippet.SaveToFile(folder / "x")) << snippet.lastError;
  // The lengths are checked before the hash, as they give a better hint of what has changed.
  EXPECT_EQ(snippet.ToJson().size(), 252u);
  const Bytes file = ReadBytes(folder / "x");
  EXPECT_EQ(file.size(), 286u);
  EXPECT_EQ(ComputeSha256Hex(file.data(), file.size()),
            "6ee82a33fd7c06596f9e32f4bc33ea264f60ad02ee1cd1fe1bd2d4955556cf14");
}

TEST(GeneSnippet, RewritesAFileByteForByte) {
  const TempFolder folder;
  GeneSnippet snippet;
  ASSERT_TRUE(snippet.LoadFromFile(SamplePath("sample.snippet"))) << snippet.lastError;
  EXPECT_EQ(snippet.genes.GetGeneCount(), 5u);
  ASSERT_TRUE(snippet.SaveToFile(folder / "x")) << snippet.lastError;
  EXPECT_EQ(ReadBytes(folder / "x"), ReadBytes(SamplePath("sample.snippet")));
  // Nothing but the file itself may be left in the folder after saving.
  EXPECT_EQ(folder.CountEntries(), 1u);
}

TEST(GeneSnippet, SaysWhyAFileIsNone) {
  // The length is given because the text contains zero bytes, at which a plain literal would end.
  const std::string kStart("GSNP\x01\0\0\0", 8);
  // 0D hex is 13, the length of the JSON text, so this metadata is complete.
  const std::string kMetadata("\x0D\0\0\0{\"name\": \"a\"}", 17);
  // Each file breaks off or goes wrong a little later than the one before. The length FFFFFFFF
  // promises some 4 GB that do not follow and has to end in an error. The last file holds a single
  // "{", so the JSON reader stops at offset 1.
  const std::pair<std::string, std::string> kCases[] = {
      {"GSN", "Invalid snippet file: wrong magic number"},
      {"GSNP\x02", "Invalid snippet file: failed to read version"},
      {std::string("GSNP\x02\0\0\0", 8), "Unsupported snippet file version: 2"},
      {kStart, "Invalid snippet file: failed to read metadata size"},
      {kStart + "\xFF\xFF\xFF\xFF", "Invalid snippet file: failed to read metadata"},
      {kStart + std::string("\x01\0\0\0{", 5),
       "Invalid snippet metadata: expected a member name at offset 1"},
  };
  GeneSnippet snippet;
  for (const auto& [file, error] : kCases) {
    EXPECT_FALSE(snippet.Load(ToBytes(file)));
    EXPECT_EQ(snippet.lastError, error);
  }
  // The metadata are fine and no genes follow. Just the beginning of the message is compared, as
  // the rest comes from the gene reader.
  EXPECT_FALSE(snippet.Load(ToBytes(kStart + kMetadata)));
  EXPECT_TRUE(snippet.lastError.starts_with("Failed to deserialize genes: ")) << snippet.lastError;
}

TEST(GeneSnippet, SurvivesDamagedFiles) {
  const TempFolder folder;
  GeneSnippet small;
  FillPigmentSnippet(small);
  SVRuleNoteRecord note;
  // A control character, a letter of two bytes in UTF-8 and a quote take the different paths of
  // writing and reading text.
  note.notes.instructionNotes[3] = "\x01 \xC3\xA9 \"";
  small.rule_notes = {{note}};
  ASSERT_TRUE(small.SaveToFile(folder / "small"));
  int read = 0;
  // One snippet is used for all files, so whatever a failed load leaves behind meets the next one.
  GeneSnippet snippet;
  FeedDamaged(ReadBytes(folder / "small"), [&](const Bytes& file) {
    if (!snippet.Load(file)) return;
    ++read;
    ClipboardGeneData data;
    std::string error;
    snippet.AppendToGeneData(data, error);
  });
  // Enough of the damaged files must still load, or AppendToGeneData would hardly be tried.
  EXPECT_GT(read, 100);
}

TEST(GeneSnippet, RefusesToSaveWhatCanNotBeReadAgain) {
  const TempFolder folder;
  GeneSnippet snippet;
  // The genes are checked before the name, so a snippet that lacks both complains about the genes.
  // Either way no file may be created.
  EXPECT_FALSE(snippet.SaveToFile(folder / "x"));
  EXPECT_EQ(snippet.lastError, "Cannot save empty snippet");
  FillPigmentSnippet(snippet);
  snippet.name.clear();
  EXPECT_FALSE(snippet.SaveToFile(folder / "x"));
  EXPECT_EQ(snippet.lastError, "Snippet must have a name");
  EXPECT_EQ(folder.CountEntries(), 0u);
}

TEST(GeneSnippet, TravelsOnlyWithOthersOfItsGame) {
  ClipboardGeneData data;
  std::string error;
  GeneSnippet first, second;
  ASSERT_TRUE(first.LoadFromFile(SamplePath("sample.snippet")));
  ASSERT_TRUE(first.AppendToGeneData(data, error));
  second.name = "Legs";
  // A snippet that names no game version is refused even though it has no genes.
  EXPECT_FALSE(second.AppendToGeneData(data, error));
  EXPECT_EQ(error, "'Legs' doesn't say which game version its genes are from.");
  second.genes.SetGameVersion(GameVersionRegistry::Find(2));
  EXPECT_FALSE(second.AppendToGeneData(data, error));
  EXPECT_EQ(error, "'Legs' is from Creatures 2, not Creatures 3 like the other snippets.");
  // The refused snippets added nothing, so the five genes are those of the first.
  EXPECT_EQ(data.genes.size(), 5u);
  EXPECT_EQ(data.genes[1].caption, "Lobe of the senses");
  ASSERT_EQ(data.genes[1].ruleNotes.size(), 1u);
  // A note finds its gene by a key made of type, subtype and id, so the key has to be that of the
  // gene it travels with.
  EXPECT_EQ(data.genes[1].ruleNotes[0].GetKey(),
            (SVRuleNoteRecord{
                 data.genes[1].gene->type, data.genes[1].gene->subtype, data.genes[1].gene->gene_id, 0, {}})
                .GetKey());
}
