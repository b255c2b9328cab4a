#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "model/core/GeneInsertEntry.h"

class Genome;
struct ClipboardGeneData;

// What a paste is going to do, worked out before anything changes.

// With renumberCaption a caption that begins with the old ID gets the new one.
void SetPastedGeneID(GeneInsertEntry& entry, std::uint8_t id, bool renumberCaption);

// Gives each gene an ID that no other gene of its type and subtype has, in the genome or among the entries;
// its own where that is free. Gives the first gene that there is no ID left for, or null.
const Gene* AssignPastedGeneIDs(std::vector<GeneInsertEntry>& entries, const Genome& genome,
                                bool renumberCaptions);

struct PasteReplacement {
  std::size_t position;  // of the gene that makes way
  GeneInsertEntry entry;
};

// The genes that take the place of one with the same type, subtype and ID, and the others. Of several with
// one key the first replaces the first, the second the second.
struct PasteMatches {
  std::vector<PasteReplacement> replacements;
  std::vector<GeneInsertEntry> others;
};
PasteMatches MatchPastedGenes(std::vector<GeneInsertEntry> entries, const Genome& genome);

// How many of the copied genes have one of the same type, subtype and ID in the genome.
std::size_t CountPasteConflicts(const ClipboardGeneData& data, const Genome& genome);

// What copied genes need and the genome lacks.
struct DependencyCheckResult {
  std::vector<Gene*> dependencyGenes;  // of the source genome; those first that others need
  std::vector<std::string> warnings;   // for the user: what even the source genome can't give
};
DependencyCheckResult FindMissingDependencies(const ClipboardGeneData& data, const Genome& genome);

// Copies of these genes with their texts, those first that others need. The genes are copied ones or genes of
// the source genome.
std::vector<GeneInsertEntry> TakeGenesInOrder(const ClipboardGeneData& data, const std::vector<Gene*>& genes);
