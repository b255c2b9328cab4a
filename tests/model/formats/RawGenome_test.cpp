/*
 * Checks the two views of a genome that work on its bytes: the scan for gene markers, and the map
 * of bytes that mutation may change. The scan runs on short texts with markers in awkward places.
 * The map is built from a Genome by saving it first, so its offsets are positions in savedBytes,
 * and a genome that can't be saved gives an error instead of sites.
 */
#include "model/formats/RawGenome.h"

#include <gmock/gmock.h>

#include "model/core/GeneFactory.h"
#include "model/formats/MutationSites.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

namespace {

using ::testing::ElementsAre;
using namespace std::string_view_literals;

// The search includes its start, so 2 finds the marker at 2 and 3 misses it. A start near the
// largest number must not wrap around to the front when the marker's length is added.
TEST(RawGenome, FindsGeneStartsAsTheEngineDoes) {
  EXPECT_EQ(FindNextGeneMarker(ToBytes("xxgene"), 2), 2u);
  EXPECT_EQ(FindNextGeneMarker(ToBytes("xxgene"), 3), kNoMarker);
  EXPECT_EQ(FindNextGeneMarker(ToBytes("gen"), ~std::uint64_t{1}), kNoMarker);
  // The last entry is where the last gene stops: the 'gend', or the size of the text if there is
  // none, 9 here and 26 below.
  EXPECT_THAT(FindGeneStarts(ToBytes("no marker"), 0, 12), ElementsAre(9));
  EXPECT_THAT(FindGeneStarts(ToBytes("gend"), 0, 12), ElementsAre(0));
  EXPECT_THAT(FindGeneStarts(ToBytes("genexxxxxxxxgene12345678--"), 0, 12), ElementsAre(0, 12, 26));
}

TEST(RawGenome, ListsGenesWithTheirPlaceInTheEnginesWalk) {
  // The second marker stands in the header of the first gene: the engine steps over it.
  const Bytes bytes = ToBytes("dna3gene\1\4\7\0\0\7gene\1\4\10\0\0\7\0\0\0\0gend"sv);
  // The bytes above are a string view because they contain zeros, at which a plain C string would
  // end. \10 is octal, so the second id is 8.
  RawGenomeLayout layout;
  std::string error;
  ASSERT_TRUE(ScanRawGenome(bytes, layout, error)) << error;
  EXPECT_EQ(layout.gameVersionNumber, 3);
  EXPECT_EQ(layout.genomeLength, bytes.size() - 4);
  ASSERT_EQ(layout.genes.size(), 2u);
  // The first gene runs from 4 to 14. Its header would need 12 bytes, up to 16, so the marker at
  // 14 falls into it, and the second gene is listed with engineIndex -1.
  EXPECT_EQ(layout.genes[0].length, 10);
  EXPECT_EQ(layout.genes[0].engineIndex, 0);
  EXPECT_EQ(layout.genes[1].id, 8);
  EXPECT_EQ(layout.genes[1].flags, 7);
  EXPECT_EQ(layout.genes[1].engineIndex, -1);
  // The layout still holds two genes from the scan before, so the scan has to clear it.
  EXPECT_TRUE(ScanRawGenome(ToBytes("dna3gend"), layout, error));
  EXPECT_TRUE(layout.genes.empty());

  const std::pair<const char*, const char*> refused[] = {
      {"gen", "The genome is shorter than a marker."},
      {"PRAYgene", "The genome doesn't start with 'gene', 'dna2' or 'dna3'."},
      {"dna3gene12345678", "The genome has no 'gend' marker."},
      {"dna3xgend", "The gene at byte 4 isn't followed by a 'gene' or 'gend' marker."}};
  for (const auto& [text, message] : refused) {
    EXPECT_FALSE(ScanRawGenome(ToBytes(text), layout, error));
    EXPECT_EQ(error, message);
    // A refusal resets the version too, even where the text began with a valid tag.
    EXPECT_EQ(layout.gameVersionNumber, 0);
  }
  // Nothing is expected of the results; the scan just has to get through any damage without
  // crashing.
  FeedDamaged(bytes, [&](const Bytes& damaged) { ScanRawGenome(damaged, layout, error); });
}

TEST(MutationSites, AreTheBytesThatMayChange) {
  Genome genome;
  MutationSiteMap map;
  map.Build(genome);
  EXPECT_EQ(map.error, "The genome has no game version.");
  genome.SetGameVersion(GameVersionRegistry::Find(3));
  map.Build(genome);
  EXPECT_EQ(map.error, "Cannot serialize a genome with no genes");

  genome.AddGene(CreateGene(2, 1));
  genome.AddGene(CreateGene(1, 0));
  map.Build(genome);
  EXPECT_EQ(map.error, "");
  EXPECT_EQ(map.savedBytes.size(), 105u);
  // The last start is the 'gend'. The genes take 77 and 20 bytes, so with 4 for the tag and 4 for
  // the end marker the genome has 105.
  EXPECT_THAT(map.geneStarts, ElementsAre(4, 81, 101));
  std::vector<std::uint64_t> offsets, variants, chemicals;
  for (const MutationSite& site : map.sites) {
    offsets.push_back(site.offset);
    if (site.protection == MutationSite::Variant) variants.push_back(site.offset);
    if (site.isChemical) chemicals.push_back(site.offset);
    EXPECT_EQ(site.geneIndex, site.offset < 81 ? 0u : 1u);
    EXPECT_EQ(site.mutability, 128);
  }
  // In both genes bytes 8, 10 and 11 of the header may change, for example 4 + 8 = 12. Of the
  // first body just byte 16 follows, of the second the whole body, 93 to 100.
  EXPECT_THAT(offsets, ElementsAre(12, 14, 15, 16, 89, 91, 92, 93, 94, 95, 96, 97, 98, 99, 100));
  EXPECT_THAT(variants, ElementsAre(15, 92));
  EXPECT_THAT(chemicals, ElementsAre(96));

  genome.GetGene(1)->mutability = 6;
  map.Build(genome);
  // The second gene loses its eleven sites, and the four of the first remain: 12, 14, 15 and 16.
  EXPECT_EQ(map.sites.size(), 4u);
  std::uint64_t mutableCount = 0;
  // With true the list of positions is ignored and both genes are selected, of which one has
  // sites. The count for gene 1 alone must also reset mutableCount to 0.
  EXPECT_EQ(CountSelectedGenes(map, true, {}, &mutableCount), 2u);
  EXPECT_EQ(mutableCount, 1u);
  EXPECT_EQ(CountSelectedGenes(map, false, {1}, &mutableCount), 1u);
  EXPECT_EQ(mutableCount, 0u);
}

TEST(MutationSites, AGeneWhoseMutabilityAndValuesSpellAMarkerIsOneGene) {
  const auto genome = GenomeBuilder(2)
                          .AddBlank(2, 1, {.flags = 0})
                          .AddFilled(1, 3, {'e', 'n', 'e'}, {.mutability = 'g'})
                          .Build();
  // In a dna2 gene the body follows the mutability directly, so 'g' and the values spell "gene"
  // within it. Flags of 0 leave the other gene without sites, so each site found must carry the
  // 'g'.
  MutationSiteMap map;
  map.Build(*genome);
  EXPECT_EQ(map.sites.size(), 258u);
  EXPECT_THAT(map.sites, testing::Each(testing::Field(&MutationSite::mutability, 'g')));
}

TEST(MutationSites, MarkChemicalsAndIdentities) {
  const auto genome = GenomeBuilder(3).AddBlank(2, 1).AddBlank(0, 0).AddBlank(1, 2).AddBlank(2, 2).Build();
  MutationSiteMap map;
  map.Build(*genome);
  std::vector<std::uint64_t> lobe, chemicals, species;
  for (const MutationSite& site : map.sites) {
    // Takes off the gene's start and the 12 bytes of marker and header, which makes the expected
    // numbers positions in the body.
    const std::uint64_t bodyByte = site.offset - map.geneStarts[site.geneIndex] - 12;
    if (site.protection == MutationSite::LobeIdentity) lobe.push_back(bodyByte);
    if (site.protection == MutationSite::Species) species.push_back(bodyByte);
    if (site.isChemical) chemicals.push_back(bodyByte);
  }
  EXPECT_THAT(lobe, ElementsAre(0, 1, 2, 3, 16));
  // A reaction stores amount and chemical in turn for its four slots, so its chemicals are the odd
  // bytes.
  EXPECT_THAT(chemicals, ElementsAre(1, 3, 5, 7));
  EXPECT_THAT(species, ElementsAre(2));
}

}  // namespace
