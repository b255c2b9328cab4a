#include "library/SnippetLibrary.h"

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <utility>

#include "library/SnippetSearch.h"
#include "utils/DataDirectoryManager.h"
#include "utils/FolderLock.h"
#include "utils/LetterCase.h"
#include "utils/TextEncoding.h"

namespace {

constexpr std::string_view kExtension = ".snippet";

class OpenFile {
 public:
  explicit OpenFile(int number) : m_number(number) {}
  ~OpenFile() {
    if (m_number >= 0) ::close(m_number);
  }
  OpenFile(const OpenFile&) = delete;
  OpenFile& operator=(const OpenFile&) = delete;
  int Get() const { return m_number; }

 private:
  int m_number;
};

// Reads the start of files, always into the same memory.
class HeadReader {
 public:
  // The metadata of a snippet; nothing for any other file.
  std::optional<std::string_view> Read(int folder, const char* name) {
    // Without O_NONBLOCK, opening a pipe that nobody writes to would wait for ever.
    const OpenFile file(::openat(folder, name, O_RDONLY | O_CLOEXEC | O_NONBLOCK | O_NOCTTY));
    struct stat status {};
    if (file.Get() < 0 || ::fstat(file.Get(), &status) != 0 || !S_ISREG(status.st_mode)) return std::nullopt;
    m_size = 0;
    if (!ReadUpTo(file.Get(), kUsualSize)) return std::nullopt;
    std::string error;
    const auto length = ReadSnippetHead({m_bytes.data(), m_size}, error);
    if (!length) return std::nullopt;
    const std::uint64_t end = GeneSnippet::kHeadSize + std::uint64_t{*length};
    if (end > static_cast<std::uint64_t>(status.st_size) || end > GeneSnippet::kLargestFile)
      return std::nullopt;
    if (end > m_size && !ReadUpTo(file.Get(), end)) return std::nullopt;
    if (end > m_size) return std::nullopt;
    return std::string_view(m_bytes).substr(GeneSnippet::kHeadSize, *length);
  }

 private:
  static constexpr std::size_t kUsualSize = 4096;

  // Until so many bytes are there, or the file ends.
  bool ReadUpTo(int file, std::size_t size) {
    if (m_bytes.size() < size) m_bytes.resize(size);
    while (m_size < size) {
      const ssize_t count = ::read(file, m_bytes.data() + m_size, size - m_size);
      if (count < 0 && errno == EINTR) continue;
      if (count < 0) return false;
      if (count == 0) return true;
      m_size += static_cast<std::size_t>(count);
    }
    return true;
  }

  std::string m_bytes;
  std::size_t m_size = 0;  // of what was read
};

bool IsListed(std::string_view name) {
  return !name.starts_with('.') && name.ends_with(kExtension);
}

bool ComesBefore(const SnippetEntryPtr& a, const SnippetEntryPtr& b) {
  const auto toKey = [](char c) { return static_cast<unsigned char>(ToLowerAscii(c)); };
  return std::ranges::lexicographical_compare(a->metadata.name, b->metadata.name, {}, toKey, toKey);
}

// "My_genes" for " My genes. ".
std::string MakeBaseName(std::string_view name) {
  constexpr std::size_t kLongest = 64;
  constexpr std::string_view kForbidden = "<>:\"/\\|?*";
  std::string base;
  for (const char c : name)
    if (static_cast<unsigned char>(c) >= 0x20 && kForbidden.find(c) == kForbidden.npos) base += c;
  base.erase(0, base.find_first_not_of(" ."));
  base.erase(base.find_last_not_of(" .") + 1);
  std::ranges::replace(base, ' ', '_');
  std::size_t length = std::min(base.size(), kLongest);
  while (length > 0 && length < base.size() && (base[length] & 0xC0) == 0x80) --length;
  base.resize(length);
  return base.empty() ? "snippet" : base;
}

// Takes a name that no file in the folder has by making an empty one, so that nobody else takes it. False
// when that isn't possible.
bool ReserveFile(const std::string& folder, std::string_view snippetName, std::string& path) {
  const std::string start = folder + "/" + MakeBaseName(snippetName);
  for (int number = 0;; ++number) {
    path = start;
    if (number > 0) path += "_" + std::to_string(number);
    path += kExtension;
    const OpenFile file(::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666));
    if (file.Get() >= 0) return true;
    if (errno != EEXIST) return false;
  }
}

}  // namespace

SnippetLibrary& SnippetLibrary::Instance() {
  static SnippetLibrary library(DataDirectoryManager::Instance().GetDataHome() + "/Library");
  return library;
}

bool SnippetLibrary::Fail(std::string message) {
  m_lastError = std::move(message);
  return false;
}

bool SnippetLibrary::EnsureLibraryDirectory() {
  return CreatePrivateFolder(m_folder) ||
         Fail("Failed to create Library directory: " + ToReadableText(m_folder));
}

