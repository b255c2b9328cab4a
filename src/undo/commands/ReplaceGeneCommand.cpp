/*
 * Exchanges one gene and carries captions, notes and rule notes along. Texts are found by gene
 * key, so a new key means moving them. Execute takes a snapshot first, and both Undo and a failed
 * Execute swap the gene back before they restore it.
 */
#include "undo/commands/ReplaceGeneCommand.h"

#include <algorithm>

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

ReplaceGeneCommand::ReplaceGeneCommand(EditHost& host, std::size_t geneIndex, GeneInsertEntry replacement,
                                       bool keepExistingNotes)
    : GeneCommand(host),
      m_place(LocateGene(host, geneIndex)),
      m_replacement(std::move(replacement)),
      m_keepExistingNotes(keepExistingNotes) {
  // With the same identity, m_place finds whichever of the two genes is in the genome.
  m_replacement.gene->uniqueId = m_place.uniqueId;
}

void ReplaceGeneCommand::ExchangeGenes(Genome& genome) {
  m_replacement.gene = genome.ExchangeGene(RequirePosition(genome, m_place), std::move(m_replacement.gene));
}

void ReplaceGeneCommand::MoveTexts(Genome& genome, const GeneKey& newKey) {
  // Both are read before the orphaned notes go, since these may be the texts to keep.
  const GeneAnnotation old = GetGeneTexts(genome, m_place.key);
  const std::vector<SVRuleNoteRecord> oldRuleNotes = CollectRuleNotes(genome, m_place.key);
  if (newKey != m_place.key) RemoveOrphanedNotes(genome, m_place.key);
  if (m_keepExistingNotes) {
    SetGeneTexts(genome, newKey, old.caption, old.notes);
    ReplaceRuleNotes(genome, newKey, oldRuleNotes);
  } else {
    SetGeneTexts(genome, newKey, m_replacement.caption, m_replacement.notes);
    ReplaceRuleNotes(genome, newKey, m_replacement.ruleNotes);
  }
}

void ReplaceGeneCommand::Execute() {
  Genome& genome = GetGenome();
  genome.RequireSupported(*m_replacement.gene, "replace");
  // Taken before the exchange, after which m_replacement holds the old gene.
  const GeneKey newKey = GeneKey::Of(*m_replacement.gene);
  const bool movesTexts = !m_keepExistingNotes || newKey != m_place.key;
  // A redo takes its snapshot anew. It stays empty when the texts are kept under an unchanged key.
  m_texts.Clear();
  if (movesTexts) {
    m_texts.Capture(genome, m_place.key);
    m_texts.Capture(genome, newKey);
  }
  ExchangeGenes(genome);
  try {
    if (movesTexts) MoveTexts(genome, newKey);
  } catch (...) {
    ExchangeGenes(genome);
    m_texts.Restore(genome);
    throw;
  }
}

void ReplaceGeneCommand::Undo() {
  ExchangeGenes(GetGenome());
  m_texts.Restore(GetGenome());
}

std::string ReplaceGeneCommand::GetName() const {
  std::string key = DottedKey(m_place.key);
  std::replace(key.begin(), key.end(), '.', '-');
  return "Replace Gene " + key;
}
