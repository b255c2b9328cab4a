/*
 * Works out, once for a whole validation run, what the game makes of a genome, and gathers the
 * findings. The constructor lists the creature kinds, marks for each which genes apply, then
 * derives the lobes, gaits and reaction links that the lookups read. Almost everything is kept in
 * arrays under CreatureKind::GetIndex, so a male of variant 3 is found at 8 + 3 - 1 = 10. Later
 * steps build on earlier ones, so the order in the constructor matters.
 */
#include "analysis/validation/ValidationContext.h"

#include <algorithm>
#include <utility>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/BrainLabels.h"
#include "utils/TextEncoding.h"

namespace {

constexpr int kMostBuiltLobes = 255;  // in Creatures 3

// What a gene means to the rate of reactions.
enum class RateRole { None, Organ, Reaction, Receptor };

// Reads the role from type and subtype for organs and reactions. A receptor counts only when its
// organ field is 3; other receptors get None and leave the links alone.
RateRole GetRateRole(const Gene& gene) {
  if (gene.type == 3 && gene.subtype == 0) return RateRole::Organ;
  if (gene.type == 1 && gene.subtype == 2) return RateRole::Reaction;
  const auto* receptor = dynamic_cast<const ReceptorGene*>(&gene);
  return receptor && receptor->organ == 3 ? RateRole::Receptor : RateRole::None;
}

}  // namespace

bool GeneAppliesTo(const Gene& gene, int game, const CreatureKind& kind) {
  constexpr int kSexFlags = GeneFlags::MaleOnly | GeneFlags::FemaleOnly;
  // The flag is honoured from game 2 on; in game 1 a gene that carries it still applies.
  if (game > 1 && gene.mutability & GeneFlags::DoNotExpress) return false;
  // With neither sex flag set the gene suits both sexes. With both set it also suits both, because
  // only the flag of the kind's own sex has to be present.
  if (gene.mutability & kSexFlags &&
      !(gene.mutability & (kind.male ? GeneFlags::MaleOnly : GeneFlags::FemaleOnly)))
    return false;
  return game < 3 || gene.expression_variant == 0 || gene.expression_variant == kind.variant;
}

ValidationContext::ValidationContext(const Genome& validated)
    : genome(validated),
      game(validated.GetGameVersion() ? validated.GetGame() : 0),
      m_genes(validated.GetGeneCount()) {
  // Leaves m_kinds empty and every gene's bits false, so loops over the kinds do nothing for a
  // genome without a game.
  if (game == 0) return;
  // Females get indexes from 0 and males from 8. Outside game 3 there are just two kinds, at 0 and
  // 8.
  for (const bool male : {false, true})
    for (int variant = 1; variant <= (game == 3 ? kLastExpressionVariant : 1); ++variant)
      m_kinds.push_back({male, variant});
  for (const CreatureKind& kind : m_kinds) {
    for (std::size_t i = 0; i < m_genes.size(); ++i)
      m_genes[i].kinds[kind.GetIndex()] = GeneAppliesTo(*genome.GetGene(i), game, kind);
    if (game == 3)
      m_tissueLobes[kind.GetIndex()] = FindTissueLobesByStage(kind);
    else
      m_brains[kind.GetIndex()] = BuildBrainLobes(kind);
  }
  // Both steps loop over m_kinds, and the second also reads the kinds bits set above, so neither
  // can move up.
  CollectGaits();
  LinkRateReceptors();
}

void ValidationContext::AddError(std::string_view category, std::string description, const Gene* gene) {
  Add(ValidationSeverity::Error, category, std::make_shared<std::string>(std::move(description)), gene);
}

void ValidationContext::AddWarning(std::string_view category, std::string description, const Gene* gene) {
  Add(ValidationSeverity::Warning, category, std::make_shared<std::string>(std::move(description)), gene);
}

