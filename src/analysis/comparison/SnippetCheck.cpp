/*
 * Looks up each gene of a snippet in a genome and records whether it is there, there with other
 * values, or missing. Both sides are grouped by key, each group is paired by distance, and each
 * pair fills the entry of its snippet gene. Entries start as Missing, so a gene without a partner
 * needs no further step.
 */
#include "analysis/comparison/SnippetCheck.h"

#include <map>
#include <memory>

#include "analysis/PartnerSource.h"
#include "analysis/comparison/GenePairing.h"
#include "library/GeneSnippet.h"

namespace {

struct KeyGroup {
  GeneGroup snippet;
  GeneGroup genome;
};

// A gene that has its key alone may be compared with any number of others.
std::vector<int> PairSingleGene(const GeneDistances& distances, std::size_t count) {
  // Stays -1 when the genome has no gene of this key; of equally close ones the first wins, and a
  // distance of 0 ends the search.
  int best = -1;
  std::int64_t smallest = 0;
  for (std::size_t i = 0; i < count && (best < 0 || smallest > 0); ++i) {
    const std::int64_t distance = distances.Get(0, i);
    if (best >= 0 && distance >= smallest) continue;
    best = static_cast<int>(i);
    smallest = distance;
  }
  return {best};
}

std::vector<int> Pair(const KeyGroup& group) {
  const GeneDistances distances(group.snippet, group.genome, GenerationField::Ignored);
  if (group.snippet.size() == 1) return PairSingleGene(distances, group.genome.size());
  return PairGenes(
      group.snippet, group.genome, [&](std::size_t i, std::size_t j) { return distances.Get(i, j); },
      [](std::size_t, std::size_t j) { return static_cast<std::int64_t>(j); });
}

void FillSnippetGeneMatch(SnippetGeneMatch& match, const Gene& own, const Gene& partner) {
  match.genomeIndex = partner.genomeIndex;
  // Generation is left out here because the distances ignore it as well; otherwise the closest
  // partner could still show as changed.
  for (FieldDifference& field : own.GetFieldDifferences(partner))
    if (field.isDifferent && field.fieldName != "Generation") match.fieldChanges.push_back(std::move(field));
  match.status = match.fieldChanges.empty() ? SnippetMatchStatus::Matched : SnippetMatchStatus::Changed;
}

}  // namespace

SnippetCheckResult CheckSnippetAgainstGenome(const Genome& genome, const GeneSnippet& snippet) {
  SnippetCheckResult result;
  result.snippetName = snippet.name;
  result.gameVersionName = snippet.game_version;
  result.versionMismatch = snippet.genes.GetGameVersion() != genome.GetGameVersion();

  const std::unique_ptr<Genome> saved = CopyOpenGenome(genome);
  std::map<GeneKey, KeyGroup> groups;
  for (const Gene* gene : snippet.genes.GetGenes()) {
    const auto position = result.matches.size();
    SnippetGeneMatch& match = result.matches.emplace_back();
    match.key = GeneKey::Of(*gene);
    if (position < snippet.captions.size()) match.caption = snippet.captions[position].caption;
    groups[match.key].snippet.push_back(gene);
  }
  // Genome genes with a key that the snippet lacks are passed over.
  for (const Gene* gene : saved->GetGenes())
    if (const auto group = groups.find(GeneKey::Of(*gene)); group != groups.end())
      group->second.genome.push_back(gene);

  for (const auto& [key, group] : groups) {
    const std::vector<int> partners = Pair(group);
    // The genomeIndex of a snippet gene serves as its place in `matches`, so it must equal the
    // gene's place in GetGenes().
    for (std::size_t i = 0; i < partners.size(); ++i)
      if (partners[i] >= 0)
        FillSnippetGeneMatch(result.matches[static_cast<std::size_t>(group.snippet[i]->genomeIndex)],
                             *group.snippet[i], *group.genome[static_cast<std::size_t>(partners[i])]);
  }
  // The status values index the array, so their order and its size belong together.
  for (const SnippetGeneMatch& match : result.matches) ++result.counts[static_cast<std::size_t>(match.status)];
  return result;
}
