/*
 * Supplies the choices for the inputs of an instinct and the remarks about inputs that the game
 * treats in a special way. Much depends on whether a lobe is the verb lobe: its entries are
 * actions, which ResolveInstinctVerbNeuron maps to neurons, while other lobes list their neurons
 * directly. Lobe 255 stands for an unused input.
 */
#include "model/queries/InstinctTexts.h"

#include <algorithm>
#include <set>

#include "model/core/Genome.h"
#include "model/fields/FieldFormatters.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/ChoiceTexts.h"
#include "model/vocabulary/NameTables.h"

namespace {

constexpr int kNoLobe = 255, kLastOldLobe = 7;

// Action 0 is merely a probe; what counts is whether the lobe can be resolved at all.
bool IsVerbLobe(const Genome* genome, int lobe) {
  return ResolveInstinctVerbNeuron(genome, lobe, 0).valid;
}

// Searches backwards from neuron to action by trying each action's verb neuron. The first match
// gives the name, and a neuron that belongs to no action keeps its number.
std::string NameVerbNeuron(int neuron) {
  for (int action = 0; action < static_cast<int>(C3DecisionNames.size()); ++action)
    if (GetVerbNeuron(action) == neuron) return JoinText("the verb neuron for ", C3DecisionNames[action]);
  return JoinText("verb neuron ", neuron);
}

}  // namespace

std::vector<std::string> BuildInstinctLobeChoices(const Genome* genome) {
  std::vector<std::string> choices{"<NOT USED>"};
  if (!genome) return choices;
  const std::vector<std::string>& lobes = GetLobeChoices(genome);
  // In the older games, lobe 0 is skipped and the next seven are taken, so an entry's index equals
  // its lobe number. In Creatures 3 lobe 0 follows "<NOT USED>", so the index is one higher than
  // the number. The older branch needs at least eight lobe choices.
  if (genome->GetGame() > 2)
    choices.insert(choices.end(), lobes.begin(), lobes.end());
  else
    choices.insert(choices.end(), lobes.begin() + 1, lobes.begin() + 1 + kLastOldLobe);
  return choices;
}

std::vector<std::string> BuildInstinctNeuronChoices(const Genome* genome, int lobe) {
  if (lobe == kNoLobe) return {"<NOT USED>"};
  if (!IsVerbLobe(genome, lobe)) return BuildNeuronChoices(genome, lobe, true);
  std::vector<std::string> actions;
  // The index of an entry is the action number; the verb neuron it leads to is passed along for
  // the text only.
  for (int action = 0; action < static_cast<int>(C3DecisionNames.size()); ++action)
    actions.push_back(FormatDecision(action, ResolveInstinctVerbNeuron(genome, lobe, action).verbNeuron));
  return actions;
}

int WrapInstinctNeuron(const Genome* genome, int lobe, int neuron) {
  // A count of 0 means no wrapping, be it for Creatures 3, a missing genome or an empty lobe, and
  // also keeps the remainder from dividing by zero. With 40 neurons, number 45 becomes 5.
  const int count = genome && genome->GetGame() < 3 ? CountLobeNeurons(genome, lobe, true) : 0;
  return count > 0 ? neuron % count : neuron;
}

std::string DescribeUnlistedInstinctNeuron(const Genome* genome, int lobe, int neuron) {
  if (IsVerbLobe(genome, lobe)) return FormatDecision(neuron, neuron);
  // In a lobe without neurons no number can be past the end in a useful sense, so the remark is
  // left out.
  const bool isEmpty = CountLobeNeurons(genome, lobe, true) == 0;
  return JoinText("Neuron ", neuron, isEmpty ? "" : " (past the lobe's end)");
}

std::string WarnOfLargeInputLobes(const Genome* genome, const InstinctInputs& inputs) {
  // A set, so that a lobe used by two inputs is passed on once.
  std::set<int> lobes;
  for (const auto& input : inputs)
    if (!IsVerbLobe(genome, input.lobe)) lobes.insert(input.lobe);
  return WarnOfLargeLobes(genome, lobes, true);
}

std::string WarnOfUnperceivedInputs(const Genome* genome, const InstinctInputs& inputs) {
  if (!genome || genome->GetGame() > 2) return {};
  const std::vector<LobeNeurons>& lobes = GetLobeNeurons(genome);
  const bool allPerceived = std::ranges::all_of(inputs, [&](const InstinctGene::Input& input) {
    // An unused input doesn't count against the instinct, while a lobe number beyond the genome's
    // lobes counts as not perceived.
    return input.lobe == kNoLobe || (input.lobe < lobes.size() && lobes[input.lobe].copiedToPerception);
  });
  if (allPerceived) return {};
  return genome->GetGame() == 1 ? "WARNING: Only perceptible input lobes reach Perception during dreaming."
                                : "WARNING: Non-perceptible inputs depend on the brain's connections.";
}

std::string DescribeMisreadInputs(const Genome* genome, const InstinctInputs& inputs) {
  std::string lines;
  int number = 0;
  for (const auto& input : inputs) {
    // Counted before anything is skipped, so the text names the input's own place: with the first
    // input unused, the second is still "Input 2".
    ++number;
    if (input.lobe == kNoLobe) continue;
    const VerbNeuronMapping verb = ResolveInstinctVerbNeuron(genome, input.lobe, input.neuron);
    // Nothing to report when the direct reading hits the same neuron as the mapping. A negative
    // direct neuron, below, means that the input reaches none.
    if (!verb.valid || verb.verbNeuron == verb.directNeuron) continue;
    lines += JoinText(lines.empty() ? "" : "\n", "In the original C3/DS engine, Input ", number, " adds ");
    lines +=
        verb.directNeuron < 0 ? "no input." : JoinText("input to ", NameVerbNeuron(verb.directNeuron), ".");
  }
  return lines;
}
