/*
 * Checks how organ genes divide a genome into organs, and which reaction and clock rate the genes
 * in them get. Genomes are filled gene by gene, so the number passed to a query is a gene's
 * position. The same questions are asked for several games, because the answers differ between
 * them.
 */
#include "model/queries/Organs.h"

#include "TestGenome.h"
#include "model/genes/OrganGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"

namespace {

// Differs from the plain 7 in the second test only by DoNotExpress.
constexpr std::uint8_t kCarried = 7 | GeneFlags::DoNotExpress;

TEST(Organs, AreOpenedByTheGenesThatTheGameCounts) {
  for (const int game : {0, 2, 3}) {
    SCOPED_TRACE(game);
    TestGenome genome(game);
    genome.Add<ReceptorGene>();
    OrganGene& first = genome.Add<OrganGene>([](OrganGene& organ) { organ.clock_rate = 0.7f; });
    ReactionGene& reaction = genome.Add<ReactionGene>();
    OrganGene& carried = genome.Add<OrganGene>([](OrganGene& organ) { organ.mutability = kCarried; });
    genome.Add<ReceptorGene>();

    const bool counts = game == 2;
    EXPECT_EQ(FindOrganGene(&genome, 0), nullptr);
    EXPECT_EQ(FindOrganGene(&genome, 1), &first);
    EXPECT_EQ(FindOrganGene(&genome, 99), counts ? &carried : &first);
    // Position 4 is the last receptor. In game 2 the organ at 3 lies between it and the reaction
    // at 2, so it finds none.
    EXPECT_EQ(FindCurrentReaction(&genome, 4), counts ? nullptr : &reaction);
    EXPECT_EQ(GetOrganGeneIndices(&genome).size(), counts ? 2u : 1u);
    EXPECT_EQ(GetOrganClockRate(&genome, 0), game == 3 ? 0.5 : 128 / 255.0);
    // A rate comes back in steps of 1/255: 0.7 * 255 is about 178.5, which gives 179.
    EXPECT_EQ(GetOrganClockRate(&genome, 2), 179 / 255.0);
    EXPECT_EQ(GetOrganClockRate(&genome, 4), counts ? -1.0 : 179 / 255.0);

    first.mutability = kCarried;
    genome.NotifyChanged(1);
    EXPECT_EQ(FindOrganGene(&genome, 2), counts ? &first : nullptr);
  }
  EXPECT_EQ(FindOrganGene(nullptr, 3), nullptr);
  EXPECT_EQ(GetOrganClockRate(nullptr, 3), 128 / 255.0);
}

TEST(Organs, GiveReceptorsTheReactionOfTheirLifeStage) {
  // In game 3 a reaction of stage 8 serves a receptor of stage 1; in game 1 DoNotExpress doesn't
  // hide a reaction.
  const struct {
    int game, reactionStage, receptorStage;
    bool carried, found;
  } cases[] = {
      {3, 8, 1, false, true}, {3, 7, 7, false, true}, {3, 7, 0, false, false}, {2, 8, 1, false, false},
      {3, 2, 2, true, false}, {2, 2, 2, true, false}, {1, 2, 2, true, true},
  };
  for (const auto& test : cases) {
    TestGenome genome(test.game);
    const ReactionGene& reaction = genome.Add<ReactionGene>([&](ReactionGene& gene) {
      gene.switch_on = static_cast<std::uint8_t>(test.reactionStage);
      gene.mutability = test.carried ? kCarried : 7;
    });
    genome.Add<ReceptorGene>(
        [&](ReceptorGene& gene) { gene.switch_on = static_cast<std::uint8_t>(test.receptorStage); });
    EXPECT_EQ(FindCurrentReaction(&genome, 1), test.found ? &reaction : nullptr)
        << test.game << " " << test.reactionStage;
    // Position 0 is the reaction itself and 2 is past the end, so neither is a receptor.
    EXPECT_EQ(FindCurrentReaction(&genome, 0), nullptr);
    EXPECT_EQ(FindCurrentReaction(&genome, 2), nullptr);
  }
}

}  // namespace
