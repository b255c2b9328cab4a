/*
 * Describes an emitter's eight bytes in a genome, checks the organ and rate against the limits
 * used for reading, and sums the gene up in one line.
 */
#include "model/genes/EmitterGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

namespace {

// Creatures 1 reads 2 as another value, but every game is given up to 2.
constexpr ByteLimits OrganTypes(int game) {
  // The first pair limits reading, the second writing: in game 1 an organ of 2 fails IsValid but
  // is still written as 2.
  return {0, game == 1 ? 1 : 2, 0, 2};
}
// A rate of 0 is written to a genome as 1.
constexpr ByteLimits kRates = Between(1, 255);

}  // namespace

template <class Self, class Codec>
void EmitterGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.organ, "Organ Type", OrganTypes(codec.game));
  codec.Byte(gene.tissue);
  codec.Byte(gene.locus);
  codec.Byte(gene.chemical);
  codec.Coded(gene.threshold, kUnit);
  codec.Byte(gene.rate, "Rate Codon", kRates);
  codec.Coded(gene.gain, kUnit);
  codec.Byte(gene.flags);
}

std::string EmitterGene::GetSummary() const {
  return JoinText("Emitter Gene - Organ: ", organ, ", Tissue: ", tissue, ", Locus: ", locus,
                  ", Chem: ", chemical, ", Threshold: ", threshold, ", RateCodon: ", rate, ", Gain: ", gain,
                  ", Flags: ", flags);
}

bool EmitterGene::IsValid() const {
  return OrganTypes(GetGame()).Hold(organ) && kRates.Hold(rate);
}

template class GeneOf<EmitterGene>;
