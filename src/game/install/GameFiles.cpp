/*
 * Helpers for names and small files of the games: they check a name, join paths, find a file
 * despite different letter case and read text up to a size limit. Failures come back as false or
 * an empty string.
 */
#include "game/install/GameFiles.h"

#include <algorithm>
#include <filesystem>

#include "utils/LetterCase.h"
#include "utils/SafeFile.h"

namespace fs = std::filesystem;

namespace {

constexpr std::uint64_t kSmallFile = 1'048'576;

bool IsRegularFile(const fs::path& path) {
  std::error_code error;
  return fs::is_regular_file(path, error);
}

}  // namespace

bool IsPlainFileName(std::string_view name) {
  const auto isForbidden = [](char c) {
    // Without the cast, bytes from 128 up could be negative where char is signed, and accented
    // letters would count as control characters.
    return static_cast<unsigned char>(c) < 32 || c == '/' || c == '\\' || c == ':';
  };
  return !name.empty() && name != "." && name != ".." && std::ranges::none_of(name, isForbidden);
}

std::string JoinGamePath(std::string_view folder, std::string_view name) {
  std::string path(folder);
  if (!path.empty() && path.back() != '/' && path.back() != '\\') path += '/';
  return path.append(name);
}

// The exact spelling wins; only then is the folder searched, without hidden files. If several
// names match, the order of the directory listing decides. A bare name without a folder is found
// only by its exact spelling.
std::string FindFileIgnoringCase(const std::string& path) {
  if (IsRegularFile(path)) return path;
  const fs::path wanted(path);
  const std::string name = ToLowerCase(wanted.filename().string());
  std::error_code error;
  for (fs::directory_iterator entry(wanted.parent_path(), error), end; !error && entry != end;
       entry.increment(error)) {
    const std::string found = entry->path().filename().string();
    if (!found.starts_with('.') && ToLowerCase(found) == name && IsRegularFile(entry->path()))
      return entry->path().string();
  }
  return {};
}

bool ReadSmallTextFile(const std::string& path, std::string& text) {
  Bytes bytes;
  if (!ReadWholeFileBytes(path, bytes, kSmallFile)) return false;
  text.assign(bytes.begin(), bytes.end());
  return true;
}
