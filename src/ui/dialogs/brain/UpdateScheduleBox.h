#pragma once
#include <array>
#include <string_view>

#include "model/queries/UpdateSchedule.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/widgets/LazyChoice.h"

class wxCheckBox;
class wxRadioButton;

// The box "Update Sequence" in the editors of Creatures 3 lobes and tracts: whether the brain updates the
// gene, and just before, with or just after which others. A batch leaves the order alone. For such an editor:
//   LoadFromGene, RefreshUpdateSchedule: m_schedule.Load(gene);
//   HasOtherInput: m_schedule.IsChanged();
//   SaveToBrain:   m_schedule.Apply(edit), before anything that gives lobes other names;
//   OnApplied:     m_schedule.TellProblem();
class UpdateScheduleBox {
 public:
  enum Id { kUpdated = 1012, kJustBefore, kWith, kJustAfter, kSlot };

  // The first row also has room for another switch. The context must live as long as the page.
  Place Create(const Place& page, const DialogContext& context, std::string_view switchKey);

  void Load(const Gene& gene);
  bool IsChanged() const { return m_schedule.IsChanged(); }
  void Apply(const BrainEdit& edit) const;
  void TellProblem() const;  // why the order isn't as the user wanted it

 private:
  void OnSwitched();
  void ShowPlace();
  wxString GetSlotText() const;

  const DialogContext* m_context = nullptr;
  UpdateSchedule m_schedule;
  mutable UpdateSchedule::Result m_result = UpdateSchedule::Result::Done;
  bool m_isTract = false;
  wxCheckBox* m_switch = nullptr;
  std::array<wxRadioButton*, 3> m_placements{};
  LazyChoice m_slot;
};
