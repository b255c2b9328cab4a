#pragma once
#include <array>
#include <string>
#include <vector>

#include "model/core/FieldDifference.h"
#include "model/core/GeneKey.h"

class GeneSnippet;
class Genome;

enum class SnippetMatchStatus { Matched, Changed, Missing };

struct SnippetGeneMatch {
  SnippetMatchStatus status = SnippetMatchStatus::Missing;
  GeneKey key;
  std::string caption;
  int genomeIndex = -1;  // of the partner in the genome
  // In which a changed gene differs from its partner, with the snippet's value on the left.
  std::vector<FieldDifference> fieldChanges;
};

struct SnippetCheckResult {
  std::vector<SnippetGeneMatch> matches;  // for each gene of the snippet
  std::array<int, 3> counts{};            // by status
  bool versionMismatch = false;           // they belong to different games
  std::string snippetName;
  std::string gameVersionName;

  int Count(SnippetMatchStatus status) const { return counts[static_cast<std::size_t>(status)]; }
};

// Which genes of a snippet a genome has as it would be saved. Of several genes with one type, subtype and ID
// those belong together that are most alike. Their generation doesn't count.
SnippetCheckResult CheckSnippetAgainstGenome(const Genome& genome, const GeneSnippet& snippet);
