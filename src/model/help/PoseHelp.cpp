/*
 * Holds the help texts for the fields of pose and gait genes and adds them to a registry under the
 * names PoseGene and GaitGene. Fixed texts stand in constant tables that go straight to
 * AddHelpRows. The body-part fields differ only in title, key and one sentence, so a short table
 * of parts is turned into rows while registering. Where a field needs other words in another game,
 * the game masks of its rows don't overlap, so one game finds one text.
 */
#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

constexpr std::string_view kPosePriority =
    " If several genes define the same pose, the last to switch on takes priority. At the same stage, the "
    "last in genome order takes priority.";
// The order adds up to 15 characters: direction, head and body make 3, two legs of three make 6,
// two arms of two make 4, and the tail makes 2. The C3 row adds a sentence for its 16th.
constexpr std::string_view kPoseString =
    "Sets the direction and body-part angles, one character per setting. Order: direction, head, body, left "
    "then right leg (thigh, shin, foot), left then right arm (humerus, radius), tail root, tail tip. 'X' "
    "leaves that setting unchanged.";
constexpr std::string_view kHead = "Sets the head's tilt and direction. ";
constexpr std::string_view kHeadTarget =
    "'?' looks toward a nearby target (IT). With no nearby target, the head looks down. 'X' keeps the "
    "current head angle.";
// Carries the 'X' rule, so a row built without this piece has to state the rule itself, as the C1
// tail row does.
constexpr std::string_view kAnyBreed = " Exact positions depend on the breed. 'X' keeps its current angle.";
constexpr std::string_view kSideView =
    " These positions are visible only when the creature faces left or right.";

// Being constexpr, the table makes Text join its pieces at compile time, so a row can't use a
// value known only at run time.
constexpr HelpRow kPose[] = {
    {"Pose Information", "Pose Number", C1, "pose_number",
     Text("Selects which pose this gene defines for gaits and scripts. The game uses poses 0-11 when "
          "reaching for objects.",
          kPosePriority)},
    {"", "Pose Number", C2 | C3, "pose_number",
     Text("Selects which pose this gene defines for gaits and scripts. The game uses poses 0-11 when "
          "reaching for objects and 58 when the creature falls unconscious.",
          kPosePriority)},
    {"", "Pose string (15)", C1 | C2, "pose_string", kPoseString},
    {"", "Pose string (16)", C3, "pose_string", Text(kPoseString, " The 16th character isn't used.")},
    {"Show Individual Parts", "Direction", C1 | C2, "pose_string/direction",
     "Sets which way the creature faces. '?' turns it left or right toward its target (IT). '!' turns it "
     "away. 'X' keeps the current direction, as do '?' and '!' when there is no target. Part angles 0-3 are "
     "visible only when it faces left or right."},
    {"", "Direction", C3, "pose_string/direction",
     "Sets which way the creature faces. '?' turns it left or right toward its target. '!' turns it away. "
     "'X' keeps the current direction, as do '?' and '!' when its action doesn't need a target."},
    {"Body Parts", "Head", C1 | C2, "pose_string/head",
     Text(kHead, kHeadTarget, " Tilting is visible only when the body faces left or right.")},
    {"", "Head", C3, "pose_string/head",
     Text(kHead, kHeadTarget,
          " 'South (camera)' and 'North (away)' turn the head separately only when the body faces left or "
          "right.")},
};

struct BodyPart {
  std::string_view title;
  std::string_view key;
  std::string_view text;
  // Set for the two parts whose C1 text differs from the C2 one. It decides both the mask and the
  // number of rows in RegisterPoseHelp.
  bool tail = false;
};

