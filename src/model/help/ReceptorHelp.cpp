/*
 * Explains the fields of receptor genes: one table covers what a receptor writes to, the other how
 * a chemical becomes an output. Both are added under the one name ReceptorGene. What a locus means
 * depends on the organ and tissue chosen, so many rows share the label 'Locus' and are told apart
 * by keys such as locus/gait. Sentences that several rows need are kept as pieces that bring their
 * own spaces and line breaks, and Text joins them in the order given.
 */
#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// Used by the C1 and C2 'Organ' rows only. The C3 row opens with its own sentence, because there
// 'Brain' writes to a neuron variable.
constexpr std::string_view kBrainOrgan = "'Brain' changes a lobe parameter or neuron state.";
// Starts with a line break, as kCurrentOrgan does, so that each choice of 'Organ' gets its own
// line. C1 lists two choices, C2 three and C3 four.
constexpr std::string_view kCreature =
    "\n'Creature' changes body values such as drives, ageing or fertility.";
constexpr std::string_view kCurrentOrgan =
    "\n'Current Organ' targets this gene's organ, or the body if it has none.";
// Two enabled receptors with 'Nominal' 0.2 and 0.6 at one attachment give a baseline of 0.4. The
// C3 'Immune' row is the exception: it describes totals, which would give 0.8 here.
constexpr std::string_view kAverages =
    " Enabled receptors at the same attachment average their 'Nominal' values, and average raising and "
    "lowering responses separately.";
// Covers the case kAverages leaves out: different attachments that reach the same value. Nothing
// is averaged between them, so the order of switching on decides. The two rows that use this share
// a key and differ in their heading.
constexpr std::string_view kSameValue =
    "Different attachments can set the same value. The attachment that switches on last overwrites the "
    "others, or the last in the genome if they switch on together.";
constexpr std::string_view kMutationChance =
    "Higher output makes mutations more frequent when this parent's genes are copied into an "
    "offspring.\nZero still permits mutations. Only genes with 'Mut.' checked can mutate.";
constexpr std::string_view kMutationDegree =
    "Higher output makes mutation changes larger when this parent's genes are copied into an offspring. It "
    "doesn't change how often mutations happen.\nOnly genes with 'Mut.' checked can mutate.";
// Only the C3 mutation rows add this. The two line breaks set it apart as a paragraph after texts
// that C2 uses unchanged.
constexpr std::string_view kMutationMaximum =
    "\n\nIn the original engine, only the maximum has an effect, and that effect is very small. The "
    "Community Edition uses the full range.";
// Holds the rule that the three gait rows share: with signals of 0.2 and 0.5, the gait at 0.5 is
// chosen. What the chosen gait then needs differs by game, so each row adds that after the closing
// line break.
constexpr std::string_view kStrongestGait =
    "The strongest positive gait signal, including 'normal walk gait', chooses the walking gait. With no "
    "positive signal, the creature uses its normal gait.\n";
// Both 'Clock Rate' rows open with this and then differ on zero: in C2 such a receptor can't
// restart the clock between runs, in C3 it can.
constexpr std::string_view kClockRate =
    "Higher output makes this organ process its receptors, emitters and reactions more often.\n";

