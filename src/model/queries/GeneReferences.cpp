/*
 * Finds what a gene needs from other genes and whether the genome has it. GetGeneDependencies
 * turns a gene's fields into references, each with the field's name and a lobe ID, lobe number or
 * pose number; GetTargets resolves them to lobe and pose genes and remembers the result per
 * genome. Missing checks, the integrity report and the collection of required genes are built on
 * these two steps. The field names made here must agree with the table in DescribeDependencyField,
 * which puts them into words.
 */
#include "model/queries/GeneReferences.h"

#include <algorithm>
#include <map>
#include <tuple>
#include <utility>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/InstinctGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/GenomeFacts.h"
#include "utils/TextEncoding.h"

namespace {

using Kind = GeneDependencyKind;

bool CountsLobesByOrder(const Genome* genome) {
  return genome && genome->GetGame() < 3;
}

void AddLobeId(std::vector<GeneDependency>& list, const char* field, const std::string& lobeId) {
  if (NamesLobe(lobeId)) list.push_back({Kind::LobeById, field, lobeId});
}

// Instincts and neuro-emitters: up to three lobes, 255 for none.
template <class Inputs>
void AddInputs(std::vector<GeneDependency>& list, Kind kind, const std::string& stem, const Inputs& inputs) {
  // The name counts slots, not lobes in use: with only the third slot filled, the field is
  // "Input2", worded later as "instinct input 3".
  for (std::size_t i = 0; i < inputs.size(); ++i)
    if (inputs[i].lobe != 255) list.push_back({kind, stem + std::to_string(i), inputs[i].lobe, true});
}

template <class Attachment>
void AddBrainTissue(std::vector<GeneDependency>& list, const char* field, const Attachment& gene) {
  // The tissue is taken as a lobe number only where the organ is 0; elsewhere the gene refers to
  // no lobe.
  if (gene.organ == 0) list.push_back({Kind::LobeByNumber, field, gene.tissue, true, true});
}

void AddDendriteSources(std::vector<GeneDependency>& list, const BrainLobeGene& lobe) {
  // Only genomes that count lobes by order yield dendrite sources, and a dendrite type with a
  // maximum of 0 is left out.
  for (std::size_t i = 0; CountsLobesByOrder(lobe.genome) && i < lobe.dendrites.size(); ++i) {
    if (lobe.dendrites[i].max != 0) {
      list.push_back({Kind::LobeByNumber, "Dendrite" + std::to_string(i) + "Source", lobe.dendrites[i].source,
                      true, true});
    }
  }
}

void AddPoses(std::vector<GeneDependency>& list, const GaitGene& gait) {
  // The first 0 ends the list: 4, 7, 0, 9 gives only Pose0 and Pose1.
  for (std::size_t i = 0; i < gait.poses.size() && gait.poses[i] != 0; ++i)
    list.push_back({Kind::PoseByNumber, "Pose" + std::to_string(i), gait.poses[i]});
}

std::vector<Gene*> FindLobes(const GeneDependency& reference, const Genome& genome) {
  int number = std::get<std::uint8_t>(reference.target);
  // A number past the last lobe starts again from 0: 12 among 9 lobes means lobe 3. With no lobes
  // built the number stays, as there is nothing to divide by.
  if (reference.wrapsLobeNumber) {
    if (const int built = CountBrainLayoutLobes(&genome); built > 0) number %= built;
  }
  std::vector<Gene*> found;
  for (BrainLobeGene* lobe : FindBrainLobesByTissue(&genome, number)) found.push_back(lobe);
  // For instincts one more lobe, looked up with the last argument true, joins the list unless it
  // is in it already.
  if (reference.kind == Kind::InstinctLobe) {
    if (BrainLobeGene* meant = FindBrainLobeByTissue(&genome, number, true)) AppendUniqueGene(found, meant);
  }
  return found;
}

// Once lobe numbers are dealt with, only lobe IDs and pose numbers are left, so a reference that
// is not by ID is read as a pose. When several genes share the ID or number, all of them are
// returned.
std::vector<Gene*> FindTargets(const GeneDependency& reference, const Genome& genome) {
  if (reference.IsLobeNumber()) return FindLobes(reference, genome);
  const bool isLobe = reference.kind == Kind::LobeById;
  std::vector<Gene*> found;
  for (Gene* gene : isLobe ? genome.GetBrainGenes(0) : genome.GetCreatureGenes(3)) {
    const auto* lobe = As<BrainLobeGene>(gene);
    const auto* pose = As<PoseGene>(gene);
    if (isLobe ? lobe && lobe->lobe_id == std::get<std::string>(reference.target)
               : pose && pose->pose_number == std::get<std::uint8_t>(reference.target))
      found.push_back(gene);
  }
  return found;
}

// Thousands of genes refer to the same few lobes.
struct KnownTargets {
  KnownTargets() = default;
  explicit KnownTargets(const Genome&) {}

