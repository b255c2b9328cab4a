/*
 * Checks the registry that finds help texts by gene type, key, game and target. The first test
 * fills a small registry of its own, with HasField in place of the real gene fields, and shows
 * which entries AddHelpEntry refuses. The others only read the shared instance: one counts its
 * entries, the other samples texts. Games and targets are bit masks when an entry is added but
 * plain numbers when it is looked up, with games counted from 1 and targets from 0.
 */
#include "model/help/FieldHelpStore.h"

#include <gtest/gtest.h>

#include <set>
#include <stdexcept>

#include "model/core/GeneFactory.h"

namespace {

// "tissue" is a field of every game, "variant" only of the Creatures 3 family.
bool HasField(std::string_view, std::string_view key, int game) {
  return key == "tissue" || (key == "variant" && (game == 0 || game == 3));
}

// Gives the message of the refusal, or an empty string if the entry was added. The entry is taken
// by value, so the table it comes from stays intact when it is moved on.
std::string Refusal(FieldHelpRegistry& store, FieldHelpEntry entry) {
  try {
    store.AddHelpEntry("ReceptorGene", std::move(entry));
  } catch (const std::logic_error& error) {
    return error.what();
  }
  return "";
}

}  // namespace

TEST(FieldHelpRegistry, RefusesEntriesThatContradictFieldsOrOtherEntries) {
  FieldHelpRegistry store(HasField);
  // Mask 3 is 1 + 2, so this entry covers games 1 and 2 and targets 0 and 1. The cases below
  // collide with it where both masks share a bit: 6 and 3 share game 2, for example.
  store.AddHelpEntry("ReceptorGene", {"S", "First", 3, 3, {"tissue", "tissue/brain"}, {"affects"}, "", ""});

  // Valid masks run from 1 to 7. Mask 5 means games 1 and 3, which is why "variant/1" fails there
  // for C1 but is no problem with mask 4. The first list holds keys of fields, the second keys
  // that are no fields, such as "affects".
  const struct {
    FieldHelpEntry entry;
    const char* detail;
  } cases[] = {
      {{"S", "T", 0, 0, {}, {}, "", ""}, "invalid games"},
      {{"S", "T", 8, 7, {}, {}, "", ""}, "invalid games"},
      {{"S", "T", 7, 8, {}, {}, "", ""}, "invalid targets"},
      {{"S", "T", 4, 7, {"organ/brain"}, {}, "", ""}, "no field for key organ/brain"},
      {{"S", "T", 5, 7, {"variant/1"}, {}, "", ""}, "variant/1 is not in C1"},
      {{"S", "T", 4, 7, {}, {"variant/1"}, "", ""}, "variant/1 belongs in field keys"},
      {{"S", "T", 4, 7, {"variant"}, {""}, "", ""}, "empty or repeated key "},
      {{"S", "T", 4, 7, {"variant", "variant"}, {}, "", ""}, "empty or repeated key variant"},
      {{"S", "T", 6, 6, {"tissue/brain"}, {}, "", ""}, "tissue/brain is already explained by \"First\""},
      {{"S", "T", 1, 1, {}, {"affects"}, "", ""}, "affects is already explained by \"First\""},
  };
  for (const auto& [entry, detail] : cases)
    EXPECT_EQ(Refusal(store, entry), std::string("ReceptorGene help \"T\": ") + detail);
  // The refused entries that covered game 1 and target 0 must not have left anything behind.
  EXPECT_EQ(store.FindHelpEntries("ReceptorGene", 1, 0).size(), 1u);

  // The same key for other games or for other targets is no contradiction.
  EXPECT_EQ(Refusal(store, {"S", "Other games", 4, 7, {"tissue"}, {}, "", ""}), "");
  EXPECT_EQ(Refusal(store, {"S", "Other target", 3, 4, {"tissue"}, {}, "", ""}), "");
  EXPECT_EQ(store.FindHelpEntry("ReceptorGene", "tissue", 2, 1)->title, "First");
  EXPECT_EQ(store.FindHelpEntry("ReceptorGene", "tissue", 2, 2)->title, "Other target");
  EXPECT_EQ(store.FindHelpEntry("ReceptorGene", "tissue", 3, 2)->title, "Other games");
}

