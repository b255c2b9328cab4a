/*
 * Describes in two tables what an emitter gene reads and how the reading becomes an amount of
 * chemical, and adds both to the help store under "EmitterGene". Each row joins a title with the
 * games it holds for, the keys it answers to and its text. The games differ in many details, so
 * one control often has several rows with separate game flags; the store rejects two entries that
 * share a key where both a game and a target overlap. Wording that several rows need sits in
 * constants that Text puts together, so the spaces and line breaks at their ends matter.
 */
#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// Opens the 'Organ' text for C1 and C2, where 'Brain' offers three kinds of reading. The C3 row
// has an opening of its own, because there 'Brain' reads a neuron variable.
constexpr std::string_view kBrainOrgan =
    "'Brain' reads a lobe's activity, its loose dendrites or a neuron's output.";
// Starts with a line break so that it can follow either 'Brain' sentence without the rows adding a
// separator.
constexpr std::string_view kCreature = "\n'Creature' reads values from the body and its surroundings.";
// Used for C2 and C3. The C1 row for 'Organ' leaves it out, just as the 'Current Organ' row for
// 'Tissue' has no C1 flag.
constexpr std::string_view kCurrentOrgan =
    "\n'Current Organ' reads this gene's organ, or the body if it has none.";
// The first two lines of the 'Creature' text for 'Tissue', the same in C1, C2 and C3. It ends in a
// line break, so the part after it must begin a new line, here with 'Reproductive'.
constexpr std::string_view kCreatureTissues =
    "'Somatic' measures limb movement.\n'Circulatory' reads signals that receptors set.\n";
// Closes the three 'Creature' texts for 'Tissue'. The part before it ends without a line break, so
// this one brings its own.
constexpr std::string_view kDriveLevels = "\n'Drive levels' reads drives set by receptors.";
// Stops in mid-sentence: the row adds the period, 16 ticks for C1 and 8 ticks for C2. One step is
// 1 of 255, and 1 / 255 is about 0.004. C3 doesn't use this text, because its reading covers just
// the latest animation step.
constexpr std::string_view kLimbSteps =
    "Counts each limb step as 1 (about 0.004 in decimal display). The count restarts every ";
// Says "normally" because an emitter with 'Clear source byte after reading' can set this value to
// zero. The three rows that use it differ in how long that lasts: up to the next refresh in C1 and
// C2, and for good in C3.
constexpr std::string_view kConstant = "Normally reads 1.000 (255 in byte display).";
// Added to the slope texts for C2; the C3 rows use kUphill and kDownhill alone. It starts with a
// line break because both of those end without one.
constexpr std::string_view kFacingCamera =
    "\nKeeps its last reading while facing toward or away from the camera.";
// Ends just before the body's starting value, which each row gives in the form that its game's
// reading takes. C2 puts the byte first, and 128 / 255 is about 0.502. C3 puts the decimal first,
// and 0.500 * 255 = 127.5 is shown as 128. One shared row would get one of the two decimals wrong.
constexpr std::string_view kClockRate =
    "Reads this organ's clock rate, as set by its Organ gene and changed by 'Clock Rate' receptors.\nFor the "
    "body, it starts at ";
// Ends with a space because each row goes on with a sentence about the time before the organ's
// first run. That is where the games part: C2 reads the initial life force value, while the C3
// reading depends on the engine and on whether the organ is the body.
constexpr std::string_view kLifeForce =
    "After the organ runs, reads remaining short-term life force as a fraction of its starting amount. It "
    "falls with injury and decay. ";
// Complete on its own, so C3 uses it as it stands and C2 adds kFacingCamera. Uphill and downhill
// are separate loci, so each has its own text and rows.
constexpr std::string_view kUphill =
    "Reads how steeply the creature is walking uphill, up to 1.000 (255 in byte display) at 45 degrees or "
    "steeper.";
