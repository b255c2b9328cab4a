/*
 * Shows rows of brain genes in a virtual list: the control holds just a row count and gets each
 * cell from m_rows through OnGetItemText when it draws it. ShowTable swaps the rows, then brings
 * the count, the column widths and the selection into line with them. Text widths are measured
 * once and kept by text.
 */
#include "ui/panels/BrainTableList.h"

#include <algorithm>

#include "ui/widgets/ToWx.h"

BrainTableList::BrainTableList(wxWindow* parent, const std::vector<std::string>& titles)
    : DarkModeListCtrl(parent, wxID_ANY, wxDefaultPosition, wxSize(400, 150),
                       wxLC_REPORT | wxLC_VIRTUAL | wxLC_SINGLE_SEL),
      m_titles(titles),
      m_columnWidths(titles.size()) {
  for (const std::string& title : m_titles) AppendColumn(ToWx(title));
  FitColumns();
}

void BrainTableList::ShowTable(BrainTable table) {
  if (table.rows == m_rows) return;
  // Has to be read before the rows change, as it looks the selected row up in the old m_rows.
  const std::uint64_t selected = GetSelectedGene();
  m_rows = std::move(table.rows);
  SetItemCount(static_cast<long>(m_rows.size()));
  FitColumns();
  const auto found = std::ranges::find(m_rows, selected, &BrainTable::Row::gene);
  // A gene that is no longer in the table gives way to the first row.
  const long row = found == m_rows.end() ? 0 : static_cast<long>(found - m_rows.begin());
  if (!m_rows.empty() && row != GetFirstSelected()) SelectRow(row);
  Refresh();
}

std::uint64_t BrainTableList::GetSelectedGene() const {
  const long row = GetFirstSelected();
  return row >= 0 && row < static_cast<long>(m_rows.size()) ? m_rows[static_cast<std::size_t>(row)].gene : 0;
}

wxString BrainTableList::OnGetItemText(long row, long column) const {
  return ToWx(m_rows[static_cast<std::size_t>(row)].cells[static_cast<std::size_t>(column)]);
}

int BrainTableList::MeasureText(const std::string& text) {
  const auto [found, isNew] = m_textWidths.try_emplace(text);
  if (isNew) found->second = GetTextExtent(ToWx(text)).x;
  return found->second;
}

void BrainTableList::FitColumns() {
  for (std::size_t column = 0; column < m_titles.size(); ++column) {
    int width = MeasureText(m_titles[column]);
    for (const BrainTable::Row& row : m_rows) width = std::max(width, MeasureText(row.cells[column]));
    // Compared with the last fitted width, not the control's, so a column that the user dragged
    // stays as it is until its texts need another width.
    if (width == m_columnWidths[column]) continue;
    m_columnWidths[column] = width;
    SetColumnWidth(static_cast<int>(column), width + FromDIP(16));
  }
}
