/*
 * Breeds random children from two analysed genomes and counts what goes wrong in them. Breeding
 * makes one child: it copies a run of pieces from one parent, crosses over where the other has the
 * same key, and repeats until a parent ends or a limit is reached. SimulationRun breeds
 * kSimulationCount children, adds up their effects and blames crossed links for them; with random
 * events it breeds a second series without them for the blame. Its draws come from one generator
 * with a fixed seed, so their number and order decide the figures.
 */
#include "analysis/crossover/OffspringSimulation.h"

#include <algorithm>
#include <utility>

namespace Crossover {

namespace {

constexpr std::uint32_t kRandomEventChance = 81;
constexpr std::uint8_t kMayDuplicate = 2;  // gene flags
constexpr std::uint8_t kMayDelete = 4;

constexpr std::size_t kMemoryAllowance = 50'000;
constexpr std::size_t kCommunityMemoryAllowance = 15'000'000;
constexpr std::size_t kCreatures1MemoryAllowance = 2'000'000;
constexpr std::size_t kEndMarker = 4;

// The distributions of the standard library may give other numbers elsewhere.
std::uint32_t Draw(std::mt19937& random, std::uint32_t count) {
  constexpr std::uint64_t kRange = std::uint64_t{1} << 32;
  // Numbers from the last multiple of the count upwards are drawn again, or small results would be
  // likelier: for 81 the top 49 of the 2^32 numbers are refused. This needs 64 bits, since for a
  // count of 2 the bound is 2^32 itself. The count must not be 0.
  const std::uint64_t usable = kRange - kRange % count;
  std::uint64_t number = random();
  while (number >= usable) number = random();
  return static_cast<std::uint32_t>(number % count);
}

bool HaveRandomEvents(const Analysis& analysis) {
  const int game = analysis.strands[0].game;
  return game >= 1 && game <= 3 && analysis.strands[1].game == game;
}

class Breeding {
 public:
  Breeding(const Analysis& analysis, std::mt19937& random, SimulationOptions options)
      : m_analysis(analysis),
        m_random(random),
        m_randomEvents(options.includeRandomEvents && HaveRandomEvents(analysis)),
        m_stopsAtLimit(analysis.strands[0].game > 2) {
    const std::size_t here = analysis.strands[0].length, there = analysis.strands[1].length;
    if (m_stopsAtLimit) {
      m_limit = here + there - 1;
    } else {
      // In stock Creatures 2, parents of 40,000 and 45,000 bytes give 45,000 - 4 + 50,000 =
      // 94,996.
      m_limit = std::max(here, there) - kEndMarker;
      m_limit += analysis.strands[0].game == 1 ? kCreatures1MemoryAllowance
                 : options.communityEdition    ? kCommunityMemoryAllowance
                                               : kMemoryAllowance;
    }
  }

  Offspring Run() {
    m_parent = Draw(m_random, 2) == 0 ? 1 : 0;
    while (CopyRun(10 + Draw(m_random, 91)) && CrossOver()) {
    }
    // The segment in progress isn't in the list yet. It is empty if the memory ran out at a
    // crossover, which has just set m_position to m_start.
    m_child.segments.push_back({m_parent, m_start, m_position});
    m_child.effects = m_analysis.FindMissingAndExtra(CountKeys());
    return std::move(m_child);
  }

 private:
  std::size_t PieceCount() const { return m_analysis.keyOf[m_parent].size(); }

  bool End(OffspringEnd end) {
    m_child.end = end;
    return false;
  }

  // False when copying has ended. Creatures 3 looks at the limit before each piece, the others after it.
  bool CopyRun(std::size_t length) {
    const std::vector<std::size_t>& bytesBefore = m_analysis.bytesBefore[m_parent];
    const auto first = bytesBefore.begin() + static_cast<std::ptrdiff_t>(m_position);
    const auto last =
        bytesBefore.begin() + static_cast<std::ptrdiff_t>(std::min(m_position + length, PieceCount()));
    // The entries hold the bytes before each piece, so shifting the range by one tests where
    // pieces end, not where they start. With a limit of 100 and pieces of 40 bytes the third is
    // copied either way, making 120; if it is the parent's last, Creatures 3 completes the child
    // while the others exceed their memory.
    const int copied = m_stopsAtLimit ? 0 : 1;
    const auto beyond = std::partition_point(first + copied, last + copied, [&](std::size_t before) {
      return m_bytes + before - *first <= m_limit;
    });
    const bool stopped = beyond != last + copied;
    const auto reached = stopped ? beyond : last;
    m_bytes += *reached - *first;
    m_copied += static_cast<std::size_t>(reached - first);
    m_position += static_cast<std::size_t>(reached - first);
    if (stopped) return End(m_stopsAtLimit ? OffspringEnd::LengthLimit : OffspringEnd::MemoryExceeded);
    if (m_position == PieceCount()) return End(OffspringEnd::Completed);
    return m_bytes <= m_limit || End(OffspringEnd::LengthLimit);
  }

