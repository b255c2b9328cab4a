#include <benchmark/benchmark.h>
#include <zlib.h>

#include "analysis/validation/GenomeValidator.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/GenomeWriter.h"
#include "support/GenomeBuilder.h"
#include "support/files.h"

// What loading, saving and validating cost, measured against compressing the same bytes once with zlib.

namespace {

// The sample's 838 genes, repeated until there are as many as wanted.
Bytes MakeGenomeBytes(std::int64_t geneCount) {
  const Bytes sample = ReadBytes(SamplePath("sample-c3.gen"));
  const auto genome = ParseTestGenome(sample);
  GenomeBuilder builder(3);
  for (std::int64_t i = 0; i < geneCount; ++i) {
    const auto source =
        genome->GetGene(static_cast<std::size_t>(i) % genome->GetGeneCount())->sourceRecord->GetSourceBytes();
    builder.AddRaw({source.begin(), source.end()});
  }
  return builder.GetBytes();
}

void Compress(benchmark::State& state) {
  const Bytes bytes = MakeGenomeBytes(state.range(0));
  Bytes target(compressBound(bytes.size()));
  for ([[maybe_unused]] auto _ : state) {
    uLongf length = target.size();
    benchmark::DoNotOptimize(compress(target.data(), &length, bytes.data(), bytes.size()));
  }
}

void Load(benchmark::State& state) {
  const Bytes bytes = MakeGenomeBytes(state.range(0));
  for ([[maybe_unused]] auto _ : state) {
    Genome genome;
    GenomeReader reader;
    benchmark::DoNotOptimize(reader.Parse(bytes, genome));
  }
}

void Save(benchmark::State& state) {
  const auto genome = ParseTestGenome(MakeGenomeBytes(state.range(0)));
  for ([[maybe_unused]] auto _ : state) {
    GenomeWriter writer;
    benchmark::DoNotOptimize(writer.SerializeGenome(*genome));
  }
}

void Validate(benchmark::State& state) {
  const auto genome = ParseTestGenome(MakeGenomeBytes(state.range(0)));
  for ([[maybe_unused]] auto _ : state) benchmark::DoNotOptimize(GenomeValidator::Validate(genome.get()));
}

void SetSizes(benchmark::internal::Benchmark* benchmark) {
  for (const std::int64_t genes : {838, 10'000, 100'000}) benchmark->Arg(genes);
  benchmark->Unit(benchmark::kMicrosecond);
}
// Only this size: in longer genomes, which repeat the sample, there is little left to compress.
BENCHMARK(Compress)->Arg(838)->Unit(benchmark::kMicrosecond);
BENCHMARK(Load)->Apply(SetSizes);
BENCHMARK(Save)->Apply(SetSizes);
BENCHMARK(Validate)->Apply(SetSizes);

}  // namespace
