#pragma once
#include <array>

#include "model/queries/GeneList.h"

class Genome;

// How the columns of the gene list share its width, in pixels. 0 hides a column.
using GeneColumnWidths = std::array<int, kGeneColumnCount>;

// `contents` is what each column needs for its texts; the descriptions don't count. The description and the
// type share what the others leave. A column that the game doesn't have is hidden.
GeneColumnWidths AutoSizeColumns(int listWidth, const GeneColumnWidths& contents, const Genome* genome);

// After the texts changed: columns that the user made wider stay so, and the type gets the rest.
GeneColumnWidths FitColumnsToContent(int listWidth, const GeneColumnWidths& contents,
                                     const GeneColumnWidths& present);
