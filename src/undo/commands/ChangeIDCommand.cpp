#include "undo/commands/ChangeIDCommand.h"

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

ChangeIDCommand::ChangeIDCommand(EditHost& host, std::size_t geneIndex, std::uint8_t newId,
                                 bool renumberCaption)
    : GeneCommand(host),
      m_place(LocateGene(host, geneIndex)),
      m_oldKey{m_place.type, m_place.subtype, m_place.id},
      m_newKey{m_place.type, m_place.subtype, newId},
      m_renumberCaption(renumberCaption) {}

void ChangeIDCommand::SetId(Genome& genome, std::uint8_t id) {
  const auto position = m_place.FindPosition(genome);
  if (!position) return;
  genome.GetGene(*position)->gene_id = id;
  genome.NotifyChanged(*position);
}

void ChangeIDCommand::MoveTexts(Genome& genome) {
  for (std::size_t i = 0; i < genome.GetGeneCount(); ++i)
    if (GeneNotesKey::Of(*genome.GetGene(i)) == m_newKey) return;
  const GeneAnnotation old = genome.captions.GetAnnotation(m_oldKey.type, m_oldKey.subtype, m_oldKey.id);
  if (!old.caption.empty() || !old.notes.empty())
    SetGeneTexts(genome, m_newKey,
                 m_renumberCaption ? RenumberDescription(old.caption, m_oldKey.id, m_newKey.id) : old.caption,
                 old.notes);
  for (const SVRuleNoteRecord& record : CollectRuleNotes(genome, m_oldKey))
    SetGeneRuleNotes(genome, m_newKey, record.rule, record.notes);
}

void ChangeIDCommand::Execute() {
  Genome* genome = owner.GetGenome();
  if (!genome || !m_place.FindPosition(*genome)) return;
  m_texts.Clear();
  m_texts.Capture(*genome, m_oldKey);
  m_texts.Capture(*genome, m_newKey);
  if (m_newKey != m_oldKey) {
    try {
      MoveTexts(*genome);
    } catch (...) {
      m_texts.Restore(*genome);
      throw;
    }
  }
  SetId(*genome, m_newKey.id);
  if (m_newKey != m_oldKey) RemoveOrphanedNotes(*genome, m_oldKey);
  FinishChange(*this);
}

void ChangeIDCommand::Undo() {
  Genome* genome = owner.GetGenome();
  if (!genome || !m_place.FindPosition(*genome)) return;
  m_texts.Restore(*genome);
  SetId(*genome, m_oldKey.id);
  FinishChange(*this);
}

std::string ChangeIDCommand::GetName() const {
  return "Change Gene ID from " + std::to_string(m_oldKey.id) + " to " + std::to_string(m_newKey.id);
}
