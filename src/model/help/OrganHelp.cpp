/*
 * Supplies the field help for pigments, pigment bleed, facial expressions and organs. Sentences
 * that several entries share are constants, which the tables combine with endings for one game
 * through Text; the pieces are joined only when AddHelpRows registers a row. Most rows are told
 * apart by their games mask, but facial expressions have two tables for the same game, told apart
 * by the targets mask. The pieces are put together without separators, so the blanks at their
 * edges are part of the wording.
 */
#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// Ends without a blank, so the piece that follows it has to begin with one.
constexpr std::string_view kIntensity =
    "128 is neutral. Higher values add more of the selected color and lower values remove more.";
// Stands before the name of the setting, with kHalfway after it. The rule they state depends on
// order: from 128, the values 0 and then 255 lead to 64 and then about 160, while 255 and then 0
// lead to about 192 and then 96.
constexpr std::string_view kEachExtension = " Starting at 128, each enabled extension moves ";
constexpr std::string_view kHalfway = " halfway toward its value, in genome order.";

// A text of several pieces needs the explicit Text(...). Without it, the second string would
// become the next member of HelpRow, the qualifier, and the row would still compile with its text
// cut short. A single literal converts to Text by itself. The extension rows are for C1 alone; for
// C2 and C3, rotation and swap are described in kPigmentBleed under another type name.
constexpr HelpRow kPigment[] = {
    {"Pigment Information", "Color", C1 | C2, "color",
     "Applicable genes for the same color have their 'Intensity' values averaged. A color without one uses "
     "normal 'Intensity' (128)."},
    {"", "Color", C3, "color",
     "Applicable genes for the same color have their 'Intensity' values averaged within the stage in use. A "
     "color without a gene at that stage uses normal 'Intensity' (128)."},
    {"", "Intensity", C1 | C2, "amount", Text(kIntensity, " The change is largest in mid-tones.")},
    {"", "Intensity", C3, "amount",
     Text(kIntensity,
          " Light and dark areas receive the same adjustment, limited by how much color they can gain or "
          "lose.")},
    {"Gene Extension (Color Bleed)", "Enable color bleed extension", C1, "gext",
     "Requires C1 1.0.3 or later."},
    {"", "Rotation", C1, "gext_rotation",
     Text("Below 128, the combined rotation shifts red toward green, green toward blue and blue toward red. "
          "Above 128, the cycle reverses. 128 is neutral. Farther from it gives a stronger shift.",
          kEachExtension, "rotation", kHalfway)},
    {"", "Swap", C1, "gext_swap",
     Text("The combined swap mixes red and blue more strongly farther from 128, the neutral value.",
          kEachExtension, "swap", kHalfway)},
};

constexpr std::string_view kRotation =
    "Below 128, the combined rotation shifts red toward green, green toward blue and blue toward red. Above "
    "128, the cycle reverses. Farther from neutral 128 gives a stronger shift.";
constexpr std::string_view kSwap = "Mixes red and blue more strongly farther from neutral 128.";
// Has no closing blank, because both pieces that can follow, kStageInUse and kLowValues, open with
// one. That lets the C3 rows insert kStageInUse and the C2 rows leave it out.
constexpr std::string_view kGenesApply = " Starting at 128, applicable genes";
constexpr std::string_view kStageInUse = " from the stage in use";
// The count of eight fits repeated halving rounded down: with values of 0, 128 goes to 64, 32, 16,
// 8, 4, 2, 1 and then 0. The text stops after "which " so that a row can add its own result.
constexpr std::string_view kLowValues =
    " move the result halfway toward each value, in genome order. Eight or more low values can combine to 0, "
    "which ";

