/*
 * Checks the validator as a whole: its answer to a null genome, the order of findings in the
 * report, the naming of duplicate genes, and its texts when IDs hold odd bytes or thousands of
 * genes are affected. Genomes come from GenomeBuilder or from samples; the issues then go on to
 * BuildReport, are looked at directly, or are turned into lines by the Validate helper.
 */
#include "analysis/validation/GenomeValidator.h"

#include <algorithm>
#include <set>

#include "analysis/validation/ValidationCases.h"
#include "utils/TextEncoding.h"

using testing::Pointwise;
using testing::SizeIs;

TEST(GenomeValidator, SaysThatNoGenomeIsOpen) {
  const auto issues = GenomeValidator::Validate(nullptr);
  ASSERT_THAT(issues, SizeIs(1));
  EXPECT_EQ(GenomeValidator::BuildReport(issues),
            "Genome Validation Report\n========================\n\nValidation complete: 1 error\n\n"
            "Issues:\n-------\n\n[ERROR]   General: No genome loaded\n");
}

TEST(GenomeValidator, ReportsAllFindingsInOrder) {
  GenomeBuilder builder(3);
  const Header off{.flags = 0};
  builder.AddBlank(2, 1, off);
  builder.Add(1, 2, BytesOf({1, 0, 1, 0, 1, 0, 1, 0, 200}), off);
  builder.AddFilled(1, 0, BytesOf({2, 0, 0}), off)
      .AddFilled(1, 0, BytesOf({2, 1, 0}), off)
      .AddBlank(2, 4, off);
  const auto genome = builder.Build();
  // The findings don't follow gene positions: receptors #2 and #3 come after gait #4. Both
  // receptors carry the same text, so it stands twice among the five warnings.
  const auto issues = GenomeValidator::Validate(genome.get());
  const char* const replaced =
      "Receptors Replace Each Other: Receptors #2 (Tissue 0), then #3 (Tissue 1), set Current Organ > Clock "
      "Rate in this organ. ... only the result of #3 is used. [Gene: Receptor gene - detects specific "
      "chemicals]";
  std::vector<std::string> lines;
  const std::string report = GenomeValidator::BuildReport(issues);
  // Cuts the report at its newlines. The loop relies on the report ending with one, whose position
  // plus 1 equals the size and ends the loop.
  for (std::size_t start = 0; start < report.size(); start = report.find('\n', start) + 1)
    lines.push_back(report.substr(start, report.find('\n', start) - start));
  EXPECT_THAT(lines, Pointwise(ReadsAs(),
                               std::vector<std::string>{
                                   "Genome Validation Report",
                                   "========================",
                                   "",
                                   "Validation complete: 5 warnings",
                                   "",
                                   "Issues:",
                                   "-------",
                                   "",
                                   "[WARNING] Reaction Rate Prevents Chemical Conversion: 'Rate' is 200. ...",
                                   "[WARNING] No Half-Lives Gene at Birth: ...update.",
                                   "[WARNING] Empty Gait: ... [Gene: Gait Gene 0 - Poses: ]",
                                   std::string("[WARNING] ") + replaced,
                                   std::string("[WARNING] ") + replaced,
                               }));
}

// Their last genes are switched off and meant to be found.
TEST(GenomeValidator, FindsNothingInTheLivingGenesOfTheSamples) {
  const struct {
    const char* name;
    std::size_t findings;
  } samples[] = {{"sample-c1.gen", 15}, {"sample-c2.gen", 16}, {"sample-c3.gen", 10}};
  for (const auto& sample : samples) {
    const std::vector<std::string> findings = Validate(*LoadSampleGenome(sample.name));
    EXPECT_THAT(findings, SizeIs(sample.findings)) << sample.name << testing::PrintToString(findings);
  }
}

