/*
 * Works out the folders of a game from its machine.cfg. The public functions load a
 * DirectoryEnvironment, and BuildDirectoryList turns one key into three parallel lists, in which
 * index 0 is the game itself and index n the game installed as "Auxiliary n". "Main Auxiliary"
 * gives the index to use when the key names none. World folders are put together from two such
 * lists, and GetCandidateDirectories merges all of these into one order of search.
 */
#include "game/install/GameFolders.h"

#include <algorithm>
#include <charconv>
#include <filesystem>

#include "game/install/GameFiles.h"

namespace {

constexpr std::string_view kMainDirectory = "Main Directory";

bool IsSeparator(char c) {
  return c == '/' || c == '\\';
}

// An empty path stays empty, as it means unknown; a separator would turn it into the root folder.
std::string EndWithSeparator(std::string path) {
  if (!path.empty() && !IsSeparator(path.back())) path += '/';
  return path;
}

bool Exists(const std::string& path) {
  std::error_code error;
  return std::filesystem::exists(path, error);
}

// "Genetics" of "/a/Genetics/". Nothing for a path with fewer than two separators.
std::optional<std::string> LastDirectoryName(const std::string& path) {
  // The path must end with a separator: "/a/Genetics" would give "a". For "/a/Genetics/" the
  // separators found are at 11 and 2, which leaves the 8 characters between them.
  const std::size_t end = path.rfind('/');
  if (end == std::string::npos || end == 0) return std::nullopt;
  const std::size_t start = path.rfind('/', end - 1);
  if (start == std::string::npos) return std::nullopt;
  return path.substr(start + 1, end - start - 1);
}

struct AuxiliaryKey {
  int number = 0;  // 0 is the game itself
  std::string_view key;
};

// "Auxiliary 1 Genetics Directory" gives 1 and "Genetics Directory". Without a positive number and
// a space after it, the whole text counts as a key of the game itself. The returned key is a view
// into the argument, which must outlive it.
AuxiliaryKey ParseAuxiliaryKey(std::string_view key) {
  constexpr std::string_view kPrefix = "Auxiliary ";
  if (!key.starts_with(kPrefix)) return {0, key};
  const std::string_view rest = key.substr(kPrefix.size());
  int number = 0;
  const auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
  const auto length = static_cast<std::size_t>(end - rest.data());
  if (error != std::errc() || number <= 0 || length >= rest.size() || rest[length] != ' ') return {0, key};
  return {number, rest.substr(length + 1)};
}

int GetMainAuxiliary(const DirectoryEnvironment& environment) {
  return GetConfigNumber(environment.machineConfig, "Main Auxiliary");
}

// Empty past the end.
std::string GetEntry(const std::vector<std::string>& paths, int index) {
  return index >= 0 && static_cast<std::size_t>(index) < paths.size() ? paths[static_cast<std::size_t>(index)]
                                                                      : std::string();
}

// The folder of a key in the game itself (0) or in one installed into it.
std::string GetConfiguredPath(const DirectoryEnvironment& environment, const DirectoryKey& row, int number) {
  // An installed game has no default folders: a missing entry gives an empty path, which ends the
  // list in BuildDirectoryList.
  if (number > 0)
    return GetConfigValue(environment.machineConfig,
                          "Auxiliary " + std::to_string(number) + ' ' + std::string(row.key));
  if (std::string path = GetConfigValue(environment.machineConfig, row.key); !path.empty()) return path;
  if (row.defaultSubfolder.empty()) return {};
  return EndWithSeparator(GetConfigValue(environment.machineConfig, kMainDirectory)) +
         std::string(row.defaultSubfolder);
}

// With worlds in "/g/My Worlds/" and the key's folder "/g/Genetics/", the world "W" gives "/g/My
// Worlds/W/Genetics/". The last part is the configured folder's own name, so a renamed folder is
// followed into the world.
std::string GetWorldDirectory(const DirectoryEnvironment& environment, std::string_view key,
                              std::string_view worldName) {
  // Keeps a name such as ".." from leading out of the worlds folder, and turns away an empty one.
  if (!IsPlainFileName(worldName)) return {};
  const auto folders = BuildDirectoryList(environment, key);
  const auto worlds = BuildDirectoryList(environment, "Worlds Directory");
  if (!folders || !worlds) return {};
  const int game = GetMainAuxiliary(environment);
  const std::string world = GetEntry(worlds->configuredPaths, game);
  const auto name = LastDirectoryName(GetEntry(folders->configuredPaths, game));
  if (world.empty() || !name) return {};
  return ResolveGamePath(environment, world + std::string(worldName) + '/' + *name + '/');
}

// The member pointer chooses which of the parallel lists is read. A number in the key goes before
// "Main Auxiliary".
std::string GetDirectory(std::string_view key, const std::string& machineConfigPath,
                         std::vector<std::string> DirectoryList::*paths) {
  DirectoryEnvironment environment;
  if (!BuildDirectoryEnvironment(machineConfigPath, environment)) return {};
  const AuxiliaryKey parts = ParseAuxiliaryKey(key);
  const auto list = BuildDirectoryList(environment, parts.key);
  if (!list) return {};
  return GetEntry((*list).*paths, parts.number > 0 ? parts.number : GetMainAuxiliary(environment));
}

}  // namespace

