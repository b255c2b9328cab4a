/*
 * Compares two genomes gene by gene and rates how alike they are. A Comparison groups the genes of
 * both sides by key, pairs them within each group, finds the pairs that changed their order and
 * then lists the outcome key by key. The steps build on each other: the search for moved pairs
 * reads the partners, and the listing reads both the partners and the moved marks. The progress
 * callback can end the work early, and the result then holds what was listed so far.
 */
#include "analysis/comparison/GenomeComparison.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <numeric>
#include <utility>

#include "analysis/comparison/GenePairing.h"
#include "model/genes/OrganGene.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kReportEvery = 50;  // genes
constexpr const char* kComparing = "Comparing genes...";

// The genes of one key, by position.
struct KeyGroup {
  std::vector<int> left;
  std::vector<int> right;
  std::vector<int> partners;  // of the left ones: indexes into `right`, or -1
  bool isEqual = false;       // each pair is known to have equal fields

  // A pair counts once, so 3 left and 5 right genes count as 5.
  std::size_t GetSize() const { return std::max(left.size(), right.size()); }
};

// Lobe IDs and monikers can hold any byte.
void MakeReadable(std::string& text) {
  if (std::ranges::any_of(text, [](char c) { return c < ' '; })) text = ToReadableLine(text);
}

bool HasChange(const std::vector<FieldDifference>& fields) {
  return std::ranges::any_of(fields, &FieldDifference::isDifferent);
}

// Whether each gene has the same fields as the other one in its place.
bool AreEqualInOrder(const GeneGroup& left, const GeneGroup& right) {
  return std::ranges::equal(left, right, [](const Gene* a, const Gene* b) {
    const std::vector<FieldDifference> fields = a->GetFieldDifferences(*b);
    // An empty list counts as unequal, so that AddPair still compares such a pair itself and can
    // drop it.
    return !fields.empty() && !HasChange(fields);
  });
}

class Comparison {
 public:
  Comparison(const ComparisonProgressCallback& progress, const Genome& left, const Genome& right)
      : m_progress(progress), m_left(left), m_right(right) {
    for (const Gene* gene : left.GetGenes()) m_groups[GeneKey::Of(*gene)].left.push_back(gene->genomeIndex);
    for (const Gene* gene : right.GetGenes()) m_groups[GeneKey::Of(*gene)].right.push_back(gene->genomeIndex);
    for (const auto& [key, group] : m_groups) m_total += static_cast<int>(group.GetSize());
  }

  ComparisonResult Run() {
    m_result.leftGeneCount = static_cast<int>(m_left.GetGeneCount());
    m_result.rightGeneCount = static_cast<int>(m_right.GetGeneCount());
    if (PairAll()) {
      FindMovedGenes();
      m_result.differences.reserve(static_cast<std::size_t>(m_total));
      if (ListDifferences()) Report(m_total, "Comparison complete");
    }
    // Moves the result out of the member, so an object is good for one run.
    return std::move(m_result);
  }

 private:
  bool Report(int done, const char* message) const {
    return !m_progress || m_progress(done, m_total, message);
  }
  bool ReportNextGene() {
    // Uses the count before this gene, so reports come at 0, 50, 100 and so on.
    const int done = m_done++;
    return done % kReportEvery != 0 || Report(done, kComparing);
  }

  const Gene* GetLeft(int position) const { return m_left.GetGene(static_cast<std::size_t>(position)); }
  const Gene* GetRight(int position) const { return m_right.GetGene(static_cast<std::size_t>(position)); }

  bool PairAll() {
    for (auto& [key, group] : m_groups) {
      // Pairing a large group can take a while, so this offers a chance to stop; no gene is listed
      // yet, hence 0.
      if (group.GetSize() > kReportEvery && !Report(0, kComparing)) return false;
      Pair(group);
    }
    return true;
  }

  void Pair(KeyGroup& group) const {
    // The two can only belong together, so they aren't compared here; isEqual stays false and
    // AddPair looks at the fields.
    if (group.left.size() == 1 && group.right.size() == 1) {
      group.partners = {0};
      return;
    }
    GeneGroup left, right;
    for (const int position : group.left) left.push_back(GetLeft(position));
    for (const int position : group.right) right.push_back(GetRight(position));
    group.isEqual = AreEqualInOrder(left, right);
    if (group.isEqual) {  // the usual case, without any further work
      group.partners.resize(left.size());
      std::iota(group.partners.begin(), group.partners.end(), 0);
      return;
    }
    const GeneDistances distances(left, right, GenerationField::Counts);
    // The second measure is how far apart the two places in the group are; subtracting the smaller
    // one keeps the unsigned result from wrapping around.
    group.partners = PairGenes(
        left, right, [&](std::size_t i, std::size_t j) { return distances.Get(i, j); },
        [](std::size_t i, std::size_t j) { return static_cast<std::int64_t>(i > j ? i - j : j - i); });
  }

