/*
 * Shows which receptors, emitters and reactions belong to which organ. CollectOrgans walks the
 * genome once and gives each such gene to the organ that started last before it. ListOrgans
 * flattens the result into rows whose first number is their depth, adds the counts for each organ
 * and ends with totals for the genome. Gene rows have no text of their own; FormatOrganGene makes
 * it from the gene.
 */
#include "model/queries/OrganOutline.h"

#include <array>

#include "model/core/Genome.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/UnitByte.h"
#include "model/queries/Organs.h"
#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/RateTexts.h"

namespace {

struct GroupKind {
  std::string title;
  OutlineIcon icon;
};
const std::array<GroupKind, 3> kGroups{{{"Receptors", OutlineIcon::Receptor},  // by subtype
                                        {"Emitters", OutlineIcon::Emitter},
                                        {"Reactions", OutlineIcon::Reaction}}};

// The rows of a group use FirstGroup plus the subtype, 1 to 3, so a fourth group would collide
// with Counts. FirstTotal has to stay last because the totals count up from it, from 7 to 11.
enum Part : int { FirstGroup = 1, Counts = 4, Body, Totals, FirstTotal };

struct Organ {
  const Gene* gene = nullptr;  // null for the body
  struct Group {
    std::uint8_t subtype;
    std::vector<const Gene*> genes;
  };
  std::vector<Group> groups;  // in the order of their first genes

  void Add(const Gene& part) {
    // Genes of one kind gather in one group even when other kinds lie between them in the genome.
    for (Group& group : groups)
      if (group.subtype == part.subtype) return group.genes.push_back(&part);
    groups.push_back({part.subtype, {&part}});
  }
};

std::vector<Organ> CollectOrgans(const Genome& genome) {
  std::vector<Organ> organs;
  for (std::size_t position = 0; position < genome.GetGeneCount(); ++position) {
    const Gene& gene = *genome.GetGene(position);
    if (IsOrganStart(gene, &genome)) {
      organs.push_back({&gene, {}});
    } else if (gene.type == 1 && gene.subtype < kGroups.size()) {
      // Genes ahead of the first organ start are dropped in game 1, which later counts them among
      // the genes outside organs. In other games the first of them creates the body, an organ
      // without a gene. As the list is no longer empty after that, there is one body at most and
      // it comes first.
      if (organs.empty() && genome.GetGame() == 1) continue;  // its creatures have no organs
      if (organs.empty()) organs.emplace_back();
      organs.back().Add(gene);
    }
  }
  return organs;
}

std::string GetName(const Gene& gene, const char* kind) {
  const std::string caption = gene.genome ? gene.genome->GetGeneCaption(gene) : std::string();
  return caption.empty() ? kind + std::to_string(gene.gene_id) : caption;
}

OutlineRow MakeOrganRow(const Gene* organ) {
  // The body has no gene whose ID could identify the row, so its part number does.
  if (!organ) return {.part = Body, .icon = OutlineIcon::Organ, .texts = {"Body"}};
  const bool isCarried = organ->mutability & GeneFlags::DoNotExpress && organ->GetGame() > 1;
  return {.gene = organ->uniqueId,
          .icon = OutlineIcon::Organ,
          .texts = {GetName(*organ, "Organ ") + (isCarried ? " (not expressed)" : "")}};
}

std::string FormatTerm(const ReactionGene::Slot& slot, int game) {
  if (slot.chemical == 0) return "<nothing>";
  return std::to_string(slot.proportion) + GetChemicalName(slot.chemical, game);
}

std::string FormatReaction(const ReactionGene& reaction) {
  const int game = reaction.GetGame();
  const auto term = [&](int slot) { return FormatTerm(reaction.slots[slot], reaction.GetKnownGame()); };
  // Above game 2 the stored rate runs the other way and is turned round before it becomes a byte:
  // 0.25 is described as 0.75.
  const float rate = game > 2 ? 1.0f - reaction.rate : reaction.rate;
  // The clock rate depends on the organ around the reaction, which can be found only through a
  // genome. Without one, -1 is passed in its place.
  const double clockRate =
      reaction.genome ? GetOrganClockRate(reaction.genome, reaction.genome->IndexOf(&reaction)) : -1.0;
  return term(0) + " + " + term(1) + " --> " + term(2) + " + " + term(3) + " (" +
         DescribeReactionRate(UnitToByte(rate), game, clockRate) + ") ";
}

std::string FormatDetail(const Gene& gene) {
  if (const auto* reaction = As<ReactionGene>(&gene)) return FormatReaction(*reaction);
  const auto* receptor = As<ReceptorGene>(&gene);
  const auto* emitter = As<EmitterGene>(&gene);
  if (!receptor && !emitter) return {};
  const int chemical = receptor ? receptor->chemical : emitter->chemical;
  return "[Chem = " + GetChemicalName(chemical, gene.GetKnownGame()) + "] ";
}

}  // namespace

