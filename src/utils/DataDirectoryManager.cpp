/*
 * Decides where the program's files live and finds data files among the user's folder, the one
 * beside the executable and the shared one. Folders come from the XDG variables or their defaults
 * below the home folder. The lookups go through the places in that order, so a user's file hides a
 * shipped one. The migrations move files from older layouts without replacing what is already
 * there, and the cleanup removes user copies that the shipped files make unneeded.
 */
#include "utils/DataDirectoryManager.h"

#include <pwd.h>
#include <strings.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <utility>

#include "utils/ProductInfo.h"
#include "utils/Sha256.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kAppFolder = "orvane";

// Files of releases that kept one set for all games.
constexpr std::array<std::string_view, 7> kGameDataFiles = {
    "chemicals.txt",           "PoseName.txt",     "VariableName.txt",    "neuron_names.txt",
    "ChemicalNames.catalogue", "default_norn.gno", "default_grendel.gno",
};

// SHA-256 of data files that earlier releases shipped. When a file in data changes, its old digest belongs
// here.
constexpr std::array<std::string_view, 0> kStaleDigests = {};

// An empty HOME counts as unset; then the user database is asked. The result is empty when that
// has nothing either.
std::string HomeDir() {
  if (const char* home = std::getenv("HOME"); home && *home) return home;
  const passwd* user = getpwuid(getuid());
  return user && user->pw_dir ? user->pw_dir : "";
}

// Empty when the link can't be read. The lookups skip an empty folder.
std::string ExecutableDir() {
  std::error_code error;
  return fs::read_symlink("/proc/self/exe", error).parent_path().string();
}

// A program in /opt/x/bin gives /opt/x; anywhere else /usr/local is assumed.
std::string InstallPrefix() {
  const fs::path folder = ExecutableDir();
  return folder.filename() == "bin" ? folder.parent_path().string() : "/usr/local";
}

std::string Join(std::string_view folder, std::string_view rest) {
  return std::string(folder) + '/' + std::string(rest);
}

bool IsRegularFile(const std::string& path) {
  std::error_code error;
  return fs::is_regular_file(path, error);
}

// Every number other than 1 and 2 gets the folder of C3.
std::string GameFolder(const std::string& folder, int game) {
  return folder + "/data/" + (game == 1 ? "C1" : game == 2 ? "C2" : "C3");
}

// The file itself, or one whose name differs in letter case only; empty when there is neither.
std::string FindIgnoringCase(const std::string& folder, const std::string& name) {
  // Tried first, so the exact name wins over one that differs in case, and the folder is read only
  // when needed.
  if (std::string exact = Join(folder, name); IsRegularFile(exact)) return exact;
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    const std::string candidate = entry->path().filename().string();
    if (strcasecmp(candidate.c_str(), name.c_str()) == 0 && IsRegularFile(entry->path().string())) {
      return entry->path().string();
    }
  }
  return {};
}

bool IsHidden(const fs::path& path) {
  return path.filename().string().starts_with('.');
}

// Depth first; a folder that holds anything, hidden files too, stays. Links are not followed.
void PruneEmptyDirectories(const fs::path& folder) {
  std::error_code error;
  // Collected first, so that nothing is removed from a folder while it is being read.
  std::vector<fs::path> folders;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    std::error_code ignored;
    if (fs::is_directory(entry->symlink_status(ignored)) && !IsHidden(entry->path()))
      folders.push_back(entry->path());
  }
  // The children go first, which may leave this folder empty. rmdir refuses a folder with content,
  // so no check is needed. The folder passed in goes as well if it is empty.
  for (const fs::path& child : folders) PruneEmptyDirectories(child);
  ::rmdir(folder.c_str());
}

std::vector<fs::path> ListVisibleFiles(const fs::path& folder) {
  std::vector<fs::path> files;
  std::error_code error;
  for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
       entry.increment(error)) {
    std::error_code ignored;
    const fs::file_status status = entry->symlink_status(ignored);
    if (IsHidden(entry->path())) {
      // Keeps everything below a hidden folder out of the list, not just the folder itself.
      if (fs::is_directory(status)) entry.disable_recursion_pending();
    } else if (fs::is_regular_file(status)) {
      files.push_back(entry->path());
    }
  }
  return files;
}

