/*
 * Checks the chromosome map and the badge by single pixels and, for the map, by the list of gene
 * markers. The genomes come from sample files or GenomeBuilder, the badge from plain bytes.
 */
#include "analysis/ChromosomePicture.h"

#include <gmock/gmock.h>

#include "support/GenomeBuilder.h"

namespace {

using testing::ElementsAre;

std::vector<int> PixelAt(const ChromosomePicture& picture, int x, int y) {
  // Pixels are three values each, row after row without padding: in a picture 10 wide, (2, 1)
  // starts at 36.
  const auto pixel = picture.pixels.begin() + 3 * (y * picture.width + x);
  // The braces give the vector a range of iterators, not two elements.
  return {pixel, pixel + 3};
}

TEST(ChromosomePicture, MarksWhereGenesBegin) {
  const struct {
    const char* sample;
    std::size_t count, marker;
    int x, y;
  } cases[] = {{"sample-c3.gen", 87, 0, 19, 11},
               {"sample-c3.gen", 87, 1, 19, 88},
               {"sample-c2.gen", 348, 347, 494, 332}};
  for (const auto& [sample, count, marker, x, y] : cases) {
    const auto genome = LoadSampleGenome(sample);
    std::vector<GeneMarker> markers;
    const ChromosomePicture picture = DrawChromosomeMap(*genome, markers);
    ASSERT_EQ(markers.size(), count);
    EXPECT_EQ(markers[marker].x, x);
    EXPECT_EQ(markers[marker].y, y);
    // Markers must come in the order of the genes, as the same index is used for both.
    EXPECT_EQ(markers[marker].geneId, genome->GetGene(marker)->uniqueId);
    EXPECT_THAT(PixelAt(picture, x, y), ElementsAre(0, 0, 0));
    // The marks of the last column are cut off at the edge, not continued at the other one.
    EXPECT_THAT(PixelAt(picture, 0, y + 1), ElementsAre(255, 255, 255));
  }
}

TEST(ChromosomePicture, AHeaderThatSpellsAMarkerIsNoGene) {
  const auto genome = GenomeBuilder(3)
                          .AddBlank(2, 1)
                          .AddBlank(1, 0, {.switchOn = 'g', .flags = 'e', .mutability = 'n', .variant = 'e'})
                          .AddBlank(2, 6)
                          .Build();
  std::vector<GeneMarker> markers;
  DrawChromosomeMap(*genome, markers);
  ASSERT_EQ(markers.size(), 3u);
  EXPECT_EQ(markers[2].geneId, genome->GetGene(2)->uniqueId);
}

TEST(ChromosomePicture, ShadesFollowTheBytes) {
  Bytes bytes(400, 0);
  bytes[5] = 255;
  const ChromosomePicture badge = DrawChromosomeBadge(bytes);
  const auto white = ElementsAre(255, 255, 255), light = ElementsAre(200, 180, 200);
  // Neighbouring pixels, such as (1, 1) with (2, 1) and (6, 13) with (6, 14), pin the edges, so a
  // shift by one pixel fails.
  EXPECT_THAT(PixelAt(badge, 1, 1), white);
  EXPECT_THAT(PixelAt(badge, 2, 1), light);
  EXPECT_THAT(PixelAt(badge, 4, 2), ElementsAre(115, 103, 115));  // the ends as dark as the middle
  EXPECT_THAT(PixelAt(badge, 2, 67), light);
  EXPECT_THAT(PixelAt(badge, 6, 13), light);
  EXPECT_THAT(PixelAt(badge, 6, 14), white);
}

}  // namespace
