/*
 * Tests the gene list with a simulated user whose random clicks, keys, filters and commands follow
 * from a seed. A step first waits for the list to settle and records the selection and the gene
 * order, then acts and compares the result with that record. Genes are tracked by uniqueId,
 * because their positions shift when others are moved or deleted. The traces name the seed and the
 * step, so a failure can be run again.
 */
#include <wx/uiaction.h>

#include <algorithm>
#include <cstdint>
#include <random>

#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/editor/GeneListCommands.h"
#include "ui/editor/VirtualGeneListCtrl.h"
#include "ui/paste/ListWindow.h"
#include "ui/widgets/ToWx.h"

namespace {

using Ids = std::vector<std::uint64_t>;

// A user who filters, sorts, selects and edits in any order. After each step the list must keep its promises.
class RandomUser {
 public:
  explicit RandomUser(unsigned seed) : m_random(seed) {
    m_window.SetSize(700, 420);
    m_window.Show();
    EXPECT_TRUE(WaitFor([&] { return m_window.IsActive() && m_list.GetCountPerPage() > 5; }));
    // The window sees a key here before the focused control does. Modifiers do not count, or the
    // Shift of a click would end the wait before the click arrives.
    m_window.Bind(wxEVT_CHAR_HOOK, [this](wxKeyEvent& event) {
      event.Skip();
      const int key = event.GetKeyCode();
      if (key != WXK_SHIFT && key != WXK_ALT && key != WXK_CONTROL) m_isHeard = true;
    });
    // Mouse events go to the inner windows of the list and do not travel up to it, so the children
    // are watched.
    for (wxWindow* rows : m_list.GetChildren()) {
      rows->Bind(wxEVT_LEFT_UP, [this](wxMouseEvent& event) {
        event.Skip();
        m_isHeard = true;
      });
    }
  }

  void TakeStep() {
    m_list.SetFocus();
    Settle();
    // Checks what the previous step left behind, now that the list has settled.
    ExpectNoGap();
    m_selected = GetSelected();
    m_genes = GetGenes();
    // Of 20 numbers, 5 give a click, 6 a key, 2 a filter and 7 a command.
    const int kind = Pick(20);
    if (kind < 5)
      Click();
    else if (kind < 11)
      PressMove();
    else if (kind < 13)
      Filter();
    else
      RunCommand();
  }

 private:
  int Pick(int count) { return static_cast<int>(m_random() % static_cast<unsigned>(count)); }

  // What the list shows, read off its rows.
  Ids GetSelected() const {
    Ids selected;
    for (long row = 0; row < m_list.GetItemCount(); ++row)
      if (m_list.GetItemState(row, wxLIST_STATE_SELECTED)) selected.push_back(GetShownGene(row));
    return selected;
  }
  std::uint64_t GetShownGene(long row) const {
    // Column 0 shows the position in the genome. Going through this text tests what the user sees,
    // not what the list believes about its rows.
    const auto position = std::stoul(FromWx(m_list.GetItemText(row, 0)));
    return m_window.genome->GetGene(position)->uniqueId;
  }
  Ids GetGenes() const {
    Ids genes;
    for (const Gene* gene : m_window.genome->GetGenes()) genes.push_back(gene->uniqueId);
    return genes;
  }
  // In genome order.
  static Ids Without(Ids genes, const Ids& others) {
    std::erase_if(genes, [&](std::uint64_t id) { return std::ranges::count(others, id) > 0; });
    return genes;
  }

  // The desktop may deliver it late.
  void WaitForInput() {
    // Cleared after the wait, so input must be sent once for each call.
    EXPECT_TRUE(WaitFor([this] { return m_isHeard; }));
    m_isHeard = false;
    Settle();
  }

  // Between the titles and the first row.
  void ExpectNoGap() const {
    wxRect first;
    if (!m_list.IsEmpty() && m_list.GetItemRect(0, first)) {
      // The titles take about one row, so the first row starts below that. Once scrolled away it
      // has a negative y and passes.
      EXPECT_LT(first.y, 2 * first.height);
    }
  }

  void ExpectOneSelectedRow() const {
    EXPECT_EQ(m_list.GetSelectedItemCount(), 1);
    EXPECT_EQ(m_list.GetFirstSelected(), m_list.GetFocusedRow());
  }
  void ExpectFocusInSelection() const {
    const long focus = m_list.GetFocusedRow();
    // With nothing selected the focus may be anywhere. Otherwise it must be on a selected row,
    // because the next key starts from it.
    EXPECT_TRUE(GetSelected().empty() || (focus != -1 && m_list.GetItemState(focus, wxLIST_STATE_SELECTED)))
        << "the focus is on row " << focus << ", the first selected row is " << m_list.GetFirstSelected();
  }

