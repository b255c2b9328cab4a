/*
 * Supplies the help texts for reactions, half-lives, initial concentrations and neuroemitters.
 * Each kind of gene has a constant table and a function that passes this table to the registry
 * under the gene's type name. Texts that change little from game to game are built from shared
 * pieces, above all in the reaction table, where even the name of the empty chemical depends on
 * the game.
 */
#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// How the chemical lists of the games call the empty chemical.
constexpr std::string_view kNone = "'<NONE> (0)'";
// C1 rows use the name above, and C2 and C3 rows use this one. It's the only reason why 'Reactant
// chemical' has two rows, as their texts are otherwise the same.
constexpr std::string_view kNothing = "'<nothing> (0)'";

// Proportions count only in relation to each other. With proportions of 1 and 2 and 10 units of
// each chemical, the second reactant runs out first, so at most 5 and 10 units react.
constexpr std::string_view kReactantShare =
    "Sets this reactant's amount relative to the product amounts. Higher values need more of it to make the "
    "same amount of product. The reactant that would run out first limits how much reacts.";
// Used for C1 and C2 but not for C3. A proportion of 4 is also a threshold here: 3 units of the
// chemical start no reaction.
constexpr std::string_view kReactantMinimum =
    " Nothing reacts below this proportion in byte concentration units.";
constexpr std::string_view kIgnoredWith = " Ignored with ";
constexpr std::string_view kReactant = "Selects a chemical the reaction removes. ";
// Finishes the sentence that the empty chemical's name begins, so it has to come right after that
// name. For a chemical in both slots with proportions 3 and 4, the amount is checked against 3 and
// against 4, not against 7.
constexpr std::string_view kNoReactant =
    " leaves this reactant out. With neither reactant, products are made without consuming any chemical. "
    "Using the same chemical twice checks each slot separately rather than adding their proportions.";
constexpr std::string_view kProductShare =
    "Sets this product's amount relative to the reactant amounts. Higher values make more of it from the "
    "same amount of reactants. Ignored with ";
// Stops before the unit of time, which is a biochemistry update in C1 and an organ run in C2, and
// kWrapsRound ends the sentence. If the amount wraps as a byte does, 260 becomes 4.
constexpr std::string_view kProductWraps =
    "\nIf this product slot would add more than 255 (1.000 in decimal display) in one ";
constexpr std::string_view kWrapsRound = ", the amount added wraps round to a lower value.";
constexpr std::string_view kProduct = "Selects a chemical the reaction produces. ";
// Breaks off where the empty chemical is named a second time, so a text needs that name both
// before and after this piece.
constexpr std::string_view kNoProduct = " leaves this product out. With both products ";
// With equal proportions on both sides the reaction puts back what it takes, for example 2 out and
// 2 in, yet a shortage of the chemical still limits it.
constexpr std::string_view kNoProducts =
    ", the reaction only removes its reactants. A chemical listed once on each side with equal proportions "
    "is needed but isn't used up.";
constexpr std::string_view kRate =
    "Controls how quickly reactants are used and products are made. Higher values slow the reaction. ";
// The groups match a division by 8 that drops the remainder: 8-15 give 1 and 16-23 give 2. The
// range 0-7 gives 0 and has its own sentence in the rows. C3 doesn't use this piece.
constexpr std::string_view kRateGroups =
    " Values in the same group of eight (8-15, 16-23 and so on) behave the same.";

constexpr HelpRow kReaction[] = {
    {"Reaction Details", "Reactant proportion", C1, "reactant1_proportion reactant2_proportion",
     Text(kReactantShare, kReactantMinimum, kIgnoredWith, kNone, ".")},
    {"", "Reactant proportion", C2, "reactant1_proportion reactant2_proportion",
     Text(kReactantShare, kReactantMinimum, kIgnoredWith, kNothing, ".")},
    {"", "Reactant proportion", C3, "reactant1_proportion reactant2_proportion",
     Text(kReactantShare, kIgnoredWith, kNothing, ".")},
    {"", "Reactant chemical", C1, "reactant1_chemical reactant2_chemical",
     Text(kReactant, kNone, kNoReactant)},
    {"", "Reactant chemical", C2 | C3, "reactant1_chemical reactant2_chemical",
     Text(kReactant, kNothing, kNoReactant)},
    {"", "Product proportion", C1, "product1_proportion product2_proportion",
     Text(kProductShare, kNone, ".", kProductWraps, "biochemistry update", kWrapsRound)},
    {"", "Product chemical", C1, "product1_chemical product2_chemical",
     Text(kProduct, kNone, kNoProduct, kNone, kNoProducts)},
    {"", "Product proportion", C2, "product1_proportion product2_proportion",
     Text(kProductShare, kNothing, ".", kProductWraps, "organ run", kWrapsRound)},
    {"", "Product chemical", C2, "product1_chemical product2_chemical",
     Text(kProduct, kNothing, kNoProduct, kNothing, kNoProducts)},
    {"", "Product proportion", C3, "product1_proportion product2_proportion",
     Text(kProductShare, kNothing, ".")},
    {"", "Product chemical", C3, "product1_chemical product2_chemical",
     Text(kProduct, kNothing, kNoProduct, kNothing, kNoProducts,
          "\n\nWith metabolic fairness enabled, this reaction can be blocked if it contributes to ATP "
          "production without food. Only the Community Edition uses this.")},
    {"Reaction Rate", "Rate", C1, "rate",
     Text(kRate, "At 0-7, the reaction converts all it can at each biochemistry update.", kRateGroups)},
    {"", "Rate", C2, "rate",
     Text(kRate, "At 0-7, the reaction converts all it can each time the organ runs.", kRateGroups,
          " At 128 and above, it never reacts.")},
    {"", "Rate", C3, "rate",
     Text(kRate,
          "At 0, half the available amount reacts each organ run. At 172 and above, nothing reacts. 'Current "
          "Reaction' receptors can replace this rate.")},
};