// The C3 rows use five pieces. Text holds six at most, and a seventh would not compile; shorter
// texts leave empty views, which add nothing when joined.
constexpr HelpRow kPigmentBleed[] = {
    {"Color Information", "Rotation", C2, "rotation",
     Text(kRotation, kGenesApply, kLowValues, "scrambles colors.")},
    {"", "Swap", C2, "swap", Text(kSwap, kGenesApply, kLowValues, "distorts red and blue.")},
    {"", "Rotation", C3, "rotation",
     Text(kRotation, kGenesApply, kStageInUse, kLowValues, "can turn pixels white.")},
    {"", "Swap", C3, "swap",
     Text(kSwap, kGenesApply, kStageInUse, kLowValues, "can force red and blue to maximum.")},
};

// Shared by the four amount rows of kFacialExpression. It speaks of an average, which
// kAdventuresAmount does not, so the two texts can't be swapped.
constexpr std::string_view kExpressionAmount =
    "Positive amounts help the creature select this expression when the drive is high. Negative amounts do "
    "so when the drive is low. Amounts farther from zero have a stronger effect. Zero contributes nothing "
    "but doesn't remove the row from the average. In byte display, 124 means zero. Lower values are negative "
    "and higher values are positive.";

// The one "Drive" row lists four keys, which SplitWords turns into a list, so a single entry
// covers four fields. The amounts have a row each because their titles differ. The limit in
// "Weight" is given on two scales: 25 / 255 is about 0.098.
constexpr HelpRow kFacialExpression[] = {
    {"General", "Expression", C3, "expression_id",
     "Chooses the expression the creature can show in response to this gene's drive settings. Other Facial "
     "Expression genes can make a different expression take priority. If expressions tie, the earlier one in "
     "this list takes priority. 'Normal' is the default face."},
    {"", "Weight", C3, "expression_weighting",
     "Higher values give this expression more priority over other expressions. 'Weight' multiplies the "
     "selected drives' average effect. At 0.098 or less (25 or less in byte display), the gene is too weak "
     "to select this expression, though 'Normal' can still appear as the default."},
    {"Drives", "Drive", C3, "drive1 drive2 drive3 drive4",
     "The creature uses this drive's current level when choosing its facial expression. 'None' and unknown "
     "drives don't count in the average. A repeated drive contributes only once, using its last row's "
     "'Amount', but each of its rows still counts in the average."},
    {"", "Amount 1", C3, "drive1_weight", kExpressionAmount},
    {"", "Amount 2", C3, "drive2_weight", kExpressionAmount},
    {"", "Amount 3", C3, "drive3_weight", kExpressionAmount},
    {"", "Amount 4", C3, "drive4_weight", kExpressionAmount},
};

constexpr std::string_view kAdventuresAmount =
    "Positive amounts favor this expression when the drive is above half and count against it when the drive "
    "is below half. Negative amounts do the reverse. Amounts farther from zero have a stronger effect. In "
    "byte display, 124 means zero. Lower values are negative and higher values are positive.";

// Has the same field keys and games mask as kFacialExpression, so a key added to or renamed in one
// table needs the same change in the other. It names its sections anew, since AddHelpRows carries
// none over from an earlier call.
constexpr HelpRow kAdventuresExpression[] = {
    {"General", "Expression", C3, "expression_id",
     "Chooses the expression the creature can show in response to this gene's drive settings. Other Facial "
     "Expression genes can make a different expression take priority. If expressions tie, the earlier one in "
     "this list takes priority. Without a gene for 'Normal', the creature shows 'Normal' until another "
     "expression's result rises above zero. Changing to 'Ill' also runs the creature's ill-face script."},
    {"", "Weight", C3, "expression_weighting",
     "Higher values give this expression more priority over other expressions. 'Weight' multiplies the "
     "combined effect of this gene's drives. At 0, the expression's result is zero."},
    {"Drives", "Drive", C3, "drive1 drive2 drive3 drive4",
     "The creature uses this drive's current level when choosing its facial expression. After 'None' or a "
     "drive past Comfort, the game skips this row's 'Amount' and reads it as the next row's drive. A "
     "repeated drive contributes only once, using its last row's 'Amount'."},
    {"", "Amount 1", C3, "drive1_weight", kAdventuresAmount},
    {"", "Amount 2", C3, "drive2_weight", kAdventuresAmount},
    {"", "Amount 3", C3, "drive3_weight", kAdventuresAmount},
    {"", "Amount 4", C3, "drive4_weight", kAdventuresAmount},
};

