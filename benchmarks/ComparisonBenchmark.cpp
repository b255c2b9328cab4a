/*
 * Times loading the sample twice per round beside comparing two genomes that are already in
 * memory. Both genomes for Compare come from MakeGenome and are built before the timed loop, so
 * only the comparison is on the clock.
 */
#include <benchmark/benchmark.h>

#include "analysis/PartnerSource.h"
#include "analysis/comparison/GenomeComparison.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

// What comparing two genomes costs, measured against loading both with their captions.

namespace {

// The sample repeated, with every 80th gene changed.
std::unique_ptr<Genome> MakeGenome(std::int64_t repetitions, bool isChanged) {
  auto genome = LoadSampleGenome("sample-c3.gen");
  const std::size_t count = genome->GetGeneCount();
  // Starts at 1 because the loaded sample is itself the first repetition. The count was taken
  // beforehand, so the genes added here are not copied again.
  for (std::int64_t i = 1; i < repetitions; ++i)
    for (std::size_t gene = 0; gene < count; ++gene) genome->AddGene(genome->GetGene(gene)->Clone());
  if (isChanged)
    for (std::size_t gene = 20; gene < genome->GetGeneCount(); gene += 80)
      genome->GetGene(gene)->generation ^= 1;
  return genome;
}

void LoadBoth(benchmark::State& state) {
  for ([[maybe_unused]] auto _ : state)
    for (int i = 0; i < 2; ++i)
      benchmark::DoNotOptimize(LoadPartnerGenome({SamplePath("sample-c3.gen"), {}}, {}));
}

void Compare(benchmark::State& state) {
  const auto left = MakeGenome(state.range(0), false);
  const auto right = MakeGenome(state.range(0), true);
  for ([[maybe_unused]] auto _ : state) benchmark::DoNotOptimize(CompareGenomes({}, *left, *right));
}

BENCHMARK(LoadBoth)->Unit(benchmark::kMillisecond);
// Runs with 1, 2, 4, 8 and 12 repetitions: the powers of the multiplier inside the range, then its
// upper end.
BENCHMARK(Compare)->RangeMultiplier(2)->Range(1, 12)->Unit(benchmark::kMillisecond);

}  // namespace
