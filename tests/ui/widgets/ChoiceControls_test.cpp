/*
 * Checks that the three kinds of choice control can be used interchangeably through one set of
 * functions, and that the custom combo box handles keys and events properly while its list is
 * open. The keyboard tests go through real simulated key presses, so the frame must be active and
 * the box focused before the first key. Selection events are collected in a vector, which shows
 * both their number and their order.
 */
#include "ui/widgets/ChoiceControls.h"

#include <wx/uiaction.h>

#include "support/TestPreferences.h"
#include "support/gui_test.h"
#include "ui/widgets/FastVirtualComboBox.h"

namespace {

wxArrayString Numbers(int count, const wxString& prefix = wxS("Entry ")) {
  wxArrayString items;
  for (int i = 0; i < count; ++i) items.push_back(prefix + wxString::Format(wxS("%d"), i));
  return items;
}

// A frame that is on the screen and has the keyboard.
class ChoiceTest : public testing::Test {
 protected:
  void ShowFrame() {
    m_frame.Show();
    // Simulated keys go to whatever window has the focus, so typing before the frame is active
    // would reach something else.
    ASSERT_TRUE(WaitFor([this] { return m_frame.IsActive(); }));
  }

  wxFrame m_frame{nullptr, wxID_ANY, wxS("Choices")};
};

class FastComboTest : public ChoiceTest {
 protected:
  // Opens the list of a control that counts its selection events.
  void Open(const wxArrayString& items) {
    m_box = new FastVirtualComboBox;
    m_box->Create(&m_frame, wxID_ANY, items, -1);
    m_box->Bind(wxEVT_COMBOBOX, [this](wxCommandEvent& event) { m_told.push_back(event.GetInt()); });
    ShowFrame();
    m_box->SetFocus();
    m_box->Popup();
    ASSERT_TRUE(WaitFor([this] { return m_box->IsPopupWindowState(wxComboCtrl::Visible); }));
    Settle();
  }
  void Press(int key) {
    wxUIActionSimulator().Char(key);
    Settle();
  }

  FastVirtualComboBox* m_box = nullptr;
  std::vector<int> m_told;
};

}  // namespace

TEST_F(ChoiceTest, AllKindsOfListsBehaveAlike) {
  TestPreferences preferences;
  for (const int kind : {1, 2, 3}) {
    SCOPED_TRACE(kind);
    // Set before the control is made, since that is when the kind is chosen.
    preferences.comboBoxImplementation = kind;
    wxWindow* control = CreateChoiceControl(&m_frame, wxID_ANY, Numbers(5));
    EXPECT_EQ(GetChoiceSelection(control), 0);
    // An index past the end clears the selection instead of leaving the old one.
    SetChoiceSelection(control, 300);
    EXPECT_EQ(GetChoiceSelection(control), -1);
    EXPECT_EQ(GetChoiceStringSelection(control), wxString());
    AppendChoiceItem(control, wxS("Last"));
    EXPECT_EQ(FindChoiceString(control, wxS("LAST")), 5);
    EXPECT_EQ(GetChoiceString(control, 6), wxString());
    SelectChoiceItemByText(control, "Last");
    // Finding ignores case, but selecting by text does not: "entry 1" and the empty text match
    // nothing and leave "Last", index 5, selected.
    SelectChoiceItemByText(control, "entry 1");
    SelectChoiceItemByText(control, "");
    EXPECT_EQ(GetChoiceSelection(control), 5);

    SetChoiceItems(control, Numbers(10));
    SetChoiceSelection(control, 2);
    SetChoiceItems(control, Numbers(4, wxS("New ")));
    EXPECT_EQ(GetChoiceCount(control), 4u);
    // Kind 3 keeps the index across a change of items, the others drop the selection.
    EXPECT_EQ(GetChoiceSelection(control), kind == 3 ? 2 : -1);
    EXPECT_EQ(GetChoiceString(control, 3), wxS("New 3"));
    SetChoiceItems(control, {});
    EXPECT_EQ(GetChoiceCount(control), 0u);

    control = CreateChoiceControlWithSelection(&m_frame, wxID_ANY, Numbers(3), 5);
    EXPECT_EQ(GetChoiceSelection(control), -1);
  }
  EXPECT_EQ(GetChoiceSelection(&m_frame), -1);
}

TEST_F(FastComboTest, LettersStepThroughTheEntries) {
  wxArrayString items;
  for (const auto* item : {L"", L"Alpha", L"beta", L"Bravo", L"Charlie"}) items.push_back(item);
  Open(items);
  // B finds "beta" and "Bravo" whatever their case, then wraps round: 2, 3, 2.
  for (const int expected : {2, 3, 2}) {
    Press('B');
    EXPECT_EQ(m_box->GetSelection(), expected);
  }
  Press('X');
  EXPECT_EQ(m_box->GetSelection(), 2);
  // Stepping through the open list is silent; the event comes once, when the list closes.
  EXPECT_TRUE(m_told.empty());

  // Escape closes the list and nothing else; the dialog then hears of the new selection.
  bool reachedFrame = false;
  m_frame.Bind(wxEVT_CHAR_HOOK, [&](wxKeyEvent& event) {
    reachedFrame = true;
    event.Skip();
  });
  Press(WXK_ESCAPE);
  EXPECT_TRUE(WaitFor([&] { return !m_told.empty(); }));
  EXPECT_FALSE(m_box->IsPopupShown());
  EXPECT_FALSE(reachedFrame);
  Settle();
  EXPECT_EQ(m_told, std::vector<int>{2});
  // Proves that the frame does hear keys once the list is closed, so the earlier false was not
  // just a dead handler.
  Press('C');
  EXPECT_TRUE(reachedFrame);
}

TEST_F(FastComboTest, TellsAChosenEntryOnce) {
  Open(Numbers(3));
  // From no selection, the first press goes to entry 0 and the second to entry 1.
  Press('E');
  Press('E');
  Press(WXK_RETURN);
  ASSERT_TRUE(WaitFor([&] { return !m_box->IsPopupShown(); }));
  Settle();
  EXPECT_EQ(m_told, std::vector<int>{1});
}

TEST_F(FastComboTest, MayGoWhileItsListIsOpen) {
  Open(Numbers(300));
  // Nothing is expected afterwards; the test is that handling the remaining events does not crash.
  m_box->Destroy();
  Settle();
}

TEST_F(ChoiceTest, ChemicalsAreNumbersWithoutAGenome) {
  const auto* picker = CreateFastChemicalComboBox(&m_frame, 255);
  EXPECT_EQ(picker->GetString(0), wxS("<nothing> (0)"));
  EXPECT_EQ(picker->GetValue(), wxS("255 (255)"));
}
