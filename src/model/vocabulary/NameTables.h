/*
 * Gives the words for numbers such as opcodes, drives and decisions. Each list is an array built
 * at compile time in which the position is the number, so inserting or moving a word changes what
 * the numbers after it mean. The Get functions choose a list by game or gene type and return it as
 * a span over these arrays, and NameAt then looks up one number with a bounds check. Because the
 * arrays last as long as the program, spans and views into them don't go stale.
 */
#pragma once
#include <array>
#include <span>
#include <string_view>

// The fixed words of the games. Everything here is constant, so any thread may read it.
using NameList = std::span<const std::string_view>;

// The length comes from the number of arguments, so a list can grow without a size to correct. The
// views point at the arguments' characters, so pass literals: the text of a temporary string would
// be gone afterwards.
template <typename... Names>
constexpr std::array<std::string_view, sizeof...(Names)> MakeNames(Names... names) {
  return {std::string_view(names)...};
}

// Of Creatures 3, by opcode and by operand type.
inline constexpr auto SVRuleOpcodeNames = MakeNames(
    "stop", "blank", "store in", "load from", "if =", "if <>", "if >", "if <", "if >=", "if <=", "if zero",
    "if non-zero", "if positive", "if negative", "if non-negative", "if non-positive", "add", "subtract",
    "subtract from", "multiply by", "divide by", "divide into", "minimum with", "maximum with",
    "set tend rate", "tend to", "load negation of", "load abs of", "get distance to", "flip around",
    "no operation", "register as spare", "bound in [0,1]", "bound in [-1,1]", "add and store in",
    "tend to, store in", "Nominal Threshold", "Leakage Rate", "Rest State", "Input Gain Hi Lo", "Persistence",
    "Signal Noise", "Winner Takes All", "ShortTerm Relax Rate", "LongTerm Relax Rate", "store abs in",
    "stop if zero", "stop if nonzero", "if zero goto", "if nonzero goto", "div by, add to neuron input",
    "mult by, add to neuron input", "goto line", "stop if <", "stop if >",
    "stop if <=", "stop if >=", "Reward Threshold", "Reward Rate", "Use Reward With", "Punish Threshold",
    "Punish Rate", "Use Punish With", "Preserve Neuron SV", "Restore Neuron SV", "Preserve Spare Neuron Var",
    "Restore Spare Neuron Var", "if negative goto", "if positive goto");
// Operand type 9 is "zero", for example, and 11 is "value".
inline constexpr auto SVRuleOperandNames =
    MakeNames("accumulator", "input neuron", "dendrite", "neuron", "spare neuron", "random",
              "source chemical", "chemical", "destination chemical", "zero", "one", "value", "negative value",
              "value x 10", "value / 10", "value integer");

// By the type and subtype bytes of a gene.
inline constexpr auto GeneTypeNames = MakeNames("Brain", "Biochemistry", "Creature", "Organ");
inline constexpr auto BrainSubtypeNames = MakeNames("Lobe", "Brain Organ", "Brain Tract");
inline constexpr auto BiochemistrySubtypeNames =
    MakeNames("Chemical Receptor", "Chemical Emitter", "Chemical Reaction", "Chemical Half-Lives",
              "Chemical Initial Concentration", "NeuroEmitter");
// It takes both bytes to name a gene: type 2 with subtype 3 is "Pose", while type 1 with subtype 3
// is "Chemical Half-Lives".
inline constexpr auto CreatureSubtypeNames =
    MakeNames("Stimulus", "Genus", "Appearance", "Pose", "Gait", "Instinct", "Pigment", "Pigment Bleed",
              "Facial Expression");
inline constexpr auto OrganSubtypeNames = MakeNames("Organ");

// By switch-on value. Creatures 2 and 3 share a list.
inline constexpr auto C1LifeStageNames =
    MakeNames("Embryo", "Child", "Youth", "Adolescent", "Adult", "Senior", "Old");
// Not just other words for the same numbers: 2 is "Adolescent" here and "Youth" in
// C1LifeStageNames, 3 is the reverse, and "Old" is 5 here but 6 there.
inline constexpr auto LifeStageNames =
    MakeNames("Embryo", "Child", "Adolescent", "Youth", "Adult", "Old", "Senile");

// By drive number.
inline constexpr auto C1DriveNames =
    MakeNames("PAIN", "NEEDFORPLEASURE", "HUNGER", "COLDNESS", "HOTNESS", "TIREDNESS", "SLEEPINESS",
              "LONELINESS", "OVERCROWDEDNESS", "FEAR", "BOREDOM", "ANGER", "SEX DRIVE", "NOTALLOCATED2",
              "NOTALLOCATED3", "NOTALLOCATED4");
