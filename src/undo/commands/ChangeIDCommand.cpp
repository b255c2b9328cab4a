/*
 * Gives a gene a new ID and carries its texts to the new key. Execute captures the texts of both
 * keys, since both may change, and lets SetId do the work; on failure it puts back ID and texts
 * itself. Undo takes the same two steps.
 */
#include "undo/commands/ChangeIDCommand.h"

#include "model/queries/GeneIds.h"
#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

ChangeIDCommand::ChangeIDCommand(EditHost& host, std::size_t geneIndex, std::uint8_t newId,
                                 bool renumberCaption)
    : GeneCommand(host),
      m_place(LocateGene(host, geneIndex)),
      m_newKey{m_place.key.type, m_place.key.subtype, newId},
      m_renumberCaption(renumberCaption) {}

void ChangeIDCommand::SetId(Genome& genome, Gene& gene) {
  // Asked before the ID changes, or the gene would find itself under the new key.
  const bool isTaken = HasGeneWithKey(genome, m_newKey);
  gene.gene_id = m_newKey.id;
  // Copies are taken before the old records go. Removing those first also makes room in a full
  // store. If another gene still has the old key, they stay and the new key gets a second set.
  const GeneAnnotation old = GetGeneTexts(genome, m_place.key);
  const std::vector<SVRuleNoteRecord> oldRuleNotes = CollectRuleNotes(genome, m_place.key);
  RemoveOrphanedNotes(genome, m_place.key);
  if (isTaken) return;
  if (!old.caption.empty() || !old.notes.empty())
    SetGeneTexts(
        genome, m_newKey,
        m_renumberCaption ? RenumberDescription(old.caption, m_place.key.id, m_newKey.id) : old.caption,
        old.notes);
  for (const SVRuleNoteRecord& record : oldRuleNotes)
    SetGeneRuleNotes(genome, m_newKey, record.rule, record.notes);
}

void ChangeIDCommand::Execute() {
  Genome& genome = GetGenome();
  Gene& gene = *genome.GetGene(RequirePosition(genome, m_place));
  m_texts.Clear();
  m_texts.Capture(genome, m_place.key);
  m_texts.Capture(genome, m_newKey);
  try {
    SetId(genome, gene);
  } catch (...) {
    gene.gene_id = m_place.key.id;
    m_texts.Restore(genome);
    throw;
  }
}

void ChangeIDCommand::Undo() {
  Genome& genome = GetGenome();
  genome.GetGene(RequirePosition(genome, m_place))->gene_id = m_place.key.id;
  m_texts.Restore(genome);
}

std::string ChangeIDCommand::GetName() const {
  return "Change Gene ID from " + std::to_string(m_place.key.id) + " to " + std::to_string(m_newKey.id);
}
