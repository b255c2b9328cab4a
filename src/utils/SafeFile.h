#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

using Bytes = std::vector<std::uint8_t>;

// Where a safe write stopped. The callers word the same failure differently.
enum class WriteStage { Done, Open, Write, Replace };

struct WriteResult {
  WriteStage stage = WriteStage::Done;
  std::string path;  // the file that the failed step was about
  explicit operator bool() const { return stage == WriteStage::Done; }
};

// Who may read a file that is new.
enum class FileAccess { AsUsual, OwnerOnly };

// The only way this program writes a file. The old file stays whole until every byte of the new one is on the
// disk: exclusive temporary file (path + ".tmp", or ".N.tmp") in the target's folder, links resolved, mode
// and group kept, flushed, renamed. A write-protected file is refused.
WriteResult WriteFileSafely(const std::string& path, std::span<const std::uint8_t> bytes,
                            FileAccess access = FileAccess::AsUsual);

// The file that a path means once its symbolic links are followed; the last link may point to nothing yet.
std::string FollowLinks(const std::string& path);

// Whether this user may write to a file, or make files in a folder.
bool IsWritable(const std::string& path);

// How a failure is worded. The file's path follows a text that ends with a space.
struct WriteMessages {
  const char* openFailed = "Failed to open file for writing: ";
  const char* writeFailed = "Failed to write to file: ";
  const char* replaceFailed = "Failed to replace file: ";
};

// The same with a message for the user. The message is left alone on success.
bool WriteFileAtomically(const std::string& path, std::span<const std::uint8_t> bytes,
                         std::string& errorMessage, const WriteMessages& messages = {});
bool WriteFileAtomicallyQuiet(const std::string& path, std::span<const std::uint8_t> bytes);

enum class ReadStage { Done, Missing, Open, TooLarge, Read };

struct ReadResult {
  ReadStage stage = ReadStage::Done;
  std::uint64_t expected = 0;  // the file's size
  std::uint64_t read = 0;
  explicit operator bool() const { return stage == ReadStage::Done; }
};

constexpr std::uint64_t kMaximumFileSize = 1'073'741'824;

// Reads a regular file whole; anything else (a folder, a pipe) counts as one that can't be opened. Never
// throws.
ReadResult ReadWholeFileBytes(const std::string& path, Bytes& bytes,
                              std::uint64_t maximum = kMaximumFileSize);

// The same with the messages "Failed to open file for reading: " + path and "Failed to read file data".
bool ReadFileContents(const std::string& path, Bytes& bytes, std::string& errorMessage);