TEST(GenomeValidator, TellsGenesByTheKeysThatWillBeSaved) {
  // Creatures 1 reads type 5 as 2, and saving writes 5 again.
  const auto genome = GenomeBuilder(1)
                          .Add(5, 2, Bytes(13), {.id = 1})
                          .AddBlank(2, 2, {.id = 2})
                          .AddBlank(2, 2, {.id = 1})
                          .Add(5, 2, Bytes(13), {.id = 1})
                          .Build();
  const auto isDuplicate = testing::HasSubstr("Genes #0 and #3 share type 5, subtype 2 and ID 1 but");
  // Read as type 2, genes #0, #2 and #3 would share subtype 2 and ID 1; by the types to be saved,
  // #2 stays out. The other two findings come from the lack of Genus and Half-Lives genes, so they
  // remain when #3 gets ID 9.
  const std::vector<std::string> findings = Validate(*genome);
  ASSERT_THAT(findings, SizeIs(4));
  EXPECT_THAT(findings[0], isDuplicate);
  EXPECT_THAT(findings[1], isDuplicate);
  genome->GetGene(3)->gene_id = 9;
  EXPECT_THAT(Validate(*genome), SizeIs(2));
}

TEST(GenomeValidator, KeepsEveryMessageReadable) {
  // The lobe IDs hold a line feed, a tab, a zero byte and bytes from 80 to FF. In the messages
  // control bytes become '?', while FF becomes U+00FF, which takes two bytes in UTF-8.
  const auto genome =
      GenomeBuilder(3)
          .Add(0, 0, Hex("61 0A 62 09 00*6 01 01 00*109"))
          .Add(0, 0, Hex("FF FE 80 00 00*6 01 01 00*109"), {.id = 1})
          .Add(0, 2, Hex("00*2 61 0A 62 09 00 05 00 09 00 01 FF FE 80 00 00 05 00 09 00 01 00*106"))
          .Add(0, 2, Hex("00*2 01 0A FF 09 00*4 00 01 61 0A 62 09 00*4 00 01 00*106"), {.id = 1})
          .Build();
  const auto issues = GenomeValidator::Validate(genome.get());
  EXPECT_THAT(*issues[1].description,
              testing::EndsWith("Missing Brain Lobe with ID '??\u00FF?' (required by source lobe)"));
  EXPECT_THAT(*issues[2].description, testing::HasSubstr("of lobe 'a?b?', which has 1."));
  const std::string report = GenomeValidator::BuildReport(issues);
  EXPECT_TRUE(IsValidUtf8(report));
  // Eight newlines belong to the heading and each issue adds one, so an ID that broke a line would
  // change the count.
  EXPECT_EQ(std::ranges::count(report, '\n'), 8 + static_cast<std::ptrdiff_t>(issues.size()));
  // Where char is signed, the bytes of U+00FF are negative; c >= 0 keeps them from counting as
  // control characters.
  EXPECT_EQ(
      std::ranges::count_if(report, [](char c) { return (c >= 0 && c < ' ' && c != '\n') || c == 0x7F; }), 0);
}

// Each finding is about thousands of genes.
TEST(GenomeValidator, KeepsTextsShortInDamagedGenomes) {
  constexpr std::size_t kGenes = 20'000;
  GenomeBuilder builder(3);
  for (std::size_t i = 0; i < kGenes; ++i)
    builder.Add(1, 0, BytesOf({2, static_cast<int>(i % 2), 0, 0, 0, 0, 0, 0}),
                {.id = static_cast<int>(i % 2)});
  // The built genome is a temporary that ends with this statement, so the texts read below can't
  // depend on it.
  const auto issues = GenomeValidator::Validate(builder.Build().get());
  std::set<const std::string*> texts;
  // Counts texts by address, not by content: the 20,000 duplicate findings share two texts, one
  // per ID, and the 128 receptor findings share one.
  for (const ValidationIssue& issue : issues) texts.insert(issue.description.get());
  EXPECT_EQ(issues.size(), kGenes + 2 + 128);
  EXPECT_EQ(texts.size(), 2u + 2 + 1);
  EXPECT_THAT(*issues[0].description, testing::HasSubstr("Genes #0, #2, "));
  // 10,000 genes have an even position; the 50 from #0 to #98 are named, which leaves 9950.
  EXPECT_THAT(*issues[0].description, testing::HasSubstr(", #96, #98 and 9950 more share type 1, "));
}