// The masks follow the choices that 'Organ' offers: 'Tissue' has texts for brain and creature in
// C1, one more for the current organ in C2, and another for the current reaction in C3. A key may
// stand in several rows only if their masks don't overlap, or one game would get two texts for it.
// The fertility rows give the same limits in two scales: 160 / 255 is about 0.627 and 80 / 255 is
// about 0.314.
constexpr HelpRow kAttachment[] = {
    {"Receptor Attachment", "Organ", C1, "organ", Text(kBrainOrgan, kCreature)},
    {"", "Organ", C2, "organ", Text(kBrainOrgan, kCreature, kCurrentOrgan)},
    {"", "Organ", C3, "organ",
     Text("'Brain' writes directly to a neuron variable.", kCreature, kCurrentOrgan,
          "\n'Current Reaction' sets the rate of the nearest applicable reaction above it in this organ with "
          "the same 'Switch On' stage. Without a matching reaction, it can't control a reaction rate.")},
    {"", "Tissue", C1 | C2, "tissue tissue/brain",
     "'Brain' uses the lobe's number, so adding or removing lobe genes can change which lobe the receptor "
     "uses.",
     "Brain"},
    {"", "Tissue", C3, "tissue tissue/brain",
     "'Brain' uses the lobe's 'Tissue ID'.\nIf several lobes share it, the last one added is used.\nIt can't "
     "write to a brain neuron until a matching lobe exists.",
     "Brain"},
    {"", "Tissue", AllGames, "tissue/creature",
     "'Somatic' controls ageing.\n'Circulatory' shares signals with emitters.\n'Reproductive' controls "
     "fertility.\n'Immune' can trigger death.\n'Sensorimotor' controls involuntary actions and "
     "gaits.\n'Drive levels' supply the brain's drive inputs.",
     "Creature"},
    {"", "Tissue", C2 | C3, "tissue/current_organ",
     "'Current Organ' doesn't use 'Tissue' to choose the value. Receptors with a different 'Tissue' still "
     "have a different attachment, so they don't average with this one.",
     "Current Organ"},
    {"", "Tissue", C3, "tissue/current_reaction", "'Current Reaction' ignores 'Tissue'.", "Current Reaction"},
    {"", "Locus", C1, "locus",
     "If several receptors set the same value, the one that switches on last is used. Among those switching "
     "on together, the last in the genome is used.",
     "Shared targets"},
    {"", "Locus", C2 | C3, "locus",
     Text("Receptors in this organ share an attachment when their 'Organ', 'Tissue' and 'Locus' match.",
          kAverages),
     "Shared targets"},
    {"", "Locus", C3, "locus/reaction_attachment",
     Text("'Current Reaction' doesn't use 'Locus' to choose the value. Receptors share an attachment when "
          "they control the same reaction and their 'Locus' matches.",
          kAverages),
     "Shared targets, Current Reaction"},
    {"", "Locus", C2, "locus/same_value", kSameValue, "Brain and Current Organ"},
    {"", "Locus", C3, "locus/same_value", kSameValue, "Current Organ and Current Reaction"},
    {"", "Locus", C2 | C3, "locus/other_organs",
     "If receptors in other organs set the same value, they overwrite it when they update.",
     "Brain and Creature targets shared across organs"},
    {"", "Locus", C1 | C2, "locus/brain",
     "'Threshold', 'Leakage', 'Rest State' and Den values affect the whole lobe.\nChemical values supply the "
     "lobe's SVRules.\nCell State writes directly to that neuron's state.",
     "Brain"},
    {"", "Locus", C3, "locus/brain",
     "Lobe and tract SVRules decide how each neuron variable is used, and can replace the value when they "
     "update.",
     "Brain"},
    {"", "Locus", AllGames, "locus/somatic",
     "Any output above zero requests the selected stage only while the creature is at the stage before "
     "it.\n'die of old age' acts only at 'Senile'.",
     "Creature > Somatic"},
    {"", "Locus", AllGames, "locus/circulatory",
     "Writes a shared signal that an emitter at the same 'Floating recep-emit' can read. It has no built-in "
     "body effect.",
     "Creature > Circulatory"},
    {"", "Locus", C1 | C2, "locus/fertility",
     "Output above 160 (about 0.627 in decimal display) makes an egg or sperm available.\nBelow 80 (about "
     "0.314), it removes it.\nBetween those levels, fertility stays as it was.",
     "Creature > Reproductive > Become fertile if high"},
    {"", "Locus", C3, "locus/fertility",
     "Output above 0.627 makes an egg or sperm available.\nBelow 0.314, it removes it.\nBetween those "
     "levels, fertility stays as it was.\nIn byte display, 160 or higher enables fertility. A value of 80 or "
     "lower clears it.",
     "Creature > Reproductive > Become fertile if high"},
    {"", "Locus", AllGames, "locus/receptivity",
     "Higher output increases the chance of conception when sperm is received. Zero prevents it.\nThe female "
     "must have an egg available and must not already be pregnant.",
     "Creature > Reproductive > Receptive to sperm if >0"},
    {"", "Locus", C2, "locus/mutation_chance", kMutationChance,
     "Creature > Reproductive > Chance of mutation"},
    {"", "Locus", C3, "locus/mutation_chance", Text(kMutationChance, kMutationMaximum),
     "Creature > Reproductive > Chance of mutation"},
    {"", "Locus", C2, "locus/mutation_degree", kMutationDegree,
     "Creature > Reproductive > Degree of mutation"},
    {"", "Locus", C3, "locus/mutation_degree", Text(kMutationDegree, kMutationMaximum),
     "Creature > Reproductive > Degree of mutation"},
    {"", "Locus", C1 | C2, "locus/immune", "Any output above zero kills the creature, at any age.",
     "Creature > Immune"},
    {"", "Locus", C3, "locus/immune",
     "Kills the creature at any age when total 'Nominal' values plus raising responses exceed lowering "
     "responses, using totals instead of averages.",
     "Creature > Immune"},
    {"", "Locus", AllGames, "locus/involuntary",
     "Higher output makes the matching script (events 64-71) more likely to interrupt the current action "
     "while awake.\nOf the signals passing a random check, the strongest wins. 'Action latency' blocks "
     "repeats.",
     "Creature > Sensorimotor > Involuntary Action"},
    {"", "Locus", C1, "locus/gait",
     Text(kStrongestGait,
          "The original engine requires the next gait's definition for Special gaits 1-6, and a target (IT) "
          "for Special gait 7.\nThe Community Edition requires the selected gait's Gait gene instead, with a "
          "nonzero first pose."),
     "Creature > Sensorimotor > Gait"},
    {"", "Locus", C2, "locus/gait",
     Text(kStrongestGait,
          "A special gait needs a matching Gait gene.\nThe Community Edition skips genes with a zero first "
          "pose."),
     "Creature > Sensorimotor > Gait"},
    {"", "Locus", C3, "locus/gait",
     Text(kStrongestGait,
          "Without a matching Gait gene, a special gait uses the default walking poses.\nHolding hands "
          "forces the normal gait."),
     "Creature > Sensorimotor > Gait"},
    {"", "Locus", AllGames, "locus/drives",
     "Higher output gives stronger drive input to the brain.\nThe resulting behavior depends on the brain's "
     "wiring.",
     "Creature > Drive levels"},
    {"", "Locus", C2, "locus/clock",
     Text(kClockRate,
          "Zero pauses the clock. 'Clock Rate' receptors can't restart it between runs.\nBirth, new age "
          "stages and loading still update receptors."),
     "Current Organ > Clock Rate"},
    {"", "Locus", C3, "locus/clock",
     Text(kClockRate,
          "Zero pauses full organ runs, but 'Clock Rate' receptors still update and can restart it.\n\nWith "
          "metabolic fairness enabled, lowering 'Clock Rate' can't slow the body below its normal rate after "
          "birth. Only the Community Edition uses this."),
     "Current Organ > Clock Rate"},
    {"", "Locus", C2 | C3, "locus/repair",
     "Higher output repairs short-term organ damage faster, when ATP is available. It doesn't restore "
     "long-term life force.",
     "Current Organ > Repair Rate"},
    {"", "Locus", C2 | C3, "locus/injury",
     "Higher output removes more short-term life force on each organ run. The injury signal resets after "
     "it's applied.",
     "Current Organ > Injury"},
    {"", "Locus", C3, "locus/reaction",
     "Higher output speeds up the reaction, opposite to a Reaction gene's 'Rate' setting.",
     "Current Reaction"},
    {"", "Affects", C2, "", kAffectsLink, "", "affects"},
    {"", "Affects", C3, "",
     Text(kAffectsLink,
          "\nSex and 'Variant' can change the target in-game.\nThe link matches 'Switch On' stages shown in "
          "parentheses. Only the Community Edition uses them."),
     "", "affects"},
};

