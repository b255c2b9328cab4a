#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "model/queries/GeneTexts.h"

class Genome;

// What the gene list shows of a whole genome.

constexpr std::size_t kGeneColumnCount = 10;

// The positions of all genes that pass a filter text, in the order of the genome.
std::vector<std::size_t> ListGenes(const Genome& genome, std::string_view filter);

// Every text that a column holds, at least once but seldom twice: what it must be wide enough for.
std::vector<std::string> CollectColumnTexts(const Genome& genome, GeneColumn column);
