#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "analysis/validation/GeneNumbers.h"
#include "analysis/validation/ValidationChecks.h"
#include "analysis/validation/ValidationContext.h"
#include "model/core/Genome.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/LocusNames.h"

// Receptors with the same organ, tissue and locus share an attachment. Those that differ there but reach the
// same place have attachments of their own, and the last one has the last word.

namespace {

constexpr std::size_t kMostReceptors = 128;  // that an organ binds
constexpr int kMostReactions = 127;

struct BoundReceptor {
  const ReceptorGene* gene;
  std::size_t position;
  int stage;
  int reaction;  // the position of the reaction that it is bound to, or -1
};
using OrganReceptors = std::vector<BoundReceptor>;

// A receptor or, without one, a reaction.
struct OrganGeneRow {
  const ReceptorGene* receptor;
  std::size_t position;
  int stage;
};

// The receptors that an organ holds, in the order in which the game binds them.
OrganReceptors BindReceptors(std::vector<OrganGeneRow> rows) {
  std::ranges::stable_sort(rows, {}, &OrganGeneRow::stage);
  OrganReceptors bound;
  int stage = -1, reaction = -1, reactions = 0;
  bool stageEnded = false;
  for (const OrganGeneRow& row : rows) {
    if (row.stage != stage) {
      stage = row.stage;
      reaction = -1;
      stageEnded = false;
    }
    if (stageEnded) continue;
    if (row.receptor) {
      if (bound.size() < kMostReceptors) bound.push_back({row.receptor, row.position, stage, reaction});
    } else if (reactions == kMostReactions) {
      stageEnded = true;
    } else {
      ++reactions;
      reaction = static_cast<int>(row.position);
    }
  }
  return bound;
}

// In Creatures 2 an organ that a creature lacks takes its genes with it; in Creatures 3 they go to the organ
// before it.
std::vector<OrganReceptors> ListOrganReceptors(const ValidationContext& context, const CreatureKind& kind) {
  std::vector<std::vector<OrganGeneRow>> organs(1);
  bool organExists = true;
  for (std::size_t position = 0; position < context.genome.GetGeneCount(); ++position) {
    const Gene& gene = *context.genome.GetGene(position);
    const bool applies = context.AppliesTo(position, kind);
    if (gene.type == 3 && gene.subtype == 0 && (applies || context.game == 2)) {
      organs.emplace_back();
      organExists = applies;
    }
    const int stage = context.GetStage(gene);
    if (!applies || !organExists || stage >= kLifeStageCount || gene.type != 1) continue;
    const auto* receptor = dynamic_cast<const ReceptorGene*>(&gene);
    if (receptor || (gene.subtype == 2 && context.game == 3))
      organs.back().push_back({receptor, position, stage});
  }
  std::vector<OrganReceptors> receptors;
  for (auto& rows : organs) receptors.push_back(BindReceptors(std::move(rows)));
  return receptors;
}

// What a receptor writes, in words; empty where it reaches nothing that others could reach too.
std::string DescribePlace(const ValidationContext& context, const CreatureKind& kind,
                          const BoundReceptor& receptor) {
  const ReceptorGene& gene = *receptor.gene;
  if (gene.organ == 2) {
    const std::string name = GetLocusName({.game = context.game, .organ = 2}, gene.locus);
    return name.empty() ? name : "Current Organ > " + name;
  }
  if (gene.organ == 3 && receptor.reaction >= 0) return JoinText("the rate of reaction #", receptor.reaction);
  const std::vector<BuiltBrainLobe>& brain = context.GetBrain(kind);
  if (gene.organ != 0 || brain.empty()) return {};
  constexpr int kFirstCellLocus = 19;
  const BuiltBrainLobe& lobe = brain[gene.tissue % brain.size()];
  if (gene.locus - kFirstCellLocus >= lobe.neuronsCommunity) return {};
  return JoinText("Brain > ", lobe.gene ? "lobe #" : "default lobe #", lobe.index, " > ",
                  GetLocusName({.game = 2}, gene.locus));
}

// Receptors that share an attachment. The value is what tells it from others at the same place: the locus for
// reactions, else the tissue.
struct Attachment {
  int value;
  int stage;
  std::vector<std::size_t> positions;
};
struct PlaceGroup {
  bool isReaction = false;
  std::vector<Attachment> attachments;  // in the order of their first receptors
};
using PlaceGroups = std::map<std::string, PlaceGroup>;

PlaceGroups GroupByPlace(const ValidationContext& context, const CreatureKind& kind,
                         const OrganReceptors& receptors) {
  PlaceGroups groups;
  for (const BoundReceptor& receptor : receptors) {
    const std::string place = DescribePlace(context, kind, receptor);
    if (place.empty()) continue;
    PlaceGroup& group = groups[place];
    group.isReaction = receptor.gene->organ == 3;
    const int value = group.isReaction ? receptor.gene->locus : receptor.gene->tissue;
    auto attachment = std::ranges::find(group.attachments, value, &Attachment::value);
    if (attachment == group.attachments.end())
      attachment = group.attachments.insert(attachment, {value, receptor.stage, {}});
    attachment->positions.push_back(receptor.position);
  }
  return groups;
}

// "#12 (Tissue 0), then #15 (Tissue 1)", with at most so many genes.
std::string ListAttachments(const PlaceGroup& group, std::size_t most) {
  std::string text;
  std::size_t left = most, unnamed = 0;
  for (const Attachment& attachment : group.attachments) {
    std::vector<std::size_t> named = attachment.positions;
    named.resize(std::min(named.size(), left));
    left -= named.size();
    unnamed += attachment.positions.size() - named.size();
    if (!named.empty())
      text += JoinText(text.empty() ? "" : ", then ", FormatGeneNumbers(named, most), " (",
                       group.isReaction ? "Locus" : "Tissue", " ", attachment.value, ")");
  }
  return unnamed == 0 ? text : JoinText(text, " and ", unnamed, " more");
}

std::string DescribeGroup(int game, const std::string& place, const PlaceGroup& group) {
  const Attachment &first = group.attachments.front(), &last = group.attachments.back();
  const std::string from =
      last.stage > first.stage ? JoinText("from ", GetLifeStageName(game, last.stage), ", ") : "";
  return JoinText(ListAttachments(group, kMostNamedGenes), ", set ", place, " in this organ. Different '",
                  group.isReaction ? "Locus" : "Tissue",
                  "' values give them separate attachments, which don't average. Each attachment sets the "
                  "value in turn, so ",
                  from, "only the result of ", FormatGeneNumbers(last.positions), " is used.");
}

struct Finding {
  std::string description;
  std::vector<std::size_t> positions;
  KindSet kinds;
};

const char* GetBeginning(int game, const Finding& finding, const KindSet& kindsWithAll) {
  if (finding.kinds == kindsWithAll) return "Receptors ";
  if (game == 3) return "For some sexes or Variants, receptors ";
  return finding.kinds[CreatureKind{}.GetIndex()] ? "In females, receptors " : "In males, receptors ";
}

}  // namespace