bool BuildDirectoryEnvironment(const std::string& machineConfigPath, DirectoryEnvironment& environment) {
  if (!LoadConfigFile(environment.machineConfig, machineConfigPath)) return false;
  const std::size_t end = machineConfigPath.rfind('/');
  // For "/machine.cfg" this is empty, and the '/' added in ResolveGamePath makes it the root
  // again.
  environment.configDirectory = end == std::string::npos ? "." : machineConfigPath.substr(0, end);
  return true;
}

std::string ResolveGamePath(const DirectoryEnvironment& environment, std::string_view path) {
  if (path.empty()) return {};
  // A drive letter as in "C:" also counts as absolute, so such a path isn't put behind the folder
  // of machine.cfg.
  const bool isAbsolute = IsSeparator(path.front()) || (path.size() > 1 && path[1] == ':');
  const std::string whole =
      isAbsolute ? std::string(path) : environment.configDirectory + '/' + std::string(path);
  // Works on the text alone and keeps a final separator: "../x/" beside "/g/machine.cfg" becomes
  // "/x/".
  return std::filesystem::path(whole).lexically_normal().string();
}

PlayerDataDecision DecidePlayerDataLocation(const DirectoryEnvironment&) {
  return {false, "only the Windows engine keeps player data in Documents"};
}

std::optional<DirectoryList> BuildDirectoryList(const DirectoryEnvironment& environment,
                                                std::string_view key) {
  const DirectoryKey* row = FindDirectoryKey(key);
  if (!row || GetConfigValue(environment.machineConfig, kMainDirectory).empty()) return std::nullopt;
  // Outside Docking Station, also when the name is missing, the main folder stands in for the
  // users' folder. The row's key then differs from the one asked for, which limits the list to one
  // entry.
  if (key == "Users Directory" && GetConfigValue(environment.machineConfig, "Game Name") != "Docking Station")
    row = FindDirectoryKey(kMainDirectory);
  const bool hasOneEntry = row->key != key;

  DirectoryList list;
  // Stops at the first gap: if "Auxiliary 1" is missing or its folder doesn't exist, "Auxiliary 2"
  // isn't looked at. The game's own folder is listed even if it doesn't exist. The lists grow
  // together, so an index means the same game in each.
  for (int number = 0; number == 0 || !hasOneEntry; ++number) {
    std::string folder = EndWithSeparator(GetConfiguredPath(environment, *row, number));
    const std::string installed = ResolveGamePath(environment, folder);
    if (installed.empty() || (number > 0 && !Exists(installed))) break;
    // LastDirectoryName needs two separators, so "Genetics/" becomes "./Genetics/"; otherwise
    // GetWorldDirectory would find no name in it.
    if (row->key != kMainDirectory && !LastDirectoryName(folder)) folder.insert(0, "./");
    list.effectivePaths.push_back(ResolveGamePath(environment, folder));
    list.installPaths.push_back(installed);
    list.configuredPaths.push_back(std::move(folder));
  }
  return list;
}

std::string GetInstallDirectory(std::string_view key, const std::string& machineConfigPath) {
  // Keys outside the table, such as "Game Directory", skip the lists: their value is taken as it
  // stands and resolved, without a default.
  if (FindDirectoryKey(ParseAuxiliaryKey(key).key))
    return GetDirectory(key, machineConfigPath, &DirectoryList::installPaths);
  DirectoryEnvironment environment;
  if (!BuildDirectoryEnvironment(machineConfigPath, environment)) return {};
  return ResolveGamePath(environment, GetConfigValue(environment.machineConfig, key));
}

std::string GetEffectiveDirectory(std::string_view key, const std::string& machineConfigPath) {
  return GetDirectory(key, machineConfigPath, &DirectoryList::effectivePaths);
}

std::string GetWorldDirectory(std::string_view key, std::string_view worldName,
                              const std::string& machineConfigPath) {
  DirectoryEnvironment environment;
  if (!BuildDirectoryEnvironment(machineConfigPath, environment)) return {};
  return GetWorldDirectory(environment, key, worldName);
}

std::vector<std::string> GetCandidateDirectories(std::string_view key, std::string_view worldName,
                                                 const std::string& machineConfigPath) {
  DirectoryEnvironment environment;
  if (!BuildDirectoryEnvironment(machineConfigPath, environment)) return {};
  const auto list = BuildDirectoryList(environment, key);
  const int game = GetMainAuxiliary(environment);
  if (!list || GetEntry(list->effectivePaths, game).empty()) return {};

  std::vector<std::string> folders;
  // Drops empty paths and repeated ones, so an unusable world name costs just its own entry, and
  // the first place of a folder counts.
  const auto add = [&](const std::string& folder) {
    if (!folder.empty() && std::ranges::find(folders, folder) == folders.end()) folders.push_back(folder);
  };
  add(GetEntry(list->effectivePaths, game));
  add(GetWorldDirectory(environment, key, worldName));
  add(GetEntry(list->installPaths, game));
  for (const std::string& folder : list->installPaths) add(folder);
  return folders;
}