  // All pairs but a longest run of them that have the same order in both genomes.
  void FindMovedGenes() {
    std::vector<std::pair<int, int>> pairs;
    for (const auto& [key, group] : m_groups)
      for (std::size_t i = 0; i < group.partners.size(); ++i)
        if (group.partners[i] >= 0)
          pairs.emplace_back(group.left[i], group.right[static_cast<std::size_t>(group.partners[i])]);
    // Sorted by left position, the pairs need only a longest rising run of right positions. With
    // the pairs (0,2), (1,0) and (2,1) that run is the last two, and just left gene 0 counts as
    // moved.
    std::ranges::sort(pairs);

    std::vector<std::size_t> tails;  // the last pair of the best run of each length
    std::vector<std::ptrdiff_t> previous(pairs.size(), -1);
    for (std::size_t i = 0; i < pairs.size(); ++i) {
      const auto tail = std::ranges::lower_bound(tails, pairs[i].second, {},
                                                 [&](std::size_t pair) { return pairs[pair].second; });
      // Has to come before the push_back below, which can invalidate the iterator.
      if (tail != tails.begin()) previous[i] = static_cast<std::ptrdiff_t>(*(tail - 1));
      if (tail == tails.end())
        tails.push_back(i);
      else
        *tail = i;
    }
    m_isMoved.assign(m_left.GetGeneCount(), false);
    for (const auto& [left, right] : pairs) m_isMoved[static_cast<std::size_t>(left)] = true;
    // The last tail ends a longest run; following `previous` from there clears the mark of each
    // pair in it.
    std::ptrdiff_t kept = tails.empty() ? -1 : static_cast<std::ptrdiff_t>(tails.back());
    for (; kept >= 0; kept = previous[static_cast<std::size_t>(kept)])
      m_isMoved[static_cast<std::size_t>(pairs[static_cast<std::size_t>(kept)].first)] = false;
  }

  bool ListDifferences() {
    for (auto& [key, group] : m_groups) {
      // Right genes not claimed by a left one in the first loop are listed as added in the second.
      std::vector<bool> hasPartner(group.right.size());
      for (std::size_t i = 0; i < group.left.size(); ++i) {
        if (!ReportNextGene()) return false;
        const int partner = group.partners[i];
        if (partner >= 0) hasPartner[static_cast<std::size_t>(partner)] = true;
        AddPair(key, group.left[i], partner < 0 ? -1 : group.right[static_cast<std::size_t>(partner)],
                group.isEqual);
      }
      for (std::size_t i = 0; i < group.right.size(); ++i) {
        if (hasPartner[i]) continue;
        if (!ReportNextGene()) return false;
        AddPair(key, -1, group.right[i]);
      }
    }
    return true;
  }

  void AddPair(GeneKey key, int left, int right, bool isEqual = false) {
    GeneDifference difference;
    difference.key = key;
    difference.leftIndex = left;
    difference.rightIndex = right;
    difference.leftGene = left < 0 ? nullptr : GetLeft(left);
    difference.rightGene = right < 0 ? nullptr : GetRight(right);
    if (key.type == OrganGene::kType)
      difference.organNumber = left < 0 ? CountOrgansBefore(m_right, right) : CountOrgansBefore(m_left, left);
    if (left < 0) {
      difference.type = DifferenceType::Added;
    } else if (right < 0) {
      difference.type = DifferenceType::Removed;
    } else {
      difference.moved = m_isMoved[static_cast<std::size_t>(left)];
      // Equal pairs skip a second comparison, unless they moved: then the fields are needed for
      // the list.
      if (!isEqual || difference.moved) {
        difference.fields = difference.leftGene->GetFieldDifferences(*difference.rightGene);
        if (difference.fields.empty() && !difference.moved) return;
      }
      difference.isModified = HasChange(difference.fields);
      // A moved pair with a changed field keeps the default type Changed, with `moved` set beside
      // it.
      if (difference.moved && !difference.isModified) difference.type = DifferenceType::Reordered;
      if (!difference.moved && !difference.isModified) difference.fields = {};
      for (FieldDifference& field : difference.fields) {
        if (!field.isDifferent) continue;
        MakeReadable(field.leftText);
        MakeReadable(field.rightText);
      }
    }
    m_result.differences.push_back(std::move(difference));
  }

  // Needs the organ genes in rising order of position. With organs at 0, 7 and 12, position 12
  // gives 2, so the numbers start at 0.
  static int CountOrgansBefore(const Genome& genome, int position) {
    const std::vector<Gene*>& organs = genome.GetGenesOfType(OrganGene::kType);
    return static_cast<int>(std::ranges::lower_bound(organs, position, {}, &Gene::genomeIndex) -
                            organs.begin());
  }

  const ComparisonProgressCallback& m_progress;
  const Genome& m_left;
  const Genome& m_right;
  std::map<GeneKey, KeyGroup> m_groups;
  std::vector<bool> m_isMoved;  // by left position
  int m_total = 0;
  int m_done = 0;
  ComparisonResult m_result;
};

}  // namespace

ComparisonResult CompareGenomes(const ComparisonProgressCallback& progress, const Genome& left,
                                const Genome& right) {
  return Comparison(progress, left, right).Run();
}

// An equal pair in its place adds to none of the counts, and one that is both moved and changed
// adds to modified alone.
DifferenceCounts CountDifferences(const ComparisonResult& result) {
  DifferenceCounts counts;
  for (const GeneDifference& difference : result.differences) {
    counts.added += difference.type == DifferenceType::Added;
    counts.removed += difference.type == DifferenceType::Removed;
    counts.modified += difference.type == DifferenceType::Changed && difference.isModified;
    counts.reordered += difference.type == DifferenceType::Reordered;
  }
  return counts;
}

double ComputeSimilarity(const ComparisonResult& result) {
  const int geneCount = std::max(result.leftGeneCount, result.rightGeneCount);
  if (geneCount == 0) return 0;
  const DifferenceCounts counts = CountDifferences(result);
  // A reordered gene weighs a tenth of the others: 1 added, 2 modified and 5 reordered genes weigh
  // 3.5, which in 200 genes gives 98.25.
  const double weight = counts.added + counts.removed + counts.modified + 0.1 * counts.reordered;
  // Added and removed genes together can outnumber the larger genome: two of 10 genes with nothing
  // in common weigh 20, which would give -100.
  return std::max(100 - 100 * weight / geneCount, 0.0);
}
