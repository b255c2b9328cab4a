#pragma once
#include <string>
#include <vector>

#include "model/core/GeneKey.h"
#include "notes/GeneAnnotationManager.h"
#include "notes/SVRuleNotesManager.h"

class Genome;

// Captions, notes and rule notes belong to all genes of a genome with the same key.

bool HasGeneWithKey(const Genome& genome, const GeneKey& key);

// Empty texts when there is no record.
GeneAnnotation GetGeneTexts(const Genome& genome, const GeneKey& key);
std::vector<SVRuleNoteRecord> CollectRuleNotes(const Genome& genome, const GeneKey& key);

// These three throw std::runtime_error for what the genome's caption file could not hold: too long a text, or
// one record too many.

// Leaves a key without a record alone when both texts are empty.
void SetGeneTexts(Genome& genome, const GeneKey& key, const std::string& caption, const std::string& notes);
// Leaves a rule without a record alone when the notes are empty.
void SetGeneRuleNotes(Genome& genome, const GeneKey& key, unsigned rule, const SVNoteStruct& notes);
// Makes these the key's only rule notes.
void ReplaceRuleNotes(Genome& genome, const GeneKey& key, const std::vector<SVRuleNoteRecord>& records);

// Removes all texts of a key that no gene has any more.
void RemoveOrphanedNotes(Genome& genome, const GeneKey& key);

// The texts of some keys as they were, record by record and place by place.
class GeneNotesSnapshot {
 public:
  void Capture(const Genome& genome, const GeneKey& key);  // the first capture of a key counts
  void Restore(Genome& genome) const;
  void Clear();

 private:
  template <typename Record>
  struct Placed {
    std::size_t position;
    Record record;
  };
  std::vector<GeneKey> m_keys;
  std::vector<Placed<GeneAnnotation>> m_annotations;
  std::vector<Placed<SVRuleNoteRecord>> m_ruleNotes;
};
