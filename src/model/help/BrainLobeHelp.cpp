/*
 * Keeps the help texts for the fields of a brain lobe gene in constant tables and hands them to
 * the help registry. A row ties a label and the games it covers to field keys and a text, which
 * can be put together from shared pieces. Where the games differ, the same keys return in another
 * row with other words. The lobe and dendrite tables are passed on as they are, while the learning
 * table is first split by game, so that its C1 texts can be longer. The code keeps no state of its
 * own, and its results go into the store it's given.
 */
#include <algorithm>
#include <vector>

#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// Pieces that continue a text begin with a space and those that open one don't, as each brings its
// own spacing. Text(kInputGain, kUnusedInFirstLobes) ends with "0 blocks it. Lobes 0-5 don't use
// it." and without the space the two sentences would run together.
constexpr std::string_view kReplaceableValue = " Brain receptors can replace this value.";
constexpr std::string_view kReplaceableRate = " Brain receptors can replace the rate.";
// Holds for C1 alone. Two rows of the lobe table name it outright, and LearningRowsPerGame adds it
// to the C1 rows about learning. It follows texts on rules, rates and choices alike, so "it" has
// to fit them all.
constexpr std::string_view kUnusedInFirstLobes = " Lobes 0-5 don't use it.";
// Opens the 'Yes' texts of C1 and C2, so it may say only what holds in both. The difference comes
// after it: C1 ignores the Perception lobe's own setting, while C2 uses it for instinct inputs.
constexpr std::string_view kPerceptible =
    "Each perceptible lobe has its own block of Perception neurons, in lobe-number order. Its output raises "
    "those neurons' state when higher.";
constexpr std::string_view kPerceptionItself =
    " On the Perception lobe itself, it shifts instinct inputs from other lobes.";
constexpr std::string_view kLeftOut = " The Community Edition leaves out neurons that don't fit.";
// C1 and C2 share this opening and then differ on the 'State Rule'. The C1 text limits its advice
// to lobes 6 and up, because lobes 0-5 don't use that rule there.
constexpr std::string_view kLeakage =
    "Sets how quickly each neuron's state returns to 'Rest State' after each update. Higher values are "
    "slower, and 0 resets it at once.";
// Works together with the threshold, which is taken off the state to get the output. At a rest
// state of 60 and a threshold of 50, an idle neuron can settle at an output of 10. At a threshold
// of 60 it gives nothing, because the result has to be positive.
constexpr std::string_view kRestState =
    "Sets the state each neuron returns to at the 'Leakage rate'. If it's above 'Nominal Threshold', it can "
    "keep idle neurons active.";
// The sample values fit a factor of the setting divided by 256: 255 gives 0.996, 128 gives 0.5 and
// 0 gives 0. That's why 255 passes the input "almost" unchanged.
constexpr std::string_view kInputGain =
    "Scales each dendrite type's summed input before the 'State Rule' reads it. 255 passes it almost "
    "unchanged, 128 halves it and 0 blocks it.";

