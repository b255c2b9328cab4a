/*
 * Warns about inputs of neuro emitters that read from a lobe that isn't there or from a neuron
 * past its end. An emitter is tested against the kinds of creatures it applies to, but results are
 * gathered per input, so an input gets at most one warning of each sort however many kinds are
 * affected.
 */
#include <vector>

#include "analysis/validation/ValidationChecks.h"
#include "analysis/validation/ValidationContext.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/NeuroEmitterGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"

namespace {

void CheckInput(ValidationContext& context, const NeuroEmitterGene& emitter, std::size_t number,
                const std::vector<CreatureKind>& kinds) {
  const auto [tissue, neuron] = emitter.inputs[number - 1];
  std::size_t kindsWithoutLobe = 0;
  const BrainLobeGene* tooSmall = nullptr;
  for (const CreatureKind& kind : kinds) {
    const BrainLobeGene* lobe = context.FindTissueLobe(kind, tissue, context.GetStage(emitter));
    if (!lobe) ++kindsWithoutLobe;
    // Neurons count from 0: a lobe of 8 by 4 has 32, so 31 fits and 32 is too high. Only the first
    // lobe that is too small is kept for the message.
    if (lobe && !tooSmall && neuron >= lobe->width * lobe->height) tooSmall = lobe;
  }
  // Needs at least one kind, which the caller ensures; with none, 0 == 0 would claim that all lack
  // the lobe.
  const bool inAll = kindsWithoutLobe == kinds.size();
  if (kindsWithoutLobe > 0)
    context.AddWarning(
        "Neuro Emitter Without Lobe",
        JoinText("Input ", number, " uses Tissue ID ", tissue,
                 ", but no applicable lobe with it exists when this gene switches on",
                 inAll ? "." : " in some sexes or Variants.", " The Community Edition leaves this input out",
                 inAll ? "" : " in those creatures", ", even if the lobe is added later."),
        &emitter);
  if (tooSmall)
    context.AddWarning("Neuro Emitter Outside Lobe",
                       JoinText("Input ", number, " reads neuron ", neuron, ", past the ",
                                tooSmall->width * tooSmall->height, " neurons of lobe '",
                                PrintableLobeId(tooSmall->lobe_id), "' (Tissue ID ", tissue,
                                "). The Community Edition leaves this input out of the chemical calculation "
                                "in creatures with this lobe."),
                       &emitter);
}

}  // namespace

void GenomeValidator::CheckNeuroEmitter(ValidationContext& context, const NeuroEmitterGene& emitter) {
  constexpr int kNoLobe = 255;
  const std::vector<CreatureKind> kinds = context.GetApplicableCreatureKinds(emitter);
  if (context.game != 3 || kinds.empty()) return;
  // Inputs set to 255 use no lobe and are skipped. Numbers in the messages start at 1.
  for (std::size_t i = 0; i < emitter.inputs.size(); ++i)
    if (emitter.inputs[i].lobe != kNoLobe) CheckInput(context, emitter, i + 1, kinds);
}
