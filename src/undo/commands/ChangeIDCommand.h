#pragma once
#include "undo/Command.h"
#include "undo/GeneLocator.h"
#include "undo/GeneNotes.h"

// Gives a gene another ID. Its texts go with it, unless a gene with the new ID is there already: then they
// share that one's.
class ChangeIDCommand final : public GeneCommand {
 public:
  // With renumberCaption a leading old ID in the caption becomes the new one.
  ChangeIDCommand(EditHost& host, std::size_t geneIndex, std::uint8_t newId, bool renumberCaption);
  void Execute() override;
  void Undo() override;
  std::string GetName() const override;

 private:
  void SetId(Genome& genome, Gene& gene);

  GeneLocator m_place;
  GeneKey m_newKey;
  bool m_renumberCaption;
  GeneNotesSnapshot m_texts;
};
