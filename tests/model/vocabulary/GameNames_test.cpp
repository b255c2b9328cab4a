#include "model/vocabulary/GameNames.h"

#include "GameFiles.h"

namespace {

using GameNamesTest = GameFiles;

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
  EXPECT_EQ(BuildNameFile(3, NameFile::Chemicals)->size(), 1692u);
  EXPECT_EQ(BuildNameFile(3, NameFile::Poses)->size(), 1682u);
  EXPECT_EQ(BuildNameFile(1, NameFile::Poses)->size(), 590u);
}

TEST_F(GameNamesTest, ReadsChemicalsAsFarAsTheFileIsSound) {
  const std::string names = Texts(5, "x") + Text("") + Text("\xE9") + Texts(249, "\xC3\xA9");
  const std::string zeros(4, '\0');
  struct Case {
    std::string content;
    std::string chemical5, chemical6, chemical255, caption1, caption2;
  };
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
    c.set(7, c.get(7, c.game), c.game);
    EXPECT_FALSE(HasUnsavedNames(c.game, c.file));

    c.set(7, "gr\u00FCn", c.game);
    MarkVersionDataStale(c.game);
    EXPECT_EQ(c.get(7, c.game), "gr\u00FCn");
    EXPECT_TRUE(HasUnsavedNames(c.game, c.file));

    Write(c.game, GetNameFileName(c.file), BuildNameFile(c.game, c.file).value());
    MarkNamesSaved(c.game, c.file);
    LoadVersionData(c.game);
    EXPECT_EQ(c.get(7, c.game), "gr\u00FCn");
    EXPECT_EQ(c.get(8, c.game), c.get(8, 0));
  }
}

TEST_F(GameNamesTest, UneditedFilesAreWrittenAsTheyWere) {
  for (const NameFile file : {NameFile::Chemicals, NameFile::Poses, NameFile::Variables}) {
    const Bytes content = ReadBytes(ORVANE_SAMPLES "/" + std::string(GetNameFileName(file)));
    Write(3, GetNameFileName(file), content);
    LoadVersionData(3);
    EXPECT_EQ(BuildNameFile(3, file), content) << GetNameFileName(file);
  }
}

TEST_F(GameNamesTest, RefusesToBuildAFileThatWouldLoseNames) {
  SetPoseName(1, std::string(65536, 'a'), 2);
  EXPECT_FALSE(BuildNameFile(2, NameFile::Poses));

  std::filesystem::create_directories(Path(3, "chemicals.txt"));
  MarkVersionDataStale(3);
  SetChemicalName(5, "new", 3);
  EXPECT_FALSE(BuildNameFile(3, NameFile::Chemicals));
}

}  // namespace
