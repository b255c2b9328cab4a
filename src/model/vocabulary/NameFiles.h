#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "utils/SafeFile.h"

// The names of one game as its name files hold them, in UTF-8.
struct VersionData {
  std::vector<std::string> chemicalNames;
  std::vector<std::string> chemicalCaptions;
  std::vector<std::string> poseNames;
  std::vector<std::string> poseDescriptions;
  std::vector<std::string> variableNames;  // 0 to 7 neuron variables, 8 to 15 dendrite variables

  // Numbers in place of names.
  static VersionData Defaults();
};

// Creatures 1 has 100 poses, the others 256.
constexpr int PoseCount(int game) {
  return game == 1 ? 100 : 256;
}

// A text is stored as its length (16 bits, little-endian) and its bytes. Length 0 leaves the target as it is.
// False when the file ends too early.
bool ReadLengthPrefixedString(std::span<const std::uint8_t> file, std::size_t& cursor, std::string& target);

// Each reader keeps the defaults from the first place on that can't be read. False when it didn't understand
// all of the file.
bool ReadChemicalsFile(std::span<const std::uint8_t> file, int game, VersionData& names);
bool ReadPoseNamesFile(std::span<const std::uint8_t> file, int game, VersionData& names);
bool ReadVariableNamesFile(std::span<const std::uint8_t> file, int game, VersionData& names);

// Nothing when a text has more than 65,535 bytes.
std::optional<Bytes> BuildChemicalsFile(const VersionData& names, int game);
std::optional<Bytes> BuildPoseNamesFile(const VersionData& names, int game);
std::optional<Bytes> BuildVariableNamesFile(const VersionData& names, int game);
