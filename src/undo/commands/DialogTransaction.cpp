#include "undo/commands/DialogTransaction.h"

#include "model/core/GeneFactory.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "undo/EditHost.h"
#include "undo/commands/CommandSupport.h"

namespace {

// "Neuro-Emitter" and "Half-Lives" are written with a hyphen here.
std::string EditorTypeName(const Gene& gene) {
  if (As<HalfLivesGene>(&gene)) return "Half-Lives";
  if (As<NeuroEmitterGene>(&gene)) return "Neuro-Emitter";
  return gene.type == 3 ? "Organ" : GetGeneFullName(gene);
}

bool IsLobeOrTract(const Gene& gene) {
  return As<BrainLobeGene>(&gene) || As<BrainTractGene>(&gene);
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
      m_name("Edit " + EditorTypeName(gene) + " Gene"),
      m_place(GeneLocator::Of(gene, position)),
      m_gene(CopyGene(gene)) {
  const Genome& genome = *host.GetGenome();
  const GeneAnnotation annotation = GetGeneTexts(genome, m_place.key);
  caption = annotation.caption;
  notes = annotation.notes;
  for (unsigned rule = 0; rule < ruleNotes.size(); ++rule)
    ruleNotes[rule] = genome.ruleNotes.GetNotes(m_place.key.type, m_place.key.subtype, m_place.key.id, rule);
}

std::vector<Gene*> DialogTransaction::EditBrainGenes() {
  std::vector<Gene*> genes = owner.GetGenome()->GetGenes();
  const auto edited = m_place.FindPosition(*owner.GetGenome());
  const bool first = m_otherGenes.empty();
  std::size_t next = 0;
  for (std::size_t i = 0; i < genes.size(); ++i) {
    if (i == edited) {
      genes[i] = m_gene.get();
    } else if (IsLobeOrTract(*genes[i])) {
      if (first) m_otherGenes.push_back({GeneLocator::Of(*genes[i], i), CopyGene(*genes[i])});
      genes[i] = m_otherGenes[next++].gene.get();
    }
  }
  return genes;
}

void DialogTransaction::DropUnchangedGenes() {
  const Genome& genome = *owner.GetGenome();
  const GameVersion* game = genome.GetGameVersion();
  std::erase_if(m_otherGenes, [&](const Exchange& other) {
    const auto position = other.place.FindPosition(genome);
    return !position || !game ||
           GeneRecordBytes(*genome.GetGene(*position), *game) == GeneRecordBytes(*other.gene, *game);
  });
}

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
  RequirePosition(genome, m_place);
  genome.RequireSupported(*m_gene, "replace");
  if (!m_executed) DropUnchangedGenes();
  m_executed = true;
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
