/*
 * Swaps the genome's whole content with a stored one. The constructor copies everything out of the
 * mutated genome, and Exchange trades it for the current content, so the same call serves to
 * execute, undo and redo.
 */
#include "undo/commands/MutateGenomeCommand.h"

#include <utility>

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

MutateGenomeCommand::MutateGenomeCommand(EditHost& host, const Genome& mutated, int mutationCount)
    : GeneCommand(host),
      m_captions(mutated.captions),
      m_ruleNotes(mutated.ruleNotes),
      m_geneticErrors(mutated.geneticErrors),
      m_preambleBytes(mutated.preambleBytes),
      m_tailBytes(mutated.tailBytes),
      m_mutationCount(mutationCount) {
  for (std::size_t i = 0; i < mutated.GetGeneCount(); ++i) m_genes.push_back(CopyGene(*mutated.GetGene(i)));
  // The copied log would otherwise still point to the gene that the log of `mutated` had as its
  // current one.
  m_geneticErrors.currentGene = nullptr;
}

void MutateGenomeCommand::Exchange() {
  Genome& genome = GetGenome();
  // The genes that come out are kept here for the next exchange.
  m_genes = genome.ExchangeAllGenes(std::move(m_genes));
  std::swap(genome.captions, m_captions);
  std::swap(genome.ruleNotes, m_ruleNotes);
  std::swap(genome.geneticErrors, m_geneticErrors);
  std::swap(genome.preambleBytes, m_preambleBytes);
  std::swap(genome.tailBytes, m_tailBytes);
}

std::string MutateGenomeCommand::GetName() const {
  return "Mutate Genome (" + std::to_string(m_mutationCount) + " mutations)";
}
