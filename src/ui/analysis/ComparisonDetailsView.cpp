/*
 * Shows changed fields as rows of a virtual table, whose model fetches a cell's text from the
 * comparison result when the table asks for it. SetDifferences stores the data and rebuilds the
 * rows, and the selection and menu handlers lead from a row back to its gene. The columns with a
 * base width share the space that the others leave, and this is worked out again after a resize or
 * a change of columns.
 */
#include "ui/analysis/ComparisonDetailsView.h"

#include <wx/dataview.h>
#include <wx/sizer.h>

#include <algorithm>
#include <utility>

#include "ui/widgets/ToWx.h"

namespace {

// Both are in device-independent pixels and go through FromDIP before use.
constexpr int kLeastWidth = 60;
constexpr int kPadding = 24;

constexpr ChoosableColumn kColumns[kDetailColumnCount] = {
    {L"Left #", L"leftnum", 0, true},
    {L"Right #", L"rightnum", 0, true},
    {L"Gene ID", L"geneid", 0, true},
    {L"Gene Type", L"genetype", 150, true},
    {L"Field", L"field", 200, true},
    {L"Left Value", L"leftvalue", 220, true},
    {L"Right Value", L"rightvalue", 220, true},
    {L"Status", L"status", 90, true},
    {L"Combined Caption", L"caption", 300, true},
    {L"Left Caption", L"leftcaption", 220, false},
    {L"Right Caption", L"rightcaption", 220, false},
};
// What each column asks for when they share the width; 0 keeps the width that it has.
constexpr int kBaseWidths[kDetailColumnCount] = {0, 0, 0, 150, 200, 180, 180, 0, 260, 200, 200};

}  // namespace

// Asks for the texts of the rows that are seen.
class ComparisonDetailsView::Model : public wxDataViewVirtualListModel {
 public:
  explicit Model(const ComparisonDetailsView& view) : m_view(view) {}

 private:
  unsigned GetColumnCount() const override { return kDetailColumnCount; }
  wxString GetColumnType(unsigned) const override { return wxS("string"); }
  // The row check also covers the time before the first SetDifferences: there are no rows then, so
  // the null result isn't touched.
  void GetValueByRow(wxVariant& value, unsigned row, unsigned column) const override {
    value = row < m_view.m_rows.size()
                ? ToWx(GetDetailText(*m_view.m_result, m_view.m_rows[row], static_cast<DetailColumn>(column)))
                : wxString();
  }
  // The table is for reading only, so every edit is refused.
  bool SetValueByRow(const wxVariant&, unsigned, unsigned) override { return false; }

  const ComparisonDetailsView& m_view;
};

ComparisonDetailsView::ComparisonDetailsView(wxWindow* parent)
    : wxPanel(parent), m_columns(wxS("Details"), kColumns) {
  CreateDataView();
}

