/*
 * Finds out which gene of one group belongs to which gene of another. GeneDistances counts
 * differing fields; PairGenes weighs such distances and a tie-break into one cost table, and
 * SolveAssignment picks the cheapest complete assignment. Groups above the size limit skip all
 * this and are paired by equal records and order.
 */
#include "analysis/comparison/GenePairing.h"

#include <algorithm>
#include <functional>
#include <map>
#include <string>

#include "model/core/Genome.h"
#include "model/formats/GenomeWriter.h"
#include "model/queries/ComparedValues.h"

namespace {

Bytes GetRecord(const Gene& gene) {
  const GameVersion* game = gene.GetGameVersion();
  return game ? GeneRecordBytes(gene, *game) : gene.GetBytes();
}

// Equal records in their order, then what is left in its order.
std::vector<int> PairByRecord(const GeneGroup& left, const GeneGroup& right) {
  std::map<Bytes, std::vector<std::size_t>> free;
  // Filled from the end so that back() is the lowest free index: equal records at 2 and 5 are
  // stored as 5, 2, and 2 is handed out first.
  for (std::size_t i = right.size(); i-- > 0;) free[GetRecord(*right[i])].push_back(i);
  std::vector<int> partners(left.size(), -1);
  std::vector<bool> isTaken(right.size());
  for (std::size_t i = 0; i < left.size(); ++i) {
    const auto equal = free.find(GetRecord(*left[i]));
    if (equal == free.end() || equal->second.empty()) continue;
    partners[i] = static_cast<int>(equal->second.back());
    isTaken[equal->second.back()] = true;
    equal->second.pop_back();
  }
  // Left genes without an equal record take the untaken right genes in order; once these run out,
  // the rest keep -1.
  std::size_t next = 0;
  for (int& partner : partners) {
    if (partner >= 0) continue;
    while (next < right.size() && isTaken[next]) ++next;
    if (next == right.size()) break;
    partner = static_cast<int>(next++);
  }
  return partners;
}

// Weighted so that one step of a more important measure outweighs any sum of the others.
CostTable BuildCosts(std::size_t rows, std::size_t columns, const PairMeasure& distance,
                     const PairMeasure& tieBreak) {
  // The solver needs a square table. Surplus rows stay 0 in each column, so they don't influence
  // the choice.
  const std::size_t size = std::max(rows, columns);
  CostTable costs(size, std::vector<std::int64_t>(size));
  std::int64_t largest = 0;
  for (std::size_t i = 0; i < rows; ++i)
    for (std::size_t j = 0; j < columns; ++j) largest = std::max(largest, costs[i][j] = distance(i, j));

  const auto n = static_cast<std::int64_t>(size);
  // Tie-breaks are below n, so n of them sum to less than n * n + 1. With n = 2 and a largest
  // distance of 3, step is 5, anyDistance 35 and noPartner 105; two of the worst real pairs cost 2
  // * (15 + 35 + 1) = 102, still less than one missing partner.
  const std::int64_t step = n * n + 1;
  const std::int64_t anyDistance = step + largest * n * step;
  const std::int64_t noPartner = n * (largest * step + anyDistance + n) + 1;
  for (std::size_t i = 0; i < rows; ++i) {
    for (std::size_t j = 0; j < columns; ++j)
      costs[i][j] = (costs[i][j] == 0 ? 0 : costs[i][j] * step + anyDistance) + tieBreak(i, j);
    std::fill(costs[i].begin() + static_cast<std::ptrdiff_t>(columns), costs[i].end(), noPartner);
  }
  return costs;
}

}  // namespace

GeneDistances::GeneDistances(const GeneGroup& left, const GeneGroup& right, GenerationField generation)
    : m_left(left), m_right(right), m_generation(generation) {
  // Returning here leaves m_numbers empty, which tells Get to compare the genes directly.
  if (left.empty() || right.empty() || std::max(left.size(), right.size()) > kLargestComparedGroup ||
      left.front()->GetGameVersion() != right.front()->GetGameVersion())
    return;
  // Hashing each gene once spares comparing strings again for each pair.
  const std::hash<std::string> number;
  for (const int side : {0, 1}) {
    for (const Gene* gene : side == 0 ? left : right) {
      GeneNumbers& fields = m_numbers[side].emplace_back();
      for (const ComparedValue& field : GetComparedValues(*gene))
        if (!field.isGeneration || generation == GenerationField::Counts)
          fields.push_back({number(field.value), number(field.text)});
    }
  }
}

