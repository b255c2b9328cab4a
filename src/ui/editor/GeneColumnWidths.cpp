/*
 * Shares the width of the gene list among its columns. Those before the description get fixed
 * widths from a table and their texts, and the description and type divide the rest. One function
 * computes a fresh layout; the other adapts a present one without narrowing the columns before the
 * type.
 */
#include "ui/editor/GeneColumnWidths.h"

#include <algorithm>

#include "model/core/Genome.h"

namespace {

struct ColumnSize {
  int minimum, preferred;
  int firstGame = 1;
};
// In the order of GeneColumn, whose values serve as indexes here. The third number is the first
// game with that column.
constexpr std::array<ColumnSize, kGeneColumnCount> kSizes{{{40, 55},
                                                           {45, 55},
                                                           {40, 55},
                                                           {50, 60, 3},
                                                           {70, 80},
                                                           {30, 40},
                                                           {45, 55},
                                                           {30, 40, 2},
                                                           {250, 320},
                                                           {0, 280}}};
constexpr std::size_t kDescription = static_cast<std::size_t>(GeneColumn::Description);
constexpr std::size_t kType = static_cast<std::size_t>(GeneColumn::Type);

}  // namespace

GeneColumnWidths AutoSizeColumns(int listWidth, const GeneColumnWidths& contents, const Genome* genome) {
  // Without a genome, game 3 is assumed, which hides no column.
  const int game = genome ? genome->GetGame() : 3;
  GeneColumnWidths minimum{}, widths{};
  int fixed = 0;
  for (std::size_t column = 0; column < kGeneColumnCount; ++column) {
    if (game < kSizes[column].firstGame) continue;
    const int needed = column == kDescription ? 0 : contents[column];
    minimum[column] = std::max(kSizes[column].minimum, needed);
    widths[column] = std::max(kSizes[column].preferred, needed);
    if (column < kDescription) fixed += widths[column];
  }

  // For game 3 with short texts the fixed columns take 440. A list of 1200 leaves 1200 - 440 - 320
  // - 280 = 160, which makes the description 400 and the type 360.
  int spare = listWidth - fixed - widths[kDescription] - widths[kType];
  if (spare < 0) {
    widths[kDescription] = minimum[kDescription];
    widths[kType] = minimum[kType];
    spare = listWidth - fixed - widths[kDescription] - widths[kType];
  }
  // Even the minimum of these two doesn't fit, so the other columns shrink to theirs as well.
  if (spare < 0) return minimum;
  widths[kDescription] += spare / 2;
  // Gets the odd pixel: 161 is split into 80 and 81.
  widths[kType] += spare - spare / 2;
  return widths;
}

GeneColumnWidths FitColumnsToContent(int listWidth, const GeneColumnWidths& contents,
                                     const GeneColumnWidths& present) {
  GeneColumnWidths widths = present;
  int rest = listWidth - widths[kDescription];
  for (std::size_t column = 0; column < kDescription; ++column) {
    // A width of 0 means hidden and must stay 0.
    if (widths[column] > 0) widths[column] = std::max(widths[column], contents[column]);
    rest -= widths[column];
  }
  // Never narrower than its texts, so the total can exceed the list's width.
  widths[kType] = std::max(rest, contents[kType]);
  return widths;
}
