/*
 * Registers an instinct gene's three lobe and neuron inputs, the action it concerns, and the drive
 * and amount of its reinforcement. How an input or amount reads depends on the gene's genome or
 * game, so the formatters here look at more than the bare value.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/InstinctGene.h"
#include "model/queries/BrainLobes.h"

using namespace FieldKinds;

namespace {

// The verb lobe's input is an action, which the game gives to a neuron of another number.
std::string FormatInputNeuron(int neuron, int lobe, const Genome* genome) {
  // Lobe 255 skips the verb look-up. For other lobes a valid mapping gives a text made of both the
  // action and its neuron; without one the ordinary neuron name is used.
  if (lobe != 255) {
    const VerbNeuronMapping verb = ResolveInstinctVerbNeuron(genome, lobe, neuron);
    if (verb.valid) return FormatDecision(neuron, verb.verbNeuron);
  }
  return FormatNeuronName(neuron, lobe, genome, true);
}

// Older games have amounts from 0 to 1 and show them plainly; in Creatures 3 they can be negative,
// so the sign matters.
std::string FormatAmount(const std::any& value, const Gene* gene) {
  return IsOldGame(gene) ? FormatFloat(value, gene) : FormatSignedAmount(value, gene);
}

}  // namespace

void RegisterInstinctFields(GeneFieldRegistry& registry) {
  using G = InstinctGene;
  FieldTable<G> table(registry);

  table.Group("Inputs");
  for (int i = 0; i < 3; ++i) {
    const std::string input = "Input " + std::to_string(i + 1);
    table.AddInput(i, input + " Lobe", input + " Neuron", FormatInputNeuron);
  }
  table.Group("Action");
  table.Add({"decision_script", "Action", "Action"}, Decision, Control::Choice, &G::decision_script)
      .gameRanges = {{1, 1, 0, 15}, {2, 2, 0, 16}};
  table.Group("Reinforcement");
  table.Add({"reinforcement_drive", "Reinforcement Drive", "Drive"}, Drive, Control::Choice,
            &G::reinforcement_drive);
  // The general range of -1 to 1 is left for Creatures 3, as the row below covers games 1 and 2
  // only.
  table
      .Add({"reinforcement_amount", "Reinforcement Amount", "Amount"}, Float.ShownBy(FormatAmount),
           Control::Slider, &G::reinforcement_amount, {-1.0, 1.0})
      .gameRanges = {{1, 2, 0.0, 1.0}};
  table.Group("UI");
  table.AddHeading({"lobe", "Lobe", "Lobe"}, "Lobe");
  table.AddHeading({"neuron", "Neuron", "Neuron"}, "Neuron");
}
