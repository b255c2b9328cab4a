/*
 * Collects the header, body, caption and rule notes of a gene into a value that can be compared
 * with a later one. A gene without a genome gets an empty caption and no notes.
 */
#include "ui/dialogs/framework/GeneSnapshot.h"

#include "model/core/Genome.h"
#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "undo/GeneNotes.h"
#include "undo/commands/CommandSupport.h"

namespace {

// The update time is set to zero in a copy, so two lobes that differ in nothing else have equal
// bodies and the gene stays untouched. Other types need no copy.
Bytes GetComparableBody(const Gene& gene) {
  if (gene.type != 0) return gene.GetBodyBytes();
  const auto copy = CopyGene(gene);
  if (auto* lobe = As<BrainLobeGene>(copy.get())) lobe->update_at_time = 0;
  if (auto* tract = As<BrainTractGene>(copy.get())) tract->update_at_time = 0;
  return copy->GetBodyBytes();
}

}  // namespace

GeneDialogSnapshot TakeGeneSnapshot(const Gene& gene) {
  GeneDialogSnapshot snapshot;
  snapshot.header = {gene.generation, gene.switch_on, gene.mutability, gene.mutability_degree,
                     gene.expression_variant};
  snapshot.body = GetComparableBody(gene);
  if (gene.genome) {
    snapshot.caption = gene.genome->GetGeneCaption(gene);
    snapshot.ruleNotes = CollectRuleNotes(*gene.genome, GeneKey::Of(gene));
  }
  return snapshot;
}
