/*
 * Pairs of benchmarks make one kind of change to a fresh genome, first through direct calls and
 * then through a command submitted to an UndoManager. Measure builds the host and its history with
 * the clock stopped, runs the change with it going, and destroys both with it stopped again.
 * Except for inserting, both halves of a pair work on the positions from ChangedGenes. Building
 * the commands happens inside the change, so it counts as part of their cost.
 */
#include <benchmark/benchmark.h>

#include "support/GenomeBuilder.h"
#include "support/files.h"
#include "undo/FakeEditHost.h"
#include "undo/UndoManager.h"
#include "undo/commands/BatchGeneCommand.h"
#include "undo/commands/BulkHeaderEditOperation.h"
#include "undo/commands/DeleteGeneCommand.h"
#include "undo/commands/InsertGeneCommand.h"
#include "undo/commands/MoveGeneCommand.h"
#include "undo/commands/ReplaceGeneCommand.h"

// What a change of 1,000 genes costs as a command, beside the same change made directly.

namespace {

constexpr std::size_t kGenes = 1000;

// Returns the sample with its captions loaded, followed by further clones of its genes. The batch
// is given the Genome itself, not the pointer, and the return hands over only the pointer, so the
// Genome is still there when the batch ends.
std::unique_ptr<Genome> MakeGenome(std::size_t copies) {
  const auto sample = LoadSampleGenome("sample-c3.gen");
  sample->ReloadCaptions(SamplePath("sample-c3.gen"));
  auto genome = sample->CloneWithNotes();
  GenomeBatch batch(*genome);
  // Starts at 1 because the clone already holds the first copy. The genes come from the sample and
  // not from the growing genome, so the loop doesn't walk a list that it is changing.
  for (std::size_t copy = 1; copy < copies; ++copy)
    for (const Gene* gene : sample->GetGenes()) genome->AddGene(gene->Clone());
  return genome;
}

// Ascending positions 100, 102 and so on up to 100 + 2 * 999 = 2098. Every other gene is left
// alone, so the changed ones never form one run. The genome must have more than 2098 genes.
std::vector<std::size_t> ChangedGenes() {
  std::vector<std::size_t> positions;
  for (std::size_t i = 0; i < kGenes; ++i) positions.push_back(100 + 2 * i);
  return positions;
}

// Runs the change once per round on a genome of its own, because a change such as deleting would
// leave the next round with a different genome.
template <typename Change>
void Measure(benchmark::State& state, Change change) {
  for ([[maybe_unused]] auto _ : state) {
    state.PauseTiming();
    auto host = std::make_unique<FakeEditHost>(MakeGenome(4));
    auto history = std::make_unique<UndoManager>(*host);
    // Making the genome leaves some of its genes in the processor's caches, now more and now fewer.
    for (const Gene* gene : host->GetGenome()->GetGenes()) benchmark::DoNotOptimize(gene->GetBytes());
    state.ResumeTiming();
    change(*host, *history);
    state.PauseTiming();
    // The history was made from the host, so it goes first, while the host still exists.
    history.reset();
    host.reset();
    // The clock has to run again here: the next round begins by pausing it, and the library stops
    // it itself after the last round.
    state.ResumeTiming();
  }
}

void DeleteDirectly(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager&) {
    Genome& genome = *host.GetGenome();
    GenomeBatch batch(genome);
    const auto positions = ChangedGenes();
    // Works from the back, since a removal shifts all later genes. Removing position 100 first
    // would put the gene from 102 at 101, and the next removal would hit the wrong one.
    for (auto position = positions.rbegin(); position != positions.rend(); ++position) {
      // Taken before the removal, after which this position belongs to another gene. The notes can
      // only be judged orphaned once the gene is gone, so that call comes last.
      const GeneKey key = GeneKey::Of(*genome.GetGene(*position));
      genome.RemoveGene(*position);
      RemoveOrphanedNotes(genome, key);
    }
  });
}
void DeleteByCommand(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager& history) {
    auto batch = std::make_unique<BatchGeneCommand>("Delete Multiple Genes", BatchGeneCommand::Kind::Delete);
    const auto positions = ChangedGenes();
    // The commands are made while all genes are still in place, and added in the same descending
    // order as in the direct version.
    for (auto position = positions.rbegin(); position != positions.rend(); ++position)
      batch->Add(std::make_unique<DeleteGeneCommand>(host, *position));
    history.Submit(std::move(batch));
  });
}

