#pragma once
#include <memory>
#include <string>
#include <vector>

#include "model/core/Gene.h"
#include "notes/SVRuleNotesManager.h"

// A gene on its way into a genome, with its texts. Clipboard, library, new genes and undo share it.
struct GeneInsertEntry {
  std::unique_ptr<Gene> gene;
  std::string caption;
  std::string notes;
  std::vector<SVRuleNoteRecord> ruleNotes;  // filed under the gene's key

  GeneInsertEntry Copy() const { return {gene->Clone(), caption, notes, ruleNotes}; }
};
