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

void ReplaceGeneCommand::ExchangeGenes(Genome& genome) {
  m_replacement.gene = genome.ExchangeGene(RequirePosition(genome, m_place), std::move(m_replacement.gene));
}

void ReplaceGeneCommand::MoveTexts(Genome& genome, const GeneNotesKey& newKey) {
  const GeneAnnotation old = genome.captions.GetAnnotation(m_oldKey.type, m_oldKey.subtype, m_oldKey.id);
  const std::vector<SVRuleNoteRecord> oldRuleNotes = CollectRuleNotes(genome, m_oldKey);
  if (newKey != m_oldKey) RemoveOrphanedNotes(genome, m_oldKey);
  if (m_keepExistingNotes) {
    SetGeneTexts(genome, newKey, old.caption, old.notes);
    ReplaceRuleNotes(genome, newKey, oldRuleNotes);
  } else {
    SetGeneTexts(genome, newKey, m_replacement.caption, m_replacement.notes);
    ReplaceRuleNotes(genome, newKey, m_replacement.ruleNotes);
  }
}

void ReplaceGeneCommand::Execute() {
  Genome* genome = owner.GetGenome();
  if (!genome) return;
  RequireSupported(*genome, *m_replacement.gene, "replace");
  const GeneNotesKey newKey = GeneNotesKey::Of(*m_replacement.gene);
  const bool movesTexts = !m_keepExistingNotes || newKey != m_oldKey;
  m_texts.Clear();
  if (movesTexts) {
    m_texts.Capture(*genome, m_oldKey);
    m_texts.Capture(*genome, newKey);
  }
  {
    GenomeBatch batch(*genome);
    ExchangeGenes(*genome);
    try {
      if (movesTexts) MoveTexts(*genome, newKey);
    } catch (...) {
      ExchangeGenes(*genome);
      m_texts.Restore(*genome);
      throw;
    }
  }
  FinishChange(*this);
}

void ReplaceGeneCommand::Undo() {
  Genome* genome = owner.GetGenome();
  if (!genome) return;
  {
    GenomeBatch batch(*genome);
    ExchangeGenes(*genome);
    m_texts.Restore(*genome);
  }
  FinishChange(*this);
}

std::string ReplaceGeneCommand::GetName() const {
  std::string key = DottedKey(m_oldKey);
  std::replace(key.begin(), key.end(), '.', '-');
  return "Replace Gene " + key;
}
