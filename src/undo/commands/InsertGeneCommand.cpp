/*
 * Puts copies of genes into the genome as one block, with their texts. While a gene is in the
 * genome its entry is empty; Undo takes it back into the entry for a redo. The unique IDs kept
 * aside find the genes again, and a snapshot returns the texts.
 */
#include "undo/commands/InsertGeneCommand.h"

#include <algorithm>
#include <numeric>

#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

InsertGeneCommand::InsertGeneCommand(EditHost& host, const std::vector<GeneInsertEntry>& entries,
                                     std::size_t position)
    : GeneCommand(host), m_position(position) {
  for (const GeneInsertEntry& entry : entries) {
    if (!entry.gene) continue;
    m_entries.push_back(entry.Copy());
    // A new identity per command lets the same entries be inserted twice and still be told apart.
    m_entries.back().gene->uniqueId = Gene::NextUniqueId();
    m_uniqueIds.push_back(m_entries.back().gene->uniqueId);
  }
}

void InsertGeneCommand::Execute() {
  Genome& genome = GetGenome();
  for (const GeneInsertEntry& entry : m_entries) genome.RequireSupported(*entry.gene, "insert");

  m_notes.Clear();
  for (const GeneInsertEntry& entry : m_entries) m_notes.Capture(genome, GeneKey::Of(*entry.gene));
  // Keeps the block between the first movable place and the end: with 10 genes, position 50
  // becomes 10.
  m_first = std::min(std::max(m_position, genome.FirstMovableIndex()), genome.GetGeneCount());
  std::size_t position = m_first;
  try {
    for (GeneInsertEntry& entry : m_entries) {
      const GeneKey key = GeneKey::Of(*entry.gene);
      genome.InsertGene(std::move(entry.gene), position++);
      if (!entry.caption.empty() || !entry.notes.empty())
        SetGeneTexts(genome, key, entry.caption, entry.notes);
      for (const SVRuleNoteRecord& record : entry.ruleNotes)
        SetGeneRuleNotes(genome, key, record.rule, record.notes);
    }
  } catch (...) {
    // If the texts of the second gene are refused with m_first 5, position is 7: the genes at 6
    // and 5 go back to entries 1 and 0.
    while (position > m_first) {
      --position;
      if (!m_entries[position - m_first].gene) m_entries[position - m_first].gene = genome.TakeGene(position);
    }
    m_notes.Restore(genome);
    throw;
  }
}

void InsertGeneCommand::Undo() {
  Genome& genome = GetGenome();
  // Last first, so that those before it still stand where expected and are found without a search.
  for (std::size_t i = m_entries.size(); i-- > 0;)
    if (const auto position = GeneLocator{m_first + i, {}, m_uniqueIds[i]}.FindPosition(genome))
      m_entries[i].gene = genome.TakeGene(*position);
  m_notes.Restore(genome);
}

void InsertGeneCommand::ShowResult(EditHost& host, bool undone) {
  if (undone || m_entries.empty()) return;
  host.GoToGene(m_first);
  std::vector<std::size_t> inserted(m_entries.size());
  std::iota(inserted.begin(), inserted.end(), m_first);
  host.SelectGenes(inserted, EditHost::Scroll::ToFirst);
}

std::string InsertGeneCommand::GetName() const {
  return m_entries.size() == 1 ? "Insert Gene" : "Insert " + std::to_string(m_entries.size()) + " Genes";
}
