/*
 * Turns a gene into the numbers that a filter can look for. GetFilterBytes chooses by key: some
 * keys read one field of the gene itself, others gather what the gene mentions, with the genome's
 * help where references have to be resolved. GetNamedNeurons does the same for pairs of lobe and
 * neuron, which depend on the numbering of each game. The lists are unsorted and can hold a number
 * twice, so they suit a search for a value but not a count.
 */
#include "model/queries/FilterValues.h"

#include <algorithm>
#include <iterator>

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/GaitGene.h"
#include "model/genes/HalfLivesGene.h"
#include "model/genes/InitialConcentrationGene.h"
#include "model/genes/InstinctGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "model/genes/PoseGene.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/StimulusGene.h"
#include "model/queries/BrainLobes.h"
#include "model/queries/GeneReferences.h"
#include "model/queries/Organs.h"

using ByteList = std::vector<int>;

namespace {

// Chemical 0 means no chemical in a single field or slot, so `add` drops it. The half-lives gene
// covers the whole table and therefore lists all 256 numbers, 0 included.
ByteList GetChemicals(const Gene& gene) {
  ByteList chemicals;
  const auto add = [&chemicals](int chemical) {
    if (chemical != 0) chemicals.push_back(chemical);
  };
  const bool dna3 = gene.GetGame() > 2;
  if (const auto* receptor = As<ReceptorGene>(&gene)) {
    add(receptor->chemical);
  } else if (const auto* emitter = As<EmitterGene>(&gene)) {
    add(emitter->chemical);
  } else if (const auto* concentration = As<InitialConcentrationGene>(&gene)) {
    add(concentration->chemical);
  } else if (const auto* reaction = As<ReactionGene>(&gene)) {
    for (const auto& slot : reaction->slots) add(slot.chemical);
  } else if (const auto* neuroEmitter = As<NeuroEmitterGene>(&gene)) {
    for (const auto& emission : neuroEmitter->emissions) add(emission.chemical);
  } else if (const auto* instinct = As<InstinctGene>(&gene)) {
    const int drive = instinct->reinforcement_drive;
    // Creatures 1 and 2 store the chemical itself. Later games store a drive number: 0 to 14
    // become chemicals 148 to 162, 15 to 19 become 199 to 203, and higher ones name none. Drive 3,
    // for instance, gives 151.
    add(!dna3 ? drive : drive < 15 ? drive + 148 : drive < 20 ? drive + 184 : 0);
  } else if (const auto* stimulus = As<StimulusGene>(&gene)) {
    // 255 marks an unused slot. It has to be caught before the translation and goes on as 0, which
    // `add` drops.
    for (const int value : stimulus->chemicals)
      add(value == 255 ? 0 : GetStimulusChemical(value, gene.GetGame()));
  } else if (As<HalfLivesGene>(&gene)) {
    for (int chemical = 0; chemical < 256; ++chemical) chemicals.push_back(chemical);
  }
  // Lobes and tracts are unrelated types here with rules of the same names, hence the generic
  // parameter. The pointer is null for other genes, which then add nothing.
  const auto addRules = [&chemicals](const auto* rules) {
    if (rules) {
      for (const SVRule& rule : {rules->init_rule, rules->update_rule}) {
        const std::vector<std::uint8_t> named = GetSVRuleChemicals(rule);
        chemicals.insert(chemicals.end(), named.begin(), named.end());
      }
    }
  };
  addRules(As<BrainLobeGene>(&gene));
  addRules(As<BrainTractGene>(&gene));
  return chemicals;
}

// The gene's own index comes first, so a search for a lobe finds the lobe gene along with the
// genes that refer to it. One reference can resolve to several lobes, and each of them adds its
// index.
ByteList GetLobes(const Gene& gene, const Genome* genome) {
  ByteList lobes{GetBrainLobeIndex(genome, &gene)};
  for (const GeneDependency& reference : GetGeneDependencies(&gene)) {
    if (reference.kind != GeneDependencyKind::PoseByNumber)
      for (const Gene* lobe : ResolveGeneReference(reference, genome))
        lobes.push_back(GetBrainLobeIndex(genome, lobe));
  }
  return lobes;
}

ByteList GetPoses(const Gene& gene) {
  ByteList poses;
  if (const auto* pose = As<PoseGene>(&gene)) {
    poses.push_back(pose->pose_number);
  } else if (const auto* gait = As<GaitGene>(&gene)) {
    // The first 0 ends the gait, and 255 is passed over within it: steps 5, 255, 7, 0, 9 give
    // poses 5 and 7.
    const auto end = std::find(gait->poses.begin(), gait->poses.end(), 0);
    std::remove_copy(gait->poses.begin(), end, std::back_inserter(poses), 255);
  }
  return poses;
}

// An organ is named by its gene ID. Apart from the organ gene itself, only genes of type 1 with
// subtypes 0 to 2 belong to it; other genes at such a position get an empty list. The organ gene
// is recognised by its address, so `gene` must be the object in the genome and not a copy.
ByteList GetOrgan(const Gene& gene, std::size_t position, const Genome* genome) {
  const Gene* organ = FindOrganGene(genome, position);
  const bool belongs = gene.type == 1 && gene.subtype <= 2;
  return organ && (organ == &gene || belongs) ? ByteList{organ->gene_id} : ByteList();
}

// Loci of the brain name neurons. Creatures 1 and 2 have other loci before them.
template <class Attachment>
std::vector<NeuronPlace> GetAttachedNeuron(const Attachment& gene, const Genome* genome, int firstC1Locus,
                                           int firstC2Locus) {
  if (gene.organ != 0) return {};
  const int game = genome ? genome->GetGame() : 3;
  // Creatures 3 and later have four loci for each neuron, so locus 9 belongs to neuron 2. A
  // missing genome is treated the same way.
  if (game > 2) return {{gene.tissue, gene.locus / 4}};
  // Receptor locus 20 is neuron 3 in Creatures 1 (20 - 17) but neuron 1 in Creatures 2 (20 - 19).
  // Loci before the first one turn negative and name no neuron, and Creatures 1 stops at neuron
  // 15.
  const int neuron = gene.locus - (game == 1 ? firstC1Locus : firstC2Locus);
  const int lobes = CountBrainLayoutLobes(genome);
  const bool isNeuron = neuron >= 0 && (game == 2 || neuron < 16);
  // Lobe numbers wrap in these games: 10 means lobe 2 when there are 8. Without lobes the number
  // stays as it is, since there is nothing to divide by.
  return isNeuron ? std::vector<NeuronPlace>{{lobes > 0 ? gene.tissue % lobes : gene.tissue, neuron}}
                  : std::vector<NeuronPlace>();
}

}  // namespace

