#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "model/queries/BrainTables.h"
#include "ui/widgets/DarkModeListCtrl.h"

// A table of brain genes. Its columns are as wide as their texts.
class BrainTableList : public DarkModeListCtrl {
 public:
  BrainTableList(wxWindow* parent, const std::vector<std::string>& titles);

  // The same gene stays selected. Nothing is drawn when the rows are those that are shown.
  void ShowTable(BrainTable table);
  std::uint64_t GetSelectedGene() const;  // 0 for none

 private:
  wxString OnGetItemText(long row, long column) const override;
  void FitColumns();
  int MeasureText(const std::string& text);

  const std::vector<std::string> m_titles;
  std::vector<BrainTable::Row> m_rows;
  std::map<std::string, int> m_textWidths;
  std::vector<int> m_columnWidths;  // as the texts want them; the user may have changed a column since
};
