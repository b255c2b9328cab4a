#include "undo/commands/ReplaceGeneCommand.h"

#include <algorithm>

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

ReplaceGeneCommand::ReplaceGeneCommand(EditHost& host, std::size_t geneIndex, GeneInsertEntry replacement,
                                       bool keepExistingNotes)
    : GeneCommand(host),
      m_place(LocateGene(host, geneIndex)),
      m_oldKey{m_place.type, m_place.subtype, m_place.id},
      m_replacement(std::move(replacement)),
      m_keepExistingNotes(keepExistingNotes) {
  m_replacement.gene->uniqueId = m_place.uniqueId;
}

void ReplaceGeneCommand::MoveTexts(Genome& genome, const GeneNotesKey& newKey) {
  if (m_keepExistingNotes) {
    if (newKey == m_oldKey) return;
    const GeneAnnotation old = genome.captions.GetAnnotation(m_oldKey.type, m_oldKey.subtype, m_oldKey.id);
    SetGeneTexts(genome, newKey, old.caption, old.notes);
    ReplaceRuleNotes(genome, newKey, CollectRuleNotes(genome, m_oldKey));
  } else {
    SetGeneTexts(genome, newKey, m_replacement.caption, m_replacement.notes);
    ReplaceRuleNotes(genome, newKey, m_replacement.ruleNotes);
  }
}

void ReplaceGeneCommand::Execute() {
  Genome* genome = owner.GetGenome();
  const auto position = genome ? m_place.FindPosition(*genome) : std::nullopt;
  if (!position) return;
  RequireSupported(*genome, *m_replacement.gene, "replace");
  const GeneNotesKey newKey = GeneNotesKey::Of(*m_replacement.gene);
  m_texts.Clear();
  m_texts.Capture(*genome, m_oldKey);
  m_texts.Capture(*genome, newKey);
  try {
    MoveTexts(*genome, newKey);
  } catch (...) {
    m_texts.Restore(*genome);
    throw;
  }
  m_replacement.gene = genome->ExchangeGene(*position, std::move(m_replacement.gene));
  if (newKey != m_oldKey) RemoveOrphanedNotes(*genome, m_oldKey);
  FinishChange(*this);
}

void ReplaceGeneCommand::Undo() {
  Genome* genome = owner.GetGenome();
  const auto position = genome ? m_place.FindPosition(*genome) : std::nullopt;
  if (!position) return;
  m_replacement.gene = genome->ExchangeGene(*position, std::move(m_replacement.gene));
  m_texts.Restore(*genome);
  FinishChange(*this);
}

std::string ReplaceGeneCommand::GetName() const {
  std::string key = DottedKey(m_oldKey);
  std::replace(key.begin(), key.end(), '.', '-');
  return "Replace Gene " + key;
}