void ComparisonDetailsView::CreateDataView() {
  m_table = new wxDataViewCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                               wxDV_VERT_RULES | wxDV_ROW_LINES | wxDV_SINGLE);
  const wxFont font(wxFontInfo(10).Family(wxFONTFAMILY_TELETYPE));
  m_model = new Model(*this);
  m_table->AssociateModel(m_model);
  // The table took its own reference in AssociateModel. Giving up the one from `new` leaves the
  // table as the owner, and the model goes when the table does.
  m_model->DecRef();

  int numberWidth = 0;
  m_table->GetTextExtent(wxS("99999"), &numberWidth, nullptr, nullptr, nullptr, &font);
  // A number column has to fit five digits as well as its own title, so the widest of the four
  // texts counts.
  for (const std::size_t i : {0, 1, 2})
    numberWidth = std::max(numberWidth, m_table->GetTextExtent(kColumns[i].title).x);
  m_table->SetFont(font);
  for (unsigned i = 0; i < kDetailColumnCount; ++i) {
    // A width of 0 in the table of columns means that the measured number width plus padding is
    // used.
    const int width = kColumns[i].width > 0 ? FromDIP(kColumns[i].width) : numberWidth + FromDIP(kPadding);
    wxDataViewColumn* column = m_table->AppendTextColumn(kColumns[i].title, i, wxDATAVIEW_CELL_INERT, width,
                                                         wxALIGN_LEFT, wxDATAVIEW_COL_RESIZABLE);
    column->SetHidden(!m_columns.IsShown(i));
    column->GetRenderer()->EnableEllipsize(wxELLIPSIZE_END);
  }
  auto* layout = new wxBoxSizer(wxVERTICAL);
  layout->Add(m_table, 1, wxEXPAND);
  SetSizer(layout);

  // The callbacks are called without a check for an empty function, so the owner has to set them
  // before the user can select a row or open a menu.
  m_table->Bind(wxEVT_DATAVIEW_SELECTION_CHANGED, [this](wxDataViewEvent&) { onSelection(); });
  m_table->Bind(wxEVT_DATAVIEW_ITEM_CONTEXT_MENU, [this](wxDataViewEvent& event) {
    if (const GeneDifference* gene = FindGene(event.GetItem())) onGeneMenu(*gene);
  });
  m_table->Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent& event) {  // the menu key
    const GeneDifference* gene = GetSelectedGene();
    // The default position marks a menu asked for by key; one from the mouse has real coordinates
    // and is left to the item handler above.
    if (gene && event.GetPosition() == wxDefaultPosition) onGeneMenu(*gene);
  });
  m_table->Bind(wxEVT_DATAVIEW_COLUMN_HEADER_RIGHT_CLICK, [this](wxDataViewEvent&) {
    m_columns.ShowMenu(*m_table, [this] {
      // Columns are only hidden, not removed, so their index in the table stays equal to the
      // DetailColumn number.
      for (unsigned i = 0; i < kDetailColumnCount; ++i)
        m_table->GetColumn(i)->SetHidden(!m_columns.IsShown(i));
      FitColumns();
    });
  });
  m_table->Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
    // Without Skip the table wouldn't handle its own resize.
    event.Skip();
    FitColumns();
  });
}

void ComparisonDetailsView::SetDifferences(std::shared_ptr<const ComparisonResult> result,
                                           std::vector<FilteredDifference> differences) {
  // The old rows go first, because they refer to the differences that are replaced below. The new
  // ones are listed from the member, as the argument has been moved from by then.
  m_rows.clear();
  m_result = std::move(result);
  m_differences = std::move(differences);
  m_rows = ListDetailRows(m_differences);
  m_model->Reset(static_cast<unsigned>(m_rows.size()));
}

void ComparisonDetailsView::RefreshTexts() {
  m_table->Refresh();
}

const GeneDifference* ComparisonDetailsView::FindGene(const wxDataViewItem& item) const {
  if (!item.IsOk()) return nullptr;
  // The row is checked against the current list before use; null means that there is no such row.
  const unsigned row = m_model->GetRow(item);
  return row < m_rows.size() ? m_rows[row].difference->gene : nullptr;
}

const GeneDifference* ComparisonDetailsView::GetSelectedGene() const {
  return FindGene(m_table->GetSelection());
}

void ComparisonDetailsView::FitColumns() {
  int fixed = 0, total = 0;
  for (unsigned i = 0; i < kDetailColumnCount; ++i) {
    const wxDataViewColumn* column = m_table->GetColumn(i);
    if (column->IsHidden()) continue;
    total += FromDIP(kBaseWidths[i]);
    // A column has no width before the table is on the screen.
    if (kBaseWidths[i] == 0) fixed += column->GetWidth() > 0 ? column->GetWidth() : m_firstWidths[i];
  }
  // What remains for the sharing columns once the fixed ones and a small margin are taken off. It
  // can be negative in a narrow window, which the clamp turns into a scale of 0.
  const int available = m_table->GetClientSize().x - fixed - FromDIP(6);
  // With all sharing columns hidden there is nothing to spread, and the division below would be by
  // zero.
  if (total == 0) return;
  const double scale = std::clamp(static_cast<double>(available) / total, 0.0, 1.0);
  // At 100% scaling the columns shown at first ask for 150 + 200 + 180 + 180 + 260 = 970. With 485
  // available the scale is 0.5 and they get 75, 100, 90, 90 and 130. Above 970 they stay at their
  // base width, and none goes below 60, so a narrow window needs scrolling.
  for (unsigned i = 0; i < kDetailColumnCount; ++i)
    if (kBaseWidths[i] > 0 && m_columns.IsShown(i))
      m_table->GetColumn(i)->SetWidth(
          std::max(FromDIP(kLeastWidth), static_cast<int>(FromDIP(kBaseWidths[i]) * scale)));
}
