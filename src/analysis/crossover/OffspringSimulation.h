#pragma once
#include <memory>
#include <random>
#include <stop_token>
#include <vector>

#include "analysis/crossover/CrossoverAnalysis.h"

namespace Crossover {

struct SimulationOptions {
  bool includeRandomEvents = false;  // genes deleted or duplicated at a crossover, as their flags allow
  bool communityEdition = false;     // the room that this edition of Creatures 2 gives a genome
};
// From the window's check boxes; each option exists only in some games.
SimulationOptions MakeSimulationOptions(int game, bool randomEvents, bool communityEdition);

// Pieces from `start` up to `end`, copied from one parent.
struct OffspringSegment {
  int parent = 0;
  std::size_t start = 0;
  std::size_t end = 0;
};

enum class RandomEvent { None, Duplication, Deletion };

struct OffspringCrossover {
  int parent = 0;               // the one that copying left
  std::size_t at = 0;           // its first piece that wasn't copied
  std::size_t to = 0;           // where copying resumed in the other parent, before a deletion
  std::size_t genesCopied = 0;  // until then
  RandomEvent event = RandomEvent::None;
};

enum class OffspringEnd {
  Completed,      // the parent had no more pieces
  LengthLimit,    // Creatures 3: copying stopped
  MemoryExceeded  // Creatures 1 and 2: the game would write past its memory
};

struct Offspring {
  std::vector<OffspringSegment> segments;
  std::vector<OffspringCrossover> crossovers;
  int deletions = 0;
  int duplications = 0;
  OffspringEnd end = OffspringEnd::Completed;
  KeyEffects effects;
};

// One child, bred as the game of the parents does it.
Offspring SimulateOffspring(const Analysis& analysis, std::mt19937& random, SimulationOptions options);

// What 10,000 children are like.
struct SimulationStats {
  int simulations = 0;
  int offspringAffected = 0;  // with missing genes or extra copies
  int offspringMissing = 0;
  int offspringTenOrMore = 0;  // missing genes and extra copies together
  int reachedLengthLimit = 0;
  int exceededMemory = 0;
  int offspringWithRandomEvents = 0;
  int randomDeletions = 0;
  int randomDuplications = 0;

  // These two never count random events. By link: the children that lack a gene or have it too often because
  // of its place.
  std::vector<int> linkCounts;
  int unattributed = 0;  // genes that no link accounts for
};

constexpr int kSimulationCount = 10'000;

// The statistics in the making. The random sequence is always the same, so the figures are too, however the
// work is divided.
class SimulationRun {
 public:
  SimulationRun(std::shared_ptr<const Analysis> analysis, SimulationOptions options);

  void Simulate(int count, const std::stop_token& stop = {});
  void Finish(const std::stop_token& stop = {}) { Simulate(2 * kSimulationCount, stop); }
  bool IsDone() const { return m_next == kSimulationCount && !m_secondPassNeeded; }
  const SimulationStats& GetStats() const { return m_stats; }

 private:
  void CountOffspring(const Offspring& offspring);
  void BlameLinks(const Offspring& offspring);
  bool BlameKey(std::size_t key);
  void Credit(std::size_t link);

  // A crossed link, and the rows between which copying moved at its crossover.
  struct Span {
    std::size_t link, first, last;
  };

  std::shared_ptr<const Analysis> m_analysis;
  SimulationOptions m_options;
  SimulationStats m_stats;
  std::mt19937 m_random{1};
  int m_next = 0;
  bool m_secondPassNeeded;  // without random events, for the blame
  bool m_counting = true;
  std::vector<int> m_lastCredit;  // by link: the child it was last credited with
  std::vector<Span> m_spans;      // of the present child
};

SimulationStats RunSimulations(std::shared_ptr<const Analysis> analysis, SimulationOptions options,
                               const std::stop_token& stop = {});

}  // namespace Crossover
