/*
 * Turns names that a game reports into paths of files on disk. FindGameFile takes its folders from
 * a key, FindInFolders gets them as a list; both try them in order through FindFile, stop at the
 * first hit and note each place tried in the optional log. FindCreatureGenome chooses the way of
 * searching by game. An empty string stands for "not found" throughout.
 */
#include "game/world/WorldFiles.h"

#include <algorithm>
#include <filesystem>

#include "game/install/GameFiles.h"
#include "game/install/GameFolders.h"
#include "game/install/RunningEngines.h"
#include "utils/TextEncoding.h"

namespace fs = std::filesystem;

namespace {

// A world's file may be named in the letters that the game uses.
std::string FindFile(const std::string& folder, const std::string& name) {
  // Checked before the name becomes part of a path. The length is counted in bytes, not letters.
  if (!IsPlainFileName(name) || name.size() > 255) return {};
  // The name is tried as it came first. The Latin-1 spelling is worth a second search only if it
  // differs: "ü" is two bytes in UTF-8 and one in Latin-1, while a plain ASCII name is the same in
  // both.
  const std::string found = FindFileIgnoringCase(JoinGamePath(folder, name));
  return found.empty() && EncodeLatin1(name) != name
             ? FindFileIgnoringCase(JoinGamePath(folder, EncodeLatin1(name)))
             : found;
}

void LogPlace(std::string* log, std::string_view label, const std::string& path, bool exists) {
  if (!log) return;
  log->append(label).append(": '").append(ToReadableLine(path)).append("'  exists=");
  log->append(exists ? "YES\n" : "no\n");
}

// Creatures 1 and 2 name the genome of an egg "1ABC"; those that come with the game are "norn".
bool IsMadeByGame(std::string_view moniker) {
  // "1ABC" passes; "norn" fails at its first letter, "1abc" at its second.
  const auto isCapital = [](char c) { return c >= 'A' && c <= 'Z'; };
  return moniker.size() == 4 && moniker[0] >= '0' && moniker[0] <= '9' &&
         std::ranges::all_of(moniker.substr(1), isCapital);
}

}  // namespace

std::string FindGameFile(std::string_view key, const std::string& name, std::string_view extension,
                         const std::string& worldName, std::string* log) {
  const std::string config = GetMachineConfigPath();
  std::vector<std::string> folders = GetCandidateDirectories(key, worldName, config);
  const auto own = std::ranges::find(folders, GetWorldDirectory(key, worldName, config));
  // Moves the world's own folder to the front and keeps the order of the others: A, B, own, C
  // becomes own, A, B, C. A list without it stays as it is.
  if (own != folders.end()) std::rotate(folders.begin(), own, own + 1);
  if (folders.empty() && log) log->append(key).append(": (unknown)\n");
  // No dot is added, so the extension has to bring its own.
  const std::string fileName = name + std::string(extension);
  for (const std::string& folder : folders) {
    std::string found = FindFile(folder, fileName);
    LogPlace(log, key, JoinGamePath(folder, fileName), !found.empty());
    if (!found.empty()) return found;
  }
  return {};
}

std::string FindInFolders(const std::vector<NamedFolder>& folders, const std::string& fileName,
                          std::string* log) {
  for (const NamedFolder& folder : folders) {
    if (folder.path.empty()) {
      if (log) log->append(folder.label).append(": (not configured)\n");
      continue;
    }
    // The tidied path is for the log alone; the search uses the folder as configured.
    const std::string path = fs::path(JoinGamePath(folder.path, fileName)).lexically_normal().string();
    std::string found = FindFile(folder.path, fileName);
    LogPlace(log, folder.label, path, !found.empty());
    if (!found.empty()) return found;
  }
  return {};
}

std::string GetFileIdentity(const std::string& path) {
  if (path.empty()) return {};
  std::error_code error;
  const auto time = fs::last_write_time(path, error);
  // Neither call throws. A file that can't be read gets "-1" as its time, and file_size then gives
  // its largest value, so a missing file still has a steady identity that changes once the file
  // appears.
  const std::string when = error ? "-1" : std::to_string(time.time_since_epoch().count());
  return path + "@" + when + "#" + std::to_string(fs::file_size(path, error));
}

CreatureGenome FindCreatureGenome(GameType game, const std::string& moniker, const std::string& worldName) {
  CreatureGenome genome;
  if (game == GameType::C3) {
    const GenomeFileLookup lookup = FindGenomeInGenetics(moniker, worldName, &genome.locations);
    if (lookup.found) genome.path = lookup.path;
    genome.isOwnFile = lookup.found && lookup.inWorldFolder;
  } else {
    genome.path = FindInFolders(GetBridgeGenomeFolders(game), moniker + ".gen", &genome.locations);
    // A moniker like "1ABC" is not enough: without a file found there is nothing to own.
    genome.isOwnFile = !genome.path.empty() && IsMadeByGame(moniker);
  }
  return genome;
}