  using Reference = std::tuple<Kind, std::variant<std::string, std::uint8_t>, bool>;
  // Kind and wrapping are part of the key because they change what the same number finds; the
  // field name and the optional flag do not. Mutable, so that the table can fill up through a
  // const object.
  mutable std::map<Reference, std::vector<Gene*>> targets;
};

// An empty result is kept too, so a missing target is searched for only once. The returned
// reference stays valid while further entries are added, because a map does not move its values.
const std::vector<Gene*>& GetTargets(const GeneDependency& reference, const Genome& genome) {
  auto& known = FactsOf<KnownTargets>(genome).targets;
  const auto [entry, isNew] =
      known.try_emplace({reference.kind, reference.target, reference.wrapsLobeNumber});
  if (isNew) entry->second = FindTargets(reference, genome);
  return entry->second;
}

bool IsMissing(const GeneDependency& reference, const Genome& genome) {
  // An optional reference never counts as missing, even when it finds nothing.
  return !reference.optional && GetTargets(reference, genome).empty();
}

// Lobes, poses, genes that need nothing, the rest; lobes and poses by their place in the genome.
using Rank = std::pair<int, int>;

Rank GetRank(const Gene* gene, const Genome* genome) {
  const bool isLobe = As<BrainLobeGene>(gene);
  // The second number is 0 for these, so the stable sort leaves them in the order given.
  if (!isLobe && !As<PoseGene>(gene)) return {GetGeneDependencies(gene).empty() ? 2 : 3, 0};
  // A copy stands where its original does.
  return {isLobe ? 0 : 1, genome ? genome->IndexOf(genome->FindGeneByUniqueId(gene->uniqueId)) : 0};
}

}  // namespace

// A gene of a kind not named here needs nothing. The order of the references is also the order of
// a gene's messages in the integrity report.
std::vector<GeneDependency> GetGeneDependencies(const Gene* gene) {
  std::vector<GeneDependency> list;
  if (const auto* tract = As<BrainTractGene>(gene)) {
    AddLobeId(list, "SrcLobeID", tract->src_lobe_id);
    AddLobeId(list, "DstLobeID", tract->dst_lobe_id);
  } else if (const auto* instinct = As<InstinctGene>(gene)) {
    AddInputs(list, Kind::InstinctLobe, "Input", instinct->inputs);
  } else if (const auto* neuroEmitter = As<NeuroEmitterGene>(gene)) {
    AddInputs(list, Kind::LobeByNumber, "LobeId", neuroEmitter->inputs);
  } else if (const auto* receptor = As<ReceptorGene>(gene)) {
    AddBrainTissue(list, "ReceptorTissue", *receptor);
  } else if (const auto* emitter = As<EmitterGene>(gene)) {
    AddBrainTissue(list, "EmitterTissue", *emitter);
  } else if (const auto* lobe = As<BrainLobeGene>(gene)) {
    AddDendriteSources(list, *lobe);
  } else if (const auto* gait = As<GaitGene>(gene)) {
    AddPoses(list, *gait);
  }
  return list;
}

// Gives a copy, which the caller may keep or change without touching the remembered list.
std::vector<Gene*> ResolveGeneReference(const GeneDependency& reference, const Genome* genome) {
  return genome ? GetTargets(reference, *genome) : std::vector<Gene*>();
}

std::string DescribeDependencyField(std::string_view field) {
  struct Wording {
    std::string_view stem, tail, words;
    int count;  // 0: the field has no number
  };
  static constexpr Wording kWordings[] = {
      {"SrcLobeID", "", "source lobe", 0},
      {"DstLobeID", "", "destination lobe", 0},
      {"ReceptorTissue", "", "receptor brain lobe", 0},
      {"EmitterTissue", "", "emitter brain lobe", 0},
      {"Input", "", "instinct input ", 3},
      {"LobeId", "", "neuroemitter lobe ", 3},
      {"Dendrite", "Source", "dendrite type ", 2},
      {"Pose", "", "gait position ", 8},
  };
  for (const Wording& wording : kWordings) {
    if (wording.count == 0 && field == wording.stem) return std::string(wording.words);
    for (int i = 0; i < wording.count; ++i) {
      // "Dendrite1Source" becomes "dendrite type 2 source lobe": fields count from 0, the words
      // from 1. A name outside the table, or with a number past its count, comes back unchanged.
      if (field == std::string(wording.stem) + std::to_string(i) + std::string(wording.tail)) {
        return std::string(wording.words) + std::to_string(i + 1) +
               (wording.tail.empty() ? "" : " source lobe");
      }
    }
  }
  return std::string(field);
}

