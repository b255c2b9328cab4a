#pragma once
#include <vector>

#include "analysis/crossover/OffspringSimulation.h"

namespace Crossover {

struct OffspringGene {
  int parent = 0;
  std::size_t position = 0;  // in that parent
  bool extraCopy = false;    // the child then has more of this key than either parent
};

// One child built up gene by gene, in about 80 ticks and a pause at each crossover.
class OffspringPlayback {
 public:
  static constexpr int kTickMilliseconds = 30;

  struct Step {
    int crossover = -1;  // the one that was just reached
    bool finished = false;
  };

  void Start(const Analysis& analysis, Offspring offspring);
  void Clear() { *this = {}; }
  Step Advance();

  bool IsShown() const { return !m_offspring.segments.empty(); }
  bool IsRunning() const { return m_running; }
  const Offspring& GetOffspring() const { return m_offspring; }
  const std::vector<OffspringGene>& GetGenes() const { return m_genes; }
  std::size_t GetRevealedCount() const { return m_revealed; }
  std::size_t GetReachedCrossovers() const { return m_nextCrossover; }

 private:
  Offspring m_offspring;
  std::vector<OffspringGene> m_genes;
  std::size_t m_revealed = 0;
  std::size_t m_step = 1;
  std::size_t m_nextCrossover = 0;
  int m_pauseTicks = 0;
  bool m_running = false;
};

}  // namespace Crossover
