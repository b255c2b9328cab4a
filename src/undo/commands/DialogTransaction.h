#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "model/core/Gene.h"
#include "undo/Command.h"
#include "undo/GeneLocator.h"
#include "undo/GeneNotes.h"

// The edit of one gene by its editor: values, header, caption, notes, rule notes and what the editor changes
// in other genes, as one step. The editor writes into working copies, so the genome stays as it is until the
// command runs, and a transaction that is never submitted has no effect.
class DialogTransaction final : public GeneCommand {
 public:
  // Null when the gene is not in the host's genome.
  static std::unique_ptr<DialogTransaction> Begin(EditHost& host, const Gene& gene);

  // The copy that the editor writes into. It follows the rules of the genome and keeps the gene's identity.
  Gene& GetGene() { return *m_gene; }

  // The genome's genes in their order, with working copies in the place of the edited gene and of all other
  // lobes and tracts: for editors that renumber the brain's update order.
  std::vector<Gene*> EditBrainGenes();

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
  void DropUnchangedGenes();
  void SwapGenes();
  void StoreTexts(Genome& genome) const;

  std::string m_name;
  GeneLocator m_place;
  std::unique_ptr<Gene> m_gene;
  std::vector<Exchange> m_otherGenes;
  GeneNotesSnapshot m_textsBefore;
  bool m_executed = false;
};
