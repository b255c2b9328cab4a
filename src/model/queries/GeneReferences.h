#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class Gene;
class Genome;
struct SVRule;

// Genes that need other genes of their genome: tracts and their lobes, gaits and their poses.

enum class GeneDependencyKind : int {
  LobeById = 0,      // by its four letters
  LobeByNumber = 1,  // by the number that other genes use for it
  InstinctLobe = 2,  // the same, with the lobe that takes the place of a decision or attention lobe
  PoseByNumber = 3
};

struct GeneDependency {
  GeneDependencyKind kind = GeneDependencyKind::LobeById;
  std::string field;  // "SrcLobeID"; DescribeDependencyField gives words for it
  std::variant<std::string, std::uint8_t> target;
  bool optional = false;         // nobody misses it
  bool wrapsLobeNumber = false;  // Creatures 1 and 2 count in a circle through the lobes they build

  bool IsLobeNumber() const {
    return kind == GeneDependencyKind::LobeByNumber || kind == GeneDependencyKind::InstinctLobe;
  }
  auto operator<=>(const GeneDependency&) const = default;
};

std::vector<GeneDependency> GetGeneDependencies(const Gene* gene);

// The genes that satisfy a reference, in genome order, each once.
std::vector<Gene*> ResolveGeneReference(const GeneDependency& reference, const Genome* genome);

std::string DescribeDependencyField(std::string_view field);
std::string DescribeDependencyTarget(const GeneDependency& reference, const Genome* genome);

// Whether the genome lacks something that the gene can't do without.
bool HasMissingDependencies(const Gene* gene, const Genome* genome);

// Everything that a gene needs, directly or through other genes, in the order found.
std::vector<Gene*> CollectRequiredGenes(const Gene* gene, const Genome* genome);

void AppendUniqueGene(std::vector<Gene*>& genes, Gene* gene);

// The chemicals that a rule names, up to its first stop.
std::vector<std::uint8_t> GetSVRuleChemicals(const SVRule& rule);

struct GenomeIntegrityReport {
  std::vector<std::string> messages;
  std::vector<Gene*> genesWithMissingDependencies;
};
GenomeIntegrityReport CheckGenomeIntegrity(const Genome* genome);

// The same genes with those first that others need: lobes, then poses, in the order of the genome, then the
// rest.
std::vector<Gene*> OrderGenesByDependency(const std::vector<Gene*>& genes, const Genome* genome);