  // Moves to the other parent where that is possible here. False when copying has ended.
  bool CrossOver() {
    const int other = 1 - m_parent;
    const std::size_t at = m_position;
    const std::size_t key = m_analysis.keyOf[m_parent][at];
    const std::vector<std::size_t>& matches = m_analysis.positions[other][key];
    // Copying goes on in the same parent if the other lacks this key, or between neighbours of the
    // same key. There is a piece before this one, because CopyRun returns true only after copying
    // some.
    if (matches.empty() || key == m_analysis.keyOf[m_parent][at - 1]) return true;

    // The first copy in the other parent, wherever it lies. Leaving at 50 and resuming at 30
    // copies that parent's pieces from 30 on, so genes may come twice; a jump ahead may leave some
    // out.
    const std::size_t to = matches.front();
    m_child.segments.push_back({m_parent, m_start, at});
    m_child.crossovers.push_back({m_parent, at, to, m_copied, RandomEvent::None});
    m_start = to;
    // Must run while m_parent is still the old parent, and after m_start is set, because a
    // deletion moves it one piece further. With events off nothing is drawn.
    if (m_randomEvents && Draw(m_random, kRandomEventChance) == 0) HaveRandomEvent(at, to);
    m_parent = other;
    m_position = m_start;
    return m_stopsAtLimit || m_bytes <= m_limit || End(OffspringEnd::MemoryExceeded);
  }

  void HaveRandomEvent(std::size_t at, std::size_t to) {
    // The kind is drawn before the flags are looked at, so a forbidden event is dropped, not
    // replaced by the other kind. A deletion skips the new parent's gene; a duplication copies the
    // old parent's gene in addition to it.
    const bool deletes = Draw(m_random, 2) == 1;
    RandomEvent& event = m_child.crossovers.back().event;
    if (deletes) {
      if (!(m_analysis.strands[1 - m_parent].pieces[to].flags & kMayDelete)) return;
      event = RandomEvent::Deletion;
      ++m_child.deletions;
      m_start = to + 1;
      return;
    }
    const StrandPiece& piece = m_analysis.strands[m_parent].pieces[at];
    if (!(piece.flags & kMayDuplicate)) return;
    event = RandomEvent::Duplication;
    ++m_child.duplications;
    m_child.segments.push_back({m_parent, at, at + 1});
    m_bytes += static_cast<std::size_t>(piece.byteLength);
    ++m_copied;
  }

  std::vector<int> CountKeys() const {
    std::vector<int> counts(m_analysis.keys.size());
    for (const int parent : {0, 1}) {
      const std::vector<std::size_t>& keyOf = m_analysis.keyOf[parent];
      // Segments from 0 to 5 and from 3 to 8 give +1 at 0 and 3 and -1 at 5 and 8, so pieces 3 and
      // 4 count twice. The additional entry takes the -1 of a segment that reaches the parent's
      // end.
      std::vector<int> changes(keyOf.size() + 1);  // of how often a piece was copied against the one before
      for (const OffspringSegment& segment : m_child.segments) {
        if (segment.parent != parent) continue;
        ++changes[segment.start];
        --changes[segment.end];
      }
      int copies = 0;
      for (std::size_t i = 0; i < keyOf.size(); ++i) counts[keyOf[i]] += copies += changes[i];
    }
    return counts;
  }

