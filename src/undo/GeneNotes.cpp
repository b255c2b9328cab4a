/*
 * Reads, writes and removes the captions, notes and rule notes that a genome stores by gene key,
 * and can put them back. The setters check length and room before they touch a store, so a refused
 * text leaves its record as it was. A command captures the keys it will touch in a
 * GeneNotesSnapshot, then changes genes and texts, and restores the snapshot on undo or failure.
 */
#include "undo/GeneNotes.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "model/core/Genome.h"
#include "notes/CaptionRecords.h"

namespace {

constexpr unsigned kRuleCount = 2;  // the init rule and the update rule

// What saving would refuse is refused at once, while the user still has the text at hand.
template <typename Store>
void RequireRoom(const Genome& genome, const Store& store) {
  // Meant for when a record is about to be added: at the limit a new one is refused, while
  // replacing one adds none. Captions and rule notes are counted apart.
  if (store.GetCount() >= GetMaximumNoteCount(genome.GetGame()))
    throw std::runtime_error("This genome has as many captions and notes as its caption file can hold.");
}

void RequireStorable(const std::string& text) {
  if (text.size() > kMaximumCaptionTextLength)
    throw std::runtime_error("A text of " + std::to_string(text.size()) + " bytes is longer than the " +
                             std::to_string(kMaximumCaptionTextLength) +
                             " bytes that a caption file can hold.");
}

bool HasNotes(const Genome& genome, const GeneKey& key) {
  if (genome.captions.FindAnnotation(key.type, key.subtype, key.id)) return true;
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    if (genome.ruleNotes.FindNotes(key.type, key.subtype, key.id, rule)) return true;
  return false;
}

// A caption file may hold several records of one key; only the first counts, but all go.
void RemoveRuleNotes(Genome& genome, const GeneKey& key) {
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    while (genome.ruleNotes.FindNotes(key.type, key.subtype, key.id, rule))
      genome.ruleNotes.RemoveNotes(key.type, key.subtype, key.id, rule);
}

void RemoveNotes(Genome& genome, const GeneKey& key) {
  while (genome.captions.FindAnnotation(key.type, key.subtype, key.id))
    genome.captions.RemoveAnnotation(key.type, key.subtype, key.id);
  RemoveRuleNotes(genome, key);
}

template <typename Store, typename Placed>
void Keep(const Store& store, std::optional<std::size_t> first, std::vector<Placed>& records) {
  if (!first) return;
  for (const std::size_t position : store.FindSameKey(*first))
    records.push_back({position, store.GetRecords()[position]});
}

template <typename Store, typename Placed>
void PutBack(Store& store, std::vector<Placed> records) {
  // Positions are those of the full list, so the lowest must go in first. With records from 2 and
  // 5, inserting 5 and then 2 would push the former to 6. The list is taken by value, so the
  // snapshot can be restored again.
  std::sort(records.begin(), records.end(),
            [](const Placed& a, const Placed& b) { return a.position < b.position; });
  for (Placed& placed : records) store.InsertRecord(placed.position, std::move(placed.record));
}

}  // namespace

bool HasGeneWithKey(const Genome& genome, const GeneKey& key) {
  for (std::size_t i = 0; i < genome.GetGeneCount(); ++i)
    if (GeneKey::Of(*genome.GetGene(i)) == key) return true;
  return false;
}

GeneAnnotation GetGeneTexts(const Genome& genome, const GeneKey& key) {
  return genome.captions.GetAnnotation(key.type, key.subtype, key.id);
}

std::vector<SVRuleNoteRecord> CollectRuleNotes(const Genome& genome, const GeneKey& key) {
  std::vector<SVRuleNoteRecord> records;
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    if (const auto* record = genome.ruleNotes.FindNotes(key.type, key.subtype, key.id, rule))
      records.push_back(*record);
  return records;
}

void ReplaceRuleNotes(Genome& genome, const GeneKey& key, const std::vector<SVRuleNoteRecord>& records) {
  // Clearing first means that a rule missing from the records ends without notes.
  RemoveRuleNotes(genome, key);
  for (const SVRuleNoteRecord& record : records) SetGeneRuleNotes(genome, key, record.rule, record.notes);
}

void SetGeneTexts(Genome& genome, const GeneKey& key, const std::string& caption, const std::string& notes) {
  const auto* current = genome.captions.FindAnnotation(key.type, key.subtype, key.id);
  // Unchanged texts return before the checks, so one that is already too long does not block a
  // command that leaves both alone.
  if (current ? current->caption == caption && current->notes == notes : caption.empty() && notes.empty())
    return;
  RequireStorable(caption);
  RequireStorable(notes);
  if (!current) RequireRoom(genome, genome.captions);
  genome.captions.SetAnnotation(key.type, key.subtype, key.id, caption, notes);
}

void SetGeneRuleNotes(Genome& genome, const GeneKey& key, unsigned rule, const SVNoteStruct& notes) {
  if (notes == genome.ruleNotes.GetNotes(key.type, key.subtype, key.id, rule)) return;
  RequireStorable(notes.generalNote);
  for (const std::string& note : notes.instructionNotes) RequireStorable(note);
  if (!genome.ruleNotes.FindNotes(key.type, key.subtype, key.id, rule)) RequireRoom(genome, genome.ruleNotes);
  genome.ruleNotes.SetNotes(key.type, key.subtype, key.id, rule, notes);
}

// The gene must already be out of the genome or have its new key, or it would count as an owner
// itself.
void RemoveOrphanedNotes(Genome& genome, const GeneKey& key) {
  if (HasNotes(genome, key) && !HasGeneWithKey(genome, key)) RemoveNotes(genome, key);
}

void GeneNotesSnapshot::Capture(const Genome& genome, const GeneKey& key) {
  // A second capture would hold the same records twice, and Restore would insert both.
  if (std::find(m_keys.begin(), m_keys.end(), key) != m_keys.end()) return;
  m_keys.push_back(key);
  Keep(genome.captions, genome.captions.FindPosition(key.type, key.subtype, key.id), m_annotations);
  for (unsigned rule = 0; rule < kRuleCount; ++rule)
    Keep(genome.ruleNotes, genome.ruleNotes.FindPosition(key.type, key.subtype, key.id, rule), m_ruleNotes);
}

// Each captured key is emptied first, also one that had no records then, so that texts made since
// vanish and the old positions fit again.
void GeneNotesSnapshot::Restore(Genome& genome) const {
  for (const GeneKey& key : m_keys) RemoveNotes(genome, key);
  PutBack(genome.captions, m_annotations);
  PutBack(genome.ruleNotes, m_ruleNotes);
}

// Commands call this before they capture in Execute; otherwise a redo would keep the texts of the
// first run.
void GeneNotesSnapshot::Clear() {
  *this = {};
}
