/*
 * Checks the names of chemicals, poses and variables that are kept per game and stored in files.
 * The tests write files through the GameFiles fixture, make the names load again with
 * MarkVersionDataStale or LoadVersionData, and look at them through the getters. Edits made with
 * the setters stay in memory as unsaved until SaveNames merges them into what the file holds at
 * that moment.
 */
#include "model/vocabulary/GameNames.h"

#include "support/GameFiles.h"

namespace {

using GameNamesTest = GameFiles;

// Builds one record as the files store it: a length of two bytes, low byte first, then the text. A
// text of 300 bytes starts with 2C 01, and 65535 is the longest that fits.
std::string Text(std::string_view text) {
  std::string record = {static_cast<char>(text.size() & 0xFF), static_cast<char>(text.size() >> 8)};
  return record.append(text);
}

std::string Texts(int count, std::string_view text) {
  std::string records;
  for (int i = 0; i < count; ++i) records += Text(text);
  return records;
}

TEST_F(GameNamesTest, NumbersStandInForNames) {
  for (const int game : {0, 1, 2, 3}) {
    EXPECT_EQ(GetChemicalName(0, game), "<nothing>");
    EXPECT_EQ(GetChemicalName(12, game), "12");
    EXPECT_EQ(GetChemicalName(256, game), "");
    EXPECT_EQ(GetChemicalName(-1, game), "");
    EXPECT_EQ(GetPoseName(0, game), "0");
    EXPECT_EQ(GetVariableName(9, game), "Var 1");
    EXPECT_EQ(GetVariableName(16, game), "Invalid");
  }
  EXPECT_EQ(GetVariableSlotLabel(9), "Dendrite Variable 1");

  struct Size {
    int game;
    NameFile file;
    const char* name;
    std::size_t bytes;
  };
  // The sizes follow from the records. The 256 chemical names take 666 characters and 512 length
  // bytes, then come 4 bytes and 255 empty captions of 2 bytes: 1178 + 4 + 510 = 1692. Poses have
  // as many descriptions as names and no bytes between: 1170 + 512 = 1682 for 256 poses, 390 + 200
  // = 590 for 100.
  for (const Size& row :
       {Size{3, NameFile::Chemicals, "chemicals.txt", 1692}, Size{3, NameFile::Poses, "PoseName.txt", 1682},
        Size{1, NameFile::Poses, "PoseName.txt", 590}}) {
    EXPECT_TRUE(SaveNames(row.game, row.file));
    EXPECT_EQ(ReadBytes(Path(row.game, row.name)).size(), row.bytes) << row.name;
  }
}

TEST_F(GameNamesTest, ReadsChemicalsAsFarAsTheFileIsSound) {
  // Chemical 5 has an empty name, so its number stands in. Chemical 6 is the lone byte E9 and the
  // rest are é in UTF-8; both forms have to read as é.
  const std::string names = Texts(5, "x") + Text("") + Text("\xE9") + Texts(249, "\xC3\xA9");
  const std::string zeros(4, '\0');
  struct Case {
    std::string content;
    std::string chemical5, chemical6, chemical255, caption1, caption2;
  };
  // The first file breaks off in caption 2, whose length claims 65535 bytes. In the second, the
  // four bytes after the names are not zero, so no caption is taken. The third keeps 20 bytes,
  // which are the records of chemicals 0 to 6, and then announces 258 bytes that don't follow;
  // later chemicals show their numbers.
  const Case cases[] = {
      {names + zeros + Text("first") + "\xFF\xFFshort", "5", "\u00E9", "\u00E9", "first", ""},
      {names + "\1" + zeros + Text("first"), "5", "\u00E9", "\u00E9", "", ""},
      {names.substr(0, 5 * 3 + 2 + 3) + "\x02\1", "5", "\u00E9", "255", "", ""},
  };
  for (const Case& c : cases) {
    Write(3, "chemicals.txt", c.content);
    MarkVersionDataStale(3);
    EXPECT_EQ(GetChemicalName(5, 3), c.chemical5);
    EXPECT_EQ(GetChemicalName(6, 3), c.chemical6);
    EXPECT_EQ(GetChemicalName(255, 3), c.chemical255);
    EXPECT_EQ(GetChemicalCaption(1, 3), c.caption1);
    EXPECT_EQ(GetChemicalCaption(2, 3), c.caption2);
  }
}

TEST_F(GameNamesTest, Creatures1HasAHundredPoses) {
  Write(1, "PoseName.txt", Texts(100, "name") + Texts(100, "description"));
  MarkVersionDataStale(1);
  EXPECT_EQ(GetPoseName(99, 1), "name");
  EXPECT_EQ(GetPoseDescription(99, 1), "description");
  EXPECT_EQ(GetPoseName(150, 1), "");
}

TEST_F(GameNamesTest, EditsStayUntilTheyAreSavedAndComeBackFromTheFile) {
  struct Case {
    int game;
    NameFile file;
    void (*set)(int, std::string_view, int);
    std::string (*get)(int, int);
  };
  const Case cases[] = {
      {1, NameFile::Chemicals, SetChemicalName, GetChemicalName},
      {2, NameFile::Chemicals, SetChemicalCaption, GetChemicalCaption},
      {1, NameFile::Poses, SetPoseName, GetPoseName},
      {3, NameFile::Poses, SetPoseDescription, GetPoseDescription},
      {3, NameFile::Variables, SetVariableName, GetVariableName},
  };
  for (const Case& c : cases) {
    // Setting the value that is already there must not count as an edit.
    c.set(7, c.get(7, c.game), c.game);
    EXPECT_FALSE(HasUnsavedNames(c.game, c.file));

    c.set(7, "gr\u00FCn", c.game);
    // The stale mark causes the file to be read again, and the unsaved edit has to survive that.
    MarkVersionDataStale(c.game);
    EXPECT_EQ(c.get(7, c.game), "gr\u00FCn");
    EXPECT_TRUE(HasUnsavedNames(c.game, c.file));

    EXPECT_TRUE(SaveNames(c.game, c.file));
    EXPECT_FALSE(HasUnsavedNames(c.game, c.file));
    LoadVersionData(c.game);
    EXPECT_EQ(c.get(7, c.game), "gr\u00FCn");
    // Game 0 has no edits here, so it shows what the untouched neighbour should still read.
    EXPECT_EQ(c.get(8, c.game), c.get(8, 0));
  }
}

TEST_F(GameNamesTest, UneditedFilesAreWrittenAsTheyWere) {
  for (const auto& [file, name] :
       {std::pair(NameFile::Chemicals, "chemicals.txt"), std::pair(NameFile::Poses, "PoseName.txt"),
        std::pair(NameFile::Variables, "VariableName.txt")}) {
    const Bytes content = ReadBytes(SamplePath(name));
    Write(3, name, content);
    LoadVersionData(3);
    EXPECT_TRUE(SaveNames(3, file));
    EXPECT_EQ(ReadBytes(Path(3, name)), content) << name;
  }
}

TEST_F(GameNamesTest, NamesOfAnotherRunningCopyStay) {
  SetChemicalName(5, "mine", 3);
  SetChemicalName(6, "mine", 3);
  const std::string zeros(4, '\0');
  // Stands for another program instance that saves after the edits above were made. Saving must
  // keep its names for chemicals this side didn't touch, while 5 and 6 become "mine".
  Write(3, "chemicals.txt",
        Texts(5, "") + Text("theirs") + Text("theirs") + Text("theirs") + Texts(248, "") + zeros +
            Text("their caption") + Texts(254, ""));
  EXPECT_TRUE(SaveNames(3, NameFile::Chemicals));
  // The first pass looks at the names in memory right after saving, the second at those read back
  // from disk.
  for (const bool readAgain : {false, true}) {
    if (readAgain) LoadVersionData(3);
    EXPECT_EQ(GetChemicalName(5, 3), "mine");
    EXPECT_EQ(GetChemicalName(7, 3), "theirs");
    EXPECT_EQ(GetChemicalCaption(1, 3), "their caption");
  }
  EXPECT_FALSE(std::filesystem::exists(Path(3, "chemicals.txt.bak")));
}

TEST_F(GameNamesTest, AFileThatIsNotUnderstoodIsKept) {
  // The four bytes between names and captions hold 1 instead of 0. Saving replaces such a file, so
  // its old bytes must remain in the .bak copy.
  const std::string content = Texts(256, "x") + "\1" + std::string(3, '\0') + Texts(255, "caption");
  Write(3, "chemicals.txt", content);
  LoadVersionData(3);
  SetChemicalName(5, "new", 3);
  EXPECT_TRUE(SaveNames(3, NameFile::Chemicals));
  EXPECT_EQ(ReadBytes(Path(3, "chemicals.txt.bak")), ToBytes(content));
}

TEST_F(GameNamesTest, WhatCannotBeStoredIsNotTakenOrNotSaved) {
  SetPoseName(150, "beyond the file", 1);
  EXPECT_FALSE(HasUnsavedNames(1, NameFile::Poses));

  // One byte more than a two-byte length can express. Saving fails and the edit stays marked as
  // unsaved.
  SetPoseName(1, std::string(65536, 'a'), 2);
  EXPECT_FALSE(SaveNames(2, NameFile::Poses));
  EXPECT_TRUE(HasUnsavedNames(2, NameFile::Poses));
}

TEST_F(GameNamesTest, AFileIsWrittenOnceItCanBeRead) {
  // A directory in place of the file makes reading fail. Saving has to refuse then, as it can't
  // merge with content it doesn't know; once a real file is there, the same edit goes in beside
  // the old names.
  std::filesystem::create_directories(Path(3, "chemicals.txt"));
  LoadVersionData(3);
  SetChemicalName(5, "new", 3);
  EXPECT_FALSE(SaveNames(3, NameFile::Chemicals));

  std::filesystem::remove(Path(3, "chemicals.txt"));
  Write(3, "chemicals.txt", Texts(256, "old"));
  EXPECT_TRUE(SaveNames(3, NameFile::Chemicals));
  EXPECT_EQ(GetChemicalName(5, 3), "new");
  EXPECT_EQ(GetChemicalName(6, 3), "old");
}

}  // namespace
