/*
 * Parses machine.cfg into a map and knows which folder keys it may hold. ReadConfigStream cuts the
 * text into lines, and ReadConfigLine takes a key and a value off each with ReadConfigToken. These
 * helpers shorten the string view they are given, so each one starts where the last stopped. The
 * lookups afterwards work on the finished map or on the fixed table of folders.
 */
#include "game/install/ConfigFile.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "game/install/GameFiles.h"

namespace {

// The main folder has no default; the other defaults are subfolders of it.
constexpr DirectoryKey kDirectoryKeys[] = {
    {"Main Directory", "", DirectoryKind::Shared},
    {"Sounds Directory", "Sounds", DirectoryKind::Shared},
    {"Images Directory", "Images", DirectoryKind::Shared},
    {"Genetics Directory", "Genetics", DirectoryKind::Shared},
    {"Body Data Directory", "Body Data", DirectoryKind::Shared},
    {"Overlay Data Directory", "Overlay Data", DirectoryKind::Shared},
    {"Backgrounds Directory", "Backgrounds", DirectoryKind::Shared},
    {"Catalogue Directory", "Catalogue", DirectoryKind::Shared},
    {"Bootstrap Directory", "Bootstrap", DirectoryKind::InstallOnly},
    {"Worlds Directory", "My Worlds", DirectoryKind::PlayerData},
    {"Exported Creatures Directory", "My Creatures", DirectoryKind::PlayerData},
    {"Resource Files Directory", "My Agents", DirectoryKind::Shared},
    {"Journal Directory", "Journal", DirectoryKind::PlayerData},
    {"Creature Database Directory", "Creature Galleries", DirectoryKind::PlayerData},
    {"Users Directory", "Users", DirectoryKind::PlayerData},
    {"Shaders Directory", "Shaders", DirectoryKind::Shared},
};

constexpr std::string_view kSpaces = " \t\n\v\f\r";

void SkipSpaces(std::string_view& line) {
  // A line of nothing but spaces gives npos, which min turns into the whole length.
  line.remove_prefix(std::min(line.find_first_not_of(kSpaces), line.size()));
}

// The two strings run in parallel: 'n' is at index 2 of kCodes, and index 2 of kCharacters is the
// line feed.
bool ReadEscape(char escaped, std::string& token) {
  constexpr std::string_view kCodes = "\"\\nrt";
  constexpr std::string_view kCharacters = "\"\\\n\r\t";
  const std::size_t code = kCodes.find(escaped);
  if (code == std::string_view::npos) return false;
  token += kCharacters[code];
  return true;
}

// Takes one token off the line: quoted, or bare up to the next space. False for a bad escape.
bool ReadConfigToken(std::string_view& line, std::string& token) {
  // The token stays empty here, and a comment is left on the line for the caller to judge.
  if (line.empty() || line.front() == '#') return true;
  if (line.front() != '"') {
    const std::size_t end = std::min(line.find_first_of(kSpaces), line.size());
    token = line.substr(0, end);
    line.remove_prefix(end);
    return true;
  }
  // The loop's own step drops the character just handled, also the one after a backslash. A
  // missing closing quote is accepted: the token then reaches to the end of the line.
  for (line.remove_prefix(1); !line.empty(); line.remove_prefix(1)) {
    if (line.front() == '"') {
      line.remove_prefix(1);
      return true;
    }
    if (line.front() != '\\') {
      token += line.front();
    } else {
      line.remove_prefix(1);
      if (line.empty()) return true;
      if (!ReadEscape(line.front(), token)) return false;
    }
  }
  return true;
}

// For "Game Name" "Docking Station" # x, both in quotes, the first token becomes the key, the
// second the value, and the comment is ignored. Any other text after the value is an error.
bool ReadConfigLine(std::string_view line, ConfigMap& config) {
  std::string key;
  std::string value;
  SkipSpaces(line);
  if (!ReadConfigToken(line, key)) return false;
  SkipSpaces(line);
  // A key alone on its line gets an empty value, but a key followed directly by a comment is
  // malformed.
  if (!key.empty() && line.starts_with('#')) return false;
  if (!ReadConfigToken(line, value)) return false;
  SkipSpaces(line);
  if (!line.empty() && line.front() != '#') return false;
  // Blank and comment lines arrive with an empty key and store nothing. Of duplicate keys the last
  // one wins.
  if (!key.empty()) config[std::move(key)] = std::move(value);
  return true;
}

}  // namespace

bool ReadConfigStream(std::string_view text, ConfigMap& config) {
  config.clear();
  while (!text.empty()) {
    const std::size_t end = std::min(text.find('\n'), text.size());
    std::string_view line = text.substr(0, end);
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (!ReadConfigLine(line, config)) return false;
    // The last line may lack its line feed; min keeps the step within the text.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return true;
}

bool LoadConfigFile(ConfigMap& config, const std::string& path) {
  std::string text;
  // When the file can't be read, the map keeps its old content, because clearing happens only in
  // ReadConfigStream.
  return ReadSmallTextFile(path, text) && ReadConfigStream(text, config);
}

std::string GetConfigValue(const ConfigMap& config, std::string_view key) {
  const auto found = config.find(key);
  return found == config.end() ? std::string() : found->second;
}

int GetConfigNumber(const ConfigMap& config, std::string_view key) {
  return static_cast<int>(std::strtol(GetConfigValue(config, key).c_str(), nullptr, 10));
}

// Points into the static table, so the result stays valid and must not be freed.
const DirectoryKey* FindDirectoryKey(std::string_view key) {
  const auto found = std::ranges::find(kDirectoryKeys, key, &DirectoryKey::key);
  return found == std::end(kDirectoryKeys) ? nullptr : found;
}
