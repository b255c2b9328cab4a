/*
 * Checks that a page scrolls to the control that gets the keyboard focus, but keeps still when the
 * focus comes from a mouse click.
 */
#include "ui/widgets/ScrolledPage.h"

#include <wx/statbox.h>
#include <wx/uiaction.h>

#include "support/gui_test.h"

TEST(ScrolledPage, FollowsTheKeyboardAndStaysUnderTheMouse) {
  wxFrame frame(nullptr, wxID_ANY, wxS("Page"), wxDefaultPosition, wxSize(400, 300));
  frame.Show();
  ASSERT_TRUE(WaitFor([&] { return frame.IsActive(); }));
  auto* page = new ScrolledPage(&frame, wxSize(390, 290), 5);
  page->Hide();
  auto* group = new wxStaticBoxSizer(wxVERTICAL, page, wxS("Group"));
  std::vector<wxCheckBox*> boxes;
  for (int i = 0; i < 30; ++i)
    group->Add(boxes.emplace_back(new wxCheckBox(group->GetStaticBox(), wxID_ANY, wxS("Option"))));
  page->SetSizer(group);
  page->FitInside();
  page->Show();
  ASSERT_TRUE(WaitUntilDrawn(*page));

  boxes.front()->SetFocus();
  Settle();
  wxUIActionSimulator user;
  // Box 5 takes the focus when the button goes down. If the page scrolled then, the release would
  // miss the box and it would stay unchecked.
  user.MouseMove(boxes[5]->GetScreenPosition() + wxPoint(10, 8));
  user.MouseClick();
  EXPECT_TRUE(WaitFor([&] { return boxes[5]->IsChecked(); }));
  EXPECT_EQ(page->GetViewStart().y, 0);

  const auto isInView = [&](const wxWindow* box) {
    return page->GetScreenRect().Contains(wxRect(box->GetScreenPosition(), box->GetSize()));
  };
  // Each box is out of view from where the one before left the page, which the first expectation
  // confirms.
  for (wxCheckBox* box : {boxes.back(), boxes[15], boxes.front()}) {
    EXPECT_FALSE(isInView(box));
    box->SetFocus();
    EXPECT_TRUE(WaitFor([&] { return isInView(box); }));
  }
}
