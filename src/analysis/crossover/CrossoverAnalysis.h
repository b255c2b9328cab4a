#pragma once
#include <array>
#include <cstddef>
#include <memory>
#include <stop_token>
#include <string>
#include <vector>

#include "analysis/crossover/Strand.h"

namespace Crossover {

// A place where copying can move from one parent to the other, and what one crossover there does to a child.
struct CrossoverPoint {
  int direction = 0;     // the parent that copying leaves
  std::size_t from = 0;  // its first piece that isn't copied
  std::size_t to = 0;    // where copying resumes: the first piece of the same key in the other parent
  bool allowed = false;  // no crossover leaves a parent within its first ten pieces
  int missing = 0;       // keys that both parents have and the child lacks
  int excess = 0;        // copies beyond what either parent has

  bool HasEffects() const { return missing > 0 || excess > 0; }
  std::size_t CountEffects() const { return static_cast<std::size_t>(missing + excess); }
};

struct KeyExcess {
  std::size_t key = 0;
  int excess = 0;
};
struct KeyEffects {
  std::vector<std::size_t> missing;
  std::vector<KeyExcess> extras;
};

// Two pieces with the same key, one in each parent.
struct Link {
  std::size_t key = 0;
  std::array<std::size_t, 2> positions{};
  std::array<int, 2> points{-1, -1};          // the crossover points that this link stands for
  bool crossed = false;                       // the two pieces stand out of order
  std::array<int, 2> otherPointCounts{0, 0};  // how many points of other links affect this key, by direction
};

// Everything about two parents that needs no chance. Never changes, so threads can share it.
struct Analysis {
  std::array<Strand, 2> strands;
  std::vector<GeneKey> keys;  // in the order of their first appearance

  // By parent and position.
  std::array<std::vector<std::size_t>, 2> keyOf;
  std::array<std::vector<int>, 2> pointAt;
  std::array<std::vector<std::size_t>, 2> rowOf;
  std::array<std::vector<std::size_t>, 2> bytesBefore;  // one more: the whole strand

  // By parent and key.
  std::array<std::vector<std::vector<std::size_t>>, 2> positions;
  std::array<std::vector<int>, 2> counts;

  std::vector<CrossoverPoint> points;  // those that leave parent 0 first
  std::vector<int> linkOfPoint;
  std::vector<Link> links;
  std::vector<std::vector<std::size_t>> crossedLinksOfKey;

  // The parents side by side: the positions that stand in each row, or -1.
  std::vector<std::array<std::ptrdiff_t, 2>> rows;

  // The point at which copying can leave a parent, or null.
  const CrossoverPoint* FindPoint(int parent, std::size_t position) const {
    const int point = pointAt[parent][position];
    return point < 0 ? nullptr : &points[static_cast<std::size_t>(point)];
  }
  const CrossoverPoint* FindPoint(const Link& link, int parent) const {
    const int point = link.points[parent];
    return point < 0 ? nullptr : &points[static_cast<std::size_t>(point)];
  }
  // The crossed link that a point belongs to, or -1.
  int FindCrossedLink(int parent, std::size_t position) const;

  std::size_t CountCrossedLinks() const;
  // The most genes that one crossover at a link skips or copies twice.
  std::size_t WorstLinkEffect(const Link& link) const;
  // `childCounts` has a number for each key.
  KeyEffects FindMissingAndExtra(const std::vector<int>& childCounts) const;
  // Which genes the child of this one crossover lacks or has too often.
  KeyEffects FindPointEffects(const CrossoverPoint& point) const;
};

// Null when the parents are too large, with the reason, or when a stop was requested.
std::shared_ptr<const Analysis> Analyse(Strand thisGenome, Strand partner, std::string& error,
                                        const std::stop_token& stop = {});

}  // namespace Crossover
