#pragma once
#include <array>
#include <bitset>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "analysis/validation/ValidationIssue.h"

class BrainLobeGene;
class Gene;
class Genome;

// One kind of creature that a genome grows into.
struct CreatureKind {
  bool male = false;
  int variant = 1;  // 1 to 8; always 1 in Creatures 1 and 2

  std::size_t GetIndex() const { return static_cast<std::size_t>((male ? 8 : 0) + variant - 1); }
};
using KindSet = std::bitset<16>;  // by CreatureKind::GetIndex

constexpr int kLifeStageCount = 7;  // a gene with a higher stage never switches on

// One lobe of a Creatures 1 or 2 brain.
struct BuiltBrainLobe {
  const BrainLobeGene* gene = nullptr;  // null for a lobe that the engine adds
  int index = 0;
  int neuronsCommunity = 0;  // as the Community Edition builds it
  int neuronsStock = 0;      // as the game's own engine builds it
};

// What the checks of one run share: the findings so far, and what the game makes of the genome, worked out
// once. The genome must not change while it lives.
class ValidationContext {
 public:
  explicit ValidationContext(const Genome& genome);

  const Genome& genome;
  const int game;  // 0 for a genome without one: nothing is known of its creatures then
  std::vector<ValidationIssue> issues;

  void AddError(std::string_view category, std::string description, const Gene* gene = nullptr);
  void AddWarning(std::string_view category, std::string description, const Gene* gene = nullptr);
  // One finding for several genes, by their positions.
  void AddForGenes(ValidationSeverity severity, std::string_view category, std::string description,
                   const std::vector<std::size_t>& positions);

  // Females first, then males, by variant.
  const std::vector<CreatureKind>& GetKinds() const { return m_kinds; }

  // The stage at which a gene switches on.
  int GetStage(const Gene& gene) const;
  // Whether a gene takes effect in a kind as far as its own header tells.
  bool AppliesTo(std::size_t position, const CreatureKind& kind) const {
    return m_genes[position].kinds[kind.GetIndex()];
  }
  // The kinds in which a gene takes effect at some stage.
  std::vector<CreatureKind> GetApplicableCreatureKinds(const Gene& gene) const;

  // The brain of a kind in Creatures 1 and 2; empty in Creatures 3.
  const std::vector<BuiltBrainLobe>& GetBrain(const CreatureKind& kind) const {
    return m_brains[kind.GetIndex()];
  }
  // The lobe of a tissue that a Creatures 3 creature has at a stage, or null.
  const BrainLobeGene* FindTissueLobe(const CreatureKind& kind, int tissue, int stage) const;

  struct Gait {
    bool isDefined = false;  // by a gene that applies
    bool hasPoses = false;   // by one that has a first pose
  };
  const Gait& GetGait(const CreatureKind& kind, int number) const {
    return m_gaits[kind.GetIndex()][static_cast<std::size_t>(number)];
  }

  // A receptor for the rate of a reaction takes the nearest reaction of its stage above it in its organ.
  bool FindsReaction(const Gene& receptor, const CreatureKind& kind) const;
  bool HasRateReceptor(const Gene& reaction, const CreatureKind& kind) const;

 private:
  struct GeneFacts {
    KindSet kinds;
    KindSet kindsWithReaction;
    KindSet kindsWithRateReceptor;
  };
  using TissueLobes = std::array<const BrainLobeGene*, 256>;

  void Add(ValidationSeverity severity, std::string_view category,
           std::shared_ptr<const std::string> description, const Gene* gene);
  std::vector<BuiltBrainLobe> BuildBrainLobes(const CreatureKind& kind) const;
  std::vector<TissueLobes> FindTissueLobesByStage(const CreatureKind& kind) const;
  void CollectGaits();
  void LinkRateReceptors();
  const GeneFacts& GetFacts(const Gene& gene) const;

  std::vector<CreatureKind> m_kinds;
  std::vector<GeneFacts> m_genes;  // by position
  std::array<std::vector<BuiltBrainLobe>, 16> m_brains;
  std::array<std::vector<TissueLobes>, 16> m_tissueLobes;  // by kind and stage
  std::array<std::array<Gait, 256>, 16> m_gaits{};
};

// Whether a gene takes effect in a kind of creature of that game, as far as its own header tells.
bool GeneAppliesTo(const Gene& gene, int game, const CreatureKind& kind);
