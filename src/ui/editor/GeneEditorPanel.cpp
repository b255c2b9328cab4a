/*
 * Keeps the rows of the gene list in step with the genome, the filter and the sort order. A change
 * to any of them leads to RebuildRows, which lists the matching positions, sorts them and hands
 * them to the list control. A new genome is taken in two steps: SetGenomeDeferred empties the list
 * at once, and RefreshDisplay fits the columns and scrolls to the top when the page is shown.
 * Selections go in and out as genome positions, never as rows. Button updates are gathered and run
 * later.
 */
#include "ui/editor/GeneEditorPanel.h"

#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>

#include <utility>

#include "model/queries/GeneList.h"
#include "model/queries/GeneSort.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/editor/GeneDragAndDrop.h"
#include "ui/editor/GeneFilterBar.h"
#include "ui/editor/GeneListCommands.h"
#include "ui/editor/GeneSidebar.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/ToWx.h"

namespace {
constexpr int kFitDelayMilliseconds = 150;
}

GeneEditorPanel::GeneEditorPanel(wxWindow* parent) : BasePanel(parent) {
  m_filterBar = new GeneFilterBar(
      this, [this](const wxString& query) { ApplyFilter(FromWx(query)); }, [this] { HideFilterBar(); });
  m_list = new VirtualGeneListCtrl(this, wxID_ANY);
  m_sidebar = new GeneSidebar(this);

  auto* row = new wxBoxSizer(wxHORIZONTAL);
  row->Add(m_list, wxSizerFlags(1).Expand().Border(wxTOP | wxBOTTOM | wxRIGHT, 5));
  row->Add(m_sidebar, wxSizerFlags().Expand().Border(wxTOP | wxBOTTOM | wxRIGHT, 5));
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(m_filterBar, wxSizerFlags().Expand().Border(wxALL, 5));
  sizer->Add(row, wxSizerFlags(1).Expand());
  SetSizer(sizer);
  m_filterBar->Hide();
  m_sidebar->UpdateButtons();

  const auto updateButtons = [this](wxListEvent& event) {
    UpdateButtonsSoon();
    // Skipped so that other handlers of the list still get the event.
    event.Skip();
  };
  // The toolkit is silent about rows that are selected together, but one of them gets the focus.
  for (const auto& type : {wxEVT_LIST_ITEM_SELECTED, wxEVT_LIST_ITEM_DESELECTED, wxEVT_LIST_ITEM_FOCUSED})
    m_list->Bind(type, updateButtons);
  m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent& event) { OpenEditor(event.GetIndex()); });
  m_list->Bind(wxEVT_LIST_COL_CLICK, [this](wxListEvent& event) {
    // A click beside the columns reports -1. Otherwise the column number is used as the GeneColumn
    // value, so both must keep the same order.
    if (event.GetColumn() >= 0) SortBy(static_cast<GeneColumn>(event.GetColumn()));
  });
  m_list->Bind(wxEVT_KEY_DOWN, [this](wxKeyEvent& event) {
    // Keys that are no shortcut go on to the list, which needs them for moving through its rows.
    if (!RunGeneListShortcut(*this, event)) event.Skip();
  });
  EnableGeneDragAndDrop(*this);
  m_list->Bind(wxEVT_CONTEXT_MENU,
               [this](wxContextMenuEvent& event) { ShowContextMenu(event.GetPosition()); });
  // Takes the IDs from New to Redo. A command added outside that range wouldn't arrive here.
  Bind(
      wxEVT_MENU, [this](wxCommandEvent& event) { RunGeneListCommand(*this, event.GetId()); },
      GeneListCommand::New, GeneListCommand::Redo);

  m_fitTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { m_list->FitToWidth(); });
  m_list->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    event.Skip();
    // Each size event starts the wait again, so the columns are fitted once the size has settled:
    // events at 0, 50 and 100 ms lead to one fit at about 250 ms.
    if (GetGenome())
      m_fitTimer.StartOnce(kFitDelayMilliseconds);
    else
      m_list->FitToWidth();  // only titles to measure
  });
}

PanelHost* GeneEditorPanel::GetHost() const {
  return FindPanelHost(GetParent());
}

