#include "undo/GeneLocator.h"

#include "model/core/Genome.h"

GeneLocator GeneLocator::Of(const Gene& gene, std::size_t index) {
  return {index, GeneKey::Of(gene), gene.uniqueId};
}

std::optional<std::size_t> GeneLocator::FindPosition(const Genome& genome) const {
  // As a rule the gene stands where it stood. A batch that asks for each of its genes then needs no index.
  if (const Gene* gene = genome.GetGene(index); gene && gene->uniqueId == uniqueId) return index;
  const int position = genome.IndexOf(genome.FindGeneByUniqueId(uniqueId));
  return position < 0 ? std::nullopt : std::optional<std::size_t>(position);
}
