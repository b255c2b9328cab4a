/*
 * Supplies the notebook, the update schedule and the rule pages that brain gene editors share. A
 * derived dialog calls CreateBook first, as AddPage and AddRulePages put their pages into m_book.
 * Loading, saving and the checks for changes hand over to m_schedule and m_rules, but only when
 * HasRules says that the game is above 2. The rules go into the gene, while the schedule and the
 * rule notes go through SaveToBrain.
 */
#include "ui/dialogs/brain/BrainGeneDialog.h"

#include <wx/display.h>
#include <wx/settings.h>

#include <algorithm>
#include <limits>

#include "ui/widgets/PageKeys.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/ScrolledPage.h"

namespace {

constexpr int kScrollStep = 10;
constexpr int kTitleBarHeight = 40;

}  // namespace

void BrainGeneDialog::CreateBook() {
  m_book = new wxNotebook(this, wxID_ANY);
  LayOutPagesBeforeFirstAllocation(m_book);
  TurnPagesByKeys(*m_book);  // number boxes would jump to their ends
  GetSizer()->Add(m_book, 1, wxEXPAND | wxALL, FromDIP(5));
}

Place BrainGeneDialog::AddPage(const wxString& title, const std::vector<std::string>& fieldKeys, int columns,
                               bool hasBanner) {
  // The page gets its sizer before AddPageTop fills it, and joins the notebook only when its top
  // part is there. The caller adds the rest through the returned place.
  auto* page = new ScrolledPage(m_book, FromDIP(wxSize(600, 400)), 0);
  page->SetSizer(new wxBoxSizer(wxVERTICAL));
  const Place place(page, page->GetSizer());
  AddPageTop(place, fieldKeys, columns, hasBanner);
  m_book->AddPage(page, title);
  return place;
}

void BrainGeneDialog::AddSchedule(const Place& page, std::string_view switchKey) {
  // Create must come first: it makes the row that takes the extra field, and also the control that
  // FindWindow looks up. The tab order then follows the order on the screen, not the order of
  // creation.
  const Place row = m_schedule.Create(page, GetContext(), switchKey);
  const EditorField& runsAlways = AddRow(row, "init_rule_runs_always", {.id = 1011});
  runsAlways.GetControl()->MoveAfterInTabOrder(FindWindow(UpdateScheduleBox::kUpdated));
}

void BrainGeneDialog::AddRulePages(int firstButtonId) {
  m_rules.Create(m_book, GetContext(), firstButtonId);
}

wxStaticBoxSizer* BrainGeneDialog::AddBoxTo(const Place& place, const wxString& title, int proportion) {
  auto* box = new wxStaticBoxSizer(wxVERTICAL, place.parent, title);
  place.sizer->Add(box, proportion, wxEXPAND | wxALL, place.parent->FromDIP(5));
  return box;
}

Place BrainGeneDialog::AddRowTo(const Place& place) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  place.sizer->Add(row, 0, wxEXPAND);
  return {place.parent, row};
}

// The base class goes first. The rules are shown again only when a gene is there.
void BrainGeneDialog::RefreshChoiceLists() {
  BaseGeneDialog::RefreshChoiceLists();
  if (HasRules() && GetGene()) m_rules.ShowRules();
}

// Reloads the schedule alone, so input on the rule pages isn't touched.
void BrainGeneDialog::RefreshUpdateSchedule() {
  const Gene* gene = GetGene();
  if (HasRules() && gene) m_schedule.Load(*gene);
}

void BrainGeneDialog::LoadFromGene(const Gene& gene) {
  if (!HasRules()) return;
  m_schedule.Load(gene);
  m_rules.Load(gene);
}

void BrainGeneDialog::SaveToGene(Gene& gene) const {
  // A batch skips the rules, so the rules shown here aren't written over those of other genes.
  if (HasRules() && !GetContext().IsBatch()) m_rules.SaveRules(gene);
}

void BrainGeneDialog::SaveToBrain(const BrainEdit& edit) const {
  if (!HasRules()) return;
  m_schedule.Apply(edit);
  // ruleNotes is a pointer that may be null; the notes are saved only when there is a place for
  // them.
  if (edit.ruleNotes) m_rules.SaveNotes(*edit.ruleNotes);
}

bool BrainGeneDialog::HasOtherInput() const {
  // The schedule is no part of what SaveToGene writes, so a change in it has to be reported
  // separately.
  return HasRules() && m_schedule.IsChanged();
}

bool BrainGeneDialog::HasUnsavedNotes() const {
  return BaseGeneDialog::HasUnsavedNotes() || (HasRules() && m_rules.HaveChangedNotes());
}

// On a low screen the pages scroll.
void BrainGeneDialog::FitToContents() {
  // Gives the pages their minimum sizes under a height limit and returns the tallest natural
  // height. Only pages above the limit scroll, and they get the width of the scroll bar on top so
  // that it doesn't take room from the controls. Pages of another class are skipped.
  const auto limitHeight = [this](int limit) {
    int tallest = 0;
    for (std::size_t i = 0; i < m_book->GetPageCount(); ++i) {
      auto* page = dynamic_cast<ScrolledPage*>(m_book->GetPage(i));
      if (!page) continue;
      wxSize size = page->GetSizer()->CalcMin();
      tallest = std::max(tallest, size.y);
      const bool scrolls = size.y > limit;
      if (scrolls) size = {size.x + wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, this), limit};
      page->SetScrollRate(0, scrolls ? FromDIP(kScrollStep) : 0);
      page->SetMinSize(size);
    }
    return tallest;
  };
  // The first pass has no limit, which also undoes the limits of an earlier call, so the window
  // can be measured at its natural height. With a tallest page of 900, a window of 1000 and room
  // for 860, the excess is 140 and the second pass limits the pages to 760.
  const int tallest = limitHeight(std::numeric_limits<int>::max());
  const int room = wxDisplay(GetParent()).GetClientArea().height - FromDIP(kTitleBarHeight);
  const int excess = GetSizer()->ComputeFittingWindowSize(this).y - room;
  if (excess > 0) limitHeight(tallest - excess);
  // Last, because it has to work with the minimum sizes set above.
  BaseGeneDialog::FitToContents();
}

void BrainGeneDialog::OnApplied() {
  if (HasRules()) m_schedule.TellProblem();
}
