#include "undo/commands/DeleteGeneCommand.h"

#include <algorithm>

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

DeleteGeneCommand::DeleteGeneCommand(EditHost& host, std::size_t geneIndex, bool isQuiet)
    : GeneCommand(host), m_locator(LocateGene(host, geneIndex)) {
  quiet = isQuiet;
}

void DeleteGeneCommand::Execute() {
  Genome* genome = owner.GetGenome();
  const auto position = genome ? m_locator.FindPosition(*genome) : std::nullopt;
  if (!position) return;
  owner.CloseEditor(m_locator.uniqueId);
  m_position = *position;
  const GeneKey key = GeneKey::Of(*genome->GetGene(m_position));
  m_notes.Clear();
  m_notes.Capture(*genome, key);
  {
    GenomeBatch batch(*genome);
    m_gene = genome->TakeGene(m_position);
    RemoveOrphanedNotes(*genome, key);
  }
  FinishChange(*this);
  if (!quiet && genome->GetGeneCount() > 0)
    owner.SelectGenes({std::min(m_position, genome->GetGeneCount() - 1)}, EditHost::Scroll::ToFirst);
}

void DeleteGeneCommand::Undo() {
  Genome* genome = owner.GetGenome();
  if (!genome || !m_gene) return;
  {
    GenomeBatch batch(*genome);
    genome->InsertGene(std::move(m_gene), m_position);
    m_notes.Restore(*genome);
  }
  FinishChange(*this);
  if (!quiet) owner.SelectGenes({m_position}, EditHost::Scroll::ToFirst);
}

std::string DeleteGeneCommand::GetName() const {
  return "Delete Gene " + DottedKey(m_locator.key);
}
