/*
 * Checks receptors and emitters attached to the creature's own body. Both entry points describe
 * the tissue as a LocusPlace and stop if the locus doesn't exist there, so the later steps look up
 * names only for loci within the tissue. Receptors are then checked for ageing that comes too late
 * and for special gaits that no gene supplies. Emitters are checked for loci that the game doesn't
 * set and for signals that only matter at death. The gait helpers return their finding as text,
 * and an empty string means that there is nothing to report.
 */
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "analysis/validation/ValidationChecks.h"
#include "analysis/validation/ValidationContext.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/SummaryText.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/LocusNames.h"

// Receptors and emitters of the creature's body.

namespace {

constexpr int kSomatic = 0, kImmune = 3, kSensorimotor = 4;
constexpr int kWalkGaitLocus = 8;    // the special gaits follow, from 1 on
constexpr int kLastSpecialGait = 7;  // of Creatures 1

// Organ 1 stands for the creature's body here. Receptors and emitters have separate locus tables,
// so the caller has to say which kind it asks about.
LocusPlace PlaceOf(const ValidationContext& context, int tissue, bool isEmitter) {
  return {.game = context.game, .organ = 1, .tissue = tissue, .isEmitter = isEmitter};
}

// False, with a warning, when the body has no such value.
template <class Attachment>
bool CheckLocusExists(ValidationContext& context, const Attachment& gene, const LocusPlace& place,
                      std::string_view category, std::string_view result) {
  // A count of 0 means that the tissue itself doesn't exist, which gets its own message because
  // there is no tissue name to show.
  const int loci = CountLoci(place);
  if (loci == 0)
    context.AddWarning(category, JoinText("Creature has no tissue ", gene.tissue, result), &gene);
  else if (gene.locus >= loci)
    context.AddWarning(category,
                       JoinText("Creature > ", GetTissueName(1, gene.tissue, gene.tissue, {}),
                                " has no locus ", gene.locus, result),
                       &gene);
  // Agrees with the warnings above: with 5 loci, locus 4 passes, while locus 5 has been reported
  // and gives false. With 0 loci, no locus from 0 up passes.
  return gene.locus < loci;
}

void CheckAgeingReceptor(ValidationContext& context, const ReceptorGene& receptor,
                         const std::string& locusName) {
  // The locus number is also the number of the life stage in which it acts. Locus 2 with a
  // receptor that switches on at stage 4 is reported. Equal numbers pass, because the creature is
  // still in that stage when the receptor switches on.
  if (receptor.locus >= context.GetStage(receptor)) return;
  context.AddWarning(
      "Late Ageing Receptor",
      JoinText("'", locusName, "' acts only while the creature is at ",
               GetLifeStageName(context.game, receptor.locus), ", but this receptor switches on later, at ",
               GetLifeStageName(context.game, receptor.switch_on), ". It can't trigger that age change."),
      &receptor);
}

// Builds one text for all the creature kinds that the receptor applies to. Kinds whose gait has a
// usable first pose are skipped, and if none is left the result is empty.
std::string DescribeMissingGaitC2(const ValidationContext& context, const ReceptorGene& receptor,
                                  int number) {
  const std::vector<CreatureKind> kinds = context.GetApplicableCreatureKinds(receptor);
  std::size_t lacking = 0;
  bool onlyWithoutPoses = false;
  for (const CreatureKind& kind : kinds) {
    const auto& gait = context.GetGait(kind, number);
    if (gait.hasPoses) continue;
    ++lacking;
    // One kind that has a gene without poses is enough to choose the wording about the first pose,
    // even if another kind has no gene at all.
    onlyWithoutPoses = onlyWithoutPoses || gait.isDefined;
  }
  if (lacking == 0) return {};
  // If every applicable kind lacks the gait, the sentence simply ends. If only some do, as when
  // males have it and females don't, it says "for one sex".
  return JoinText("Special gait ", number, " has no applicable Gait gene",
                  onlyWithoutPoses ? " with a nonzero first pose" : "",
                  lacking == kinds.size() ? "." : " for one sex.",
                  onlyWithoutPoses ? " The original engine accepts an empty gene. The Community Edition "
                                     "won't select this gait in those creatures."
                                   : " Neither engine selects this gait in those creatures.");
}

// The game's own engine uses a special gait only if a gene defines the next one too.
std::string DescribeMissingGaitC1(const ValidationContext& context, const CreatureKind& kind, int number) {
  const std::string label = JoinText("Special gait ", number), next = JoinText("Special gait ", number + 1);
  const bool usable = context.GetGait(kind, number).hasPoses;
  // The next gait only has to be defined, with or without poses, while the gait itself needs a
  // nonzero first pose. So gait 3 with poses passes if gait 4 has an empty gene. Gait 7 is the
  // last and has no successor, so gait 8 isn't asked for.
  const bool hasNext = number == kLastSpecialGait || context.GetGait(kind, number + 1).isDefined;
  if (usable && hasNext) return {};
  if (usable)
    return JoinText("No applicable Gait gene defines ", next,
                    ", which the original engine needs before it uses ", label,
                    ". The Community Edition doesn't need it.");
  if (hasNext)
    return JoinText(label, " has no applicable Gait gene with a nonzero first pose",
                    ". The original engine can still choose the gait, without a usable walking animation. "
                    "The Community Edition won't select it.");
  return JoinText(
      label, " has no applicable Gait gene with a nonzero first pose, and no applicable Gait gene defines ",
      next, ". Neither engine selects this gait.");
}

std::string DescribeMissingGaitsC1(const ValidationContext& context, const ReceptorGene& receptor,
                                   int number) {
  std::vector<std::string> texts;
  std::string lines;
  for (const CreatureKind& kind : context.GetApplicableCreatureKinds(receptor)) {
    // An empty text is stored too, so that the comparison at the end sees a sex that has no
    // problem.
    texts.push_back(DescribeMissingGaitC1(context, kind, number));
    if (!texts.back().empty())
      lines += JoinText(lines.empty() ? "" : "\n", kind.male ? "Males: " : "Females: ", texts.back());
  }
  // If both sexes have the same text, it is given once without a label. If only females have a
  // problem, the texts differ and the result is the single line that starts with "Females: ".
  return texts.front() == texts.back() ? texts.front() : lines;
}

void CheckGaitReceptor(ValidationContext& context, const ReceptorGene& receptor) {
  const int number = receptor.locus - kWalkGaitLocus;
  // Locus 11 gives special gait 3. Locus 8 gives 0 and lower loci give negative numbers, and none
  // of these is a special gait. Creatures 3 gets no gait check.
  if (number < 1 || context.game == 3) return;
  const std::string text = context.game == 1 ? DescribeMissingGaitsC1(context, receptor, number)
                                             : DescribeMissingGaitC2(context, receptor, number);
  if (!text.empty()) context.AddWarning("Gait Receptor Without Gait", text, &receptor);
}

// What Creatures 2 and 3 make of an emitter that waits for death.
std::string DescribeDeathEmitter(int game, const std::string& locusName, bool clearsSource) {
  if (game == 2)
    return JoinText(
        "'", locusName, "'",
        " reads the death flag. Regular biochemistry stops at death, but loading a dead creature runs one "
        "emitter check. This can't provide ongoing post-mortem chemistry.",
        clearsSource ? " This emitter also clears the creature's death flag when it responds." : "");
  return JoinText(
      "'", locusName, "'",
      " reads the 'Die if non-zero!' signal. A positive value causes death after biochemistry updates, "
      "unless it is cleared first. This can't provide post-mortem chemistry.",
      clearsSource
          ? " This emitter can prevent receptor-triggered death if its organ runs after the receptor's."
          : "");
}

}  // namespace

