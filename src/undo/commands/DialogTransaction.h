#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "model/core/Gene.h"
#include "undo/Command.h"
#include "undo/GeneLocator.h"
#include "undo/GeneNotes.h"
#include "undo/commands/WorkingGenes.h"

// The edit of one gene by its editor: values, header, caption, notes, rule notes and what the editor changes
// in other genes, as one step. The editor writes into working copies, so the genome stays as it is until the
// command runs, and a transaction that is never submitted has no effect.
class DialogTransaction final : public GeneCommand {
 public:
  // Null when the gene is not in the host's genome.
  static std::unique_ptr<DialogTransaction> Begin(EditHost& host, const Gene& gene);

  // The copy that the editor writes into. It follows the rules of the genome and keeps the gene's identity.
  Gene& GetGene() { return *m_gene; }

  // Working copies of all genes in their order, the edited one among them: for editors that change others
  // with their own, such as the update order of the brain.
  const std::vector<Gene*>& EditAllGenes();

  std::string caption;
  std::string notes;
  std::array<SVNoteStruct, 2> ruleNotes;  // of the init rule and the update rule; empty ones make no record

  void Execute() override;
  void Undo() override;
  std::string GetName() const override { return m_name; }

 private:
  struct Exchange {
    GeneLocator place;
    std::unique_ptr<Gene> gene;  // the other state of the gene in the genome
  };

  DialogTransaction(EditHost& host, const Gene& gene, std::size_t position);
  void KeepChangedGenes();
  void SwapGenes();
  void StoreTexts(Genome& genome) const;

  std::string m_name;
  GeneLocator m_place;
  std::unique_ptr<Gene> m_gene;
  std::optional<WorkingGenes> m_working;  // until the command runs
  std::vector<Exchange> m_otherGenes;
  GeneNotesSnapshot m_textsBefore;
};