// Matches kUphill except for the direction. The two state the same 45 degree limit and the same
// scale, so they need to change together.
constexpr std::string_view kDownhill =
    "Reads how steeply the creature is walking downhill, up to 1.000 (255 in byte display) at 45 degrees or "
    "steeper.";

// Columns are section, title, games, field keys, text, qualifier and topic keys. The part of a key
// after the slash stands for one choice, and lookups compare whole keys, so "locus/dead" isn't
// found under "locus"; the row with the bare "locus" key is an entry of its own for unsupported
// values. C1 | C2 joins games with the same text. The three rows for "locus/dead" can share a key
// because their flags don't overlap. The 'Affects' rows leave the field key empty and use topic
// keys. Byte figures turn into decimals by dividing by 255: 85 / 255 is about 0.333.
constexpr HelpRow kAttachment[] = {
    {"Emitter Attachment", "Organ", C1, "organ", Text(kBrainOrgan, kCreature)},
    {"", "Organ", C2, "organ", Text(kBrainOrgan, kCreature, kCurrentOrgan)},
    {"", "Organ", C3, "organ", Text("'Brain' reads a neuron variable.", kCreature, kCurrentOrgan)},
    {"", "Tissue", C1 | C2, "tissue tissue/brain",
     "Adding or removing lobe genes can change which lobe this choice reads.", "Brain"},
    {"", "Tissue", C3, "tissue tissue/brain",
     "Uses the lobe's 'Tissue ID'.\nIf several lobes share it, the last one added is used.\nIt can't read a "
     "brain neuron until a matching lobe exists.",
     "Brain"},
    {"", "Tissue", C1, "tissue/creature",
     Text(kCreatureTissues,
          "'Reproductive' reports fertility and pregnancy.\n'Immune' reports death.\n'Sensorimotor' reports "
          "sleep, temperature, light and crowdedness, or gives a constant.",
          kDriveLevels),
     "Creature"},
    {"", "Tissue", C2, "tissue/creature",
     Text(kCreatureTissues,
          "'Reproductive' reports fertility and pregnancy.\n'Immune' reports death.\n'Sensorimotor' reports "
          "sleep and the creature's surroundings, or gives a constant.",
          kDriveLevels),
     "Creature"},
    {"", "Tissue", C3, "tissue/creature",
     Text(kCreatureTissues,
          "'Reproductive' reports fertility and pregnancy, or reads reproductive receptor signals.\n'Immune' "
          "reads the death signal that receptors set.\n'Sensorimotor' reports sleep and the creature's "
          "surroundings, reads involuntary action and gait signals, or gives a constant.",
          kDriveLevels),
     "Creature"},
    {"", "Tissue", C2 | C3, "tissue/current_organ",
     "'Current Organ' doesn't use 'Tissue' to choose the value. A later emitter still needs the same "
     "'Tissue' to replace this one.",
     "Current Organ"},
    {"", "Locus", C1 | C2, "locus/activity",
     "Reads the share of the lobe's neurons that are firing. It's zero when none fire and 1.000 (255 in byte "
     "display) when all do.",
     "Brain > Lobe Activity"},
    {"", "Locus", C1 | C2, "locus/loose",
     "Type 0 and type 1 match the lobe's D0 and D1 dendrites. Loose dendrites have strength zero.\nWith the "
     "'Migrate if ANY dendrite is loose and this cell is firing' rule, it reads the fewest loose dendrites "
     "any neuron has. With the other migration rules, it reads how many neurons have one.\nEach dendrite or "
     "neuron counts as 1 (about 0.004 in decimal display).",
     "Brain > # Loose dens/cells"},
    {"", "Locus", C1 | C2, "locus/output",
     "Reads how far the neuron's state exceeds the lobe's threshold. It's zero while the neuron isn't "
     "firing.\nWith 'Winner Takes All (WTA)', only the lobe's strongest neuron keeps its output.",
     "Brain > neuron outputs"},
    {"", "Locus", C3, "locus/brain",
     "Lobe and tract SVRules decide what the variable holds.\nThe emitter never responds to negative values "
     "unless 'Invert input signal' is checked, which turns them into values above 1.000.",
     "Brain"},
    {"", "Locus", C1, "locus/muscles", Text(kLimbSteps, "16 ticks."),
     "Creature > Somatic > Muscle energy used"},
    {"", "Locus", C2, "locus/muscles", Text(kLimbSteps, "8 ticks."),
     "Creature > Somatic > Muscle energy used"},
    {"", "Locus", C3, "locus/muscles",
     "Reads about 0.004 (about 1 in byte display) for each limb that moved in the creature's latest "
     "animation step.",
     "Creature > Somatic > Muscle energy used"},
    {"", "Locus", AllGames, "locus/circulatory",
     "Reads the signal that receptors at the same floating locus set.", "Creature > Circulatory"},
    {"", "Locus", AllGames, "locus/fertile",
     "Reads 1.000 (255 in byte display) when fertile, otherwise zero.",
     "Creature > Reproductive > I am fertile"},
    {"", "Locus", AllGames, "locus/pregnant",
     "Reads 1.000 (255 in byte display) while the creature is pregnant, otherwise zero.",
     "Creature > Reproductive > I am pregnant"},
    {"", "Locus", C3, "locus/reproductive_signal", "Reads the signal that receptors at this locus set.",
     "Creature > Reproductive > receptor signals"},
    {"", "Locus", C1, "locus/dead",
     "Reads 1.000 (255 in byte display) once the creature is dead, otherwise zero. Biochemistry keeps "
     "running after death. 'Clear source byte after reading' also clears the creature's death flag.",
     "Creature > Immune > I'm dead"},
    {"", "Locus", C2, "locus/dead",
     "Reads 1.000 (255 in byte display) once the creature is dead. Biochemistry stops at death, so this "
     "choice can't provide ongoing post-mortem chemistry. Loading a dead creature runs one check. 'Clear "
     "source byte after reading' also clears the creature's death flag.",
     "Creature > Immune > I'm dead"},
    {"", "Locus", C3, "locus/dead",
     "Reads the 'Die if non-zero!' receptor signal, which causes death if still above zero after "
     "biochemistry updates. 'Clear source byte after reading' can prevent receptor-triggered death in an "
     "organ that runs after the receptor's. Biochemistry stops at death.",
     "Creature > Immune > I'm dead"},
    {"", "Locus", C1, "locus/constant",
     Text(kConstant, "\nClearing it affects every emitter until it's refreshed, every 16 ticks."),
     "Creature > Sensorimotor > Permanently Active"},
    {"", "Locus", C2, "locus/constant",
     Text(kConstant, "\nClearing it affects every emitter until it's refreshed, every 8 ticks."),
     "Creature > Sensorimotor > Permanently Active"},
    {"", "Locus", C3, "locus/constant",
     Text(kConstant, "\nClearing it leaves it at zero for every emitter from then on."),
     "Creature > Sensorimotor > Permanently Active"},
    {"", "Locus", AllGames, "locus/asleep",
     "Reads 1.000 (255 in byte display) while the creature is asleep, otherwise zero.",
     "Creature > Sensorimotor > I'm Asleep"},
    {"", "Locus", C1, "locus/cold",
     "Outdoors, reads 85 (about 0.333 in decimal display) at night, except in the jungle, and in the "
     "mountains at dawn and in the morning. Otherwise, it's zero.",
     "Creature > Sensorimotor > Air is this cold"},
    {"", "Locus", C2, "locus/cold",
     "Rises as the room's temperature falls below the middle of its range, reaching 1.000 (255 in byte "
     "display) at the coldest. Otherwise, it's zero.",
     "Creature > Sensorimotor > Air is this cold"},
    {"", "Locus", C1, "locus/hot",
     "Outdoors, reads 85 (about 0.333 in decimal display) in the jungle. Outdoors in the desert, reads 85 at "
     "dawn, 170 (about 0.667) in the morning and 255 (1.000) in the afternoon. Otherwise, it's zero.",
     "Creature > Sensorimotor > Air is this hot"},
    {"", "Locus", C2, "locus/hot",
     "Rises as the room's temperature rises above the middle of its range, reaching 1.000 (255 in byte "
     "display) at the hottest. Otherwise, it's zero.",
     "Creature > Sensorimotor > Air is this hot"},
    {"", "Locus", C1, "locus/light",
     "Follows the time of day. It reads 255 (1.000 in decimal display) in the afternoon, 200 in the morning, "
     "150 at dawn, 64 in the evening and zero at night.",
     "Creature > Sensorimotor > Light level"},
    {"", "Locus", C2, "locus/light", "Reads the light level of the creature's room.",
     "Creature > Sensorimotor > Light level"},
    {"", "Locus", C1, "locus/crowdedness",
     "Rises as the creature of its own kind that it last noticed comes closer, from 50 (about 0.196 in "
     "decimal display) at 200 pixels or more to 250 beside it. It's zero while it isn't aware of one.",
     "Creature > Sensorimotor > Crowdedness"},
    {"", "Locus", C2, "locus/crowdedness",
     "Rises with the number of other creatures it can hear and how close they are. Four right beside it give "
     "about 255 (1.000 in decimal display). More can wrap it round to a low value.",
     "Creature > Sensorimotor > Crowdedness"},
    {"", "Locus", C3, "locus/crowdedness",
     "Reads how strongly the creature's room smells of the scent it gives off, not counting its own. Reads "
     "zero unless that scent is used for navigation.",
     "Creature > Sensorimotor > Crowdedness"},
    {"", "Locus", C2, "locus/radiation", "Reads the radiation level of the creature's room.",
     "Creature > Sensorimotor > Ambient Radiation"},
    {"", "Locus", C2, "locus/time_of_day",
     "Reads zero at dawn and about 50 (0.196 in decimal display) at other times.",
     "Creature > Sensorimotor > Time of day"},
    {"", "Locus", C2, "locus/season",
     "Reads zero on the first day of the year and 15 (about 0.059 in decimal display) on every other day.",
     "Creature > Sensorimotor > Season"},
    {"", "Locus", C2, "locus/air_quality",
     "Reads the air quality at the creature's head. It's 1.000 (255 in byte display) in the sky, 224 on the "
     "surface, 190 indoors and zero underwater. Inside a vehicle, it reads 128.",
     "Creature > Sensorimotor > Air quality"},
    {"", "Locus", C3, "locus/air_quality",
     "Reads 1.000 (255 in byte display), or zero while the creature's head is in a water room.",
     "Creature > Sensorimotor > Air quality"},
    {"", "Locus", C2, "locus/upslope", Text(kUphill, kFacingCamera),
     "Creature > Sensorimotor > How steep is the slope I'm facing (UP)"},
    {"", "Locus", C3, "locus/upslope", kUphill,
     "Creature > Sensorimotor > How steep is the slope I'm facing (UP)"},
    {"", "Locus", C2, "locus/downslope", Text(kDownhill, kFacingCamera),
     "Creature > Sensorimotor > How steep is the slope I'm facing (DOWN)"},
    {"", "Locus", C3, "locus/downslope", kDownhill,
     "Creature > Sensorimotor > How steep is the slope I'm facing (DOWN)"},
    {"", "Locus", C2, "locus/headwind",
     "Despite its name, this reads the strength of wind blowing right through the room, whichever way the "
     "creature faces. It keeps its last value while no wind blows right.",
     "Creature > Sensorimotor > Speed of wind coming towards me"},
    {"", "Locus", C2, "locus/tailwind",
     "Despite its name, this reads the room's vertical wind while no wind blows right, whichever way the "
     "creature faces. Downward wind reads its strength, and upward wind wraps round to high values.\nIt "
     "keeps its last value while wind blows right.",
     "Creature > Sensorimotor > Speed of wind coming from behind"},
    {"", "Locus", C3, "locus/unused",
     "Reads a shared placeholder, normally zero. Receptors at unsupported attachments can change it.",
     "Creature > Sensorimotor > choices in brackets"},
    {"", "Locus", C3, "locus/involuntary",
     "Reads the signal that receptors set for the same involuntary action.",
     "Creature > Sensorimotor > Involuntary Action"},
    {"", "Locus", C3, "locus/gait", "Reads the signal that receptors set for the same gait.",
     "Creature > Sensorimotor > gaits"},
    {"", "Locus", AllGames, "locus/drives", "Reads the drive level that receptors set for the same drive.",
     "Creature > Drive levels"},
    {"", "Locus", C2, "locus/clock", Text(kClockRate, "128 (about 0.502 in decimal display)."),
     "Current Organ > Clock Rate"},
    {"", "Locus", C3, "locus/clock", Text(kClockRate, "0.500 (128 in byte display)."),
     "Current Organ > Clock Rate"},
    {"", "Locus", C2 | C3, "locus/repair",
     "Reads the value that 'Repair Rate' receptors set, not the Organ gene's repair rate. It's zero until a "
     "receptor sets it.",
     "Current Organ > Repair Rate"},
    {"", "Locus", C2, "locus/life_force",
     Text(kLifeForce, "Before its first run, reads the organ's initial life force value."),
     "Current Organ > Life force"},
    {"", "Locus", C3, "locus/life_force",
     Text(kLifeForce,
          "Before its first run, the original engine reads 1.000 for explicit organs and 0.500 for the body. "
          "The Community Edition starts explicit organs at 'Lifeforce start value', with a minimum of about "
          "0.004."),
     "Current Organ > Life force"},
    {"", "Locus", AllGames, "locus", "This attachment has no defined source value.", "Unsupported value"},
    {"", "Affects", C2, "", kAffectsLink, "", "affects"},
    {"", "Affects", C3, "", Text(kAffectsLink, "\nSex and 'Variant' can change the target in-game."), "",
     "affects"},
    {"", "Affects", C2 | C3, "", "There is no Organ gene to open for the body.", "Body", "affects/body"},
};

