#include "analysis/comparison/SnippetCheck.h"

#include <gtest/gtest.h>

#include "library/GeneSnippet.h"
#include "support/GenomeBuilder.h"

namespace {

// Pigment genes with these IDs and amounts, by which they are told apart.
std::unique_ptr<Genome> MakePigments(const std::vector<std::pair<int, int>>& genes, int game = 3) {
  GenomeBuilder builder(game);
  int generation = 0;
  for (const auto& [id, amount] : genes)
    builder.Add(2, 6, {1, static_cast<std::uint8_t>(amount)}, {.id = id, .generation = generation++});
  return builder.Build();
}

// "0 1* -": the first gene is at 0, the second changed at 1, the third missing.
std::string Check(const std::vector<std::pair<int, int>>& snippetGenes,
                  const std::vector<std::pair<int, int>>& genomeGenes) {
  GeneSnippet snippet;
  const auto source = MakePigments(snippetGenes);
  snippet.genes.SetGameVersion(source->GetGameVersion());
  for (const Gene* gene : source->GetGenes()) snippet.AddGene({gene->Clone(), "", "", {}});
  const SnippetCheckResult result = CheckSnippetAgainstGenome(*MakePigments(genomeGenes), snippet);
  std::string text;
  for (const SnippetGeneMatch& match : result.matches) {
    if (!text.empty()) text += ' ';
    text += match.genomeIndex < 0 ? "-" : std::to_string(match.genomeIndex);
    if (match.status == SnippetMatchStatus::Changed) text += '*';
    EXPECT_EQ(match.fieldChanges.size(), match.status == SnippetMatchStatus::Changed ? 1u : 0u);
  }
  return text;
}

}  // namespace

TEST(SnippetCheck, FindsTheClosestGeneOfEachKey) {
  EXPECT_EQ(Check({{1, 10}, {2, 20}}, {{3, 0}, {2, 20}, {1, 10}}), "2 1");
  EXPECT_EQ(Check({{1, 10}, {2, 20}}, {{1, 11}}), "0* -");
  EXPECT_EQ(Check({{1, 10}}, {{1, 11}, {1, 10}}), "1");
  EXPECT_EQ(Check({{1, 10}, {1, 11}}, {{1, 11}}), "- 0");
  EXPECT_EQ(Check({{1, 10}, {1, 11}}, {{1, 12}}), "0* -");
  std::vector<std::pair<int, int>> many(400, {1, 0});
  many[350].second = 10;
  EXPECT_EQ(Check({{1, 10}}, many), "350");
  EXPECT_EQ(Check({}, {{1, 10}}), "");
}

TEST(SnippetCheck, SaysWhenTheGamesDiffer) {
  GeneSnippet snippet;
  snippet.name = "Blue";
  snippet.game_version = "C2";
  snippet.genes.SetGameVersion(GameVersionRegistry::Find(2));
  snippet.AddGene({MakePigments({{1, 10}}, 2)->GetGene(0)->Clone(), "Skin", "", {}});
  const SnippetCheckResult result = CheckSnippetAgainstGenome(*MakePigments({{2, 10}}), snippet);
  EXPECT_TRUE(result.versionMismatch);
  EXPECT_EQ(result.snippetName + result.gameVersionName + result.matches[0].caption, "BlueC2Skin");
  EXPECT_EQ(result.Count(SnippetMatchStatus::Missing), 1);
}
