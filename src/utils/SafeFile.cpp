/*
 * Writes files by filling a temporary file beside the target and renaming it over the target, and
 * reads regular files whole into memory. WriteFileSafely and ReadWholeFileBytes do the work and
 * return the stage at which they stopped. The other write and read functions turn that stage into
 * a message or a plain bool.
 */
#include "utils/SafeFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <new>
#include <stdexcept>

#include "utils/TextEncoding.h"

namespace {

namespace fs = std::filesystem;

// Owns one descriptor and closes it once, on each way out of a function. A negative number stands
// for a failed open.
class FileHandle {
 public:
  explicit FileHandle(int number) : m_number(number) {}
  FileHandle(const FileHandle&) = delete;
  FileHandle& operator=(const FileHandle&) = delete;
  ~FileHandle() { Close(); }

  int Number() const { return m_number; }
  bool IsOpen() const { return m_number >= 0; }
  // The number is forgotten before closing, so the destructor can't close it a second time. The
  // result matters to writers: some file systems report a failed write only here.
  bool Close() {
    const int number = m_number;
    m_number = -1;
    return number < 0 || ::close(number) == 0;
  }

 private:
  int m_number;
};

// Creates a file that nobody else has, so that two programs never write into the same one.
int CreateTemporaryFile(const std::string& target, mode_t mode, std::string& temporaryPath) {
  constexpr int kAttempts = 1000;
  // Leaves room for the longest ending, 8 bytes, within the usual limit of 255 bytes for a name. A
  // name of 250 bytes is cut to 247, or slightly less so as not to split a character.
  constexpr std::size_t kLongestName = 255 - std::string_view(".999.tmp").size();
  const std::string name = fs::path(target).filename().string();
  const std::string start = name.size() <= kLongestName ? target
                                                        : target.substr(0, target.size() - name.size()) +
                                                              std::string(CutUtf8(name, kLongestName));
  for (int attempt = 0; attempt < kAttempts; ++attempt) {
    // For "a.txt" the names tried are "a.txt.tmp", "a.txt.1.tmp" and so on up to "a.txt.999.tmp".
    temporaryPath = start + (attempt == 0 ? ".tmp" : "." + std::to_string(attempt) + ".tmp");
    const int file =
        ::open(temporaryPath.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, mode);
    // Only a name that is taken is worth another try; a missing folder or a full disk would fail
    // the same way again.
    if (file >= 0 || errno != EEXIST) return file;
  }
  return -1;
}

bool WriteAll(int file, std::span<const std::uint8_t> bytes) {
  while (!bytes.empty()) {
    const ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    // A write that takes nothing counts as a failure, or the loop might never end.
    if (written <= 0) return false;
    bytes = bytes.subspan(static_cast<std::size_t>(written));
  }
  return true;
}

// File systems that can't flush say so with these errors; that is no reason to refuse a save.
bool Flush(int file) {
  return ::fsync(file) == 0 || errno == EINVAL || errno == ENOSYS || errno == ENOTSUP;
}

// The new name is an entry of the folder, so flushing the file alone doesn't make the rename last
// through a power cut. Failure is ignored because the new file is already in place.
void FlushFolderOf(const std::string& path) {
  const fs::path folder = fs::path(path).parent_path();
  const FileHandle handle(::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (handle.IsOpen()) ::fsync(handle.Number());
}

}  // namespace

std::string FollowLinks(const std::string& path) {
  fs::path current(path);
  std::error_code error;
  // The limit ends a circle of links.
  for (int steps = 0; steps < 40 && fs::is_symlink(current, error); ++steps) {
    const fs::path target = fs::read_symlink(current, error);
    if (error) break;
    // A relative link counts from its own folder: "/x/a" pointing to "b" means "/x/b".
    current = target.is_absolute() ? target : current.parent_path() / target;
  }
  return current.string();
}

bool IsWritable(const std::string& path) {
  // Asks for the effective user, whose rights count when files are opened; plain access() would
  // ask for the real one.
  return ::faccessat(AT_FDCWD, path.c_str(), W_OK, AT_EACCESS) == 0;
}

WriteResult WriteFileSafely(const std::string& path, std::span<const std::uint8_t> bytes, FileAccess access) {
  const std::string target = FollowLinks(path);
  struct stat old {};
  const bool exists = ::stat(target.c_str(), &old) == 0;
  // An old file passes on its permission bits without set-ID and sticky bits. For a new file,
  // open() still takes away what the umask forbids.
  const mode_t mode = exists ? old.st_mode & 0777 : access == FileAccess::OwnerOnly ? 0600 : 0666;
  // Renaming would replace a file that its owner protected.
  if (exists && !IsWritable(target)) return {WriteStage::Replace, path};

  std::string temporaryPath;
  FileHandle file(CreateTemporaryFile(target, mode, temporaryPath));
  if (!file.IsOpen()) return {WriteStage::Open, temporaryPath};
  // Who shares the file with this user may still read it. Some file systems know no groups and modes: the
  // content matters more.
  if (exists && ::fchown(file.Number(), static_cast<uid_t>(-1), old.st_gid) != 0) errno = 0;
  // Sets the old bits again because the umask may have removed some of them at creation.
  if (exists && ::fchmod(file.Number(), mode) != 0) errno = 0;

  bool written = WriteAll(file.Number(), bytes) && Flush(file.Number());
  // Close stands first so that it runs even when writing failed.
  written = file.Close() && written;
  if (!written) {
    ::unlink(temporaryPath.c_str());
    return {WriteStage::Write, temporaryPath};
  }
  // A rename would silently swap a device or a pipe for a file.
  if ((exists && !S_ISREG(old.st_mode)) || ::rename(temporaryPath.c_str(), target.c_str()) != 0) {
    ::unlink(temporaryPath.c_str());
    return {WriteStage::Replace, path};
  }
  // Has to follow the rename, which is the change in the folder that is being flushed.
  FlushFolderOf(target);
  return {};
}

bool WriteFileAtomically(const std::string& path, std::span<const std::uint8_t> bytes,
                         std::string& errorMessage, const WriteMessages& messages) {
  const WriteResult result = WriteFileSafely(path, bytes);
  if (result) return true;
  errorMessage = result.stage == WriteStage::Open    ? messages.openFailed
                 : result.stage == WriteStage::Write ? messages.writeFailed
                                                     : messages.replaceFailed;
  if (errorMessage.ends_with(' ')) errorMessage += ToReadableText(result.path);
  return false;
}

bool WriteFileAtomicallyQuiet(const std::string& path, std::span<const std::uint8_t> bytes) {
  return static_cast<bool>(WriteFileSafely(path, bytes));
}

ReadResult ReadWholeFileBytes(const std::string& path, Bytes& bytes, std::uint64_t maximum) {
  bytes.clear();
  // Without O_NONBLOCK, opening a pipe that nobody writes to would wait for ever.
  const FileHandle file(::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK | O_NOCTTY));
  // ENOTDIR means that a parent in the path is a file, so nothing can exist there either.
  if (!file.IsOpen()) return {errno == ENOENT || errno == ENOTDIR ? ReadStage::Missing : ReadStage::Open};
  struct stat status {};
  // Asks the open descriptor, not the path, so that the checks and the reading concern the same
  // file even if the path is replaced meanwhile.
  if (::fstat(file.Number(), &status) != 0 || !S_ISREG(status.st_mode)) return {ReadStage::Open};

