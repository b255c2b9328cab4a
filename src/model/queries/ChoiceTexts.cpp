#include "model/queries/ChoiceTexts.h"

#include <algorithm>
#include <set>
#include <utility>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/GenomeFacts.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NeuronNames.h"

namespace {

struct LobeChoices {
  std::vector<std::string> texts;

  LobeChoices() = default;
  explicit LobeChoices(const Genome& genome) : texts(BuildLobeChoices(&genome, genome.GetGameVersion())) {}
};

}  // namespace

std::vector<std::string> BuildLobeChoices(const Genome* genome, const GameVersion* game) {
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
  int unwanted = 0;
  int& count = neuronCount ? *neuronCount : unwanted;
  count = 0;
  if (!genome || lobe >= 255) return {};
  std::string key;
  if (const std::vector<LobeNeurons>& lobes = GetLobeNeurons(genome);
      lobe >= 0 && lobe < static_cast<int>(lobes.size())) {
    count = lobes[lobe].count;
    key = std::to_string(lobe);
  } else if (const BrainLobeGene* gene =
                 genome->GetGame() > 2 ? FindBrainLobeByTissue(genome, lobe, forInstinct) : nullptr) {
    count = gene->width * gene->height;
    key = gene->lobe_id;
  } else {
    return {"<NOT USED>"};
  }

  const NeuronNameMap names = NeuronNameRegistry::Instance().GetLobeNeuronNames(genome->GetGame(), key);
  std::vector<std::string> choices;
  for (int neuron = 0; neuron < std::min(count, 256); ++neuron) {
    const auto name = names.find(neuron);
    const std::string number = std::to_string(neuron);
    choices.push_back(name != names.end() && !name->second.empty() ? name->second + " (" + number + ")"
                                                                   : "Neuron " + number);
  }
  return choices;
}

std::vector<std::string> BuildChemicalChoices(const GameVersion* game) {
  std::vector<std::string> choices;
  for (int chemical = 0; chemical < 256; ++chemical) {
    choices.push_back(GetChemicalName(chemical, game ? game->GetVersionNumber() : 0) + " (" +
                      std::to_string(chemical) + ")");
  }
  return choices;
}

std::vector<std::string> BuildPoseChoices(const GameVersion* game) {
  std::vector<std::string> choices{"<empty>"};
  for (int pose = 1; pose < 256; ++pose) {
    const std::string name = GetPoseName(pose, game ? game->GetVersionNumber() : 0);
    choices.push_back(name.empty() ? std::to_string(pose) : name);
  }
  return choices;
}
