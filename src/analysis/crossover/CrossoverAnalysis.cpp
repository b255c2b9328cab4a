/*
 * Works out what a single crossover at each possible place does to a child of two parents, and how
 * the orders of their genes differ. Analyse numbers the keys, follows a child along each parent to
 * rate the points, ties the points to links between equal keys, and sets the parents side by side
 * in rows. The steps fill one Analysis and read what earlier ones put there, so their order is
 * fixed; afterwards the queries only read it.
 */
#include "analysis/crossover/CrossoverAnalysis.h"

#include <algorithm>
#include <new>
#include <unordered_map>
#include <utility>

#include "model/formats/GenomeReader.h"

namespace Crossover {

namespace {

constexpr std::size_t kMaximumPieces = 10'000;
// Limits the steps of FindMatches, which visits the pairs of equal keys one by one.
constexpr std::uint64_t kMaximumMatches = 20'000'000;
constexpr std::size_t kProtectedPieces = 10;

std::size_t At(std::ptrdiff_t position) {
  return static_cast<std::size_t>(position);
}

void BuildKeys(Analysis& analysis) {
  std::unordered_map<std::uint32_t, std::size_t> indexes;
  for (const int parent : {0, 1}) {
    for (const StrandPiece& piece : analysis.strands[parent].pieces) {
      const auto [type, subtype, id] = piece.key;
      // The three parts share one number: type 1, subtype 2 and ID 3 give 0x010203. The present
      // number of keys becomes the index if the key is new.
      const auto [entry, isNew] =
          indexes.try_emplace(std::uint32_t{type} << 16 | subtype << 8 | id, analysis.keys.size());
      if (isNew) analysis.keys.push_back(piece.key);
      analysis.keyOf[parent].push_back(entry->second);
    }
  }
  // A second pass, since the tables by key can be sized only when the keys of both parents are
  // known.
  for (const int parent : {0, 1}) {
    analysis.positions[parent].resize(analysis.keys.size());
    analysis.counts[parent].resize(analysis.keys.size());
    std::size_t bytes = 0;
    for (std::size_t i = 0; i < analysis.keyOf[parent].size(); ++i) {
      // Positions come out in rising order; BuildPoints and FindMatches rely on that.
      analysis.positions[parent][analysis.keyOf[parent][i]].push_back(i);
      ++analysis.counts[parent][analysis.keyOf[parent][i]];
      analysis.bytesBefore[parent].push_back(bytes);
      bytes += static_cast<std::size_t>(analysis.strands[parent].pieces[i].byteLength);
    }
    analysis.bytesBefore[parent].push_back(bytes);
  }
}

std::uint64_t CountMatches(const Analysis& analysis) {
  std::uint64_t matches = 0;
  for (std::size_t key = 0; key < analysis.keys.size(); ++key)
    matches += std::uint64_t{analysis.positions[0][key].size()} * analysis.positions[1][key].size();
  return matches;
}

// The genes of a child that has the beginning of one parent and the end of the other. From one crossover
// point to the next only the genes between them change, and the sums follow.
class ChildCounts {
 public:
  // Starts as a whole copy of the parent `other`, so at first no key is missing or extra. One copy
  // is the least only where both parents have the key; the most is the larger of their counts.
  ChildCounts(const Analysis& analysis, int other) : m_keys(analysis.keys.size()) {
    for (std::size_t key = 0; key < m_keys.size(); ++key) {
      const int here = analysis.counts[1 - other][key], there = analysis.counts[other][key];
      m_keys[key] = {there, here > 0 && there > 0, std::max(here, there)};
    }
  }

  void Add(std::size_t index) {
    Key& key = m_keys[index];
    const int before = key.count++;
    if (before < key.least) {
      --missing;
      EndEffect(key);
    } else if (before >= key.most) {
      // With a most of 2, the third copy raises the excess to 1 and starts an effect; a fourth
      // raises it to 2 while the same effect goes on.
      ++excess;
      if (before == key.most) key.affectedSince = m_pointCount;
    }
  }
  void Remove(std::size_t index) {
    Key& key = m_keys[index];
    const int before = key.count--;
    if (before > key.most) {
      --excess;
      if (before == key.most + 1) EndEffect(key);
    } else if (before == key.least) {
      ++missing;
      key.affectedSince = m_pointCount;
    }
  }

