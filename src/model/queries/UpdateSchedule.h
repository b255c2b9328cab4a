#pragma once
#include <vector>

#include "model/queries/BrainUpdateOrder.h"

// What the editor of a lobe or tract shows and takes of the gene's place in the update order. `genes` are
// all genes of the genome in order.
class UpdateSchedule {
 public:
  struct Place {
    bool scheduled = false;
    int placement = With;  // JustBefore, With or JustAfter
    int slotIndex = 0;     // in GetOrder()
    bool operator==(const Place&) const = default;
  };

  // At the start, and again whenever the brain has changed: shows where the gene stands now. A place that the
  // user has chosen and not applied stays, with the slot that he chose.
  void Load(const Gene& gene, const std::vector<Gene*>& genes);

  const std::vector<UpdateSlot>& GetOrder() const { return m_order; }
  const Place& GetPlace() const { return m_chosen; }
  void SetPlace(const Place& place) { m_chosen = place; }
  bool IsChanged() const;  // whether the user wants another place than the gene has

  // Moves the edited copy of the gene, and with it the copies of others. Does nothing when IsChanged is
  // false. Call it before FollowEditedLobes, which gives the slots other names.
  enum class Result {
    Done,
    MissingLobe,
    PastLastSlot
  };  // a tract without both lobes is taken out of the order
  Result Apply(Gene& gene, const std::vector<Gene*>& genes) const;

 private:
  int FindChosenSlot(const std::vector<UpdateSlot>& order) const;

  std::vector<UpdateSlot> m_order;
  Place m_stored, m_chosen;
};
