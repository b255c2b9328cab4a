#include <benchmark/benchmark.h>

#include <filesystem>

#include "library/SnippetLibrary.h"
#include "support/files.h"

// What another tab of the library's window costs: less than a frame of the screen, 16 ms.

namespace {

void ListSnippets(benchmark::State& state) {
  const TempFolder folder;
  SnippetLibrary library(folder / "");
  GeneSnippet snippet;
  snippet.name = "Calm";
  snippet.tags = {"mood"};
  snippet.game_version = "C3";
  if (!library.SaveSnippet(snippet)) return state.SkipWithError(library.GetLastError().c_str());
  for (std::int64_t i = 1; i < state.range(0); ++i)
    std::filesystem::copy_file(folder / "Calm.snippet", folder / (std::to_string(i) + ".snippet"));
  library.Refresh();
  for ([[maybe_unused]] auto _ : state) {
    benchmark::DoNotOptimize(library.GetTagCounts("C3"));
    benchmark::DoNotOptimize(library.Search("", "C3"));
  }
}
BENCHMARK(ListSnippets)->Arg(5'000)->Unit(benchmark::kMicrosecond);

}  // namespace
