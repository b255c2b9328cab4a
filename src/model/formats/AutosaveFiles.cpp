/*
 * Keeps copies of unsaved genomes in a recovery folder and finds them again after a crash. A
 * source or window number is turned into a file name, and an AutosaveSlot holds a lock on that
 * name for as long as it lives. Write replaces the copy in an order that leaves genome, captions
 * and meta text matching if the program dies in between. FindRecoverableWork later scans the
 * folders and rebuilds each copy's description from its meta text, and BelongsTo picks those of
 * one source.
 */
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
#include "utils/Sha256.h"
#include "utils/TextEncoding.h"

namespace {

namespace fs = std::filesystem;

constexpr std::string_view kPrefix = "Pallastro_";
constexpr std::string_view kEnding = ".gen.autosave";
// Prefix, 150 bytes, "_", 16 digits and ending make 190. A caption ending adds 30, a number such
// as "_1000" 5 and ".unreadable" 11, which gives 236 and stays below the limit.
constexpr std::size_t kMaximumNameLength = 150;  // a file's name may have 255 bytes
constexpr const char* kMetaEnding = ".meta";
constexpr std::string_view kCaptionStart = ".captions.";
constexpr const char* kOldCaptionEnding = ".captions.gno";  // of earlier releases
constexpr const char* kAsideEnding = ".unreadable";
constexpr const char* kUntitled = "untitled.gen";

// Works on the text alone, so the file need not exist: "/a/b/../c.gen" becomes "/a/c.gen". If no
// absolute path can be had, the given one is tidied as it is.
std::string Normalize(const std::string& path) {
  std::error_code error;
  const fs::path absolute = fs::absolute(path, error);
  return (error ? fs::path(path) : absolute).lexically_normal().string();
}

// The result becomes part of file names, so another calculation would give the same source another
// autosave. The cast keeps bytes above 127 from being sign-extended, and the product wraps at 64
// bits.
std::string HashText(std::string_view text) {
  std::uint64_t hash = 0xcbf29ce484222325;
  for (const char c : text) hash = (hash ^ static_cast<std::uint8_t>(c)) * 0x100000001b3;
  // 16 digits and the closing zero.
  char digits[17];
  std::snprintf(digits, sizeof digits, "%016llx", static_cast<unsigned long long>(hash));
  return digits;
}

std::string InRecoveryFolder(const std::string& name) {
  return DataDirectoryManager::GetRecoveryDir() + "/" + name;
}

// The name carries the first 16 digits of the genome's digest. Captions thus count for exactly the
// genome they were written with, and new ones can lie beside the old ones until the genome is
// replaced.
std::string CaptionPathFor(const std::string& autosavePath, const Bytes& genome) {
  return autosavePath + std::string(kCaptionStart) +
         ComputeSha256Hex(genome.data(), genome.size()).substr(0, 16) + ".gno";
}

// The files of a copy, without the lock and without copies that were put aside.
std::vector<std::string> ListFilesOf(const std::string& autosavePath) {
  const fs::path path(autosavePath);
  const std::string start = path.filename().string();
  std::vector<std::string> files;
  std::error_code error;
  // A folder that can't be opened sets the error and gives an empty list.
  for (fs::directory_iterator entry(path.parent_path(), error), end; !error && entry != end;
       entry.increment(error)) {
    const std::string name = entry->path().filename().string();
    if (!name.starts_with(start)) continue;
    const std::string_view rest = std::string_view(name).substr(start.size());
    const bool isPart = rest.empty() || rest == kMetaEnding || rest.starts_with(kCaptionStart);
    // Remains of interrupted writes count as well, so that DeleteFiles clears them away.
    const bool isTemporary = rest.ends_with(".tmp") && !rest.starts_with(kAsideEnding);
    if (isPart || isTemporary) files.push_back(entry->path().string());
  }
  return files;
}

// Line breaks in the names of files would make lines of their own.
std::string EscapeLine(std::string_view text) {
  std::string line;
  for (const char c : text)
    line += c == '\\' ? "\\\\" : c == '\n' ? "\\n" : c == '\r' ? "\\r" : std::string(1, c);
  return line;
}

std::string UnescapeLine(std::string_view line) {
  std::string text;
  for (std::size_t i = 0; i < line.size(); ++i) {
    // A lone backslash at the end of the line has nothing to escape and stays.
    if (line[i] != '\\' || i + 1 == line.size()) {
      text += line[i];
      continue;
    }
    const char c = line[++i];
    text += c == 'n' ? '\n' : c == 'r' ? '\r' : c;
  }
  return text;
}

// Earlier releases wrote only the first three lines, as they were.
constexpr std::size_t kMetaLines = 7;

// The order of the lines is the format: ReadMeta picks them by index, and their count tells it
// whether they are escaped.
Bytes MakeMeta(const AutosaveContent& content) {
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  char time[100] = "";
  // If the local time can't be had, the line stays empty but is still written, so the count holds.
  if (::localtime_r(&now, &local)) std::strftime(time, sizeof time, "%c", &local);
  const std::string lines[kMetaLines] = {content.source.IsUntitled() ? kUntitled : content.source.path,
                                         time,
                                         content.source.genomeName,
                                         content.base.genomeDigest,
                                         content.base.captionPath,
                                         content.base.captionDigest,
                                         std::to_string(static_cast<int>(content.targetGame))};
  std::string text;
  for (const std::string& line : lines) text += EscapeLine(line) + "\n";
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
  // Every line is written with a break after it, which leaves one empty entry at the end. Seven
  // written lines must count as seven.
  if (lines.back().empty()) lines.pop_back();
  // Shorter files from earlier releases hold raw text, where a backslash is just a backslash. The
  // resize after this fills their missing lines with empty ones.
  if (lines.size() == kMetaLines) std::ranges::transform(lines, lines.begin(), UnescapeLine);
  lines.resize(kMetaLines);
  work.autosavePath = autosavePath;
  work.source = {lines[0] == kUntitled ? "" : lines[0], lines[2]};
  work.time = lines[1];
  work.base = {lines[3], lines[4], lines[5]};
  // Any other text, also the empty line of an older file, leaves the default game in place.
  if (lines[6] == "1" || lines[6] == "2") work.targetGame = static_cast<TargetGame>(lines[6][0] - '0');
  return true;
}

// Whether a file in a folder that everybody may write to is this user's own.
bool IsOwnFile(const std::string& path) {
  // lstat looks at the link itself, so a symbolic link fails the test for a regular file.
  struct stat status {};
  return ::lstat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode) && status.st_uid == ::geteuid() &&
         (status.st_mode & (S_IWGRP | S_IWOTH)) == 0;
}

