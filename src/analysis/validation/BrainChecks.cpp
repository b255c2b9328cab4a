/*
 * Checks brain lobe genes, brain tract genes and the number of lobes that a creature's genes
 * supply. Each check adds its findings to the shared ValidationContext, tied to the gene where
 * there is one. Lobe and tract checks read the gene's own fields, and the tract ends are also
 * compared with the lobe that they name, looked up in the genome. The lobe count instead works
 * from the brain built for each creature kind, because sex limits can give males and females
 * different brains.
 */
#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "analysis/validation/ValidationChecks.h"
#include "analysis/validation/ValidationContext.h"
#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"

namespace {

// The three tests are independent, so a lobe of 0 x 120 gets both a zero-width warning and a
// large-dimensions warning. Game 0 adds no statement about the engine's reaction to a zero.
void CheckLobeSize(ValidationContext& context, const BrainLobeGene& lobe) {
  const bool isOldGame = context.game == 1 || context.game == 2;
  const char* const result = context.game == 0 ? ""
                             : isOldGame       ? ". The engine reads it as 1"
                                               : ". The engine won't create this lobe";
  if (lobe.width == 0)
    context.AddWarning("Invalid Lobe Dimension", JoinText("Brain Lobe width is 0", result), &lobe);
  if (lobe.height == 0)
    context.AddWarning("Invalid Lobe Dimension", JoinText("Brain Lobe height is 0", result), &lobe);
  if (lobe.width > 100 || lobe.height > 100)
    context.AddWarning("Large Lobe Dimensions",
                       JoinText("Brain Lobe dimensions (", lobe.width, "x", lobe.height, ")",
                                isOldGame ? " exceed the 1-63 range and wrap when the engine reads them"
                                          : " are unusually large"),
                       &lobe);
}

// Creatures 1 and 2 number lobes by their order.
void CheckSexLimitedLobe(ValidationContext& context, const BrainLobeGene& lobe) {
  const bool maleOnly = lobe.mutability & GeneFlags::MaleOnly;
  const bool femaleOnly = lobe.mutability & GeneFlags::FemaleOnly;
  const int position = GetBrainLobeIndex(&context.genome, &lobe);
  // Both flags together count as no sex limit, the same as neither. A negative position leaves no
  // lobe number to report.
  if (maleOnly == femaleOnly || position < 0) return;
  // Whether another lobe follows decides the wording. If lobe 3 is skipped and there is a lobe 4,
  // that one moves up to number 3. If lobe 3 is the last, only references to its own number are
  // affected.
  context.AddWarning("Sex-Limited Brain Lobe",
                     JoinText("Lobe #", position, " is skipped in ", maleOnly ? "females" : "males", ". ",
                              GetBrainLobeAt(&context.genome, position + 1)
                                  ? "Later lobes are renumbered, which can change roles and connections."
                                  : "References to its number can reach another lobe or none."),
                     &lobe);
}

// Adds at most one finding. The test for 0 at both ends has to come first: a random tract with 0
// and 0 would pass all the later branches unreported. Random 0 and 3 passes, as does ordered 1 and
// 5, while ordered 2 and 5 gets the single-dendrite warning.
void CheckWiring(ValidationContext& context, const BrainTractGene& tract) {
  // The braces select the overload of minmax that returns values, so the two results don't refer
  // to expired temporaries. Taking the smaller and larger number makes the tests below independent
  // of which end is source or destination.
  const auto [least, most] = std::minmax({tract.src_no_connections, tract.dst_no_connections});
  const bool isRandom = tract.random_dendrites != 0;
  if (most == 0)
    context.AddError(
        "Unconnected Tract",
        "Brain Tract has Connections Per Neuron set to 0 at both ends, so the engine won't create it.",
        &tract);
  else if (isRandom && least > 0)
    context.AddError("Constrained Migrating Tract",
                     "Brain Tract uses random wiring with Connections Per Neuron above 0 at both ends, so "
                     "the engine won't create it. Random wiring needs 0 at exactly one end.",
                     &tract);
  else if (!isRandom && least == 0)
    context.AddError("Unconnected Ordered Tract",
                     "Brain Tract uses ordered wiring with Connections Per Neuron set to 0 at one end, so "
                     "the engine won't create it. Ordered wiring needs at least 1 at both ends.",
                     &tract);
  else if (!isRandom && least > 1)
    context.AddWarning("Single-Dendrite Tract",
                       "Brain Tract uses ordered wiring with Connections Per Neuron above 1 at both ends, so "
                       "the engine creates only one dendrite. Set one end to 1.",
                       &tract);
}

// A lobe that is missing is reported with the other dependencies.
void CheckTractEnd(ValidationContext& context, const BrainTractGene& tract, std::string_view end,
                   const std::string& lobeId, int firstNeuron, int lastNeuron) {
  // Without a lobe there is no neuron count to compare with, so an id that names no lobe and an id
  // that isn't found both end the check here.
  const BrainLobeGene* lobe = NamesLobe(lobeId) ? context.genome.FindLobeById(lobeId) : nullptr;
  if (!lobe) return;
  const int neurons = lobe->width * lobe->height;
  // One neuron inside the lobe is enough. Neurons count from 0, so in a lobe of 5 x 4 the range 19
  // to 40 passes, while 20 to 40 is reported. A reversed range such as 7 to 3 is reported as well.
  if (lastNeuron >= firstNeuron && firstNeuron < neurons) return;
  context.AddError(
      "Tract End Without Neurons",
      JoinText("Brain Tract's ", end, " end takes neurons ", firstNeuron, " to ", lastNeuron, " of lobe '",
               PrintableLobeId(lobeId), "', which has ", neurons,
               ". If this lobe is used, that end has no neurons and the engine won't create the tract."),
      &tract);
}

}  // namespace

