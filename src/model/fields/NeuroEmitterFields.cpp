/*
 * Registers a neuroemitter gene's three lobe and neuron sources, its sample rate, and four
 * emissions. Each emission is a pair of chemical and amount, registered side by side so that the
 * two stay together in the lists.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/NeuroEmitterGene.h"

using namespace FieldKinds;

namespace {

std::string FormatInputNeuron(int neuron, int lobe, const Genome* genome) {
  return FormatNeuronName(neuron, lobe, genome, false);
}

}  // namespace

void RegisterNeuroEmitterFields(GeneFieldRegistry& registry) {
  using G = NeuroEmitterGene;
  FieldTable<G> table(registry);

  table.Group("Sources");
  for (int i = 0; i < 3; ++i) {
    const std::string number = std::to_string(i + 1);
    table.AddInput(i, "Lobe " + number, "Neuron " + number, FormatInputNeuron);
  }
  table.Group("Emission");
  table.Add({"bio_tick_rate", "Sample Rate", "Sample Rate"}, Float, Control::Slider, &G::bio_tick_rate);
  table.Group("Emissions");
  for (int i = 0; i < 4; ++i) {
    const std::string number = std::to_string(i + 1);
    // Reaches into the struct in the array: "chemical1" and "amount1" are the two members of
    // emissions[0], and the fourth pair belongs to emissions[3].
    table.Add({"chemical" + number, "Chemical " + number, "Chem" + number}, Chemical, Control::Choice,
              ElementOf(&G::emissions, i, &G::Emission::chemical));
    table.Add({"amount" + number, "Amount " + number, "Amt" + number}, Float, Control::Slider,
              ElementOf(&G::emissions, i, &G::Emission::amount), {0, 1});
  }
}
