/*
 * Finds the folders in which the games keep genomes, and looks for genome files in them. For
 * Creatures 1 and 2 the folders come from remembered bridge values, for the other games from the
 * machine.cfg of the running engine. The search for a default folder goes on to the Steam
 * libraries, which are gathered from fixed places below HOME and from the library lists found
 * there. A folder that the user chose comes before this search. An empty string stands for "not
 * known" throughout, so it passes through the lookups without an error.
 */
#include "game/install/InstalledGames.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "game/engine/BridgeProtocol.h"
#include "game/install/GameFiles.h"
#include "game/install/GameFolders.h"
#include "game/install/RunningEngines.h"
#include "utils/TextEncoding.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kGenetics = "Genetics Directory";

// Appended to HOME as they stand, hence the leading slash. The order counts: libraries found
// through an earlier root are searched first.
constexpr const char* kSteamRoots[] = {
    "/.steam/steam",
    "/.local/share/Steam",
    "/.var/app/com.valvesoftware.Steam/.local/share/Steam",
    "/snap/steam/common/.local/share/Steam",
    "/snap/steam/common/.local/share/steam",
};

std::string GetHome() {
  // getenv returns null when HOME is not set, and a std::string must not be made from null.
  const char* home = std::getenv("HOME");
  return home ? home : "";
}

bool IsFolder(const std::string& path) {
  // With an error code the check does not throw: a missing, unreadable or empty path is simply no
  // folder.
  std::error_code error;
  return fs::is_directory(path, error);
}

void AddSteamLibrary(std::vector<std::string>& libraries, const std::string& folder) {
  std::error_code error;
  // Resolving links gives each library one spelling, so a root that is a link to another root is
  // entered once. canonical fails for a folder that does not exist, which keeps absent roots out
  // of the list.
  const std::string path = fs::canonical(folder, error).string();
  if (!error && std::ranges::find(libraries, path) == libraries.end()) libraries.push_back(path);
}

// Collects what stands between quotes and skips the rest, so tabs and a carriage return at the end
// do no harm. An empty pair of quotes gives an empty token, and a quote that is never closed gives
// one that runs to the end of the line.
std::vector<std::string> ReadQuotedTokens(std::string_view line) {
  std::vector<std::string> tokens;
  bool inside = false;
  for (std::size_t i = 0; i < line.size(); ++i) {
    if (line[i] == '"') {
      inside = !inside;
      if (inside) tokens.emplace_back();
    } else if (inside) {
      // A backslash stands for the character after it, so a\\b is read as a\b and an escaped quote
      // does not end the token. As the last character of the line it is kept itself.
      if (line[i] == '\\' && i + 1 < line.size()) ++i;
      tokens.back() += line[i];
    }
  }
  return tokens;
}

// The lines that name a library: "path" "/games/steam", in older files "1" "/games/steam".
void AddListedLibraries(std::vector<std::string>& libraries, std::string_view list) {
  while (!list.empty()) {
    const std::string_view line = list.substr(0, list.find('\n'));
    // The last line may lack its line break. Then size + 1 is more than what is left, and
    // remove_prefix must not take more than that.
    list.remove_prefix(std::min(line.size() + 1, list.size()));
    const std::vector<std::string> tokens = ReadQuotedTokens(line);
    // The count is tested first, since the other tests index the tokens. An empty key has to go
    // here because it would pass the digit test below: find_first_not_of finds nothing in it
    // either.
    if (tokens.size() != 2 || !tokens[1].starts_with('/') || tokens[0].empty()) continue;
    if (tokens[0] == "path" || tokens[0].find_first_not_of("0123456789") == std::string::npos)
      AddSteamLibrary(libraries, tokens[1]);
  }
}

std::string GetSteamSubPath(GameType game) {
  if (game == GameType::C1) return "Creatures The Albian Years/Creatures 1/Genetics";
  if (game == GameType::C2) return "Creatures The Albian Years/Creatures 2/Genetics";
  return "Creatures Docking Station/Docking Station/Genetics";
}

// These two have no machine.cfg to read, so each lookup here branches on this. Every other value
// of GameType takes the way through the running engine.
bool IsBridgeGame(GameType game) {
  return game == GameType::C1 || game == GameType::C2;
}

std::string FindGenomeFile(const std::string& folder, const std::string& moniker) {
  // The moniker is checked before it becomes part of a path. An unknown folder, a refused name and
  // a missing file all give the same empty result.
  if (folder.empty() || !IsPlainFileName(moniker)) return {};
  return FindFileIgnoringCase(JoinGamePath(folder, moniker + ".gen"));
}

// An engine names its world in ISO 8859-1, and may have called the folder so too.
std::string GetExistingWorldFolder(const std::string& worldName, const std::string& machineConfigPath) {
  const std::string folder = GetWorldDirectory(kGenetics, worldName, machineConfigPath);
  if (IsFolder(folder)) return folder;
  const std::string other = GetWorldDirectory(kGenetics, EncodeLatin1(worldName), machineConfigPath);
  // When neither spelling exists the first one is returned, so that the caller still has a path to
  // report.
  return IsFolder(other) ? other : folder;
}

}  // namespace

std::string FindSteamGameFolder(std::string_view subPath) {
  std::vector<std::string> libraries;
  for (const char* root : kSteamRoots) {
    const std::string folder = GetHome() + root;
    // The root is a library itself and goes in before those that its list names, so it is searched
    // before them.
    AddSteamLibrary(libraries, folder);
    std::string list;
    if (ReadSmallTextFile(folder + "/steamapps/libraryfolders.vdf", list))
      AddListedLibraries(libraries, list);
  }
  for (const std::string& library : libraries)
    if (std::string folder = library + "/steamapps/common/" + std::string(subPath); IsFolder(folder))
      return folder;
  return {};
}

