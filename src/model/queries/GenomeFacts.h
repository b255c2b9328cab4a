#pragma once
#include <array>
#include <cstddef>
#include <cstdint>

#include "model/core/Genome.h"

// What was worked out about the last few genomes, kept as long as they don't change: whoever asks the same
// question for each gene of a genome pays for one walk. A gene changed in place counts after
// Genome::NotifyChanged. Facts is built from a const Genome&. The reference is good until facts of this kind
// are asked of other genomes.
template <class Facts>
const Facts& FactsOf(const Genome& genome) {
  struct Entry {
    std::uint64_t genomeId = 0;  // no genome has 0
    std::uint64_t changeCount = 0;
    Facts facts;
  };
  thread_local std::array<Entry, 4> entries;
  thread_local std::size_t next = 0;

  Entry* entry = nullptr;
  for (Entry& candidate : entries)
    if (candidate.genomeId == genome.GetGenomeId()) entry = &candidate;
  if (entry && entry->changeCount == genome.GetChangeCount()) return entry->facts;
  Facts facts(genome);
  if (!entry) entry = &entries[next++ % entries.size()];
  *entry = {genome.GetGenomeId(), genome.GetChangeCount(), std::move(facts)};
  return entry->facts;
}
