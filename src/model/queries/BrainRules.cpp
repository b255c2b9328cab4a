/*
 * Lets callers reach the rules of a lobe or tract gene, and name their source, without knowing
 * which of the two it holds.
 */
#include "model/queries/BrainRules.h"

#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/BrainLobes.h"

namespace {

template <class GeneClass>
SVRule* PickRule(GeneClass* gene, unsigned rule) {
  // Null means the cast failed, which lets FindSVRule try the tract next.
  if (!gene) return nullptr;
  // Every number other than InitRule picks the update rule.
  return rule == InitRule ? &gene->init_rule : &gene->update_rule;
}

}  // namespace

SVRule* FindSVRule(Gene& gene, unsigned rule) {
  if (SVRule* found = PickRule(As<BrainLobeGene>(&gene), rule)) return found;
  return PickRule(As<BrainTractGene>(&gene), rule);
}

const SVRule* FindSVRule(const Gene& gene, unsigned rule) {
  // The search changes nothing, and its result becomes const again on return.
  return FindSVRule(const_cast<Gene&>(gene), rule);
}

std::string GetRuleSourceName(const Gene& gene) {
  if (const auto* lobe = As<BrainLobeGene>(&gene))
    return IsBlankLobeId(lobe->lobe_id) ? std::string() : JoinText(lobe->lobe_id);
  const auto* tract = As<BrainTractGene>(&gene);
  return tract ? JoinText(tract->src_lobe_id, " > ", tract->dst_lobe_id) : std::string();
}
