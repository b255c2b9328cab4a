#include "model/formats/AutosaveFiles.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <ctime>
#include <functional>
#include <string_view>

#include "utils/DataDirectoryManager.h"
#include "utils/TextEncoding.h"

namespace {

namespace fs = std::filesystem;

constexpr std::string_view kPrefix = "Pallastro_";
constexpr std::string_view kEnding = ".gen.autosave";
constexpr std::size_t kMaximumNameLength = 150;  // a file's name may have 255 bytes
constexpr const char* kMetaEnding = ".meta";
constexpr const char* kCaptionEnding = ".captions.gno";
constexpr const char* kUntitled = "untitled.gen";

std::string Normalize(const std::string& path) {
  std::error_code error;
  const fs::path absolute = fs::absolute(path, error);
  return (error ? fs::path(path) : absolute).lexically_normal().string();
}

std::string HashText(std::string_view text) {
  std::uint64_t hash = 0xcbf29ce484222325;
  for (const char c : text) hash = (hash ^ static_cast<std::uint8_t>(c)) * 0x100000001b3;
  char digits[17];
  std::snprintf(digits, sizeof digits, "%016llx", static_cast<unsigned long long>(hash));
  return digits;
}

std::string InRecoveryFolder(const std::string& name) {
  return DataDirectoryManager::GetRecoveryDir() + "/" + name;
}

std::string WithoutLineBreaks(std::string text) {
  std::replace_if(
      text.begin(), text.end(), [](char c) { return c == '\n' || c == '\r'; }, ' ');
  return text;
}

Bytes MakeMeta(const GenomeSource& source) {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  char time[100] = "";
  if (::localtime_r(&now, &local)) std::strftime(time, sizeof time, "%c", &local);
  const std::string text = WithoutLineBreaks(source.IsUntitled() ? kUntitled : source.path) + "\n" + time +
                           "\n" + WithoutLineBreaks(source.genomeName) + "\n";
  return {text.begin(), text.end()};
}

bool ReadMeta(const std::string& autosavePath, RecoverableWork& work) {
  constexpr std::uint64_t kMaximumSize = 65'536;
  Bytes bytes;
  if (!ReadWholeFileBytes(autosavePath + kMetaEnding, bytes, kMaximumSize)) return false;
  std::vector<std::string> lines(1);
  for (const std::uint8_t byte : bytes) {
    if (byte == '\n')
      lines.emplace_back();
    else if (byte != '\r')
      lines.back() += static_cast<char>(byte);
  }
  if (lines.back().empty()) lines.pop_back();
  lines.resize(std::max<std::size_t>(lines.size(), 2));
  work.autosavePath = autosavePath;
  work.source.path = lines[0] == kUntitled ? "" : lines[0];
  work.time = lines[1];
  if (lines.size() == 3) work.source.genomeName = lines[2];
  return true;
}

// Whether a file in a folder that everybody may write to is this user's own.
bool IsOwnFile(const std::string& path) {
  struct stat status {};
  return ::lstat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode) && status.st_uid == ::geteuid() &&
         (status.st_mode & (S_IWGRP | S_IWOTH)) == 0;
}

void AddWorkIn(const std::string& folder, bool shared, std::vector<RecoverableWork>& found) {
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    const std::string name = entry->path().filename().string();
    if (!name.starts_with(kPrefix) || !name.ends_with(kEnding)) continue;
    const std::string path = entry->path().string();
    RecoverableWork work;
    if (shared && (!IsOwnFile(path) || !IsOwnFile(path + kMetaEnding))) continue;
    if (!ReadMeta(path, work)) continue;
    const std::string captions = path + kCaptionEnding;
    std::error_code ignored;
    if (shared ? IsOwnFile(captions) : fs::exists(captions, ignored)) work.captionPath = captions;
    work.writtenAt = fs::last_write_time(path, ignored);
    found.push_back(std::move(work));
  }
}

}  // namespace

std::string AutosavePathForFile(const GenomeSource& source) {
  std::string key = Normalize(source.path);
  if (!source.genomeName.empty()) key += "\n" + source.genomeName;
  const std::string name = fs::path(source.path).stem().string();
  return InRecoveryFolder(std::string(kPrefix) + std::string(CutUtf8(name, kMaximumNameLength)) + "_" +
                          HashText(key) + std::string(kEnding));
}

std::string AutosavePathForUntitled(int windowNumber) {
  return InRecoveryFolder(std::string(kPrefix) + "untitled_" + std::to_string(windowNumber) +
                          std::string(kEnding));
}

