/*
 * Start lays out a child's genes in the order they were copied, and each Advance then reveals some
 * more, until a crossover or the end is reached. Before Start and after the end, Advance returns
 * an empty step.
 */
#include "analysis/crossover/OffspringPlayback.h"

#include <algorithm>
#include <utility>

namespace Crossover {

namespace {

constexpr std::size_t kTicks = 80;
constexpr int kPause = 5;
constexpr int kRandomEventPause = 40;

}  // namespace

void OffspringPlayback::Start(const Analysis& analysis, Offspring offspring) {
  Clear();
  m_offspring = std::move(offspring);
  std::vector<int> counts(analysis.keys.size());
  for (const auto& [parent, start, end] : m_offspring.segments) {
    for (std::size_t i = start; i < end; ++i) {
      const std::size_t key = analysis.keyOf[parent][i];
      // If the parents have 1 and 2 copies of a key, the child's third copy is the first extra
      // one.
      const bool extra = ++counts[key] > std::max(analysis.counts[0][key], analysis.counts[1][key]);
      m_genes.push_back({parent, i, extra});
    }
  }
  // Rounded up: 200 genes give (200 + 79) / 80 = 3 in a tick.
  m_step = std::max<std::size_t>((m_genes.size() + kTicks - 1) / kTicks, 1);
  m_running = true;
}

OffspringPlayback::Step OffspringPlayback::Advance() {
  if (!m_running) return {};
  if (m_pauseTicks > 0) {
    --m_pauseTicks;
    return {};
  }
  Step step;
  const std::vector<OffspringCrossover>& crossovers = m_offspring.crossovers;
  m_revealed = std::min(m_genes.size(), m_revealed + m_step);
  if (m_nextCrossover < crossovers.size() && m_revealed >= crossovers[m_nextCrossover].genesCopied) {
    const OffspringCrossover& crossover = crossovers[m_nextCrossover];
    // Steps back if this tick ran past the crossover, so that the pause shows exactly the genes
    // copied until then and close crossovers are reached one by one.
    m_revealed = crossover.genesCopied;
    m_pauseTicks = crossover.event == RandomEvent::None ? kPause : kRandomEventPause;
    step.crossover = static_cast<int>(m_nextCrossover++);
  }
  step.finished = m_revealed == m_genes.size() && m_nextCrossover == crossovers.size() && m_pauseTicks == 0;
  m_running = !step.finished;
  return step;
}

}  // namespace Crossover
