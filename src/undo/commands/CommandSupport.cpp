/*
 * Helpers with which commands name a gene, find it again and copy it.
 */
#include "undo/commands/CommandSupport.h"

#include <stdexcept>

#include "undo/EditHost.h"

GeneLocator LocateGene(EditHost& host, std::size_t geneIndex) {
  const Genome* genome = host.GetGenome();
  const Gene* gene = genome ? genome->GetGene(geneIndex) : nullptr;
  // Thrown while the command is being made, so it reaches the caller that makes it, not
  // UndoManager's Run. Having no open genome ends here too.
  if (!gene) throw std::out_of_range("A command was made for a gene that does not exist.");
  return GeneLocator::Of(*gene, geneIndex);
}

std::size_t RequirePosition(const Genome& genome, const GeneLocator& gene) {
  const auto position = gene.FindPosition(genome);
  if (!position) throw std::runtime_error("The gene is no longer in the genome.");
  return *position;
}

std::unique_ptr<Gene> CopyGene(const Gene& gene) {
  auto copy = gene.Clone();
  // Set by hand so that the copy has them whatever Clone carries over.
  copy->genome = gene.genome;
  copy->genomeIndex = gene.genomeIndex;
  copy->fieldsReadDifferently = gene.fieldsReadDifferently;
  copy->valuesReadDifferently = gene.valuesReadDifferently;
  return copy;
}

std::string DottedKey(const GeneKey& key) {
  return std::to_string(key.type) + "." + std::to_string(key.subtype) + "." + std::to_string(key.id);
}
