#pragma once

#include "model/core/GeneInsertEntry.h"
#include "undo/Command.h"
#include "undo/GeneLocator.h"
#include "undo/GeneNotes.h"

// Puts a gene in the place of another one, whose identity it takes.
class ReplaceGeneCommand final : public GeneCommand {
 public:
  // With keepExistingNotes the texts of the replaced gene stay with the new one, else it brings its own.
  ReplaceGeneCommand(EditHost& host, std::size_t geneIndex, GeneInsertEntry replacement,
                     bool keepExistingNotes);
  void Execute() override;
  void Undo() override;
  std::string GetName() const override;

 private:
  void ExchangeGenes(Genome& genome);
  void MoveTexts(Genome& genome, const GeneKey& newKey);

  GeneLocator m_place;
  GeneInsertEntry m_replacement;  // holds the gene that is out of the genome
  bool m_keepExistingNotes;
  GeneNotesSnapshot m_texts;
};
