/*
 * Builds the help for the settings in gene headers, such as the switch-on stage, the sex limits
 * and the mutation flags, for one gene type at a time. Each setting has a table with rows for
 * named types and often a row without types for the rest. RowsForType picks the rows of a type,
 * and RegisterHeaderHelp turns them into help rows in display order. 'Switch On' goes another way:
 * SwitchOnText picks one text per game and fills gaps with a plain one. The store runs this after
 * the types' own help, because it takes the type names from there.
 */
#include <algorithm>

#include "model/help/FieldHelpStore.h"
#include "model/help/HelpBuilders.h"
#include "model/help/HelpTables.h"

using namespace HelpTables;

namespace {

// What a header field does in genes of some types, or of all that no other row of its table names.
struct TypeText {
  // Type names separated by spaces. It's empty in the row that serves types without a row of their
  // own in the same table.
  std::string_view types;
  // Flags of the games that the row holds for. A game that a type's rows leave out gets no entry,
  // except for 'Switch On', which has a plain text to fall back on.
  std::uint8_t games;
  Text text;
};

// Compares whole words instead of searching the string. Otherwise "OrganGene" would also match
// "BrainOrganGene", and "EmitterGene" would match "NeuroEmitterGene".
bool NamesType(std::string_view types, std::string_view typeName) {
  return std::ranges::count(SplitWords(types), typeName) > 0;
}

// Returns the rows that name the type or, if there are none, the rows without types. The two are
// never mixed, so a single named row hides the general text for the other games too.
// NeuroEmitterGene has only a C3 row in kCarry and therefore gets no C2 text, although the general
// row covers C2 and C3. A type that finds neither kind gets an empty list and so no entry. The
// template serves both TypeText and SexTexts, as it needs only their 'types' member.
template <class Row, std::size_t Size>
std::vector<Row> RowsForType(const Row (&table)[Size], std::string_view typeName) {
  // Both lists are gathered in one pass, so the general row can stand anywhere in its table. Rows
  // keep their table order.
  std::vector<Row> own, others;
  for (const Row& row : table) {
    if (NamesType(row.types, typeName)) own.push_back(row);
    if (row.types.empty()) others.push_back(row);
  }
  return own.empty() ? others : own;
}

// Starts on a new line, as an addition to C3 texts. Some rows that are written out in full carry
// the same sentence themselves.
constexpr std::string_view kCommunityStages =
    "\nLife stages shown with parentheses require the Community Edition.";
// Begins with a space because it follows a finished sentence. It goes with the Genus gene's C3
// texts for stage, sex, carry and variant, since each of these settings can leave a stage without
// a Genus gene.
constexpr std::string_view kNeedsGenus =
    " Appearance genes need a Genus gene that switches on at the same stage.";
// Comes after kNeedsGenus in each text that uses it, so "this setting" still means the one that
// the entry is about.
constexpr std::string_view kSpeciesIgnores = " Species selection ignores this setting.";
// For the C3 texts on sex and variant. Creatures that the gene leaves out don't have to lose the
// expression, because an earlier gene may still serve them.
constexpr std::string_view kEarlierExpression = " An earlier gene for the same expression can still apply.";
// Starts with a quoted name, so it fits after "In females, " as well as at the start of a
// sentence. "It" is the reaction that is left out. Leaving one out can affect a second reaction,
// because receptors then attach to one higher up. Only C3 rows use this.
constexpr std::string_view kOtherReaction =
    "'Current Reaction' receptors below it can instead bind to the nearest applicable reaction above them in "
    "the same organ at the same 'Switch On' stage.";
// Used for C3, where a stage without a usable Pigment gene falls back to earlier ones. In C1 and
// C2 these genes ignore 'Switch On', so there is no stage to search.
constexpr std::string_view kEarlierPigment =
    " If no Pigment genes apply at a stage, the engine searches earlier stages.";
// The same rule as kEarlierPigment, kept apart because the gene's name stands in mid-sentence.
constexpr std::string_view kEarlierPigmentBleed =
    " If no Pigment Bleed genes apply at a stage, the engine searches earlier stages.";
// Has no subject. The row supplies "the brain" first, either after "In females," or "In males," or
// as the start of a new sentence.
constexpr std::string_view kOtherBrainOrgan =
    "uses another applicable Brain Organ gene, or default values if none apply.";
// Serves twice: it starts the Appearance gene's C3 text, and it is the plain text for types and
// games that kSwitchOn doesn't cover.
constexpr std::string_view kTakesEffect = "Selects the life stage when this gene takes effect.";

// Each row covers all games, so a type gets one entry for its name. RegisterHeaderHelp files it
// under a topic key, since it has no field key to give.
constexpr TypeText kName[] = {
    {"ReactionGene", AllGames, "Labels this reaction in Orvane without changing how it works."},
    {"EmitterGene HalfLivesGene InitialConcentrationGene NeuroEmitterGene", AllGames,
     "Changing the name doesn't change what the gene does."},
    {"BrainOrganGene ReceptorGene BrainTractGene", AllGames, "This name is only used in Orvane."},
    {"", AllGames, "Names this gene in Orvane. Changing the name doesn't change what the gene does."},
};

// Mentions 'Never' because that choice would otherwise seem to switch the organ off.
constexpr std::string_view kIgnoredAtBirth = "Ignored, including 'Never'. Organs are created at birth.";
// Sets C2 and C3 apart from C1, where a new receptor replaces one that sets the same value.
constexpr std::string_view kLaterReceptors = "Earlier receptors remain active when this one switches on.";
// All four settings have to match. A later emitter that differs only in 'Chemical' leaves the
// earlier one in place.
constexpr std::string_view kLaterEmitters =
    "Replaces an earlier emitter in this organ if 'Organ', 'Tissue', 'Locus' and 'Chemical' match.";
// Ends with a full stop, as C1 and C2 use it alone while C3 adds a sentence about 'Current
// Reaction' receptors.
constexpr std::string_view kNewReaction =
    "Selects the life stage when this reaction is added to the creature's biochemistry. Earlier reactions "
    "remain active.";
// Also covers the time before the first such gene, because its absence doesn't keep chemicals
// stable but removes them at each update.
constexpr std::string_view kNewHalfLives =
    "Sets every chemical's half-life at this stage, replacing earlier values. If several switch on at the "
    "same stage, the last in genome order is used. Until a Half-Lives gene switches on, every chemical "
    "decays completely at each biochemistry update.";
// C2 doesn't use this, because there only genes set to 'Embryo' count and the concentration is set
// at birth.
constexpr std::string_view kSetsConcentration =
    "Selects the life stage when this gene sets the chemical's concentration.";
// Ends with a space, as the games go on differently: C1 and C2 with kDreamsWhileHatching, C3 with
// a sentence of its own.
constexpr std::string_view kInstinctQueue =
    "Selects the life stage when this instinct is queued for learning during dreaming. ";
// Forms the limit sentence with a number and kCanWait: " Only " + "20" + " instincts can wait at
// once." The number is 20 in C1, 256 in C2 and 255 in C3.
constexpr std::string_view kOnly = " Only ";
constexpr std::string_view kCanWait = " instincts can wait at once. Extra genes are skipped.";
constexpr std::string_view kDreamsWhileHatching =
    "Dreaming starts during incubation. Stock scripts also start it during sleep.";

// A game without a row has the plain text.
constexpr TypeText kSwitchOn[] = {
    {"OrganGene", C2 | C3, kIgnoredAtBirth},
    {"BrainLobeGene", C1,
     "Brain lobes are created at birth. Only genes set to 'Embryo' are used. Any other choice skips this "
     "lobe and renumbers the lobes after it, changing their roles and dendrite connections."},
    {"BrainLobeGene", C2, "Ignored, including 'Never'. Brain lobes are created at birth."},
    {"BrainLobeGene", C3,
     "Selects the stage when this lobe is added to the brain. Earlier tracts and instincts can't use it. "
     "Life stages shown with parentheses require the Community Edition."},
    {"BrainTractGene", C3,
     "Both lobes must exist at this stage, or the tract is never created. Lobes added later don't change its "
     "source or destination. 'Never' can still create the tract when ageing past 'Senile', just before "
     "death. Life stages shown with parentheses require the Community Edition."},
    {"ReceptorGene", C1, "Replaces any receptor already setting the same value."},
    {"ReceptorGene", C2, kLaterReceptors},
    {"ReceptorGene", C3, Text(kLaterReceptors, kCommunityStages)},
    {"EmitterGene", C1,
     "Replaces an earlier emitter reading the same source and producing the same chemical."},
    {"EmitterGene", C2, kLaterEmitters},
    {"EmitterGene", C3, Text(kLaterEmitters, kCommunityStages)},
    {"ReactionGene", C1 | C2, kNewReaction},
    {"ReactionGene", C3,
     Text(kNewReaction,
          " Only 'Current Reaction' receptors with the same stage can control it.\nLife stages shown with "
          "parentheses require the Community Edition.")},
    {"HalfLivesGene", C1 | C2, kNewHalfLives},
    {"HalfLivesGene", C3, Text(kNewHalfLives, kCommunityStages)},
    {"BrainOrganGene", C2,
     "Only genes set to 'Embryo' are used. If several apply, the last in genome order sets all the values. "
     "If none apply, the brain uses default values."},
    {"BrainOrganGene", C3, kUnusedBrainOrgan},
    {"InitialConcentrationGene", C1, kSetsConcentration},
    {"InitialConcentrationGene", C2,
     "Only genes set to 'Embryo' are used. They set the chemical's concentration at birth."},
    {"InitialConcentrationGene", C3, Text(kSetsConcentration, kCommunityStages)},
    {"NeuroEmitterGene", C3,
     "Replaces an earlier neuroemitter reading the same neurons in the same rows. Missing and unused inputs "
     "match each other. The original engine ignores neuroemitters after the first Organ gene that isn't "
     "carried and applies to the creature's sex and 'Variant'.\nLife stages shown with parentheses require "
     "the Community Edition."},
    {"InstinctGene", C1, Text(kInstinctQueue, kDreamsWhileHatching, kOnly, "20", kCanWait)},
    {"InstinctGene", C2, Text(kInstinctQueue, kDreamsWhileHatching, kOnly, "256", kCanWait)},
    {"InstinctGene", C3,
     Text(kInstinctQueue, "The stock games start dreaming at hatching and during sleep.", kOnly, "255",
          kCanWait)},
    {"PigmentGene", C1 | C2, "Pigment genes ignore 'Switch On', including 'Never'."},
    {"PigmentGene", C3,
     "Uses Pigment genes from the creature's current stage, or the nearest earlier stage with applicable "
     "genes. All three colors use the same stage."},
    {"PigmentBleedGene", C1 | C2, "Ignored, including 'Never'."},
    {"PigmentBleedGene", C3,
     "Uses genes from the creature's current stage, or the nearest earlier stage with applicable genes."},
    {"FacialExpressionGene", C3,
     "The creature starts using this gene at this life stage. It remains in use until another gene for the "
     "same expression takes effect. If several take effect together, the last in genome order takes "
     "priority. Life stages shown with parentheses require the Community Edition."},
    {"GenusGene AppearanceGene", C1 | C2, "This gene takes effect at birth, regardless of this setting."},
    {"GenusGene", C3,
     Text("Selects the life stage when this gene sets the default body sprites and parent monikers.",
          kNeedsGenus, kSpeciesIgnores)},
    {"AppearanceGene", C3, Text(kTakesEffect, " A Genus gene must also take effect at that stage.")},
};

// NeuroEmitterGene has its own row because an identical copy adds nothing. The second row
// therefore spells out the other four types instead of using kChemicalTypes, which would give
// NeuroEmitterGene two entries for one key and make the store throw.
constexpr TypeText kDuplicable[] = {
    {"NeuroEmitterGene", AllGames,
     "When checked, breeding can give an offspring an extra copy of this gene. An identical copy doesn't add "
     "another neuroemitter."},
    {"EmitterGene ReactionGene HalfLivesGene InitialConcentrationGene", AllGames,
     "When checked, breeding can give an offspring an extra copy of this gene."},
    {"", AllGames, "Allows breeding to give an offspring an extra copy of this gene."},
};

// Types that share the 'Mut.' and 'Cut' texts. A name added here counts in both tables, so it must
// not also have a row of its own there for the same games.
constexpr std::string_view kChemicalTypes =
    "EmitterGene ReactionGene HalfLivesGene InitialConcentrationGene NeuroEmitterGene";
// C1 and C2 use it alone. C3 adds the note on 'Variant', a setting that has help rows for C3 only.
constexpr std::string_view kChemicalMutates =
    "When checked, this gene's values can mutate during breeding, including 'Switch On'. 'Dup' and 'Cut' "
    "work independently.";

// BrainTractGene gets by with one row for all games, while the chemical types need two because of
// the 'Variant' note. Those two must cover C1 to C3 between them, as the general row wouldn't fill
// a gap.
constexpr TypeText kMutable[] = {
    {"BrainTractGene", AllGames,
     "Allows this gene's values, including 'Switch On', to mutate during breeding. 'Dup' and 'Cut' work "
     "independently. The Community Edition protects both 'Lobe ID' settings and 'Variant' by default."},
    {kChemicalTypes, C1 | C2, kChemicalMutates},
    {kChemicalTypes, C3, Text(kChemicalMutates, " The Community Edition protects 'Variant' by default.")},
    {"", AllGames,
     "Allows this gene's values to mutate during breeding, including its 'Switch On' setting. 'Dup' and "
     "'Cut' work independently of this checkbox."},
};

// No row has C1, so 'Degree' gets no entry there. Zero is mentioned because it doesn't rule out
// mutation, whereas clearing 'Mut.' does.
constexpr TypeText kMutability[] = {
    {"BrainOrganGene ReceptorGene BrainTractGene EmitterGene ReactionGene HalfLivesGene "
     "InitialConcentrationGene NeuroEmitterGene",
     C2 | C3,
     "Higher values increase the chance of mutation during breeding. Zero still allows mutations. Only "
     "applies when 'Mut.' is checked."},
    {"", C2 | C3,
     "Sets how often this gene's values mutate during breeding. Higher values increase the chance. Zero "
     "still allows mutations. Only applies when 'Mut.' is checked."},
};

// The two rows state one rule in two wordings, so a change to the rule belongs in both.
constexpr TypeText kRemovable[] = {
    {kChemicalTypes, AllGames, "When checked, breeding can leave this gene out of an offspring's genome."},
    {"", AllGames, "Allows breeding to leave this gene out of an offspring's genome."},
};

constexpr std::string_view kBothSexes = "Applies this gene to both sexes.";
// The second sentence matters because the limit concerns use and not breeding: a female without
// the effect can still have sons that show it.
constexpr std::string_view kOnlyMales =
    "Applies this gene only to males. Females can still inherit it and pass it to offspring.";
constexpr std::string_view kOnlyFemales =
    "Applies this gene only to females. Males can still inherit it and pass it to offspring.";
// Used for reactions and initial concentrations. The C3 reaction text goes on with what happens in
// females, which is why this one ends after a full sentence.
constexpr std::string_view kOnlyMalesShort = "Applies this gene only to males. Females can still inherit it.";
constexpr std::string_view kOnlyFemalesShort =
    "Applies this gene only to females. Males can still inherit it.";
// Follows "In females," or "In males,", so it starts with a space and a small letter. It applies
// to C1 and C2, where a missing lobe shifts those after it: without lobe 3, lobe 4 becomes lobe 3.
constexpr std::string_view kLobesRenumbered =
    " the lobes after it are renumbered, changing their roles and dendrite connections.";
// The C3 counterpart of kLobesRenumbered. kNeedsLobe says the same as a sentence of its own, with
// a capital letter.
constexpr std::string_view kTractsMissing =
    " tracts that need this lobe aren't created if no matching lobe exists.";
// Stops after "In females, " so that the row can add kGenesSkipped for C2 or kGenesMoved for C3.
constexpr std::string_view kOrganInMales = "Creates this organ only in males. In females, ";
constexpr std::string_view kOrganInFemales = "Creates this organ only in females. In males, ";
// Says "these genes" because it comes after kGenesSkipped or kGenesMoved and so means the organ's
// gene together with those that follow it.
constexpr std::string_view kFemalesInherit = " Females can still inherit these genes.";
constexpr std::string_view kMalesInherit = " Males can still inherit these genes.";
// In C2, the genes after an Organ gene depend on it and drop out together with it.
constexpr std::string_view kGenesSkipped = "following receptor, emitter and reaction genes are skipped.";
// In C3, the same genes stay in use but change their organ. If the first organ applies and the
// second doesn't, the second's genes run in the first.
constexpr std::string_view kGenesMoved =
    "following receptor, emitter and reaction genes join the preceding applicable organ, or the body if "
    "there is none.";

// One row carries the texts of three entries, because the wording for one sex mirrors that for the
// other.
struct SexTexts {
  std::string_view types;
  std::uint8_t games;
  Text male;
  Text female;
  // Filled in when a row stops after the female text. The C3 rows for GenusGene and BrainOrganGene
  // give a third text of their own.
  Text both = kBothSexes;
};

// A type named here needs a row for each game in which it should have these entries, since the
// last row no longer serves it. That's why OrganGene has a C1 row with just the general texts.
constexpr SexTexts kSexRestriction[] = {
    {"GenusGene PigmentGene PigmentBleedGene FacialExpressionGene", C1 | C2, kOnlyMales, kOnlyFemales},
    {"GenusGene", C3, Text(kOnlyMales, kNeedsGenus, kSpeciesIgnores),
     Text(kOnlyFemales, kNeedsGenus, kSpeciesIgnores), Text(kBothSexes, kNeedsGenus, kSpeciesIgnores)},
    {"PigmentGene", C3, Text(kOnlyMales, kEarlierPigment), Text(kOnlyFemales, kEarlierPigment)},
    {"PigmentBleedGene", C3, Text(kOnlyMales, kEarlierPigmentBleed),
     Text(kOnlyFemales, kEarlierPigmentBleed)},
    {"FacialExpressionGene", C3, Text(kOnlyMales, kEarlierExpression),
     Text(kOnlyFemales, kEarlierExpression)},
    {"BrainLobeGene", C1 | C2, Text(kOnlyMales, " In females,", kLobesRenumbered),
     Text(kOnlyFemales, " In males,", kLobesRenumbered)},
    {"BrainLobeGene", C3, Text(kOnlyMales, " In females,", kTractsMissing),
     Text(kOnlyFemales, " In males,", kTractsMissing)},
    {"BrainOrganGene", C1 | C2, Text(kOnlyMales, " In females, the brain ", kOtherBrainOrgan),
     Text(kOnlyFemales, " In males, the brain ", kOtherBrainOrgan)},
    {"BrainOrganGene", C3, kUnusedBrainOrgan, kUnusedBrainOrgan, kUnusedBrainOrgan},
    {"OrganGene", C1, kOnlyMales, kOnlyFemales},
    {"OrganGene", C2, Text(kOrganInMales, kGenesSkipped, kFemalesInherit),
     Text(kOrganInFemales, kGenesSkipped, kMalesInherit)},
    {"OrganGene", C3, Text(kOrganInMales, kGenesMoved, kFemalesInherit),
     Text(kOrganInFemales, kGenesMoved, kMalesInherit)},
    {"ReactionGene", C1 | C2, kOnlyMalesShort, kOnlyFemalesShort},
    {"ReactionGene", C3, Text(kOnlyMalesShort, " In females, ", kOtherReaction),
     Text(kOnlyFemalesShort, " In males, ", kOtherReaction)},
    {"InitialConcentrationGene", AllGames, kOnlyMalesShort, kOnlyFemalesShort},
    {"NeuroEmitterGene", AllGames,
     "Only males use this gene. Females keep any earlier neuroemitter and can still inherit this gene.",
     "Only females use this gene. Males keep any earlier neuroemitter and can still inherit this gene."},
    {"HalfLivesGene", AllGames,
     "Only males use this gene. Females keep their existing half-lives and can still inherit it.",
     "Only females use this gene. Males keep their existing half-lives and can still inherit it."},
    {"", AllGames, kOnlyMales, kOnlyFemales},
};

// Also starts the C3 text for Pigment genes, where the search through earlier stages follows.
constexpr std::string_view kNoEffect =
    "Prevents this gene from taking effect. Offspring can still inherit it.";
// Stands alone for Pigment Bleed genes in C2. The other rows that use it add what happens without
// the gene.
constexpr std::string_view kStillInherited = "Offspring can still inherit this gene.";
constexpr std::string_view kNeedsLobe =
    " Tracts that need this lobe aren't created if no matching lobe exists.";
// C3 adds kOtherReaction with a separate space between them, since neither text has one at the
// join.
constexpr std::string_view kCarriedReaction =
    "When checked, this reaction isn't used. Offspring can still inherit the gene.";

// No row covers C1, so this checkbox gets no entry there. The general row serves only types that
// no other row names.
constexpr TypeText kCarry[] = {
    {"OrganGene", C2,
     "Following receptor, emitter and reaction genes are also skipped. Offspring can still inherit these "
     "genes."},
    {"OrganGene", C3,
     "Following receptor, emitter and reaction genes join the preceding applicable organ, or the body if "
     "there is none. Offspring can still inherit these genes."},
    {"GenusGene", C2, kNoEffect},
    {"GenusGene", C3,
     Text("Prevents this gene from setting the default body sprites and parent monikers. Offspring can still "
          "inherit it.",
          kNeedsGenus, kSpeciesIgnores)},
    {"PigmentGene", C2, kNoEffect},
    {"PigmentGene", C3, Text(kNoEffect, kEarlierPigment)},
    {"PigmentBleedGene", C2, kStillInherited},
    {"PigmentBleedGene", C3, Text(kStillInherited, kEarlierPigmentBleed)},
    {"FacialExpressionGene", C3,
     "Doesn't disable the facial expression itself. Earlier genes for the same face can still apply. "
     "Offspring can still inherit this gene."},
    {"BrainLobeGene", C2,
     Text(kStillInherited,
          " The lobes after it are renumbered, changing their roles and dendrite connections.")},
    {"BrainLobeGene", C3, Text(kStillInherited, kNeedsLobe)},
    {"BrainOrganGene", C2, Text("Offspring can still inherit this gene. The brain ", kOtherBrainOrgan)},
    {"BrainOrganGene", C3, kUnusedBrainOrgan},
    {"ReactionGene", C2, kCarriedReaction},
    {"ReactionGene", C3, Text(kCarriedReaction, " ", kOtherReaction)},
    {"HalfLivesGene", C2 | C3,
     "When checked, existing half-lives stay in use. Offspring can still inherit this gene."},
    {"InitialConcentrationGene", C2 | C3,
     "When checked, this gene doesn't set the chemical's concentration. Offspring can still inherit it."},
    {"NeuroEmitterGene", C3,
     "When checked, this gene doesn't replace an earlier neuroemitter. Offspring can still inherit it."},
    {"EmitterGene", C2 | C3,
     "When checked, this gene is skipped. Earlier emitters can still apply. Offspring can still inherit it."},
    {"", C2 | C3, kNoEffect},
};

// Zero sets no limit, while 1 to 8 must equal the creature's own number: a gene set to 3 isn't
// used by a creature with variant 5.
constexpr std::string_view kVariants =
    "0 applies to every creature. Values 1-8 apply only to creatures assigned that variant at birth.";
// The same rule in other words, for the Genus gene and for types without a row of their own. It
// doesn't say when the variant is assigned, so the general row adds that.
constexpr std::string_view kMatchingVariant =
    "Applies this gene only to creatures with the matching expression variant (1-8). 0 applies to all "
    "variants.";

// Each row is for C3, so the other games get no entry. No type is named twice, as a second row
// would clash over the key "expression_variant".
constexpr TypeText kVariant[] = {
    {"GenusGene", C3, Text(kMatchingVariant, kNeedsGenus, kSpeciesIgnores)},
    {"OrganGene", C3,
     "0 applies to every creature. Values 1-8 require the variant assigned to the creature at birth. In "
     "other variants, following receptor, emitter and reaction genes join the preceding applicable organ, or "
     "the body if there is none."},
    {"BrainLobeGene", C3, Text(kVariants, kNeedsLobe)},
    {"BrainOrganGene", C3, kUnusedBrainOrgan},
    {"NeuroEmitterGene", C3, Text(kVariants, " Other variants keep any earlier neuroemitter.")},
    {"ReceptorGene BrainTractGene InitialConcentrationGene EmitterGene", C3, kVariants},
    {"ReactionGene", C3,
     Text("Values 1-8 restrict this reaction to creatures assigned that variant at birth. Zero applies to "
          "every creature. In other variants, ",
          kOtherReaction)},
    {"HalfLivesGene", C3, Text(kVariants, " Other variants keep their existing half-lives.")},
    {"PigmentGene", C3, Text(kVariants, kEarlierPigment)},
    {"PigmentBleedGene", C3, Text(kVariants, kEarlierPigmentBleed)},
    {"FacialExpressionGene", C3, Text(kVariants, kEarlierExpression)},
    {"", C3, Text(kMatchingVariant, " Each creature is assigned an expression variant at birth.")},
};

// Ends with an empty line, so that the row's own text starts a new paragraph.
constexpr std::string_view kReceptorOrgan =
    "Click to edit, or right-click to show in the Gene Editor. '[no organ]' means the body.\n\n";
// Closes both receptor texts. "Regular" leaves room for the C2 updates at birth, at new life
// stages and on loading.
constexpr std::string_view kReceptorsStop = "\nFailed organs stop regular receptor updates.";
constexpr std::string_view kEmitterOrgan =
    "Click an Organ gene to edit it, or right-click to show it in the Gene Editor. '[no organ]' means the "
    "body.\n\n";
// Holds for both games, so the rows add only what differs, such as the reactions that C2 also runs
// once without ATP.
constexpr std::string_view kReactionOrgan =
    "This organ runs the reaction. Regular runs need its clock to fill and enough ATP. Click to edit, or "
    "right-click to show in the Gene Editor. '[no organ]' means the body.\n\n";

// There is no general row, so only receptor, emitter and reaction genes get an 'Organ' entry, and
// only for C2 and C3. The main difference is what an excluded organ does to its genes: C2 skips
// them, and C3 moves them to the preceding organ that applies, or to the body.
constexpr TypeText kOrgan[] = {
    {"ReceptorGene", C2,
     Text(kReceptorOrgan,
          "Organs excluded by sex or carry also skip this receptor.\n\nRegular receptor updates need the "
          "organ's clock to run and enough ATP.\nBirth, new life stages and loading also update receptors "
          "without ATP.",
          kReceptorsStop)},
    {"ReceptorGene", C3,
     Text(kReceptorOrgan,
          "Organs excluded by sex, carry or 'Variant' move this receptor to the preceding applicable organ, "
          "or the body.\n\nReceptors update when the organ's clock runs, even without ATP.\n'Clock Rate' "
          "receptors also update between organ runs.",
          kReceptorsStop)},
    {"EmitterGene", C2,
     Text(kEmitterOrgan,
          "Organs excluded by sex or carry also skip this emitter.\n\nRegular emitter checks need the "
          "organ's clock to run and enough ATP.\nBirth, new life stages and loading also check emitters "
          "without ATP.\nFailed organs stop regular emitter checks.")},
    {"EmitterGene", C3,
     Text(kEmitterOrgan,
          "Organs excluded by sex, carry or 'Variant' move this emitter to the preceding applicable organ, "
          "or the body.\n\nEmitter checks need the organ's clock to run and enough ATP.\nFailed organs stop "
          "them.")},
    {"ReactionGene", C2,
     Text(kReactionOrgan,
          "Organs excluded by sex or carry also skip this reaction.\n\nBirth, new life stages and loading "
          "also run reactions with a 'Rate' below 64 once, without ATP.\nFailed organs stop regular "
          "reactions.")},
    {"ReactionGene", C3,
     Text(kReactionOrgan,
          "Organs excluded by sex, carry or 'Variant' move this reaction to the preceding applicable organ, "
          "or the body.\n\nFailed organs stop them.")},
};

// Takes the first row that names the type and has the game's flag. For OrganGene, C2 gives
// kIgnoredAtBirth, while C1 has no row and gives the plain text. RowsForType wouldn't do here,
// because it leaves a named type without text in the games that its rows don't cover.
const Text& SwitchOnText(std::string_view typeName, std::uint8_t game) {
  // Static because the function returns a reference, which must stay valid after the call. The
  // table rows last just as long.
  static constexpr Text kPlain = kTakesEffect;
  for (const TypeText& row : kSwitchOn)
    if ((row.games & game) && NamesType(row.types, typeName)) return row.text;
  return kPlain;
}

}  // namespace

