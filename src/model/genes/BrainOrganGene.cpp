/*
 * Describes the five bytes of a brain organ's settings for reading and writing, and gives a new
 * gene a random start value for its biotick.
 */
#include "model/genes/BrainOrganGene.h"

#include <mutex>
#include <random>

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

namespace {

// Genes are made on the loading thread as well as on the main one.
std::uint8_t DrawByte() {
  static std::mutex mutex;
  static std::mt19937 generator{std::random_device{}()};
  // Held until the draw is done, since each draw changes the shared generator.
  const std::lock_guard lock(mutex);
  // The distribution draws an int because the standard does not allow byte types here; the range
  // makes the cast lossless.
  return static_cast<std::uint8_t>(std::uniform_int_distribution<int>(0, 255)(generator));
}

}  // namespace

BrainOrganGene::BrainOrganGene() : biotick_start_value(DrawByte()) {}

template <class Self, class Codec>
void BrainOrganGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.clock_rate);
  codec.Byte(gene.lt_rate_change);
  codec.Byte(gene.life_force);
  codec.Byte(gene.biotick_start_value);
  codec.Byte(gene.atp_damage_coefficient);
}

std::string BrainOrganGene::GetSummary() const {
  return JoinText("Brain Organ: ClockRate=", clock_rate, ", LTRate=", lt_rate_change,
                  ", LifeForce=", life_force, ", Biotick=", biotick_start_value,
                  ", ATP=", atp_damage_coefficient);
}

template class GeneOf<BrainOrganGene>;
