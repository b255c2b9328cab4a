/*
 * Keeps one panel for each page and shows as notebook tabs just those that the genome's game has.
 * Panels are registered first; a layout for a game then inserts or removes tabs, while the panels
 * themselves live on. A new genome reaches every panel at once, but the refreshing is spread out:
 * the current page goes first, the other tabs wait in a queue that a one-shot timer works off one
 * panel at a time. Turning to a page refreshes it at once, even if its turn in the queue has not
 * come.
 */
#include "app/PageBook.h"

#include <gtk/gtk.h>
#include <wx/wupdlock.h>

#include <algorithm>

#include "ui/widgets/PageKeys.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kStepMilliseconds = 10;

// The row order is the tab order, and firstGame is the lowest game number that has the page. Game
// 2, for example, gets eight tabs: Brain and Variables need game 3.
constexpr struct {
  PageId id;
  const char* title;
  int firstGame;
} kPages[] = {{PageId::Cover, "Cover", 1},          {PageId::Genotype, "Genotype", 1},
              {PageId::Brain, "Brain", 3},          {PageId::GeneEditor, "Gene Editor", 1},
              {PageId::OrganView, "Organ View", 2}, {PageId::Biochemistry, "Biochemistry", 1},
              {PageId::Neurology, "Neurology", 1},  {PageId::Poses, "Poses", 1},
              {PageId::Variables, "Variables", 3},  {PageId::Export, "Export", 1}};

}  // namespace

PageBook::PageBook(wxWindow* parent)
    : wxNotebook(parent, wxID_ANY, wxDefaultPosition, parent->GetClientSize(), wxNB_TOP, wxS("notebook")) {
  LayOutPagesBeforeFirstAllocation(this);
  TurnPagesByKeys(*this);
  Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, &PageBook::OnPageChanged, this);
  Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {  // some lists keep these keys to themselves
    const int key = event.GetKeyCode();
    // Skipping passes the key on. The whole set of modifiers is compared, so Ctrl+Shift+PageDown
    // is passed on too.
    event.Skip(event.GetModifiers() != wxMOD_CONTROL || (key != WXK_PAGEUP && key != WXK_PAGEDOWN));
    if (!event.GetSkipped()) AdvanceSelection(key == WXK_PAGEDOWN);
  });
  m_timer.Bind(wxEVT_TIMER, &PageBook::OnTimer, this);
}

void PageBook::AddPanel(PageId id, BasePanel* panel) {
  panel->SetSize(GetClientSize());  // controls dislike being laid out in no space at all
  m_panels[id] = panel;
}

void PageBook::ApplyPanelLayout(int game) {
  // A panel added after this layout gets no tab until the game changes, so add the panels first.
  if (game == m_layoutGame) return;
  m_layoutGame = game;
  wxWindow* current = GetCurrentPage();
  const wxWindowUpdateLocker frozen(this);
  const wxEventBlocker quiet(this, wxEVT_NOTEBOOK_PAGE_CHANGED);

  // Counts the wanted pages passed so far, which is the index where a missing one belongs. From
  // game 1 to 3, Cover and Genotype make it 2, so Brain goes in at 2 and Gene Editor moves to 3.
  int position = 0;
  for (const auto& page : kPages) {
    const auto found = m_panels.find(page.id);
    if (found == m_panels.end()) continue;
    const int present = FindPage(found->second);
    const bool wanted = game >= page.firstGame;
    if (wanted && present == wxNOT_FOUND) {
      InsertPage(static_cast<std::size_t>(position), found->second, ToWx(page.title));
      found->second->Show();
    } else if (!wanted && present != wxNOT_FOUND) {
      RemovePage(static_cast<std::size_t>(present));
      found->second->Hide();
    }
    if (wanted) ++position;
  }
  // A book that is on the screen before its first page keeps the background of an empty one.
  gtk_widget_reset_style(GetHandle());
  // If the former page was removed, FindPage gives -1 and the first tab is chosen instead.
  if (GetPageCount() > 0) ChangeSelection(static_cast<std::size_t>(std::max(0, FindPage(current))));
}

bool PageBook::IsCurrent(PageId id) const {
  const auto found = m_panels.find(id);
  return found != m_panels.end() && GetCurrentPage() == found->second;
}

bool PageBook::ShowPage(PageId id) {
  const auto found = m_panels.find(id);
  const int position = found == m_panels.end() ? wxNOT_FOUND : FindPage(found->second);
  if (position == wxNOT_FOUND) return false;
  SetSelection(static_cast<std::size_t>(position));
  return true;
}

void PageBook::FocusPage() {
  // A control that wanted the focus before the window was on the screen believes that it has it.
  GetParent()->SetFocus();
  if (wxWindow* current = GetCurrentPage()) current->SetFocus();
}

void PageBook::SetGenome(Genome* genome) {
  // Without this, a genome set while the queue is still busy would leave panels queued twice.
  m_timer.Stop();
  m_waiting.clear();
  for (const auto& [id, panel] : m_panels) panel->SetGenomeDeferred(genome);
  BasePanel* current = GetCurrentPanel();
  for (const auto& [id, panel] : m_panels)
    if (panel != current && FindPage(panel) != wxNOT_FOUND) m_waiting.push_back(panel);
  if (current) current->RefreshIfDirty();
  if (!m_waiting.empty()) m_timer.StartOnce(kStepMilliseconds);
}

void PageBook::DetachGenome() {
  m_timer.Stop();
  m_waiting.clear();
  for (const auto& [id, panel] : m_panels) panel->SetGenomeDeferred(nullptr);
}

void PageBook::RefreshPages() {
  for (const auto& [id, panel] : m_panels) panel->MarkDirty();
  if (BasePanel* current = GetCurrentPanel()) current->RefreshIfDirty();
}

void PageBook::OnPageChanged(wxBookCtrlEvent& event) {
  event.Skip();
  if (BasePanel* current = GetCurrentPanel()) current->RefreshIfDirty();
}

void PageBook::OnTimer(wxTimerEvent&) {
  if (m_waiting.empty()) return;
  BasePanel* next = m_waiting.front();
  m_waiting.pop_front();
  next->RefreshIfDirty();
  // Starting again for each panel lets the event loop handle input between two refreshes.
  if (!m_waiting.empty()) m_timer.StartOnce(kStepMilliseconds);
}
