/*
 * Stores a colour bleed as two plain bytes, rotation before swap, and prints both.
 */
#include "model/genes/PigmentBleedGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

template <class Self, class Codec>
void PigmentBleedGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.rotation);
  codec.Byte(gene.swap);
}

// Rotation 128 and swap 200 give "Rotation: 128 (neutral), Swap: 200"; each value is marked on its
// own.
std::string PigmentBleedGene::GetSummary() const {
  const auto neutral = [](int value) { return value == 128 ? " (neutral)" : ""; };
  return JoinText("Pigment Bleed Gene - Rotation: ", rotation, neutral(rotation), ", Swap: ", swap,
                  neutral(swap));
}

template class GeneOf<PigmentBleedGene>;
