/*
 * Builds the texts of choice lists for lobes, neurons, chemicals and poses, where the position of
 * a text generally stands for the number in a gene. Neuron lists go through FindNeurons, which
 * settles how many neurons a lobe has and under which key their names are kept, and then through
 * NameNeurons. Lobe choices are built once for a genome and kept with its facts, while the other
 * lists are made anew on each call.
 */
#include "model/queries/ChoiceTexts.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <utility>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/GenomeFacts.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NameFiles.h"
#include "model/vocabulary/NeuronNames.h"

namespace {

// Holds the finished lobe list in the form that FactsOf can keep for a genome.
struct LobeChoices {
  std::vector<std::string> texts;

  LobeChoices() = default;
  explicit LobeChoices(const Genome& genome) : texts(BuildLobeChoices(&genome, genome.GetGameVersion())) {}
};

// The lobe of Creatures 1 and 2 that feels a stimulus, and what its list offers.
constexpr int kGeneralSenses = 5, kC1StimulusNeurons = 32, kNoNeuron = 255;

// The key for the name registry is the lobe's number where the lobe comes from the built layout,
// and its four-byte ID where it was found by tissue.
struct NeuronsOfLobe {
  int count = 0;
  std::string namesKey;
};

std::optional<NeuronsOfLobe> FindNeurons(const Genome* genome, int lobe, bool forInstinct) {
  // 255 and above name no lobe.
  if (!genome || lobe < 0 || lobe >= 255) return std::nullopt;
  const std::vector<LobeNeurons>& lobes = GetLobeNeurons(genome);
  // The layout comes first, as it also covers lobes that the engine adds without a gene. Only
  // Creatures 3 genomes go on to search by tissue.
  if (lobe < static_cast<int>(lobes.size())) return NeuronsOfLobe{lobes[lobe].count, std::to_string(lobe)};
  const BrainLobeGene* gene =
      genome->GetGame() > 2 ? FindBrainLobeByTissue(genome, lobe, forInstinct) : nullptr;
  if (!gene) return std::nullopt;
  return NeuronsOfLobe{gene->width * gene->height, gene->lobe_id};
}

std::vector<std::string> NameNeurons(const Genome& genome, const std::string& namesKey, int count) {
  const NeuronNameMap names = NeuronNameRegistry::Instance().GetLobeNeuronNames(genome.GetGame(), namesKey);
  std::vector<std::string> texts;
  for (int neuron = 0; neuron < count; ++neuron) {
    const auto name = names.find(neuron);
    const std::string number = std::to_string(neuron);
    // A missing or empty name gives "Neuron 7", a known one its name followed by "(7)".
    texts.push_back(name != names.end() && !name->second.empty() ? name->second + " (" + number + ")"
                                                                 : "Neuron " + number);
  }
  return texts;
}

}  // namespace

std::vector<std::string> BuildLobeChoices(const Genome* genome, const GameVersion* game) {
  // Without a game the list is that of Creatures 3.
  const int number = game ? game->GetVersionNumber() : 3;
  std::vector<std::string> choices(number == 1 ? 33 : number == 2 ? 256 : 255);
  for (int lobe = 0; lobe < static_cast<int>(choices.size()); ++lobe) {
    const std::string_view role = number < 3 ? C1C2LobeRoleName(lobe) : std::string_view();
    choices[lobe] = number > 2         ? "Tissue " + std::to_string(lobe) + ": "
                    : role == "Custom" ? "Lobe " + std::to_string(lobe)
                                       : std::string(role);
  }
  if (number < 3 || !genome) return choices;
  std::set<std::pair<int, std::string>> listed;
  std::set<int> named;
  // Several lobes can share a tissue, so their IDs are joined: "driv" and "decn" in tissue 3 give
  // "Tissue 3: driv, decn". `listed` drops a repeated pair of tissue and ID, and `named` tells
  // whether a comma is needed. The range check must stay first, because it guards the index.
  for (const BrainLobeGene* lobe : GenesOf<BrainLobeGene>(*genome))
    if (lobe->tissue < choices.size() && listed.emplace(lobe->tissue, lobe->lobe_id).second)
      choices[lobe->tissue] += JoinText(named.insert(lobe->tissue).second ? "" : ", ", lobe->lobe_id);
  return choices;
}

const std::vector<std::string>& GetLobeChoices(const Genome* genome) {
  static const std::vector<std::string> withoutGenome = BuildLobeChoices(nullptr, nullptr);
  return genome ? FactsOf<LobeChoices>(*genome).texts : withoutGenome;
}