// False leaves the source as it was and nothing at the target.
bool MoveEntry(const fs::path& source, const fs::path& target) {
  // The target must not exist yet: rename could replace it, and a failed copy is cleared away
  // there. Copying is for what rename can't do, such as a move to another file system.
  std::error_code error;
  fs::rename(source, target, error);
  if (!error) return true;
  fs::copy(source, target, fs::copy_options::recursive | fs::copy_options::copy_symlinks, error);
  std::error_code ignored;
  // Removes the incomplete copy after an error, else the source that is now copied.
  fs::remove_all(error ? target : source, ignored);
  return !error;
}

}  // namespace

DataDirectoryManager& DataDirectoryManager::Instance() {
  // Built at the first call, so later changes to XDG_DATA_HOME have no effect on it.
  static DataDirectoryManager instance(GetXdgAppDir("XDG_DATA_HOME", ".local/share"), ExecutableDir(),
                                       Join(InstallPrefix() + "/share", kAppFolder));
  return instance;
}

DataDirectoryManager::DataDirectoryManager(std::string dataHome, std::string executableDir,
                                           std::string sharedDataDir)
    : m_dataHome(std::move(dataHome)),
      m_executableDir(std::move(executableDir)),
      m_sharedDataDir(std::move(sharedDataDir)) {}

std::string DataDirectoryManager::GetXdgAppDir(const char* variable, std::string_view fallback) {
  const char* value = std::getenv(variable);
  // A relative value is ignored, as the XDG specification asks. Slashes at the end are dropped, so
  // "/home/u/.config/" gives "/home/u/.config/orvane".
  std::string base = value && *value == '/' ? value : Join(HomeDir(), fallback);
  while (base.ends_with('/')) base.pop_back();
  return Join(base, kAppFolder);
}

std::string DataDirectoryManager::GetConfigDir() {
  return GetXdgAppDir("XDG_CONFIG_HOME", ".config");
}
std::string DataDirectoryManager::GetPreferencesPath() {
  return GetConfigDir() + "/preferences.ini";
}
std::string DataDirectoryManager::GetCrashReportDir() {
  return GetXdgAppDir("XDG_STATE_HOME", ".local/state") + "/Crash Reports";
}
std::string DataDirectoryManager::GetRecoveryDir() {
  return GetXdgAppDir("XDG_STATE_HOME", ".local/state") + "/Recovery";
}
std::string DataDirectoryManager::GetLegacyDir() {
  return HomeDir() + "/." + kProductName;
}

// The folder beside the executable comes before the shared one. Empty when neither has the file.
std::string DataDirectoryManager::FindShippedDataFile(std::string_view relativePath) const {
  for (const std::string& folder : {m_executableDir, m_sharedDataDir}) {
    if (folder.empty()) continue;
    if (std::string path = Join(folder + "/data", relativePath); IsRegularFile(path)) return path;
  }
  return {};
}

std::string DataDirectoryManager::FindDataFile(std::string_view relativePath) const {
  const std::string own = Join(GetUserDataFileDir(), relativePath);
  if (IsRegularFile(own)) return own;
  const std::string shipped = FindShippedDataFile(relativePath);
  // Without any such file the caller still gets the path in the user's folder, not an empty one.
  return shipped.empty() ? own : shipped;
}

std::string DataDirectoryManager::FindGameDataFile(int game, std::string_view fileName) const {
  // All spellings in one folder are tried before the next folder, so a user's file with other
  // letter case still wins over a shipped one.
  for (const std::string& folder : {m_dataHome, m_executableDir, m_sharedDataDir}) {
    if (folder.empty()) continue;
    const std::string path = FindIgnoringCase(GameFolder(folder, game), std::string(fileName));
    if (!path.empty()) return path;
  }
  return Join(GameFolder(m_dataHome, game), fileName);
}

std::string DataDirectoryManager::FindUserGameDataFile(int game, std::string_view fileName) const {
  const std::string folder = GameFolder(m_dataHome, game);
  // Looks in the user's folder only. An existing spelling is returned as it is, so writing there
  // doesn't create a second file that differs only in case.
  const std::string path = FindIgnoringCase(folder, std::string(fileName));
  return path.empty() ? Join(folder, fileName) : path;
}

