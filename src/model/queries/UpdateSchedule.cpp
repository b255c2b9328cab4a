/*
 * Keeps the place that a brain gene has in the update order beside the one chosen for it, and
 * moves the gene when asked. Load refreshes the stored place and carries an unapplied choice over
 * to the new order. Apply looks the slot up again in the order of the genes it is given, as slot
 * indices shift when genes move.
 */
#include "model/queries/UpdateSchedule.h"

#include <algorithm>

#include "model/genes/BrainTractGene.h"
#include "model/queries/BrainLobes.h"

bool UpdateSchedule::IsChanged() const {
  // For a gene that is to stay out of the order, leftover differences in placement or slot don't
  // count as a change.
  return m_chosen.scheduled ? m_chosen != m_stored : m_stored.scheduled;
}

void UpdateSchedule::Load(const Gene& gene, const std::vector<Gene*>& genes) {
  const bool keepChoice = IsChanged();
  std::vector<UpdateSlot> order = BrainUpdateOrder(genes, &gene);
  // Must run while m_order is still the old order, because the chosen index refers to that one.
  if (keepChoice) m_chosen.slotIndex = FindChosenSlot(order);
  m_order = std::move(order);
  GetUpdatePlacement(&gene, genes, m_stored.scheduled, m_stored.placement, m_stored.slotIndex);
  if (!keepChoice) m_chosen = m_stored;
}

// Other genes may have moved since the user chose the slot by what it held.
int UpdateSchedule::FindChosenSlot(const std::vector<UpdateSlot>& order) const {
  if (m_chosen.slotIndex < 0 || static_cast<std::size_t>(m_chosen.slotIndex) >= m_order.size())
    return m_chosen.slotIndex;
  const UpdateSlot& chosen = m_order[static_cast<std::size_t>(m_chosen.slotIndex)];
  auto found = std::ranges::find_if(
      order, [&](const UpdateSlot& slot) { return slot.slot == chosen.slot && slot.label == chosen.label; });
  // First slot and label must both match; failing that, the label alone finds a lobe or tract that
  // has moved to another slot.
  if (found == order.end()) found = std::ranges::find(order, chosen.label, &UpdateSlot::label);
  return found == order.end() ? m_chosen.slotIndex : static_cast<int>(found - order.begin());
}

UpdateSchedule::Result UpdateSchedule::Apply(Gene& gene, const std::vector<Gene*>& genes) const {
  if (!IsChanged()) return Result::Done;
  const auto* tract = As<BrainTractGene>(&gene);
  const bool missingLobe =
      m_chosen.scheduled && tract && (IsBlankLobeId(tract->src_lobe_id) || IsBlankLobeId(tract->dst_lobe_id));
  // With a lobe missing, the gene is unscheduled instead of placed, and the result tells the
  // caller so.
  const bool done = RescheduleBrainGene(&gene, genes, m_chosen.scheduled && !missingLobe, m_chosen.placement,
                                        FindChosenSlot(BrainUpdateOrder(genes, &gene)));
  return missingLobe ? Result::MissingLobe : done ? Result::Done : Result::PastLastSlot;
}
