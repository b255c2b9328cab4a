/*
 * Checks that the lists cached for gene editors follow the lobe genes of the open genome, both
 * when lobes are added and when one changes in place.
 */
#include "EditorHost.h"
#include "model/core/GeneFactory.h"
#include "model/genes/BrainLobeGene.h"

namespace {

void AddLobe(Genome& genome, const char* id, int tissue, int width, int height) {
  auto gene = CreateGene(0, 0);
  auto& lobe = dynamic_cast<BrainLobeGene&>(*gene);
  lobe.lobe_id = id;
  lobe.tissue = static_cast<std::uint8_t>(tissue);
  lobe.width = static_cast<std::uint8_t>(width);
  lobe.height = static_cast<std::uint8_t>(height);
  genome.AddGene(std::move(gene));
}

TEST(ListCache, FollowsTheLobesOfTheGenome) {
  EditorHost host(MakePigments({0}));
  AddLobe(*host.genome, "driv", 3, 4, 5);
  AddLobe(*host.genome, "visn", 3, 10, 10);
  EXPECT_EQ(host.cache.GetLobeChoices()[3], wxS("Tissue 3: driv, visn"));
  // Tissue 3 holds visn with 10 × 10 = 100 neurons and driv with 4 × 5 = 20; the flag yields the
  // smaller count.
  EXPECT_EQ(host.cache.GetLobeNeuronCount(3), 100);
  EXPECT_EQ(host.cache.GetLobeNeuronCount(3, true), 20);
  EXPECT_EQ(host.cache.GetNeuronChoices(3).size(), 100U);
  EXPECT_EQ(host.cache.GetNeuronChoices(9)[0], wxS("<NOT USED>"));
  EXPECT_EQ(host.cache.GetPoseChoices().size(), 256U);
  EXPECT_EQ(host.cache.GetChemicalChoices().size(), 256U);

  auto& driv = host.GeneAt<BrainLobeGene>(1);
  driv.width = 5;
  // Writing the field announces nothing by itself, so the cache needs this call to see 5 × 5 = 25.
  host.genome->NotifyChanged(1);
  EXPECT_EQ(host.cache.GetLobeNeuronCount(3, true), 25);
}

}  // namespace
