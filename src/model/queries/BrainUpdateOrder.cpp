/*
 * Converts between the update times stored in lobe and tract genes and the slot list, placement
 * and switch that an editor shows. BrainUpdateOrder builds the list, GetUpdatePlacement finds a
 * gene's values in it, and RescheduleBrainGene turns such values back into times. All three leave
 * the edited gene itself out of account, so they must get the same genes and the same gene for a
 * slot index to keep its meaning. The edited gene may be a working copy, which is matched to its
 * original by uniqueId.
 */
#include "model/queries/BrainUpdateOrder.h"

#include <algorithm>
#include <cstdint>
#include <map>
#include <unordered_map>

#include "model/genes/BrainLobeGene.h"
#include "model/genes/BrainTractGene.h"
#include "model/genes/SummaryText.h"
#include "model/queries/GenomeFacts.h"

namespace {

constexpr std::int64_t kLastSlot = 65535;

// The update time of a lobe or tract; -1 for any other gene.
std::int64_t GetUpdateTime(const Gene* gene) {
  // Signed 64 bits hold any lobe time and still leave -1 free for genes without one.
  if (const auto* lobe = As<BrainLobeGene>(gene)) return lobe->update_at_time;
  const auto* tract = As<BrainTractGene>(gene);
  return tract ? tract->update_at_time : -1;
}

void SetUpdateTime(Gene* gene, std::int64_t time) {
  if (auto* lobe = As<BrainLobeGene>(gene))
    lobe->update_at_time = static_cast<std::uint32_t>(time);
  else if (auto* tract = As<BrainTractGene>(gene))
    tract->update_at_time = static_cast<std::uint16_t>(time);
}

std::string GetComponentName(const Gene* gene) {
  if (const auto* lobe = As<BrainLobeGene>(gene)) return JoinText(lobe->lobe_id);
  const auto* tract = As<BrainTractGene>(gene);
  return tract ? JoinText(tract->src_lobe_id, "->", tract->dst_lobe_id) : std::string();
}

// The gene itself where it is among them, else the one that it is a working copy of.
const Gene* FindOriginal(const std::vector<Gene*>& genes, const Gene* gene) {
  // The pointer is tried before the identity. A gene that matches neither way comes back as it is
  // and so excludes none of the list.
  if (!gene || std::ranges::find(genes, gene) != genes.end()) return gene;
  const auto original = std::ranges::find(genes, gene->uniqueId, &Gene::uniqueId);
  return original == genes.end() ? gene : *original;
}

UpdatePlacement Relate(std::int64_t time, bool shared, bool othersScheduled) {
  // This must come first: at time 0, `shared` can be true merely because other genes are
  // unscheduled too.
  if (time <= 0) return NotUpdated;
  // A gene alone in its slot is described by a neighbour: slot 1 has none before it, so it stands
  // just before slot 2, while slot 5 stands just after slot 4.
  return shared ? With : !othersScheduled ? UpdateAlone : time == 1 ? JustBefore : JustAfter;
}

// Counts of the scheduled genes by time, gathered once for a genome so that a single gene can be
// placed by lookup.
struct UpdateTimes {
  std::unordered_map<std::int64_t, int> genesByTime;
  int scheduled = 0;

  UpdateTimes() = default;
  explicit UpdateTimes(const Genome& genome) {
    for (const std::uint8_t subtype : {0, 2}) {
      for (const Gene* gene : genome.GetBrainGenes(subtype)) {
        const std::int64_t time = GetUpdateTime(gene);
        if (time > 0) {
          ++genesByTime[time];
          ++scheduled;
        }
      }
    }
  }
};

}  // namespace

std::vector<UpdateSlot> BrainUpdateOrder(const std::vector<Gene*>& genes, const Gene* edited) {
  struct Occupants {
    std::string names;
    int others = 0;
  };
  std::map<int, Occupants> slots;
  edited = FindOriginal(genes, edited);
  for (const Gene* gene : genes) {
    const std::int64_t time = GetUpdateTime(gene);
    if (time <= 0) continue;
    // The slot is the low 16 bits of the time, so a lobe at 65537 shares slot 1. The entry is made
    // for the edited gene too, which keeps its slot from being listed as unused below.
    Occupants& slot = slots[static_cast<std::uint16_t>(time)];
    if (gene != edited) slot.names += (slot.others++ > 0 ? ", " : "") + GetComponentName(gene);
  }

  std::vector<UpdateSlot> order;
  int next = 1;
  for (const auto& [slot, occupants] : slots) {
    // Fills the gaps between occupied slots. With others at 1 and 4 and the edited gene alone at
    // 3, the list is 1, 2 (unused), 4.
    for (; next < slot; ++next) order.push_back({next, "unused update slot"});
    if (slot > 0 && occupants.others > 0) order.push_back({slot, occupants.names});
    next = slot + 1;
  }
  return order;
}

