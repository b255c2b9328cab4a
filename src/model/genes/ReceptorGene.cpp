/*
 * Passes a receptor's fields to the codec in stored order: the place it attaches to, the chemical,
 * three fractions and the flags. The summary is one fixed text, whatever the fields hold.
 */
#include "model/genes/ReceptorGene.h"

#include "model/genes/GeneBody.h"

template <class Self, class Codec>
void ReceptorGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.organ, "Organ Type", ReadUpTo(codec.game));  // each game knows one kind more
  codec.Byte(gene.tissue);
  codec.Byte(gene.locus);
  codec.Byte(gene.chemical);
  codec.Coded(gene.threshold, kUnit);
  codec.Coded(gene.nominal, kUnit);
  codec.Coded(gene.gain, kUnit);
  codec.Byte(gene.flags);
}

std::string ReceptorGene::GetSummary() const {
  return "Receptor gene - detects specific chemicals";
}

template class GeneOf<ReceptorGene>;
