#pragma once
#include <memory>
#include <vector>

#include "model/core/Genome.h"
#include "undo/Command.h"

// Puts the mutated content in the place of the genome's own, and back.
class MutateGenomeCommand final : public GeneCommand {
 public:
  // Copies genes, captions, notes and genetic errors of `mutated`.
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
  int m_mutationCount;
};