// Covers 13 of the 15 pose characters, in string order. Direction and head have their rows in
// kPose.
constexpr BodyPart kBodyParts[] = {
    {"Body", "pose_string/body", "Sets how far forward the body leans."},
    {"Left Thigh", "pose_string/left_thigh", "Sets how far forward or back the thigh points."},
    {"Left Shin", "pose_string/left_shin", "Sets how far forward or back the shin points."},
    {"Left Foot", "pose_string/left_foot", "Tilts the foot to point the toes down or up."},
    {"Right Thigh", "pose_string/right_thigh", "Sets how far forward or back the thigh points."},
    {"Right Shin", "pose_string/right_shin", "Sets how far forward or back the shin points."},
    {"Right Foot", "pose_string/right_foot", "Tilts the foot to point the toes down or up."},
    {"Left Humerus", "pose_string/left_humerus", "Moves the upper arm forward or back."},
    {"Left Radius", "pose_string/left_radius",
     "Sets whether the forearm hangs down, points forward or is raised."},
    {"Right Humerus", "pose_string/right_humerus", "Moves the upper arm forward or back."},
    {"Right Radius", "pose_string/right_radius",
     "Sets whether the forearm hangs down, points forward or is raised."},
    {"Tail Root", "pose_string/tail_root", "Raises or lowers the base of the tail.", true},
    {"Tail Tip", "pose_string/tail_tip", "Raises or lowers the tip of the tail.", true},
};

constexpr std::string_view kGait = "Selects the gait this gene defines. ";
// Begins with a comma, so a clause must come before it: 'When walking starts' for C1 and C2, 'When
// walking' for C3.
constexpr std::string_view kGaitChoice =
    ", gait receptors in 'Creature > Sensorimotor' choose the gait with the strongest signal above zero. "
    "Otherwise, the creature uses 'Normal' gait.";
constexpr std::string_view kGaitPriority =
    " If several genes define this gait, the last to switch on wins. At the same stage, the last in the "
    "genome wins.";

// The 'Poses' row names eight keys in one string, parted by spaces, so one text serves pose1 to
// pose8.
constexpr HelpRow kGaits[] = {
    {"Gait", "Gait number", C1, "gait_number",
     Text(kGait, "When walking starts", kGaitChoice,
          " Special gaits 1-6 also need a gene for the next gait. Special gait 7 needs a target (IT).",
          kGaitPriority)},
    {"", "Gait number", C2, "gait_number",
     Text(kGait, "When walking starts", kGaitChoice, " Each special gait needs a gene.", kGaitPriority)},
    {"", "Gait number", C3, "gait_number",
     Text(kGait, "When walking", kGaitChoice, " Holding hands with the pointer uses 'Normal' gait.",
          kGaitPriority)},
    {"", "Poses", AllGames, "pose1 pose2 pose3 pose4 pose5 pose6 pose7 pose8",
     "Selects a pose in this gait's walking animation. The poses play from top to bottom and repeat. "
     "'<empty>' ends the sequence. Later entries are ignored. The first entry must contain a pose."},
};

}  // namespace

void RegisterPoseHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "PoseGene", kPose);
  for (const BodyPart& part : kBodyParts) {
    // The conditional binds more loosely than the bitwise or, so this gives C2 for a tail part and
    // C1 | C2 for the others. Tails leave C1 free for the third row below.
    const std::uint8_t early = part.tail ? C2 : C1 | C2;
    const HelpRow rows[] = {
        {"Body Parts", part.title, early, part.key, Text(part.text, kAnyBreed, kSideView)},
        {"", part.title, C3, part.key, Text(part.text, kAnyBreed)},
        {"", part.title, C1, part.key,
         Text(part.text,
              " Stock C1 creatures have no tail, so this only affects breeds with tail sprites. 'X' keeps "
              "its current angle.",
              kSideView)},
    };
    // 'Left Thigh' passes two rows, for C1 | C2 and for C3. 'Tail Root' passes three, for C2, C3
    // and C1. The third row is built for the other parts too, but passing it would give C1 a
    // second text for the same key.
    AddHelpRows(store, "PoseGene", std::span(rows, part.tail ? 3 : 2));
  }
}

void RegisterGaitHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "GaitGene", kGaits);
}
