/*
 * Finds out which game an installation belongs to, as a name to show or as the dialect for a
 * genome. DetectEngineDialect takes the running game's machine.cfg or has FindMachineConfig search
 * for the one whose genetics folders hold the genome. GetDialect then decides by the "Dialect"
 * entry, the game's name and, for the Village names, the bootstrap folder. When nothing can be
 * told, the answers fall back to a general name and to C3DockingStation.
 */
#include "game/install/GameIdentity.h"

#include <algorithm>
#include <filesystem>
#include <vector>

#include "game/install/GameFolders.h"
#include "game/install/RunningEngines.h"

namespace fs = std::filesystem;

namespace {

// Numbers of "Dialect" in machine.cfg.
enum class Dialect { Standard = 0, Village = 1, SeaMonkeys = 2, Adventures = 3 };

// Searched from the top for a part of the path, so the order matters: "/Creatures 3/Docking
// Station" is Docking Station.
constexpr struct {
  std::string_view folder;
  std::string_view game;
} kGameFolders[] = {
    {"Docking Station", "Docking Station"},
    {"Creatures 3", "Creatures 3"},
    {"Creatures Village", "Creatures Village"},
    {"Creatures Adventures", "Creatures Village"},
    {"Creatures Playground", "Creatures Playground"},
    {"Sea-Monkeys", "Sea-Monkeys"},
    {"Sea Monkeys", "Sea-Monkeys"},
};

bool IsFolder(const std::string& path) {
  std::error_code error;
  return fs::is_directory(path, error);
}

bool IsInGameFolders(const std::string& machineConfigPath, const fs::path& folder) {
  // A genome in "/g/My Worlds/W/Genetics" gives the world "W". For one in "/g/Genetics" the guess
  // is "g", which does no harm: a candidate that doesn't exist just fails to match.
  const std::string world = folder.parent_path().filename().string();
  const std::vector<std::string> candidates =
      GetCandidateDirectories("Genetics Directory", world, machineConfigPath);
  return std::ranges::any_of(candidates, [&](const std::string& candidate) {
    std::error_code error;
    // Compares the folders on the disk rather than their spelling, so links and different letter
    // case on a tolerant file system still match.
    return fs::equivalent(candidate, folder, error);
  });
}

// The machine.cfg of the installation that a genome lies in, empty when it lies in none.
std::string FindMachineConfig(const std::string& genomePath) {
  std::error_code error;
  const fs::path folder = fs::absolute(genomePath, error).lexically_normal().parent_path();
  if (genomePath.empty() || error) return {};
  std::vector<std::string> candidates;
  // Goes up from the genome: for "/a/b" it tries "/a/b", "/a" and "/". The root is its own parent,
  // which ends the loop.
  for (fs::path level = folder;; level = level.parent_path()) {
    candidates.push_back((level / "machine.cfg").string());
    if (level == level.parent_path()) break;
  }
  // Running engines come last, so an installation around the genome wins. They cover genomes in
  // folders that lie outside the tree of their machine.cfg.
  for (const RunningEngine& engine : GetRunningEngines()) candidates.push_back(engine.machineConfigPath);
  const auto found = std::ranges::find_if(candidates, [&](const std::string& candidate) {
    // A machine.cfg further up isn't enough: the genome's folder must be one of its genetics
    // folders.
    return fs::is_regular_file(candidate, error) && IsInGameFolders(candidate, folder);
  });
  return found == candidates.end() ? std::string() : *found;
}

// Villages and Adventures share their names; what the game starts from tells them apart.
Dialect RecogniseVillage(const std::string& bootstrapFolder) {
  // Any mark of Village decides at once; "001 Main" speaks for Adventures only without them, and
  // with no mark at all it is Village.
  std::error_code error;
  for (const char* name : {"/010 Docking Station", "/001 World", "/003 cav_merge", "/002 Playground"})
    if (IsFolder(bootstrapFolder + name)) return Dialect::Village;
  if (fs::exists(bootstrapFolder + "/monkeymap.2er", error)) return Dialect::Village;
  return IsFolder(bootstrapFolder + "/001 Main") ? Dialect::Adventures : Dialect::Village;
}

// Unlike BuildDirectoryList this works without a "Main Directory" too: the folder is then
// "Bootstrap" beside machine.cfg.
std::string GetBootstrapFolder(const DirectoryEnvironment& environment) {
  std::string folder = GetConfigValue(environment.machineConfig, "Bootstrap Directory");
  if (folder.empty()) {
    folder = GetConfigValue(environment.machineConfig, "Main Directory");
    if (!folder.empty() && !folder.ends_with('/')) folder += '/';
    folder += "Bootstrap";
  }
  return ResolveGamePath(environment, folder);
}

Dialect GetDialect(const DirectoryEnvironment& environment) {
  // An entry goes before the name, even without a number in it, which reads as 0, Standard. A
  // number outside the enum, such as 7, ends in the default branch of DetectEngineDialect.
  if (environment.machineConfig.contains("Dialect"))
    return static_cast<Dialect>(GetConfigNumber(environment.machineConfig, "Dialect"));
  const std::string name = GetConfigValue(environment.machineConfig, "Game Name");
  if (name == "Creatures Adventures") return Dialect::Adventures;
  if (name == "Creatures Village" || name == "Creatures Playground")
    return RecogniseVillage(GetBootstrapFolder(environment));
  return Dialect::Standard;
}

}  // namespace

std::string GetGameName(const std::string& machineConfigPath) {
  constexpr const char* kUnknown = "Creatures Evolution Engine";
  ConfigMap config;
  if (!LoadConfigFile(config, machineConfigPath)) return kUnknown;
  // A name in the file is returned as it stands; the folders are searched only when it is missing
  // or empty.
  if (std::string name = GetConfigValue(config, "Game Name"); !name.empty()) return name;
  for (const char* key : {"Main Directory", "Game Directory"}) {
    const std::string folder = GetConfigValue(config, key);
    for (const auto& row : kGameFolders)
      if (folder.find(row.folder) != std::string::npos) return std::string(row.game);
  }
  return kUnknown;
}

TargetGame DetectEngineDialect(const std::string& genomePath, bool useRunningGame) {
  const std::string config = useRunningGame ? GetMachineConfigPath() : FindMachineConfig(genomePath);
  DirectoryEnvironment environment;
  if (!BuildDirectoryEnvironment(config, environment)) return TargetGame::C3DockingStation;
  switch (GetDialect(environment)) {
    case Dialect::Village:
      return TargetGame::CreaturesVillage;
    case Dialect::Adventures:
      return TargetGame::CreaturesAdventures;
    default:
      return TargetGame::C3DockingStation;
  }
}
