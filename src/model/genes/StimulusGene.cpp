/*
 * Stores a stimulus with its four chemical changes, sums it up and checks the amounts. Limits on
 * the stimulus number and the amounts depend on the game. Chemicals stay in their stored form in
 * the gene; GetStimulusChemical translates them.
 */
#include "model/genes/StimulusGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

namespace {

constexpr ByteLimits StimulusNumbers(int game) {
  return UpTo(game == 1 ? 35 : game == 2 ? 45 : 98);
}
// Creatures 3 amounts are signed, with 124 as zero and 248 as the top.
constexpr ByteLimits Amounts(int game) {
  return ReadUpTo(game == 3 ? 248 : 255);
}

}  // namespace

template <class Self, class Codec>
void StimulusGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.stimulus, "Stimulus Type", StimulusNumbers(codec.game));
  codec.Byte(gene.significance);
  codec.Byte(gene.sensory_neuron);
  codec.Byte(gene.intensity);
  codec.Byte(gene.features);
  // Chemicals and amounts alternate in the stored gene, although they are separate arrays here.
  for (int i = 0; i < 4; ++i) {
    codec.Byte(gene.chemicals[i]);
    codec.Byte(gene.amounts[i], {"Amount ", i + 1}, Amounts(codec.game));
  }
}

std::string StimulusGene::GetSummary() const {
  return JoinText("Stimulus - Type:", stimulus, " Significance:", significance, " Neu:", sensory_neuron,
                  " Intensity:", intensity, " Features:", features);
}

bool StimulusGene::IsValid() const {
  return std::all_of(amounts.begin(), amounts.end(),
                     [limits = Amounts(GetGame())](int amount) { return limits.Hold(amount); });
}

// In Creatures 3 the bytes 0 to 107 give 148 to 255, 108 to 254 give 1 to 147, and 255 gives 0.
int GetStimulusChemical(int stored, int game) {
  if (game != 3) return stored;
  return stored == 255 ? 0 : stored < 108 ? stored + 148 : stored - 107;
}

template class GeneOf<StimulusGene>;