void MoveDirectly(benchmark::State& state) {
  // The target 3000 lies behind the last changed position, 2098, so all the moved genes travel
  // towards the end.
  Measure(state, [](FakeEditHost& host, UndoManager&) { host.GetGenome()->MoveGenes(ChangedGenes(), 3000); });
}
void MoveByCommand(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager& history) {
    history.Submit(MoveGeneCommand::ToPosition(host, ChangedGenes(), 3000, false));
  });
}

BulkHeaderEditValues NewHeader() {
  BulkHeaderEditValues values;
  values.setSwitchOn = true;
  values.switchOnValue = 3;
  return values;
}
void EditHeadersDirectly(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager&) {
    for (const std::size_t position : ChangedGenes())
      NewHeader().ApplyTo(*host.GetGenome()->GetGene(position));
    // The loop changes the genes themselves without going through the genome, which is therefore
    // told once, after the last of them.
    host.GetGenome()->NotifyAllChanged();
  });
}
void EditHeadersByCommand(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager& history) {
    history.Submit(std::make_unique<BulkHeaderEditOperation>(host, ChangedGenes(), NewHeader()));
  });
}

void InsertDirectly(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager&) {
    Genome& genome = *host.GetGenome();
    GenomeBatch batch(genome);
    // The source 2 * i is at most 1998, below the first insertion at 2000, so the insertions never
    // shift the genes still to be cloned. Each new gene goes right behind the one before it: 2000,
    // 2001 and so on.
    for (std::size_t i = 0; i < kGenes; ++i) genome.InsertGene(genome.GetGene(2 * i)->Clone(), 2000 + i);
  });
}
void InsertByCommand(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager& history) {
    std::vector<GeneInsertEntry> entries;
    // All clones are made before the command exists, from genes 0 to 999, and go in together from
    // position 2000.
    for (std::size_t i = 0; i < kGenes; ++i)
      entries.push_back({host.GetGenome()->GetGene(i)->Clone(), "", "", {}});
    history.Submit(std::make_unique<InsertGeneCommand>(host, entries, 2000));
  });
}

void ReplaceDirectly(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager&) {
    Genome& genome = *host.GetGenome();
    GenomeBatch batch(genome);
    // Replacing a gene by its clone keeps the number of genes, so ascending order does no harm
    // here, unlike when deleting.
    for (const std::size_t position : ChangedGenes())
      genome.ReplaceGene(position, genome.GetGene(position)->Clone());
  });
}
void ReplaceByCommand(benchmark::State& state) {
  Measure(state, [](FakeEditHost& host, UndoManager& history) {
    auto batch = std::make_unique<BatchGeneCommand>("Edit 1000 Genes");
    for (const std::size_t position : ChangedGenes()) {
      GeneInsertEntry entry{host.GetGenome()->GetGene(position)->Clone(), "", "", {}};
      batch->Add(std::make_unique<ReplaceGeneCommand>(host, position, std::move(entry), true));
    }
    history.Submit(std::move(batch));
  });
}

// The number of rounds is fixed because the library would otherwise choose it by the timed part
// alone, while each round also builds and destroys a whole genome off the clock.
BENCHMARK(DeleteDirectly)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(DeleteByCommand)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(MoveDirectly)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(MoveByCommand)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(EditHeadersDirectly)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(EditHeadersByCommand)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(InsertDirectly)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(InsertByCommand)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(ReplaceDirectly)->Unit(benchmark::kMicrosecond)->Iterations(50);
BENCHMARK(ReplaceByCommand)->Unit(benchmark::kMicrosecond)->Iterations(50);

}  // namespace