void GeneEditorPanel::SetGenomeDeferred(Genome* genome) {
  // Compared before the base class is told, as GetGenome() still gives the old genome here.
  if (genome != GetGenome()) {
    m_list->ShowGenes(nullptr, {});  // the old one may be gone before the page is seen again
    m_isNewGenome = true;
    m_sidebar->SetGenome(genome);
    UpdateButtonsSoon();
  }
  BasePanel::SetGenomeDeferred(genome);
}

void GeneEditorPanel::RefreshDisplay() {
  RebuildIfStale();
  m_list->Refresh();  // in other colours, perhaps
  // The rest runs once for each new genome; later refreshes leave the scroll position and the
  // focus as they are.
  if (!std::exchange(m_isNewGenome, false)) return;
  m_list->FitToWidth();
  m_list->ScrollToRow(0);
  // A list out of sight must not take the focus from what the user is working in.
  if (m_list->IsShownOnScreen()) m_list->SetFocus();
}

// Also while another page is in sight: the selection must name the right genes at any time.
void GeneEditorPanel::OnGenomeChanged(Genome::ChangeType, std::uint64_t) {
  RebuildIfStale();
}

void GeneEditorPanel::RebuildIfStale() {
  // RebuildRows clears the dirty mark through MarkDrawn, so several calls after one change rebuild
  // once. For a genome not yet shown the mark stays.
  if (GetGenome() && IsDirty()) RebuildRows();
}

void GeneEditorPanel::RebuildRows() {
  const Genome& genome = *GetGenome();
  if (!m_isNewGenome) MarkDrawn();  // else the page has more to do when it is seen
  std::vector<std::size_t> positions = ListGenes(genome, m_filterText);
  // ListGenes already gives ascending positions, so the default order needs no sorting.
  if (m_sortColumn != GeneColumn::Position || !m_sortAscending)
    positions = SortGenes(genome, positions, m_sortColumn, m_sortAscending);
  // In an order of values a changed gene goes elsewhere, and whoever changed it wants to see where.
  const bool follows = m_sortColumn != GeneColumn::Position && m_list->IsInView(m_list->GetFocusedRow());
  // Whether to follow was settled above, while the list still had its old rows.
  m_list->ShowGenes(&genome, std::move(positions));
  if (follows && !m_list->IsEmpty()) m_list->EnsureVisible(m_list->GetFocusedRow());
  m_list->FitToContent();
  UpdateButtonsSoon();
}

void GeneEditorPanel::ClearDisplayCaches() {
  m_list->ForgetTexts();
  if (GetGenome()) RebuildRows();  // they may be sorted by these names
}

void GeneEditorPanel::ReloadAppearance() {
  m_sidebar->LoadPreferences();
  ClearDisplayCaches();
}

void GeneEditorPanel::SortBy(GeneColumn column) {
  // Must come before the new column is stored, since it compares with the old one. A first click
  // on a column sorts upwards, a second downwards, a third upwards again.
  m_sortAscending = column != m_sortColumn || !m_sortAscending;
  m_sortColumn = column;
  m_list->ShowSortIndicator(static_cast<int>(column), m_sortAscending);
  // Without a genome the order is still remembered, and the next RebuildRows uses it.
  if (!GetGenome()) return;
  RebuildRows();
  m_list->ScrollToRow(m_list->GetFirstSelected());
  m_list->SetFocus();
}

void GeneEditorPanel::ApplyFilter(const std::string& text) {
  // Spares a rebuild when the same text arrives twice, as it may when the filter bar reports a
  // query that was also applied directly.
  if (text == m_filterText) return;
  m_filterText = text;
  if (!GetGenome()) return;
  RebuildRows();
  m_list->ScrollToRow(m_list->GetFirstSelected());
}

void GeneEditorPanel::ShowFilterBar() {
  m_filterBar->Show();
  Layout();
  m_filterBar->FocusText();
}

void GeneEditorPanel::HideFilterBar() {
  if (!m_filterBar->IsShown()) return;
  m_filterBar->Hide();
  m_filterBar->SetQuery(wxString());
  // An empty filter lists all genes again. It is applied here directly, so the result doesn't
  // depend on the bar reporting its new text.
  ApplyFilter({});
  m_list->SetFocus();
  Layout();
}