void AddWorkIn(const std::string& folder, bool shared, std::vector<RecoverableWork>& found) {
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    const std::string name = entry->path().filename().string();
    // Locks, meta texts, captions and copies put aside have something after this ending, so the
    // genome files alone pass.
    if (!name.starts_with(kPrefix) || !name.ends_with(kEnding)) continue;
    const std::string path = entry->path().string();
    RecoverableWork work;
    if (shared && (!IsOwnFile(path) || !IsOwnFile(path + kMetaEnding))) continue;
    if (!ReadMeta(path, work)) continue;
    Bytes genome;
    ReadWholeFileBytes(path, genome);
    std::error_code ignored;
    // The name with the digest is tried first and the older one second; the first that exists is
    // kept.
    for (const std::string& captions : {CaptionPathFor(path, genome), path + kOldCaptionEnding})
      if (work.captionPath.empty() && (shared ? IsOwnFile(captions) : fs::exists(captions, ignored)))
        work.captionPath = captions;
    // On failure this gives the earliest possible time, which sorts the copy to the end.
    work.writtenAt = fs::last_write_time(path, ignored);
    found.push_back(std::move(work));
  }
}

}  // namespace

std::string AutosavePathForFile(const GenomeSource& source) {
  std::string key = Normalize(source.path);
  // Genomes of one archive share a path, so the name joins the key and each gets an autosave of
  // its own. The readable stem in the file name need not be unique, since the hash tells equal
  // stems apart.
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
    // O_NOFOLLOW refuses a symbolic link at this name. O_CLOEXEC keeps started programs from
    // inheriting the descriptor, which would hold the lock beyond our own end.
    const int file = ::open(lockPath.c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600);
    if (file < 0) return nullptr;
    // Asks without waiting. The lock belongs to this one opening of the file, so a second slot in
    // the same process is turned away too.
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
  // The path must end in kEnding, as the two functions above make it. The second try for
  // "Pallastro_untitled_1.gen.autosave" is "Pallastro_untitled_1_2.gen.autosave".
  const std::string start = autosavePath.substr(0, autosavePath.size() - kEnding.size());
  for (int number = 1; number <= kAttempts; ++number) {
    const std::string path =
        number == 1 ? autosavePath : start + "_" + std::to_string(number) + std::string(kEnding);
    auto slot = TryTake(path);
    // A slot passed over here is destroyed at once, which gives its lock back.
    if (!slot || slot->HasGenome()) continue;
    slot->DeleteFiles();  // what a program left that died before or after its genome was there
    return slot;
  }
  return nullptr;
}

