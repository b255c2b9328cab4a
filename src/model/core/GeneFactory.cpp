/*
 * Maps a pair of type and subtype to a gene class, its names and a function that creates a blank
 * gene. All lookups go through FindGeneType, which computes a place in the constant table kTypes
 * from the ranges in kCategories. The two tables therefore have to agree in order and counts.
 * Pairs outside them give null or a text with "Unknown" or the bare numbers, so damaged genes can
 * still be named.
 */
#include "model/core/GeneFactory.h"

#include <array>

#include "model/core/GameVersion.h"
#include "model/genes/AppearanceGene.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainOrganGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/FacialExpressionGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/GenusGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/InstinctGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "model/genes/OrganGene.h"
#include "model/genes/PigmentBleedGene.h"
#include "model/genes/PigmentGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/StimulusGene.h"

namespace {

// One plain function for each class, so that its address can stand in the constant table.
template <class T>
std::unique_ptr<Gene> Make() {
  return std::make_unique<T>();
}

// Names that differ from the full one.
struct OtherNames {
  std::string_view label{}, prefix{}, editName{};
};

// Takes the numbers, the class name and the first game from the gene class itself, so the table
// can't contradict them. A name left empty in others becomes the full name.
template <class T>
constexpr GeneTypeInfo Info(std::string_view shortName, std::string_view fullName, std::string_view title,
                            const OtherNames& others = {}) {
  const auto orFull = [&](std::string_view name) { return name.empty() ? fullName : name; };
  return {T::kType,
          T::kSubtype,
          T::kTypeName,
          shortName,
          fullName,
          title,
          orFull(others.label),
          orFull(others.prefix),
          orFull(others.editName),
          T::kFirstGame,
          Make<T>};
}

// The order counts: within a category the entry's place is its subtype, and the categories follow
// each other by type. A new entry in the middle shifts all later ones, so the ranges in
// kCategories must be changed with it.
constexpr std::array kTypes{
    Info<BrainLobeGene>("Lobe", "Brain Lobe", "Brain: Lobe"),
    Info<BrainOrganGene>("Organ", "Brain Organ", "Brain: Organ"),
    Info<BrainTractGene>("Tract", "Brain Tract", "Brain: Tract"),
    Info<ReceptorGene>("Receptor", "Receptor", "Biochemistry: Receptor"),
    Info<EmitterGene>("Emitter", "Emitter", "Biochemistry: Emitter"),
    Info<ReactionGene>("Reaction", "Reaction", "Biochemistry: Reaction"),
    Info<HalfLivesGene>("Half-Lives", "Half Lives", "Biochemistry: Halflives",
                        {.label = "Half-lives", .prefix = "Half-lives", .editName = "Half-Lives"}),
    Info<InitialConcentrationGene>("Initial Concentration", "Initial Concentration",
                                   "Biochemistry: Initial Concentration", {.prefix = "Initial Conc"}),
    Info<NeuroEmitterGene>("Neuro Emitter", "Neuro Emitter", "Biochemistry: Neuroemitter",
                           {.label = "Neuro-emitter", .prefix = "NeuroEmitter", .editName = "Neuro-Emitter"}),
    Info<StimulusGene>("Stimulus", "Stimulus", "Creature: Stimulus"),
    Info<GenusGene>("Genus", "Genus", "Creature: Genus", {.label = "Genus (Header)"}),
    Info<AppearanceGene>("Appearance", "Appearance", "Creature: Appearance"),
    Info<PoseGene>("Pose", "Pose", "Creature: Pose"),
    Info<GaitGene>("Gait", "Gait", "Creature: Gait"),
    Info<InstinctGene>("Instinct", "Instinct", "Creature: Instinct"),
    Info<PigmentGene>("Pigment", "Pigment", "Creature: Pigment"),
    Info<PigmentBleedGene>("Pigment Bleed", "Pigment Bleed", "Creature: Pigment Bleed"),
    Info<FacialExpressionGene>("Facial Expression", "Facial Expression", "Creature: Facial Expression",
                               {.prefix = "Expression"}),
    Info<OrganGene>("Organ", "Organ", "Organ: Organ"),
};

// A run of neighbours in kTypes that share a type; the category's own place in kCategories is that
// type.
struct Category {
  std::string_view name;
  std::size_t first;  // in kTypes
  std::size_t count;
};
// Each first is the sum of the counts before it: 0, 3, 3 + 6 = 9 and 9 + 9 = 18. Together they
// cover the 19 entries.
constexpr std::array<Category, 4> kCategories{
    {{"Brain", 0, 3}, {"Biochemistry", 3, 6}, {"Creature", 9, 9}, {"Organ", 18, 1}}};

}  // namespace

