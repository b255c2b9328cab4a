#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/install/ConfigFile.h"

// Where a game of the Creatures 3 family keeps its files, by its machine.cfg. A folder is asked for by its
// key ("Genetics Directory"), one of a game that is installed into another by "Auxiliary 1 Genetics
// Directory". For the running game take the path from GetMachineConfigPath. Whatever can't be told is empty.

// An installation.
struct DirectoryEnvironment {
  std::string configDirectory;  // that of machine.cfg
  ConfigMap machineConfig;
};
bool BuildDirectoryEnvironment(const std::string& machineConfigPath, DirectoryEnvironment& environment);

// Absolute and without "." and "..". Relative paths start at machine.cfg. Nothing is looked up.
std::string ResolveGamePath(const DirectoryEnvironment& environment, std::string_view path);

// Whether the game keeps its players' files in the user's documents, and why.
struct PlayerDataDecision {
  bool useDocuments = false;
  std::string_view reason;
};
PlayerDataDecision DecidePlayerDataLocation(const DirectoryEnvironment& environment);

// The folders of one key: first the game's own, then those of the games installed into it.
struct DirectoryList {
  std::vector<std::string> configuredPaths;
  std::vector<std::string> installPaths;    // resolved
  std::vector<std::string> effectivePaths;  // resolved, what the game uses
};
std::optional<DirectoryList> BuildDirectoryList(const DirectoryEnvironment& environment,
                                                std::string_view key);

std::string GetInstallDirectory(std::string_view key, const std::string& machineConfigPath);
std::string GetEffectiveDirectory(std::string_view key, const std::string& machineConfigPath);
std::string GetWorldDirectory(std::string_view key, std::string_view worldName,
                              const std::string& machineConfigPath);

// All folders that may hold files of this kind, the best first.
std::vector<std::string> GetCandidateDirectories(std::string_view key, std::string_view worldName,
                                                 const std::string& machineConfigPath);
