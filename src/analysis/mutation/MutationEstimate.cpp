/*
 * Predicts how many bytes a mutation run changes, without running it. The expected number is the
 * sum of the chances of all sites that may change, each taken from the same MutationRules that a
 * run uses. Hits that would leave their byte as it was are discounted.
 */
#include "analysis/mutation/MutationEstimate.h"

#include <charconv>

namespace {

// The part of all sizes that move a chemical in place of flipping its bits.
double GetOffsetShare(const MutationRules& rules) {
  // IsOffset looks at nothing in a site but isChemical, so one made-up site stands for all
  // chemicals.
  constexpr MutationSite kChemical{.isChemical = 1};
  int offsets = 0;
  for (int random = 0; random < MutationRules::kRandomCount; ++random)
    offsets += rules.IsOffset(kChemical, rules.GetSize(random));
  return offsets / double{MutationRules::kRandomCount};
}

// Small numbers get two decimals and others none: 3.14159 becomes "3.14" and 12.6 becomes "13".
std::string FormatNumber(double number) {
  char text[32];
  const auto end = std::to_chars(text, std::end(text), number, std::chars_format::fixed, number < 10 ? 2 : 0);
  return {text, end.ptr};
}

}  // namespace

double EstimateMutations(const MutationSiteMap& map, const MutationParameters& parameters) {
  const MutationRules rules(map, parameters);
  const bool isCreatures1 = rules.IsCreatures1();
  // Creatures 1 has no sizes, so it must not ask for them.
  const double offsetShare = isCreatures1 ? 0 : GetOffsetShare(rules);
  double sum = 0;
  for (const MutationSite& site : map.sites) {
    if (!rules.MayChange(site)) continue;
    double chance = rules.CountHits(site) / double{MutationRules::kRandomCount};
    // Half of the offsets push a byte at 0 or 255 against its limit and change nothing. With an
    // offset share of 0.4, the chance is multiplied by 0.8.
    const int byte = map.savedBytes[site.offset];
    if (isCreatures1)
      chance *= 255.0 / 256.0;  // one in 256 flips a bit that the byte doesn't have
    else if (site.isChemical && (byte == 0 || byte == 255))
      chance *= 1 - offsetShare / 2;  // it can only move one way
    sum += chance;
  }
  return sum;
}

std::string DescribeMutationEstimate(const MutationSiteMap& map, const MutationParameters& parameters) {
  // An unusable map is reported before anything is counted or estimated from it.
  if (!map.error.empty()) return "Orvane could not prepare the genome for mutation.\n\n" + map.error;
  std::uint64_t canMutate = 0;
  const std::uint64_t selected =
      CountSelectedGenes(map, parameters.allGenes, parameters.selectedGenes, &canMutate);
  if (canMutate == 0) return "No genes can mutate (0 of " + std::to_string(selected) + ").";
  return "Across " + std::to_string(canMutate) + " mutable " + (canMutate == 1 ? "gene" : "genes") +
         ", expect about " + FormatNumber(EstimateMutations(map, parameters)) + " codon changes.";
}
