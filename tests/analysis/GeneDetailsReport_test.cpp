#include "analysis/GeneDetailsReport.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "model/genes/GenusGene.h"
#include "support/GenomeBuilder.h"

namespace {

using testing::Contains;
using testing::Field;
using testing::HasSubstr;
using testing::StartsWith;

GeneDetails Collect(const Genome& genome, const std::string& path = "/games/<norn>.gen") {
  return CollectGeneDetails(genome, path, [](std::size_t) { return true; }).value();
}

TEST(GeneDetailsReport, WritesEveryFieldOfEveryGene) {
  const auto genome = GenomeBuilder(1).AddBlank(2, 1).AddFilled(2, 6, {1, 200}, {.id = 7}).Build();
  genome->captions.SetAnnotation(2, 6, 7, "=\"red\" & more", "");
  const GeneDetails details = Collect(*genome);
  const auto first = std::ranges::find(details.rows, std::size_t{1}, &GeneDetails::Row::gene);
  ASSERT_NE(first, details.rows.end());
  EXPECT_TRUE(first->startsGene);
  EXPECT_FALSE((first + 1)->startsGene);

  const std::string text = BuildDetailsText(details);
  EXPECT_THAT(
      text,
      StartsWith("ALL GENE DETAILS\n================\nGenome: <norn>.gen\nTotal Genes: 2\n\n\nGene 0: "));
  EXPECT_THAT(text, HasSubstr("\n\nGene 1: =\"red\" & more (ID: 7, Type: Creature: Pigment)\n  "));
  EXPECT_THAT(text, HasSubstr("\n  Intensity" + std::string(21, ' ') + "200\n"));

  const std::string page = BuildDetailsPage(details, "2024-01-02 03:04:05");
  EXPECT_THAT(page, HasSubstr("<p>Genome: &lt;norn&gt;.gen</p>\n<p>Total Genes: 2</p>\n"));
  EXPECT_THAT(
      page,
      HasSubstr("<tr class=\"gene-header\">\n<td>1</td>\n<td>7</td>\n<td>=&quot;red&quot; &amp; more</td>\n"
                "<td>Creature: Pigment</td>\n"));
  EXPECT_THAT(
      page,
      HasSubstr(
          "<tr>\n<td></td>\n<td></td>\n<td></td>\n<td></td>\n<td>Intensity</td>\n<td>200</td>\n</tr>\n"));
  EXPECT_THAT(page, HasSubstr("Generated on 2024-01-02 03:04:05 by Orvane v"));

  const std::string table = BuildDetailsTable(details);
  EXPECT_THAT(table,
              StartsWith("\"Gene #\",\"Gene ID\",\"Description\",\"Gene Type\",\"Field\",\"Value\"\n"));
  EXPECT_THAT(
      table, HasSubstr("\"1\",\"7\",\"'=\"\"red\"\" & more\",\"Creature: Pigment\",\"Intensity\",\"200\"\n"));
}

TEST(GeneDetailsReport, ShortensLongValuesBetweenCharacters) {
  const auto genome = GenomeBuilder(3).AddBlank(2, 1).Build();
  auto& genus = dynamic_cast<GenusGene&>(*genome->GetGene(0));
  std::string letters;
  for (int i = 0; i < 200; ++i) letters += "é";
  for (const bool isLonger : {false, true}) {
    genus.mum = letters + (isLonger ? "x" : "");
    const GeneDetails details = Collect(*genome);
    EXPECT_THAT(details.rows, Contains(Field(&GeneDetails::Row::value, letters + (isLonger ? "..." : ""))));
  }
}

TEST(GeneDetailsReport, TellsHowFarItIsAndStopsWhenAsked) {
  GenomeBuilder builder(1);
  for (int i = 0; i < 250; ++i) builder.AddBlank(2, 6);
  const auto genome = builder.Build();
  std::vector<std::size_t> steps;
  EXPECT_FALSE(CollectGeneDetails(*genome, "", [&](std::size_t done) {
    steps.push_back(done);
    return done < 4;
  }));
  EXPECT_THAT(steps, testing::ElementsAre(0, 2, 4));
}

}  // namespace
