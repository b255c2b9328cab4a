/*
 * Checks the text format in which copied genes travel through the clipboard. ClipboardGeneData::Of
 * collects the chosen genes and their source genome, WriteClipboardText turns them into lines, and
 * ReadClipboardText fills a new ClipboardGeneData from such lines. The first tests demand exact
 * text and equal bytes after a round trip. The later ones alter good text and expect the reader to
 * drop single genes or notes, or to refuse the whole text, without trusting counts or positions.
 * The pigment helpers tell genes apart by their IDs.
 */
#include "model/formats/GeneClipboard.h"

#include <gtest/gtest.h>

#include "model/genes/OrganGene.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "utils/Base64.h"

namespace {

std::string ReadSample() {
  const auto bytes = ReadBytes(SamplePath("clipboard.txt"));
  return {bytes.begin(), bytes.end()};
}

// Changes the first match only. Text that isn't found fails the test instead of leaving the input
// unaltered, which would make a case pass for the wrong reason.
std::string Replace(std::string text, std::string_view old, std::string_view replacement) {
  const std::size_t position = text.find(old);
  EXPECT_NE(position, std::string::npos) << old;
  return text.replace(position, old.size(), replacement);
}

// Pigments with these IDs in a genome of Creatures 3.
std::unique_ptr<Genome> MakePigments(std::initializer_list<int> ids) {
  GenomeBuilder builder(3);
  for (const int id : ids) builder.Add(2, 6, {1, 200}, {.id = id});
  return builder.Build();
}

std::vector<int> GetIds(const ClipboardGeneData& data) {
  std::vector<int> ids;
  for (const GeneInsertEntry& entry : data.genes) ids.push_back(entry.gene->gene_id);
  return ids;
}

// The gene's bytes stand here twice, once as the copied gene and once in the list of its source
// genome. Its caption appears twice as well, the second time under type, subtype and ID, 2:6:7.
const std::string kOnePigment =
    "PLCLIP:1.1\nGENES:1\nCUT:0\nDNA_VERSION:3\n"
    "GENE:0\nTYPE:2\nSUBTYPE:6\nDATA:AgYHAAAHgAAByA==\nSOURCE_INDEX:0\nCAPTION:V2Fsaw==\nEND_GENE\n"
    "SOURCE_GENOME_GENES:1\nSOURCE_GENE:0:2:6:AgYHAAAHgAAByA==\n"
    "SOURCE_ANNOTATIONS:1\nSOURCE_ANN:2:6:7\nSOURCE_CAP:V2Fsaw==\nSOURCE_SVRULE_NOTES:0\n";

}  // namespace

TEST(GeneClipboard, WritesTheKnownText) {
  const auto genome = MakePigments({7});
  genome->captions.SetAnnotation(2, 6, 7, "Walk", "");
  EXPECT_EQ(WriteClipboardText(ClipboardGeneData::Of(*genome, {0})), kOnePigment);
}

// Genes with captions, notes and rule notes, written by another program.
TEST(GeneClipboard, ReadsAndWritesTheSameText) {
  const std::string sample = ReadSample();
  ClipboardGeneData data;
  ASSERT_TRUE(ReadClipboardText(sample, data));
  EXPECT_EQ(data.genes.size(), 5u);
  EXPECT_EQ(data.sourceGenome->GetGeneCount(), 838u);
  EXPECT_EQ(data.genes[1].caption, "Lobe of the senses");
  EXPECT_EQ(data.genes[1].ruleNotes.at(0).notes.instructionNotes[2], "hold it against the rest level");
  // The copied gene and its counterpart in the source genome are read from separate lines, yet
  // must share one identity. This is what leads from the copy to position 28.
  EXPECT_EQ(data.sourceGenome->FindGeneByUniqueId(data.genes[1].gene->uniqueId),
            data.sourceGenome->GetGene(28));
  // Writing must give back the other program's text byte for byte, including the order of the
  // lines.
  EXPECT_EQ(WriteClipboardText(data), sample);
}

