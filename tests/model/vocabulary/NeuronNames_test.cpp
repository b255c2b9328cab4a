/*
 * Checks the registry that keeps names of neurons per game and lobe in a text file. A registry
 * reads the file when it is first asked for a game, holds edits in memory, and on Save merges them
 * with what the file then contains. The tests often use a second registry to see what really
 * reached the disk, since the first would answer from memory.
 */
#include "model/vocabulary/NeuronNames.h"

#include "support/GameFiles.h"

namespace {

using namespace std::string_view_literals;

constexpr char kFile[] = "neuron_names.txt";

using NeuronNamesTest = GameFiles;

TEST_F(NeuronNamesTest, ReadsLinesThatNameANeuron) {
  struct Case {
    std::string_view text;
    const char* lobe;
    NeuronNameMap names;
  };
  // A header may be written with or without the word Lobe, and a byte order mark, padding zeros
  // and spaces around a name are dropped. Entries need a number that fits and a name that isn't
  // empty; "3x" still counts as 3. Only the first equals sign separates, and a later section for
  // the same lobe overrides the earlier one.
  const Case cases[] = {
      {"[Lobe verb]\n0=Look\r\n 1 = Push \n# 2=No\n", "verb", {{0, "Look"}, {1, "Push"}}},
      {"\xEF\xBB\xBF[verb]\n0=Look", "verb", {{0, "Look"}}},
      {"[ab\0\0]\n0=Look"sv, "ab", {{0, "Look"}}},
      {"[Lobe]\n0=A", "Lobe", {{0, "A"}}},
      {"[my lobe]\n0=A", "my", {}},
      {"[Lobe verb]\n-1=A\n=A\nabc=A\n3=\n9999999999=A", "verb", {}},
      {"0=B\n[Lobe verb]\n3x=A", "verb", {{3, "A"}}},
      {"[Lobe verb]\n2=A\n[noun]\n2=C\n[verb]\n2=B=C\n", "verb", {{2, "B=C"}}},
      {"[Lobe verb]\n0=caf\xE9", "verb", {{0, "caf\u00E9"}}},
  };
  for (const Case& c : cases) {
    Write(3, kFile, c.text);
    NeuronNameRegistry names;
    EXPECT_EQ(names.GetLobeNeuronNames(3, c.lobe), c.names) << c.text;
    EXPECT_EQ(names.GetNamedLobes(3).empty(), c.names.empty()) << c.text;
    EXPECT_FALSE(names.IsModified(3));
  }
}

TEST_F(NeuronNamesTest, NewNamesJoinThoseOfTheFile) {
  Write(3, kFile, "[Lobe verb]\n0=Look\n");
  NeuronNameRegistry names;
  // No Load comes before these edits, yet the names of the file must not be lost. Trailing spaces
  // of a lobe ID are dropped, leading ones belong to it, and a lobe with nothing but empty names
  // isn't written.
  names.SetLobeNeuronNames(3, "ab  ", {{0, "x"}});
  names.SetLobeNeuronNames(3, " abc", {{0, ""}, {3, "grab"}});
  names.SetLobeNeuronNames(3, "none", {{0, ""}});
  EXPECT_TRUE(names.IsModified(3));
  // Reading the file again must leave the unsaved edits in place.
  EXPECT_TRUE(names.Load(3));
  EXPECT_TRUE(names.IsModified(3));
  EXPECT_TRUE(names.Save(3));

  NeuronNameRegistry next;
  EXPECT_EQ(next.GetNeuronName(3, "verb", 0), "Look");
  EXPECT_EQ(next.GetNeuronName(3, "ab  ", 0), "x");
  EXPECT_EQ(next.GetNeuronName(3, std::string("ab\0\0", 4), 0), "x");
  EXPECT_EQ(next.GetNeuronName(3, " abc", 3), "grab");
  EXPECT_EQ(next.GetNamedLobes(3), (std::vector<std::string>{" abc", "ab", "verb"}));
  const Bytes file = ReadBytes(Path(3, kFile));
  EXPECT_EQ(std::string(file.begin(), file.end()),
            "# Neuron Names Registry\n"
            "# Format: [Lobe lobeId] followed by ID=Name entries\n"
            "# Uses lobe IDs (e.g., verb, noun, driv) instead of tissue IDs for genome portability\n"
            "\n"
            "[Lobe  abc]\n0=\n3=grab\n\n"
            "[Lobe ab]\n0=x\n\n"
            "[Lobe verb]\n0=Look\n\n");
}

TEST_F(NeuronNamesTest, OnlyRealChangesCount) {
  Write(2, kFile, "[Lobe 1]\n0=A\n");
  NeuronNameRegistry names;
  const std::uint64_t revision = names.GetRevision(2);
  // Storing equal names or removing a lobe that isn't there changes neither the revision nor the
  // modified state.
  names.SetLobeNeuronNames(2, "1", {{0, "A"}});
  names.RemoveLobe(2, "5");
  EXPECT_EQ(names.GetRevision(2), revision);
  EXPECT_FALSE(names.IsModified(2));
  names.RemoveLobe(2, "1");
  EXPECT_NE(names.GetRevision(2), revision);
  EXPECT_TRUE(names.IsModified(2));
  EXPECT_FALSE(names.LobeHasNames(2, "1"));
}

TEST_F(NeuronNamesTest, NoLobeIdOrNameStartsALineOfItsOwn) {
  NeuronNameRegistry names;
  // A line break or a closing bracket in an ID would break the header line, so such lobes don't
  // reach the file. In a name the line breaks are removed and the rest is kept.
  names.SetLobeNeuronNames(3, "a\n0=", {{0, "x"}});
  names.SetLobeNeuronNames(3, "a]b", {{0, "x"}});
  names.SetLobeNeuronNames(3, "verb", {{0, "x\n[Lobe noun]\n1=y"}});
  EXPECT_TRUE(names.Save(3));
  NeuronNameRegistry next;
  EXPECT_EQ(next.GetNamedLobes(3), std::vector<std::string>{"verb"});
  EXPECT_EQ(next.GetNeuronName(3, "verb", 0), "x[Lobe noun]1=y");
}

TEST_F(NeuronNamesTest, AnUnreadableFileIsNotOverwritten) {
  std::filesystem::create_directories(Path(3, kFile));
  NeuronNameRegistry names;
  // While a directory blocks the path, the file can't be read and Save has to fail. The edit waits
  // and is later merged with the names found there.
  names.SetLobeNeuronNames(3, "verb", {{0, "mine"}});
  EXPECT_FALSE(names.Save(3));

  std::filesystem::remove(Path(3, kFile));
  Write(3, kFile, "[Lobe verb]\n0=old\n1=kept\n");
  EXPECT_TRUE(names.Save(3));
  EXPECT_EQ(names.GetLobeNeuronNames(3, "verb"), (NeuronNameMap{{0, "mine"}, {1, "kept"}}));
}

TEST_F(NeuronNamesTest, TwoRunningCopiesKeepEachOthersNames) {
  Write(3, kFile, "[Lobe verb]\n0=Look\n1=Push\n[Lobe noun]\n0=food\n");
  NeuronNameRegistry first, second;
  first.Load(3);
  // Both registries start from the same names, and each applies only its own changes on saving.
  // The second drops neuron 1 and adds 2 but leaves 0 alone, so the "See" of the first survives,
  // and so does its removal of noun.
  second.SetLobeNeuronNames(3, "verb", {{0, "Look"}, {2, "Eat"}});
  first.SetLobeNeuronNames(3, "verb", {{0, "See"}, {1, "Push"}});
  first.RemoveLobe(3, "noun");
  EXPECT_TRUE(first.Save(3));
  EXPECT_TRUE(second.Save(3));
  for (NeuronNameRegistry* names : {&first, &second}) {
    EXPECT_TRUE(names->Load(3));
    EXPECT_EQ(names->GetLobeNeuronNames(3, "verb"), (NeuronNameMap{{0, "See"}, {2, "Eat"}}));
    EXPECT_EQ(names->GetNamedLobes(3), std::vector<std::string>{"verb"});
  }
}

TEST_F(NeuronNamesTest, ReadsTheDefaultsOfOneLobe) {
  Write(3, kFile, "[verb]\n 12 = Hello\n7abc=Name\nx=1\n[Lobe noun]\n0=no\n[Lobe verb]\n1=late\n");
  // Only the first section of the lobe is read, so "late" is missing. A file without the lobe
  // gives an empty map, a missing file no value at all.
  EXPECT_EQ(ReadDefaultLobeNames(Path(3, kFile), "verb"), (NeuronNameMap{{7, "Name"}, {12, "Hello"}}));
  EXPECT_EQ(ReadDefaultLobeNames(Path(3, kFile), "driv"), NeuronNameMap());
  EXPECT_EQ(ReadDefaultLobeNames(Path(1, kFile), "1"), std::nullopt);
}

}  // namespace