// Starts with the closing quote and the comma of a sentence that the row opens with the list's
// name for no chemical. The C1 text thus begins "With '<NONE>', the emitter adds no chemical",
// while C2 and C3 have '<nothing>' in that place.
constexpr std::string_view kNoChemical =
    "', the emitter adds no chemical but still clears the value when 'Clear source byte after reading' is "
    "checked.";
// Ends the three 'Sample Rate' texts and holds however a game counts its checks. At a rate of 4 in
// C1, a signal that is high only in the second update after a check is gone again by the fourth.
constexpr std::string_view kMissedValue = "\nA value that rises and falls between checks is missed.";
// Breaks off before the amount, because the C1 and C2 row says "about" and the C3 row doesn't. At
// a gain of 1.000, a signal of 0.750 with a threshold of 0.250 adds 0.500.
constexpr std::string_view kGain =
    "Higher values add more chemical.\nWith 'Analogue', 1.000 (255 in byte display) adds ";
// Kept apart from kGain so that it can come after the game's own amount. A gain of zero isn't the
// same as having no emitter: the emitter still responds, and responding is what clears the source.
constexpr std::string_view kZeroGain =
    "\nZero adds no chemical, but still allows 'Clear source byte after reading'.";
// Says "exceed" because an equal value gives no response: with 0.500 for both, the test signal >
// threshold fails and the 'Analogue' difference is zero. It ends in a line break, since each row
// goes on with the top of the range.
constexpr std::string_view kThreshold =
    "The value after 'Invert input signal' must exceed this for a response.\nHigher values need a stronger "
    "signal and reduce 'Analogue' output.\n";

