/*
 * Turns the results of a crossover analysis and its simulations into English sentences and table
 * cells. Small formatters for counts, shares and positions form the base, and the texts on links,
 * offspring and statistics are put together from them. Parent 0 is this genome and parent 1 the
 * partner, so 1 - parent is the other one, and a position is an index into a strand's pieces. The
 * functions keep no state, so they can be called in any order, but they index without range checks
 * and need positions, keys and links from the same analysis.
 */
#include "analysis/crossover/CrossoverTexts.h"

#include <algorithm>
#include <filesystem>

#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/RateTexts.h"
#include "utils/TextEncoding.h"

using namespace Crossover;

namespace CrossoverTextUtils {

namespace {

// Indexed by parent number, so the order must stay: 0 is this genome, 1 the partner.
constexpr const char* kWhose[] = {"this genome's", "the partner's"};
constexpr const char* kNoEffect = "No genes are skipped or copied twice.";

// Adds up copies, not genes: one key with 2 copies too many and another with 1 give 3.
int CountExcess(const KeyEffects& effects) {
  int excess = 0;
  for (const KeyExcess& extra : effects.extras) excess += extra.excess;
  return excess;
}

// The edition only counts when the game isn't 1.
const char* GetMemoryName(int game, bool communityEdition) {
  return game == 1 ? "C1" : communityEdition ? "the C2 Community Edition" : "stock C2";
}

// A point with effects that isn't allowed doesn't count, since no crossover can happen there.
bool CanOrderMatter(const Analysis& analysis) {
  return std::ranges::any_of(analysis.points,
                             [](const CrossoverPoint& point) { return point.allowed && point.HasEffects(); });
}

// Gives the first explanation that fits, from direct effects of crossovers down to none. The order
// of the checks matters, as each later text relies on the earlier conditions being false.
std::string Explain(const Analysis& analysis, const SimulationStats& stats, bool randomEvents) {
  const std::size_t crossed = analysis.CountCrossedLinks();
  const std::string outOfOrder =
      FormatCount(crossed, "matching gene is", "matching genes are") + " out of order";
  // The analysis decides here, not the statistics, so this text also appears when none of the
  // simulated offspring happened to be affected.
  if (CanOrderMatter(analysis))
    return outOfOrder +
           ". At a crossover, copying resumes at the first matching gene in the other parent. Genes between "
           "the "
           "two positions can be skipped or copied twice.";
  // From here on no allowed crossover has a direct effect, so affected offspring need another
  // explanation.
  if (stats.offspringAffected > 0) {
    const bool endedEarly = stats.reachedLengthLimit + stats.exceededMemory > 0;
    // One affected offspring that is counted for a link, or one that is unattributed, is enough to
    // keep gene order as a possible cause.
    const bool orderMatters =
        stats.unattributed > 0 || std::ranges::any_of(stats.linkCounts, [](int count) { return count > 0; });
    if (randomEvents && (endedEarly || !orderMatters))
      return "Gene order causes no skipped genes or extra copies here. Random events allowed by gene flags "
             "can "
             "still change the offspring.";
    // The more cautious text: it only rules out direct effects, and mentions early ends because a
    // genome that stops early can lack genes too.
    return std::string("No crossover directly skips genes or copies them twice.") +
           (endedEarly ? " Some simulated genomes ended early." : "");
  }
  if (crossed > 0) return outOfOrder + ", but no reachable crossover skips genes or copies them twice.";
  return "Matching genes have the same order in both parents, so crossovers preserve that order.";
}

// The method and its terms come first, then the random events. The sentences on length and memory
// only follow when their counts are above 0.
std::string DescribeDetails(const Analysis& analysis, const SimulationStats& stats,
                            SimulationOptions options) {
  const int game = analysis.strands[0].game;
  std::string details = "Based on " + FormatThousands(static_cast<std::uint64_t>(stats.simulations)) +
                        " simulations. Genes are matched by type, subtype, and ID. Missing means absent from "
                        "the child but present in both parents. Extra means more copies than either parent. ";
  // The share is given only if random events were requested and both parents are from the same
  // game. Otherwise the text says that they are excluded, even with the option on.
  if (options.includeRandomEvents && analysis.strands[1].game == game)
    details +=
        FormatShare(stats.offspringWithRandomEvents, stats.simulations) +
        " had a random deletion or duplication allowed by gene flags. Byte mutations are not simulated.";
  else
    details += "Random gene deletions and duplications are excluded.";
  if (stats.reachedLengthLimit > 0)
    details += " " + std::to_string(stats.reachedLengthLimit) +
               " reached the C3/DS genome length limit and stopped copying.";
  if (stats.exceededMemory > 0)
    details += " " + std::to_string(stats.exceededMemory) + " exceeded " +
               GetMemoryName(game, options.communityEdition) + "'s genome memory allocation.";
  return details;
}

// Tells what happens when a crossover leaves the given parent at its end of the link. DescribeLink
// calls it once per parent, as the two directions can differ.
std::string DescribeEnd(const Analysis& analysis, const Link& link, int parent) {
  const int other = 1 - parent;
  const std::size_t position = link.positions[parent];
  const std::string at = FormatOwnPosition(analysis, parent, position);
  // A gene can be named by several links, of which only one has its crossover point.
  const CrossoverPoint* own = analysis.FindPoint(link, parent);
  // When the link has no point of its own, the point at the same gene still tells where copying
  // would resume.
  const CrossoverPoint* point = own ? own : analysis.FindPoint(parent, position);
  // Must come before the texts below, which read the point without checking it for null.
  if (!point || !point->allowed)
    return "A crossover can't occur at " + at + ", as it's in the first 10 genes.";
  const std::string text =
      "A crossover at " + at + " resumes copying at " + FormatOwnPosition(analysis, other, point->to);
  // A borrowed point belongs to another link, so its effects aren't reported here, only where it
  // leads.
  if (!own) return text + ", the first match in the other parent.";
  if (!point->HasEffects()) return text + ". " + kNoEffect;
  return text + ", so the offspring " + DescribeOffspringChange(*point) + ".";
}

// With 2 positions here and 1 there, this reads "Crossovers at 2 other positions in this genome
// and 1 other position in the partner can skip these genes or copy them twice." With none, it's
// empty and DescribeLink leaves the paragraph out.
std::string DescribeOtherPoints(const Link& link) {
  const auto [here, there] = link.otherPointCounts;
  if (here + there < 1) return {};
  const auto count = [](int number) {
    return FormatCount(static_cast<std::size_t>(number), "other position", "other positions");
  };
  std::string places;
  if (here > 0) places = count(here) + " in this genome";
  if (here > 0 && there > 0) places += " and ";
  if (there > 0) places += count(there) + " in the partner";
  return (here + there == 1 ? "A crossover at " : "Crossovers at ") + places +
         " can skip these genes or copy them twice.";
}

}  // namespace

std::string FormatCount(std::size_t count, std::string_view singular, std::string_view plural) {
  // Only 1 takes the singular, so 0 reads "0 genes".
  return std::to_string(count) + " " + std::string(count == 1 ? singular : plural);
}

std::string FormatShare(int count, int total) {
  // 100.0 makes this a floating-point calculation, so 1 of 40 gives 2.5 and not 0. A total of 0 is
  // raised to 1, which turns 0 of 0 into 0.0% instead of a division by zero.
  return FormatFixed(count * 100.0 / std::max(total, 1), 1) + "%";
}

std::string FormatPosition(const Strand& strand, std::size_t position) {
  // A negative index marks a piece that isn't a gene. The number shown is the gene's own index,
  // which can differ from its position among the pieces.
  const int index = strand.pieces[position].geneIndex;
  return index < 0 ? "(bytes before the first gene)" : "#" + std::to_string(index);
}

std::string FormatOwnPosition(const Analysis& analysis, int parent, std::size_t position) {
  return std::string(kWhose[parent]) + " " + FormatPosition(analysis.strands[parent], position);
}

std::string DescribeGeneId(const Analysis& analysis, const Rows& rows, int parent, std::size_t position) {
  const std::string& typeName = rows[parent][position].typeName;
  // Without a type name the comma goes too, leaving just "ID 5".
  return (typeName.empty() ? "" : typeName + ", ") + "ID " +
         std::to_string(analysis.strands[parent].pieces[position].key.id);
}

// "No crossover" means that this link has no point for the parent, "Too early" that its point
// isn't allowed, and "None" that a crossover can happen but changes nothing. The null check must
// stay first.
std::string FormatLinkCrossoverCell(const Analysis& analysis, const Link& link, int parent) {
  const CrossoverPoint* point = analysis.FindPoint(link, parent);
  if (!point) return "No crossover";
  if (!point->allowed) return "Too early";
  if (!point->HasEffects()) return "None";
  const std::string missing = std::to_string(point->missing), excess = std::to_string(point->excess);
  if (point->missing > 0 && point->excess > 0) return "Skip " + missing + "; extra " + excess;
  return point->excess > 0 ? "Extra " + excess : "Skip " + missing;
}

// Meant for a point that has effects, which callers check first. With both counts at 0 it would
// read "skips 0 genes".
std::string DescribeOffspringChange(const CrossoverPoint& point) {
  const std::string skips = "skips " + FormatCount(static_cast<std::size_t>(point.missing), "gene", "genes");
  const std::string gets =
      "gets " + FormatCount(static_cast<std::size_t>(point.excess), "extra copy", "extra copies");
  if (point.excess == 0) return skips;
  return point.missing == 0 ? gets : skips + " and " + gets;
}

// The crossover's parent is the one that copying leaves, so 1 - parent is the one it enters.
std::string DescribeOffspringCrossover(const Analysis& analysis, const OffspringCrossover& crossover) {
  const int parent = crossover.parent;
  std::string text = "At this crossover, copying moved from " +
                     FormatOwnPosition(analysis, parent, crossover.at) + " to " +
                     FormatOwnPosition(analysis, 1 - parent, crossover.to) + ".";
  // A duplication concerns the gene at the old position, a deletion the one at the new position.
  // Other events add nothing.
  if (crossover.event == RandomEvent::Duplication)
    text += " A random duplication copied the outgoing parent's gene too.";
  if (crossover.event == RandomEvent::Deletion)
    text += " A random deletion skipped the incoming parent's gene.";
  return text;
}

std::string SummarizeOffspring(const Analysis& analysis, const Offspring& offspring, bool communityEdition) {
  // Also protects front() below, which must not be called on an empty list.
  if (offspring.segments.empty()) return {};
  // Takes both container sizes and int counts. A negative int would turn into a huge number in the
  // cast, so counts must be 0 or more.
  const auto count = [](auto number, std::string_view singular, std::string_view plural) {
    return FormatCount(static_cast<std::size_t>(number), singular, plural);
  };
  std::string text = "Started with ";
  text += offspring.segments.front().parent == 0 ? "this genome" : "the partner";
  text += ". " + count(offspring.crossovers.size(), "crossover", "crossovers") + ".";

  // Missing genes are counted once per key, extra ones per copy. An offspring lacking 2 keys and
  // having 1 copy too many reads "Missing 2 shared genes; 1 extra copy."
  const std::string missing = count(offspring.effects.missing.size(), "shared gene", "shared genes");
  const int excess = CountExcess(offspring.effects);
  const std::string extra = count(excess, "extra copy", "extra copies");
  if (offspring.effects.missing.empty())
    text += excess == 0 ? " No shared genes are missing and no extra copies were found."
                        : " Found " + extra + ".";
  else
    text += " Missing " + missing + (excess == 0 ? "." : "; " + extra + ".");

  // If either kind occurred, both are listed, so one of them can be 0.
  if (offspring.deletions + offspring.duplications > 0)
    text += " Random gene events: " + count(offspring.deletions, "deletion", "deletions") + ", " +
            count(offspring.duplications, "duplication", "duplications") + ".";
  if (offspring.end == OffspringEnd::LengthLimit)
    text += " Copying stopped at the C3/DS genome length limit.";
  if (offspring.end == OffspringEnd::MemoryExceeded)
    text += std::string(" The genome exceeded ") + GetMemoryName(analysis.strands[0].game, communityEdition) +
            "'s memory allocation.";
  return text;
}

Summary SummarizeSimulations(const Analysis& analysis, const SimulationStats& stats,
                             SimulationOptions options) {
  Summary summary;
  // The shares also appear when a crossover could have effects but no simulated offspring was
  // affected, then as 0.0%. The plain sentence needs both to be ruled out.
  summary.headline =
      CanOrderMatter(analysis) || stats.offspringAffected > 0
          ? FormatShare(stats.offspringAffected, stats.simulations) +
                " of simulated offspring had missing shared genes or extra copies. " +
                FormatShare(stats.offspringTenOrMore, stats.simulations) + " affected 10 or more genes."
          : "No shared genes were lost and no extra copies were found in the simulated offspring.";
  summary.explanation = Explain(analysis, stats, options.includeRandomEvents);
  summary.details = DescribeDetails(analysis, stats, options);
  return summary;
}

// The ID is taken from parent 0 alone, as the two ends of a link match in type, subtype and ID.
std::string DescribeLinkGenes(const Analysis& analysis, const Rows& rows, const Link& link) {
  std::string text;
  for (const int parent : {0, 1})
    text += (parent == 0 ? "This genome: " : " Partner: ") + rows[parent][link.positions[parent]].label +
            " (" + FormatPosition(analysis.strands[parent], link.positions[parent]) + ").";
  return text + " Matching type, subtype, and ID: " + DescribeGeneId(analysis, rows, 0, link.positions[0]) +
         ".";
}

std::vector<std::string> DescribeLink(const Analysis& analysis, const Rows& rows, const Link& link) {
  std::vector<std::string> paragraphs{DescribeLinkGenes(analysis, rows, link), DescribeEnd(analysis, link, 0),
                                      DescribeEnd(analysis, link, 1)};
  // Added only when there is something to say, so that no empty paragraph shows up between the
  // ends and the recommendation.
  if (std::string others = DescribeOtherPoints(link); !others.empty())
    paragraphs.push_back(std::move(others));
  paragraphs.push_back(
      "Recommendation: If these are the same gene, align their order in both genomes. If they're different "
      "genes with the same type and ID, give one an unused ID.");
  return paragraphs;
}

// Lists parent 0's crossover before parent 1's, and skipped genes before extra copies. A key can
// appear under both parents, since each direction has its own effects.
std::vector<EffectRow> ListLinkEffects(const Analysis& analysis, const Link& link) {
  std::vector<EffectRow> rows;
  for (const int parent : {0, 1}) {
    const CrossoverPoint* point = analysis.FindPoint(link, parent);
    // A missing or forbidden point adds no rows, so the list can be empty.
    if (!point || !point->allowed) continue;
    const KeyEffects effects = analysis.FindPointEffects(*point);
    for (const std::size_t key : effects.missing) rows.push_back({parent, "Skipped", key});
    // An excess of 1 reads "Extra copy", one of 3 reads "+3 copies".
    for (const auto& [key, excess] : effects.extras)
      rows.push_back({parent, excess == 1 ? "Extra copy" : "+" + std::to_string(excess) + " copies", key});
  }
  return rows;
}

// Shows at most three positions, so 5 of them end in "and 2 more" while exactly 3 have no ending.
std::string FormatPositions(const Analysis& analysis, int parent, std::size_t key) {
  constexpr std::size_t kShown = 3;
  const std::vector<std::size_t>& positions = analysis.positions[parent][key];
  if (positions.empty()) return "-";
  std::string text;
  for (std::size_t i = 0; i < std::min(positions.size(), kShown); ++i)
    text += (i > 0 ? ", " : "") + FormatPosition(analysis.strands[parent], positions[i]);
  if (positions.size() > kShown) text += " and " + std::to_string(positions.size() - kShown) + " more";
  return text;
}

std::string JoinReadError(const std::string& name, const std::string& reason) {
  return name + " can't be read: " + reason;
}

// Names the file without its folders. An empty result means that there is nothing to report, which
// covers success as well as cancelling.
std::string DescribeLoadFailure(const PartnerGenome& result) {
  const std::string name = ToReadableText(std::filesystem::path(result.source.path).filename().string());
  const std::string entry = ToReadableText(result.source.genomeName);
  switch (result.failure) {
    case PartnerFailure::None:
    case PartnerFailure::Cancelled:
      return {};
    case PartnerFailure::Empty:
      return name + " does not contain a genome.";
    case PartnerFailure::Gone:
      return name + " no longer contains " + entry + ".";
    case PartnerFailure::Read:
      // The entry is added in brackets only if it has a name, to avoid an empty pair.
      return JoinReadError(entry.empty() ? name : name + " (" + entry + ")", result.reason);
    case PartnerFailure::List:
    case PartnerFailure::Extract:
      return JoinReadError(name, result.reason);
  }
  // Reached only by a value that has no case above.
  return {};
}

}  // namespace CrossoverTextUtils
