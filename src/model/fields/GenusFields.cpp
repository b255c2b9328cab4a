/*
 * Offers a genus gene's species as a choice from a list of names, and the monikers of its two
 * parents as texts with a maximum length of 32.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/GenusGene.h"

using namespace FieldKinds;

void RegisterGenusFields(GeneFieldRegistry& registry) {
  using G = GenusGene;
  FieldTable<G> table(registry);

  table.Group("Genus");
  table.AddChoice({"genus", "Species", "Species"}, GenusNames, &G::genus);
  table.Group("Lineage");
  table.Add({"mum", "Mother's Moniker", "Mum"}, Moniker, Control::Text, &G::mum).maxLength = 32;
  table.Add({"dad", "Father's Moniker", "Dad"}, Moniker, Control::Text, &G::dad).maxLength = 32;
}
