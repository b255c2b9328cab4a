#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

// machine.cfg, in which a game of the Creatures 3 family describes its installation. Keys and values are
// bytes as they stand in the file; the case of a key matters.
using ConfigMap = std::map<std::string, std::string, std::less<>>;

// Reads lines of a key and a value until one is malformed, which gives false; what stood before it is kept.
bool ReadConfigStream(std::string_view text, ConfigMap& config);
bool LoadConfigFile(ConfigMap& config, const std::string& path);

// Empty for a key that is absent.
std::string GetConfigValue(const ConfigMap& config, std::string_view key);
// A number at the beginning of the value, 0 without one.
int GetConfigNumber(const ConfigMap& config, std::string_view key);

enum class DirectoryKind { InstallOnly, PlayerData, Shared };

// A folder that machine.cfg may name.
struct DirectoryKey {
  std::string_view key;
  std::string_view defaultSubfolder;  // of "Main Directory"
  DirectoryKind kind;
};
const DirectoryKey* FindDirectoryKey(std::string_view key);
