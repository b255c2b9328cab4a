/*
 * Describes a chemical number and its amount, and shows both in the summary.
 */
#include "model/genes/InitialConcentrationGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

template <class Self, class Codec>
void InitialConcentrationGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.chemical);
  // One byte in a genome, four in the image.
  codec.Coded(gene.amount, kUnit);
}

std::string InitialConcentrationGene::GetSummary() const {
  return JoinText("Initial concentration: C", chemical, " = ", ShortNumber(amount));
}

template class GeneOf<InitialConcentrationGene>;