// Adds the header entries of one type behind those that the type already has. The order of the
// calls below is the order of the entries. Each key must be new for this type in the games
// concerned, or the store throws.
void RegisterHeaderHelp(FieldHelpRegistry& store, std::string_view typeName) {
  std::vector<HelpRow> help;
  // Turns each row that fits the type into a help row. A caller gives either a field key or a
  // topic key and leaves the other empty.
  const auto add = [&](const auto& table, std::string_view title, std::string_view key,
                       std::string_view topic = {}) {
    for (const TypeText& row : RowsForType(table, typeName))
      help.push_back({"Gene Header", title, row.games, key, row.text, "", topic});
  };

  add(kName, "Gene name", "", "header/caption");
  // Makes one entry per game under the same key, which the store accepts because the three flags
  // don't overlap. Each type thus has a 'Switch On' text for all three games.
  for (std::uint8_t game : {C1, C2, C3})
    help.push_back({"", "Switch On", game, "switch_on", SwitchOnText(typeName, game)});
  add(kDuplicable, "Dup", "is_duplicable");
  add(kMutable, "Mut.", "is_mutable");
  add(kMutability, "Degree", "mutability_degree");
  add(kRemovable, "Cut", "is_removable");
  // Needs a loop of its own, because 'add' expects rows with a single text. The three entries hold
  // for the same games, so they must have different keys.
  for (const SexTexts& row : RowsForType(kSexRestriction, typeName)) {
    // The part before the slash is the field that the store looks up when it checks fields; "both"
    // names one value of it.
    help.push_back({"", "B", row.games, "sex_restriction/both", row.both});
    help.push_back({"", "M", row.games, "is_male_only", row.male});
    help.push_back({"", "F", row.games, "is_female_only", row.female});
  }
  add(kCarry, "Do not express (carry)", "is_ignored");
  add(kVariant, "Variant", "expression_variant");
  // Adds nothing for types that kOrgan doesn't name, as RowsForType then returns an empty list.
  add(kOrgan, "Organ", "", "header/organ");
  AddHelpRows(store, typeName, help);
}