// With a signal of 0.800, a threshold of 0.300 and a gain of 0.500, 'Analogue' gives (0.800 -
// 0.300) * 0.500 = 0.250 and 'Digital' gives 0.500. 'Threshold' has two rows because inversion can
// pass 1.000 only in C3: a neuron variable of -0.300 becomes 1.000 + 0.300 = 1.300, which beats a
// threshold of 1.000. 'Sample Rate' needs three rows, as each game counts its checks in another
// way. An inverted source that has been cleared reads 1.000 - 0 = 1.000, so clearing can itself
// set off the next response.
constexpr HelpRow kResponse[] = {
    {"Emitter Type", "Analogue (output = (signal - threshold) * Gain)", AllGames, "analogue_mode",
     "Makes the amount of chemical depend on signal strength. A signal just above 'Threshold' adds little, "
     "while a stronger signal adds more."},
    {"", "Digital (output = Gain if signal > threshold)", AllGames, "digital_mode",
     "Treats the signal as an on/off condition. Every check above 'Threshold' adds the amount set by 'Gain', "
     "even if the signal rises further."},
    {"Chemical Information", "Chemical", C1, "chemical", Text("With '<NONE>", kNoChemical)},
    {"", "Chemical", C2, "chemical", Text("With '<nothing>", kNoChemical)},
    {"", "Chemical", C3, "chemical",
     Text("With '<nothing>", kNoChemical,
          "\n\nWith metabolic fairness enabled, emitters that would let the creature make ATP without eating "
          "are switched off. Only the Community Edition uses this.")},
    {"", "Sample Rate", C1, "rate",
     Text("At 1, the emitter checks the value on every biochemistry update. At 2, it checks every second "
          "update, and so on.",
          kMissedValue)},
    {"", "Sample Rate", C2, "rate",
     Text("Counts organ clock cycles, including those without ATP, and restarts after 256. Checks at "
          "multiples of this value when ATP is available. Birth, new life stages and loading check every "
          "emitter.",
          kMissedValue)},
    {"", "Sample Rate", C3, "rate",
     Text("This value sets the approximate number of organ runs with enough ATP between checks. The first "
          "check is delayed.",
          kMissedValue)},
    {"", "Gain", C1 | C2, "gain", Text(kGain, "about the amount above 'Threshold'.", kZeroGain)},
    {"", "Gain", C3, "gain", Text(kGain, "the amount above 'Threshold'.", kZeroGain)},
    {"", "Threshold", C1 | C2, "threshold",
     Text(kThreshold, "At 1.000 (255 in byte display), it never responds.")},
    {"", "Threshold", C3, "threshold",
     Text(kThreshold, "Only an inverted negative neuron variable can exceed 1.000 (255 in byte display).")},
    {"", "Clear source byte after reading", AllGames, "clear_source",
     "When checked, clears the value only when the emitter responds. Other emitters, and the brain or body "
     "processes that use it, see zero until it's set again.\nWith 'Invert input signal', clearing makes the "
     "next inverted reading 1.000 (255 in byte display)."},
    {"", "Invert input signal", AllGames, "invert_signal",
     "When checked, the emitter uses 1.000 minus the value (255 minus it in byte display), so it responds to "
     "low values instead of high ones."},
};

}  // namespace

// Runs while the store fills itself with the built-in help, along with the functions for the other
// gene types. Both calls must use the same type name, because lookups search under that name. A
// key that appears in both tables for the same game and target breaks the rule that one key has
// one explanation, and the store throws std::logic_error for it.
void RegisterEmitterHelp(FieldHelpRegistry& store) {
  // Goes first so that the attachment entries are listed ahead of the response entries. It also
  // creates the list for "EmitterGene" in the store, which is how the later header pass learns
  // that this type exists.
  AddHelpRows(store, "EmitterGene", kAttachment);
  // Added to the same list, so each key here is also compared with those of the attachment table.
  // A key such as "gain" could be used again only with game or target flags that don't overlap.
  AddHelpRows(store, "EmitterGene", kResponse);
}
