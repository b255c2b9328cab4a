/*
 * Reads, writes, checks and describes the appearance gene, whose limits and genome length depend
 * on the game.
 */
#include "model/genes/AppearanceGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/NameTables.h"

namespace {

constexpr ByteLimits Regions(int game) {
  return UpTo(game == 3 ? 5 : 4);
}
constexpr ByteLimits Varieties(int game) {
  return UpTo(game == 1 ? 9 : game == 2 ? 25 : 254);
}
constexpr ByteLimits kGenera = UpTo(4);

}  // namespace

template <class Self, class Codec>
void AppearanceGene::Body(Self& gene, Codec& codec) {
  codec.Byte(gene.region, "Body Region", Regions(codec.game));
  codec.Byte(gene.variety, "Visual Variety", Varieties(codec.game));
  // The image holds the genus for each game, but a Creatures 1 genome has no byte for it. Reading
  // one sets 0, so no earlier genus stays in the gene.
  if (Codec::kImage || codec.game > 1) {
    codec.Byte(gene.genus, "Creature Genus", kGenera);
  } else if constexpr (Codec::kReads) {
    gene.genus = 0;
  }
}

int AppearanceGene::GetBodyLength() const {
  return GetGame() == 1 ? 2 : 3;
}

std::string AppearanceGene::GetSummary() const {
  return JoinText("Appearance Gene - Region: ", NameAt(BodyRegionNames, region, "Unknown"), " (", region, ")",
                  ", Variety: ", variety, ", Genus: ", genus);
}

bool AppearanceGene::IsValid() const {
  // The genus is checked for Creatures 1 as well.
  return Regions(GetGame()).Hold(region) && Varieties(GetGame()).Hold(variety) && kGenera.Hold(genus);
}

// Body is defined only in this file, so the base class that uses it is instantiated here.
template class GeneOf<AppearanceGene>;
