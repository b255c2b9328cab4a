/*
 * Checks how new genes are made: which kinds a game offers, what values they start with, which ID
 * they get and when none can be made. MakeNewGene reads the genome to choose the ID and reports a
 * refusal by returning null and filling the error text.
 */
#include "model/queries/NewGene.h"

#include <gmock/gmock.h>

#include "TestGenome.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/BrainLobeGene.h"
#include "support/GenomeBuilder.h"

namespace {

constexpr GeneKind kPigment{2, 6, "Pigment", "Pigment"};

GeneKind FindKind(const Genome& genome, const std::string& name) {
  // The kind is returned as a copy, since the list it comes from ends with this function.
  for (const GeneKind& kind : GetCreatableKinds(genome.GetGameVersion()))
    if (kind.name == name) return kind;
  throw std::runtime_error("no kind " + name);
}

std::unique_ptr<Gene> Make(Genome& genome, const std::string& kind) {
  std::string error;
  // A success must leave the error text empty, which is checked here for each gene the value tests
  // make.
  auto gene = MakeNewGene(genome, FindKind(genome, kind), error);
  EXPECT_EQ(error, "");
  return gene;
}

// The body as a file of the game has it.
Bytes GetFileBody(Genome& genome, const std::string& kind) {
  const Bytes record = GeneRecordBytes(*Make(genome, kind), *genome.GetGameVersion());
  // The header's length differs by game, so it is taken from the genome's own version to cut the
  // record at the start of the body.
  return Bytes(record.begin() + genome.GetGameVersion()->GetGeneHeaderLength(), record.end());
}

}  // namespace

TEST(NewGene, EachGameOffersItsOwnKinds) {
  const std::string first[] = {"Lobe", "Organ", "Organ"};
  const std::size_t count[] = {13, 16, 19};
  for (int game = 1; game <= 3; ++game) {
    const auto kinds = GetCreatableKinds(GameVersionRegistry::Find(game));
    EXPECT_EQ(kinds.size(), count[game - 1]);
    EXPECT_EQ(kinds.front().name, first[game - 1]);
  }
  // Without a game version as many kinds are offered as for Creatures 3.
  EXPECT_EQ(GetCreatableKinds(nullptr).size(), 19u);
}

TEST(NewGene, GenesOfOldGamesHaveTheirValues) {
  TestGenome c1(1);
  TestGenome c2(2);
  TestGenome c3(3);
  EXPECT_EQ(GetFileBody(c1, "Stimulus"), Hex("00 00 00 00 00 00 7C 00 7C 00 7C 00 7C"));
  EXPECT_EQ(GetFileBody(c3, "Stimulus"), Hex("00 00 00 00 00 FF 7C FF 7C FF 7C FF 7C"));

  const auto ruleLength = [](Genome& genome) {
    const auto gene = Make(genome, "Lobe");
    // A cast to a reference throws if the gene has another class, so a wrong kind fails the test
    // instead of being read as a lobe.
    const auto& lobe = dynamic_cast<BrainLobeGene&>(*gene);
    EXPECT_EQ(lobe.dendrites[1].sus_rule.bytes.size(), lobe.celltype_state_rule.bytes.size());
    return lobe.celltype_state_rule.bytes.size();
  };
  EXPECT_EQ(ruleLength(c1), 8u);
  EXPECT_EQ(ruleLength(c2), 12u);
  // 255 means that no tissue is assigned yet.
  EXPECT_EQ(dynamic_cast<BrainLobeGene&>(*Make(c3, "Lobe")).tissue, 255);
}

TEST(NewGene, TakesTheLowestFreeIdUntilThereIsNone) {
  GenomeBuilder builder(3);
  std::string error;
  // Each call builds a new genome from what the builder holds by then, so the IDs added between
  // the calls add up. -1 stands for no gene.
  const auto nextId = [&] {
    const auto genome = builder.Build();
    const auto gene = MakeNewGene(*genome, kPigment, error);
    return gene ? int{gene->gene_id} : -1;
  };
  EXPECT_EQ(nextId(), 1);
  // IDs 1, 2 and 4 leave 3 as the lowest gap.
  for (const int id : {1, 2, 4}) builder.AddBlank(2, 6, {.id = id});
  EXPECT_EQ(nextId(), 3);
  // The search starts at 1, and 0 is given out last, once 1 to 255 are taken. ID 4 is now used
  // twice, which does no harm.
  for (int id = 3; id < 256; ++id) builder.AddBlank(2, 6, {.id = id});
  EXPECT_EQ(nextId(), 0);
  builder.AddBlank(2, 6, {.id = 0});
  EXPECT_EQ(nextId(), -1);
  EXPECT_THAT(error, testing::StartsWith("Every ID from 0 to 255 is already used"));
}

TEST(NewGene, AFullGenomeTakesNoMore) {
  GenomeBuilder builder(3);
  // These genes are of another kind than the new one, so the limit is on the genome's total and
  // not on free IDs. With 1999 genes one more fits; with 2000 none does.
  for (int i = 0; i < 1999; ++i) builder.AddBlank(1, 2);
  std::string error;
  EXPECT_TRUE(MakeNewGene(*builder.Build(), kPigment, error));
  builder.AddBlank(1, 2);
  EXPECT_FALSE(MakeNewGene(*builder.Build(), kPigment, error));
  EXPECT_EQ(error, "Reached the limit of 2000 genes.");
}

TEST(NewGene, Caption) {
  // The ID is padded to three digits, and the caption is used even when it is a placeholder.
  EXPECT_EQ(MakeNewGeneCaption(7, "<no caption>", kPigment), "007 <no caption> - Pigment");
}