void GenomeValidator::CheckReceptorCreatureLocus(ValidationContext& context, const ReceptorGene& receptor) {
  const LocusPlace place = PlaceOf(context, receptor.tissue, false);
  if (!CheckLocusExists(context, receptor, place, "Unknown Receptor Locus",
                        ". This receptor can't control a body value."))
    return;
  // The tissue decides which further check applies, because the same locus number means something
  // different in each tissue: a life stage here, a gait in the sensorimotor tissue.
  if (receptor.tissue == kSomatic)
    CheckAgeingReceptor(context, receptor, GetLocusName(place, receptor.locus));
  if (receptor.tissue == kSensorimotor) CheckGaitReceptor(context, receptor);
}

void GenomeValidator::CheckEmitterCreatureLocus(ValidationContext& context, const EmitterGene& emitter) {
  constexpr int kNeverSetLoci[] = {2, 3, 4, 6, 7, 8, 12, 13};  // sensorimotor, Creatures 3
  constexpr int kClearSource = 1, kInvertSignal = 4;
  const LocusPlace place = PlaceOf(context, emitter.tissue, true);
  if (!CheckLocusExists(context, emitter, place, "Unknown Emitter Locus",
                        ". This emitter can't read a body value."))
    return;
  const std::string locusName = GetLocusName(place, emitter.locus);
  // The list of loci holds for Creatures 3 and for this tissue only, so both are tested before the
  // search.
  if (context.game == 3 && emitter.tissue == kSensorimotor &&
      std::ranges::find(kNeverSetLoci, emitter.locus) != std::end(kNeverSetLoci))
    context.AddWarning("Deprecated Emitter Locus",
                       JoinText("C3/DS doesn't set '", locusName,
                                "'. This emitter reads a shared placeholder, normally zero. Receptors at "
                                "unsupported attachments can change it."),
                       &emitter);
  // Flags are bits. Flags 1 gives the warning with the sentence about clearing the source, while
  // flags 5 also has the invert bit and gives none: an inverted emitter doesn't wait for the
  // signal to become positive.
  if (context.game > 1 && emitter.tissue == kImmune && !(emitter.flags & kInvertSignal))
    context.AddWarning("Emitter After Death",
                       DescribeDeathEmitter(context.game, locusName, emitter.flags & kClearSource), &emitter);
}
