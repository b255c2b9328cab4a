#pragma once
#include <vector>

#include "model/core/GeneInsertEntry.h"
#include "undo/Command.h"
#include "undo/GeneNotes.h"

// Adds genes with their texts at one place: paste, drop, new genes.
class InsertGeneCommand final : public GeneCommand {
 public:
  // The genes are copied and get identities of their own. A position beyond the end appends.
  InsertGeneCommand(EditHost& host, const std::vector<GeneInsertEntry>& entries, std::size_t position);
  void Execute() override;
  void Undo() override;
  void ShowResult(EditHost& host, bool undone) override;
  std::string GetName() const override;

 private:
  std::vector<GeneInsertEntry> m_entries;  // without their genes while those stand in the genome
  std::vector<std::uint64_t> m_uniqueIds;
  std::size_t m_position;
  std::size_t m_first = 0;  // where the first gene stands
  GeneNotesSnapshot m_notes;
};