void ValidationContext::AddForGenes(ValidationSeverity severity, std::string_view category,
                                    std::string description, const std::vector<std::size_t>& positions) {
  // One text is shared by all these findings instead of being copied for each gene.
  const auto shared = std::make_shared<std::string>(std::move(description));
  for (const std::size_t position : positions) Add(severity, category, shared, genome.GetGene(position));
}

void ValidationContext::Add(ValidationSeverity severity, std::string_view category,
                            std::shared_ptr<const std::string> description, const Gene* gene) {
  // The id and summary are taken now, as the finding keeps no pointer to the gene and may be read
  // after it is gone.
  issues.push_back({severity, category, std::move(description), gene ? gene->uniqueId : 0,
                    gene ? ToReadableLine(gene->GetSummary()) : std::string()});
}

int ValidationContext::GetStage(const Gene& gene) const {
  return WrapLifeStage(game, gene.switch_on);
}

// Expects a gene of this very genome, since its position there is the key to the facts; a copy of
// the gene won't do.
const ValidationContext::GeneFacts& ValidationContext::GetFacts(const Gene& gene) const {
  return m_genes[static_cast<std::size_t>(genome.IndexOf(&gene))];
}

std::vector<CreatureKind> ValidationContext::GetApplicableCreatureKinds(const Gene& gene) const {
  if (GetStage(gene) >= kLifeStageCount) return {};
  KindSet kindSet = GetFacts(gene).kinds;
  // In game 2 a gene works only where its organ does too. A gene for both sexes in an organ for
  // males alone is left with the male kind. Without an organ gene above it, its own kinds stand.
  if (const Gene* organ = game == 2 ? FindOrganGene(&genome, genome.IndexOf(&gene)) : nullptr)
    kindSet &= GetFacts(*organ).kinds;  // it takes its genes with it
  std::vector<CreatureKind> kinds;
  std::ranges::copy_if(m_kinds, std::back_inserter(kinds),
                       [&](const CreatureKind& kind) { return kindSet[kind.GetIndex()]; });
  return kinds;
}

// A brain of eight lobes has nine in the Community Edition; the other engine's counts are then left out.
std::vector<BuiltBrainLobe> ValidationContext::BuildBrainLobes(const CreatureKind& kind) const {
  ExcludedGenes excluded;
  for (const Gene* lobe : genome.GetBrainGenes(0))
    if (!GeneAppliesTo(*lobe, game, kind)) excluded.insert(lobe);
  const auto community = BuildBrainLayout(&genome, &excluded, BrainEngine::CommunityEdition);
  const auto stock = BuildBrainLayout(&genome, &excluded, BrainEngine::Stock);
  // Both layouts are read by the same index below, so the stock one is used only when it is
  // equally long.
  const auto& stockOrSame = stock.size() == community.size() ? stock : community;

  std::vector<BuiltBrainLobe> brain;
  for (std::size_t i = 0; i < community.size(); ++i)
    brain.push_back(
        {community[i].lobe, static_cast<int>(i), community[i].neuronCount, stockOrSame[i].neuronCount});
  return brain;
}

// Lobes are built stage by stage; a later one takes the place of an earlier one with the same tissue.
std::vector<ValidationContext::TissueLobes> ValidationContext::FindTissueLobesByStage(
    const CreatureKind& kind) const {
  // Sorting by stage first keeps genome order within a stage, and lets an early lobe that stands
  // late in the genome count before a later stage's lobes towards the limit.
  std::array<std::vector<const BrainLobeGene*>, kLifeStageCount> lobesOfStage;
  for (const Gene* gene : genome.GetBrainGenes(0)) {
    const auto* lobe = dynamic_cast<const BrainLobeGene*>(gene);
    // Lobes without an area or past the last stage are dropped here, so they use up none of the
    // limit.
    if (lobe && lobe->width > 0 && lobe->height > 0 && GetStage(*lobe) < kLifeStageCount &&
        GeneAppliesTo(*lobe, game, kind))
      lobesOfStage[static_cast<std::size_t>(GetStage(*lobe))].push_back(lobe);
  }
  std::vector<TissueLobes> stages;
  TissueLobes current{};
  int built = 0;
  for (const auto& lobes : lobesOfStage) {
    for (const BrainLobeGene* lobe : lobes)
      if (built++ < kMostBuiltLobes) current[lobe->tissue] = lobe;
    // Stores a copy of all tissues so far, so lobes carry over. With lobes for tissue 5 at stages
    // 0 and 3, stages 0 to 2 hold the first and 3 to 6 the second.
    stages.push_back(current);
  }
  return stages;
}

