/*
 * Runs a SnippetLibrary on a temporary folder and checks the files it makes, what it lists and
 * finds, and how it changes, deletes and exports snippets. The fixture saves variants of one
 * sample snippet and refreshes the library after each save, so that searches see the new file.
 * Several tests play a second program, either with real child processes or by working from an
 * entry that is out of date. Results are checked both through the library and on disk.
 */
#include "library/SnippetLibrary.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "library/SnippetSearch.h"
#include "support/files.h"

using testing::ElementsAre;
using testing::Pair;

namespace {

class SnippetLibraryTest : public testing::Test {
 protected:
  // Each snippet starts from the same sample, so only name, tags and description differ. The
  // refresh is needed because Find looks at the library's list.
  bool Save(const std::string& name, std::vector<std::string> tags = {},
            const std::string& description = "") {
    GeneSnippet snippet;
    EXPECT_TRUE(snippet.LoadFromFile(SamplePath("sample.snippet")));
    snippet.name = name;
    snippet.tags = std::move(tags);
    snippet.description = description;
    const bool isSaved = library.SaveSnippet(snippet);
    if (isSaved) library.Refresh();
    return isSaved;
  }
  std::vector<std::string> Find(std::string_view query, std::string_view game = "") const {
    std::vector<std::string> names;
    for (const SnippetEntryPtr& entry : library.Search(query, game)) names.push_back(entry->metadata.name);
    return names;
  }
  std::vector<std::string> GetFiles() const {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(folder))
      names.push_back(file.path().filename());
    // A directory iterator gives files in no fixed order. This sorts by byte value, so capitals
    // come before small letters.
    std::ranges::sort(names);
    return names;
  }

  // Members are built in this order: folder needs home, and library needs folder. The folder does
  // not exist yet when the library is created.
  const TempFolder home;
  const std::string folder = home / "new/Library";
  SnippetLibrary library{folder};
};

}  // namespace

// A name that is taken gets _1, then _2. Path parts are dropped, so ../../x stays in the folder as
// x, and a name with nothing usable left becomes snippet.
TEST_F(SnippetLibraryTest, MakesFileNamesThatAreFree) {
  for (const char* name :
       {" My genes. ", " My genes. ", " My genes. ", "../../x", "Genus 1.5 test", "Genus 1.5 test", ". :*"})
    ASSERT_TRUE(Save(name)) << library.GetLastError();
  // 63 letters and a two-byte character make 65 bytes. The whole character has to go, since
  // cutting between its bytes would leave broken UTF-8.
  ASSERT_TRUE(Save(std::string(63, 'y') + "\xC3\xA9"));
  EXPECT_THAT(GetFiles(), ElementsAre("Genus_1.5_test.snippet", "Genus_1.5_test_1.snippet",
                                      "My_genes.snippet", "My_genes_1.snippet", "My_genes_2.snippet",
                                      "snippet.snippet", "x.snippet", std::string(63, 'y') + ".snippet"));
}

TEST_F(SnippetLibraryTest, ListsOnlySnippets) {
  for (const char* name : {"beta", "Alpha", "alpha2"}) ASSERT_TRUE(Save(name));
  // The length of 12 is given because the text contains zero bytes, which would otherwise end it
  // early.
  WriteBytes(folder + "/x.snippet", ToBytes(std::string("GSNP\x01\0\0\0\xFF\xFF\xFF\xFF", 12)));
  // Opening a pipe for reading normally waits for a writer, so a listing that simply opened this
  // one would hang.
  ASSERT_EQ(::mkfifo((folder + "/y.snippet").c_str(), 0600), 0);
  std::filesystem::create_directory(folder + "/z.snippet");
  // Both copies hold the name beta inside, so listing either of them would show up as a second
  // beta below.
  std::filesystem::copy_file(folder + "/beta.snippet", folder + "/.hidden.snippet");
  std::filesystem::copy_file(folder + "/beta.snippet", folder + "/other.SNIPPET");
  library.Refresh();
  EXPECT_THAT(Find(""), ElementsAre("Alpha", "alpha2", "beta"));
}

