/*
 * Registers the five rates and levels of an organ gene, all floats on sliders. The order of the
 * calls is the order in which the lists give them.
 */
#include "model/fields/FieldTable.h"
#include "model/fields/GeneFieldTables.h"
#include "model/genes/OrganGene.h"

using namespace FieldKinds;

void RegisterOrganFields(GeneFieldRegistry& registry) {
  using G = OrganGene;
  FieldTable<G> table(registry);

  table.Group("Timing");
  table.Add({"clock_rate", "Clockrate", "Clockrate"}, Float, Control::Slider, &G::clock_rate);
  table.Group("Maintenance");
  table.Add({"repair_rate", "Organ vulnerability", "Organ"}, Float, Control::Slider, &G::repair_rate);
  table.Add({"life_force", "Lifeforce start value", "Lifeforce"}, Float, Control::Slider, &G::life_force);
  // Names the first group again, so the field that follows shares it with "clock_rate" although
  // the maintenance fields stand between them in the lists.
  table.Group("Timing");
  table.Add({"init_clock", "Biotick start", "Biotick"}, Float, Control::Slider, &G::init_clock);
  table.Group("Damage");
  table.Add({"zero_energy_damage", "ATP Damage coeff.", "ATP"}, Float, Control::Slider,
            &G::zero_energy_damage);
}