std::int64_t GeneDistances::Get(std::size_t left, std::size_t right) const {
  if (m_numbers[0].empty()) {
    return std::ranges::count_if(
        m_left[left]->GetFieldDifferences(*m_right[right]), [&](const FieldDifference& row) {
          return row.isDifferent &&
                 (m_generation == GenerationField::Counts || row.fieldName != "Generation");
        });
  }
  const GeneNumbers& a = m_numbers[0][left];
  const GeneNumbers& b = m_numbers[1][right];
  // A field counts only if both its value and its text differ; fields beyond the shorter list are
  // ignored.
  std::int64_t count = 0;
  for (std::size_t i = 0; i < std::min(a.size(), b.size()); ++i)
    count += a[i].value != b[i].value && a[i].text != b[i].text;
  return count;
}

std::vector<int> PairGenes(const GeneGroup& left, const GeneGroup& right, const PairMeasure& distance,
                           const PairMeasure& tieBreak) {
  if (left.empty() || right.empty()) return std::vector<int>(left.size(), -1);
  if (std::max(left.size(), right.size()) > kLargestComparedGroup) return PairByRecord(left, right);
  std::vector<int> partners = SolveAssignment(BuildCosts(left.size(), right.size(), distance, tieBreak));
  // Drops the padding rows; a partner in a padding column means none and becomes -1.
  partners.resize(left.size());
  for (int& partner : partners)
    if (partner >= static_cast<int>(right.size())) partner = -1;
  return partners;
}

// The Hungarian method with potentials. Rows and columns count from 1; column 0 holds the row that looks for
// a place. The order of the steps decides which of several best assignments comes out.
std::vector<int> SolveAssignment(const CostTable& costs) {
  // Leaves headroom in 64 bits for the additions and subtractions below; costs must stay well
  // under it.
  constexpr std::int64_t kInfinity = (std::int64_t{1} << 61) - 1;
  const std::size_t size = costs.size();
  std::vector<std::int64_t> rowPotential(size + 1), columnPotential(size + 1);
  std::vector<std::size_t> rowOf(size + 1), previous(size + 1);
  // Each round places one more row, moving earlier ones if that is cheaper.
  for (std::size_t row = 1; row <= size; ++row) {
    std::vector<std::int64_t> slack(size + 1, kInfinity);
    std::vector<bool> isVisited(size + 1);
    rowOf[0] = row;
    std::size_t column = 0;
    do {
      isVisited[column] = true;
      const std::size_t current = rowOf[column];
      std::int64_t least = kInfinity;
      std::size_t next = 0;
      for (std::size_t j = 1; j <= size; ++j) {
        if (isVisited[j]) continue;
        const std::int64_t cost = costs[current - 1][j - 1] - rowPotential[current] - columnPotential[j];
        // Strict comparisons here and below let the lowest column win a tie.
        if (cost < slack[j]) {
          slack[j] = cost;
          previous[j] = column;
        }
        if (slack[j] < least) {
          least = slack[j];
          next = j;
        }
      }
      // Shifting the potentials by the least slack keeps reduced costs from going negative and
      // makes the next column free to enter.
      for (std::size_t j = 0; j <= size; ++j) {
        if (isVisited[j]) {
          rowPotential[rowOf[j]] += least;
          columnPotential[j] -= least;
        } else {
          slack[j] -= least;
        }
      }
      column = next;
    } while (rowOf[column] != 0);
    // Walks back from the free column, moving each row one step along. For costs {1, 2} and {1,
    // 3}, row 2 wants column 1, so row 1 moves to column 2: a sum of 3 instead of 4.
    while (column != 0) {
      rowOf[column] = rowOf[previous[column]];
      column = previous[column];
    }
  }
  std::vector<int> columnOf(size, -1);
  for (std::size_t column = 1; column <= size; ++column)
    columnOf[rowOf[column] - 1] = static_cast<int>(column - 1);
  return columnOf;
}
