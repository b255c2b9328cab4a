/*
 * Checks that the place a receptor or emitter attaches to exists in the creatures that have the
 * gene, and adds an error or warning to the context if not. The two GenomeValidator methods choose
 * a check by the gene's organ. Brain attachments of both kinds share one path: an Attachment pairs
 * the gene with its table of texts, then goes by tissue ID in Creatures 3 and by lobe number in
 * the earlier games. Creature loci are passed on to checks defined elsewhere.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "analysis/validation/ValidationChecks.h"
#include "analysis/validation/ValidationContext.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/EmitterGene.h"
#include "model/genes/ReceptorGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"
#include "model/vocabulary/BrainLabels.h"
#include "model/vocabulary/LocusNames.h"

// Receptors and emitters by the place that they name. What stands in the creature's body has a file of its
// own.

namespace {

// Values of a gene's organ field.
constexpr int kBrain = 0, kCreature = 1, kCurrentOrgan = 2, kCurrentReaction = 3;

// What an engine does with a cell that doesn't exist. With a rest, an emitter that clears its source also
// writes there, which is said between the two.
struct Deed {
  const char* text;
  // Null means that the text is complete as it stands. An empty string is different: nothing
  // follows, but the note about writing zero is still added.
  const char* rest = nullptr;
};

// A receptor writes to a brain cell, an emitter reads one; their findings differ in these things.
struct Wording {
  // Titles of the findings.
  const char *withoutLobe, *outsideLobe, *unknownLocus;
  // These are joined behind other text, so their leading blanks and punctuation belong to the
  // sentence.
  const char *crashes, *noNeuron, *noNeuronInLobe;
  const char* unknownC1Locus;
  const char* unknownOrganLocus;
  // In Creatures 1, a higher locus is reported as unknown and not as a missing cell. Both tables
  // leave room for 16 cells there: 17 to 32 for receptors and 3 to 18 for emitters.
  int lastC1Locus;
  // The locus that stands for cell 0 of a lobe, indexed by game - 1.
  int firstCellLocus[2];  // in Creatures 1 and 2
  // For a cell that is missing in the Community Edition's lobe too.
  Deed pastC1Cells, pastLastC2Cell, pastC2Cells;
  // For a cell that is missing only in the original engine's lobe.
  Deed stockPastLastCell, stockPastCells;
};

constexpr Wording kReceptor{
    .withoutLobe = "Receptor Without Lobe",
    .outsideLobe = "Receptor Outside Lobe",
    .unknownLocus = "Unknown Receptor Locus",
    .crashes = ". The engine crashes when it binds this receptor in those creatures.",
    .noNeuron = " This receptor can't write to a brain neuron in those creatures.",
    .noNeuronInLobe = "). While this lobe is used, this receptor can't write to a brain neuron.",
    .unknownC1Locus =
        " isn't a brain locus. The original engine crashes when it loads a saved creature with it. The "
        "Community Edition ignores this receptor.",
    .unknownOrganLocus = ". This receptor can't control an organ value.",
    .lastC1Locus = 32,
    .firstCellLocus = {17, 19},
    .pastC1Cells =
        {" the original engine writes past the lobe's cells. The Community Edition ignores this attachment."},
    .pastLastC2Cell = {" the original engine writes past the lobe's last cell. The Community Edition can't "
                       "write to a brain cell at this attachment."},
    .pastC2Cells = {" this receptor can't write to a brain cell."},
    .stockPastLastCell = {"writes past the lobe's last cell"},
    .stockPastCells = {"can't write to a brain cell at this attachment"},
};
// CheckOrganLocus recognises an emitter by the address of this object, so it must be passed by
// reference and not as a copy.
constexpr Wording kEmitter{
    .withoutLobe = "Emitter Without Lobe",
    .outsideLobe = "Emitter Outside Lobe",
    .unknownLocus = "Unknown Emitter Locus",
    .crashes = ". The engine crashes when it binds this emitter in those creatures.",
    .noNeuron = " This emitter can't read a brain neuron in those creatures.",
    .noNeuronInLobe = "). While this lobe is used, this emitter can't read a brain neuron.",
    .unknownC1Locus =
        " isn't a brain locus. The original engine crashes when it updates this emitter. The Community "
        "Edition skips it.",
    .unknownOrganLocus = ". This emitter can't read an organ value.",
    .lastC1Locus = 18,
    .firstCellLocus = {3, 3},
    .pastC1Cells = {" the original engine reads past the lobe's cells",
                    ". The Community Edition skips this emitter."},
    .pastLastC2Cell = {" the original engine reads past the lobe's last cell",
                       ". The Community Edition can't read a brain cell at this attachment."},
    .pastC2Cells = {" this emitter can't read a brain cell."},
    .stockPastLastCell = {"reads past the lobe's last cell", ""},
    .stockPastCells = {"can't read a brain cell at this attachment"},
};

// A brain attachment in the form that both gene types share. It refers to the gene and the texts
// without owning them, so it should live no longer than the check.
struct Attachment {
  const Gene& gene;
  const Wording& wording;
  int tissue;
  int locus;
  bool writesZero = false;

  // For an emitter that clears its source, pastC1Cells becomes "reads past the lobe's cells and
  // writes zero there. The Community Edition skips this emitter."
  std::string Describe(const Deed& deed) const {
    return deed.rest ? JoinText(deed.text, writesZero ? " and writes zero there" : "", deed.rest) : deed.text;
  }
};

// The first match, or null. The pointer leads into the given vector, which must outlive it.
const BuiltBrainLobe* FindLobe(const std::vector<BuiltBrainLobe>& lobes, auto condition) {
  const auto found = std::ranges::find_if(lobes, condition);
  return found == lobes.end() ? nullptr : &*found;
}

// Reports a cell that the lobe lacks in both engines, or else in the game's own.
void CheckCell(ValidationContext& context, const Attachment& attachment,
               const std::vector<BuiltBrainLobe>& lobes) {
  const Wording& wording = attachment.wording;
  // A receptor at locus 20 means cell 3 in Creatures 1 and cell 1 in Creatures 2. This lookup has
  // no entry for Creatures 3, which must not come here.
  const int cell = attachment.locus - wording.firstCellLocus[context.game - 1];
  const auto isPast = [cell](const BuiltBrainLobe& lobe) { return cell >= lobe.neuronsCommunity; };
  const auto isPastStock = [cell](const BuiltBrainLobe& lobe) { return cell >= lobe.neuronsStock; };
  // Cells count from 0, so the number that equals the cell count is the first one missing.
  const auto isNextInStock = [cell](const BuiltBrainLobe& lobe) { return cell == lobe.neuronsStock; };

  // One finding at most is made for an attachment, so the choice of lobe matters. In Creatures 2,
  // a lobe whose original version ends right before the cell comes first, since there the original
  // engine goes past the last cell, which is a different finding from the one for cells further
  // on.
  const BuiltBrainLobe* lobe = nullptr;
  if (context.game == 2)
    lobe = FindLobe(lobes, [&](const BuiltBrainLobe& l) { return isPast(l) && isNextInStock(l); });
  if (!lobe) lobe = FindLobe(lobes, isPast);
  if (lobe) {
    const Deed& deed = context.game == 1      ? wording.pastC1Cells
                       : isNextInStock(*lobe) ? wording.pastLastC2Cell
                                              : wording.pastC2Cells;
    const std::string text = JoinText("Cell ", cell, " is past the ", lobe->neuronsCommunity, " cells of ",
                                      lobe->gene ? "lobe #" : "default lobe #", lobe->index,
                                      ". When this lobe is used,", attachment.Describe(deed));
    if (context.game == 1) return context.AddError(wording.outsideLobe, text, &attachment.gene);
    return context.AddWarning(wording.outsideLobe, text, &attachment.gene);
  }

  // Reached only when the Community Edition has the cell in all these lobes. If a lobe has 10
  // cells in the original engine and 12 in the Community Edition, cell 10 is reported as just past
  // the last one and cell 11 as out of reach, while cell 12 was already handled above.
  lobe = FindLobe(lobes, isNextInStock);
  if (!lobe) lobe = FindLobe(lobes, isPastStock);
  if (!lobe) return;
  const Deed& deed = isNextInStock(*lobe) ? wording.stockPastLastCell : wording.stockPastCells;
  context.AddWarning(wording.outsideLobe,
                     JoinText("Cell ", cell, " is past the ", lobe->neuronsStock,
                              " cells the original engine builds for lobe #", lobe->index,
                              ". When this lobe is used, the original engine ", attachment.Describe(deed),
                              ". The Community Edition builds ", lobe->neuronsCommunity,
                              " cells for it, including this one."),
                     &attachment.gene);
}

void CheckNumberedLobe(ValidationContext& context, const Attachment& attachment,
                       const std::vector<CreatureKind>& kinds) {
  const Wording& wording = attachment.wording;
  std::vector<BuiltBrainLobe> lobes;  // that the number reaches, one for each kind with a brain
  for (const CreatureKind& kind : kinds) {
    const std::vector<BuiltBrainLobe>& brain = context.GetBrain(kind);
    // Lobe numbers wrap round: tissue 12 in a brain of 10 lobes means lobe 2. The test for an
    // empty brain also keeps the remainder from dividing by zero.
    if (!brain.empty()) lobes.push_back(brain[static_cast<std::size_t>(attachment.tissue) % brain.size()]);
  }
  if (lobes.size() < kinds.size())
    context.AddError(wording.withoutLobe,
                     JoinText("No applicable brain lobes are set to Embryo",
                              lobes.empty() ? "" : " for one sex", wording.crashes),
                     &attachment.gene);
  // Creatures that do have a brain are still checked for the cell when others lack one.
  if (lobes.empty()) return;
  // Must come before CheckCell, which would take receptor locus 33 for cell 16.
  if (context.game == 1 && attachment.locus > wording.lastC1Locus)
    context.AddError(wording.unknownLocus, JoinText("Locus ", attachment.locus, wording.unknownC1Locus),
                     &attachment.gene);
  else
    CheckCell(context, attachment, lobes);
}

// In Creatures 3, where each neuron has four loci. The lobe may still be built after the gene switches on.
void CheckTissueLobe(ValidationContext& context, const Attachment& attachment,
                     const std::vector<CreatureKind>& kinds) {
  const Wording& wording = attachment.wording;
  // Loci 0 to 3 belong to neuron 0, so locus 9 belongs to neuron 2.
  const int neuron = attachment.locus / 4;
  std::size_t kindsWithoutLobe = 0;
  const BrainLobeGene* tooSmall = nullptr;
  for (const CreatureKind& kind : kinds) {
    bool found = false;
    // Starts at the gene's own stage, and one lobe at any stage from there on is enough. The loop
    // goes on after a find because a later stage may bring a lobe that is too small.
    for (int stage = context.GetStage(attachment.gene); stage < kLifeStageCount; ++stage) {
      const BrainLobeGene* lobe = context.FindTissueLobe(kind, attachment.tissue, stage);
      found = found || lobe;
      // Only the first such lobe is kept, so several kinds and stages give one warning.
      if (lobe && !tooSmall && neuron >= lobe->width * lobe->height) tooSmall = lobe;
    }
    if (!found) ++kindsWithoutLobe;
  }
  // Independent of the size check below: if some kinds lack the lobe and others have one that is
  // too small, both warnings appear.
  if (kindsWithoutLobe > 0)
    context.AddWarning(
        wording.withoutLobe,
        JoinText("No applicable brain lobe with Tissue ID ", attachment.tissue, " is built by Senile",
                 kindsWithoutLobe == kinds.size() ? "." : " in some sexes or Variants.", wording.noNeuron),
        &attachment.gene);
  if (tooSmall)
    context.AddWarning(wording.outsideLobe,
                       JoinText("Neuron ", neuron, " is past the ", tooSmall->width * tooSmall->height,
                                " neurons of lobe '", PrintableLobeId(tooSmall->lobe_id), "' (Tissue ID ",
                                attachment.tissue, wording.noNeuronInLobe),
                       &attachment.gene);
}

void CheckBrainLocus(ValidationContext& context, const Attachment& attachment) {
  const std::vector<CreatureKind> kinds = context.GetApplicableCreatureKinds(attachment.gene);
  // This split keeps Creatures 3 away from the tables of cell loci, which cover two games.
  if (context.game == 3)
    CheckTissueLobe(context, attachment, kinds);
  else
    CheckNumberedLobe(context, attachment, kinds);
}

// Loci count from 0, so the count is the first number that doesn't exist. It is asked for
// separately for receptors and emitters.
template <class AttachedGene>
void CheckOrganLocus(ValidationContext& context, const AttachedGene& gene, const Wording& wording) {
  const bool isEmitter = &wording == &kEmitter;
  if (gene.locus < CountLoci({.game = context.game, .organ = kCurrentOrgan, .isEmitter = isEmitter})) return;
  context.AddWarning(wording.unknownLocus,
                     JoinText("Current Organ has no locus ", gene.locus, wording.unknownOrganLocus), &gene);
}

void CheckReactionReceptor(ValidationContext& context, const ReceptorGene& receptor) {
  const std::vector<CreatureKind> kinds = context.GetApplicableCreatureKinds(receptor);
  // Counted for each kind, so that the text can tell a reaction missing everywhere from one
  // missing in some creatures.
  const auto lacking = static_cast<std::size_t>(std::ranges::count_if(
      kinds, [&](const CreatureKind& kind) { return !context.FindsReaction(receptor, kind); }));
  if (lacking == 0) return;
  context.AddWarning("Receptor Without Reaction",
                     JoinText(lacking == kinds.size() ? "No applicable reaction"
                                                      : "For some sexes or Variants, no applicable reaction",
                              " above this receptor in its organ switches on at ",
                              GetLifeStageName(context.game, receptor.switch_on),
                              ". This receptor can't control a reaction rate in those creatures."),
                     &receptor);
}

}  // namespace

// A gene that applies to no kind of creature attaches to nothing, so it gets no finding. Neither
// does an organ value outside the four handled here.
void GenomeValidator::CheckReceptor(ValidationContext& context, const ReceptorGene& receptor) {
  if (context.GetApplicableCreatureKinds(receptor).empty()) return;
  if (receptor.organ == kBrain)
    CheckBrainLocus(context, {receptor, kReceptor, receptor.tissue, receptor.locus});
  else if (receptor.organ == kCreature)
    CheckReceptorCreatureLocus(context, receptor);
  else if (receptor.organ == kCurrentOrgan)
    CheckOrganLocus(context, receptor, kReceptor);
  else if (receptor.organ == kCurrentReaction)
    CheckReactionReceptor(context, receptor);
}

void GenomeValidator::CheckEmitter(ValidationContext& context, const EmitterGene& emitter) {
  if (context.GetApplicableCreatureKinds(emitter).empty()) return;
  // Bit 0 of the flags. It only adds the note about writing zero to the texts on missing brain
  // cells.
  const bool clearsSource = emitter.flags & 1;
  // The current reaction has no branch here, so an emitter with that organ value gets no finding
  // from this method.
  if (emitter.organ == kBrain)
    CheckBrainLocus(context, {emitter, kEmitter, emitter.tissue, emitter.locus, clearsSource});
  else if (emitter.organ == kCreature)
    CheckEmitterCreatureLocus(context, emitter);
  else if (emitter.organ == kCurrentOrgan)
    CheckOrganLocus(context, emitter, kEmitter);
}
