/*
 * Lists the genes that pass a filter and collects the texts of a column. ListGenes parses the
 * filter once and tests each gene with that query; CollectColumnTexts also goes through the whole
 * genome, but for numeric columns it formats a value only the first time it appears.
 */
#include "model/queries/GeneList.h"

#include <unordered_set>

#include "model/core/Genome.h"
#include "model/queries/GeneFilter.h"

namespace {

// Genes with the same number here have the same text in the column.
unsigned GetTextNumber(const Gene& gene, GeneColumn column) {
  switch (column) {
    case GeneColumn::Generation:
      return gene.generation;
    case GeneColumn::Id:
      return gene.gene_id;
    case GeneColumn::Variant:
      return gene.expression_variant;
    case GeneColumn::SwitchOn:
      return gene.switch_on;
    case GeneColumn::Degree:
      // Two bytes side by side, so that each pair has its own number: 3 and 10 give 778.
      return gene.mutability * 256u + gene.mutability_degree;
    default:
      return gene.mutability;
  }
}

}  // namespace

std::vector<std::size_t> ListGenes(const Genome& genome, std::string_view filter) {
  const FilterQuery query = ParseFilterQuery(filter, &genome);
  std::vector<std::size_t> positions;
  positions.reserve(genome.GetGeneCount());
  for (std::size_t position = 0; position < genome.GetGeneCount(); ++position)
    if (MatchesFilterQuery(query, *genome.GetGene(position), position, &genome))
      positions.push_back(position);
  return positions;
}

std::vector<std::string> CollectColumnTexts(const Genome& genome, GeneColumn column) {
  const bool hasNumbers = column > GeneColumn::Position && column < GeneColumn::Description;
  // Room for two bytes side by side, up to 65535. The test above relies on the numeric columns
  // standing between Position and Description in the enum.
  std::vector<bool> seen(hasNumbers ? 256 * 256 : 0);
  std::unordered_set<std::string> texts;
  for (std::size_t position = 0; position < genome.GetGeneCount(); ++position) {
    const Gene* gene = genome.GetGene(position);
    if (hasNumbers) {
      const unsigned number = GetTextNumber(*gene, column);
      if (seen[number]) continue;
      seen[number] = true;
    }
    texts.insert(FormatGeneCell(gene, position, column));
  }
  return {texts.begin(), texts.end()};
}
