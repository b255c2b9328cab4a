/*
 * Checks that caption files are read, written and found without losing anything. A file object
 * remembers the layout it met, such as slot count, padding and trailer, and this info steers how
 * the two note stores are written again. Most tests therefore go in a circle: parse bytes,
 * serialize the stores with the same info, and compare. Others feed cut or altered bytes and texts
 * that are too long, and the last ones look only at how the path of a caption file follows from
 * that of a genome or egg.
 */
#include "notes/CaptionFile.h"

#include <gmock/gmock.h>

#include "notes/CaptionPaths.h"
#include "notes/CaptionRecords.h"
#include "support/files.h"
#include "utils/Sha256.h"
#include "utils/TextEncoding.h"

namespace {

// Keeps the file info together with the two stores that it belongs to. A fresh object has default
// info and so writes the default layout, while one that has parsed a file writes the layout of
// that file.
struct Notes {
  CaptionFile file;
  GeneAnnotationManager captions;
  SVRuleNotesManager rules;

  bool Parse(std::span<const std::uint8_t> bytes, int game) {
    return file.Parse(bytes, game, &captions, &rules);
  }
  bool Load(const std::string& path, int game) {
    return file.LoadCaptionsForGenome(path, game, &captions, &rules);
  }
  // Gives an empty text on success and the message otherwise, so one comparison checks both.
  std::string Save(const std::string& path, int game) const {
    std::string message;
    return file.info.SaveToFile(path, game, captions, rules, message) ? "" : message;
  }
  Bytes Serialize(int game) const { return SerializeCaptionsToMemory(file.info, game, captions, rules); }
};

std::string Digest(const Bytes& bytes) {
  return ComputeSha256Hex(bytes.data(), bytes.size());
}

// Adds the whole group of bytes count times, not count bytes.
void Append(Bytes& bytes, std::size_t count, std::initializer_list<std::uint8_t> added) {
  for (std::size_t i = 0; i < count; ++i) bytes.insert(bytes.end(), added);
}

// No rule notes under an empty count, 1801 slots, captions without padding, no trailer.
Bytes UnpaddedFile() {
  // The two zero bytes are the count, and each of the 1801 slots takes 46 zero bytes, 82,848 bytes
  // together.
  Bytes bytes(2 + 1801 * 46);
  Append(bytes, 1, {2, 0, 2, 0});
  // Numbers take two bytes, low byte first: type 2, subtype 1, id 0, a zero, then length 1 with
  // its letter and length 0 for the note. The next record is gene 1-0-5 with caption b and note c.
  Append(bytes, 1, {2, 0, 1, 0, 0, 0, 0, 0, 1, 0, 'a', 0, 0});
  Append(bytes, 1, {1, 0, 0, 0, 5, 0, 0, 0, 1, 0, 'b', 1, 0, 'c'});
  return bytes;
}

}  // namespace

