/*
 * Names the loci that a receptor or an emitter can attach to, given game, organ and tissue. LociOf
 * describes the list for a place as a row of stretches, each either a fixed table or a rule that
 * makes names from numbers. Listing, counting and single lookup all walk that same row, so they
 * agree with one another, and a locus is a position counted across the stretches. Brain neurons
 * take their names from the lobes of the genome when those are known. The remaining functions
 * convert tissue numbers and label them.
 */
#include "model/vocabulary/LocusNames.h"

#include <algorithm>

#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NameTables.h"
#include "model/vocabulary/NeuronNames.h"

namespace {

// Brain, Creatures 1 and 2.
constexpr auto kLobeEmitters =
    MakeNames("Lobe Activity", "# Loose dens/cells type 0", "# Loose dens/cells type 1");
// Position is meaning in these tables: a name's index plus the lengths of the stretches before it
// is its locus. Inserting or removing an entry would shift the names after it.
constexpr auto kLobeReceptors =
    MakeNames("Threshold", "Leakage", "Rest State", "Den(0) relax susceptibility", "Den(0) relax STW",
              "Den(0) relax LTW", "Den(0) Strength gain rate", "Den(0) Strength loss rate",
              "Den(1) relax susceptibility", "Den(1) relax STW", "Den(1) relax LTW",
              "Den(1) Strength gain rate", "Den(1) Strength loss rate");
// Creature, by tissue. Creatures 1 has the first names of a list that the later games made longer.
constexpr auto kSomaticReceptors = MakeNames("become a child", "become adolescent", "become youth",
                                             "become adult", "become old", "become senile", "die of old age");
constexpr auto kSomaticEmitters = MakeNames("Muscle energy used");
constexpr auto kReproductiveReceptors = MakeNames("Become fertile if high", "Receptive to sperm if >0",
                                                  "Chance of mutation", "Degree of mutation");
constexpr auto kOldReproductiveEmitters =
    MakeNames("I am fertile (egg / sperm ready)", "I am pregnant (egg & sperm ready)");
constexpr auto kReproductiveEmitters =
    MakeNames("I am fertile (egg/sperm ready)", "I am pregnant (egg&sperm ready)", "Become fertile if high",
              "Receptive to sperm if >0", "Chance of mutation", "Degree of mutation");
constexpr auto kImmuneReceptors = MakeNames("Die if non-zero!");
constexpr auto kImmuneEmitters = MakeNames("I'm dead (post-mortem chemistry)");
constexpr auto kOldEnvironment = MakeNames(
    "Permanently Active (255)", "I'm Asleep (255)", "Air is this cold", "Air is this hot", "Light level",
    "Crowdedness", "Ambient Radiation", "Time of day", "Season", "Air quality (0 Underwater, 190 Indoors)",
    "How steep is the slope I'm facing (UP)", "How steep is the slope I'm facing (DOWN)",
    "Speed of wind coming towards me", "Speed of wind coming from behind");
constexpr auto kEnvironment = MakeNames(
    "Permanently Active (1.0)", "I'm Asleep", "[Air coldness DEPRECATED]", "[Air hotness DEPRECATED]",
    "[Light level DEPRECATED]", "Crowdedness", "[Ambient Radiation DEPRECATED]", "[Time of day DEPRECATED]",
    "[Season DEPRECATED]", "Air quality (0 Underwater, 1 Otherwise)",
    "How steep is the slope I'm facing (UP)", "How steep is the slope I'm facing (DOWN)",
    "[Speed of wind coming towards me]", "[Speed of wind coming from behind]");
constexpr auto kWalkGait = MakeNames("<normal walk gait (DO NOT USE)>");
// Current organ and reaction.
constexpr auto kOrganReceptors = MakeNames("Clock Rate", "Repair Rate", "Injury");
constexpr auto kOrganEmitters = MakeNames("Clock Rate", "Repair Rate", "Life force");
constexpr auto kReactionLoci = MakeNames("Reaction Rate");

// A stretch of a locus list: names from a table, or one name for each number from `first` on.
struct Stretch {
  // Table uses `names`; Numbered uses `before`, `after` and `first`; LobeNeurons uses `after`.
  // StateVariables needs nothing but the count.
  enum Kind { Table, Numbered, LobeNeurons, StateVariables };