TEST_F(SnippetLibraryTest, FindsByTagTextAndGame) {
  ASSERT_TRUE(Save("Calm", {"Eyes", "blue eyes"}, "A blue one"));
  ASSERT_TRUE(Save("Wild", {"eyes", "EYES", "5\" nose"}));
  // A tag term has to match a whole tag, ignoring case, so #blue does not find "blue eyes". Plain
  // text also looks into tags, as nose shows. "one a" finds nothing although Calm's description
  // has both words, because they stand there in the other order.
  const std::tuple<std::string, std::string, std::vector<std::string>> kCases[] = {
      {"", "", {"Calm", "Wild"}},
      {"", "c3", {"Calm", "Wild"}},
      {"", "c2", {}},
      {"#Eyes  BLUE", "", {"Calm"}},
      {"#blue", "", {}},
      {"#", "", {}},
      {FormatTagTerm("blue eyes"), "", {"Calm"}},
      {"#\"Blue eyes", "", {"Calm"}},
      {FormatTagTerm("5\" nose") + " wild", "C3", {"Wild"}},
      {"one a", "", {}},
      {"nose", "", {"Wild"}},
  };
  for (const auto& [query, game, names] : kCases) EXPECT_EQ(Find(query, game), names) << query;
  // A quote inside a tag is doubled so that it does not end the quoted term.
  EXPECT_EQ(FormatTagTerm("5\" nose"), "#\"5\"\" nose\"");
  // Spellings are counted together: Eyes, eyes and EYES make 3, even though two of them belong to
  // one snippet.
  EXPECT_THAT(library.GetTagCounts("c3"),
              ElementsAre(Pair("5\" nose", 1), Pair("blue eyes", 1), Pair("eyes", 3)));
}

TEST_F(SnippetLibraryTest, KeepsBothWhenTwoProgramsSaveTheSameName) {
  constexpr int kPrograms = 4, kSnippets = 25;
  for (int program = 0; program < kPrograms; ++program)
    if (::fork() == 0) {
      bool saved = true;
      // Save stands first in the condition so that it still runs after an earlier failure.
      for (int i = 0; i < kSnippets; ++i) saved = Save("Eyes") && saved;
      ::_exit(saved ? 0 : 1);
    }
  for (int program = 0; program < kPrograms; ++program) {
    int status = 0;
    ::wait(&status);
    EXPECT_EQ(status, 0);
  }
  // The children saved with their own copies of the library, so this one learns of the 100 files
  // only by reading the folder again.
  library.Refresh();
  EXPECT_EQ(library.GetEntries().size(), std::size_t{kPrograms * kSnippets});
}

TEST_F(SnippetLibraryTest, ChangesOnlyWhatTheUserChanged) {
  ASSERT_TRUE(Save("Calm", {"mood"}, "old \xFF text"));
  const SnippetEntryPtr entry = library.GetEntries().front();
  SnippetMetadata edited = entry->metadata;
  edited.tags = {"sleep"};
  // The entry is not reloaded after this change, so it still says "mood" while the file says
  // "sleep".
  ASSERT_TRUE(library.ChangeSnippet(*entry, edited));  // another program

  // This edit starts from the outdated entry and differs from it only in the name. Writing all of
  // it would bring "mood" back, so only the difference may reach the file.
  edited = entry->metadata;
  edited.name = "Calmer";
  ASSERT_TRUE(library.ChangeSnippet(*entry, edited));
  const auto changed = library.LoadSnippet(*entry);
  ASSERT_TRUE(changed);
  EXPECT_EQ(changed->name, "Calmer");
  EXPECT_EQ(changed->description, "old \xFF text");
  EXPECT_THAT(changed->tags, ElementsAre("sleep"));
  EXPECT_EQ(changed->captions.size(), 5u);

  ASSERT_TRUE(library.DeleteSnippet(*entry));
  // A change must not bring a deleted file back, which the empty folder at the end confirms.
  EXPECT_FALSE(library.ChangeSnippet(*entry, edited));
  EXPECT_FALSE(library.DeleteSnippet(*entry));
  EXPECT_EQ(library.GetLastError(), "Snippet file does not exist: " + entry->path);
  EXPECT_TRUE(GetFiles().empty());
}

TEST_F(SnippetLibraryTest, ExportsWithoutReplacingOtherFiles) {
  ASSERT_TRUE(Save("Eyes") && Save("Eyes"));
  const std::string target = home / "friends";
  std::filesystem::create_directory(target);
  WriteBytes(target + "/Eyes.snippet", ToBytes("mine"));
  // Eyes.snippet is already taken in the target, so exporting has to look for free names and gets
  // as far as Eyes_2.
  for (const SnippetEntryPtr& entry : library.GetEntries())
    EXPECT_TRUE(library.ExportSnippetInto(*entry, target)) << library.GetLastError();
  EXPECT_EQ(ReadBytes(target + "/Eyes.snippet"), ToBytes("mine"));
  EXPECT_EQ(ReadBytes(target + "/Eyes_2.snippet"), ReadBytes(folder + "/Eyes.snippet"));
  EXPECT_FALSE(library.ExportSnippetInto(*library.GetEntries()[0], home / "missing"));
  EXPECT_EQ(library.GetLastError(), "Failed to export snippet to: " + (home / "missing/Eyes.snippet"));
}
