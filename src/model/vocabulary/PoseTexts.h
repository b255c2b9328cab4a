#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

// A pose is a string of settings, one character each: the direction, then fourteen body parts. Creatures 3
// has a character more that means nothing.
inline constexpr int kPoseSettings = 15;
constexpr std::size_t GetPoseLength(int game) {
  return game == 3 ? 16 : 15;
}

struct PoseSetting {
  std::string_view name;
  std::string_view helpKey;
};
const PoseSetting& GetPoseSetting(int setting);

// What the game takes at a place of the string, and what it makes of any byte there.
std::string_view GetPoseCharacters(int game, std::size_t place);
char NormalizePoseCharacter(int byte, int game, std::size_t place);
std::string NormalizePose(std::string pose, int game);

// What makes sense for a setting: fewer characters than Creatures 1 and 2 take.
std::string_view GetSensiblePoseCharacters(int game, int setting);
// The first setting of an edited pose that makes no sense, or -1. What it had before is accepted.
int FindWrongPoseSetting(std::string_view pose, std::string_view before, int game);

// All characters of a setting in words. Each entry begins with its character: "X - Don't change". Creatures 1
// bends its Grendels the other way.
std::vector<std::string> BuildPoseSettingChoices(int setting, int game, bool isGrendel);