  Kind kind = Table;
  int count = 0;
  NameList names = {};
  std::string_view before = {};
  std::string_view after = {};
  int first = 0;
};
using Stretches = std::vector<Stretch>;

Stretch Names(NameList names) {
  return {Stretch::Table, static_cast<int>(names.size()), names};
}

Stretch Numbers(std::string_view before, int count, std::string_view after = {}, int first = 0) {
  // The stretch keeps views of both texts, so they must outlive it; the callers here pass
  // literals. Count 15 with `first` 1 gives "Special gait 1" to "Special gait 15".
  return {Stretch::Numbered, count, {}, before, after, first};
}

// The neurons of a lobe; cells by number when the genome isn't known.
Stretch Neurons(const LocusPlace& place) {
  const std::string_view after = place.isEmitter ? " Output" : " State";
  // In Creatures 2 these limits make the list end at locus 255: 3 + 253 for emitters, and 13 + 6 +
  // 237 for receptors.
  const int most = place.game == 1 ? 16 : place.isEmitter ? 253 : 237;
  if (!place.lobes) return Numbers("Cell(", most, place.isEmitter ? ") Output" : ") State");
  // The cast turns a negative tissue into a huge number, so it counts as a lobe that doesn't
  // exist. Such a lobe has no neurons, but the fixed loci before them remain.
  const bool exists = static_cast<std::size_t>(place.tissue) < place.lobes->size();
  const int count = exists ? std::clamp((*place.lobes)[place.tissue].count, 0, most) : 0;
  return {Stretch::LobeNeurons, count, {}, {}, after};
}

Stretches BrainLoci(const LocusPlace& place) {
  // Locus 4n + v is variable v of neuron n.
  if (place.game != 1 && place.game != 2) return {{Stretch::StateVariables, 256}};
  if (place.isEmitter) return {Names(kLobeEmitters), Neurons(place)};
  return {Names(kLobeReceptors), Numbers("Chemical ", place.game == 1 ? 4 : 6), Neurons(place)};
}

Stretches SensorimotorLoci(const LocusPlace& place) {
  if (place.isEmitter && place.game == 1) return {Names(NameList(kOldEnvironment).first(6))};
  if (place.isEmitter && place.game == 2) return {Names(kOldEnvironment)};
  // Receptors start with these. For emitters of later games the 14 environment loci go in front,
  // so "Involuntary Action 0" moves from locus 0 to 14 and the walk gait from 8 to 22.
  Stretches loci = {Numbers("Involuntary Action ", 8), Names(kWalkGait),
                    Numbers("Special gait ", place.game == 1 ? 7 : 15, {}, 1)};
  if (place.isEmitter) loci.insert(loci.begin(), Names(kEnvironment));
  return loci;
}

Stretches CreatureLoci(const LocusPlace& place) {
  const bool isOldGame = place.game == 1 || place.game == 2;
  switch (place.tissue) {
    case 0:
      return {place.isEmitter ? Names(kSomaticEmitters) : Names(kSomaticReceptors)};
    case 1:
      return {Numbers("Floating recep-emit ", isOldGame ? 8 : 32)};
    case 2:
      if (place.isEmitter)
        return {isOldGame ? Names(kOldReproductiveEmitters) : Names(kReproductiveEmitters)};
      // Creatures 1 ends after "Receptive to sperm if >0"; the two mutation loci belong to the
      // later games.
      return {Names(NameList(kReproductiveReceptors).first(place.game == 1 ? 2 : 4))};
    case 3:
      return {place.isEmitter ? Names(kImmuneEmitters) : Names(kImmuneReceptors)};
    case 4:
      return SensorimotorLoci(place);
    case 5:
      return {Names(GetDriveNames(place.game))};
    default:
      // An unknown tissue has no stretches, so its count is 0 and its names are empty.
      return {};
  }
}

Stretches LociOf(const LocusPlace& place) {
  switch (place.organ) {
    case 0:
      return BrainLoci(place);
    case 1:
      return CreatureLoci(place);
    case 2:
      return {place.isEmitter ? Names(kOrganEmitters) : Names(kOrganReceptors)};
    case 3:
      return {Names(kReactionLoci)};
    default:
      return {};
  }
}

// Lobe 0 shows the neurons of the lobes that are copied into it, one lobe after the other.
std::string GetLobeNeuronName(const LocusPlace& place, int neuron) {
  // Expects `place.lobes` to be set. That holds because Neurons makes a LobeNeurons stretch only
  // when the lobes are known.
  int lobe = place.tissue;
  int neuronThere = neuron;
  if (lobe == 0) {
    // With lobe 1 of 10 neurons and lobe 3 of 5 copied and lobe 2 not, neuron 12 skips the 10 of
    // lobe 1, passes over lobe 2 and becomes neuron 2 of lobe 3. A neuron beyond all copied lobes
    // keeps its own number in lobe 0.
    int rest = neuron;
    for (std::size_t i = 1; i < place.lobes->size(); ++i) {
      const LobeNeurons& source = (*place.lobes)[i];
      if (!source.copiedToPerception || source.count <= 0) continue;
      if (rest < source.count) {
        lobe = static_cast<int>(i);
        neuronThere = rest;
        break;
      }
      rest -= source.count;
    }
  }
  return NeuronNameRegistry::Instance().GetNeuronName(place.game, std::to_string(lobe), neuronThere);
}

// The index counts from the start of the stretch and must be below its count; the callers see to
// that.
std::string NameInStretch(const LocusPlace& place, const Stretch& stretch, int index) {
  switch (stretch.kind) {
    case Stretch::Table:
      return std::string(stretch.names[index]);
    case Stretch::Numbered:
      return std::string(stretch.before) + std::to_string(stretch.first + index) + std::string(stretch.after);
    case Stretch::StateVariables:
      // Locus 9 is variable 1 of neuron 2. Game 3 is passed outright because a place may say 0 for
      // it, and GetVariableName would then answer "Var 1" instead of the name from the file.
      return "Neuron(" + std::to_string(index / 4) + ") " + GetVariableName(index % 4, 3);
    case Stretch::LobeNeurons: {
      const std::string name = GetLobeNeuronName(place, index);
      // A neuron that has no name goes by its number within the lobe of the place, not within the
      // lobe it was copied from: "Neuron 12 State".
      return (name.empty() ? "Neuron " + std::to_string(index) : name) + std::string(stretch.after);
    }
  }
  return {};
}

}  // namespace

