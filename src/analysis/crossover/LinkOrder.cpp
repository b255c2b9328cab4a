/*
 * Lists the crossed links of an analysis in the order chosen by clicks on column titles.
 * ListCrossedLinks has MakeKey build one key for each such link, sorts by it and settles ties by
 * how much a link affects. It returns indices into analysis.links.
 */
#include "analysis/crossover/LinkOrder.h"

#include <algorithm>
#include <tuple>

#include "utils/LetterCase.h"

namespace Crossover {

namespace {

// "No crossover" comes before "Too early", then "None", then growing effects.
std::int64_t GetEffectKey(const CrossoverPoint* point) {
  return !point ? -2 : !point->allowed ? -1 : static_cast<std::int64_t>(point->CountEffects());
}

struct SortKey {
  std::string text;
  std::int64_t number = 0;
  auto operator<=>(const SortKey&) const = default;
};

SortKey MakeKey(const Analysis& analysis, const CrossoverTextUtils::Rows& rows, const Link& link, int count,
                int column) {
  // Column -1 gives -1 here, which goes unused because no case matches and the key stays empty.
  const int parent = column % 2;  // each column of this genome has one of the partner behind it
  switch (static_cast<LinkColumn>(column)) {
    case LinkColumn::ThisGene:
    case LinkColumn::PartnerGene:
      return {ToLowerCase(rows[parent][link.positions[parent]].label)};
    case LinkColumn::ThisPosition:
    case LinkColumn::PartnerPosition:
      return {{}, static_cast<std::int64_t>(link.positions[parent])};
    case LinkColumn::CrossoverHere:
    case LinkColumn::CrossoverThere:
      return {{}, GetEffectKey(analysis.FindPoint(link, parent))};
    case LinkColumn::Affected:
      return {{}, count};
  }
  return {};
}

}  // namespace

void LinkSort::Click(int clicked) {
  // Gene and position columns start ascending, the others descending: for a first click on
  // Affected 6 < 4 is false, so the largest counts lead, and a second click flips it. The old
  // column is compared here, so it must be replaced afterwards.
  ascending = clicked == column ? !ascending : clicked < static_cast<int>(LinkColumn::CrossoverHere);
  column = clicked;
}

std::vector<std::size_t> ListCrossedLinks(const Analysis& analysis, const CrossoverTextUtils::Rows& rows,
                                          const std::vector<int>& linkCounts, const LinkSort& sort) {
  struct Row {
    SortKey key;
    int count;
    std::size_t worst, position, link;
  };
  std::vector<Row> order;
  for (std::size_t i = 0; i < analysis.links.size(); ++i) {
    const Link& link = analysis.links[i];
    if (!link.crossed) continue;
    // The counts may be fewer than the links, or empty; a link without one counts as 0.
    const int count = i < linkCounts.size() ? linkCounts[i] : 0;
    order.push_back({MakeKey(analysis, rows, link, count, sort.column), count, analysis.WorstLinkEffect(link),
                     link.positions[0], i});
  }
  std::ranges::stable_sort(order, [&](const Row& a, const Row& b) {
    // The direction applies to the key alone. Ties go to the higher count, the worse effect and
    // the earlier position, whichever way the column is sorted.
    if (a.key != b.key) return sort.ascending ? a.key < b.key : b.key < a.key;
    return std::tie(b.count, b.worst, a.position) < std::tie(a.count, a.worst, b.position);
  });
  std::vector<std::size_t> links;
  for (const Row& row : order) links.push_back(row.link);
  return links;
}

}  // namespace Crossover