std::vector<std::string> GetUpdateSlotLabels(const std::vector<Gene*>& genes, const Gene* edited) {
  std::vector<std::string> labels;
  for (UpdateSlot& slot : BrainUpdateOrder(genes, edited)) labels.push_back(std::move(slot.label));
  return labels;
}

int GetRelativeUpdateTime(const Gene* gene, const std::vector<Gene*>& genes) {
  const std::int64_t time = GetUpdateTime(gene);
  const Gene* original = FindOriginal(genes, gene);
  bool shared = false;
  bool othersScheduled = false;
  for (const Gene* other : genes) {
    // The original counts as unscheduled, so that a gene never shares a slot with its own earlier
    // state.
    const std::int64_t otherTime = other == original ? 0 : GetUpdateTime(other);
    shared |= otherTime == time;
    othersScheduled |= otherTime > 0;
  }
  return Relate(time, shared, othersScheduled);
}

int GetRelativeUpdateTime(const Gene* gene) {
  if (!gene || !gene->genome) return GetRelativeUpdateTime(gene, {});
  const std::int64_t time = GetUpdateTime(gene);
  const auto& times = FactsOf<UpdateTimes>(*gene->genome);
  const std::int64_t ownTime = GetUpdateTime(gene->genome->FindOriginal(gene));
  const auto same = times.genesByTime.find(time);
  // The counts include the original at its stored time, not at the time of a working copy. If a
  // copy moved from 3 to 5, one gene at 5 is enough to share; if it is still at 3, there must be
  // two.
  return Relate(time, same != times.genesByTime.end() && same->second > (ownTime == time ? 1 : 0),
                times.scheduled > (ownTime > 0 ? 1 : 0));
}

void GetUpdatePlacement(const Gene* gene, const std::vector<Gene*>& genes, bool& scheduled, int& placement,
                        int& slotIndex) {
  std::int64_t time = GetUpdateTime(gene);
  scheduled = time > 0;
  placement = With;
  slotIndex = 0;
  const int relation = GetRelativeUpdateTime(gene, genes);
  if (relation == JustBefore || relation == JustAfter) {
    placement = relation;
    // Names the neighbouring slot that the placement refers to, as the gene's own slot is missing
    // from the list.
    time += relation == JustBefore ? 1 : -1;
  }
  const std::vector<UpdateSlot> order = BrainUpdateOrder(genes, gene);
  for (std::size_t index = 0; scheduled && index < order.size(); ++index) {
    if (order[index].slot == time) {
      slotIndex = static_cast<int>(index);
      return;
    }
  }
}

bool RescheduleBrainGene(Gene* gene, const std::vector<Gene*>& genes, bool scheduled, int placement,
                         int slotIndex) {
  const std::int64_t present = GetUpdateTime(gene);
  // Nothing to do for a gene without an update time, or for one that is unscheduled and stays so.
  if (present < 0 || (present == 0 && !scheduled)) return true;

  std::int64_t target = 0;
  const std::vector<UpdateSlot> order = BrainUpdateOrder(genes, gene);
  // The first gene to be scheduled has no slot to choose from and gets slot 1.
  if (!scheduled || (order.empty() && present == 0)) {
    target = scheduled ? 1 : 0;
    placement = With;
  } else if (slotIndex < 0 || static_cast<std::size_t>(slotIndex) >= order.size()) {
    return true;
  } else {
    target = order[slotIndex].slot;
  }

  const Gene* original = FindOriginal(genes, gene);
  std::vector<std::pair<Gene*, std::int64_t>> others;
  for (Gene* other : genes)
    if (const std::int64_t time = GetUpdateTime(other); other != original && time >= 0)
      others.emplace_back(other, time);
  // Works on the collected times, not on the genes, so a failure further down leaves them
  // untouched. Unscheduled genes are at 0, below every `first` used here, and stay there.
  const auto shiftFrom = [&others](std::int64_t first, int slots) {
    for (auto& [other, time] : others) time += time >= first ? slots : 0;
  };
  // A slot that the gene leaves empty is closed.
  if (present > 0 &&
      std::ranges::none_of(others, [&](const auto& other) { return other.second == present; })) {
    shiftFrom(present + 1, -1);
    // The chosen slot moves down with the others. Moving a gene from 3 to just after 5, with
    // others at 1, 2, 4 and 5, closes them up to 1 to 4 and makes the target 4, then 5.
    target -= target > present ? 1 : 0;
  }
  // Just after a slot is the same as just before the next one, so both open a gap at the target.
  target += placement == JustAfter ? 1 : 0;
  if (placement == JustBefore || placement == JustAfter) shiftFrom(target, 1);

  // Must precede the writes, since a tract keeps only 16 bits of its time and would wrap.
  if (target > kLastSlot ||
      std::ranges::any_of(others, [](const auto& other) { return other.second > kLastSlot; }))
    return false;
  for (const auto& [other, time] : others) SetUpdateTime(other, time);
  SetUpdateTime(gene, target);
  return true;
}
