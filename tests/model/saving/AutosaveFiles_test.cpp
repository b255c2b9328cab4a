/*
 * Checks the files that keep unsaved genomes: their names, who may write them, what they record
 * and which are offered again. A path is made from the genome's source, a slot is taken on it, and
 * the slot writes the genome with its captions and a .meta file. A slot owns its name until it's
 * destroyed, but its files outlive it. FindRecoverableWork lists them by what is on disk, even
 * while their slot is held.
 */
#include "model/formats/AutosaveFiles.h"

#include <gmock/gmock.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>

#include "support/files.h"

using testing::EndsWith;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct AutosaveFiles : testing::Test {
  const TempFolder folder;
  const std::string recovery = folder / "orvane/Recovery/";

  // Both variables have to point into the temporary folder before a test asks for a path, or it
  // would work among the user's own copies. They apply to the whole process, so the destructor
  // removes them.
  AutosaveFiles() {
    ::setenv("XDG_STATE_HOME", (folder / "").c_str(), 1);
    std::filesystem::create_directory(folder / "tmp");
    ::setenv("TMPDIR", (folder / "tmp").c_str(), 1);
  }
  ~AutosaveFiles() override {
    ::unsetenv("XDG_STATE_HOME");
    ::unsetenv("TMPDIR");
  }
};

AutosaveContent Content(const GenomeSource& source, std::string_view genome = "genome") {
  return {source, ToBytes(genome), ToBytes("captions"), {}};
}

TEST_F(AutosaveFiles, NamesFollowTheFileAndItsGenome) {
  const std::string norn = AutosavePathForFile({"/games/norn.gen", {}});
  EXPECT_THAT(norn, EndsWith("/Recovery/Pallastro_norn_08dbb1a9136f2ae5.gen.autosave"));
  // The path is normalised first: /games/./x/../norn.gen is /games/norn.gen, so both spellings
  // lead to one copy.
  EXPECT_EQ(AutosavePathForFile({"/games/./x/../norn.gen", {}}), norn);
  EXPECT_THAT(AutosavePathForUntitled(3), EndsWith("/Recovery/Pallastro_untitled_3.gen.autosave"));
  EXPECT_NE(AutosavePathForFile({"/a.agents", "x.gen"}), AutosavePathForFile({"/a.agents", "y.gen"}));

  const auto slot = AutosaveSlot::TakeFree(norn);
  ASSERT_TRUE(slot->Write(Content({"/games/norn.gen", {}})));
  const Bytes meta = ReadBytes(norn + ".meta");
  // There are seven line ends even though the genome name and the base are empty here.
  EXPECT_EQ(std::count(meta.begin(), meta.end(), '\n'), 7);
}

TEST_F(AutosaveFiles, OneNameHasOneOwner) {
  const GenomeSource source{"/games/norn.gen", {}};
  const std::string path = AutosavePathForFile(source);
  auto first = AutosaveSlot::TakeFree(path);
  EXPECT_EQ(first->GetPath(), path);
  // The claim holds within one process too, which lets these slots stand for two running programs.
  EXPECT_FALSE(AutosaveSlot::TryTake(path));
  auto second = AutosaveSlot::TakeFree(path);  // the same file in another copy of the program
  EXPECT_NE(second->GetPath(), path);
  ASSERT_TRUE(first->Write(Content(source, "first")));
  ASSERT_TRUE(second->Write(Content(source, "second")));

  // Both die. Nothing of theirs is overwritten until it was offered.
  const std::string secondPath = second->GetPath();
  first.reset();
  second.reset();
  const auto third = AutosaveSlot::TakeFree(path);
  EXPECT_NE(third->GetPath(), path);
  EXPECT_NE(third->GetPath(), secondPath);

  // Sets the times a second apart, since both files may have got the same time when they were
  // written.
  std::filesystem::last_write_time(secondPath,
                                   std::filesystem::last_write_time(path) + std::chrono::seconds(1));
  const auto work = FindRecoverableWork();
  // third holds a name but has written nothing, so it isn't listed.
  ASSERT_THAT(work, SizeIs(2));
  EXPECT_EQ(work[0].autosavePath, secondPath);  // the newest is offered first
  for (const RecoverableWork& copy : work) {
    EXPECT_TRUE(BelongsTo(copy, source));
    EXPECT_EQ(ReadBytes(copy.captionPath), ToBytes("captions"));
    const auto slot = AutosaveSlot::TryTake(copy.autosavePath);
    ASSERT_TRUE(slot);
    slot->DeleteFiles();
  }
  EXPECT_THAT(FindRecoverableWork(), IsEmpty());
}

