/*
 * Looks for the files of a child's two parents and works out which genes the child may have from
 * each. The monikers in the child's first gene become file names, which are sought in up to three
 * kinds of places. Once the genomes are loaded, each parent's genes are indexed by a byte key, and
 * every child gene behind the header is looked up in both indexes. Index 0 means mother and 1
 * father throughout.
 */
#include "analysis/crossover/ParentMatches.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "game/install/GameFiles.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeWriter.h"
#include "model/genes/GenusGene.h"
#include "utils/LetterCase.h"

namespace fs = std::filesystem;

namespace {

// Null unless the child has a game version and a valid genus gene in front, so callers need only
// this one test.
const GenusGene* FindParentage(const Genome* child) {
  if (!child || !child->GetGameVersion() || !child->StartsWithGenus()) return nullptr;
  const auto* genus = dynamic_cast<const GenusGene*>(child->GetGene(0));
  return genus && genus->IsValid() ? genus : nullptr;
}

// A moniker is text from a genome, so one that isn't a plain file name is turned down before it is
// joined to a folder. The first accepted file wins, and an empty string means that none was found.
std::string FindParentFile(const std::string& moniker, const ParentPlaces& places) {
  if (!IsPlainFileName(moniker)) return {};
  const std::string name = moniker + ".gen";
  // The child's own file can't be its parent, even under another spelling of its path. If the
  // comparison itself fails, equivalent() returns false and the candidate is accepted.
  const auto accept = [&](const std::string& path) {
    std::error_code error;
    return !path.empty() && fs::is_regular_file(path, error) &&
           (places.childPath.empty() || !fs::equivalent(path, places.childPath, error));
  };
  const auto findIn = [&](const fs::path& folder) { return FindFileIgnoringCase((folder / name).string()); };

  if (!places.childPath.empty())
    if (const std::string path = findIn(fs::path(places.childPath).parent_path()); accept(path)) return path;
  // Calling an empty std::function would throw, so it is tested first.
  if (const std::string folder = places.getGeneticsFolder ? places.getGeneticsFolder() : std::string();
      !folder.empty())
    if (const std::string path = findIn(folder); accept(path)) return path;
  const auto open = std::ranges::find_if(places.openPaths, [&](const std::string& path) {
    return ToLowerCase(fs::path(path).filename().string()) == ToLowerCase(name) && accept(path);
  });
  return open == places.openPaths.end() ? std::string() : *open;
}

// What two copies of a gene have in common.
Bytes MakeMatchKey(const Gene& gene, const GameVersion& game) {
  constexpr std::size_t kGeneration = 7;
  Bytes key = GeneRecordBytes(gene, game);
  // A gene that ends early in its file has its last bytes from the gene behind it, which may be another one
  // in the parent.
  if (const GeneSourceBytes* source = gene.sourceRecord.get();
      source && std::ranges::equal(key, source->GetParsedBytes()))
    key.resize(std::min(key.size(), source->GetSourceBytes().size()));
  // Must follow the cut above, which can leave a key too short to have this byte.
  if (key.size() > kGeneration) key[kGeneration] = 0;
  return key;
}

using PositionsByKey = std::map<Bytes, std::vector<std::size_t>>;

// Keeps all positions of identical genes, in ascending order.
PositionsByKey IndexGenes(const Genome& parent, const GameVersion& game) {
  PositionsByKey positions;
  for (std::size_t i = parent.FirstMovableIndex(); i < parent.GetGeneCount(); ++i)
    positions[MakeMatchKey(*parent.GetGene(i), game)].push_back(i);
  return positions;
}

}  // namespace

std::array<std::string, 2> FindParentGenomeFiles(const Genome* child, const ParentPlaces& places) {
  const GenusGene* genus = FindParentage(child);
  if (!genus) return {};
  return {FindParentFile(genus->mum, places), FindParentFile(genus->dad, places)};
}

std::vector<GeneOrigin> FindGeneOrigins(const Genome& child, const Genome& mother, const Genome& father) {
  // All three genomes are keyed in the child's game, because keys compare only when they are
  // written in the same form. The child must have a game version here.
  const GameVersion& game = *child.GetGameVersion();
  const std::array<PositionsByKey, 2> parents{IndexGenes(mother, game), IndexGenes(father, game)};
  std::vector<GeneOrigin> origins(child.GetGeneCount());
  for (std::size_t i = 0; i < origins.size(); ++i) {
    GeneOrigin& origin = origins[i];
    if (i < child.FirstMovableIndex()) {
      origin.match = ParentMatch::ParentageHeader;
      continue;
    }
    const Bytes key = MakeMatchKey(*child.GetGene(i), game);
    for (const int parent : {0, 1})
      if (const auto found = parents[parent].find(key); found != parents[parent].end())
        origin.positions[parent] = found->second;
    // A gene found at 3 and 7 in the mother and nowhere in the father is Mother, with positions
    // {3, 7} and {}.
    const bool inMother = !origin.positions[0].empty(), inFather = !origin.positions[1].empty();
    origin.match = inMother && inFather ? ParentMatch::Both
                   : inMother           ? ParentMatch::Mother
                   : inFather           ? ParentMatch::Father
                                        : ParentMatch::NoExactMatch;
  }
  return origins;
}

std::string FormatMatchPositions(const std::vector<std::size_t>& positions) {
  if (positions.empty()) return "--";
  std::string text;
  for (const std::size_t position : positions)
    text += (text.empty() ? "#" : ", #") + std::to_string(position);
  return positions.size() > 1 ? text + " (ambiguous)" : text;
}

std::string CountOrigins(const std::vector<GeneOrigin>& origins) {
  std::string text;
  // Header genes are left out, so the counts can add up to less than the gene count. The labels
  // are indexed by enum value and must keep the order of ParentMatch.
  for (const ParentMatch match :
       {ParentMatch::Mother, ParentMatch::Father, ParentMatch::Both, ParentMatch::NoExactMatch})
    text += (text.empty() ? "" : "   ") + std::string(kParentMatchLabels[static_cast<std::size_t>(match)]) +
            ": " + std::to_string(std::ranges::count(origins, match, &GeneOrigin::match));
  return text;
}
