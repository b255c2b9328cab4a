#pragma once
#include <memory>
#include <vector>

#include "model/core/Genome.h"
#include "undo/Command.h"

// Puts the mutated content in the place of the genome's own, and back.
class MutateGenomeCommand final : public GeneCommand {
 public:
  // Copies the genes, captions, notes, genetic errors and other file bytes of `mutated`.
  MutateGenomeCommand(EditHost& host, const Genome& mutated, int mutationCount);
  void Execute() override { Exchange(); }
  void Undo() override { Exchange(); }
  std::string GetName() const override;

 private:
  void Exchange();

  std::vector<std::unique_ptr<Gene>> m_genes;  // the content that is not in the genome now
  GeneAnnotationManager m_captions;
  SVRuleNotesManager m_ruleNotes;
  GeneticErrorLog m_geneticErrors;
  Bytes m_preambleBytes;
  Bytes m_tailBytes;  // where an end marker was formed, what the games no longer read
  int m_mutationCount;
};
