/*
 * Applies a gene editor's work by exchanging whole genes. Begin copies the gene and its texts, the
 * editor writes into these, and EditAllGenes adds working copies of the other genes on demand.
 * Execute stores the texts and then swaps the copies with the genes in the genome, so the command
 * holds the old genes afterwards. Undo swaps again and restores the texts.
 */
#include "undo/commands/DialogTransaction.h"

#include "model/core/GeneFactory.h"
#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

namespace {

std::string NameEdit(const Gene& gene) {
  const GeneTypeInfo* type = FindGeneType(gene.type, gene.subtype);
  return "Edit " + std::string(type ? type->editName : "Unknown") + " Gene";
}

}  // namespace

std::unique_ptr<DialogTransaction> DialogTransaction::Begin(EditHost& host, const Gene& gene) {
  Genome* genome = host.GetGenome();
  const int position = genome ? genome->IndexOf(&gene) : -1;
  if (position < 0) return nullptr;
  return std::unique_ptr<DialogTransaction>(new DialogTransaction(host, gene, position));
}

DialogTransaction::DialogTransaction(EditHost& host, const Gene& gene, std::size_t position)
    : GeneCommand(host),
      m_name(NameEdit(gene)),
      m_place(GeneLocator::Of(gene, position)),
      m_gene(CopyGene(gene)) {
  // Begin has made sure that there is a genome.
  const Genome& genome = *host.GetGenome();
  const GeneAnnotation annotation = GetGeneTexts(genome, m_place.key);
  caption = annotation.caption;
  notes = annotation.notes;
  for (unsigned rule = 0; rule < ruleNotes.size(); ++rule)
    ruleNotes[rule] = genome.ruleNotes.GetNotes(m_place.key.type, m_place.key.subtype, m_place.key.id, rule);
}

const std::vector<Gene*>& DialogTransaction::EditAllGenes() {
  // Made once and then reused, so that edits already written are kept.
  if (!m_working) m_working.emplace(*owner.GetGenome(), std::vector{m_gene.get()});
  return m_working->GetGenes();
}

void DialogTransaction::KeepChangedGenes() {
  // A redo stops here: the first run has moved the changed genes to m_otherGenes.
  if (!m_working) return;
  const Genome& genome = GetGenome();
  for (std::unique_ptr<Gene>& gene : m_working->TakeChanged()) {
    const int position = genome.IndexOf(genome.FindGeneByUniqueId(gene->uniqueId));
    if (position < 0) continue;
    const GeneLocator place = GeneLocator::Of(*gene, position);
    m_otherGenes.push_back({place, std::move(gene)});
  }
  m_working.reset();
}

// Its own inverse: each call puts the held gene into the genome and keeps the one that was there.
// A gene that is not found is left out of the exchange.
void DialogTransaction::SwapGenes() {
  Genome& genome = *owner.GetGenome();
  const auto swap = [&](const GeneLocator& place, std::unique_ptr<Gene>& gene) {
    if (const auto position = place.FindPosition(genome))
      gene = genome.ExchangeGene(*position, std::move(gene));
  };
  swap(m_place, m_gene);
  for (Exchange& other : m_otherGenes) swap(other.place, other.gene);
}

void DialogTransaction::StoreTexts(Genome& genome) const {
  SetGeneTexts(genome, m_place.key, caption, notes);
  for (unsigned rule = 0; rule < ruleNotes.size(); ++rule)
    SetGeneRuleNotes(genome, m_place.key, rule, ruleNotes[rule]);
}

void DialogTransaction::Execute() {
  Genome& genome = GetGenome();
  // The checks and the texts, which can be refused, come before SwapGenes, so a refusal leaves no
  // gene to swap back.
  RequirePosition(genome, m_place);
  genome.RequireSupported(*m_gene, "replace");
  KeepChangedGenes();
  m_textsBefore.Clear();
  m_textsBefore.Capture(genome, m_place.key);
  try {
    StoreTexts(genome);
  } catch (...) {
    m_textsBefore.Restore(genome);
    throw;
  }
  SwapGenes();
}

void DialogTransaction::Undo() {
  RequirePosition(GetGenome(), m_place);
  SwapGenes();
  m_textsBefore.Restore(GetGenome());
}