TEST(FieldHelpRegistry, HoldsTheHelpOfAllGeneTypes) {
  const FieldHelpRegistry& store = FieldHelpRegistry::Instance();
  // The sets hold pointers, so an entry that serves several games or targets is counted once.
  std::set<const FieldHelpEntry*> all, header;
  for (const GeneTypeInfo& info : GetGeneTypes())
    for (int game = 1; game <= 3; ++game)
      for (int target = 0; target <= 2; ++target)
        for (const FieldHelpEntry* entry : store.FindHelpEntries(info.typeName, game, target)) {
          EXPECT_FALSE(entry->text.empty() || entry->section.empty()) << info.typeName << ' ' << entry->title;
          all.insert(entry);
          if (entry->section == "Gene Header") header.insert(entry);
        }
  // These totals change with each entry that is added or removed, so they have to be updated
  // together with the help texts.
  EXPECT_EQ(all.size(), 670u);
  EXPECT_EQ(header.size(), 292u);

  EXPECT_EQ(store.FindHelpEntries("BrainLobeGene", 1, 0).size(), 40u);
  EXPECT_EQ(store.FindHelpEntries("BrainLobeGene", 2, 0).size(), 52u);
  EXPECT_EQ(store.FindHelpEntries("BrainLobeGene", 3, 0).size(), 22u);
  // Games outside 1 to 3 and unknown gene types give an empty list and no error.
  EXPECT_TRUE(store.FindHelpEntries("BrainLobeGene", 0, 0).empty());
  EXPECT_TRUE(store.FindHelpEntries("BrainLobeGene", 4, 0).empty());
  EXPECT_TRUE(store.FindHelpEntries("NoGene", 3, 0).empty());
}

TEST(FieldHelpRegistry, FindsTheTextForTheGameAndTarget) {
  // Only the end of a text is compared, which is enough to tell variants apart: "Relax STW" in
  // game 1 goes on with a sentence about lobes 0-5 that game 2 lacks. A null title means that the
  // lookup has to find nothing.
  const struct {
    const char* type;
    const char* key;
    int game, target;
    const char* title;  // null: no help
    const char* text;   // the end of the text
  } cases[] = {
      {"BrainLobeGene", "den1_relax_stw", 1, 0, "Relax STW",
       "LTW never changes. Brain receptors can replace this value. Lobes 0-5 don't use it."},
      {"BrainLobeGene", "den1_relax_stw", 2, 0, "Relax STW",
       "LTW never changes. Brain receptors can replace this value."},
      {"BrainLobeGene", "den0_charge_back_prop_rule", 1, 0, nullptr, nullptr},
      {"BrainTractGene", "dst_no_connections", 3, 0, "Connections Per Neuron",
       "caps it at the source range's size."},
      {"StimulusGene", "sensory_neuron", 3, 0, "Reaction", "Only the Community Edition uses this."},
      {"PoseGene", "pose_string/tail_tip", 1, 0, "Tail Tip",
       "Stock C1 creatures have no tail, so this only affects breeds with tail sprites. 'X' keeps its "
       "current "
       "angle. These positions are visible only when the creature faces left or right."},
      {"ReceptorGene", "affects", 1, 0, nullptr, nullptr},
      {"EmitterGene", "locus/clock", 3, 0, "Locus",
       "For the body, it starts at 0.500 (128 in byte display)."},
      {"ReactionGene", "rate", 2, 0, "Rate", "behave the same. At 128 and above, it never reacts."},
      {"ReactionGene", "is_male_only", 3, 0, "M",
       "Females can still inherit it. In females, 'Current Reaction' receptors below it can instead bind to "
       "the "
       "nearest applicable reaction above them in the same organ at the same 'Switch On' stage."},
      {"InstinctGene", "switch_on", 2, 0, "Switch On",
       "during sleep. Only 256 instincts can wait at once. Extra genes are skipped."},
      {"OrganGene", "is_female_only", 2, 0, "F",
       "Creates this organ only in females. In males, following receptor, emitter and reaction genes are "
       "skipped. Males can still inherit these genes."},
      {"BrainOrganGene", "expression_variant", 3, 0, "Variant", "C3/DS doesn't use Brain Organ genes."},
      {"FacialExpressionGene", "drive4_weight", 3, 1, "Amount 4",
       "In byte display, 124 means zero. Lower values are negative and higher values are positive."},
      {"FacialExpressionGene", "expression_weighting", 3, 2, "Weight",
       "At 0, the expression's result is zero."},
      {"StimulusGene", "header/caption", 1, 0, "Gene name",
       "Changing the name doesn't change what the gene does."},
  };
  for (const auto& [type, key, game, target, title, text] : cases) {
    SCOPED_TRACE(std::string(type) + ' ' + key + ' ' + std::to_string(game));
    const FieldHelpEntry* entry = FieldHelpRegistry::Instance().FindHelpEntry(type, key, game, target);
    // Stops the test if only one side is null. After it, a missing entry is known to be expected
    // and can be skipped before it is used.
    ASSERT_EQ(entry == nullptr, title == nullptr);
    if (!entry) continue;
    EXPECT_EQ(entry->title, title);
    EXPECT_TRUE(entry->text.ends_with(text)) << entry->text;
  }
}