std::span<const GeneTypeInfo> GetGeneTypes() {
  return kTypes;
}

// Type 2 with subtype 1 gives 9 + 1 = 10, the entry of GenusGene. The count is checked first,
// because type 0 with subtype 3 would otherwise run on into the receptor at place 3.
const GeneTypeInfo* FindGeneType(std::uint8_t type, std::uint8_t subtype) {
  if (type >= kCategories.size() || subtype >= kCategories[type].count) return nullptr;
  return &kTypes[kCategories[type].first + subtype];
}

// Leaves the gene as its constructor made it, without the values that CreateGene sets for organs.
std::unique_ptr<Gene> CreateGeneForReading(std::uint8_t type, std::uint8_t subtype) {
  const GeneTypeInfo* info = FindGeneType(type, subtype);
  return info ? info->create() : nullptr;
}

// Organs get starting values here and not in CreateGeneForReading, so a gene that is about to be
// filled from a file doesn't pass through them.
std::unique_ptr<Gene> CreateGene(std::uint8_t type, std::uint8_t subtype) {
  std::unique_ptr<Gene> gene = CreateGeneForReading(type, subtype);
  if (!gene) return nullptr;
  if (auto* organ = As<OrganGene>(gene.get())) organ->SetNewGeneValues();
  return gene;
}

std::string_view GetGeneCategoryName(const Gene& gene) {
  return gene.type < kCategories.size() ? kCategories[gene.type].name : "Unknown";
}

std::string_view GetGeneShortName(const Gene& gene) {
  const GeneTypeInfo* info = FindGeneType(gene.type, gene.subtype);
  return info ? info->shortName : "Unknown";
}

std::string GetGeneFullName(std::uint8_t type, std::uint8_t subtype) {
  const GeneTypeInfo* info = FindGeneType(type, subtype);
  return std::string(info ? info->fullName : "Unknown");
}
std::string GetGeneFullName(const Gene& gene) {
  return GetGeneFullName(gene.type, gene.subtype);
}

// Falls back step by step for pairs without a class: type 3 with subtype 5 is still "Organ:
// Organ", type 1 with subtype 9 is "Biochemistry: Unknown", and type 7 with subtype 2 is "Type 7:
// Subtype 2".
std::string GetGeneCategoryTitle(const Gene* gene) {
  if (!gene) return "Unknown";
  if (const GeneTypeInfo* info = FindGeneType(gene->type, gene->subtype)) return std::string(info->title);
  if (gene->type == 3) return "Organ: Organ";
  if (gene->type < kCategories.size()) return std::string(GetGeneCategoryName(*gene)) + ": Unknown";
  return "Type " + std::to_string(gene->type) + ": Subtype " + std::to_string(gene->subtype);
}

// An empty text means that the game has the pair. Otherwise the gene's minimum game decides the
// wording: an organ gene with a minimum of 2 in a C1 genome is "only supported in Creatures 2 and
// later", while a game that is new enough but lacks the pair gives "not supported in".
std::string GetUnsupportedReason(const Gene& gene, const GameVersion* game) {
  if (!game) return "No game version specified";
  if (game->HasGeneType(gene.type, gene.subtype)) return {};
  const std::string name = GetGeneFullName(gene) + " genes are ";
  if (game->GetVersionNumber() < gene.GetMinimumGameVersion())
    return name + "only supported in Creatures " + std::to_string(gene.GetMinimumGameVersion()) +
           " and later (current genome is " + game->GetShortName() + ")";
  return name + "not supported in " + game->GetName();
}

std::string GeneLabel(const Gene& gene, std::uint64_t index) {
  return "Gene " + std::to_string(index) + " (" + GetGeneFullName(gene) + ")";
}
