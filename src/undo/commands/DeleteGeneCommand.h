#pragma once
#include <memory>

#include "model/core/Gene.h"
#include "undo/Command.h"
#include "undo/GeneLocator.h"
#include "undo/GeneNotes.h"

// Takes one gene out, with the texts that no other gene shares.
class DeleteGeneCommand final : public GeneCommand {
 public:
  DeleteGeneCommand(EditHost& host, std::size_t geneIndex);
  void Execute() override;
  void Undo() override;
  void ShowResult(EditHost& host, bool undone) override;
  std::string GetName() const override;

  std::size_t GetGeneIndex() const { return m_locator.index; }

 private:
  GeneLocator m_locator;
  std::unique_ptr<Gene> m_gene;  // while it is out of the genome
  std::size_t m_position = 0;
  GeneNotesSnapshot m_notes;
};
