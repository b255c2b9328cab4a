/*
 * Shows changed genes in a virtual list above a tree with the details of the selected one.
 * SetDifferences stores the data, the list asks for texts and colours row by row, and a selection
 * leads to ShowDifferenceDetails, which rebuilds the tree. The current difference is a pointer
 * into the stored vector, so whatever replaces or sorts that vector has to set it again. Hidden
 * columns are left out of the list, and a table of shown columns translates between list positions
 * and summary columns.
 */
#include "ui/analysis/ComparisonSummaryView.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/menu.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/splitter.h>
#include <wx/stattext.h>
#include <wx/treectrl.h>
#include <wx/wupdlock.h>

#include <utility>

#include "ui/widgets/ClipboardText.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ThemeColours.h"
#include "ui/widgets/ToWx.h"
#include "ui/widgets/TreeKeys.h"

namespace {

constexpr int kBorder = 5;

constexpr ChoosableColumn kColumns[kSummaryColumnCount] = {
    {L"", L"gutter", 20, true},
    {L"Gene Type", L"genetype", 120, true},
    {L"Gene ID", L"geneid", 65, true},
    {L"Left #", L"leftnum", 65, true},
    {L"Right #", L"rightnum", 65, true},
    {L"Description", L"description", 380, true},
    {L"Combined Caption", L"caption", 260, false},
    {L"Left Caption", L"leftcaption", 200, false},
    {L"Right Caption", L"rightcaption", 200, false},
};

// Green stands for added and red for removed genes; the yellow of the default case covers the
// other kinds of difference.
wxColour GetRowColour(DifferenceType type) {
  const bool isDark = IsDarkTheme();
  switch (type) {
    case DifferenceType::Added:
      return isDark ? wxColour(30, 60, 30) : wxColour(220, 255, 220);
    case DifferenceType::Removed:
      return isDark ? wxColour(60, 30, 30) : wxColour(255, 220, 220);
    default:
      return isDark ? wxColour(60, 60, 30) : wxColour(255, 255, 220);
  }
}

void AddHeading(wxSizer& layout, wxWindow* pane, const wxString& text) {
  auto* heading = new wxStaticText(pane, wxID_ANY, text, wxDefaultPosition, wxDefaultSize,
                                   wxALIGN_CENTRE_HORIZONTAL);
  heading->SetFont(heading->GetFont().Bold());
  layout.Add(heading, 0, wxEXPAND | wxALL, pane->FromDIP(kBorder));
}

}  // namespace

// Asks for the texts of the rows that are seen.
class ComparisonSummaryView::List : public DarkModeListCtrl {
 public:
  List(wxWindow* parent, const ComparisonSummaryView& view)
      : DarkModeListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                         wxLC_REPORT | wxLC_SINGLE_SEL | wxLC_VIRTUAL),
        m_view(view) {}

  // Gives -1 when no row is selected.
  long GetSelectedRow() const { return GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED); }

 private:
  const FilteredDifference& GetDifference(long row) const {
    return m_view.m_differences[static_cast<std::size_t>(row)];
  }
  wxString OnGetItemText(long row, long column) const override {
    // List positions count only shown columns. With the gutter hidden, position 0 is summary
    // column 1, the gene type.
    const std::size_t shown = m_view.m_shownColumns[static_cast<std::size_t>(column)];
    return ToWx(GetSummaryText(*m_view.m_result, GetDifference(row), static_cast<SummaryColumn>(shown)));
  }
  wxItemAttr* OnGetItemAttr(long row) const override {
    // The list neither keeps nor deletes the pointer it gets, so one attribute is refilled for
    // each row. It is mutable because this method is const.
    m_attributes.SetBackgroundColour(GetRowColour(GetDifference(row).type));
    return &m_attributes;
  }

  const ComparisonSummaryView& m_view;
  mutable wxItemAttr m_attributes;
};

ComparisonSummaryView::ComparisonSummaryView(wxWindow* parent)
    : wxPanel(parent), m_columns(wxS("Summary"), kColumns) {
  auto* splitter =
      new wxSplitterWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxSP_3DSASH | wxSP_LIVE_UPDATE);
  // When the window grows, the list takes 60% of the added height and the tree the rest.
  splitter->SetSashGravity(0.6);
  splitter->SetMinimumPaneSize(FromDIP(100));
  wxWindow* top = MakeListPane(splitter);
  splitter->SplitHorizontally(top, MakeTreePane(splitter));
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->Add(splitter, 1, wxEXPAND);
  SetSizer(layout);
}