std::vector<std::string> BuildNeuronChoices(const Genome* genome, int lobe, bool forInstinct,
                                            int* neuronCount) {
  const std::optional<NeuronsOfLobe> neurons = FindNeurons(genome, lobe, forInstinct);
  // Reports the full size even though the list stops at 256 texts, so a caller can tell that
  // neurons are left out.
  if (neuronCount) *neuronCount = neurons ? neurons->count : 0;
  // A lobe number that leads nowhere gets a single placeholder, but 255 and above, or no genome,
  // gets an empty list.
  if (!neurons)
    return genome && lobe < 255 ? std::vector<std::string>{"<NOT USED>"} : std::vector<std::string>();
  return NameNeurons(*genome, neurons->namesKey, std::min(neurons->count, 256));
}

int CountLobeNeurons(const Genome* genome, int lobe, bool forInstinct) {
  const std::optional<NeuronsOfLobe> neurons = FindNeurons(genome, lobe, forInstinct);
  return neurons ? neurons->count : 0;
}

std::string WarnOfLargeLobes(const Genome* genome, const std::set<int>& lobes, bool forInstinct) {
  std::string list;
  int large = 0;
  for (const int lobe : lobes) {
    const int count = CountLobeNeurons(genome, lobe, forInstinct);
    // Exactly 256 neurons still fit, as 0 to 255.
    if (count <= 256) continue;
    // `large` counts the lobes and also decides on the comma; the set hands them over in ascending
    // order.
    list += JoinText(large++ ? ", " : "", GetLobeChoices(genome)[lobe], " (", count, " neurons)");
  }
  if (large == 0) return {};
  return JoinText("Warning: The following ", large == 1 ? "lobe has" : "lobes have",
                  " more than 256 neurons: ", list,
                  ". Only neurons 0-255 can be referenced due to genome format limitations.");
}

std::vector<std::string> BuildStimulusNeuronChoices(const Genome* genome) {
  // This entry shifts the rest by one: neuron 0 is at position 1.
  std::vector<std::string> choices{"<none>"};
  const std::optional<NeuronsOfLobe> senses = FindNeurons(genome, kGeneralSenses, false);
  if (!senses) return choices;
  // Creatures 1 gets 32 entries whatever the size of its lobe. Elsewhere the list ends at neuron
  // 254, because 255 means no neuron.
  const int count = genome->GetGame() == 1 ? kC1StimulusNeurons : std::min(senses->count, kNoNeuron);
  std::ranges::move(NameNeurons(*genome, senses->namesKey, count), std::back_inserter(choices));
  return choices;
}

std::string DescribeUnlistedStimulusNeuron(const Genome* genome, int neuron) {
  const std::optional<NeuronsOfLobe> senses = FindNeurons(genome, kGeneralSenses, false);
  if (!senses) return "Neuron " + std::to_string(neuron);
  // A neuron can exist without being listed: in a Creatures 1 lobe of 40, neuron 35 gets its usual
  // text here, while 40 is past the end. Naming runs up to the wanted neuron and keeps the last
  // text.
  if (neuron < senses->count) return NameNeurons(*genome, senses->namesKey, neuron + 1).back();
  return JoinText("Neuron ", neuron, " (past the lobe's end)");
}

std::vector<std::string> BuildChemicalChoices(const GameVersion* game) {
  std::vector<std::string> choices;
  for (int chemical = 0; chemical < 256; ++chemical) {
    // The number is added to each name, so equal names remain distinct.
    choices.push_back(GetChemicalName(chemical, game ? game->GetVersionNumber() : 0) + " (" +
                      std::to_string(chemical) + ")");
  }
  return choices;
}

std::vector<std::string> BuildPoseChoices(const GameVersion* game) {
  // Takes the place of pose 0, so that position and pose number agree.
  std::vector<std::string> choices{"<empty>"};
  for (int pose = 1; pose < 256; ++pose) {
    const std::string name = GetPoseName(pose, game ? game->GetVersionNumber() : 0);
    // A pose without a name shows its bare number.
    choices.push_back(name.empty() ? std::to_string(pose) : name);
  }
  return choices;
}

std::vector<std::string> BuildPoseNumberChoices(const GameVersion* game) {
  const int number = game ? game->GetVersionNumber() : 0;
  std::vector<std::string> choices;
  // Unlike the list above, this one starts with the real pose 0 and ends with the game's own
  // count.
  for (int pose = 0; pose < PoseCount(number); ++pose)
    choices.push_back(JoinText(pose, " - ", GetPoseName(pose, number)));
  return choices;
}
