#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "analysis/PartnerSource.h"
#include "analysis/crossover/OffspringSimulation.h"

// What a crossover does to the offspring, in words. UTF-8.
namespace CrossoverTextUtils {

using Rows = std::array<std::vector<Crossover::SideRow>, 2>;

// "1 gene", "0 genes"
std::string FormatCount(std::size_t count, std::string_view singular, std::string_view plural);
std::string FormatShare(int count, int total);  // "2.5%"
// "#0", or words for what is no gene
std::string FormatPosition(const Crossover::Strand& strand, std::size_t position);
// "the partner's #0"
std::string FormatOwnPosition(const Crossover::Analysis& analysis, int parent, std::size_t position);
std::string DescribeGeneId(const Crossover::Analysis& analysis, const Rows& rows, int parent,
                           std::size_t position);  // "Receptor, ID 5"

// The cell for the crossover that leaves a parent at a link: "Skip 3; extra 1".
std::string FormatLinkCrossoverCell(const Crossover::Analysis& analysis, const Crossover::Link& link,
                                    int parent);
// "skips 3 genes and gets 1 extra copy"
std::string DescribeOffspringChange(const Crossover::CrossoverPoint& point);
std::string DescribeOffspringCrossover(const Crossover::Analysis& analysis,
                                       const Crossover::OffspringCrossover& crossover);
std::string SummarizeOffspring(const Crossover::Analysis& analysis, const Crossover::Offspring& offspring,
                               bool communityEdition);

struct Summary {
  std::string headline;
  std::string explanation;
  std::string details;
};
Summary SummarizeSimulations(const Crossover::Analysis& analysis, const Crossover::SimulationStats& stats,
                             Crossover::SimulationOptions options);

// Which two genes belong together.
std::string DescribeLinkGenes(const Crossover::Analysis& analysis, const Rows& rows,
                              const Crossover::Link& link);
// The paragraphs on a link, the first of which is a heading.
std::vector<std::string> DescribeLink(const Crossover::Analysis& analysis, const Rows& rows,
                                      const Crossover::Link& link);

// One gene that a crossover at a link skips or copies too often.
struct EffectRow {
  int parent = 0;  // the one that the crossover leaves
  std::string effect;
  std::size_t key = 0;
};
std::vector<EffectRow> ListLinkEffects(const Crossover::Analysis& analysis, const Crossover::Link& link);
// "#3, #7, #9 and 2 more"; "-" when the parent has no such gene
std::string FormatPositions(const Crossover::Analysis& analysis, int parent, std::size_t key);

std::string JoinReadError(const std::string& name, const std::string& reason);
// Empty when the user cancelled.
std::string DescribeLoadFailure(const PartnerGenome& result);

}  // namespace CrossoverTextUtils
