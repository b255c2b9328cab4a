/*
 * Counts the genes of a genome by a fixed table of categories and lays them out as outline rows.
 * Each category gives a heading with its count and its distance from a reference count, followed
 * by one row for each gene found. Gene rows hold just the unique ID and no text;
 * FormatGenotypeGene makes the text for a gene, without the ending that would repeat the heading.
 */
#include "model/queries/Genotype.h"

#include <cstdlib>

#include "model/core/Genome.h"
#include "model/queries/GeneTexts.h"

namespace {

// A category selects its genes in one of two ways: by type and subtype when the flag is 0,
// otherwise by the flag alone. The type and subtype of a flag category are not read.
struct Category {
  const char* title;
  int reference;  // how many the genome of Creatures 3 has
  std::uint8_t type, subtype;
  std::uint8_t flag = 0;  // genes of all types with this flag
};
// The order here sets the part numbers of the headings, 1 to 16, so a category put in the middle
// shifts those after it. With fewer entries than kGenotypeCategoryCount the rest would be zeroed
// and have a null title, so change both together.
constexpr Category kCategories[kGenotypeCategoryCount] = {
    {"Chemical Emitters", 43, 1, 1},
    {"NeuroEmitters", 1, 1, 5},
    {"Chemical Receptors", 196, 1, 0},
    {"Chemical Reactions", 101, 1, 2},
    {"Initial Chemical Concentrations", 25, 1, 4},
    {"Stimuli", 57, 2, 0},
    {"Appearance", 5, 2, 2},
    {"Facial Expressions", 0, 2, 8},
    {"Poses", 242, 2, 3},
    {"Instincts", 30, 2, 5},
    {"Gaits", 14, 2, 4},
    {"Pigmentation", 13, 2, 6},
    {"Organs", 21, 3, 0},
    {"Total Male Specific Genes", 9, 0, 0, GeneFlags::MaleOnly},
    {"Total Female Specific Genes", 17, 0, 0, GeneFlags::FemaleOnly},
    {"Total carried (not expressed) genes", 0, 0, 0, GeneFlags::DoNotExpress},
};

// Each ending begins with " - " and has no second one inside, so a label can match one at most and
// their order doesn't matter: "007 Liver - Organ" loses its end to " - Organ" alone.
constexpr std::string_view kEndings[] = {" - Facial Expression",
                                         " - Chemical Emitter",
                                         " - Neuro-emitter",
                                         " - Chemical Receptor",
                                         " - Chemical Reaction",
                                         " - Initial Concentration",
                                         " - Stimulus",
                                         " - Appearance",
                                         " - Pose",
                                         " - Instinct",
                                         " - Gait",
                                         " - Pigment",
                                         " - Pigment Bleed",
                                         " - Organ",
                                         " - Emitter",
                                         " - NeuroEmitter",
                                         " - Receptor",
                                         " - Reaction"};

std::vector<Gene*> FindGenes(const Genome& genome, const Category& category) {
  if (category.flag == 0) return genome.GetGenesOfSubtype(category.type, category.subtype);
  std::vector<Gene*> genes;
  // Game 1 gets an empty list here, in line with FormatGeneCell, which also disregards this flag
  // in that game.
  if (category.flag == GeneFlags::DoNotExpress && genome.GetGame() == 1) return genes;
  for (std::size_t position = 0; position < genome.GetGeneCount(); ++position)
    if (Gene* gene = genome.GetGene(position); gene->mutability & category.flag) genes.push_back(gene);
  return genes;
}

}  // namespace

std::vector<OutlineRow> ListGenotype(const Genome* genome) {
  const GameVersion* game = genome ? genome->GetGameVersion() : nullptr;
  std::vector<OutlineRow> rows;
  int part = 0;
  for (const Category& category : kCategories) {
    const std::vector<Gene*> genes = genome ? FindGenes(*genome, category) : std::vector<Gene*>();
    const int count = static_cast<int>(genes.size());
    // The reference counts belong to Creatures 3, so other genomes show a dash, as does a category
    // without genes. The distance has no sign: 200 chemical receptors against 196 give 4, and so
    // do 192.
    const bool isCompared = game && game->IsDna3() && count > 0;
    rows.push_back({.part = ++part,
                    .texts = {category.title, std::to_string(count),
                              isCompared ? std::to_string(std::abs(count - category.reference)) : "-"}});
    // A gene can appear under several headings, for instance a pose for males under its type and
    // again under its flag, so a unique ID doesn't identify a single row.
    for (const Gene* gene : genes) rows.push_back({1, gene->uniqueId, 0, OutlineIcon::None, {}});
  }
  return rows;
}

std::string FormatGenotypeGene(const Gene& gene) {
  std::string label = GetGeneLabel(&gene);
  for (const std::string_view ending : kEndings) {
    if (!label.ends_with(ending)) continue;
    label.resize(label.size() - ending.size());
    break;
  }
  return label;
}