constexpr std::string_view kSlowerDecay = "Higher values slow natural decay. ";

// The C1 and C2 'Half-life' text repeats the sentence about groups of eight from kRateGroups in
// its own words, so a correction has to be made in both places.
constexpr HelpRow kHalfLives[] = {
    {"Half Lives", "Chemical", AllGames, "half_lives",
     "One Half-Lives gene sets a separate natural decay rate for every chemical. You don't need a gene per "
     "chemical."},
    {"", "Half-life", C1 | C2, "half_life",
     Text(kSlowerDecay,
          "At 0-7, the chemical decays completely at each biochemistry update. Values in the same group of "
          "eight (8-15, 16-23 and so on) behave the same.")},
    {"", "Half-life", C3, "half_life",
     Text(kSlowerDecay,
          "At 0, the chemical decays completely at each biochemistry update. At 172 and above, natural decay "
          "stops.")},
};

constexpr std::string_view kChangesLater = " Natural decay and other genes can change it afterwards.";

// C2 has its own 'Concentration' row because the gene acts at birth there, not when it switches
// on. If two genes set one chemical to 50 and then 80 at the same stage, 80 remains.
constexpr HelpRow kInitialConcentration[] = {
    {"Chemical Information", "Chemical", AllGames, "chemical",
     "Selects the chemical whose concentration this gene sets. If several genes set the same chemical at the "
     "same stage, the last in genome order is used."},
    {"", "Concentration", C1 | C3, "amount",
     Text("Sets the chemical to this concentration when the gene switches on, replacing its current level.",
          kChangesLater)},
    {"", "Concentration", C2, "amount",
     Text("Sets the chemical to this concentration at birth.", kChangesLater)},
};

// The 'Neuron' and 'Amount' texts describe one product from two sides and have to agree. An amount
// of 0.5 with input states of 1.0, 0.5 and 0.5 adds 0.125 per reading.
constexpr HelpRow kNeuroEmitter[] = {
    {"When this is true: (lobe/cell)", "Lobe", C3, "lobe1 lobe2 lobe3",
     "Selects the brain lobe this input reads. If several lobes share a 'Tissue ID', it uses the last one "
     "created by the time this gene switches on. Lobes created later aren't used.\n\nThe original engine "
     "reads one tissue number higher, and '<NOT USED>' can read '(none)'. The Community Edition reads the "
     "selected tissue and leaves out '<NOT USED>' or missing lobes."},
    {"", "Neuron", C3, "neuron1 neuron2 neuron3",
     "Multiplies each 'Amount' by this neuron's state (variable 0) and the other input states. Any zero "
     "state stops the release, and a negative product removes chemicals. If lobes share a 'Tissue ID', the "
     "displayed neuron names may come from a different lobe. A neuron past the target lobe's end normally "
     "stops the release in the original engine. The Community Edition leaves that input out."},
    {"Chemicals Emitted", "Chemical", C3, "chemical1 chemical2 chemical3 chemical4",
     "'<nothing>' disables this output. With metabolic fairness enabled, this output can be blocked if it "
     "supplies ATP without food, directly or through reactions. Only the Community Edition uses this."},
    {"", "Amount", C3, "amount1 amount2 amount3 amount4",
     "Adds this much concentration per reading when all input states are 1.000. States closer to zero reduce "
     "the change. With no inputs used, the Community Edition adds the full amount."},
    {"Clock Rate", "Sample Rate", C3, "bio_tick_rate",
     "Higher values make it read the inputs more often. Zero stops this neuroemitter's chemical changes. A "
     "neuron state that rises and falls between readings is missed."},
};

}  // namespace

// The four functions share nothing but the store they're given, so none relies on another having
// run. The gene name is plain text, so the compiler won't notice a misspelled one.
void RegisterReactionHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "ReactionGene", kReaction);
}
void RegisterHalfLivesHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "HalfLivesGene", kHalfLives);
}
void RegisterInitialConcentrationHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "InitialConcentrationGene", kInitialConcentration);
}
void RegisterNeuroEmitterHelp(FieldHelpRegistry& store) {
  AddHelpRows(store, "NeuroEmitterGene", kNeuroEmitter);
}
