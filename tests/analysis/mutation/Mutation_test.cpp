/*
 * Tests mutating a genome: which sites may change, how often they are hit, what a hit does to a
 * byte, and what is reported afterwards. A site map is built from the genome, rules combine that
 * map with the parameters, and a run draws its random numbers from a function passed in. Most
 * tests steer a run by scripting those numbers, while others use a seeded generator and compare
 * totals. The estimate shown to the user is checked against such runs.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "analysis/mutation/MutationEstimate.h"
#include "analysis/mutation/MutationRun.h"
#include "support/GenomeBuilder.h"

namespace {

constexpr std::uint32_t kHit = 0;               // also a clear bit, and the smallest size
// The number sits in the upper 15 bits, all of them set here, and the lower 17 are clear.
constexpr std::uint32_t kMiss = 32'767u << 17;  // also a set bit, and the greatest size

struct Mutation {
  std::unique_ptr<Genome> genome;
  MutationSiteMap map;
  MutationParameters parameters;

  // The map describes this genome and is built once. Parameters can still be changed afterwards,
  // as the rules are made from them when a run starts.
  explicit Mutation(std::unique_ptr<Genome> mutated) : genome(std::move(mutated)) { map.Build(*genome); }

  // Gives these numbers, the first of them to the site at `offset`, and misses all others.
  MutationRunResult RunAt(std::uint64_t offset, std::vector<std::uint32_t> numbers) {
    const MutationRules rules(map, parameters);
    std::size_t misses = 0;
    // A missed site uses up one number, so this counts the draws that come before the wanted site.
    // Sites that may not change draw nothing and must be left out.
    for (const MutationSite& site : map.sites) misses += site.offset < offset && rules.MayChange(site);
    std::size_t drawn = 0;
    return RunMutation(*genome, map, parameters, [&] {
      const std::size_t i = drawn++;
      // With 5 changeable sites in front, draws 0 to 4 miss, draw 5 gets the first number and draw
      // 6 the second. Testing i < misses first keeps the unsigned subtraction from wrapping.
      return i < misses || i - misses >= numbers.size() ? kMiss : numbers[i - misses];
    });
  }
};

// With a half-lives gene behind a genus that can't mutate.
std::unique_ptr<Genome> GenomeWith(int game, const Bytes& body, const TestGeneHeader& header = {}) {
  return GenomeBuilder(game).AddBlank(2, 1, {.flags = 0}).AddFilled(1, 3, body, header).Build();
}

TEST(Mutation, IsEstimatedAsItComesOut) {
  const struct {
    const char* sample;
    bool vanilla;
    const char* text;
  } cases[] = {{"sample-c1.gen", false, "Across 314 mutable genes, expect about 3.16 codon changes."},
               {"sample-c2.gen", false, "Across 466 mutable genes, expect about 68 codon changes."},
               {"sample-c3.gen", false, "Across 817 mutable genes, expect about 87 codon changes."},
               {"sample-c3.gen", true, "Across 817 mutable genes, expect about 93 codon changes."}};
  for (const auto& [sample, vanilla, text] : cases) {
    Mutation mutation(LoadSampleGenome(sample));
    mutation.parameters.vanillaEngine = vanilla;
    if (mutation.map.gameVersionNumber == 2)
      mutation.parameters.chance = mutation.parameters.degree = 127 / 255.0f;
    EXPECT_EQ(DescribeMutationEstimate(mutation.map, mutation.parameters), text);

    constexpr int kRuns = 200;
    std::mt19937 random(1);
    double total = 0;
    for (int i = 0; i < kRuns; ++i)
      total += RunMutation(*mutation.genome, mutation.map, mutation.parameters, [&] {
                 return random();
               }).totalMutations;
    const double expected = EstimateMutations(mutation.map, mutation.parameters);
    // If the changes are spread like rare independent events, their variance is about their mean,
    // so this allows four standard errors. For 68 expected changes over 200 runs that is 4 *
    // sqrt(0.34), or about 2.3.
    EXPECT_NEAR(total / kRuns, expected, 4 * std::sqrt(expected / kRuns)) << sample;
  }
}

TEST(Mutation, HitsAsOftenAsTheGamesDo) {
  Mutation first(GenomeWith(1, {}));
  const MutationRules rules(first.map, first.parameters);
  EXPECT_EQ(rules.CountHits(first.map.sites[0]), 21);

  Mutation second(GenomeWith(2, {}, {.mutability = 128}));
  second.parameters.chance = 128 / 255.0f;
  const MutationSite& site = second.map.sites[0];
  // Numbers on both sides of the limit of 28: 27 is the last that hits and 28 the first that
  // misses.
  for (const MutationRules some(second.map, second.parameters); const int random : {0, 27, 28, 32'767})
    EXPECT_EQ(some.IsHit(site, random), random < some.CountHits(site)) << random;
  EXPECT_EQ(MutationRules(second.map, second.parameters).CountHits(site), 28);

  Mutation all(GenomeWith(2, {}, {.mutability = 255}));
  all.parameters.chance = 1;
  std::mt19937 random(1);
  const auto result = RunMutation(*all.genome, all.map, all.parameters, [&] { return random(); });
  // Each site changes exactly once. The genus has its flags cleared and adds no sites, so gene 1
  // is the only one affected.
  EXPECT_EQ(static_cast<std::size_t>(result.totalMutations), all.map.sites.size());
  EXPECT_THAT(result.affectedGenes, testing::ElementsAre(1));
}

TEST(Mutation, ChangesAByteAsTheGamesDo) {
  // For a chemical in the third game, the third number gives the size of the step and the fourth
  // its direction.
  constexpr std::uint32_t kRaise = kHit, kLower = kMiss;
  // In the first game the clear bits drawn before the first set one choose the bit: two of them
  // give bit 2, and 8 becomes 12. In the second game the size chooses the flipped bits, from 1 up
  // to 255. With offsets, the third game moves by 1 to 5 instead and stays within 0 and 255, so
  // 253 + 5 ends at 255.
  const struct {
    int game;
    bool vanilla;
    bool offsets;
    int before;
    std::vector<std::uint32_t> numbers;
    int after;
  } cases[] = {
      {1, false, true, 8, {kHit, kMiss}, 9},
      {1, false, true, 8, {kHit, kHit, kHit, kMiss}, 12},
      {1, false, true, 8, {kHit, 0, 0, 0, 0, 0, 0, 0, 0}, 8},  // a bit that the byte doesn't have
      {2, false, true, 8, {kHit, kMiss}, 8 ^ 255},
      {2, false, true, 8, {kHit, kHit}, 9},
      {3, true, true, 9, {kHit, kHit, kMiss, kLower}, 8},
      {3, false, false, 9, {kHit, kHit, kMiss, kLower}, 8},
      {3, false, true, 9, {kHit, kHit, kMiss, kLower}, 4},
      {3, false, true, 9, {kHit, kHit, kHit, kRaise}, 10},
      {3, false, true, 2, {kHit, kHit, kMiss, kLower}, 0},
      {3, false, true, 253, {kHit, kHit, kMiss, kRaise}, 255},
  };
  for (const auto& [game, vanilla, offsets, before, numbers, after] : cases) {
    // The chemical of an initial concentration.
    Mutation mutation(GenomeBuilder(game)
                          .AddBlank(2, 1, {.flags = 0})
                          .AddFilled(1, 4, {static_cast<std::uint8_t>(before)})
                          .Build());
    mutation.parameters.vanillaEngine = vanilla;
    mutation.parameters.useOffsetChemicalMutations = offsets;
    // The first byte of gene 1's body, right behind its header.
    const std::uint64_t chemical = mutation.map.geneStarts[1] + mutation.map.geneHeaderLength;
    const MutationRunResult result = mutation.RunAt(chemical, numbers);
    ASSERT_TRUE(result.genome) << result.error;
    EXPECT_EQ(result.genome->GetGenomeBytes().at(chemical), after) << game << " " << numbers.size();
    // A hit that leaves the byte as it was is not counted as a mutation.
    EXPECT_EQ(result.totalMutations, before != after);
  }
}

TEST(Mutation, KeepsWhatTheUserProtects) {
  Mutation mutation(GenomeBuilder(3).AddBlank(2, 1).AddBlank(0, 0).AddBlank(2, 2).Build());
  MutationParameters& parameters = mutation.parameters;
  // Makes the rules anew on each call, so that every count uses the parameters as they stand. The
  // steps below build on each other.
  const auto count = [&] {
    const MutationRules rules(mutation.map, parameters);
    return std::ranges::count_if(mutation.map.sites, [&](const auto& site) { return rules.MayChange(site); });
  };
  const auto all = static_cast<long>(mutation.map.sites.size());
  EXPECT_EQ(count(), all - 3 - 5);  // the variants of three genes and the lobe
  parameters.preventCrossSpeciesAppearanceMutations = true;
  EXPECT_EQ(count(), all - 3 - 5 - 1);
  parameters.vanillaEngine = true;
  // The vanilla engine knows none of these protections, so even the option that was just set has
  // no effect.
  EXPECT_EQ(count(), all);
  parameters.allGenes = false;
  // With all genes switched off and none chosen singly, nothing is left that may change.
  EXPECT_EQ(count(), 0);
  EXPECT_EQ(DescribeMutationEstimate(mutation.map, parameters), "No genes can mutate (0 of 0).");
}

TEST(Mutation, TellsWhenTheGamesWouldFindOtherGenes) {
  const struct {
    // Flipping bit 1 turns g (0x67) into e (0x65) and f (0x66) into d (0x64).
    std::uint8_t last;  // bit 1 makes it "gene" or "gend"
    const char* warning;
  } cases[] = {
      {'g',
       "A mutation formed a gene marker inside gene 1, which the engines read as the start of another gene. "
       "The genome now holds 4 genes instead of 3."},
      {'f',
       "A mutation formed an end-of-genome marker inside gene 1, where the engines stop reading the genome. "
       "The genome now holds 2 genes instead of 3."},
  };
  for (const auto& [last, warning] : cases) {
    Bytes body = Hex("00*8 'gen 00*200");
    // Eight zeros and "gen" fill bytes 0 to 10 of the body, so this byte completes the marker.
    body[11] = last;
    Mutation mutation(
        GenomeBuilder(1).AddBlank(2, 1, {.flags = 0}).AddFilled(1, 3, body).AddBlank(2, 6).Build());
    ASSERT_EQ(mutation.map.error, "");
    const std::uint64_t marker = mutation.map.geneStarts[1] + mutation.map.geneHeaderLength + 11;
    // A hit, then one clear bit and a set one, choose bit 1 in the first game, which is the 2 that
    // is flipped in the expected bytes.
    const MutationRunResult result = mutation.RunAt(marker, {kHit, kHit, kMiss});
    EXPECT_EQ(result.warning, warning);
    ASSERT_TRUE(result.genome) << result.error;
    Bytes expected = mutation.map.savedBytes;
    expected[marker] ^= 2;
    EXPECT_EQ(result.genome->GetGenomeBytes(), expected);  // also behind the end that was formed
  }
}

}  // namespace