// For game 3 only, as the table isn't filled otherwise. The stage must be 0 to 6 and the tissue 0
// to 255; neither is checked here.
const BrainLobeGene* ValidationContext::FindTissueLobe(const CreatureKind& kind, int tissue,
                                                       int stage) const {
  return m_tissueLobes[kind.GetIndex()][static_cast<std::size_t>(stage)][static_cast<std::size_t>(tissue)];
}

void ValidationContext::CollectGaits() {
  for (const Gene* gene : genome.GetCreatureGenes(4)) {
    const auto* gait = dynamic_cast<const GaitGene*>(gene);
    if (!gait || GetStage(*gait) >= kLifeStageCount) continue;
    for (const CreatureKind& kind : m_kinds) {
      if (!GeneAppliesTo(*gait, game, kind)) continue;
      Gait& known = m_gaits[kind.GetIndex()][gait->gait_number];
      known.isDefined = true;
      // Genes with the same gait number add up: one with a first pose is enough, whatever the
      // order.
      known.hasPoses = known.hasPoses || gait->poses[0] != 0;
    }
  }
}

// Walks down the genome for the reactions above each gene, then up for the receptors below it.
void ValidationContext::LinkRateReceptors() {
  struct Row {
    RateRole role;
    int stage;
  };
  std::vector<Row> rows;
  for (const Gene* gene : genome.GetGenes()) rows.push_back({GetRateRole(*gene), GetStage(*gene)});

  for (const CreatureKind& kind : m_kinds) {
    const std::size_t index = kind.GetIndex();
    std::bitset<256> reactions, receptors;  // by stage, in the organ of the present gene
    for (std::size_t i = 0; i < rows.size(); ++i) {
      const auto [role, stage] = rows[i];
      // Noted before the gene's own role is applied, so an organ gene still sees the organ above
      // it. It is noted even where the gene doesn't apply.
      m_genes[i].kindsWithReaction[index] = reactions[static_cast<std::size_t>(stage)];
      // A gene that doesn't apply changes nothing for its neighbours. An organ gene skipped here
      // doesn't start a new organ, so the genes below it count with the one above.
      if (!m_genes[i].kinds[index]) continue;
      if (role == RateRole::Organ) reactions.reset();
      if (role == RateRole::Reaction) reactions.set(static_cast<std::size_t>(stage));
    }
    for (std::size_t i = rows.size(); i-- > 0;) {
      const auto [role, stage] = rows[i];
      m_genes[i].kindsWithRateReceptor[index] = receptors[static_cast<std::size_t>(stage)];
      if (!m_genes[i].kinds[index]) continue;
      if (role == RateRole::Organ) receptors.reset();
      // The nearest reaction uses up the receptors below it. With reactions A and B and then a
      // receptor, all of one stage, B is marked and clears the bit, so A isn't.
      if (role == RateRole::Reaction) receptors.reset(static_cast<std::size_t>(stage));
      if (role == RateRole::Receptor) receptors.set(static_cast<std::size_t>(stage));
    }
  }
}

// Tells only what lies above the gene; whether the receptor itself applies to the kind is a
// separate question for AppliesTo.
bool ValidationContext::FindsReaction(const Gene& receptor, const CreatureKind& kind) const {
  return GetFacts(receptor).kindsWithReaction[kind.GetIndex()];
}

bool ValidationContext::HasRateReceptor(const Gene& reaction, const CreatureKind& kind) const {
  return GetFacts(reaction).kindsWithRateReceptor[kind.GetIndex()];
}