  bool IsAffected(std::size_t index) const { return IsAffected(m_keys[index]); }
  void CountPoint() { ++m_pointCount; }
  // How many of the counted points affect a key.
  int CountAffectingPoints(std::size_t index) const {
    // Only changes of state are noted, so no point has to visit every key. A key that becomes
    // affected after 4 counted points and recovers after 9 has been affected by 5; an effect that
    // still lasts is added here.
    const Key& key = m_keys[index];
    return key.affectingPoints + (IsAffected(key) ? m_pointCount - key.affectedSince : 0);
  }

  int missing = 0;
  int excess = 0;

 private:
  // The constructor fills the first three fields by their order.
  struct Key {
    int count = 0;
    int least = 0;  // fewer are "missing"
    int most = 0;   // more are "extra"
    int affectedSince = 0;
    int affectingPoints = 0;
  };
  static bool IsAffected(const Key& key) { return key.count < key.least || key.count > key.most; }
  void EndEffect(Key& key) { key.affectingPoints += m_pointCount - key.affectedSince; }

  std::vector<Key> m_keys;
  int m_pointCount = 0;
};

// By direction: how many allowed points affect each key, and whether a point affects its own key.
struct Blame {
  std::array<std::vector<int>, 2> pointsOfKey;
  std::vector<bool> ownKeyAffected;
};

// Walks along `parent` while `child` holds its pieces before `from` and those of the other parent
// starting at `resumed`. Both are moved step by step, which spares a new count of the child at
// each point.
void BuildPoints(Analysis& analysis, int parent, Blame& blame, const std::stop_token& stop) {
  const int other = 1 - parent;
  const std::vector<std::size_t>& keyOf = analysis.keyOf[parent];
  const std::vector<std::size_t>& otherKeyOf = analysis.keyOf[other];
  analysis.pointAt[parent].assign(keyOf.size(), -1);
  ChildCounts child(analysis, other);
  std::size_t resumed = 0;
  for (std::size_t from = 0; from < keyOf.size() && !stop.stop_requested(); ++from) {
    const std::size_t key = keyOf[from];
    const std::vector<std::size_t>& matches = analysis.positions[other][key];
    // No crossover happens inside a run of equal keys.
    if (!matches.empty() && (from == 0 || keyOf[from - 1] != key)) {
      // At most one of the loops runs. Going from 5 back to 2 adds the pieces 4, 3 and 2 again.
      const std::size_t to = matches.front();
      while (resumed < to) child.Remove(otherKeyOf[resumed++]);
      while (resumed > to) child.Add(otherKeyOf[--resumed]);
      // Points in the protected beginning are recorded too, but don't count towards the blame.
      const bool allowed = from >= kProtectedPieces;
      analysis.pointAt[parent][from] = static_cast<int>(analysis.points.size());
      analysis.points.push_back({parent, from, to, allowed, child.missing, child.excess});
      blame.ownKeyAffected.push_back(allowed && child.IsAffected(key));
      if (allowed) child.CountPoint();
    }
    // Comes last, since the piece at `from` isn't part of the child of its own point.
    child.Add(key);
  }
  for (std::size_t key = 0; key < analysis.keys.size(); ++key)
    blame.pointsOfKey[parent].push_back(child.CountAffectingPoints(key));
}

// Every point belongs to one link: a crossover always lands on the first piece of its key.
void BuildLinks(Analysis& analysis) {
  analysis.linkOfPoint.assign(analysis.points.size(), -1);
  const auto add = [&](Link link) {
    for (const int point : link.points)
      if (point >= 0) analysis.linkOfPoint[At(point)] = static_cast<int>(analysis.links.size());
    analysis.links.push_back(link);
  };
  for (std::size_t key = 0; key < analysis.keys.size(); ++key) {
    const auto& here = analysis.positions[0][key];
    const auto& there = analysis.positions[1][key];
    if (here.empty() || there.empty()) continue;
    // The first pieces of a key lead to each other, so one link holds both points. With pieces at
    // 3, 4 and 9 here and 5 and 8 there, the links are 3-5, 9-5 and 3-8; 4 has none, as it
    // continues the run of 3.
    add({key, {here[0], there[0]}, {analysis.pointAt[0][here[0]], analysis.pointAt[1][there[0]]}});
    for (std::size_t i = 1; i < here.size(); ++i)
      if (const int point = analysis.pointAt[0][here[i]]; point >= 0)
        add({key, {here[i], there[0]}, {point, -1}});
    for (std::size_t i = 1; i < there.size(); ++i)
      if (const int point = analysis.pointAt[1][there[i]]; point >= 0)
        add({key, {here[0], there[i]}, {-1, point}});
  }
}

// The longest common subsequence of the two orders, as the longest rising run of matches (Hunt and
// Szymanski). Where several are equally long, this way of finding it decides.
std::vector<std::pair<std::size_t, std::size_t>> FindMatches(const Analysis& analysis,
                                                             const std::stop_token& stop) {
  struct Record {
    std::size_t here, there;
    std::ptrdiff_t previous;
  };
  std::vector<Record> records;
  // tails[k] is the lowest position there that ends a run of k + 1 matches, and tailRecords[k] is
  // the index of its record.
  std::vector<std::size_t> tails, tailRecords;
  for (std::size_t i = 0; i < analysis.keyOf[0].size() && !stop.stop_requested(); ++i) {
    const auto& matches = analysis.positions[1][analysis.keyOf[0][i]];
    // Backwards, so that one piece can't extend a run through its own earlier match: with 2 and 5
    // in rising order, both would enter the same run.
    for (auto match = matches.rbegin(); match != matches.rend(); ++match) {
      const auto place = std::ranges::lower_bound(tails, *match) - tails.begin();
      const std::ptrdiff_t previous =
          place > 0 ? static_cast<std::ptrdiff_t>(tailRecords[At(place - 1)]) : -1;
      const bool isNew = At(place) == tails.size();
      if (!isNew && tails[At(place)] == *match) continue;
      if (isNew) {
        tails.push_back(*match);
        tailRecords.push_back(records.size());
      } else {
        tails[At(place)] = *match;
        // The further matches of a piece lie lower and build only on places below, so its own
        // record can be overwritten.
        Record& old = records[tailRecords[At(place)]];
        if (old.here == i) {  // nothing leads to it yet
          old = {i, *match, previous};
          continue;
        }
        tailRecords[At(place)] = records.size();
      }
      records.push_back({i, *match, previous});
    }
  }
  std::vector<std::pair<std::size_t, std::size_t>> pairs;
  for (std::ptrdiff_t at = tails.empty() ? -1 : static_cast<std::ptrdiff_t>(tailRecords.back()); at >= 0;
       at = records[At(at)].previous)
    pairs.emplace_back(records[At(at)].here, records[At(at)].there);
  std::ranges::reverse(pairs);
  return pairs;
}

// Matched pieces share a row, and those between two matches get rows of their own. For A B C
// against B C A the rows are 0/-, 1/0, 2/1 and -/2, so the link of A is crossed and the others
// aren't.
void BuildRows(Analysis& analysis, const std::stop_token& stop) {
  std::array<std::size_t, 2> next{};
  const auto add = [&](bool here, bool there) {
    std::array<std::ptrdiff_t, 2> row{-1, -1};
    for (const int parent : {0, 1}) {
      if (!(parent == 0 ? here : there)) continue;
      row[parent] = static_cast<std::ptrdiff_t>(next[parent]++);
      analysis.rowOf[parent].push_back(analysis.rows.size());
    }
    analysis.rows.push_back(row);
  };
  const auto catchUp = [&](std::size_t here, std::size_t there) {
    while (next[0] < here) add(true, false);
    while (next[1] < there) add(false, true);
  };
  for (const auto& [here, there] : FindMatches(analysis, stop)) {
    catchUp(here, there);
    add(true, true);
  }
  // Adds what follows the last match, so that each piece has a row for MarkCrossedLinks to read.
  catchUp(analysis.keyOf[0].size(), analysis.keyOf[1].size());
}

void MarkCrossedLinks(Analysis& analysis, const Blame& blame) {
  analysis.crossedLinksOfKey.resize(analysis.keys.size());
  for (std::size_t i = 0; i < analysis.links.size(); ++i) {
    Link& link = analysis.links[i];
    link.crossed = analysis.rowOf[0][link.positions[0]] != analysis.rowOf[1][link.positions[1]];
    if (!link.crossed) continue;
    analysis.crossedLinksOfKey[link.key].push_back(i);
    for (const int parent : {0, 1}) {
      const int own = link.points[parent];
      // Leaves out the link's own point if that affects the key itself: of 5 such points, 4 belong
      // to other links.
      link.otherPointCounts[parent] =
          blame.pointsOfKey[parent][link.key] - (own >= 0 && blame.ownKeyAffected[At(own)]);
    }
  }
}

}  // namespace

int Analysis::FindCrossedLink(int parent, std::size_t position) const {
  const int point = pointAt[parent][position];
  const int link = point < 0 ? -1 : linkOfPoint[At(point)];
  return link >= 0 && links[At(link)].crossed ? link : -1;
}

std::size_t Analysis::CountCrossedLinks() const {
  return static_cast<std::size_t>(std::ranges::count(links, true, &Link::crossed));
}

std::size_t Analysis::WorstLinkEffect(const Link& link) const {
  std::size_t worst = 0;
  for (const int parent : {0, 1})
    if (const CrossoverPoint* point = FindPoint(link, parent); point && point->allowed)
      worst = std::max(worst, point->CountEffects());
  return worst;
}

KeyEffects Analysis::FindMissingAndExtra(const std::vector<int>& childCounts) const {
  KeyEffects effects;
  for (std::size_t key = 0; key < keys.size(); ++key) {
    const int here = counts[0][key], there = counts[1][key], child = childCounts[key];
    // A key that only one parent has isn't missing when the child lacks it. With 2 and 3 copies in
    // the parents, 5 in the child are 2 extra.
    if (here > 0 && there > 0 && child == 0)
      effects.missing.push_back(key);
    else if (child > std::max(here, there))
      effects.extras.push_back({key, child - std::max(here, there)});
  }
  return effects;
}

KeyEffects Analysis::FindPointEffects(const CrossoverPoint& point) const {
  // Counts the child anew, by the same limits that ChildCounts uses, and so can name the keys
  // behind the sums of the point.
  std::vector<int> childCounts(keys.size());
  const auto& left = keyOf[point.direction];
  const auto& resumed = keyOf[1 - point.direction];
  for (std::size_t i = 0; i < point.from; ++i) ++childCounts[left[i]];
  for (std::size_t i = point.to; i < resumed.size(); ++i) ++childCounts[resumed[i]];
  return FindMissingAndExtra(childCounts);
}

// A null result with an empty error means that a stop was requested.
std::shared_ptr<const Analysis> Analyse(Strand thisGenome, Strand partner, std::string& error,
                                        const std::stop_token& stop) {
  error.clear();
  if (std::max(thisGenome.pieces.size(), partner.pieces.size()) > kMaximumPieces) {
    error = "The genome has more than 10,000 genes.";
    return nullptr;
  }
  try {
    auto analysis = std::make_shared<Analysis>();
    analysis->strands = {std::move(thisGenome), std::move(partner)};
    BuildKeys(*analysis);
    if (CountMatches(*analysis) > kMaximumMatches) {
      error = "Too many genes of the two genomes match each other.";
      return nullptr;
    }
    Blame blame;
    for (const int parent : {0, 1}) BuildPoints(*analysis, parent, blame, stop);
    BuildLinks(*analysis);
    BuildRows(*analysis, stop);
    // A stop request can't be withdrawn, so this one check covers the loops of both BuildPoints
    // and BuildRows that may have ended early.
    if (stop.stop_requested()) return nullptr;  // what stands there is not complete
    MarkCrossedLinks(*analysis, blame);
    return analysis;
  } catch (const std::bad_alloc&) {
    error = kNotEnoughMemory;
    return nullptr;
  }
}

}  // namespace Crossover
