/*
 * Shows and edits where a lobe or tract stands in the brain's update order, with a check box,
 * three placement buttons and a list of the other slots. The state lives in m_schedule: each
 * handler copies its Place, changes the copy and sets it back, and ShowPlace brings the controls
 * in line. Create must come before Load, which uses the context and the controls that Create
 * stores. Apply keeps its outcome in m_result for TellProblem to explain afterwards.
 */
#include "ui/dialogs/brain/UpdateScheduleBox.h"

#include <wx/checkbox.h>
#include <wx/msgdlg.h>
#include <wx/radiobut.h>

#include "model/core/Genome.h"
#include "model/fields/GeneFieldRegistry.h"
#include "model/genes/BrainTractGene.h"
#include "ui/dialogs/framework/FieldLabels.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/widgets/ToWx.h"

Place UpdateScheduleBox::Create(const Place& page, const DialogContext& context, std::string_view switchKey) {
  m_context = &context;
  // The gene is used at once for its type name, so the context must be able to resolve one.
  const Gene* gene = context.ResolveGene();
  const std::string type = gene->GetTypeName();
  m_isTract = dynamic_cast<const BrainTractGene*>(gene) != nullptr;
  auto* box = new wxStaticBoxSizer(wxVERTICAL, page.parent, wxS("Update Sequence"));
  wxWindow* parent = box->GetStaticBox();
  const int border = parent->FromDIP(5);

  auto* switches = new wxBoxSizer(wxHORIZONTAL);
  m_switch = new wxCheckBox(parent, kUpdated, GetFieldLabel(type, switchKey));
  m_switch->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent&) { OnSwitched(); });
  switches->Add(m_switch, 0, wxALIGN_CENTRE_VERTICAL);
  // Pushes whatever the caller adds to the returned row to its far end.
  switches->AddStretchSpacer();
  box->Add(switches, 0, wxEXPAND | wxALL, border);

  auto* placements = new wxBoxSizer(wxHORIZONTAL);
  const auto& labels = GeneFieldRegistry::Instance().FindField(type, "relative_update_time")->valueLabels;
  // The placement is also the index into m_placements and the offset of the button's ID, so 0 to 2
  // become 1013 to 1015. Only the first button starts a group, which makes the three exclude each
  // other.
  for (int i = JustBefore; i <= JustAfter; ++i) {
    auto* button = new wxRadioButton(parent, kJustBefore + i, ToWx(labels.at(i)), wxDefaultPosition,
                                     wxDefaultSize, i == JustBefore ? wxRB_GROUP : 0);
    button->Bind(wxEVT_RADIOBUTTON, [this, i](wxCommandEvent&) {
      UpdateSchedule::Place place = m_schedule.GetPlace();
      place.placement = i;
      m_schedule.SetPlace(place);
    });
    placements->Add(button, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, parent->FromDIP(20));
    m_placements[static_cast<std::size_t>(i)] = button;
  }
  box->AddSpacer(parent->FromDIP(10));
  box->Add(placements, 0, wxALL, border);

  // One function builds the entries from the current order when asked, the other stores the chosen
  // index. If there are no other components, the list gets the single text from GetSlotText
  // instead of staying empty.
  wxWindow* slot = m_slot.Create(
      parent, kSlot,
      [this] {
        LazyChoice::Entries entries;
        for (const UpdateSlot& entry : m_schedule.GetOrder()) entries.texts.push_back(ToWx(entry.label));
        if (entries.texts.empty()) entries.texts.push_back(GetSlotText());
        entries.selection = m_schedule.GetPlace().slotIndex;
        return entries;
      },
      [this](int selection) {
        UpdateSchedule::Place place = m_schedule.GetPlace();
        place.slotIndex = selection;
        m_schedule.SetPlace(place);
      },
      true);
  box->Add(slot, 0, wxEXPAND | wxALL, border);
  page.sizer->Add(box, 0, wxEXPAND | wxALL, border);

  GeneValueTooltips::SetForField({m_placements[0], m_placements[1], m_placements[2]}, gene,
                                 "relative_update_time");
  GeneValueTooltips::SetForField({slot}, gene, "update_at_time");
  if (context.IsBatch())
    m_switch->SetToolTip(wxS("Update sequence cannot be batch edited"));
  else
    GeneValueTooltips::SetForField({m_switch}, gene, switchKey);
  return {parent, switches};
}

void UpdateScheduleBox::OnSwitched() {
  UpdateSchedule::Place place = m_schedule.GetPlace();
  place.scheduled = m_switch->GetValue();
  // A tract that is switched on starts out with the first slot in the order. A lobe keeps the
  // placement and slot it already had.
  if (place.scheduled && m_isTract) {
    place.placement = With;
    place.slotIndex = 0;
  }
  m_schedule.SetPlace(place);
  // Needed after each switch, because the placement buttons and the slot list are enabled only
  // while the gene is scheduled.
  ShowPlace();
}

void UpdateScheduleBox::Load(const Gene& gene) {
  // Without a genome the schedule loads against an empty list of genes.
  const Genome* genome = m_context->GetGenome();
  m_schedule.Load(gene, genome ? genome->GetGenes() : std::vector<Gene*>());
  ShowPlace();
}

wxString UpdateScheduleBox::GetSlotText() const {
  const std::vector<UpdateSlot>& order = m_schedule.GetOrder();
  if (order.empty()) return wxS("No other brain components");
  const auto index = static_cast<std::size_t>(m_schedule.GetPlace().slotIndex);
  // An index outside the order gives an empty text. That includes a negative one, since the cast
  // turns -1 into the largest size.
  return index < order.size() ? ToWx(order[index].label) : wxString();
}

void UpdateScheduleBox::ShowPlace() {
  const UpdateSchedule::Place& place = m_schedule.GetPlace();
  const bool isBatch = m_context->IsBatch();
  m_switch->SetValue(place.scheduled);
  m_switch->Enable(!isBatch);
  // Selecting one button clears the others of its group. A placement outside 0 to 2 makes at()
  // throw.
  m_placements.at(static_cast<std::size_t>(place.placement))->SetValue(true);
  m_slot.ShowText(GetSlotText());
  for (wxRadioButton* button : m_placements) button->Enable(place.scheduled && !isBatch);
  m_slot.GetControl()->Enable(place.scheduled && !isBatch);
}

void UpdateScheduleBox::Apply(const BrainEdit& edit) const {
  // Only the first edited gene is placed, so the list must not be empty. A batch skips this and
  // leaves m_result as it was.
  if (!m_context->IsBatch()) m_result = m_schedule.Apply(*edit.edited.front(), edit.genes);
}

// Speaks up for two results and stays silent for others, such as Done. It reads what the last
// Apply stored, so it belongs after it.
void UpdateScheduleBox::TellProblem() const {
  const auto tell = [this](const wxString& title, const wxString& text) {
    wxMessageBox(text, title, wxOK | wxICON_ERROR, wxGetTopLevelParent(m_switch));
  };
  if (m_result == UpdateSchedule::Result::MissingLobe)
    tell(wxS("Invalid Schedule Configuration"),
         wxS("This tract was removed from the update schedule. Set both a source and destination lobe to "
             "schedule it."));
  if (m_result == UpdateSchedule::Result::PastLastSlot)
    tell(wxS("Update Schedule"),
         wxS("This update order needs an update time past 65535, the largest a gene can hold, so the update "
             "schedule is unchanged."));
}
