/*
 * Registers the rotation and swap of a pigment bleed gene, two plain bytes with the same limits in
 * every game.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/PigmentBleedGene.h"

using namespace FieldKinds;

void RegisterPigmentBleedFields(GeneFieldRegistry& registry) {
  using G = PigmentBleedGene;
  FieldTable<G> table(registry);

  table.Group("Transform");
  table.Add({"rotation", "Rotation", "Rot"}, Byte, Control::Spin, &G::rotation);
  table.Add({"swap", "Swap", "Swap"}, Byte, Control::Spin, &G::swap);
}