  const Analysis& m_analysis;
  std::mt19937& m_random;
  const bool m_randomEvents;
  const bool m_stopsAtLimit;
  std::size_t m_limit;  // more bytes are too many
  Offspring m_child;
  int m_parent = 0;
  std::size_t m_start = 0;  // of the segment being copied
  std::size_t m_position = 0;
  std::size_t m_bytes = 0;
  std::size_t m_copied = 0;
};

}  // namespace

SimulationOptions MakeSimulationOptions(int game, bool randomEvents, bool communityEdition) {
  return {randomEvents && game >= 1 && game <= 3, communityEdition && game == 2};
}

Offspring SimulateOffspring(const Analysis& analysis, std::mt19937& random, SimulationOptions options) {
  return Breeding(analysis, random, options).Run();
}

SimulationRun::SimulationRun(std::shared_ptr<const Analysis> analysis, SimulationOptions options)
    : m_analysis(std::move(analysis)),
      m_options(options),
      m_secondPassNeeded(options.includeRandomEvents && HaveRandomEvents(*m_analysis)),
      m_lastCredit(m_analysis->links.size(), -1) {
  m_stats.simulations = kSimulationCount;
  m_stats.linkCounts.resize(m_analysis->links.size());
}

void SimulationRun::Simulate(int count, const std::stop_token& stop) {
  for (; count > 0 && !IsDone() && !stop.stop_requested(); --count) {
    // The second pass starts from the same seed with events off, so the blame is that of a run
    // without them. Counting is off as well, or the figures would cover twice as many children.
    if (m_next == kSimulationCount) {
      m_random.seed(1);
      m_next = 0;
      m_secondPassNeeded = m_counting = m_options.includeRandomEvents = false;
    }
    const Offspring offspring = SimulateOffspring(*m_analysis, m_random, m_options);
    if (m_counting) CountOffspring(offspring);
    if (!m_secondPassNeeded) BlameLinks(offspring);
    ++m_next;
  }
}

void SimulationRun::CountOffspring(const Offspring& offspring) {
  const auto& [missing, extras] = offspring.effects;
  std::size_t affected = missing.size();
  // For example, 7 missing genes and a key with 3 copies too many make 10.
  for (const KeyExcess& extra : extras) affected += static_cast<std::size_t>(extra.excess);
  m_stats.offspringAffected += affected > 0;
  m_stats.offspringMissing += !missing.empty();
  m_stats.offspringTenOrMore += affected >= 10;
  m_stats.reachedLengthLimit += offspring.end == OffspringEnd::LengthLimit;
  m_stats.exceededMemory += offspring.end == OffspringEnd::MemoryExceeded;
  m_stats.offspringWithRandomEvents += offspring.deletions + offspring.duplications > 0;
  m_stats.randomDeletions += offspring.deletions;
  m_stats.randomDuplications += offspring.duplications;
}

void SimulationRun::BlameLinks(const Offspring& offspring) {
  const auto& [missing, extras] = offspring.effects;
  if (missing.empty() && extras.empty()) return;
  m_spans.clear();
  for (const OffspringCrossover& crossover : offspring.crossovers) {
    const int link = m_analysis->FindCrossedLink(crossover.parent, crossover.at);
    if (link < 0) continue;
    const auto [first, last] = std::minmax(m_analysis->rowOf[crossover.parent][crossover.at],
                                           m_analysis->rowOf[1 - crossover.parent][crossover.to]);
    m_spans.push_back({static_cast<std::size_t>(link), first, last});
  }
  for (const std::size_t key : missing) m_stats.unattributed += !BlameKey(key);
  for (const KeyExcess& extra : extras) m_stats.unattributed += !BlameKey(extra.key);
}

// The out-of-order links of the key itself, else those of the crossovers that passed over it.
bool SimulationRun::BlameKey(std::size_t key) {
  const std::vector<std::size_t>& own = m_analysis->crossedLinksOfKey[key];
  for (const std::size_t link : own) Credit(link);
  bool found = !own.empty();
  if (found) return true;
  for (const auto& [link, first, last] : m_spans) {
    // Once something is found, a link already credited with this child can be passed over. Before
    // that it must still be tested, since the return value depends on it.
    if (found && m_lastCredit[link] == m_next) continue;
    for (const int parent : {0, 1}) {
      const auto& rowOf = m_analysis->rowOf[parent];
      const auto& positions = m_analysis->positions[parent][key];
      // Relies on the copies of a key being in row order. For rows 20 to 35 and copies in rows 12
      // and 28 it finds 28, so the crossover passed over the key.
      const auto inside = std::ranges::partition_point(
          positions, [&, start = first](std::size_t position) { return rowOf[position] < start; });
      if (inside == positions.end() || rowOf[*inside] > last) continue;
      Credit(link);
      found = true;
      break;
    }
  }
  return found;
}

void SimulationRun::Credit(std::size_t link) {
  // A link counts once for a child, however many of its genes it is blamed for. The starting value
  // of -1 matches no child.
  if (std::exchange(m_lastCredit[link], m_next) != m_next) ++m_stats.linkCounts[link];
}

SimulationStats RunSimulations(std::shared_ptr<const Analysis> analysis, SimulationOptions options,
                               const std::stop_token& stop) {
  SimulationRun run(std::move(analysis), options);
  run.Finish(stop);
  return run.GetStats();
}

}  // namespace Crossover