void DataDirectoryManager::MigrateLegacyDirectory() {
  const fs::path legacy = GetLegacyDir();
  std::error_code error;
  if (!fs::is_directory(legacy, error)) return;
  // Listed before the first move, since moving entries changes the folder being read.
  std::vector<fs::path> entries;
  for (fs::directory_iterator entry(legacy, error), end; !error && entry != end; entry.increment(error)) {
    entries.push_back(entry->path());
  }
  for (const fs::path& entry : entries) {
    const std::string name = entry.filename().string();
    // Settings go to the config folder, recovery files and crash reports to the state folder, all
    // else to the data folder.
    const std::string folder = name == "preferences.ini" ? GetConfigDir()
                               : name == "Recovery" || name == "Crash Reports"
                                   ? GetXdgAppDir("XDG_STATE_HOME", ".local/state")
                                   : GetXdgAppDir("XDG_DATA_HOME", ".local/share");
    const fs::path target = fs::path(folder) / name;
    std::error_code status;
    // An entry whose target is taken, even by a dangling link, stays in the old folder. That
    // folder is then not empty and survives the rmdir below.
    if (fs::exists(fs::symlink_status(target, status)) || !CreatePrivateFolder(folder)) continue;
    MoveEntry(entry, target);
  }
  ::rmdir(legacy.c_str());
}

void DataDirectoryManager::MigrateLegacyDataFiles() const {
  const std::string folder = GetUserDataFileDir();
  for (const std::string_view name : kGameDataFiles) {
    const std::string source = Join(folder, name);
    // data/PoseName.txt becomes data/C3/PoseName.txt, for instance. A file already there is kept,
    // and the old one stays where it was.
    const std::string target = Join(folder + "/C3", name);
    std::error_code error;
    if (!IsRegularFile(source) || fs::exists(fs::symlink_status(target, error))) continue;
    if (CreatePrivateFolder(folder + "/C3")) MoveEntry(source, target);
  }
}

std::vector<std::string> DataDirectoryManager::CleanupShippedFiles() {
  std::vector<std::string> failed;
  const std::string folder = GetUserDataFileDir();
  std::error_code error;
  // Does its work once per object; later calls return an empty list. The flag is set even when
  // there is no folder yet.
  if (std::exchange(m_cleanupDone, true) || !fs::is_directory(folder, error)) return failed;
  // Installed below ~/.local, the program has one folder for both.
  for (const std::string& shipped : {m_executableDir, m_sharedDataDir})
    if (fs::equivalent(folder, shipped + "/data", error)) return failed;
  for (const fs::path& file : ListVisibleFiles(folder)) {
    const std::string digest = ComputeFileSha256Hex(file.string());
    // A file without a digest can't be compared, so it stays.
    if (digest.empty()) continue;
    bool unneeded = std::ranges::find(kStaleDigests, digest) != kStaleDigests.end();
    if (!unneeded) {
      // Cuts the folder and its slash off, leaving a path such as "C3/PoseName.txt" to look up
      // among the shipped files.
      const std::string shipped = FindShippedDataFile(file.string().substr(folder.size() + 1));
      // Only a copy with the same content goes; a file the user has changed has another digest and
      // stays.
      unneeded = !shipped.empty() && ComputeFileSha256Hex(shipped) == digest;
    }
    if (unneeded && !fs::remove(file, error)) failed.push_back(file.string());
  }
  PruneEmptyDirectories(folder);
  return failed;
}

// Creates missing parents first, from the top down. Folders that exist keep their permissions, new
// ones are open to the user alone.
bool CreatePrivateFolder(const std::string& path) {
  std::error_code error;
  if (fs::is_directory(path, error)) return true;
  const fs::path parent = fs::path(path).parent_path();
  // Ends the recursion at the root, which is its own parent, and at a relative path with no parent
  // left.
  if (parent.empty() || parent == path || !CreatePrivateFolder(parent.string())) return false;
  // mkdir also fails when another process has just made the folder, which is as good.
  return ::mkdir(path.c_str(), 0700) == 0 || fs::is_directory(path, error);
}