// Leaves out what zero does, because the C2 and C3 rows go on to describe that differently.
constexpr std::string_view kClockRate =
    "Higher values make the organ try to use ATP to process its emitters and reactions more often. At 1.000 "
    "(255 in byte display), it tries every biochemistry update.";
// Used alone for C2 and with a further sentence for C3. The two scales agree: 1 / 255 is about
// 0.004.
constexpr std::string_view kLifeForce =
    "Higher values can delay organ failure, but injuries and healing scale with the starting amount, so "
    "doubling it doesn't double its lifetime. Zero acts like 0.004 (1 in byte display).";
// Holds only what both games have in common. The endings differ widely: with a starting life force
// of 255, a coefficient of 1.000 costs up to 255 in the C2 text but 1 in the C3 text.
constexpr std::string_view kShortage =
    "Higher values inflict more injury each time the organ tries to process its emitters and reactions "
    "without enough ATP.";

// No row has the C1 bit, so organs get no help for that game. Fields whose wording fits both other
// games use one row with C2 | C3 (6); the rest have a row for each.
constexpr HelpRow kOrgan[] = {
    {"Header Information", "Clockrate", C2, "clock_rate",
     Text(kClockRate,
          " A 'Current Organ > Clock Rate' receptor in this organ overrides the rate during that processing. "
          "Zero stops these regular attempts, but birth, aging and loading still trigger ATP-free "
          "processing.")},
    {"", "Clockrate", C3, "clock_rate",
     Text(kClockRate,
          " Zero stops these regular attempts. A 'Current Organ > Clock Rate' receptor in this organ "
          "overrides the rate and still updates when emitters and reactions aren't being processed.")},
    {"", "Organ vulnerability", C2 | C3, "repair_rate",
     "Higher values make injuries lower long-term life force faster. When it runs out, the organ stops "
     "working for good. Zero prevents this injury loss, but not normal decay. 'Current Organ > Repair Rate' "
     "receptors heal short-term damage only with ATP. High vulnerability and strong repair can make life "
     "force fluctuate."},
    {"", "Lifeforce start value", C2, "life_force", kLifeForce},
    {"", "Lifeforce start value", C3, "life_force",
     Text(kLifeForce, " Only the Community Edition uses this.")},
    {"", "Biotick start", C2 | C3, "init_clock",
     "A higher starting value can make the organ try to run its emitters and reactions sooner. It can also "
     "shift when later attempts happen relative to other organs. At zero, the clock starts empty."},
    {"", "ATP Damage coeff.", C2, "zero_energy_damage",
     Text(kShortage,
          " At 1.000 (255 in byte display), a shortage removes up to the full starting life force from "
          "short-term life force. Zero acts like 0.004 (1 in byte display). The damage can also add Injury "
          "Increase.")},
    {"", "ATP Damage coeff.", C3, "zero_energy_damage",
     Text(kShortage,
          " At 1.000 (255 in byte display), each shortage removes 1/255 of its starting life force. Zero "
          "prevents this damage. The damage also adds the Injury chemical.")},
};

}  // namespace

void RegisterPigmentHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "PigmentGene", kPigment);
}
void RegisterPigmentBleedHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "PigmentBleedGene", kPigmentBleed);
}
// The masks 3 and 4 share no bit and together make AllTargets (7), so each target gets exactly one
// of the two tables. With the default argument in either call, some targets would have two entries
// for the same field.
void RegisterFacialExpressionHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "FacialExpressionGene", kFacialExpression, DockingStation | Village);
  AddHelpRows(store, "FacialExpressionGene", kAdventuresExpression, Adventures);
}
void RegisterOrganHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "OrganGene", kOrgan);
}
