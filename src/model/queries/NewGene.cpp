/*
 * Prepares genes that the user wants to add. GetCreatableKinds filters a fixed table by game, and
 * MakeNewGene turns one of its kinds into a gene with a free ID and values fit for the game. The
 * gene is handed over without being inserted; CloneWithGene can put a copy of it into a copy of
 * the genome to show what would follow.
 */
#include "model/queries/NewGene.h"

#include <algorithm>

#include "model/core/GeneFactory.h"
#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/InstinctGene.h"
#include "model/genes/StimulusGene.h"
#include "model/queries/GeneIds.h"
#include "model/vocabulary/FieldValueTexts.h"

namespace {

// The order here is the order in which kinds are offered. The name also ends the captions of new
// genes, and a changed header key would no longer find a header stored under the old one.
constexpr GeneKind kKinds[] = {
    {3, 0, "Organ", "Organ"},
    {0, 1, "Brain Organ", "BrainOrgan"},
    {0, 0, "Lobe", "Lobe"},
    {0, 2, "Tract", "Tract"},
    {1, 0, "Receptor", "Receptor"},
    {1, 1, "Emitter", "Emitter"},
    {1, 5, "Neuroemitter", "Neuroemitter"},
    {1, 2, "Reaction", "Reaction"},
    {1, 3, "Halflives", "Halflives"},
    {1, 4, "Chemical Initial Concentrations", "InitialConcentration"},
    {2, 0, "Stimulus", "Stimulus"},
    {2, 1, "Genus", "Genus"},
    {2, 2, "Appearance", "Appearance"},
    {2, 8, "Facial Expression", "FacialExpression"},
    {2, 3, "Pose", "Pose"},
    {2, 4, "Gait", "Gait"},
    {2, 5, "Instinct", "Instinct"},
    {2, 6, "Pigment", "Pigment"},
    {2, 7, "Pigment Bleed", "PigmentBleed"},
};

// New genes have the values of Creatures 3; in the older games some of these bytes mean something else.
void AdaptToGame(Gene& gene, int game) {
  if (auto* lobe = As<BrainLobeGene>(&gene)) {
    // Tissue 255 means that the lobe has none yet, the value that FindLobeTissues passes over. In
    // the other games the lobe's rules are set to the game instead.
    if (game == 3)
      lobe->tissue = 255;
    else
      lobe->SetRuleGame(game);
  }
  // The changes below are for the older games alone; they clear the stimulus chemicals and the
  // drive of an instinct.
  if (game == 3) return;
  if (auto* stimulus = As<StimulusGene>(&gene)) stimulus->chemicals.fill(0);
  if (auto* instinct = As<InstinctGene>(&gene)) instinct->reinforcement_drive = 0;
}

}  // namespace

std::vector<GeneKind> GetCreatableKinds(const GameVersion* game) {
  std::vector<GeneKind> kinds;
  for (const GeneKind& kind : kKinds)
    if (!game || game->HasGeneType(kind.type, kind.subtype)) kinds.push_back(kind);
  return kinds;
}

std::unique_ptr<Gene> MakeNewGene(Genome& genome, const GeneKind& kind, std::string& error) {
  // Each refusal fills in the error before it returns null; on success the error keeps whatever it
  // held, so callers should go by the pointer. A genome that already has 2000 genes is refused.
  if (genome.GetGeneCount() >= kMaximumGeneCount) {
    error = "Reached the limit of " + std::to_string(kMaximumGeneCount) + " genes.";
    return nullptr;
  }
  const auto id = FindFreeGeneId(genome, kind.type, kind.subtype);
  if (!id) {
    error =
        "Every ID from 0 to 255 is already used by a gene of this type, so a new one can't have its own ID.";
    return nullptr;
  }
  std::unique_ptr<Gene> gene = CreateGene(kind.type, kind.subtype);
  if (!gene) {
    error = "Error: Cannot create gene of type " + std::to_string(kind.type) + " and subtype " +
            std::to_string(kind.subtype);
    return nullptr;
  }
  // A link and no more: the genome doesn't own the gene until someone inserts it, and it has to
  // outlive the gene while the link is in use.
  gene->genome = &genome;
  gene->gene_id = *id;
  AdaptToGame(*gene, genome.GetGame());
  return gene;
}

std::unique_ptr<Genome> CloneWithGene(const Genome& genome, const Gene& gene, std::size_t position) {
  std::unique_ptr<Genome> copy = genome.Clone();
  // Both genome and gene are cloned, so the caller's objects stay as they are. A position past the
  // end is moved to it: 50 in a genome of 30 genes inserts at 30.
  copy->InsertGene(gene.Clone(), std::min(position, copy->GetGeneCount()));
  return copy;
}

std::string MakeNewGeneCaption(std::uint8_t id, const std::string& name, const GeneKind& kind) {
  return PadNumber(id, 3) + " " + name + " - " + kind.name;
}