TEST(GeneClipboard, KeepsTheGenesOfEveryGame) {
  for (const char* name : {"sample-c1.gen", "sample-c2.gen", "sample-c3.gen"}) {
    const auto genome = LoadSampleGenome(name);
    std::vector<std::size_t> all(genome->GetGeneCount());
    for (std::size_t i = 0; i < all.size(); ++i) all[i] = i;
    ClipboardGeneData data;
    ASSERT_TRUE(ReadClipboardText(WriteClipboardText(ClipboardGeneData::Of(*genome, all, true)), data))
        << name;
    EXPECT_TRUE(data.isCut);
    EXPECT_EQ(data.sourceGenome->GetGameVersion(), genome->GetGameVersion());
    ASSERT_EQ(data.genes.size(), all.size()) << name;
    for (const std::size_t i : all) {
      // Binds the clipboard's gene to the genome whose game decides the byte layout, and stays
      // alive while the bytes are compared.
      const GeneGameContext layout(*data.genes[i].gene, genome.get());
      EXPECT_EQ(data.genes[i].gene->GetBytes(), genome->GetGene(i)->GetBytes()) << name << ", gene " << i;
      EXPECT_EQ(data.sourceGenome->GetGene(i)->uniqueId, data.genes[i].gene->uniqueId);
    }
  }
}

TEST(GeneClipboard, LeavesOutWhatItCannotRead) {
  const auto genome = MakePigments({1, 2, 3});
  // Three genes with the IDs 1 to 3 at the places 0 to 2. Most changes below hit the second one,
  // so 1 and 3 remaining shows that its neighbours are still read.
  const std::string text = WriteClipboardText(ClipboardGeneData::Of(*genome, {0, 1, 2}));
  const std::string second = "DATA:AgYCAAAHgAAByA==";
  const struct {
    const char* what;
    std::string old, replacement;
    std::vector<int> ids;
  } cases[] = {
      {"another version", "1.1", "1.2", {}},
      {"no line feed behind the marker", "PLCLIP:1.1\n", "PLCLIP:1.1", {}},
      {"lines ending with a carriage return", "PLCLIP:1.1\n", "PLCLIP:1.1\r\n", {}},
      {"no bytes", second, "DATA:", {1, 3}},
      {"no base64", second, "DATA:AgYCAAAHgAAByA=", {1, 3}},
      {"less than a header", second, "DATA:AgYCAAAH", {1, 3}},
      {"less than a body", second, "DATA:AgYCAAAHgAAB", {1, 3}},
      {"bytes of another type", second, "DATA:AAACAAAHgAAByA==", {1, 3}},
      {"an unknown subtype", "SUBTYPE:6", "SUBTYPE:99", {2, 3}},
      {"the same place twice", "GENE:1", "GENE:0", {2, 3}},
      {"places with a gap", "GENE:2", "GENE:900", {1, 2, 3}},
      {"a place that is no number", "GENE:1", "GENE:x", {}},
      {"a place beyond all genomes", "GENE:1", "GENE:18446744073709551615", {}},
      {"a place before the first", "GENE:1", "GENE:-1", {}},
      {"a count beyond all genomes", "GENES:3", "GENES:99999999999999999999999", {1, 2, 3}},
      {"more source genes than lines",
       "SOURCE_GENOME_GENES:3",
       "SOURCE_GENOME_GENES:9223372036854775807",
       {1, 2, 3}},
      {"more notes than lines",
       "SOURCE_SVRULE_NOTES:0",
       "SOURCE_SVRULE_NOTES:9223372036854775807",
       {1, 2, 3}},
  };
  for (const auto& test : cases) {
    ClipboardGeneData data;
    // The expected IDs also give the expected result: reading fails exactly where no gene is left.
    // Of two genes with the same place the later one wins, and gaps between places are closed. A
    // place that is no usable number refuses the whole text, while a wrong count is harmless
    // because the lines themselves decide.
    EXPECT_EQ(ReadClipboardText(Replace(text, test.old, test.replacement), data), !test.ids.empty())
        << test.what;
    EXPECT_EQ(GetIds(data), test.ids) << test.what;
  }
  ClipboardGeneData data;
  // The text stops in front of the first END_GENE, and the gene begun there still counts.
  EXPECT_TRUE(ReadClipboardText(text.substr(0, text.find("END_GENE")), data)) << "a gene without an end";
}

TEST(GeneClipboard, ReadsOnlyRuleNotesThatExist) {
  const std::string note = "SVRULE_INSTR:0:dGFrZSB3aGF0IHRoZSBkcml2ZXMgc2F5";
  ClipboardGeneData data;
  // The first instruction note gives way to three lines that fit no instruction: index 16, index
  // -1 and no index. They must vanish without a trace, so note 0 is empty while note 2 survives.
  std::string text =
      Replace(ReadSample(), note, "SVRULE_INSTR:16:QQ==\nSVRULE_INSTR:-1:QQ==\nSVRULE_INSTR:QQ==");
  // The rule notes of the third gene now name a rule that the reader doesn't accept, so that gene
  // ends up with none.
  text = Replace(text, "SVRULE_ID:0:0:3:1", "SVRULE_ID:0:0:3:2");
  ASSERT_TRUE(ReadClipboardText(text, data));
  // This refers into data, which is read anew further down, so it must not be used after that.
  const SVNoteStruct& notes = data.genes[1].ruleNotes.at(0).notes;
  EXPECT_EQ(notes.instructionNotes[0], "");
  EXPECT_EQ(notes.instructionNotes[2], "hold it against the rest level");
  EXPECT_TRUE(data.genes[2].ruleNotes.empty());

  // A lying count makes no notes out of nothing.
  const std::string start = text.substr(0, text.find("END_SVRULE_NOTE"));
  ASSERT_TRUE(ReadClipboardText(Replace(start, "SVRULE_NOTES:1", "SVRULE_NOTES:4000000000000000000"), data));
  EXPECT_EQ(data.genes[1].ruleNotes.size(), 1u);
}

