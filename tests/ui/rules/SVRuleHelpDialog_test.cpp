/*
 * Checks the reference dialog for SVRules: searching hides the rows that do not match, and
 * clicking a header sorts them. Each test opens the modal dialog for one game, works on the search
 * field and grid of a page, and compares the numbers in the rows still shown.
 */
#include "ui/dialogs/rules/SVRuleHelpDialog.h"

#include <wx/notebook.h>
#include <wx/srchctrl.h>

#include "support/gui_test.h"
#include "ui/dialogs/rules/ReferenceTable.h"
#include "ui/widgets/ToWx.h"

namespace {

// Numbers come in the order of the rows on screen, so the result reflects sorting as well as
// filtering.
std::vector<int> GetVisibleNumbers(const wxGrid& grid) {
  std::vector<int> numbers;
  for (int row = 0; row < grid.GetNumberRows(); ++row)
    if (grid.IsRowShown(row)) numbers.push_back(wxAtoi(grid.GetCellValue(row, 0)));
  return numbers;
}

struct Page {
  wxSearchCtrl& search;
  wxGrid& grid;

  Page(wxDialog& dialog, std::size_t page)
      : search(*FindChild<wxSearchCtrl>(*FindChild<wxNotebook>(dialog)->GetPage(page))),
        grid(*FindChild<wxGrid>(*FindChild<wxNotebook>(dialog)->GetPage(page))) {}
  void ClickHeader(int column) {
    // Row -1 marks a click on a column header. The event goes straight to the grid, without a
    // mouse.
    wxGridEvent event(grid.GetId(), wxEVT_GRID_LABEL_LEFT_CLICK, &grid, -1, column);
    grid.ProcessWindowEvent(event);
  }
};

void Open(int game, const std::function<void(wxDialog&)>& use) {
  wxFrame frame(nullptr, wxID_ANY, wxS("Editor"));
  Answers answers{Answers::Operate([&](wxDialog& dialog) {
    Settle();
    use(dialog);
    Send(dialog, wxEVT_BUTTON, wxID_CLOSE);
  })};
  ShowSVRuleHelp(&frame, game);
}

TEST(SVRuleHelp, FindsWhatIsTyped) {
  // Case does not matter, and other columns are searched besides the number: "18" finds row 18 and
  // also 29.
  const struct {
    int game;
    std::size_t page;
    const wchar_t* text;
    std::vector<int> found;
  } cases[] = {
      {3, 0, L"goto", {48, 49, 52, 67, 68}},
      {3, 0, L"TEND", {24, 25, 35}},
      {3, 0, L"18", {18, 29}},
      {3, 0, L"slot 4", {63, 64, 65, 66}},
      {3, 1, L"chemical", {6, 7, 8}},
      {2, 0, L"CHEM", {5, 6, 7, 8, 18, 25, 26}},
      {1, 0, L"leak", {}},
      {2, 1, L"consumes 2", {39, 40, 42, 43}},
      {2, 0, L"22", {}},
  };
  for (const auto& test : cases)
    Open(test.game, [&](wxDialog& dialog) {
      Page page(dialog, test.page);
      page.search.SetValue(test.text);
      EXPECT_EQ(GetVisibleNumbers(page.grid), test.found) << FromWx(test.text);
    });
}

TEST(SVRuleHelp, SortedRowsStayReadable) {
  Open(3, [](wxDialog& dialog) {
    Page page(dialog, 0);
    // Clicking the number column puts the highest number, 68, first.
    page.ClickHeader(0);
    EXPECT_EQ(GetVisibleNumbers(page.grid).front(), 68);
    page.search.SetValue(wxS("goto"));
    // Sorting while a search is active must keep the same five rows visible, only in another
    // order.
    page.ClickHeader(1);
    EXPECT_EQ(GetVisibleNumbers(page.grid), (std::vector<int>{52, 67, 49, 68, 48}));
    page.search.SetValue(wxString());
    std::vector<int> heights;
    for (int row = 0; row < page.grid.GetNumberRows(); ++row) heights.push_back(page.grid.GetRowSize(row));
    // Sizing the rows anew gives the height each text needs. If sorting had moved the texts but
    // not the heights, the two would differ.
    page.grid.AutoSizeRows(false);
    for (int row = 0; row < page.grid.GetNumberRows(); ++row)
      EXPECT_EQ(heights[static_cast<std::size_t>(row)], page.grid.GetRowSize(row)) << row;
  });
}

}  // namespace
