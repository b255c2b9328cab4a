#include "undo/GeneLocator.h"

#include "model/core/Genome.h"

GeneLocator GeneLocator::Of(const Gene& gene, std::size_t index) {
  return {index, gene.type, gene.subtype, gene.gene_id, gene.uniqueId};
}

std::optional<std::size_t> GeneLocator::FindPosition(const Genome& genome) const {
  // As a rule the gene stands where it stood. A batch that asks for each of its genes then needs no index.
  if (const Gene* gene = genome.GetGene(index); gene && gene->uniqueId == uniqueId) return index;
  const int position = genome.IndexOf(genome.FindGeneByUniqueId(uniqueId));
  return position < 0 ? std::nullopt : std::optional<std::size_t>(position);
}

Gene* GeneLocator::Resolve(const Genome& genome) const {
  if (const auto position = FindPosition(genome)) return genome.GetGene(*position);
  if (Gene* gene = genome.GetGene(index); gene && HasSameKey(*gene)) return gene;
  for (std::size_t i = 0; i < genome.GetGeneCount(); ++i)
    if (Gene* gene = genome.GetGene(i); HasSameKey(*gene)) return gene;
  return nullptr;
}

bool GeneLocator::HasSameKey(const Gene& gene) const {
  return gene.type == type && gene.subtype == subtype && gene.gene_id == id;
}