std::unique_ptr<AutosaveSlot> AutosaveSlot::TryTake(const std::string& autosavePath) {
  const std::string folder = DataDirectoryManager::GetRecoveryDir();
  if (!CreatePrivateFolder(folder)) return nullptr;
  ::chmod(folder.c_str(), 0700);  // earlier releases made it readable for everybody
  const std::string lockPath = InRecoveryFolder(fs::path(autosavePath).filename().string() + ".lock");
  for (int attempt = 0; attempt < 100; ++attempt) {
    const int file = ::open(lockPath.c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600);
    if (file < 0) return nullptr;
    if (::flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
      ::close(file);
      return nullptr;
    }
    // The last owner may have deleted the file between our opening and locking it.
    struct stat locked {
    }, present{};
    if (::fstat(file, &locked) == 0 && ::stat(lockPath.c_str(), &present) == 0 &&
        locked.st_ino == present.st_ino)
      return std::unique_ptr<AutosaveSlot>(new AutosaveSlot(autosavePath, lockPath, file));
    ::close(file);
  }
  return nullptr;
}

std::unique_ptr<AutosaveSlot> AutosaveSlot::TakeFree(const std::string& autosavePath) {
  constexpr int kAttempts = 1000;
  const std::string start = autosavePath.substr(0, autosavePath.size() - kEnding.size());
  for (int number = 1; number <= kAttempts; ++number) {
    const std::string path =
        number == 1 ? autosavePath : start + "_" + std::to_string(number) + std::string(kEnding);
    auto slot = TryTake(path);
    if (!slot || slot->HasGenome()) continue;
    slot->DeleteFiles();  // what a program left that died before or after its genome was there
    return slot;
  }
  return nullptr;
}

AutosaveSlot::~AutosaveSlot() {
  if (!HasGenome()) ::unlink(m_lockPath.c_str());
  ::close(m_lockFile);
}

bool AutosaveSlot::IsInRecoveryFolder() const {
  return fs::path(m_path).parent_path() == DataDirectoryManager::GetRecoveryDir();
}

bool AutosaveSlot::HasGenome() const {
  std::error_code error;
  return fs::exists(m_path, error);
}

bool AutosaveSlot::Write(const AutosaveContent& content) const {
  const auto writeMeta = [&] {
    return WriteFileAtomicallyQuiet(m_path + kMetaEnding, MakeMeta(content.source));
  };
  // A genome is never there without the text that tells whose it is; otherwise it goes first, so that as
  // little as possible is lost when the program dies meanwhile.
  const bool isFirst = !HasGenome();
  if (isFirst && !writeMeta()) return false;
  if (!WriteFileAtomicallyQuiet(m_path, content.genome)) return false;
  const bool captionsWritten =
      content.captions.empty() || WriteFileAtomicallyQuiet(m_path + kCaptionEnding, content.captions);
  return captionsWritten && (isFirst || writeMeta());
}

void AutosaveSlot::DeleteFiles() const {
  for (const char* ending : {"", kCaptionEnding, kMetaEnding}) {
    ::unlink((m_path + ending).c_str());
    ::unlink((m_path + ending + ".tmp").c_str());  // of a program that died while it wrote
  }
}

std::string AutosaveSlot::PutAside() const {
  const std::string aside = m_path + ".unreadable";
  for (const char* ending : {kCaptionEnding, kMetaEnding, ""})
    ::rename((m_path + ending).c_str(), (aside + ending).c_str());
  return HasGenome() ? m_path : aside;
}

std::vector<RecoverableWork> FindRecoverableWork() {
  std::vector<RecoverableWork> found;
  AddWorkIn(DataDirectoryManager::GetRecoveryDir(), false, found);
  std::error_code error;
  const fs::path temporary = fs::temp_directory_path(error);
  if (!error) AddWorkIn(temporary.string(), true, found);
  std::ranges::stable_sort(found, std::greater(), &RecoverableWork::writtenAt);
  return found;
}

bool BelongsTo(const RecoverableWork& work, const GenomeSource& source) {
  if (source.IsUntitled()) return work.source.IsUntitled();
  if (work.source.IsUntitled() || !IsSamePath(work.source.path, source.path)) return false;
  return source.genomeName.empty() || work.source.genomeName.empty() ||
         work.source.genomeName == source.genomeName;
}

bool IsSamePath(const std::string& a, const std::string& b) {
  if (a.empty() || b.empty()) return false;
  std::error_code error;
  return Normalize(a) == Normalize(b) || fs::equivalent(a, b, error);
}