TEST_F(AutosaveFiles, TellWhatTheWorkIsBasedOn) {
  // The meta file is made of lines, so breaks in a path have to survive the trip. The name also
  // holds a real backslash before an n, which must not come back as a line break.
  const GenomeSource source{"/games/a\nb\\n.agents", "x\r.gen"};
  AutosaveContent content = Content(source);
  content.base = {"genome digest", "/games/line\nbreak.gno", "caption digest"};
  content.targetGame = TargetGame::CreaturesVillage;
  const auto slot = AutosaveSlot::TakeFree(AutosavePathForFile(source));
  ASSERT_TRUE(slot->Write(content));
  const auto work = FindRecoverableWork();
  ASSERT_THAT(work, SizeIs(1));
  EXPECT_EQ(work[0].source, source);
  EXPECT_EQ(work[0].base.genomeDigest, content.base.genomeDigest);
  EXPECT_EQ(work[0].base.captionPath, content.base.captionPath);
  EXPECT_EQ(work[0].base.captionDigest, content.base.captionDigest);
  EXPECT_EQ(work[0].targetGame, TargetGame::CreaturesVillage);

  for (const auto& entry : std::filesystem::directory_iterator(recovery))
    EXPECT_EQ(entry.status().permissions(), std::filesystem::perms(0600)) << entry.path();
  // What is put aside no longer belongs to the slot: a second PutAside gets another name, and
  // DeleteFiles spares the first.
  const std::string first = slot->PutAside();
  ASSERT_TRUE(slot->Write(content));
  EXPECT_NE(slot->PutAside(), first);
  slot->DeleteFiles();
  EXPECT_TRUE(std::filesystem::exists(first));
}

TEST_F(AutosaveFiles, LeftoversWithoutAGenomeAreCleanedUp) {
  const std::string path = AutosavePathForFile({"/games/norn.gen", {}});
  // The fixture makes no recovery folder, so a slot is taken and dropped before files are put
  // there by hand.
  AutosaveSlot::TakeFree(path).reset();
  for (const char* ending : {".meta", ".captions.gno", ".tmp", ".lock"})
    WriteBytes(path + ending, ToBytes("/games/norn.gen\nyesterday\n"));
  EXPECT_THAT(FindRecoverableWork(), IsEmpty());
  const auto slot = AutosaveSlot::TakeFree(path);
  EXPECT_EQ(slot->GetPath(), path);
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(recovery), {}), 1);  // the lock
}

TEST_F(AutosaveFiles, TellsGenomesOfAnArchiveApart) {
  const std::string path = "/games/pack.agents";
  for (const char* name : {"a.gen", "b.gen"}) {
    const GenomeSource source{path, name};
    ASSERT_TRUE(AutosaveSlot::TakeFree(AutosavePathForFile(source))->Write(Content(source)));
  }
  int found = 0;
  for (const RecoverableWork& work : FindRecoverableWork()) found += BelongsTo(work, {path, "b.gen"});
  EXPECT_EQ(found, 1);
}

TEST_F(AutosaveFiles, FindsOldCopiesThatNobodyElseCanHaveWritten) {
  const std::string own = folder / "tmp/Pallastro_norn.gen.autosave";
  const std::string planted = folder / "tmp/Pallastro_evil.gen.autosave";
  const std::string linked = folder / "tmp/Pallastro_link.gen.autosave";
  // These lie in the temporary folder, with a short meta file of two lines, path and time. Only
  // own qualifies: others may write to planted (0666), and linked is a symbolic link, even though
  // it leads to own. Modes are set with chmod below because the umask would otherwise decide them.
  for (const std::string& path : {own, planted, linked}) {
    WriteBytes(path + ".meta", ToBytes("/games/norn.gen\nyesterday\n"));
    if (path == linked)
      std::filesystem::create_symlink(own, path);
    else
      WriteBytes(path, ToBytes("genome"));
  }
  ::chmod(own.c_str(), 0644);
  ::chmod((own + ".meta").c_str(), 0644);
  ::chmod((linked + ".meta").c_str(), 0644);
  ::chmod(planted.c_str(), 0666);
  const auto work = FindRecoverableWork();
  ASSERT_THAT(work, SizeIs(1));
  EXPECT_EQ(work[0].autosavePath, own);
  EXPECT_EQ(work[0].time, "yesterday");
  EXPECT_FALSE(AutosaveSlot::TryTake(own)->IsInRecoveryFolder());
}

}  // namespace