std::string DescribeDependencyTarget(const GeneDependency& reference, const Genome* genome) {
  if (reference.kind == Kind::LobeById)
    return "Brain Lobe with ID '" + PrintableLobeId(std::get<std::string>(reference.target)) + "'";
  // The number is shown as stored, before any wrapping.
  const std::string number = std::to_string(std::get<std::uint8_t>(reference.target));
  return (reference.kind == Kind::PoseByNumber ? "Pose with number "
          : CountsLobesByOrder(genome)         ? "Brain Lobe number "
                                               : "Brain Lobe with Tissue ID ") +
         number;
}

bool HasMissingDependencies(const Gene* gene, const Genome* genome) {
  const std::vector<GeneDependency> references = GetGeneDependencies(gene);
  // Without a genome nothing counts as missing.
  return genome &&
         std::any_of(references.begin(), references.end(),
                     [genome](const GeneDependency& reference) { return IsMissing(reference, *genome); });
}

std::vector<Gene*> CollectRequiredGenes(const Gene* gene, const Genome* genome) {
  std::vector<Gene*> required;
  for (const GeneDependency& reference : GetGeneDependencies(gene)) {
    if (reference.IsLobeNumber() && CountsLobesByOrder(genome))
      continue;  // the lobe at a place of the order is another one in another genome
    // What is found are lobes and poses, which need nothing more that counts here.
    for (Gene* target : ResolveGeneReference(reference, genome))
      if (target != gene) AppendUniqueGene(required, target);
  }
  return required;
}

void AppendUniqueGene(std::vector<Gene*>& genes, Gene* gene) {
  if (std::find(genes.begin(), genes.end(), gene) == genes.end()) genes.push_back(gene);
}

std::vector<std::uint8_t> GetSVRuleChemicals(const SVRule& rule) {
  std::vector<std::uint8_t> chemicals;
  for (const SVRuleInstruction& line : rule.lines) {
    // Opcode 0 ends the rule, whatever lines follow. A chemical used twice is listed twice.
    if (line.opcode == 0) break;
    if (line.operand >= 6 && line.operand <= 8) chemicals.push_back(line.value);
  }
  return chemicals;
}

GenomeIntegrityReport CheckGenomeIntegrity(const Genome* genome) {
  GenomeIntegrityReport report;
  // Without a genome the report stays empty, without even the message that the check passed.
  if (!genome) return report;
  for (Gene* gene : genome->GetGenes()) {
    bool missing = false;
    for (const GeneDependency& reference : GetGeneDependencies(gene)) {
      if (IsMissing(reference, *genome)) {
        missing = true;
        report.messages.push_back(ToReadableLine(gene->GetSummary()) + ": Missing " +
                                  DescribeDependencyTarget(reference, genome) + " (required by " +
                                  DescribeDependencyField(reference.field) + ")");
      }
    }
    if (missing) report.genesWithMissingDependencies.push_back(gene);
  }
  // A genome that lacks nothing still gets one message, so genesWithMissingDependencies tells
  // whether something is missing, not the number of messages.
  if (report.messages.empty())
    report.messages.push_back("Genome integrity check passed - all dependencies satisfied");
  return report;
}

std::vector<Gene*> OrderGenesByDependency(const std::vector<Gene*>& genes, const Genome* genome) {
  // Genes only ever need lobes and poses, so it is enough to put these first.
  std::vector<std::pair<Rank, Gene*>> ranked;
  for (Gene* gene : genes) ranked.emplace_back(GetRank(gene, genome), gene);
  // Compares ranks alone: comparing whole pairs would sort equal ranks by pointer and lose the
  // order given.
  std::stable_sort(ranked.begin(), ranked.end(),
                   [](const auto& a, const auto& b) { return a.first < b.first; });
  std::vector<Gene*> ordered;
  for (const auto& [rank, gene] : ranked) ordered.push_back(gene);
  return ordered;
}
