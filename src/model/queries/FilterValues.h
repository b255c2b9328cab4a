#pragma once
#include <cstddef>
#include <vector>

#include "model/queries/GeneFilter.h"

// What the keys of the filter language look at in a gene.

// Its numbers under a key: chemicals, lobes, poses, the type and so on. Negative ones stand for nothing.
std::vector<int> GetFilterBytes(FilterKey key, const Gene& gene, std::size_t position, const Genome* genome);

struct NeuronPlace {
  int lobe;
  int neuron;
};
// The neurons that the gene names.
std::vector<NeuronPlace> GetNamedNeurons(const Gene& gene, const Genome* genome);
