/*
 * Takes a gene out of the genome and holds it until Undo puts the same object back with its texts.
 */
#include "undo/commands/DeleteGeneCommand.h"

#include <algorithm>

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

DeleteGeneCommand::DeleteGeneCommand(EditHost& host, std::size_t geneIndex)
    : GeneCommand(host), m_locator(LocateGene(host, geneIndex)) {}

void DeleteGeneCommand::Execute() {
  Genome& genome = GetGenome();
  const auto position = m_locator.FindPosition(genome);
  // Nothing is held then, so Undo does nothing either.
  if (!position) return;
  // In a batch this can differ from the locator's index: once gene 3 is deleted, gene 4 is taken
  // from 3.
  m_position = *position;
  const GeneKey key = GeneKey::Of(*genome.GetGene(m_position));
  m_notes.Clear();
  m_notes.Capture(genome, key);
  m_gene = genome.TakeGene(m_position);
  RemoveOrphanedNotes(genome, key);
}

void DeleteGeneCommand::Undo() {
  if (!m_gene) return;
  GetGenome().InsertGene(std::move(m_gene), m_position);
  m_notes.Restore(GetGenome());
}

void DeleteGeneCommand::ShowResult(EditHost& host, bool) {
  const std::size_t count = GetGenome().GetGeneCount();
  // After the last of 10 genes is deleted, position 9 becomes 8.
  if (count > 0) host.SelectGenes({std::min(m_position, count - 1)}, EditHost::Scroll::ToFirst);
}

std::string DeleteGeneCommand::GetName() const {
  return "Delete Gene " + DottedKey(m_locator.key);
}
