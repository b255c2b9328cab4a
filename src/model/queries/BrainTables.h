#pragma once
#include <cstdint>
#include <string>
#include <vector>

class Genome;
struct SVRule;

// The lobes and tracts of a Creatures 3 brain, one row for each gene. A gene with the ID of an earlier one is
// a clone, and doesn't count in the summary.
struct BrainTable {
  struct Row {
    std::uint64_t gene = 0;  // its identity
    std::vector<std::string> cells;
    bool operator==(const Row&) const = default;
  };
  std::vector<Row> rows;
  std::string summary;
  bool operator==(const BrainTable&) const = default;
};

std::vector<std::string> GetLobeTableTitles();
std::vector<std::string> GetTractTableTitles();

// Without a genome there are no rows.
BrainTable ListLobeTable(const Genome* genome);
BrainTable ListTractTable(const Genome* genome);

// The beginning of a rule, in at most 40 bytes.
std::string SummarizeSVRule(const SVRule& rule, int game);
