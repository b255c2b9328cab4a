#pragma once
#include <cstddef>
#include <vector>

#include "model/queries/GeneTexts.h"

class Genome;

// The positions of genes in the order of a column of the gene list. Genes that are alike there keep the order
// of the genome, or its reverse when descending.
std::vector<std::size_t> SortGenes(const Genome& genome, const std::vector<std::size_t>& positions,
                                   GeneColumn column, bool ascending);