// A row with an empty first column belongs to the section named above it, so the row that opens a
// section has to stay first. No two rows cover the same field for the same game: 'Width, Height'
// has one row each for C1, C2 and C3, while 'Nominal Threshold' serves C1 and C2 with one. Spaces
// separate several keys, and a part after a slash narrows a field to one choice or flag, as in
// perceptible/yes. The first two rows have no field key and give lobe/number in the last column
// instead.
constexpr HelpRow kLobe[] = {
    {"Lobe ID", "Lobe #", C1, "",
     "Genome order determines lobe roles, with duplicated lobes numbered last. 'Switch On' and sex "
     "restrictions can change these numbers in the game.",
     "", "lobe/number"},
    {"", "Lobe #", C2, "",
     "Genome order determines lobe roles, with duplicated lobes numbered last. Sex restrictions can change "
     "these numbers in the game. The Community Edition uses only the first 255 lobes.",
     "", "lobe/number"},
    {"Definition", "Lobe ID", C3, "lobe_id",
     "Tracts find lobes by this ID. The game uses fixed IDs, such as driv (drives), attn (attention) and "
     "decn (decisions). IDs are case-sensitive. If IDs repeat, the game uses the first lobe and tracts "
     "connect to the last."},
    {"Lobe Position and Size", "X, Y", C1 | C2, "x_position y_position",
     "Positions the lobe in the 64x64 brain display without changing how the brain works. The game moves it "
     "back from the right or bottom edge before any automatic widening."},
    {"", "X, Y", C3, "x_position y_position",
     "Sets where brain viewers such as the Vat Kit draw the lobe. It doesn't affect how the brain works."},
    {"", "Width, Height", C1, "width height",
     "Lobes 1-7 are widened to fit their required inputs or outputs and become 32x32 above 1024 neurons. "
     "Perception must have room for every neuron copied into it, or the rest are left out."},
    {"", "Width, Height", C2, "width height",
     "Lobes 1-7 are widened to fit their required inputs or outputs, and Perception to fit the neurons "
     "copied into it. Lobes 0-7 become 32x32 above 1024 neurons. The Community Edition leaves out copied "
     "neurons that don't fit."},
    {"", "Width, Height", C3, "width height",
     "Only the total neuron count matters to the engine. A lobe with zero neurons isn't created. Tracts can "
     "reach any neuron, instincts and neuroemitters only 0-255, and receptors and emitters only 0-63."},
    {"Color", "Red, Green, Blue", C3, "red green blue",
     "Higher values add more of that color in brain viewers such as the Vat Kit. This doesn't affect how the "
     "brain works. Click the color bar to choose a color."},
    {"Processing", "Tissue ID", C3, "tissue",
     "Identifies this lobe to receptors, emitters, instincts and neuroemitters. If IDs repeat, instincts use "
     "the first lobe and the others the last. Instincts can't use '(none)'. Neuroemitter choices reach one "
     "tissue higher in the original engine. The Community Edition corrects this, but neuroemitters can't use "
     "254 or '(none)'."},
    {"Update Sequence", "Update Lobe", C3, "update_enabled",
     "When unchecked, the 'Update Rule' never runs and the winning neuron stays 0. Tracts and receptors can "
     "still change the neurons, but input from the game isn't processed."},
    {"", "Initialization Rule runs always", C3, "init_rule_runs_always",
     "When checked, the 'Initialization Rule' runs before each neuron's 'Update Rule' instead of once when "
     "the lobe is created. Requires 'Update Lobe'."},
    {"", "Just before, With, Just after", C3, "relative_update_time", kUpdateOrder},
    {"", "Update slot", C3, "update_at_time", kUpdateSlot},
    {"Initialization Rule", "Rule", C3, "sv_initialize_neuron",
     "Runs once for each neuron when the lobe is created, with every neuron value at zero. With "
     "'Initialization Rule runs always', it runs before the 'Update Rule' on every update instead."},
    {"Update Rule", "Rule", C3, "sv_update_neuron",
     "Runs for each neuron on every lobe update. The accumulator starts with the game input received since "
     "the last update. In attn and decn, the last neuron that either rule registers as spare wins, or neuron "
     "0 if none is registered."},
    {"Data copied to Perception Lobe?", "No", C1 | C2, "perceptible/no",
     "Dendrites can still read this lobe's output."},
    {"", "Yes", C1, "perceptible/yes",
     Text(kPerceptible,
          " Neurons that don't fit are left out. The Perception lobe's own setting is ignored.")},
    {"", "Yes", C2, "perceptible/yes", Text(kPerceptible, kPerceptionItself, kLeftOut)},
    {"", "Mutually exclusive", C1, "perceptible/exclusive",
     "Groups this lobe's copied neurons so a neuron rewiring all dendrites of one type avoids two from the "
     "same group. Stock brains use this to keep competing Drive or Verb inputs out of one concept. The "
     "Perception lobe's own setting is ignored."},
    {"", "Mutually exclusive", C2, "perceptible/exclusive",
     Text("Groups this lobe's copied neurons. Each dendrite type tries to avoid two from the same group at "
          "birth and must avoid them when rewiring all its connections. Stock brains group Drive and Verb "
          "this way.",
          kPerceptionItself, kLeftOut)},
    {"Cell Body Dynamics", "Nominal Threshold", C1 | C2, "celltype_threshold",
     Text("Each neuron outputs its state minus this value, or nothing if the result isn't positive. Higher "
          "values weaken output, and 255 silences the lobe.",
          kReplaceableValue)},
    {"", "Leakage rate", C1, "celltype_leakage",
     Text(kLeakage,
          " In lobes 6 and up, the 'State Rule' must read state to carry the relaxed value into the next "
          "update.",
          kReplaceableValue)},
    {"", "Leakage rate", C2, "celltype_leakage",
     Text(kLeakage, " The 'State Rule' must read state to carry the relaxed value into the next update.",
          kReplaceableValue)},
    {"", "Rest State", C1, "celltype_rest_state",
     Text(kRestState,
          " In lobes 6 and up, the 'State Rule' must read state to carry it into the next update.",
          kReplaceableValue)},
    {"", "Rest State", C2, "celltype_rest_state",
     Text(kRestState, " The 'State Rule' must read state to carry it into the next update.",
          kReplaceableValue)},
    {"", "Input gain lo-hi", C1, "celltype_attenuation", Text(kInputGain, kUnusedInFirstLobes)},
    {"", "Input gain lo-hi", C2, "celltype_attenuation",
     Text(kInputGain, " Lobes without dendrites don't use it.")},
    {"Cell Body", "Winner Takes All (WTA)", C1 | C2, "celltype_flags/wta",
     "After each update, only the neuron with the highest output keeps it. If several tie, the first one "
     "does. In the Decision lobe, actions that don't suit whether the creature has a target (IT) can't win."},
    {"Un-used Flags", "Flag 2, Flag 3, Flag 4", C1 | C2, "celltype_flags/2 celltype_flags/3 celltype_flags/4",
     "The game doesn't use this flag."},
    {"Neuron State Rule", "State Rule...", C1, "celltype_state_rule",
     Text("Calculates each neuron's new state every update. The rule must read state to keep the previous "
          "value. An empty rule sets state to zero and silences the lobe.",
          kUnusedInFirstLobes)},
    {"", "State Rule...", C2, "celltype_state_rule",
     "Calculates each neuron's new state every update, including in lobes without dendrites. The rule must "
     "read state to keep the previous value and any input from the game. An empty rule sets state to zero "
     "and silences the lobe."},
};