std::vector<std::string> GetLocusNames(const LocusPlace& place) {
  std::vector<std::string> names;
  for (const Stretch& stretch : LociOf(place)) {
    for (int i = 0; i < stretch.count; ++i) names.push_back(NameInStretch(place, stretch, i));
  }
  return names;
}

int CountLoci(const LocusPlace& place) {
  int count = 0;
  // Adds up lengths without making a name, so it costs no neuron lookups.
  for (const Stretch& stretch : LociOf(place)) count += stretch.count;
  return count;
}

std::string GetLocusName(const LocusPlace& place, int locus) {
  if (locus < 0) return {};
  for (const Stretch& stretch : LociOf(place)) {
    if (locus < stretch.count) return NameInStretch(place, stretch, locus);
    // Makes the locus relative to the next stretch. Receptor locus 20 of a Creatures 2 lobe
    // becomes 7 after the 13 fixed names and 1 after the 6 chemicals, which is neuron 1.
    locus -= stretch.count;
  }
  return {};
}

int NormalizeTissue(int organ, int tissue, int game, int lobeCount) {
  if (organ == 2 || organ == 3) return 0;
  // Tissue 12 in a brain of 10 lobes means lobe 2. An unknown lobe count of 0 leaves the tissue as
  // it is and also keeps the % from dividing by zero.
  const bool wraps = organ == 0 && (game == 1 || game == 2) && lobeCount > 0;
  return wraps ? tissue % lobeCount : tissue;
}

std::string WithRawValue(std::string_view label, int normalized, int raw) {
  std::string text(label);
  // Label "X" with 2 and 12 gives "X (12)"; with 2 and 2 it stays "X".
  return normalized == raw ? text : text + " (" + std::to_string(raw) + ")";
}

std::string GetTissueName(int organ, int tissue, int normalizedTissue,
                          std::span<const std::string> lobeLabels) {
  // These organs have no tissues, so 0 is the number in use and any other number in the gene is
  // shown behind the label.
  if (organ == 2 || organ == 3) return WithRawValue("<no tissue>", 0, tissue);
  // Without a label for the lobe, the last line names it by the number that the gene holds, not by
  // the normalized one.
  if (organ == 0 && static_cast<std::size_t>(normalizedTissue) < lobeLabels.size()) {
    return WithRawValue(lobeLabels[normalizedTissue], normalizedTissue, tissue);
  }
  if (organ == 1 && normalizedTissue < static_cast<int>(CreatureTissueNames.size())) {
    return std::string(CreatureTissueNames[normalizedTissue]);
  }
  return "Tissue " + std::to_string(tissue);
}