AutosaveSlot::~AutosaveSlot() {
  // The lock file is deleted while the lock is still held. Whoever opened it before that gets the
  // lock on a deleted file, notices the different inode in TryTake and tries again.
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
  const auto write = [](const std::string& path, const Bytes& bytes) {
    return static_cast<bool>(WriteFileSafely(path, bytes, FileAccess::OwnerOnly));
  };
  // A genome is never there without the text that tells whose it is. Later that text follows it, because it
  // must not call older work newer than it is.
  const bool isFirst = !HasGenome();
  if (isFirst && !write(m_path + kMetaEnding, MakeMeta(content))) return false;

  const std::string captionPath = CaptionPathFor(m_path, content.genome);
  std::optional<Bytes> captions = content.captions;
  // Empty captions mean that the older ones stay. They are stored under the old genome's digest,
  // so they are read from there and written again under the new one. If that fails, the copy goes
  // on without captions.
  if (captions && captions->empty()) {
    Bytes oldGenome;
    ReadWholeFileBytes(m_path, oldGenome);
    if (!ReadWholeFileBytes(CaptionPathFor(m_path, oldGenome), *captions)) captions.reset();
  }
  // Captions come before the genome, because replacing the genome is what makes them count.
  // Without captions, a file left under this digest must go, or it would be taken for this
  // genome's; that there is none is no failure.
  if (captions ? !write(captionPath, *captions) : ::unlink(captionPath.c_str()) != 0 && errno != ENOENT)
    return false;
  if (!write(m_path, content.genome)) return false;
  // Captions of the replaced genome may go now that the new one is in place.
  for (const std::string& file : ListFilesOf(m_path))
    if (file != captionPath && file.starts_with(m_path + std::string(kCaptionStart))) ::unlink(file.c_str());
  return isFirst || write(m_path + kMetaEnding, MakeMeta(content));
}

void AutosaveSlot::DeleteFiles() const {
  ::unlink(m_path.c_str());  // first: without it the others mean nothing
  for (const std::string& file : ListFilesOf(m_path)) ::unlink(file.c_str());
}

std::string AutosaveSlot::PutAside() const {
  std::string aside = m_path + kAsideEnding;
  std::error_code error;
  // Tries ".unreadable", then ".unreadable2" and so on until a name is free.
  for (int number = 2; fs::exists(aside, error); ++number)
    aside = m_path + kAsideEnding + std::to_string(number);
  for (const std::string& file : ListFilesOf(m_path))
    ::rename(file.c_str(), (aside + file.substr(m_path.size())).c_str());
  // A genome still at the old path could not be renamed, so that path remains the right answer.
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
  // A missing genome name on either side matches any name; two given names must be equal.
  return source.genomeName.empty() || work.source.genomeName.empty() ||
         work.source.genomeName == source.genomeName;
}

bool IsSamePath(const std::string& a, const std::string& b) {
  if (a.empty() || b.empty()) return false;
  std::error_code error;
  // Compared as text first, which also works for files that don't exist. fs::equivalent then finds
  // links to the same file, and gives false on an error.
  return Normalize(a) == Normalize(b) || fs::equivalent(a, b, error);
}