void GenomeValidator::CheckBrainLobe(ValidationContext& context, const BrainLobeGene& lobe) {
  CheckLobeSize(context, lobe);
  if (context.game == 1 || context.game == 2) CheckSexLimitedLobe(context, lobe);
}

void GenomeValidator::CheckBrainTract(ValidationContext& context, const BrainTractGene& tract) {
  CheckWiring(context, tract);
  CheckTractEnd(context, tract, "source", tract.src_lobe_id, tract.src_lower_bound, tract.src_upper_bound);
  CheckTractEnd(context, tract, "destination", tract.dst_lobe_id, tract.dst_lower_bound,
                tract.dst_upper_bound);
  // The larger end decides, and exactly 1,000 still passes. This is independent of the wiring
  // result, so one tract can get both findings.
  if (std::max(tract.src_no_connections, tract.dst_no_connections) > 1000)
    context.AddWarning("High Dendrite Count",
                       "Brain Tract has Connections Per Neuron above 1,000. This controls wiring, so it "
                       "doesn't directly specify the tract's total dendrite count.",
                       &tract);
}

void GenomeValidator::CheckBrainLobeCount(ValidationContext& context) {
  constexpr std::ptrdiff_t kStockLobes = 8;
  if (context.game != 2) return;
  std::map<std::ptrdiff_t, std::string_view> builders;  // by the number of lobes that they have genes for
  for (const CreatureKind& kind : context.GetKinds()) {
    // Lobes without a gene are left out, because the question is how many the genes themselves
    // supply.
    const auto count = std::ranges::count_if(context.GetBrain(kind),
                                             [](const BuiltBrainLobe& lobe) { return lobe.gene != nullptr; });
    // A count of 8 is kept too, since the Community Edition needs 9. Only 9 or more passes without
    // a finding.
    if (count > kStockLobes) continue;
    const auto [entry, isNew] = builders.try_emplace(count, kind.male ? "Males" : "Females");
    // A count that is already in the map belongs to the other sex. Males and females with 7 lobes
    // each give one error for both sexes, while 7 and 8 give two errors, the smaller count first.
    if (!isNew) entry->second = "Both sexes";
  }
  for (const auto& [count, who] : builders)
    context.AddError(
        "Too Few Brain Lobes",
        JoinText(
            who, " build ", count, count == 1 ? " brain lobe. " : " brain lobes. ",
            count < kStockLobes
                ? "A C2 brain needs 8, or 9 in the Community Edition. With fewer, the engine adds default "
                  "lobes to reach that number and gives the brain no life force, so the creature dies when "
                  "the brain first updates."
                : "The Community Edition needs 9, so it adds a default lobe and gives the brain no life "
                  "force, and the creature dies when the brain first updates. The original engine needs 8."));
}