void SnippetLibrary::Refresh() {
  m_entries.clear();
  m_lastError.clear();
  const std::unique_ptr<DIR, int (*)(DIR*)> folder(::opendir(m_folder.c_str()), ::closedir);
  if (!folder) {
    if (errno != ENOENT) Fail("Failed to open Library directory: " + ToReadableText(m_folder));
    return;
  }
  HeadReader reader;
  const std::string now = CurrentUtcTimestamp();
  while (const dirent* file = ::readdir(folder.get())) {
    if (!IsListed(file->d_name)) continue;
    const auto json = reader.Read(::dirfd(folder.get()), file->d_name);
    if (!json) continue;
    auto entry = std::make_shared<SnippetEntry>();
    entry->metadata.created = now;
    if (!entry->metadata.Parse(*json, SnippetMetadata::Parts::WithoutGeneTexts).empty()) continue;
    entry->path = m_folder + "/" + file->d_name;
    m_entries.push_back(std::move(entry));
  }
  std::ranges::sort(m_entries, ComesBefore);
}

std::unique_ptr<GeneSnippet> SnippetLibrary::LoadSnippet(const SnippetEntry& entry) {
  m_lastError.clear();
  auto snippet = std::make_unique<GeneSnippet>();
  if (snippet->LoadFromFile(entry.path)) return snippet;
  Fail(snippet->lastError);
  return nullptr;
}

bool SnippetLibrary::SaveSnippet(GeneSnippet& snippet) {
  m_lastError.clear();
  if (!EnsureLibraryDirectory()) return false;
  std::string path;
  if (!ReserveFile(m_folder, snippet.name, path))
    return Fail("Failed to open file for writing: " + ToReadableText(path));
  if (!snippet.SaveToFile(path)) {
    ::unlink(path.c_str());
    return Fail(snippet.lastError);
  }
  return true;
}

bool SnippetLibrary::ChangeSnippet(const SnippetEntry& entry, const SnippetMetadata& edited) {
  const FolderLock lock(entry.path);
  const std::unique_ptr<GeneSnippet> snippet = LoadSnippet(entry);
  if (!snippet) return Fail("Failed to load snippet:\n" + m_lastError);
  const auto change = [&](auto field) {
    if (edited.*field != entry.metadata.*field) *snippet.*field = edited.*field;
  };
  change(&SnippetMetadata::name);
  change(&SnippetMetadata::description);
  change(&SnippetMetadata::tags);
  return snippet->SaveToFile(entry.path) || Fail("Failed to save snippet:\n" + snippet->lastError);
}

bool SnippetLibrary::CheckSource(const SnippetEntry& entry) {
  m_lastError.clear();
  std::error_code error;
  return std::filesystem::exists(entry.path, error) ||
         Fail("Source snippet does not exist: " + ToReadableText(entry.path));
}

bool SnippetLibrary::DeleteSnippet(const SnippetEntry& entry) {
  m_lastError.clear();
  const FolderLock lock(entry.path);
  if (::unlink(entry.path.c_str()) == 0) return true;
  return Fail((errno == ENOENT ? "Snippet file does not exist: " : "Failed to delete snippet file: ") +
              ToReadableText(entry.path));
}

bool SnippetLibrary::ExportSnippet(const SnippetEntry& entry, const std::string& path) {
  if (!CheckSource(entry)) return false;
  Bytes bytes;
  return (ReadWholeFileBytes(entry.path, bytes, GeneSnippet::kLargestFile) &&
          WriteFileAtomicallyQuiet(path, bytes)) ||
         Fail("Failed to export snippet to: " + ToReadableText(path));
}

bool SnippetLibrary::ExportSnippetInto(const SnippetEntry& entry, const std::string& folder) {
  if (!CheckSource(entry)) return false;
  std::string path;
  if (!ReserveFile(folder, entry.metadata.name, path))
    return Fail("Failed to export snippet to: " + ToReadableText(path));
  if (ExportSnippet(entry, path)) return true;
  ::unlink(path.c_str());
  return false;
}

std::vector<SnippetEntryPtr> SnippetLibrary::Search(std::string_view query, std::string_view game) const {
  const SnippetSearch search(query);
  std::vector<SnippetEntryPtr> found;
  std::ranges::copy_if(m_entries, std::back_inserter(found), [&](const SnippetEntryPtr& entry) {
    return MatchesGame(entry->metadata, game) && search.Matches(entry->metadata);
  });
  return found;
}

bool SnippetLibrary::MatchesGame(const SnippetMetadata& snippet, std::string_view game) {
  const std::string_view own = snippet.game_version.empty() ? "c3" : std::string_view(snippet.game_version);
  return game.empty() || ToLowerAscii(own) == ToLowerAscii(game);
}

std::map<std::string, std::size_t> SnippetLibrary::GetTagCounts(std::string_view game) const {
  std::map<std::string, std::size_t> counts;
  for (const SnippetEntryPtr& entry : m_entries)
    if (MatchesGame(entry->metadata, game))
      for (const std::string& tag : entry->metadata.tags)
        if (!tag.empty()) ++counts[ToLowerAscii(tag)];
  return counts;
}