std::string FindDefaultGeneticsFolder(GameType game) {
  if (IsBridgeGame(game))
    if (std::string folder = GetBridgeUserDirectory(game, kGenetics); IsFolder(folder)) return folder;
  const std::string folder = FindSteamGameFolder(GetSteamSubPath(game));
  // Creatures 1 and 2 stay empty when nothing was found, while the other games fall back to the
  // home folder.
  return folder.empty() && !IsBridgeGame(game) ? GetHome() : folder;
}

std::string GetGeneticsFolder(const GeneticsFolders& chosen, GameType game) {
  if (std::ranges::find(kGameTypes, game) != std::end(kGameTypes)) {
    // The choices lie in the order of the enum, which starts at 1, so a game's value less one is
    // its index.
    const std::string& folder = chosen.at(static_cast<std::size_t>(game) - 1);
    return folder.empty() ? FindDefaultGeneticsFolder(game) : folder;
  }
  // For a value that is no single game, the first game with a folder decides. The recursion ends
  // only because these three are in kGameTypes.
  for (const GameType other : {GameType::C3, GameType::C2, GameType::C1})
    if (std::string folder = GetGeneticsFolder(chosen, other); !folder.empty()) return folder;
  return {};
}

NamedFolder GetEngineInstallValue(GameType game, std::string_view key) {
  const std::string name(key);
  return {"Install \"" + name + "\" (HKLM)", GetCachedBridgeValue(game, "install." + name)};
}

std::string FolderBesideExecutable(std::string_view name) {
  const std::string program = GetCachedBridgeValue(GameType::C2, "Executable");
  // Keeps the slash: "/games/c2/Creatures2.exe" and "Genetics" give "/games/c2/Genetics". Without
  // a slash rfind gives npos, npos + 1 is 0, and the name stands alone.
  return program.empty() ? program : program.substr(0, program.rfind('/') + 1).append(name);
}

// Folders that are not known stay in the list with an empty path, so that their labels can still
// be shown. Whoever walks the list must expect them.
std::vector<NamedFolder> GetBridgeGenomeFolders(GameType game) {
  std::vector<NamedFolder> folders = {
      {"User \"Genetics Directory\" (HKCU)", GetBridgeUserDirectory(game, kGenetics)}};
  if (game == GameType::C2)
    folders.push_back({"Genetics beside Creatures2.exe", FolderBesideExecutable("Genetics")});
  folders.push_back(GetEngineInstallValue(game, kGenetics));
  return folders;
}

bool GenomeFileExistsInGenetics(GameType game, const std::string& fileName) {
  std::vector<std::string> folders;
  if (IsBridgeGame(game)) {
    folders = {GetBridgeUserDirectory(game, kGenetics)};
  } else {
    DirectoryEnvironment environment;
    const std::string config = GetMachineConfigPath();
    if (BuildDirectoryEnvironment(config, environment))
      if (const auto list = BuildDirectoryList(environment, kGenetics)) folders = list->installPaths;
    // Added even when the directory list could not be built, so the folder in effect is searched
    // in any case.
    folders.push_back(GetEffectiveDirectory(kGenetics, config));
  }
  // The name comes with its extension here. A name that is refused gives false as well, so false
  // alone does not mean that the name can be used.
  return IsPlainFileName(fileName) && std::ranges::any_of(folders, [&](const std::string& folder) {
           return !folder.empty() && !FindFileIgnoringCase(JoinGamePath(folder, fileName)).empty();
         });
}

GenomeFileLookup FindGenomeInGenetics(const std::string& moniker, const std::string& worldName,
                                      std::string* trace) {
  const std::string config = GetMachineConfigPath();
  const struct {
    std::string folder;
    const char* name;
    const char* unknown;
  } places[] = {
      {GetEffectiveDirectory(kGenetics, config), "Genetics folder: ", "(unknown)"},
      {GetExistingWorldFolder(worldName, config),
       "world Genetics folder: ", "(unknown - no engine or world name)"},
  };
  GenomeFileLookup lookup;
  // The shared folder comes first and ends the search when it has the file. Each round overwrites
  // the lookup, so after a failure it describes the world folder.
  for (const auto& place : places) {
    const std::string found = FindGenomeFile(place.folder, moniker);
    const std::string tried = place.folder.empty() ? "" : JoinGamePath(place.folder, moniker + ".gen");
    if (trace)
      *trace +=
          place.name +
          (tried.empty() ? place.unknown : "'" + tried + "'  exists=" + (found.empty() ? "no" : "YES")) +
          "\n";
    // The address tells the second place from the first, which is why the loop must take its
    // elements by reference.
    lookup.inWorldFolder = &place != places && !tried.empty();
    lookup.found = !found.empty();
    // A file missing from the world folder still leaves the path where it would lie, while a miss
    // in the shared folder leaves none.
    lookup.path = lookup.found ? found : lookup.inWorldFolder ? tried : "";
    if (lookup.found) break;
  }
  return lookup;
}

std::string FindLiveGenome(GameType game, const std::string& moniker, const std::string& worldName) {
  if (!IsBridgeGame(game)) {
    const GenomeFileLookup lookup = FindGenomeInGenetics(moniker, worldName);
    // The lookup may carry a path at which nothing was found, so `found` decides and not the path.
    return lookup.found ? lookup.path : std::string();
  }
  for (const NamedFolder& folder : GetBridgeGenomeFolders(game))
    if (std::string path = FindGenomeFile(folder.path, moniker); !path.empty()) return path;
  return {};
}