TEST(CaptionFile, WritesTheKnownBytes) {
  Notes notes;
  const Bytes empty = notes.Serialize(3);
  EXPECT_EQ(empty.size(), 174'080u);
  EXPECT_EQ(Digest(empty), "b42a10930c63692ea2d3fb67fe423f1661a5ae0a6e48fdcd6ee2e8423165b1f2");

  notes.captions.SetAnnotation(2, 1, 0, "Norn", "hello");
  SVNoteStruct rule;
  rule.instructionNotes[5] = "five";
  rule.generalNote = "gen";
  notes.rules.SetNotes(0, 0, 3, 1, rule);
  // The file grows by 16 bytes, just the letters of Norn, hello, five and gen (4 + 5 + 4 + 3). The
  // slots themselves are already present in an empty file.
  const Bytes filled = notes.Serialize(3);
  EXPECT_EQ(filled.size(), 174'096u);
  EXPECT_EQ(Digest(filled), "5ad0d372751a4eaeb32c99e33a7a3ec9e7f0507a707f671c5248db05e218a252");

  Notes old;
  old.captions.SetAnnotation(1, 2, 5, "\xC3\xA9", "");
  // The old layout has no empty slots: a 2, the count, then the records. Lengths count bytes and
  // not characters, so the single letter is stored with length 2.
  EXPECT_EQ(old.Serialize(2), (Bytes{2, 0, 1, 0, 1, 0, 2, 0, 5, 0, 0, 0, 2, 0, 0xC3, 0xA9, 0, 0}));
}

TEST(CaptionFile, SavesOverItselfUnchanged) {
  Bytes longTrailer = UnpaddedFile();
  Append(longTrailer, 3, {0xAB, 0xCD});
  const struct {
    const char* name;
    int game;
    Bytes bytes;
  } cases[] = {
      {"sample-c2.gno", 2, ReadBytes(SamplePath("sample-c2.gno"))},
      {"sample-c3.gno", 3, ReadBytes(SamplePath("sample-c3.gno"))},
      {"1801 slots, captions not padded", 3, UnpaddedFile()},
      {"unknown trailer", 3, longTrailer},
      {"Creatures 1 without count, with trailer", 1, {0, 0, 9, 8, 7}},
  };
  const TempFolder folder;
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    // The caption file has an upper-case extension while the genome path given below is a.gen.
    // Loading must find it, and saving must write to that same file; a second file in the folder
    // would fail the count of entries.
    WriteBytes(folder / "a.GNO", c.bytes);
    Notes notes;
    ASSERT_TRUE(notes.Load(folder / "a.gen", c.game));
    EXPECT_EQ(notes.file.info.sourcePath, folder / "a.GNO");
    EXPECT_EQ(notes.Save(folder / "a.gen", c.game), "");
    EXPECT_TRUE(ReadBytes(folder / "a.GNO") == c.bytes);
    EXPECT_EQ(folder.CountEntries(), 1u);
  }
}

TEST(CaptionFile, ChoosesTheLayoutThatFits) {
  Notes notes;
  ASSERT_TRUE(notes.Parse(UnpaddedFile(), 3));
  EXPECT_EQ(notes.file.info.slotCount, 1801);
  EXPECT_FALSE(notes.file.info.annotationsPadded);
  EXPECT_TRUE(notes.file.info.ruleCountWasEmpty);
  EXPECT_EQ(notes.captions.GetAnnotation(1, 0, 5).notes, "c");
  EXPECT_TRUE(notes.Serialize(3) == UnpaddedFile()) << "a copy keeps the layout";

  // Even empty notes make an entry once they are set. The slot for it exists already, so the file
  // grows only by the two bytes of the count's value.
  notes.rules.SetNotes(0, 0, 0, 0, {});
  EXPECT_EQ(notes.Serialize(3).size(), UnpaddedFile().size() + 2)
      << "a count that is not empty needs its value";
}

TEST(CaptionFile, OldLayoutTakesWhatIsThere) {
  Notes notes;
  // Promises five captions and holds one, whose text is Windows-1252.
  ASSERT_TRUE(notes.Parse(Bytes{2, 0, 5, 0, 1, 0, 2, 0, 3, 0, 0, 0, 1, 0, 0xE9, 0, 0, 9, 9}, 1));
  EXPECT_EQ(notes.captions.GetAnnotation(1, 2, 3).caption, "\xC3\xA9");
  // The two bytes behind the record are too few for another one, so they are kept as the trailer.
  EXPECT_EQ(notes.file.info.trailer, (Bytes{9, 9}));

  const GeneAnnotationManager before = notes.captions;
  // A failed Parse sets the file info back to its defaults but must leave the stores with what
  // they held before. The third input claims a caption of three bytes and has two.
  for (const Bytes& wrong :
       {Bytes{0, 0, 0}, Bytes{3, 0, 0, 0}, Bytes{2, 0, 1, 0, 1, 0, 2, 0, 3, 0, 0, 0, 3, 0, 'a', 'b'},
        UnpaddedFile(), ReadBytes(SamplePath("sample-c3.gno"))}) {
    EXPECT_FALSE(notes.Parse(wrong, 1));
    EXPECT_EQ(notes.file.info, CaptionFileInfo());
  }
  EXPECT_EQ(notes.captions, before);

  Notes empty;
  ASSERT_TRUE(empty.Parse(Bytes{0, 0, 1, 1}, 1));
  EXPECT_TRUE(Notes().Parse(empty.Serialize(1), 1)) << "what is written can be read again";
}

TEST(CaptionFile, KeepsThousandsOfRecords) {
  for (const int game : {2, 3}) {
    Notes notes;
    // 3001 is the largest number of genes that the newer layout takes. Subtype and id split the
    // counter into bytes, so 300 becomes subtype 1 and id 44, and no key occurs twice.
    for (unsigned i = 0; i < 3001; ++i) {
      notes.captions.SetAnnotation(0, i >> 8, i, std::to_string(i), "");
      if (game == 3) notes.rules.SetNotes(0, i >> 8, i, 0, {{}, std::to_string(i)});
    }
    Notes read;
    ASSERT_TRUE(read.Parse(notes.Serialize(game), game));
    EXPECT_TRUE(read.captions == notes.captions && read.rules == notes.rules);
  }
}

TEST(CaptionFile, RefusesWhatTheFormatCannotHold) {
  const TempFolder folder;
  WriteBytes(folder / "a.gno", ToBytes("old"));
  Notes tooLong;
  // Lengths are stored in two bytes, so 65,535 is the longest text that fits; one byte more would
  // wrap round to 0.
  tooLong.captions.SetAnnotation(1, 2, 3, "", std::string(65'535, 'x'));
  EXPECT_EQ(tooLong.Save(folder / "b.gno", 3), "");
  tooLong.captions.SetAnnotation(1, 2, 3, "", std::string(65'536, 'x'));
  Notes tooLongRule;
  tooLongRule.rules.SetNotes(0, 0, 7, 0, {{}, std::string(65'536, 'x')});
  Notes tooMany;
  for (unsigned i = 0; i < 3002; ++i) tooMany.captions.SetAnnotation(0, i >> 8, i, "", "");
  const struct {
    const Notes& notes;
    const char* message;
  } cases[] = {
      {tooLong, "The note of gene 1-2-3 is longer than the 65535 bytes that a caption file can hold."},
      {tooLongRule, "A rule note of gene 0-0-7 is longer than the 65535 bytes that a caption file can hold."},
      {tooMany, "A caption file holds the captions and notes of 3001 genes, not of 3002."},
  };
  for (const auto& c : cases) EXPECT_EQ(c.notes.Save(folder / "a.gno", 3), c.message);
  // The refused saves must leave the file that was there untouched.
  EXPECT_EQ(ReadBytes(folder / "a.gno"), ToBytes("old"));
  EXPECT_EQ(tooMany.Save(folder / "b.gno", 2), "") << "the old layout holds more";
}

TEST(CaptionFile, ADamagedFileIsNotTakenForOneWithoutCaptions) {
  const Bytes sample = ReadBytes(SamplePath("sample-c3.gno"));
  // Each cut may be refused or may yield records. What must not happen is success with no
  // captions, which would look just like a file that never had any.
  for (std::size_t length = 4; length < sample.size(); length += 997) {
    Notes notes;
    const Bytes cut(sample.begin(), sample.begin() + static_cast<std::ptrdiff_t>(length));
    EXPECT_TRUE(!notes.Parse(cut, 3) || notes.captions.GetCount() > 0) << length;
  }
  for (std::size_t position = 0; position < sample.size(); position += 211) {
    Notes notes;
    Bytes damaged = sample;
    // Flips one bit, chosen by the position: 211 % 8 is 3, so that byte is changed by 8. As the
    // step of 211 is odd, all eight bits get their turn.
    damaged[position] ^= static_cast<std::uint8_t>(1 << position % 8);
    EXPECT_TRUE(!notes.Parse(damaged, 3) || notes.captions.GetCount() > 0) << position;
  }
}

TEST(CaptionFile, SurvivesDamagedFiles) {
  Bytes old;
  WriteNoteCount(old, 2, false);
  WriteCaptionRecord(old, {1, 2, 3, "caption", "n\xC3\xB6te"});
  WriteCaptionRecord(old, {2, 1, 0, "", "x"});
  // Makes a check bound to one game. Damaged bytes may be refused, but whatever is accepted must
  // be valid UTF-8 and must come back the same after writing and reading.
  const auto read = [](int game) {
    return [game](const Bytes& bytes) {
      Notes notes;
      if (!notes.Parse(bytes, game)) return;
      for (const GeneAnnotation& record : notes.captions.GetRecords())
        ASSERT_TRUE(IsValidUtf8(record.caption) && IsValidUtf8(record.notes));
      Notes again;
      ASSERT_TRUE(again.Parse(notes.Serialize(game), game));
      ASSERT_TRUE(again.captions == notes.captions && again.rules == notes.rules);
    };
  };
  FeedDamaged(old, read(1));
  FeedDamaged(UnpaddedFile(), read(3), 2003);
}

TEST(CaptionPaths, OfGenomesAndEggs) {
  // An extension of gen in either letter case is replaced, while another extension is kept and
  // gets .gno behind it. A bare gen is a name and not an extension.
  const std::pair<const char*, const char*> genomes[] = {
      {"/x/a.GEN", "/x/a.gno"}, {"a.creature", "a.creature.gno"}, {"a.GNO", "a.GNO"}, {"gen", "gen.gno"}};
  for (const auto& [genome, captions] : genomes) EXPECT_EQ(CaptionFilePathFor(genome), captions);
  // For eggs the word before the bracket, in small letters, tells the files of the two parents
  // apart. A path that isn't an egg comes back unchanged.
  EXPECT_EQ(CaptionPathForEgg("a.EGG", "Father (abcd)"), "a.EGG.father.gno");
  EXPECT_EQ(CaptionPathForEgg("a.egg", "Mother (abcd)"), "a.egg.mother.gno");
  EXPECT_EQ(CaptionPathForEgg("a.gen", "Father (abcd)"), "a.gen");
}

TEST(CaptionPaths, LetterCaseMayDifferUnlessTheFileIsAnothers) {
  const TempFolder folder;
  // Norn.gno belongs to Norn.gen, so norn.gen may not borrow it and gets a path of its own, which
  // doesn't exist yet. ettin.GNO has only one genome and is accepted despite its spelling. The
  // folder must tell letter cases apart for this.
  for (const char* name : {"Norn.gen", "Norn.gno", "norn.gen", "ETTIN.GEN", "ettin.GNO"})
    WriteBytes(folder / name, {});
  const std::pair<const char*, const char*> genomes[] = {
      {"Norn.gen", "Norn.gno"}, {"norn.gen", "norn.gno"}, {"ETTIN.GEN", "ettin.GNO"}};
  for (const auto& [genome, captions] : genomes)
    EXPECT_EQ(FindCaptionFile(folder / genome), folder / captions);
}

TEST(CaptionPaths, LieBesideTheGenomeAndNotBesideALink) {
  const TempFolder folder;
  std::filesystem::create_directory(folder / "real");
  WriteBytes(folder / "real/norn.gen", {});
  // The target of the link is relative to the folder of the link, not to the working directory.
  std::filesystem::create_symlink("real/norn.gen", folder / "link.gen");
  // With no caption file at all the answer lies beside the real genome. One beside the link is
  // used only as long as the real genome has none.
  EXPECT_EQ(FindCaptionFile(folder / "link.gen"), folder / "real/norn.gno");
  WriteBytes(folder / "link.gno", {});  // where they went before
  EXPECT_EQ(FindCaptionFile(folder / "link.gen"), folder / "link.gno");
  WriteBytes(folder / "real/norn.gno", {});
  EXPECT_EQ(FindCaptionFile(folder / "link.gen"), folder / "real/norn.gno");
}