  void Click() {
    if (m_list.IsEmpty()) return;
    // A short list does not fill the page: with 3 rows, a pick of 9 is cut to row 2.
    const long row =
        std::min(m_list.GetTopItem() + Pick(m_list.GetCountPerPage()), m_list.GetItemCount() - 1L);
    const int modifier = std::array{0, 0, int{WXK_CONTROL}, int{WXK_SHIFT}}[Pick(4)];  // Alt moves the window
    SCOPED_TRACE("click on row " + std::to_string(row) + " with key " + std::to_string(modifier));
    wxRect place;
    m_list.GetItemRect(row, place);
    // Alternates between 200 and 50.
    m_clickColumn = 250 - m_clickColumn;  // two clicks at one place would open an editor
    const wxPoint point =
        m_list.ClientToScreen(place.GetPosition() + wxPoint(m_clickColumn, place.height / 2));
    wxUIActionSimulator user;
    user.MouseMove(point);
    if (modifier) user.KeyDown(modifier);
    user.MouseClick();
    if (modifier) user.KeyUp(modifier);
    WaitForInput();
    EXPECT_EQ(m_list.GetFocusedRow(), row);
    if (!modifier) ExpectOneSelectedRow();
  }

  void PressMove() {
    const int key = std::array{WXK_UP,   WXK_DOWN, WXK_PAGEUP,      WXK_PAGEDOWN,
                               WXK_HOME, WXK_END,  WXK_NUMPAD_DOWN, WXK_SPACE}[Pick(8)];
    const int modifiers = std::array{wxMOD_NONE, wxMOD_NONE, wxMOD_SHIFT, wxMOD_ALT}[Pick(4)];
    if (key == WXK_SPACE && modifiers != wxMOD_NONE) return;  // belongs to the desktop
    SCOPED_TRACE("key " + std::to_string(key) + " with " + std::to_string(modifiers));
    wxUIActionSimulator().Char(key, modifiers);
    WaitForInput();
    if (modifiers == wxMOD_NONE && key != WXK_SPACE && !m_list.IsEmpty()) ExpectOneSelectedRow();
  }

  void Filter() {
    const std::string text = std::array{"", "a", "b", "c", "none", "id:1"}[Pick(6)];
    SCOPED_TRACE("filter " + text);
    // m_filter mirrors the panel's filter, and a text that is already set is skipped.
    if (text == std::exchange(m_filter, text)) return;
    m_window.panel->SetFilterText(ToWx(text));
    ExpectFocusInSelection();
    // Half of the filters stay, so that later steps also work on a filtered list.
    if (Pick(2)) return;
    m_window.panel->HideFilterBar();
    m_filter.clear();
    ExpectFocusInSelection();
  }

  void RunCommand() {
    using namespace GeneListCommand;
    const int command = std::array{int{Delete},    int{Cut},   int{MoveUp},       int{MoveDown10},
                                   int{MoveToTop}, int{Undo},  int{Undo},         int{Redo},
                                   SortBy + 0,     SortBy + 8, int{ShowRequired}, int{SelectAll}}[Pick(12)];
    SCOPED_TRACE("command " + std::to_string(command));
    if (!CanRunGeneListCommand(*m_window.panel, m_window.panel->GetSelectedGeneIndices(), command)) return;
    RunGeneListCommand(*m_window.panel, command);
    // This command sets a filter of its own. The mirror gets a text that Filter never picks, so
    // the next choice is not skipped.
    if (command == ShowRequired) m_filter = "requires";
    Settle();
    const bool isDone = command < 3000 || GetGenes() != m_genes;  // a gene may be at the top already
    if (isDone) ExpectFocusInSelection();
    if (command == Delete || command == Cut) {
      EXPECT_EQ(GetGenes(), Without(m_genes, m_selected));
    }
    if (command == MoveUp || command == MoveDown10 || command == MoveToTop) {
      // The other genes must keep their order. If C moves up in ABCD, the result is ACBD, and
      // without C both read ABD.
      EXPECT_EQ(Without(GetGenes(), m_selected), Without(m_genes, m_selected));
      EXPECT_EQ(GetSelected().size(), m_selected.size());
    }
  }

  // A question before deleting would wait for an answer that nobody gives. Declared before the
  // window, the preferences are set when it is built and outlive it.
  struct QuietPreferences : TestPreferences {
    QuietPreferences() { deleteQuietly = true; }
  } m_preferences;
  std::mt19937 m_random;
  // 36 genes with only three letters: each letter filter keeps 12 rows, and sorting by description
  // has many ties.
  ListWindow m_window{MakeLetters("ABCABCAABBCCABCABCAABBCCABCABCAABBCC")};
  VirtualGeneListCtrl& m_list = m_window.panel->GetList();
  int m_clickColumn = 50;
  bool m_isHeard = false;
  std::string m_filter;
  Ids m_selected, m_genes;  // before the step
};

}  // namespace

// For a long search: --gtest_repeat=100 --gtest_shuffle --gtest_break_on_failure
TEST(GeneListInput, NeverPartsWhatIsShownFromWhatIsDone) {
  // Shuffling gives a new seed for each repeat. A plain run always uses 1 and makes the same
  // picks.
  const int seed = GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed() : 1;
  RandomUser user(static_cast<unsigned>(seed));
  for (int step = 0; step < 100 && !HasFailure(); ++step) {
    SCOPED_TRACE("seed " + std::to_string(seed) + ", step " + std::to_string(step));
    user.TakeStep();
  }
}