  ReadResult result;
  result.expected = static_cast<std::uint64_t>(status.st_size);
  if (result.expected > maximum) {
    result.stage = ReadStage::TooLarge;
    return result;
  }
  try {
    bytes.resize(result.expected);
  } catch (const std::bad_alloc&) {
    result.stage = ReadStage::TooLarge;
    return result;
  } catch (const std::length_error&) {
    result.stage = ReadStage::TooLarge;
    return result;
  }
  // The size from opening is the goal. Bytes appended later are not read; a file that shrinks
  // gives a count of 0 before the goal, which is a failure and leaves the buffer empty.
  while (result.read < result.expected) {
    const ssize_t count = ::read(file.Number(), bytes.data() + result.read, bytes.size() - result.read);
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) {
      bytes.clear();
      result.stage = ReadStage::Read;
      return result;
    }
    result.read += static_cast<std::uint64_t>(count);
  }
  return result;
}

bool ReadFileContents(const std::string& path, Bytes& bytes, std::string& errorMessage) {
  const ReadResult result = ReadWholeFileBytes(path, bytes);
  if (result) return true;
  // A file that is too large was opened, so it gets the message about reading.
  const bool opened = result.stage != ReadStage::Missing && result.stage != ReadStage::Open;
  errorMessage =
      opened ? "Failed to read file data" : "Failed to open file for reading: " + ToReadableText(path);
  return false;
}
