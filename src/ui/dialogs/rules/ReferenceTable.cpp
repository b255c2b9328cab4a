/*
 * Builds grids for reading, and a panel that adds searching and sorting to such a grid. The panel
 * keeps its rows in m_rows, and row i of the grid always shows m_rows[i]. Sorting reorders m_rows,
 * writes all cells again and then filters; filtering only shows or hides grid rows, so it never
 * disturbs that match. Row heights are fitted again after each of these steps, because the last
 * column wraps.
 */
#include "ui/dialogs/rules/ReferenceTable.h"

#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/srchctrl.h>
#include <wx/stattext.h>

#include <algorithm>

#include "ui/widgets/ThemeColours.h"

namespace {

// Overwrites cells but adds none, so the grid must already be large enough. After a sort, a row
// with fewer cells than the others would leave old text standing.
void FillGrid(wxGrid& grid, const std::vector<ReferenceRow>& rows) {
  for (std::size_t row = 0; row < rows.size(); ++row)
    for (std::size_t column = 0; column < rows[row].size(); ++column)
      grid.SetCellValue(static_cast<int>(row), static_cast<int>(column), rows[row][column]);
}

void ApplyColours(wxGrid& grid) {
  const auto colour = [](wxSystemColour name) { return wxSystemSettings::GetColour(name); };
  grid.SetDefaultCellBackgroundColour(colour(wxSYS_COLOUR_WINDOW));
  grid.SetDefaultCellTextColour(colour(wxSYS_COLOUR_WINDOWTEXT));
  grid.SetLabelBackgroundColour(colour(wxSYS_COLOUR_BTNFACE));
  grid.SetLabelTextColour(colour(wxSYS_COLOUR_BTNTEXT));
  grid.SetGridLineColour(colour(wxSYS_COLOUR_BTNSHADOW));
}

void FitRows(wxGrid& grid) {
  // False keeps the fitted heights from becoming minimum heights, so rows can shrink again when a
  // column is widened.
  grid.AutoSizeRows(false);  // passes over hidden rows
}

// Text without a number counts as 0.
long ToNumber(const wxString& text) {
  long number = 0;
  text.ToLong(&number);
  return number;
}

}  // namespace

wxGrid* CreateReferenceGrid(wxWindow* parent, const std::vector<ReferenceColumn>& columns,
                            const std::vector<ReferenceRow>& rows) {
  // A scrolling control without a size is laid out in less than nothing at first.
  auto* grid = new wxGrid(parent, wxID_ANY, wxDefaultPosition, parent->FromDIP(wxSize(400, 100)));
  grid->CreateGrid(static_cast<int>(rows.size()), static_cast<int>(columns.size()));
  grid->EnableEditing(false);
  grid->DisableDragRowSize();
  grid->SetRowLabelSize(0);
  for (std::size_t i = 0; i < columns.size(); ++i) {
    grid->SetColLabelValue(static_cast<int>(i), wxString::FromUTF8(columns[i].title));
    grid->AutoSizeColLabelSize(static_cast<int>(i));
    // The given width is a lower limit: a title that needs 90 pixels keeps them in a column of 60.
    grid->SetColSize(static_cast<int>(i),
                     std::max(grid->GetColSize(static_cast<int>(i)), parent->FromDIP(columns[i].width)));
  }
  auto* wrapped = new wxGridCellAttr;
  wrapped->SetRenderer(new wxGridCellAutoWrapStringRenderer);
  // There must be at least one column. The grid takes over the attribute, and the attribute its
  // renderer.
  grid->SetColAttr(static_cast<int>(columns.size()) - 1, wrapped);
  FillGrid(*grid, rows);

  FollowTheme(*grid, [grid] { ApplyColours(*grid); });
  // A new column width breaks the wrapped text elsewhere, so the heights must be fitted again.
  grid->Bind(wxEVT_GRID_COL_SIZE, [grid](wxGridSizeEvent& event) {
    event.Skip();
    FitRows(*grid);
  });
  // Nothing can be typed into the cells, so Tab goes on to the next control.
  grid->Bind(wxEVT_GRID_TABBING, [grid](wxGridEvent& event) {
    grid->Navigate(event.ShiftDown() ? wxNavigationKeyEvent::IsBackward : wxNavigationKeyEvent::IsForward);
  });
  grid->CallAfter([grid] { FitRows(*grid); });  // how high a wrapped text is shows only on the screen
  return grid;
}

ReferenceTable::ReferenceTable(wxWindow* parent, const wxString& introduction, const wxString& searchHint,
                               const std::vector<ReferenceColumn>& columns, std::vector<ReferenceRow> rows,
                               std::size_t firstSearchedColumn)
    : wxPanel(parent), m_rows(std::move(rows)), m_firstSearchedColumn(firstSearchedColumn) {
  auto* text = new wxStaticText(this, wxID_ANY, introduction);
  m_search = new wxSearchCtrl(this, wxID_ANY);
  m_search->ShowCancelButton(true);
  m_search->SetDescriptiveText(searchHint);
  m_grid = CreateReferenceGrid(this, columns, m_rows);
  // Needs both m_search and m_grid, since it ends in ShowRows.
  SortBy(0, true);

  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(text, 0, wxALL, FromDIP(5));
  sizer->Add(m_search, 0, wxEXPAND | wxALL, FromDIP(5));
  sizer->Add(m_grid, 1, wxEXPAND | wxALL, FromDIP(5));
  SetSizer(sizer);

  m_search->Bind(wxEVT_TEXT, [this](wxCommandEvent&) { ShowRows(); });
  m_grid->Bind(wxEVT_GRID_LABEL_LEFT_CLICK, [this](wxGridEvent& event) {
    // The column is negative for a click outside the column headers. A second click on the sorted
    // column reverses it; another column starts ascending.
    if (event.GetCol() >= 0) SortBy(event.GetCol(), event.GetCol() != m_sortColumn || !m_ascending);
  });
}

void ReferenceTable::SortBy(int column, bool ascending) {
  m_sortColumn = column;
  m_ascending = ascending;
  // Descending order swaps the two rows instead of negating the result, so equal rows still
  // compare as equal and the stable sort keeps their former order. With 7 on the left and 3 on the
  // right, descending tests 3 < 7, and 7 comes first. Column 0 is compared as numbers, which puts
  // 9 before 10.
  std::ranges::stable_sort(m_rows, [&](const ReferenceRow& left, const ReferenceRow& right) {
    const wxString& a = (ascending ? left : right)[static_cast<std::size_t>(column)];
    const wxString& b = (ascending ? right : left)[static_cast<std::size_t>(column)];
    return column == 0 ? ToNumber(a) < ToNumber(b) : a.Lower() < b.Lower();
  });
  FillGrid(*m_grid, m_rows);
  ShowRows();
}

void ReferenceTable::ShowRows() {
  const wxString searched = m_search->GetValue().Lower();
  const auto matches = [&](const ReferenceRow& row) {
    // Case is ignored. An empty search is found in any text, so clearing the box brings the rows
    // back. Rows must have at least m_firstSearchedColumn cells.
    return std::any_of(row.begin() + static_cast<std::ptrdiff_t>(m_firstSearchedColumn), row.end(),
                       [&](const wxString& text) { return text.Lower().Contains(searched); });
  };
  const wxGridUpdateLocker frozen(m_grid);
  for (std::size_t i = 0; i < m_rows.size(); ++i) {
    const int row = static_cast<int>(i);
    if (matches(m_rows[i]))
      m_grid->ShowRow(row);
    else
      m_grid->HideRow(row);
  }
  FitRows(*m_grid);
}