OrganOutline ListOrgans(const Genome& genome) {
  OrganOutline outline;
  const std::vector<Organ> organs = CollectOrgans(genome);
  std::array<int, kGroups.size()> totals{};
  for (const Organ& organ : organs) {
    const std::uint64_t id = organ.gene ? organ.gene->uniqueId : 0;
    std::array<int, kGroups.size()> counts{};
    outline.rows.push_back(MakeOrganRow(organ.gene));
    for (const Organ::Group& group : organ.groups) {
      const GroupKind& kind = kGroups[group.subtype];
      // The organ's ID is combined with the part number because the same group title can occur
      // below several organs. For the body the ID is 0.
      outline.rows.push_back({1, id, FirstGroup + group.subtype, kind.icon, {kind.title}});
      for (const Gene* gene : group.genes) outline.rows.push_back({2, gene->uniqueId, 0, kind.icon, {}});
      counts[group.subtype] = static_cast<int>(group.genes.size());
      totals[group.subtype] += counts[group.subtype];
    }
    // Counts are indexed by subtype, with receptors at 0 and emitters at 1, but the summary takes
    // emitters first. Hence the order 1, 0, 2, which the totals below follow too.
    outline.rows.push_back(
        {1, id, Counts, OutlineIcon::Facts, {FormatOrganSummary(counts[1], counts[0], counts[2])}});
  }

  const int total = totals[0] + totals[1] + totals[2];
  int part = FirstTotal;
  const auto addTotal = [&](OutlineIcon icon, const std::string& title, int count) {
    outline.rows.push_back({1, 0, part++, icon, {title + ": " + std::to_string(count)}});
  };
  outline.rows.push_back({0, 0, Totals, OutlineIcon::Facts, {"Total genes in organ status"}});
  for (const int subtype : {1, 0, 2})
    addTotal(kGroups[subtype].icon, kGroups[subtype].title, totals[subtype]);
  addTotal(OutlineIcon::Facts, "Total genes in organs", total);
  // The total covers only receptors, emitters and reactions, so the organ genes themselves count
  // as outside. In a genome of 10 genes with 2 organ genes and 5 such parts, both lines show 5.
  addTotal(OutlineIcon::Facts, "Genes outside organs", static_cast<int>(genome.GetGeneCount()) - total);
  // The number of organs includes the body if there is one.
  outline.summary = "Total genes in organs: " + std::to_string(total) + " over " +
                    std::to_string(organs.size()) + " organs.";
  return outline;
}

std::string FormatOrganSummary(int emitters, int receptors, int reactions) {
  return "Emitters: " + std::to_string(emitters) + ", Receptors: " + std::to_string(receptors) +
         ", Reactions: " + std::to_string(reactions) +
         " (Total: " + std::to_string(emitters + receptors + reactions) + ")";
}

std::string FormatOrganGene(const Gene& gene) {
  // A gene without a genome is shown at position 0.
  const int position = gene.genome ? gene.genome->IndexOf(&gene) : 0;
  const char* sex = gene.mutability & GeneFlags::FemaleOnly ? "F "
                    : gene.mutability & GeneFlags::MaleOnly ? "M "
                                                            : "B ";
  // A gene at position 12 for both sexes begins "[012] - B ", followed by the reaction or
  // chemical, if it has one, and its name.
  return "[" + PadNumber(static_cast<std::size_t>(position), 3) + "] - " + sex + FormatDetail(gene) +
         GetName(gene, "Gene ");
}
