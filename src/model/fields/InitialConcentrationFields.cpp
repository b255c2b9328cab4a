/*
 * Registers a chemical and its concentration, a float from 0.0 to 1.0. Neither has ranges of its
 * own for a game, so the limits are the same everywhere.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/InitialConcentrationGene.h"

using namespace FieldKinds;

void RegisterInitialConcentrationFields(GeneFieldRegistry& registry) {
  using G = InitialConcentrationGene;
  FieldTable<G> table(registry);

  table.Group("Concentration");
  table.Add({"chemical", "Chemical", "Chem"}, Chemical, Control::Choice, &G::chemical);
  table.Add({"amount", "Concentration", "Amount"}, Float, Control::Slider, &G::amount, {0.0, 1.0});
}
