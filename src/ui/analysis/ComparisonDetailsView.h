/*
 * Declares a panel that lists field changes and reports selections and menu requests through two
 * callbacks. The owner sets the callbacks first and then passes a result together with its
 * filtered differences, which the panel keeps for as long as it shows them.
 */
#pragma once
#include <wx/panel.h>

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "analysis/comparison/ComparisonTexts.h"
#include "ui/analysis/ColumnChoice.h"

class wxDataViewCtrl;
class wxDataViewItem;

// All changed fields of all genes in one table.
class ComparisonDetailsView : public wxPanel {
 public:
  explicit ComparisonDetailsView(wxWindow* parent);

  std::function<void()> onSelection;
  std::function<void(const GeneDifference& gene)> onGeneMenu;

  void SetDifferences(std::shared_ptr<const ComparisonResult> result,
                      std::vector<FilteredDifference> differences);
  // Null when no row is selected.
  const GeneDifference* GetSelectedGene() const;
  // After other captions came.
  void RefreshTexts();

 private:
  class Model;

  void CreateDataView();
  void FitColumns();
  const GeneDifference* FindGene(const wxDataViewItem& item) const;

  // Shared, so that the result lives on while cell texts are still drawn from it.
  std::shared_ptr<const ComparisonResult> m_result;
  std::vector<FilteredDifference> m_differences;
  std::vector<DetailRow> m_rows;
  ColumnChoice m_columns;
  std::array<int, kDetailColumnCount> m_firstWidths{};
  Model* m_model = nullptr;  // owned by the table
  wxDataViewCtrl* m_table = nullptr;
};
