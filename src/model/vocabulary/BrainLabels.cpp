/*
 * Turns coded numbers and lobe IDs into words by looking them up in fixed tables. A value without
 * an entry gets a fallback text, so callers always have something to show. Life stages are wrapped
 * first where the game calls for it, and the name then carries the raw number as well.
 */
#include "model/vocabulary/BrainLabels.h"

#include "model/vocabulary/NameTables.h"

namespace {

// The position in each of these lists is the coded value, so entries can't be reordered: lobe 0 is
// perception and lobe 7 attention.
constexpr auto kLobeRoles =
    MakeNames("Perception i/ps", "Drive i/ps", "Stim source i/ps", "Verb i/ps", "Noun i/ps",
              "General Sensory i/ps", "Decision o/ps", "Attention/Seek o/ps");
// Runs parallel to kLobeRoles and must keep the same order.
constexpr auto kRoleDescriptions =
    MakeNames("Perceptible i/ps (ENOUGH NEUS FOR ALL PERCEPTIBLE LOBES)", "Drive i/ps (16)",
              "Stim source i/ps (40)", "Verb i/ps (16)", "Noun i/ps (40)", "General Sensory i/ps (32)",
              "Decision o/ps (16)", "Attention/Seek o/ps (40)");
constexpr auto kSpreads = MakeNames("Flat", "Normal", "Saw", "waS");
constexpr auto kMigrations =
    MakeNames("Dendrites do not migrate", "Migrate if ANY dendrite is loose and this cell is firing",
              "Migrate all dendrites if ANY is loose");

// Both views point at string literals, so the text that DescribeLobeId returns stays valid for the
// whole run.
struct LobeDescription {
  std::string_view id;
  std::string_view text;
};
constexpr LobeDescription kLobeDescriptions[] = {
    {"verb", "Verb (input)"},       {"noun", "Noun (input)"},
    {"smel", "Smell (input)"},      {"visn", "Vision (input)"},
    {"driv", "Drive (input)"},      {"detl", "Detail (input)"},
    {"situ", "Situation (input)"},  {"forf", "Friends and Foe (input)"},
    {"attn", "Attention (output)"}, {"decn", "Decision (output)"},
    {"comb", "Combination"},        {"prox", "Proximity"},
    {"resp", "Response"},           {"stim", "Stimulus"}};

}  // namespace

std::string_view C1C2LobeRoleName(int lobeNumber) {
  return NameAt(kLobeRoles, lobeNumber, "Custom");
}

std::string_view DescribeC1C2LobeRole(int game, int lobeNumber) {
  // The Creatures 2 cases come before the table, which would give 16 drive neurons instead of 17
  // and call lobe 8 an interneuron lobe.
  if (game == 2 && lobeNumber == 1) return "Drive i/ps (17)";
  if (game == 2 && lobeNumber == 5) return "General Sensory i/ps (32, 34 in the Community Edition)";
  if (game == 2 && lobeNumber == 8) return "Concept lobe (instincts)";
  return NameAt(kRoleDescriptions, lobeNumber, "Interneuron lobe");
}

std::string_view DendriteSpreadName(int spread) {
  return NameAt(kSpreads, spread, "Unknown");
}

std::string_view DendriteMigrationName(int rule) {
  return NameAt(kMigrations, rule, "Unknown");
}

std::string_view DescribeLobeId(std::string_view lobeId) {
  for (const LobeDescription& lobe : kLobeDescriptions) {
    // The whole ID has to match, upper and lower case included.
    if (lobe.id == lobeId) return lobe.text;
  }
  return "user defined lobe";
}

int WrapLifeStage(int game, int switchOn) {
  constexpr int count = static_cast<int>(LifeStageNames.size());
  // The comparison is strict: the count itself stays, one more becomes 1, and twice the count
  // becomes 0.
  return game > 2 && switchOn > count ? switchOn % count : switchOn;
}

std::string GetLifeStageName(int game, int switchOn) {
  const int stage = WrapLifeStage(game, switchOn);
  const std::string_view name = NameAt(GetLifeStageNames(game), stage);
  const std::string number = std::to_string(switchOn);
  // A stage without a name is one that no creature reaches, so the gene is shown as never
  // switching on, with its raw value.
  if (name.empty()) return "Never (" + number + ")";
  // The number is added only when wrapping changed it, so that two genes with the same stage but
  // different bytes can be told apart.
  return stage == switchOn ? std::string(name) : std::string(name) + " (" + number + ")";
}