// Counting again from lobe 0 amounts to the remainder after dividing by the number of lobes. In a
// brain with 10 lobes, 'Other...' 12 reads from lobe 2.
constexpr std::string_view kSourceLobe =
    "The chosen lobe supplies input to this dendrite type. 'Other...' numbers past the last lobe count again "
    "from lobe 0.";
constexpr std::string_view kMinimum = "Sets the fewest dendrites of this type each neuron can get at birth.";
// The condition on 'Minimum #' is needed because a maximum below the minimum isn't taken as it
// stands. With a minimum of 2, a maximum of 0 doesn't turn the type off, but 0 for both does.
constexpr std::string_view kMaximum =
    "Sets the most dendrites of this type each neuron can get at birth. With 'Minimum #' also at 0, 0 gives "
    "this type no dendrites.";
constexpr std::string_view kBelowMinimum = " Below 'Minimum #', the game reads a higher value instead.";
// Says only what C1 and C2 have in common. Edges must stay out of this piece, because C1 stops a
// position there and C2 wraps it around. In a source lobe with columns 0-9, a dendrite aimed 2
// past column 9 lands on column 9 in C1 and on column 1 in C2.
constexpr std::string_view kFanout =
    "Sets how far each neuron's extra dendrites can land from its home neuron, in neurons along each axis. "
    "Home neurons are spaced evenly across the source lobe.";
// Follows a sentence that names the half with dendrites, so "the excluded neurons" are the other
// half. In a lobe of 40 neurons with the D0 split, neurons 0-19 get D0 dendrites and 20-39 read
// 255 for D0. The gain still applies after that, so a gain of 128 leaves about half of it.
constexpr std::string_view kOtherHalf =
    " The excluded neurons read full input (255) for this type before 'Input gain'. If the entire lobe has "
    "no dendrites, both types read 0.";

