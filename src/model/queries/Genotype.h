#pragma once
#include <cstddef>
#include <string>
#include <vector>

#include "model/queries/OutlineRow.h"

class Gene;
class Genome;

constexpr std::size_t kGenotypeCategoryCount = 16;

// The kinds of genes with their number and how far it is from the one in the genome that came with Creatures
// 3, and below each its genes. Without a genome the kinds alone.
std::vector<OutlineRow> ListGenotype(const Genome* genome);

// A gene as it is called below its kind, which its name need not repeat.
std::string FormatGenotypeGene(const Gene& gene);