// Disabling drops the baseline too: a lone receptor with 'Nominal' 0.5 and no chemical gives zero,
// not 0.5. C1 has its own text, because there 'Nominal' is still set.
constexpr std::string_view kNoChemical =
    "'<nothing>' disables this receptor, including its 'Nominal'. With no enabled receptors at this "
    "attachment in the organ, the output is zero.";
constexpr std::string_view kNominal = "Sets the baseline that chemical responses raise or lower.";
// Follows the baseline text because no chemical is needed for this: a 'Nominal' of one byte step,
// about 0.004, is already above zero.
constexpr std::string_view kAgeing = "\nAgeing and death loci trigger on any value above zero.";
// Ends in the middle of a sentence, which the 'Gain' rows finish: 'about the amount' for C1 and
// C2, 'the amount' for C3. With 'Threshold' at 0.2 and a chemical at 0.5, a gain of 1.000 gives a
// response of about 0.3.
constexpr std::string_view kGain =
    "Higher values give a stronger response above 'Threshold'.\nWithout 'Digital', 1.000 (255 in byte "
    "display) gives ";
// Here the distance above 'Threshold' stops mattering. With a gain of 0.4 and a threshold of 0.2,
// chemicals at 0.3 and at 0.9 both give 0.4.
constexpr std::string_view kDigitalGain =
    "\nWith 'Digital', the response is 'Gain' itself.\nZero gives no response.";