std::vector<NeuronPlace> GetNamedNeurons(const Gene& gene, const Genome* genome) {
  std::vector<NeuronPlace> neurons;
  if (const auto* receptor = As<ReceptorGene>(&gene)) return GetAttachedNeuron(*receptor, genome, 17, 19);
  if (const auto* emitter = As<EmitterGene>(&gene)) return GetAttachedNeuron(*emitter, genome, 3, 3);
  if (const auto* neuroEmitter = As<NeuroEmitterGene>(&gene)) {
    for (const auto& input : neuroEmitter->inputs)
      if (input.lobe != 255) neurons.push_back({input.lobe, input.neuron});
  }
  if (const auto* instinct = As<InstinctGene>(&gene)) {
    const bool dna3 = !genome || genome->GetGame() > 2;
    for (const auto& input : instinct->inputs) {
      // From Creatures 3 on, the lobe number of an instinct is looked up as a tissue and replaced
      // by the tissue of the lobe found, so that it agrees with the pairs from receptors and
      // emitters. An input whose lobe isn't in the genome is left out, which includes every input
      // when there is no genome to look in.
      const BrainLobeGene* lobe = dna3 ? FindBrainLobeByTissue(genome, input.lobe, true) : nullptr;
      if (input.lobe == 255 || (dna3 && !lobe)) continue;
      neurons.push_back({lobe ? lobe->tissue : input.lobe,
                         lobe && lobe->lobe_id == "verb" ? GetVerbNeuron(input.neuron) : input.neuron});
    }
  }
  return neurons;
}

// Keys that end in Ref collect everything the gene mentions; Chemical, Lobe, Pose and Tissue
// answer only for the gene that defines such a thing. `position` matters for OrganRef alone.
ByteList GetFilterBytes(FilterKey key, const Gene& gene, std::size_t position, const Genome* genome) {
  switch (key) {
    case FilterKey::ChemicalRef:
      return GetChemicals(gene);
    case FilterKey::OrganRef:
      return GetOrgan(gene, position, genome);
    case FilterKey::LobeRef:
      return GetLobes(gene, genome);
    case FilterKey::PoseRef:
      return GetPoses(gene);
    case FilterKey::Chemical: {
      const auto* concentration = As<InitialConcentrationGene>(&gene);
      return concentration ? ByteList{concentration->chemical} : ByteList();
    }
    case FilterKey::Lobe:
      return {GetBrainLobeIndex(genome, &gene)};
    case FilterKey::Pose: {
      const auto* pose = As<PoseGene>(&gene);
      return pose ? ByteList{pose->pose_number} : ByteList();
    }
    case FilterKey::Tissue: {
      const auto* lobe = As<BrainLobeGene>(&gene);
      return lobe ? ByteList{lobe->tissue} : ByteList();
    }
    case FilterKey::Type:
      return {gene.type};
    case FilterKey::Stage:
      return {gene.switch_on};
    // Both keys get the whole byte, with the bits for sex and the other flags still together.
    case FilterKey::Sex:
    case FilterKey::Flags:
      return {gene.mutability};
    case FilterKey::Generation:
      return {gene.generation};
    case FilterKey::Organ:
    case FilterKey::Id:
      return {gene.gene_id};
    case FilterKey::Mutability:
      return {gene.mutability_degree};
    case FilterKey::Variant:
      return {gene.expression_variant};
    default:
      return {};
  }
}
