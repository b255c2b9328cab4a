#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

class Gene;
class Genome;
class ReactionGene;

// Biochemistry genes belong to the nearest organ gene at or before them. Creatures 3 passes over organ genes
// that are carried but not expressed; the other games count them.

bool IsOrganStart(const Gene& gene, const Genome* genome);

// The organ gene of the gene at a position; null for genes of the body itself.
Gene* FindOrganGene(const Genome* genome, std::int64_t position);

// The organ's clock rate as a saved genome has it; the game's own rate without an organ, -1 for an organ that
// the game never creates.
double GetOrganClockRate(const Genome* genome, std::int64_t position);

// The reaction whose rate a receptor of organ 3 drives, or null.
ReactionGene* FindCurrentReaction(const Genome* genome, std::int64_t position);

// Positions of all genes that open an organ.
std::vector<std::size_t> GetOrganGeneIndices(const Genome* genome);
