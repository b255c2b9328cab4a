/*
 * Reads and updates the users' name files. An update locks the file's path, reads what is there,
 * lets the caller's function merge its changes into that, and replaces the file in one step. The
 * lock has to come before the read, or another copy's changes made in between would be lost.
 */
#include "model/vocabulary/UserNameFile.h"

#include <filesystem>

#include "model/core/ModelSettings.h"
#include "utils/DataDirectoryManager.h"
#include "utils/FolderLock.h"

namespace {

constexpr std::uint64_t kLargestFile = 16 * 1024 * 1024;

ReadStage Read(const std::string& path, Bytes& bytes) {
  return path.empty() ? ReadStage::Missing : ReadWholeFileBytes(path, bytes, kLargestFile).stage;
}

bool KeepOldFile(const std::string& path, const Bytes& content) {
  std::string backup = path + ".bak";
  std::error_code error;
  // The first backup is "x.txt.bak", the next "x.txt.2.bak", then "x.txt.3.bak": an earlier backup
  // is not overwritten.
  for (int number = 2; std::filesystem::exists(backup, error); ++number)
    backup = path + "." + std::to_string(number) + ".bak";
  return WriteFileAtomicallyQuiet(backup, content);
}

}  // namespace

ReadStage ReadNameFile(int game, std::string_view fileName, Bytes& bytes) {
  return Read(ModelSettings::Get().FindGameDataFile(game, fileName), bytes);
}

bool UpdateNameFile(int game, std::string_view fileName,
                    const std::function<MergedNameFile(const Bytes* present)>& merge) {
  const auto& findFile = ModelSettings::Get().findUserGameDataFile;
  const std::string path = findFile ? findFile(game, fileName) : std::string();
  if (path.empty() || !CreatePrivateFolder(std::filesystem::path(path).parent_path().string())) return false;
  const FolderLock lock(path);
  Bytes present;
  const ReadStage stage = Read(path, present);
  if (stage != ReadStage::Done && stage != ReadStage::Missing) return false;
  const MergedNameFile merged = merge(stage == ReadStage::Done ? &present : nullptr);
  // The backup comes first: if it fails, the file stays untouched.
  return merged.bytes && (merged.understoodAll || KeepOldFile(path, present)) &&
         WriteFileAtomicallyQuiet(path, *merged.bytes);
}