constexpr HelpRow kResponse[] = {
    {"Chemical Information", "Chemical", C1, "chemical",
     "'<NONE>' sets 'Nominal' when this gene takes effect or the creature is loaded, then stops updating the "
     "value."},
    {"", "Chemical", C2, "chemical", kNoChemical},
    {"", "Chemical", C3, "chemical",
     Text(kNoChemical, "\nFor 'Clock Rate', that only happens when the organ clock runs.")},
    {"", "Threshold", AllGames, "threshold",
     "The chemical must exceed this concentration before the receptor responds.\nHigher values need more "
     "chemical and weaken the response unless 'Digital' is checked.\nAt 1.000 (255 in byte display), it "
     "never responds."},
    {"", "Nominal", C1, "nominal", Text(kNominal, kAgeing)},
    {"", "Nominal", C2, "nominal",
     Text(kNominal,
          "\nEnabled receptors at the same attachment in this organ average their 'Nominal' values.",
          kAgeing)},
    {"", "Nominal", C3, "nominal",
     Text(kNominal,
          "\nEnabled receptors at the same attachment in this organ average their 'Nominal' values.\n'Die if "
          "non-zero!' uses their total instead.",
          kAgeing)},
    {"", "Gain", C1 | C2, "gain", Text(kGain, "about the amount above 'Threshold'.", kDigitalGain)},
    {"", "Gain", C3, "gain", Text(kGain, "the amount above 'Threshold'.", kDigitalGain)},
    {"", "Output REDUCES with increased stimulation", AllGames, "output_reduces",
     "When checked, the response lowers the output.\nWhen unchecked, it raises it.\nThe output stays between "
     "zero and 1.000 (255 in byte display)."},
    {"", "Digital (output = nominal +/- gain if sig > threshold)", AllGames, "digital_mode",
     "When checked, any chemical concentration above 'Threshold' gives a response of 'Gain'.\nWhen "
     "unchecked, the response grows with the amount above 'Threshold'."},
};

}  // namespace

// Makes no choice of game: both tables go in whole, and the mask in each row says which games it
// is for.
void RegisterReceptorHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "ReceptorGene", kAttachment);
  AddHelpRows(store, "ReceptorGene", kResponse);
}