// A genome may hold a gene that its game lacks. The text can't carry the bytes that excuse it there.
TEST(GeneClipboard, SkipsSourceGenesThatTheGameLacks) {
  // The first two pieces form an organ gene, a type that Creatures 1 lacks. The pigment is copied
  // from position 1.
  const auto genome =
      GenomeBuilder(1).AddRaw(ToBytes("gene\x03")).AddRaw(Bytes(10)).AddBlank(2, 6, {.id = 4}).Build();
  ASSERT_EQ(genome->GetGeneCount(), 2u);
  ClipboardGeneData data;
  ASSERT_TRUE(ReadClipboardText(WriteClipboardText(ClipboardGeneData::Of(*genome, {1})), data));
  ASSERT_EQ(data.sourceGenome->GetGeneCount(), 1u);
  // With the organ skipped, the pigment moves from position 1 to 0 in the source genome. The
  // identity must follow this shift instead of being matched by the old position.
  EXPECT_EQ(data.genes[0].gene->uniqueId, data.sourceGenome->GetGene(0)->uniqueId);
}

TEST(GeneClipboard, LimitsNumbersToWhatAGeneCanHold) {
  const auto organ = [](std::string_view floats) {
    // Eight header bytes, the type 3 and seven zeros, come before the floats. The text has no
    // counts, subtype or game, and is accepted all the same.
    return "PLCLIP:1.1\nGENE:0\nTYPE:3\nDATA:" +
           EncodeBase64(std::string(1, '\x03') + std::string(7, '\0') + std::string(floats)) + "\nEND_GENE\n";
  };
  using namespace std::string_view_literals;
  ClipboardGeneData data;
  // No number, infinity, 1e30, -1, 0.5
  ASSERT_TRUE(ReadClipboardText(organ("\0\0\xC0\x7F"sv
                                      "\0\0\x80\x7F"sv
                                      "\xCA\xF2\x49\x71"sv
                                      "\0\0\x80\xBF"sv
                                      "\0\0\0\x3F"sv),
                                data));
  const auto& gene = dynamic_cast<const OrganGene&>(*data.genes[0].gene);
  EXPECT_EQ(gene.clock_rate, 0.0f);
  // Infinity is treated like NaN and becomes 0, whereas a finite 1e30 is limited to 1 and -1 to 0.
  EXPECT_EQ(gene.repair_rate, 0.0f);
  EXPECT_EQ(gene.life_force, 1.0f);
  EXPECT_EQ(gene.init_clock, 0.0f);
  EXPECT_EQ(gene.zero_energy_damage, 0.5f);
}

TEST(GeneClipboard, SurvivesDamagedText) {
  const auto use = [](const std::vector<std::uint8_t>& bytes) {
    ClipboardGeneData data;
    // Damaged text may be refused. If it is accepted, the result must be sound enough to be
    // written and read again with the same number of genes.
    if (!ReadClipboardText({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, data)) return;
    ClipboardGeneData again;
    EXPECT_TRUE(ReadClipboardText(WriteClipboardText(data), again));
    EXPECT_EQ(again.genes.size(), data.genes.size());
  };
  const std::string sample = ReadSample();
  const auto genome = GenomeBuilder(2).AddBlank(0, 0).AddBlank(2, 3, {.id = 1}).AddBlank(3, 0).Build();
  FeedDamaged(ToBytes(WriteClipboardText(ClipboardGeneData::Of(*genome, {0, 1, 2}))), use, 3);
  FeedDamaged(ToBytes(kOnePigment), use);
  // From the long sample, the first 6000 and the last 3000 bytes are joined, so both the copied
  // genes at the start and the closing sections are damaged.
  FeedDamaged(ToBytes(sample.substr(0, 6000) + sample.substr(sample.size() - 3000)), use, 7);
}
