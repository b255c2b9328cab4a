/*
 * Gives an organ gene its starting values, passes its five fractions to the codec in stored order
 * and prints them.
 */
#include "model/genes/OrganGene.h"

#include <cstdlib>

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

// Byte 128 becomes about 0.502 and byte 20 about 0.078, unlike the defaults of the fields. The
// remainder is 0 to 255, so init_clock covers 0 to 1 and differs between calls.
void OrganGene::SetNewGeneValues() {
  clock_rate = life_force = zero_energy_damage = ByteToUnit(128);
  repair_rate = ByteToUnit(20);
  init_clock = ByteToUnit(std::rand() % 256);
}

template <class Self, class Codec>
void OrganGene::Body(Self& gene, Codec& codec) {
  codec.Coded(gene.clock_rate, kUnit);
  codec.Coded(gene.repair_rate, kUnit);
  codec.Coded(gene.life_force, kUnit);
  codec.Coded(gene.init_clock, kUnit);
  codec.Coded(gene.zero_energy_damage, kUnit);
}

std::string OrganGene::GetSummary() const {
  return JoinText("Organ Gene - ClockRate: ", clock_rate, ", RepairRate: ", repair_rate,
                  ", LifeForce: ", life_force, ", InitClock: ", init_clock,
                  ", ZeroEnergyDamage: ", zero_energy_damage);
}

template class GeneOf<OrganGene>;
