/*
 * Gives an edit a full list of genes to change freely, and afterwards hands over those whose bytes
 * differ from the start.
 */
#include "undo/commands/WorkingGenes.h"

#include <algorithm>

#include "model/core/Genome.h"
#include "undo/commands/CommandSupport.h"

WorkingGenes::WorkingGenes(const Genome& genome, const std::vector<Gene*>& edited)
    : m_genes(genome.GetGenes()) {
  for (Gene*& gene : m_genes) {
    // Matched by identity, so an edited copy stands in whatever its contents have become.
    const auto copy = std::ranges::find(edited, gene->uniqueId, &Gene::uniqueId);
    gene = copy != edited.end() ? *copy : m_copies.emplace_back(CopyGene(*gene), gene->GetBytes()).gene.get();
  }
}

std::vector<std::unique_ptr<Gene>> WorkingGenes::TakeChanged() {
  std::vector<std::unique_ptr<Gene>> changed;
  for (Copy& copy : m_copies)
    if (copy.gene->GetBytes() != copy.before) changed.push_back(std::move(copy.gene));
  return changed;
}