// A row usually names a den0_ and a den1_ key, so its text has to hold for both dendrite types.
// 'Split lobe by dtype' needs a row for each, since D0 takes the first half of the lobe and D1 the
// second. The number after wiring_flags/ picks the flag and isn't the display order: flag 6 comes
// before the two rows for flag 5. The wiring texts also depend on each other. 'Interleave' needs
// both 'Sequential dendrites' and 'Per-axis scaling', so a change to what one flag does can affect
// the texts of others.
constexpr HelpRow kDendrites[] = {
    {"Source Lobe", "Source Lobe", C1, "den0_source den1_source",
     Text(kSourceLobe, " Lobes 0-5 don't use their dendrites.")},
    {"", "Source Lobe", C2, "den0_source den1_source", kSourceLobe},
    {"Dendrite Properties", "Minimum #", C1, "den0_min den1_min",
     Text(kMinimum,
          " A neuron with none of a type can give the 'State Rule' an earlier neuron's input for that type. "
          "One with no D0 dendrites also skips its D1 input.")},
    {"", "Minimum #", C2, "den0_min den1_min",
     Text(kMinimum,
          " Without 'Split lobe by dtype', if both types allow dendrites and both minimums are 0, each "
          "neuron gets at least one of a random type. In a lobe with dendrites, a neuron with none of a type "
          "reads full input (255) for it, before 'Input gain'.")},
    {"", "Maximum #", C1, "den0_max den1_max", Text(kMaximum, kBelowMinimum)},
    {"", "Maximum #", C2, "den0_max den1_max",
     Text(kMaximum,
          " A lobe with no dendrites of either type updates as an input lobe, where both types read 0.",
          kBelowMinimum)},
    {"", "Spread", C1 | C2, "den0_spread den1_spread",
     "Sets which counts between 'Minimum #' and 'Maximum #' are likely. 'Flat' makes all equally likely, "
     "'Normal' favors the middle counts, 'Saw' the smaller ones and 'waS' the larger ones."},
    {"Initial Attachment", "Fanout", C1, "den0_fanwidth den1_fanwidth",
     Text(kFanout,
          " The first dendrite always connects to its home neuron, and 0 connects them all there. Positions "
          "past an edge stop at the edge.")},
    {"", "Fanout", C2, "den0_fanwidth den1_fanwidth",
     Text(kFanout,
          " The first dendrite stays at home unless 'Fanout dendrite 0' is checked. At 0, they all stay at "
          "home. Positions past an edge wrap around. 'Sequential dendrites' ignores this value except "
          "through 'Inset target by fanout'. Older engines use 8 for higher values.")},
    {"", "Min LTW, Max LTW", C1 | C2,
     "den0_initial_ltw_min den1_initial_ltw_min den0_initial_ltw_max den1_initial_ltw_max",
     "Sets the range of starting weights for a new connection, at birth and whenever a dendrite migrates. "
     "Higher weights pass on more of the source neuron's output. Short-term weight (STW) starts at the same "
     "value."},
    {"", "Min. Strength, Max. Strength", C1 | C2,
     "den0_initial_strength_min den1_initial_strength_min den0_initial_strength_max "
     "den1_initial_strength_max",
     "Sets the range of starting strengths for a new connection, at birth and whenever a dendrite migrates. "
     "Strength doesn't change the signal. A dendrite at 0 is loose and can migrate."},
    {"Wiring Flags (CE build 19+)", "Sequential dendrites", C2, "den0_wiring_flags/0 den1_wiring_flags/0",
     "Without 'Per-axis scaling', spreads this lobe's dendrites evenly across the source lobe, neuron by "
     "neuron. With 'Per-axis scaling', each neuron fills its own rectangle of the source row by row, "
     "repeating cells when it has more dendrites than cells in that rectangle. 'Fanout' only matters through "
     "'Inset target by fanout'. Mutually exclusive sources can move connections outside this pattern."},
    {"", "Swap destination axes", C2, "den0_wiring_flags/1 den1_wiring_flags/1",
     "Maps this lobe's neurons column by column across the source lobe instead of row by row. With 'Per-axis "
     "scaling', a neuron's row selects the source column and its column the source row. It doesn't change "
     "the connection pattern with both 'Sequential dendrites' and 'Per-axis scaling'."},
    {"", "Per-axis scaling", C2, "den0_wiring_flags/2 den1_wiring_flags/2",
     "Maps this lobe's columns across the source lobe's width and its rows across its height, from edge to "
     "edge. Without it, home neurons are spaced through the source in reading order, which can bunch them "
     "into strips. A single row or column maps to the middle."},
    {"", "Inset target by fanout", C2, "den0_wiring_flags/3 den1_wiring_flags/3",
     "Keeps home neurons at least 'Fanout' away from the source lobe's edges, so the spread doesn't wrap "
     "around. Needs 'Per-axis scaling'. It's skipped on an axis where the source isn't larger than twice "
     "'Fanout'. With 'Sequential dendrites', it shrinks the area the rectangles cover."},
    {"", "Interleave", C2, "den0_wiring_flags/4 den1_wiring_flags/4",
     "Spreads each neuron's dendrites across the source lobe at a stride instead of in one rectangle, so "
     "neighboring neurons interleave. Needs 'Sequential dendrites' and 'Per-axis scaling'. If this lobe is "
     "wider or taller than the source area left after any inset, connections can leave that area or go out "
     "of range."},
    {"", "Fanout dendrite 0", C2, "den0_wiring_flags/6 den1_wiring_flags/6",
     "Spreads the first dendrite by 'Fanout' too, instead of connecting it to the home neuron. It has no "
     "effect with 'Sequential dendrites' or a 'Fanout' of 0."},
    {"", "Split lobe by dtype (D0)", C2, "den0_wiring_flags/5",
     Text("Gives D0 dendrites only to the first half of this lobe's neurons, in reading order.", kOtherHalf)},
    {"", "Split lobe by dtype (D1)", C2, "den1_wiring_flags/5",
     Text("Gives D1 dendrites only to the second half of this lobe's neurons, in reading order.",
          kOtherHalf)},
};