void GenomeValidator::CheckReplacingReceptors(ValidationContext& context) {
  if (context.game < 2) return;
  std::map<std::string, Finding> findings;  // by all of the genes and the place
  std::vector<KindSet> boundIn(context.genome.GetGeneCount());
  for (const CreatureKind& kind : context.GetKinds()) {
    for (const OrganReceptors& receptors : ListOrganReceptors(context, kind)) {
      for (const BoundReceptor& receptor : receptors) boundIn[receptor.position].set(kind.GetIndex());
      for (const auto& [place, group] : GroupByPlace(context, kind, receptors)) {
        if (group.attachments.size() < 2) continue;
        const std::string all = ListAttachments(group, context.genome.GetGeneCount());
        Finding& finding = findings[JoinText(all, ", set ", place, " ")];
        finding.kinds.set(kind.GetIndex());
        if (!finding.description.empty()) continue;
        finding.description = DescribeGroup(context.game, place, group);
        for (const Attachment& attachment : group.attachments)
          finding.positions.insert(finding.positions.end(), attachment.positions.begin(),
                                   attachment.positions.end());
      }
    }
  }
  for (const auto& [key, finding] : findings) {
    KindSet kindsWithAll = boundIn[finding.positions.front()];
    for (const std::size_t position : finding.positions) kindsWithAll &= boundIn[position];
    context.AddForGenes(ValidationSeverity::Warning, "Receptors Replace Each Other",
                        GetBeginning(context.game, finding, kindsWithAll) + finding.description,
                        finding.positions);
  }
}
