/*
 * Lists the bytes of a genome that mutation may change. Build saves the genome to bytes, finds the
 * gene starts in them and lets AddSites walk the mutable genes, which adds the switch-on time and
 * everything from the tenth byte on. For Creatures 3, MarkSite also looks up which of these bytes
 * hold chemicals or need protection. The selection functions at the end use only the gene flags
 * that Build has filled in.
 */
#include "model/formats/MutationSites.h"

#include <span>

#include "model/core/Genome.h"
#include "model/formats/RawGenome.h"

namespace {

constexpr std::uint64_t kCommonHeader = 10;  // marker and header bytes that every game has

// Bytes of a Creatures 3 gene's body that mutation treats in their own way.
struct Mark {
  std::uint8_t type, subtype;
  // Both ends are included and count from the first byte behind the gene header, so 0 to 3 covers
  // four bytes.
  std::uint8_t first, last;  // body bytes
  std::uint8_t protection;   // None: they hold chemicals
};
constexpr auto kLobe = MutationSite::LobeIdentity;
constexpr auto kChemical = MutationSite::None;
constexpr Mark kMarks[] = {
    {0, 0, 0, 3, kLobe},       {0, 0, 16, 16, kLobe},    // lobe ID, tissue
    {0, 2, 2, 5, kLobe},       {0, 2, 12, 15, kLobe},    // the lobes at both ends of a tract
    {1, 0, 3, 3, kChemical},                             // receptor
    {1, 1, 3, 3, kChemical},                             // emitter
    {1, 2, 1, 1, kChemical},   {1, 2, 3, 3, kChemical},  // reaction
    {1, 2, 5, 5, kChemical},   {1, 2, 7, 7, kChemical},   {1, 4, 0, 0, kChemical},  // initial concentration
    {1, 5, 7, 7, kChemical},   {1, 5, 9, 9, kChemical},                             // neuro-emitter
    {1, 5, 11, 11, kChemical}, {1, 5, 13, 13, kChemical}, {2, 0, 5, 5, kChemical},
    {2, 0, 7, 7, kChemical},                                                                    // stimulus
    {2, 0, 9, 9, kChemical},   {2, 0, 11, 11, kChemical}, {2, 2, 2, 2, MutationSite::Species},  // appearance
};

// Two header bytes still follow the common ten in Creatures 3: 0 is the mutability degree, 1 the
// variant, and the body begins at 2. For a receptor's byte at gene + 15, afterCommonHeader is 5
// and the body byte 3, which the table marks as a chemical.
void MarkSite(MutationSite& site, std::uint8_t type, std::uint8_t subtype, std::uint64_t afterCommonHeader) {
  if (afterCommonHeader == 1) site.protection = MutationSite::Variant;
  if (afterCommonHeader < 2) return;
  const std::uint64_t bodyByte = afterCommonHeader - 2;
  for (const Mark& mark : kMarks) {
    if (mark.type != type || mark.subtype != subtype || bodyByte < mark.first || bodyByte > mark.last)
      continue;
    site.protection = mark.protection;
    site.isChemical = mark.protection == kChemical;
  }
}

void AddSites(MutationSiteMap& map) {
  const std::span<const std::uint8_t> bytes = map.savedBytes;
  const bool isC3 = map.gameVersionNumber >= 3;
  // The parents' names in the first gene, the genus.
  const std::uint64_t excludedStart = map.geneStarts[0] + map.geneHeaderLength + 1;
  // The end is exclusive. With the first gene at 4 and a header of 12 bytes, Creatures 3 leaves
  // out offsets 17 to 80.
  const std::uint64_t excludedEnd = excludedStart + (isC3 ? 64 : 8);
  const auto add = [&](MutationSite site) {
    if (site.offset < excludedStart || site.offset >= excludedEnd) map.sites.push_back(site);
  };
  for (std::size_t i = 0; i + 1 < map.geneStarts.size(); ++i) {
    const std::uint64_t gene = map.geneStarts[i], next = map.geneStarts[i + 1];
    if (next + 4 > bytes.size()) return;  // no end marker
    // Offsets follow the order in WriteGeneRecord: four marker bytes, type at 4, subtype at 5, ID,
    // generation, switch-on time at 8, flags at 9.
    if (!(bytes[gene + 9] & GeneFlags::Mutable)) continue;
    MutationSite site;
    site.geneIndex = i;
    site.mutability = map.gameVersionNumber > 1 ? bytes[gene + 10] : std::uint8_t{0};
    site.offset = gene + 8;  // the switch-on time
    add(site);
    for (std::uint64_t at = gene + kCommonHeader; at < next; ++at) {
      MutationSite bodySite = site;
      bodySite.offset = at;
      if (isC3) MarkSite(bodySite, bytes[gene + 4], bytes[gene + 5], at - gene - kCommonHeader);
      add(bodySite);
    }
  }
}

}  // namespace

void MutationSiteMap::Build(const Genome& genome) {
  *this = {};
  const GameVersion* game = genome.GetGameVersion();
  if (!game) {
    error = "The genome has no game version.";
    return;
  }
  gameVersionNumber = game->GetVersionNumber();
  targetGame = static_cast<int>(genome.GetTargetGame());
  for (const Gene* gene : genome.GetGenes())
    mutableGenes.push_back((gene->mutability & GeneFlags::Mutable) != 0);
  savedBytes = genome.GetGenomeBytes(&error);
  if (savedBytes.empty()) return;

  firstGeneOffset = game->GetFileHeaderLength();
  geneHeaderLength = static_cast<std::uint64_t>(game->GetGeneHeaderLength());
  geneStarts = FindGeneStarts(savedBytes, firstGeneOffset, geneHeaderLength);
  // The last start is the end marker, so three genes give four starts. The counts must match
  // because a site's geneIndex counts the starts, while mutableGenes counts the genome's genes.
  if (geneStarts.size() - 1 != genome.GetGeneCount()) {
    error = "The genome's saved bytes hold " + std::to_string(geneStarts.size() - 1) + " genes, not " +
            std::to_string(genome.GetGeneCount()) + ".";
    return;
  }
  AddSites(*this);
}

std::vector<bool> SelectedGeneMask(const MutationSiteMap& map, bool allGenes,
                                   const std::vector<std::uint64_t>& geneIndices) {
  std::vector<bool> mask(map.mutableGenes.size(), allGenes);
  if (!allGenes)
    for (const std::uint64_t index : geneIndices)
      if (index < mask.size()) mask[index] = true;
  return mask;
}

// Counts over the mask and not the list, so repeated positions count once and those out of range
// not at all: {1, 1, 9} selects one of three genes.
std::uint64_t CountSelectedGenes(const MutationSiteMap& map, bool allGenes,
                                 const std::vector<std::uint64_t>& geneIndices, std::uint64_t* mutableCount) {
  const std::vector<bool> mask = SelectedGeneMask(map, allGenes, geneIndices);
  std::uint64_t selected = 0, canMutate = 0;
  for (std::size_t i = 0; i < mask.size(); ++i) {
    selected += mask[i];
    canMutate += mask[i] && map.mutableGenes[i];
  }
  if (mutableCount) *mutableCount = canMutate;
  return selected;
}