wxWindow* ComparisonSummaryView::MakeListPane(wxWindow* parent) {
  auto* pane = new wxPanel(parent);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  AddHeading(*layout, pane, wxS("Changed Genes"));
  m_list = new List(pane, *this);
  // Needs the list to exist, and fills the table of shown columns that the list reads for its
  // texts.
  SetupColumns();
  layout->Add(m_list, 1, wxEXPAND | wxALL, FromDIP(kBorder));
  pane->SetSizer(layout);

  const auto show = [this](wxListEvent& event) {
    // An index of -1 turns into a huge number here and fails the range check.
    const auto row = static_cast<std::size_t>(event.GetIndex());
    if (row < m_differences.size()) ShowDifferenceDetails(&m_differences[row]);
  };
  m_list->Bind(wxEVT_LIST_ITEM_SELECTED, show);
  m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, show);
  m_list->Bind(wxEVT_LIST_ITEM_RIGHT_CLICK, [this](wxListEvent& event) { ShowRowMenu(event.GetIndex()); });
  m_list->Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent& event) {  // the menu key
    // The default position marks the menu key. A right click has real coordinates and is handled
    // by the event above, so the menu doesn't open twice.
    if (event.GetPosition() == wxDefaultPosition) ShowRowMenu(m_list->GetSelectedRow());
  });
  m_list->Bind(wxEVT_LIST_COL_CLICK, [this](wxListEvent& event) { OnColumnClick(event.GetColumn()); });
  m_list->Bind(wxEVT_LIST_COL_RIGHT_CLICK, [this](wxListEvent&) {
    // The columns are built anew, as positions shift when one is hidden. Filling the list again
    // then selects its first row.
    m_columns.ShowMenu(*m_list, [this] {
      SetupColumns();
      PopulateList();
    });
  });
  return pane;
}

wxWindow* ComparisonSummaryView::MakeTreePane(wxWindow* parent) {
  auto* pane = new wxPanel(parent);
  auto* layout = new wxBoxSizer(wxVERTICAL);
  AddHeading(*layout, pane, wxS("Gene Difference Details"));
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  auto* allFields = new wxCheckBox(pane, wxID_ANY, wxS("Show All Fields"));
  auto* copyAll = new wxButton(pane, wxID_ANY, wxS("Copy All"));
  row->Add(allFields, 0, wxALIGN_CENTRE_VERTICAL);
  row->AddStretchSpacer();
  row->Add(copyAll, 0, wxALIGN_CENTRE_VERTICAL);
  layout->Add(row, 0, wxEXPAND | wxALL, FromDIP(kBorder));
  m_tree = new wxTreeCtrl(pane, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                          wxTR_HAS_BUTTONS | wxTR_NO_LINES | wxTR_LINES_AT_ROOT | wxTR_HIDE_ROOT);
  KeepKeysOffHiddenRoot(*m_tree);
  m_tree->SetFont(m_tree->GetFont().Larger());
  FollowTheme(*m_tree, [tree = m_tree] {
    tree->SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOX));
    tree->SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_LISTBOXTEXT));
  });
  layout->Add(m_tree, 1, wxEXPAND | wxALL, FromDIP(kBorder));
  pane->SetSizer(layout);

  allFields->Bind(wxEVT_CHECKBOX, [this](wxCommandEvent& event) {
    m_showAllFields = event.IsChecked();
    // The lines are described anew because the checkbox changes which fields they contain.
    if (m_current) ShowDifferenceDetails(m_current);
  });
  copyAll->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) {
    // Copies the lines as last described, so the text follows the Show All Fields setting.
    if (m_current) CopyTextToClipboard(JoinLines(m_lines));
  });
  m_tree->Bind(wxEVT_TREE_ITEM_MENU, [this](wxTreeEvent& event) { ShowLineMenu(event.GetItem()); });
  return pane;
}

// Rebuilds the list columns and the table of shown columns together; if they got out of step,
// texts and sorting would use the wrong column.
void ComparisonSummaryView::SetupColumns() {
  m_list->DeleteAllColumns();
  m_shownColumns.clear();
  for (std::size_t i = 0; i < kSummaryColumnCount; ++i) {
    if (!m_columns.IsShown(i)) continue;
    m_shownColumns.push_back(i);
    m_list->AppendColumn(kColumns[i].title, i == 0 ? wxLIST_FORMAT_CENTRE : wxLIST_FORMAT_LEFT,
                         FromDIP(kColumns[i].width));
  }
}

