/*
 * Turns lists of gene IDs into genome bytes, reads these as strands and runs the crossover
 * analysis on two of them, so that a test can state both parents as plain numbers.
 */
#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <vector>

#include "analysis/crossover/CrossoverAnalysis.h"
#include "support/GenomeBuilder.h"

// A genome of receptors with these IDs.
inline Bytes GenomeWithIds(const std::vector<int>& ids, int game = 3) {
  GenomeBuilder builder(game);
  // The builder stores an ID in one byte, so 256 would come out as 0.
  for (const int id : ids) builder.AddBlank(1, 0, {.id = id});
  return builder.GetBytes();
}

inline std::vector<int> CountUp(int count) {
  std::vector<int> ids(static_cast<std::size_t>(count));
  std::iota(ids.begin(), ids.end(), 0);
  return ids;
}

// 60 genes, and the same with gene 50 at position 20.
inline const std::vector<int> kSixty = CountUp(60);
inline std::vector<int> SixtyWithOneMoved() {
  std::vector<int> ids = kSixty;
  // Rotates positions 20 to 50 so that 50 comes first: 19, 50, 20 ... 49, 51.
  std::rotate(ids.begin() + 20, ids.begin() + 50, ids.begin() + 51);
  return ids;
}

inline Crossover::Strand StrandOf(const Bytes& bytes) {
  Crossover::Strand strand;
  std::string error;
  EXPECT_TRUE(Crossover::ReadStrand(bytes, strand, error)) << error;
  return strand;
}

inline std::shared_ptr<const Crossover::Analysis> AnalysePair(const std::vector<int>& here,
                                                              const std::vector<int>& there, int game = 3) {
  std::string error;
  auto analysis =
      Crossover::Analyse(StrandOf(GenomeWithIds(here, game)), StrandOf(GenomeWithIds(there, game)), error);
  // The failure is only recorded; the caller then gets a null pointer.
  EXPECT_TRUE(analysis) << error;
  return analysis;
}
