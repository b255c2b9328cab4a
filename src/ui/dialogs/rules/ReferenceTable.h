#pragma once
#include <wx/grid.h>
#include <wx/panel.h>

#include <vector>

class wxSearchCtrl;

struct ReferenceColumn {
  const char* title;
  int width;
};
using ReferenceRow = std::vector<wxString>;

// A grid to be read, with its last column wrapped.
wxGrid* CreateReferenceGrid(wxWindow* parent, const std::vector<ReferenceColumn>& columns,
                            const std::vector<ReferenceRow>& rows);

// Texts to look things up in. Typing hides the rows that lack the typed text, a click on a header sorts. The
// first column holds numbers.
class ReferenceTable : public wxPanel {
 public:
  ReferenceTable(wxWindow* parent, const wxString& introduction, const wxString& searchHint,
                 const std::vector<ReferenceColumn>& columns, std::vector<ReferenceRow> rows,
                 std::size_t firstSearchedColumn);

 private:
  void SortBy(int column, bool ascending);
  void ShowRows();

  std::vector<ReferenceRow> m_rows;  // in the order of the grid
  std::size_t m_firstSearchedColumn;
  int m_sortColumn = 0;
  bool m_ascending = true;
  wxSearchCtrl* m_search;
  wxGrid* m_grid;
};