void ComparisonSummaryView::SetDifferences(std::shared_ptr<const ComparisonResult> result,
                                           std::vector<FilteredDifference> differences) {
  // The order matters: the list is emptied so that it asks for no rows, and the details are
  // cleared so that m_current doesn't point into the old vector. Only then is the data replaced.
  m_list->SetItemCount(0);
  ShowDifferenceDetails(nullptr);
  m_result = std::move(result);
  m_differences = std::move(differences);
  // The new differences come in their own order, which the arrow of an earlier sort wouldn't
  // describe.
  m_list->RemoveSortIndicator();
  PopulateList();
}

void ComparisonSummaryView::PopulateList() {
  m_list->SetItemCount(static_cast<long>(m_differences.size()));
  m_list->Refresh();
  if (m_differences.empty()) return;
  constexpr long kStates = wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED;
  m_list->SetItemState(0, kStates, kStates);
  m_list->EnsureVisible(0);
  // Called directly, since selecting the first row needn't raise an event when it is already
  // selected, although another difference may now stand there.
  ShowDifferenceDetails(&m_differences.front());
}

void ComparisonSummaryView::RefreshTexts() {
  m_list->Refresh();
  if (m_current) ShowDifferenceDetails(m_current);
}

void ComparisonSummaryView::OnColumnClick(int column) {
  // A click beside the last column can arrive as -1.
  if (column < 0 || static_cast<std::size_t>(column) >= m_shownColumns.size()) return;
  const int clicked = static_cast<int>(m_shownColumns[static_cast<std::size_t>(column)]);
  // A different column starts ascending, and a second click on the same one turns the order round.
  m_sortAscending = clicked != m_sortColumn || !m_sortAscending;
  m_sortColumn = clicked;
  if (m_result)
    SortDifferences(*m_result, m_differences, static_cast<SummaryColumn>(clicked), m_sortAscending);
  // The arrow needs the list position, not the summary column that sorting uses.
  m_list->ShowSortIndicator(column, m_sortAscending);
  PopulateList();
}

void ComparisonSummaryView::ShowDifferenceDetails(const FilteredDifference* difference) {
  m_current = difference;
  m_lines = difference ? DescribeGene(*m_result, *difference, m_showAllFields) : std::vector<DetailLine>();
  // Holds back repainting until the method ends, so the tree doesn't flicker while it is rebuilt.
  const wxWindowUpdateLocker frozen(m_tree);
  m_tree->DeleteAllItems();
  const wxTreeItemId root = m_tree->AddRoot(wxS("Details"));
  std::vector<wxTreeItemId> headings;
  for (const DetailLine& line : m_lines) {
    // A line of level 0 becomes a heading, and any deeper line goes under the latest heading. So
    // the first line has to be of level 0, or there would be no heading to take. Levels 0, 1, 1,
    // 0, 1 give two headings with two lines and one line.
    const wxTreeItemId item = m_tree->AppendItem(line.level == 0 ? root : headings.back(), ToWx(line.text));
    if (line.isBold) m_tree->SetItemBold(item);
    if (line.level == 0) headings.push_back(item);
  }
  // Headings are expanded last, as an item without children can't be opened.
  for (const wxTreeItemId& heading : headings) m_tree->Expand(heading);
  // Reported for cleared details too, so the owner also learns that nothing is selected any more.
  if (onSelection) onSelection();
}

void ComparisonSummaryView::ShowRowMenu(long row) {
  // Row -1, which the menu key gives without a selection, opens no menu.
  if (row >= 0 && static_cast<std::size_t>(row) < m_differences.size())
    onGeneMenu(*m_differences[static_cast<std::size_t>(row)].gene);
}

void ComparisonSummaryView::ShowLineMenu(const wxTreeItemId& line) {
  if (!line.IsOk()) return;
  wxMenu menu;
  const int copy = menu.Append(wxID_COPY, wxS("Copy"))->GetId();
  // The text is taken now and copied into the handler, so copying doesn't depend on the tree item.
  const std::string text = FromWx(m_tree->GetItemText(line));
  menu.Bind(
      wxEVT_MENU, [text](wxCommandEvent&) { CopyTextToClipboard(text); }, copy);
  m_tree->PopupMenu(&menu);
}
