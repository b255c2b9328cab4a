/*
 * Applies one random mutation run to a copy of a genome's saved bytes and loads the result as a
 * new genome. RunMutation walks the sites, asks MutationRules which are hit and lets MutateByte
 * change them. The new bytes are then searched for gene markers that the changes formed or broke.
 * That warning must be ready before ReadMutated, which relies on it to know whether old and new
 * genes still line up.
 */
#include "analysis/mutation/MutationRun.h"

#include <algorithm>

#include "analysis/validation/GeneticErrorDetection.h"
#include "model/core/Genome.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/RawGenome.h"

namespace {

constexpr int kRandomShift = 17;  // leaves 15 bits

// The byte after a hit. It may be the same.
int MutateByte(const MutationRules& rules, const MutationSite& site, int byte, const RandomNumbers& random) {
  // Takes the high bits of the number.
  const auto next = [&random] { return static_cast<int>(random() >> kRandomShift); };
  if (rules.IsCreatures1()) {
    // Each even number moves on to the next bit, so bit 0 has a chance of 1/2 and bit 7 of 1/256.
    // After eight even numbers the mask turns 256 into 0 and the byte stays as it is.
    int bit = 0;
    while (bit < 8 && next() % 2 == 0) ++bit;
    return byte ^ (1 << bit & 0xFF);
  }
  const int size = rules.GetSize(next());
  if (!rules.IsOffset(site, size)) return byte ^ size;
  // Adds 0 to 4 to a size of 1 to 7, so a chemical moves by 1 to 11.
  const int offset = size + next() * 5 / MutationRules::kRandomCount;
  const bool falls = random() >> 31;
  // Stops at the limits instead of wrapping round: 3 lowered by 7 becomes 0.
  return std::clamp(falls ? byte - offset : byte + offset, 0, 255);
}

// Empty when the games find the same genes in the new bytes.
std::string DescribeNewMarkers(const MutationSiteMap& map, const Bytes& bytes) {
  const std::vector<std::uint64_t>& before = map.geneStarts;
  const std::vector<std::uint64_t> after = FindGeneStarts(bytes, map.firstGeneOffset, map.geneHeaderLength);
  if (after == before) return {};
  // The last start is the end marker, so the gene that holds the new marker is the one before the
  // first difference. Starts {0, 50, 100} that become {0, 50, 70, 100} mean a new gene inside gene
  // 1; {0, 50, 70} means that the genome now ends there.
  const auto first = static_cast<std::size_t>(std::ranges::mismatch(before, after).in1 - before.begin());
  const std::string gene = std::to_string(first - 1);
  std::string text = first + 1 < after.size() ? "A mutation formed a gene marker inside gene " + gene +
                                                    ", which the engines read as the start of another gene."
                                              : "A mutation formed an end-of-genome marker inside gene " +
                                                    gene + ", where the engines stop reading the genome.";
  const std::string genesBefore = std::to_string(before.size() - 1);
  if (after.size() == before.size()) return text + " The genome still holds " + genesBefore + " genes.";
  return text + " The genome now holds " + std::to_string(after.size() - 1) + " genes instead of " +
         genesBefore + ".";
}

void ReadMutated(const Genome& original, Bytes bytes, MutationRunResult& result) {
  auto genome = MakeGenome();
  GenomeReader reader;
  if (!reader.Parse(std::move(bytes), *genome)) {
    result.error = "The mutated genome didn't load: " + reader.errorMessage;
    return;
  }
  genome->SetTargetGame(original.GetTargetGame());
  // With other genes than before, the same position could mean another gene, so no ids are carried
  // over.
  if (result.warning.empty())  // every gene is still there, and selected where it was
    for (std::size_t i = 0; i < genome->GetGeneCount(); ++i)
      genome->GetGene(i)->uniqueId = original.GetGene(i)->uniqueId;
  DetectGeneticErrorsFromSourceBytes(*genome, reader.geneticErrors);
  SetGeneticErrors(*genome, std::move(reader.geneticErrors));
  genome->captions = original.captions;
  genome->ruleNotes = original.ruleNotes;
  // Set last, so a genome that fails to load leaves this null and only the error set.
  result.genome = std::move(genome);
}

}  // namespace

MutationRunResult RunMutation(const Genome& genome, const MutationSiteMap& map,
                              const MutationParameters& parameters, const RandomNumbers& random) {
  const MutationRules rules(map, parameters);
  MutationRunResult result;
  Bytes bytes = map.savedBytes;
  for (const MutationSite& site : map.sites) {
    // A site that may not change draws no random number. Changing this order would give another
    // result for the same sequence of numbers.
    if (!rules.MayChange(site) || !rules.IsHit(site, static_cast<int>(random() >> kRandomShift))) continue;
    std::uint8_t& byte = bytes[site.offset];
    const int mutated = MutateByte(rules, site, byte, random);
    // A hit can leave the byte alone, as when a chemical at 0 is lowered, and then it doesn't
    // count as a mutation.
    if (mutated == byte) continue;
    byte = static_cast<std::uint8_t>(mutated);
    ++result.totalMutations;
    std::vector<std::uint64_t>& affected = result.affectedGenes;
    // Comparing with the last entry alone avoids duplicates because the sites of a gene stand
    // together in the map.
    if (affected.empty() || affected.back() != site.geneIndex) affected.push_back(site.geneIndex);
  }
  result.warning = DescribeNewMarkers(map, bytes);
  ReadMutated(genome, std::move(bytes), result);
  return result;
}
