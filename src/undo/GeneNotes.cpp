#include "undo/GeneNotes.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "model/core/Genome.h"

namespace {

constexpr unsigned kRuleCount = 2;  // the init rule and the update rule

void RequireRoom(bool stored) {
  if (!stored)
    throw std::runtime_error("This genome holds as many captions and notes as its caption file can store.");
}

bool HasNotes(const Genome& genome, const GeneNotesKey& key) {
  if (genome.captions.FindAnnotation(key.type, key.subtype, key.id)) return true;
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    if (genome.ruleNotes.FindNotes(key.type, key.subtype, key.id, rule)) return true;
  return false;
}

// A caption file may hold several records of one key; only the first counts, but all go.
void RemoveNotes(Genome& genome, const GeneNotesKey& key) {
  while (genome.captions.FindAnnotation(key.type, key.subtype, key.id))
    genome.captions.RemoveAnnotation(key.type, key.subtype, key.id);
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    while (genome.ruleNotes.FindNotes(key.type, key.subtype, key.id, rule))
      genome.ruleNotes.RemoveNotes(key.type, key.subtype, key.id, rule);
}

template <typename Store, typename Placed>
void Keep(const Store& store, std::optional<std::size_t> first, std::vector<Placed>& records) {
  if (!first) return;
  for (const std::size_t position : store.FindSameKey(*first))
    records.push_back({position, store.GetRecords()[position]});
}

template <typename Store, typename Placed>
void PutBack(Store& store, std::vector<Placed> records) {
  std::sort(records.begin(), records.end(),
            [](const Placed& a, const Placed& b) { return a.position < b.position; });
  for (Placed& placed : records) store.InsertRecord(placed.position, std::move(placed.record));
}

}  // namespace

GeneNotesKey GeneNotesKey::Of(const Gene& gene) {
  return {gene.type, gene.subtype, gene.gene_id};
}

std::vector<SVRuleNoteRecord> CollectRuleNotes(const Genome& genome, const GeneNotesKey& key) {
  std::vector<SVRuleNoteRecord> records;
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    if (const auto* record = genome.ruleNotes.FindNotes(key.type, key.subtype, key.id, rule))
      records.push_back(*record);
  return records;
}

void ReplaceRuleNotes(Genome& genome, const GeneNotesKey& key, const std::vector<SVRuleNoteRecord>& records) {
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    genome.ruleNotes.RemoveNotes(key.type, key.subtype, key.id, rule);
  for (const SVRuleNoteRecord& record : records)
    RequireRoom(genome.ruleNotes.SetNotes(key.type, key.subtype, key.id, record.rule, record.notes));
}

void SetGeneTexts(Genome& genome, const GeneNotesKey& key, const std::string& caption,
                  const std::string& notes) {
  const auto* current = genome.captions.FindAnnotation(key.type, key.subtype, key.id);
  if (current ? current->caption == caption && current->notes == notes : caption.empty() && notes.empty())
    return;
  RequireRoom(genome.captions.SetAnnotation(key.type, key.subtype, key.id, caption, notes));
}

void RemoveOrphanedNotes(Genome& genome, const GeneNotesKey& key) {
  if (!HasNotes(genome, key)) return;
  for (std::size_t i = 0; i < genome.GetGeneCount(); ++i)
    if (GeneNotesKey::Of(*genome.GetGene(i)) == key) return;
  RemoveNotes(genome, key);
}

void GeneNotesSnapshot::Capture(const Genome& genome, const GeneNotesKey& key) {
  if (std::find(m_keys.begin(), m_keys.end(), key) != m_keys.end()) return;
  m_keys.push_back(key);
  Keep(genome.captions, genome.captions.FindPosition(key.type, key.subtype, key.id), m_annotations);
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    Keep(genome.ruleNotes, genome.ruleNotes.FindPosition(key.type, key.subtype, key.id, rule), m_ruleNotes);
}

void GeneNotesSnapshot::Restore(Genome& genome) const {
  for (const GeneNotesKey& key : m_keys) RemoveNotes(genome, key);
  PutBack(genome.captions, m_annotations);
  PutBack(genome.ruleNotes, m_ruleNotes);
}

void GeneNotesSnapshot::Clear() {
  *this = {};
}
