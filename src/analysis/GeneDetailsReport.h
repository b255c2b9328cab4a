#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

class Genome;

// Every field of every gene as text, as it was when this was made.
struct GeneDetails {
  struct GeneTexts {
    std::uint64_t uniqueId;
    std::string id, description, type;
  };
  struct Row {
    std::size_t gene;  // its position in the genome
    bool startsGene;   // the rows of a gene follow each other
    std::string field, value;
  };

  std::string genomeName;  // of the file, without its folder
  std::vector<GeneTexts> genes;
  std::vector<Row> rows;
};

// Hears now and then how many genes are done; false gives up.
using DetailsProgress = std::function<bool(std::size_t done)>;

// Nothing when given up.
std::optional<GeneDetails> CollectGeneDetails(const Genome& genome, const std::string& path,
                                              const DetailsProgress& progress);

// Files with all of it. `time` is when the page is made.
std::string BuildDetailsPage(const GeneDetails& details, const std::string& time);
std::string BuildDetailsText(const GeneDetails& details);
std::string BuildDetailsTable(const GeneDetails& details);  // for spreadsheets
