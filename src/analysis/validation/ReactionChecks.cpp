/*
 * Checks the proportions of a reaction and whether its rate lets it convert anything. The rate
 * test differs by game: a fixed limit in Creatures 2, a calculation in Creatures 3, where a
 * receptor may replace the rate.
 */
#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "analysis/validation/ValidationChecks.h"
#include "analysis/validation/ValidationContext.h"
#include "model/genes/ReactionGene.h"
#include "model/genes/SummaryText.h"
#include "model/genes/UnitByte.h"

namespace {

constexpr const char* kSlotLabels[] = {"Reactant 1 proportion", "Reactant 2 proportion",
                                       "Product 1 proportion", "Product 2 proportion"};
constexpr int kHighestProportion = 16;

// Whether nothing is left of a reaction at this rate in the single precision of Creatures 3.
bool ConvertsNothing(int rateByte) {
  // Byte 0 gives a half-life of 1 and a result of 0.5. Byte 255 gives 2.2 to the power of 32,
  // about 9e10; the power of 0.5 then rounds to 1.0f and the difference is 0. Double precision
  // would leave a small rest, so the calculation must stay in float.
  const float speed = (1.0f - (1.0f - static_cast<float>(rateByte) / 255.0f)) * 32.0f;
  const float halfLife = std::pow(2.2f, speed);
  return 1.0f - std::pow(0.5f, 1.0f / halfLife) == 0.0f;
}

void CheckRate(ValidationContext& context, const ReactionGene& reaction) {
  const std::vector<CreatureKind> kinds = context.GetApplicableCreatureKinds(reaction);
  if (context.game < 2 || kinds.empty()) return;
  // Creatures 3 counts the other way round: a higher rate gives a lower byte.
  const int rateByte = UnitToByte(context.game == 2 ? reaction.rate : 1.0f - reaction.rate);
  if (context.game == 2) {
    if (rateByte >= 128)
      context.AddWarning(
          "Reaction Rate Prevents Chemical Conversion",
          JoinText("'Rate' is ", rateByte, ". In C2, values of 128 or more convert no chemicals."),
          &reaction);
    return;
  }
  const auto isReplaced = [&](const CreatureKind& kind) { return context.HasRateReceptor(reaction, kind); };
  // One kind without a receptor is enough for the warning. The kinds can't be empty here, which
  // matters because all_of and none_of are both true for an empty list.
  if (!ConvertsNothing(rateByte) || std::ranges::all_of(kinds, isReplaced)) return;
  context.AddWarning(
      "Reaction Rate Prevents Chemical Conversion",
      JoinText(
          "'Rate' is ", rateByte, ". In C3/DS this rate converts no chemicals. ",
          std::ranges::none_of(kinds, isReplaced)
              ? "No matching 'Current Reaction' receptor replaces it."
              : "For some sexes or 'Variant' values, no matching 'Current Reaction' receptor replaces it."),
      &reaction);
}

}  // namespace

void GenomeValidator::CheckReaction(ValidationContext& context, const ReactionGene& reaction) {
  for (std::size_t i = 0; i < reaction.slots.size(); ++i) {
    const int proportion = reaction.slots[i].proportion;
    if (proportion < 1 || proportion > kHighestProportion)
      context.AddError(
          "Invalid Reaction Proportion",
          JoinText(kSlotLabels[i], " ", proportion, " is outside the valid range 1-", kHighestProportion),
          &reaction);
  }
  // Runs even when a proportion is wrong, since neither check depends on the other.
  CheckRate(context, reaction);
}