// The 'Relax Susceptibility' text has this sentence written out, so new wording has to go there
// too. The rows that use this piece differ in how fast they rise: from 0 towards a rule result of
// 80, one update reaches 10 in C1, an eighth of the way, and 80 in C2.
constexpr std::string_view kWhileSusceptible = " Reinforcement only works while a dendrite is susceptible.";
// Shared by the 'Lose every' rows of both games, which reach 0 at a different pace. From a
// strength of 6 with a rule result of 3, C1 takes six steps of 1 and C2 two steps of 3.
constexpr std::string_view kLooseAtZero =
    " A dendrite that reaches 0 is loose. Its weights and susceptibility are cleared, and its neuron's state "
    "and output reset. Unchecked (0) never lowers strength.";

// How dendrites learn. In Creatures 1 the first lobes have no dendrites, which every text there adds.
constexpr HelpRow kLearning[] = {
    {"Migration Rules", "Dendrites do not migrate", C1 | C2, "den0_migration/0 den1_migration/0",
     "Even loose dendrites (strength 0) keep their connections."},
    {"", "Migrate if ANY dendrite is loose and this cell is firing", C1 | C2,
     "den0_migration/1 den1_migration/1",
     "When this neuron fires, it moves one loose dendrite to a random firing neuron of the source lobe, "
     "unless another dendrite of this type already connects there. The moved dendrite gets new starting "
     "weights and strength."},
    {"", "Migrate all dendrites if ANY is loose", C1, "den0_migration/2 den1_migration/2",
     "Chooses up to one neuron per type each update, even if it isn't firing. Requires enough firing source "
     "neurons and a pattern no firing neuron in this lobe already has. If both types use this rule, both "
     "rewire, with each type's pattern checked separately."},
    {"", "Migrate all dendrites if ANY is loose", C2, "den0_migration/2 den1_migration/2",
     "Chooses up to one neuron per type each update, even if it isn't firing. Requires enough firing source "
     "neurons and a pattern no firing neuron in this lobe already has. If both types use this rule, both "
     "rewire, with their combined pattern checked."},
    {"Atrophy and Consolidation", "Relax Susceptibility", C1 | C2, "den0_relax_sus den1_relax_sus",
     Text("Sets how quickly susceptibility fades toward zero when the Susceptibility rule doesn't raise it. "
          "Higher values are slower, and 0 clears it at once. Reinforcement only works while a dendrite is "
          "susceptible.",
          kReplaceableValue)},
    {"", "Relax STW", C1 | C2, "den0_relax_stw den1_relax_stw",
     Text("Sets how quickly short-term weight (STW) returns to long-term weight (LTW). Higher values are "
          "slower. At 0 it returns every update, so reinforcement has no lasting effect and LTW never "
          "changes.",
          kReplaceableValue)},
    {"", "LTW gain rate", C1 | C2, "den0_ltw_rate den1_ltw_rate",
     Text("Moves long-term weight (LTW) one step toward short-term weight at this interval, measured in "
          "brain updates. This can make reinforcement last. Higher values are slower. Unchecked (0) leaves "
          "LTW unchanged.",
          kReplaceableRate)},
    {"Susceptibility / Reinforcement", "Susceptibility...", C1, "den0_sus_rule den1_sus_rule",
     Text("Sets the susceptibility each dendrite moves toward every update. It rises an eighth of the way to "
          "the rule's result, or fades at 'Relax Susceptibility' when the result isn't higher.",
          kWhileSusceptible)},
    {"", "Susceptibility...", C2, "den0_sus_rule den1_sus_rule",
     Text("Raises each dendrite's susceptibility to the rule's result whenever that's higher. Otherwise it "
          "fades at 'Relax Susceptibility'.",
          kWhileSusceptible)},
    {"", "Reinforcement...", C1 | C2, "den0_reinforce_rule den1_reinforce_rule",
     "While a dendrite is susceptible, raises its short-term weight to at least its long-term weight plus "
     "the rule's result, scaled by susceptibility. An empty rule gives no reinforcement."},
    {"Back / Forward Propagation", "Back prop...", C2,
     "den0_charge_back_prop_rule den1_charge_back_prop_rule",
     "Writes the rule's result to the source neuron's leak in charge for its rules to read. The charge "
     "clears after that neuron updates. The original engine replaces the charge. The Community Edition adds "
     "to it."},
    {"", "Forward prop...", C2, "den0_charge_forward_prop_rule den1_charge_forward_prop_rule",
     "Sets this neuron's leak out charge to the rule's result, keeping the last dendrite's result for the "
     "next update. The Community Edition also lets later dendrite rules read the updated charge, including "
     "through connections from this neuron."},
    {"Strength Adjustment", "Gain every", C1 | C2, "den0_gain_strength den1_gain_strength",
     Text("Every N brain updates, raises each dendrite's strength to the 'If...' rule's result when that's "
          "higher. Unchecked (0) never raises strength.",
          kReplaceableRate)},
    {"", "Gain every: If...", C1 | C2, "den0_gain_strength_rule den1_gain_strength_rule",
     "Sets the strength that 'Gain every' raises each dendrite to. The result is a minimum strength, not a "
     "yes-or-no test. An empty rule never raises it."},
    {"", "Lose every", C1, "den0_lose_strength den1_lose_strength",
     Text("Every N brain updates, lowers each dendrite's strength by 1 while the 'If...' rule's result is "
          "above 0.",
          kLooseAtZero, kReplaceableRate)},
    {"", "Lose every", C2, "den0_lose_strength den1_lose_strength",
     Text("Every N brain updates, lowers each dendrite's strength by the 'If...' rule's result.",
          kLooseAtZero, kReplaceableRate)},
    {"", "Lose every: If...", C1, "den0_lose_strength_rule den1_lose_strength_rule",
     "'Lose every' lowers strength by 1 each time this rule's result is above 0. An empty rule never lowers "
     "it."},
    {"", "Lose every: If...", C2, "den0_lose_strength_rule den1_lose_strength_rule",
     "Sets how much 'Lose every' lowers strength each time. An empty rule never lowers it."},
};

