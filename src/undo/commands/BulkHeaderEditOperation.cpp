/*
 * Writes chosen header fields into many genes in place and can write the old bytes back. The
 * constructor saves four header bytes per gene, Execute applies the same values to each, and Undo
 * restores all four. Both find their genes through ForEachGene, by remembered index and unique ID.
 */
#include "undo/commands/BulkHeaderEditOperation.h"

#include "model/core/Genome.h"
#include "undo/EditHost.h"

void BulkHeaderEditValues::ApplyTo(Gene& gene) const {
  const auto setFlag = [&](bool set, std::uint8_t flag, bool value) {
    if (set) gene.mutability = value ? gene.mutability | flag : gene.mutability & ~flag;
  };
  if (setSwitchOn) gene.switch_on = switchOnValue;
  setFlag(setDuplicable, GeneFlags::Duplicable, duplicableValue);
  setFlag(setMutable, GeneFlags::Mutable, mutableValue);
  setFlag(setCut, GeneFlags::Cut, cutValue);
  setFlag(setCarry, GeneFlags::DoNotExpress, carryValue);
  // The two flags exclude each other: 1 sets MaleOnly and clears FemaleOnly, 2 does the reverse,
  // and another value clears both.
  setFlag(setSex, GeneFlags::MaleOnly, sexValue == 1);
  setFlag(setSex, GeneFlags::FemaleOnly, sexValue == 2);
  if (setMutability) gene.mutability_degree = mutabilityValue;
  if (setVariant) gene.expression_variant = variantValue;
}

BulkHeaderEditOperation::BulkHeaderEditOperation(EditHost& host, const std::vector<std::size_t>& geneIndices,
                                                 BulkHeaderEditValues values)
    : GeneCommand(host), m_values(values) {
  const Genome* genome = host.GetGenome();
  m_genes.reserve(geneIndices.size());
  // An index without a gene is left out, and without a genome the list stays empty.
  for (const std::size_t index : geneIndices)
    if (const Gene* gene = genome ? genome->GetGene(index) : nullptr)
      m_genes.push_back(
          {gene->uniqueId,
           static_cast<std::uint32_t>(index),
           {gene->switch_on, gene->mutability, gene->mutability_degree, gene->expression_variant}});
}

template <typename Change>
void BulkHeaderEditOperation::ForEachGene(Change change) {
  Genome& genome = GetGenome();
  for (const EditedGene& edited : m_genes) {
    Gene* gene = genome.GetGene(edited.index);
    // The index is only a hint: if another gene stands there now, the search goes by ID, and a
    // gene that is gone is skipped.
    if (!gene || gene->uniqueId != edited.uniqueId) gene = genome.FindGeneByUniqueId(edited.uniqueId);
    if (gene) change(*gene, edited);
  }
}

void BulkHeaderEditOperation::Execute() {
  ForEachGene([&](Gene& gene, const EditedGene&) { m_values.ApplyTo(gene); });
}

void BulkHeaderEditOperation::Undo() {
  ForEachGene([](Gene& gene, const EditedGene& edited) {
    // The order is that of the constructor's list.
    gene.switch_on = edited.before[0];
    gene.mutability = edited.before[1];
    gene.mutability_degree = edited.before[2];
    gene.expression_variant = edited.before[3];
  });
}

std::string BulkHeaderEditOperation::GetName() const {
  return m_genes.size() == 1 ? "Edit gene header"
                             : "Edit " + std::to_string(m_genes.size()) + " gene headers";
}
