/*
 * Stores a reaction as four pairs of proportion and chemical followed by a rate, and prints it as
 * a formula. Slots 0 and 1 are the reactants and slots 2 and 3 the products, an order that Body,
 * the names and the summary share.
 */
#include "model/genes/ReactionGene.h"

#include "model/genes/GeneBody.h"
#include "model/genes/SummaryText.h"

namespace {

constexpr ByteLimits kProportions = Between(1, 16);
constexpr std::string_view kProportionNames[] = {"Reactant 1 Proportion", "Reactant 2 Proportion",
                                                 "Product 1 Proportion", "Product 2 Proportion"};

// In Creatures 3 a higher byte slows the reaction.
constexpr ByteCode<float> kComplement{[](float rate) { return UnitToByte(1.0f - rate); },
                                      [](int byte) { return 1.0f - ByteToUnit(byte); }};

// Reads two slots from the given pointer on. Proportion 2 of chemical 5 and proportion 1 of
// chemical 7 give "2C5 + C7"; a proportion of 1 is not printed, and two empty slots give
// "nothing".
std::string SideText(const ReactionGene::Slot* slots) {
  std::string text;
  for (int i = 0; i < 2; ++i) {
    const auto& [proportion, chemical] = slots[i];
    if (chemical == 0) continue;
    if (!text.empty()) text += " + ";
    if (proportion > 1) text += JoinText(proportion);
    text += JoinText("C", chemical);
  }
  return text.empty() ? "nothing" : text;
}

}  // namespace

template <class Self, class Codec>
void ReactionGene::Body(Self& gene, Codec& codec) {
  // Moves on in step with the slots, so there must be a name for each slot, in the same order.
  const std::string_view* name = kProportionNames;
  for (auto& slot : gene.slots) {
    codec.Byte(slot.proportion, *name++, kProportions);
    codec.Byte(slot.chemical);
  }
  // An image keeps the rate as it is in every game. Elsewhere a byte of 51 means a rate of 0.2,
  // but 0.8 in Creatures 3.
  if constexpr (Codec::kImage)
    codec.Coded(gene.rate, kUnit);
  else
    codec.Coded(gene.rate, codec.knownGame == 3 ? kComplement : kUnit);
}

std::string ReactionGene::GetSummary() const {
  return JoinText("Reaction: ", SideText(&slots[0]), " -> ", SideText(&slots[2]));
}

bool ReactionGene::IsValid() const {
  return std::all_of(slots.begin(), slots.end(),
                     [](const Slot& slot) { return kProportions.Hold(slot.proportion); }) &&
         rate >= 0.0f && rate <= 1.0f;
}

template class GeneOf<ReactionGene>;
