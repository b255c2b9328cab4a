/*
 * Checks and repairs pose strings and makes the texts for choosing their values. A pose has one
 * character per setting, in the order of kSettings, and that index selects the setting throughout.
 * GetPoseCharacters gives the characters that NormalizePose lets stand, while FindWrongPoseSetting
 * tests changed characters against GetSensiblePoseCharacters, which is narrower for games other
 * than 3. BuildPoseSettingChoices turns a setting into lines that begin with the pose character
 * they stand for.
 */
#include "model/vocabulary/PoseTexts.h"

#include <algorithm>
#include <array>
#include <span>

#include "model/vocabulary/NameTables.h"

namespace {

constexpr int kFirstCharacter = ' ', kLastCharacter = 'Z';
constexpr int kDirection = 0, kHead = 1, kBody = 2, kTailRoot = 13;

constexpr PoseSetting kSettings[kPoseSettings] = {
    {"Direction", "pose_string/direction"},
    {"Head", "pose_string/head"},
    {"Body", "pose_string/body"},
    {"Left Thigh", "pose_string/left_thigh"},
    {"Left Shin", "pose_string/left_shin"},
    {"Left Foot", "pose_string/left_foot"},
    {"Right Thigh", "pose_string/right_thigh"},
    {"Right Shin", "pose_string/right_shin"},
    {"Right Foot", "pose_string/right_foot"},
    {"Left Humerus", "pose_string/left_humerus"},
    {"Left Radius", "pose_string/left_radius"},
    {"Right Humerus", "pose_string/right_humerus"},
    {"Right Radius", "pose_string/right_radius"},
    {"Tail Root", "pose_string/tail_root"},
    {"Tail Tip", "pose_string/tail_tip"},
};

constexpr auto kDirections =
    MakeNames("0 - Away from camera (North)", "1 - Facing camera (South)", "2 - Facing right (East)",
              "3 - Facing left (West)", "X - Don't change", "? - Towards IT", "! - Away from IT");
constexpr auto kHeads =
    MakeNames("X - Don't change", "? - Toward IT", "0 - Looking far down", "1 - Looking down",
              "2 - Looking ahead", "3 - Looking up", "4 - South (camera)", "5 - North (away)");

constexpr auto kBodies = MakeNames("Leaning far forward", "Leaning forward", "More upright", "Most upright");
constexpr auto kThighs = MakeNames("Furthest back", "Down", "Forward", "Raised forward");
constexpr auto kShins = MakeNames("Folded back", "Back", "Down", "Furthest forward");
constexpr auto kFeet = MakeNames("Toes down", "Toes slightly down", "Flat", "Toes up");
constexpr auto kHumeri = MakeNames("Back", "Down", "Forward", "Raised");
constexpr auto kRadii = MakeNames("Down", "Angled forward", "Forward", "Raised");
constexpr auto kC1Tails = MakeNames("No stock tail", "No stock tail", "No stock tail", "No stock tail");
constexpr auto kTails = MakeNames("Raised least", "Raised less", "Raised more", "Raised most");
// kLimbOfPart holds indexes into this list, so both must change together.
constexpr std::array<NameList, 5> kLimbs{kThighs, kShins, kFeet, kHumeri, kRadii};
// Of the ten parts between body and tail.
constexpr int kLimbOfPart[] = {0, 1, 2, 0, 1, 2, 3, 4, 3, 4};

// Only for settings from kBody on; 0 and 1 would index before the start of kLimbOfPart. Setting 9,
// "Left Humerus", is part 9 - 2 - 1 = 6, whose entry 3 leads to kHumeri.
NameList GetAngles(int setting, int game) {
  if (setting == kBody) return kBodies;
  if (setting >= kTailRoot) return game == 1 ? NameList(kC1Tails) : kTails;
  return kLimbs[kLimbOfPart[setting - kBody - 1]];
}

bool CountsDown(int setting, int game, bool isGrendel) {
  // In these cases the angle names run backwards: a tail at 0 in game 2 is "Raised most", and a
  // grendel's body at 0 in game 1 is "Most upright".
  return setting == kBody ? game == 1 && isGrendel : setting >= kTailRoot && game == 2;
}

}  // namespace

const PoseSetting& GetPoseSetting(int setting) {
  return kSettings[setting];
}

std::string_view GetPoseCharacters(int game, std::size_t place) {
  if (game != 3) return "?!X0123456789";
  return place == kDirection ? "?!X0123" : place == kHead ? "?X012345" : "X0123";
}

char NormalizePoseCharacter(int byte, int game, std::size_t place) {
  const bool printable = kFirstCharacter <= byte && byte <= kLastCharacter;
  // Space to 'Z' are 59 characters, and other bytes are folded into them: 200 % 59 = 23, plus 32
  // is 55, the character '7'. For a setting that is valid in games 1 and 2, but becomes 'X' in
  // game 3.
  const char character = static_cast<char>(printable ? byte : byte % 59 + kFirstCharacter);
  // Places behind the settings have no list to check against, so the character stays.
  const bool valid =
      place >= kPoseSettings || GetPoseCharacters(game, place).find(character) != std::string_view::npos;
  return valid ? character : 'X';
}

std::string NormalizePose(std::string pose, int game) {
  // A short pose is filled up with "don't change", and a long one is cut.
  pose.resize(GetPoseLength(game), 'X');
  for (std::size_t place = 0; place < pose.size(); ++place)
    pose[place] = NormalizePoseCharacter(static_cast<unsigned char>(pose[place]), game, place);
  return pose;
}

std::string_view GetSensiblePoseCharacters(int game, int setting) {
  if (game == 3) return GetPoseCharacters(game, static_cast<std::size_t>(setting));
  // '!' is accepted only for the direction, and digits above 3 only for the other settings.
  return setting == kDirection ? "?!X0123" : "?X0123456789";
}

int FindWrongPoseSetting(std::string_view pose, std::string_view before, int game) {
  const int length = std::min(static_cast<int>(pose.size()), kPoseSettings);
  for (int i = 0; i < length; ++i) {
    // A character that was already there passes, however odd. In game 2, changing "5X" to "5!"
    // returns 1: the 5 is unchanged, but '!' isn't accepted for the head.
    const bool unchanged = static_cast<std::size_t>(i) < before.size() && before[i] == pose[i];
    if (!unchanged && GetSensiblePoseCharacters(game, i).find(pose[i]) == std::string_view::npos) return i;
  }
  return -1;
}

std::vector<std::string> BuildPoseSettingChoices(int setting, int game, bool isGrendel) {
  // These texts already begin with their characters, so they need no numbering.
  if (setting <= kHead) {
    const NameList names = setting == kDirection ? NameList(kDirections) : kHeads;
    return {names.begin(), names.end()};
  }
  std::vector<std::string> choices{"X - Don't change"};
  const NameList angles = GetAngles(setting, game);
  const bool countsDown = CountsDown(setting, game, isGrendel);
  for (int i = 0; i < 4; ++i)
    choices.push_back(std::to_string(i) + " - " + std::string(angles[countsDown ? 3 - i : i]));
  return choices;
}
