/*
 * Checks that a write replaces a file completely or leaves it as it was, and that reading takes
 * regular files only. New content goes to a temporary file beside the target, which then takes the
 * target's place. The tests therefore look not just at the content but also count the entries of
 * the folder, to find temporary files left behind.
 */
#include "utils/SafeFile.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>

#include "support/files.h"

namespace fs = std::filesystem;

TEST(SafeFile, ReplacesThroughLinksAndKeepsTheModeAndForeignFiles) {
  const TempFolder folder;
  fs::create_directory(folder / "real");
  WriteBytes(folder / "real/a.gen", ToBytes("old"));
  fs::permissions(folder / "real/a.gen", fs::perms(0640));
  // The link must survive and the content must arrive in the file it points to. Replacing the path
  // as given would turn the link into a plain file.
  fs::create_symlink("real/a.gen", folder / "link.gen");
  // This is the usual name for the temporary file. As it is taken, the write has to choose
  // another, and in the end the folder holds just this file and a.gen.
  WriteBytes(folder / "real/a.gen.tmp", ToBytes("somebody else's"));

  std::string message = "untouched";
  EXPECT_TRUE(WriteFileAtomically(folder / "link.gen", ToBytes("new"), message));

  EXPECT_EQ(message, "untouched");
  EXPECT_TRUE(fs::is_symlink(folder / "link.gen"));
  EXPECT_EQ(ReadBytes(folder / "real/a.gen"), ToBytes("new"));
  EXPECT_EQ(fs::status(folder / "real/a.gen").permissions(), fs::perms(0640));
  EXPECT_EQ(ReadBytes(folder / "real/a.gen.tmp"), ToBytes("somebody else's"));
  EXPECT_EQ(std::distance(fs::directory_iterator(folder / "real"), {}), 2);
}

TEST(SafeFile, WritesTheLongestNamesAndKeepsTheGroup) {
  const TempFolder folder;
  // 251 + 4 = 255 bytes is the longest file name on common Linux file systems. Adding ".tmp" would
  // exceed it, so the temporary name has to be formed differently.
  const std::string path = folder / (std::string(251, 'x') + ".gen");
  WriteBytes(path, ToBytes("old"));
  // Only root may give a file to any group; other users test with their own. A replaced file is a
  // new one, so its group has to be carried over from the old.
  const gid_t group = ::geteuid() == 0 ? 12345 : ::getegid();  // of a colleague's file
  ASSERT_EQ(::chown(path.c_str(), static_cast<uid_t>(-1), group), 0);
  EXPECT_TRUE(WriteFileSafely(path, ToBytes("new")));
  EXPECT_EQ(ReadBytes(path), ToBytes("new"));
  struct stat status {};
  ASSERT_EQ(::stat(path.c_str(), &status), 0);
  EXPECT_EQ(status.st_gid, group);
  EXPECT_EQ(folder.CountEntries(), 1u);
}

TEST(SafeFile, AFailedWriteLeavesTheOldFileAndNothingElse) {
  const TempFolder folder;
  const std::string path = folder / "a.gen";
  WriteBytes(path, ToBytes("old"));
  std::string message;

  EXPECT_FALSE(WriteFileAtomically(folder / "missing/a.gen", ToBytes("new"), message));
  EXPECT_EQ(message, "Failed to open file for writing: " + folder / "missing/a.gen.tmp");

  rlimit unlimited{};
  getrlimit(RLIMIT_FSIZE, &unlimited);
  // Only the soft limit drops to 1000 bytes. The hard one stays, since an ordinary user could not
  // raise it again.
  const rlimit small{1000, unlimited.rlim_max};
  // Ignoring the signal turns the write beyond the limit into an error, where it would otherwise
  // end the whole test program.
  const auto previous = std::signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &small);
  const WriteResult result = WriteFileSafely(path, Bytes(5000));
  // The limit holds for every file this process writes, so it is lifted before anything else
  // happens.
  setrlimit(RLIMIT_FSIZE, &unlimited);
  std::signal(SIGXFSZ, previous);
  EXPECT_EQ(result.stage, WriteStage::Write);
  EXPECT_EQ(result.path, path + ".tmp");
  EXPECT_EQ(ReadBytes(path), ToBytes("old"));

  fs::create_directory(folder / "folder.gen");
  EXPECT_FALSE(WriteFileAtomically(folder / "folder.gen", ToBytes("new"), message));
  // The temporary file can be written here, but a file can't take the place of a folder. It must
  // then be removed again, which leaves a.gen and folder.gen.
  EXPECT_EQ(message, "Failed to replace file: " + folder / "folder.gen");
  EXPECT_EQ(folder.CountEntries(), 2u);
}

TEST(SafeFile, ReadsRegularFilesOnly) {
  const TempFolder folder;
  WriteBytes(folder / "a", ToBytes("abc"));
  ::mkfifo((folder / "pipe").c_str(), 0600);
  Bytes bytes;
  EXPECT_EQ(ReadWholeFileBytes(folder / "missing", bytes).stage, ReadStage::Missing);
  // Opening a pipe to read normally waits for a writer, and there is none, so a plain open would
  // hang here.
  EXPECT_EQ(ReadWholeFileBytes(folder / "pipe", bytes).stage, ReadStage::Open);
  EXPECT_EQ(ReadWholeFileBytes(folder / "", bytes).stage, ReadStage::Open);
  // The limit is inclusive: three bytes are too many for 2 but pass with 3.
  EXPECT_EQ(ReadWholeFileBytes(folder / "a", bytes, 2).stage, ReadStage::TooLarge);
  EXPECT_TRUE(ReadWholeFileBytes(folder / "a", bytes, 3));
  EXPECT_EQ(bytes, ToBytes("abc"));
}
