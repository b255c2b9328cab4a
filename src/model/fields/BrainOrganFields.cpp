/*
 * Describes the fields of a brain organ gene, which are all exchanged as bytes and stand in one
 * group.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/BrainOrganGene.h"

using namespace FieldKinds;

void RegisterBrainOrganFields(GeneFieldRegistry& registry) {
  using G = BrainOrganGene;
  FieldTable<G> table(registry);

  table.Group("Organ");
  // ByteFraction shows byte / 255, so 51 reads 0.200 unless the settings ask for bytes; typed text
  // is taken as a whole number from 0 to 255.
  table.Add({"clock_rate", "Clockrate", "Clockrate"}, ByteFraction, Control::Spin, &G::clock_rate);
  table.Add({"lt_rate_change", "Organ vulnerability", "Organ"}, ByteFraction, Control::Spin,
            &G::lt_rate_change);
  table.Add({"life_force", "Lifeforce start value", "Lifeforce"}, ByteFraction, Control::Spin,
            &G::life_force);
  table.Add({"biotick_start_value", "Biotick start", "Biotick"}, ByteFraction, Control::Spin,
            &G::biotick_start_value);
  table.Add({"atp_damage_coefficient", "ATP Damage coeff.", "ATP"}, ByteFraction, Control::Spin,
            &G::atp_damage_coefficient);
}