void GeneEditorPanel::ToggleFilterBar() {
  if (m_filterBar->IsShown())
    HideFilterBar();
  else
    ShowFilterBar();
}

void GeneEditorPanel::SetFilterText(const wxString& text) {
  m_filterBar->SetQuery(text);
  ApplyFilter(FromWx(text));
  ShowFilterBar();
}

// Once for a thousand rows that change together.
void GeneEditorPanel::UpdateButtonsSoon() {
  // The first call sets the flag and queues the update; until that has run, further calls return
  // here.
  if (std::exchange(m_buttonUpdateQueued, true)) return;
  CallAfter([this] {
    // Cleared before the update, so that a change during it can queue another.
    m_buttonUpdateQueued = false;
    m_sidebar->UpdateButtons();
  });
}

std::vector<std::size_t> GeneEditorPanel::GetSelectedGeneIndices() const {
  return m_list->GetSelectedGenes();
}

void GeneEditorPanel::SelectGenes(const std::vector<std::size_t>& positions, EditHost::Scroll scroll) {
  // Positions are turned into rows next, and stale rows could give the wrong ones after an edit.
  RebuildIfStale();
  m_list->SelectGenes(positions);
  if (scroll == EditHost::Scroll::ToFirst) m_list->ScrollToSelection();
  UpdateButtonsSoon();
}

void GeneEditorPanel::SelectAllGenes() {
  m_list->SelectAllGenes();
  UpdateButtonsSoon();
}

void GeneEditorPanel::SelectGeneByNumber(std::int64_t position) {
  const Genome* genome = GetGenome();
  if (!genome) return;
  // A negative number becomes a huge one and fails the range check below, so -1 needs no test of
  // its own. The message shows the number as it was given.
  const auto index = static_cast<std::size_t>(position);
  if (index >= genome->GetGeneCount()) {
    wxMessageBox(wxString::Format(wxS("Gene number %lld is out of range.\nValid range: 0-%zu"),
                                  static_cast<long long>(position), genome->GetGeneCount() - 1),
                 wxS("Invalid Gene Number"), wxOK | wxICON_WARNING, this);
    return;
  }
  // Selects without scrolling, because ScrollToRow places the row right after.
  SelectGenes({index}, EditHost::Scroll::Keep);
  m_list->ScrollToRow(m_list->FindRow(index));
  m_list->SetFocus();
}

void GeneEditorPanel::OpenEditor(long row) {
  const auto position = m_list->GetGeneIndex(row);
  PanelHost* host = GetHost();
  if (host && position) OpenGeneEditor(*host, GetGenome()->GetGene(*position));
}

void GeneEditorPanel::ShowContextMenu(wxPoint screenPosition) {
  // The menu key gives no mouse position, so the focused row stands in for the row under the
  // pointer.
  const bool fromKeyboard = screenPosition == wxDefaultPosition;
  const long row = fromKeyboard ? m_list->GetFocusedRow() : m_list->FindRowAt(screenPosition);
  // Only after the row was found, since this replaces the position that the row is looked up with.
  screenPosition = m_list->FindMenuPlace(screenPosition);
  m_menuGene = m_list->GetGeneIndex(row);  // a filter typed just before may still change the rows
  const std::unique_ptr<wxMenu> menu = MakeGeneListMenu(*this);
  // PopupMenu returns when the menu has closed, so the menu may be destroyed at the end of this
  // function. It takes client coordinates.
  PopupMenu(menu.get(), ScreenToClient(screenPosition));
}

std::optional<std::size_t> GeneEditorPanel::GetGeneIndexOfRow(long row) const {
  // Row and position differ once the list is sorted or filtered: row 0 may show gene 57.
  return m_list->GetGeneIndex(row);
}

void GeneEditorPanel::ShowDropRow(long row) {
  m_list->ShowDropRow(row);
}

bool GeneEditorPanel::IsRelativeDrag() const {
  return m_sidebar->IsRelativeDrag();
}
