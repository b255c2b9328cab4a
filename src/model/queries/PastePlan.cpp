/*
 * Plans a paste by comparing copied genes with the genome that is to receive them. Genes either
 * get free IDs or are paired with the genes they replace, and conflicts can be counted beforehand.
 * Missing dependencies are followed through the source genome until nothing new turns up, and the
 * genes found can then be copied in dependency order. The receiving genome is only read; the ID
 * functions change the entries themselves.
 */
#include "model/queries/PastePlan.h"

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "model/core/GeneKey.h"
#include "model/formats/GeneClipboard.h"
#include "model/queries/GeneIds.h"
#include "model/queries/GeneReferences.h"

namespace {

// In Creatures 1 and 2 the number of a lobe is its place, which is another lobe's in another genome.
bool CanComeFromSource(const GeneDependency& need, const Genome& genome) {
  // When this is false, the need can only become a warning, since a gene fetched by that number
  // could be the wrong lobe.
  return !need.IsLobeNumber() || genome.GetGame() == 3;
}

// The IDs that are taken for each type and subtype, looked up in the genome once.
class TakenIds {
 public:
  explicit TakenIds(const Genome& genome) : m_genome(genome) {}

  // The set is handed out by reference so that a caller can mark IDs as taken. Map nodes stay
  // where they are, so earlier references outlive later insertions.
  GeneIdSet& For(const Gene& gene) {
    const auto [kind, isNew] = m_kinds.try_emplace({gene.type, gene.subtype});
    if (isNew) kind->second = GetGeneIds(m_genome, gene.type, gene.subtype);
    return kind->second;
  }

 private:
  const Genome& m_genome;
  std::map<std::pair<std::uint8_t, std::uint8_t>, GeneIdSet> m_kinds;
};

}  // namespace

void SetPastedGeneID(GeneInsertEntry& entry, std::uint8_t id, bool renumberCaption) {
  // The caption has to come first, because it is matched against the old ID that the next line
  // overwrites.
  if (renumberCaption) entry.caption = RenumberDescription(entry.caption, entry.gene->gene_id, id);
  entry.gene->gene_id = id;
}

const Gene* AssignPastedGeneIDs(std::vector<GeneInsertEntry>& entries, const Genome& genome,
                                bool renumberCaptions) {
  TakenIds takenIds(genome);
  for (GeneInsertEntry& entry : entries) {
    const Gene& gene = *entry.gene;
    GeneIdSet& taken = takenIds.For(gene);
    if (taken[gene.gene_id]) {
      const auto id = FindFreeGeneId(taken);
      // The entries before this one keep the IDs they were given, so a failure leaves the list
      // partly renumbered.
      if (!id) return &gene;
      SetPastedGeneID(entry, *id, renumberCaptions);
    }
    // Marks the final ID, new or kept. If two entries have ID 5 and the genome has none, the first
    // keeps 5 and the second finds it taken here.
    taken.set(gene.gene_id);
  }
  return nullptr;
}

PasteMatches MatchPastedGenes(std::vector<GeneInsertEntry> entries, const Genome& genome) {
  // A multimap keeps equal keys in the order of insertion, which makes lower_bound give the
  // earliest position left.
  std::multimap<GeneKey, std::size_t> places;  // of one key in the order of the genome
  for (std::size_t i = 0; i < genome.GetGeneCount(); ++i) places.emplace(GeneKey::Of(*genome.GetGene(i)), i);
  PasteMatches matches;
  for (GeneInsertEntry& entry : entries) {
    const auto place = places.lower_bound(GeneKey::Of(*entry.gene));
    // lower_bound may stop at the next greater key, so the key itself has to be compared.
    if (place == places.end() || place->first != GeneKey::Of(*entry.gene)) {
      matches.others.push_back(std::move(entry));
      continue;
    }
    matches.replacements.push_back({place->second, std::move(entry)});
    // Each position is used once. With one key at positions 4 and 9, three such entries replace 4,
    // replace 9 and go to the others.
    places.erase(place);
  }
  return matches;
}

std::size_t CountPasteConflicts(const ClipboardGeneData& data, const Genome& genome) {
  TakenIds takenIds(genome);
  // Nothing is marked as taken here, so copied genes that only clash with each other don't count,
  // and two that clash with one gene of the genome count twice.
  return static_cast<std::size_t>(std::ranges::count_if(data.genes, [&](const GeneInsertEntry& entry) {
    return takenIds.For(*entry.gene).test(entry.gene->gene_id);
  }));
}

DependencyCheckResult FindMissingDependencies(const ClipboardGeneData& data, const Genome& genome) {
  DependencyCheckResult report;
  const Genome* source = data.sourceGenome.get();
  if (!source) return report;

  std::vector<Gene*> queue;  // grows while it is walked through
  std::set<const Gene*> known;
  // Tells whether the gene is new. Since a known gene isn't queued again, genes that need each
  // other can't keep the walk going forever.
  const auto add = [&](Gene* gene) {
    const bool isNew = known.insert(gene).second;
    if (isNew) queue.push_back(gene);
    return isNew;
  };
  for (const GeneInsertEntry& entry : data.genes) {
    // Genes found later are pointers into the source genome. Starting from the originals lets
    // `known` recognize a copied gene, so that it isn't reported as a dependency of another.
    Gene* original = source->FindGeneByUniqueId(entry.gene->uniqueId);
    add(original ? original : entry.gene.get());
  }
  std::set<GeneDependency> needs;  // thousands of genes may have the same ones
  std::set<std::string> lines;
  // Walked by index, because add may reallocate the queue. Genes found on the way are searched for
  // needs of their own.
  for (std::size_t i = 0; i < queue.size(); ++i) {
    for (const GeneDependency& need : GetGeneDependencies(queue[i])) {
      if (!needs.insert(need).second || !ResolveGeneReference(need, &genome).empty()) continue;
      std::string line = "Missing " + DescribeDependencyTarget(need, &genome) + " (required by " +
                         DescribeDependencyField(need.field) + ")";
      if (CanComeFromSource(need, genome)) {
        const std::vector<Gene*> found = ResolveGeneReference(need, source);
        for (Gene* gene : found)
          if (add(gene)) report.dependencyGenes.push_back(gene);
        // Also holds when every gene found was already known: the need is then met by the copied
        // genes or by one found before.
        if (!found.empty()) continue;
        line += " - not found in source genome";
      }
      // Different needs can give the same sentence, which is shown once. An optional need gives no
      // warning, though its genes are still taken along when the source has them.
      if (!need.optional && lines.insert(line).second) report.warnings.push_back(std::move(line));
    }
  }
  report.dependencyGenes = OrderGenesByDependency(report.dependencyGenes, source);
  return report;
}

std::vector<GeneInsertEntry> TakeGenesInOrder(const ClipboardGeneData& data,
                                              const std::vector<Gene*>& genes) {
  std::map<const Gene*, const GeneInsertEntry*> copied;
  for (const GeneInsertEntry& entry : data.genes) copied.emplace(entry.gene.get(), &entry);
  std::vector<GeneInsertEntry> entries;
  for (const Gene* gene : OrderGenesByDependency(genes, data.sourceGenome.get())) {
    const auto entry = copied.find(gene);
    // The copied entry is preferred where there is one. Other genes must belong to the source
    // genome, which is dereferenced here to copy them with their texts.
    entries.push_back(entry == copied.end() ? ClipboardGeneData::CopyWithTexts(*data.sourceGenome, *gene)
                                            : entry->second->Copy());
  }
  return entries;
}