// Numbers 0 to 12 match C1DriveNames; 13 to 15 have drives of their own here, and 16 is
// additional.
inline constexpr auto C2DriveNames = MakeNames(
    "PAIN", "NEEDFORPLEASURE", "HUNGER", "COLDNESS", "HOTNESS", "TIREDNESS", "SLEEPINESS", "LONELINESS",
    "OVERCROWDEDNESS", "FEAR", "BOREDOM", "ANGER", "SEX DRIVE", "INJURY", "SUFFOCATION", "THIRST", "STRESS");
// The hungers take 1 to 3, which shifts what follows: "FEAR" is 10 here and 9 in the other two
// lists.
inline constexpr auto C3DriveNames =
    MakeNames("PAIN", "HUNGER FOR PROTEIN", "HUNGER FOR CARB", "HUNGER FOR FAT", "COLDNESS", "HOTNESS",
              "TIREDNESS", "SLEEPINESS", "LONELINESS", "CROWDEDNESS", "FEAR", "BOREDOM", "ANGER", "SEX DRIVE",
              "COMFORT", "UP", "DOWN", "EXIT", "ENTER", "WAIT");

// By decision number.
inline constexpr auto C1DecisionNames =
    MakeNames("Default (quiescent)", "Activate 1 it", "Activate 2 it", "Deactivate it", "Approach it",
              "Retreat from it", "Get it", "Drop all", "Say what you need", "Rest", "Travel west",
              "Travel east", "<unallocated 1>", "<unallocated 2>", "<unallocated 3>", "<unallocated 4>");
// The only decision list with a number 16, "(no decision)"; the other two end at 15.
inline constexpr auto C2DecisionNames =
    MakeNames("Default (quiescent)", "Activate 1 it", "Activate2 it", "Deactivate it", "Approach it",
              "Retreat frm it", "Get it", "Drop all", "Say what you need", "Rest", "Travel west",
              "Travel east", "Eat it", "Hit it", "<unallocated1>", "<unallocated2>", "(no decision)");
inline constexpr auto C3DecisionNames =
    MakeNames("Default (quiescent)", "Activate 1 it", "Activate2 it", "Deactivate it", "Approach it",
              "Retreat frm it", "Get it", "Drop all", "Say what you need", "Rest", "Travel west",
              "Travel east", "Eat it", "Hit it", "<unallocated1>", "<unallocated2>");

// By the bytes of genus, appearance and pigment genes.
inline constexpr auto GenusNames = MakeNames("Norn", "Grendel", "Ettin", "Geat");
inline constexpr auto BodyRegionNames = MakeNames("Head", "Body", "Legs", "Arms", "Tail", "Hair");
inline constexpr auto PigmentColorNames = MakeNames("Red", "Green", "Blue");

// Where receptors and emitters attach.
inline constexpr auto EmitterOrganLabels =
    MakeNames("Brain", "Creature", "Current Organ", "Current Reaction");
inline constexpr auto CreatureTissueNames =
    MakeNames("Somatic", "Circulatory", "Reproductive", "Immune", "Sensorimotor", "Drive levels");

// The list of a game (1 or 2; any other number counts as Creatures 3).
constexpr NameList GetLifeStageNames(int game) {
  return game == 1 ? NameList(C1LifeStageNames) : LifeStageNames;
}
constexpr NameList GetDriveNames(int game) {
  // The arrays have 16, 17 and 20 words and so are three different types. Turning each into a
  // NameList gives the conditional one common type.
  return game == 1 ? NameList(C1DriveNames) : game == 2 ? NameList(C2DriveNames) : NameList(C3DriveNames);
}
constexpr NameList GetDecisionNames(int game) {
  return game == 1   ? NameList(C1DecisionNames)
         : game == 2 ? NameList(C2DecisionNames)
                     : NameList(C3DecisionNames);
}

// Empty for an unknown type.
constexpr NameList GetSubtypeNames(int geneType) {
  switch (geneType) {
    case 0:
      return BrainSubtypeNames;
    case 1:
      return BiochemistrySubtypeNames;
    case 2:
      return CreatureSubtypeNames;
    case 3:
      return OrganSubtypeNames;
    default:
      // An empty list makes NameAt answer with its fallback for whatever number, so a lookup needs
      // no separate test for the type.
      return {};
  }
}

// The name at a number, or the fallback beyond the end.
constexpr std::string_view NameAt(NameList names, int number, std::string_view fallback = {}) {
  // The sign is tested first, since -1 as std::size_t would be a huge number, and the span's own
  // index isn't checked. With GenusNames, 3 gives "Geat" and 4 the fallback.
  return number >= 0 && static_cast<std::size_t>(number) < names.size() ? names[number] : fallback;
}
