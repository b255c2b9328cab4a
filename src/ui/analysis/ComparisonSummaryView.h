/*
 * Declares a panel that shows the filtered differences of a comparison as a list beside a tree of
 * details for one of them. The owner passes data in through SetDifferences, hears of selections
 * and menu requests through the two callbacks, and then asks GetSelectedGene, which may return
 * null.
 */
#pragma once
#include <wx/panel.h>
#include <wx/treebase.h>

#include <functional>
#include <memory>
#include <vector>

#include "analysis/comparison/ComparisonTexts.h"
#include "ui/analysis/ColumnChoice.h"

class DarkModeListCtrl;
class wxListEvent;
class wxTreeCtrl;

// The genes that differ, one a row, and everything about the selected one.
class ComparisonSummaryView : public wxPanel {
 public:
  explicit ComparisonSummaryView(wxWindow* parent);

  std::function<void()> onSelection;
  std::function<void(const GeneDifference& gene)> onGeneMenu;

  void SetDifferences(std::shared_ptr<const ComparisonResult> result,
                      std::vector<FilteredDifference> differences);
  const GeneDifference* GetSelectedGene() const { return m_current ? m_current->gene : nullptr; }
  // After other captions came.
  void RefreshTexts();

 private:
  class List;

  wxWindow* MakeListPane(wxWindow* parent);
  wxWindow* MakeTreePane(wxWindow* parent);
  void SetupColumns();
  void PopulateList();
  void ShowDifferenceDetails(const FilteredDifference* difference);
  void OnColumnClick(int column);
  void ShowRowMenu(long row);
  void ShowLineMenu(const wxTreeItemId& line);

  // The window replaces its own result before it passes the new one on, so this share keeps the
  // old result alive for rows that still point into it.
  std::shared_ptr<const ComparisonResult> m_result;
  std::vector<FilteredDifference> m_differences;  // by row
  const FilteredDifference* m_current = nullptr;
  std::vector<DetailLine> m_lines;  // of the tree
  bool m_showAllFields = false;

  ColumnChoice m_columns;
  std::vector<std::size_t> m_shownColumns;
  int m_sortColumn = -1;
  bool m_sortAscending = true;

  List* m_list = nullptr;
  wxTreeCtrl* m_tree = nullptr;
};