// Gives each game its own rows, because a row shared by C1 and C2 can't carry a sentence that
// holds for C1 alone. A shared row comes out twice, first for C1 with the sentence added, then for
// C2 with its text unchanged. The 18 rows of the table become 26, with 12 for C1 and 14 for C2.
// Table order is kept, so rows without a section name still follow the row that names it.
std::vector<HelpRow> LearningRowsPerGame() {
  std::vector<HelpRow> rows;
  for (const HelpRow& row : kLearning) {
    // The two game tests are independent, since a shared row has to pass both. A row for C3 alone
    // would pass neither and drop out silently, so such rows don't belong in kLearning.
    if (row.games & C1) {
      // Only this copy is changed, as the table is constant. The reference lasts until the next
      // emplace_back, which may move the rows to new storage, so all changes to it have to come
      // before the C2 copy is added.
      HelpRow& first = rows.emplace_back(row);
      // The added sentence takes the first empty text piece, which puts it behind the words
      // already there. Every C1 row therefore has to leave a piece empty, or the search returns
      // the end position, which can't be written to. 'Lose every' fills three pieces in C1, so the
      // sentence becomes its fourth.
      first.games = C1;
      *std::ranges::find(first.text.pieces, "") = kUnusedInFirstLobes;
    }
    // Narrowing the copy to C2 matters as much as the copy itself. If it kept its C1 mark, C1
    // would have a second text for the same field, without the added sentence.
    if (row.games & C2) rows.emplace_back(row).games = C2;
  }
  return rows;
}

}  // namespace

// All three tables go under one gene name, so their field keys have to stay distinct. They do: the
// lobe table has no den0_ or den1_ keys, and the other two tables use different ones.
void RegisterBrainLobeHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "BrainLobeGene", kLobe);
  AddHelpRows(store, "BrainLobeGene", kDendrites);
  // Passing kLearning directly would lose the sentence about lobes 0-5. The vector is a temporary
  // that is gone after this statement, but the words its rows refer to are constants that last as
  // long as the program.
  AddHelpRows(store, "BrainLobeGene", LearningRowsPerGame());
}
