/*
 * Presses the Help button of an editor and checks that there is one help window below the editor
 * however often it is pressed, that its title names the game, and that Control+W closes it.
 */
#include <wx/textctrl.h>
#include <wx/uiaction.h>

#include "EditorHost.h"

namespace {

TEST(Help, OpensOnceBesideTheEditorForTheTargetGame) {
  EditorHost host(MakePigments({0}));
  BaseGeneDialog* editor = OpenGeneEditor(host, host.genome->GetGene(0));
  wxWindow* help = wxWindow::FindWindowByLabel(wxS("Help"), editor);
  ASSERT_TRUE(help);
  const auto press = [&] {
    Send(*help, wxEVT_BUTTON, help->GetId());
    Settle();
    std::vector<wxWindow*> windows;
    for (wxWindow* child : editor->GetChildren())
      if (dynamic_cast<wxDialog*>(child)) windows.push_back(child);
    EXPECT_EQ(windows.size(), 1U);
    return windows.front();
  };
  const wxWindow* first = press();
  EXPECT_EQ(first->GetLabel(), wxS("Pigment Help (C3)"));
  EXPECT_TRUE(FindChild<wxTextCtrl>(*first)->GetValue().Contains(wxS("Intensity")));
  EXPECT_EQ(press(), first);
  host.genome->SetTargetGame(TargetGame::CreaturesVillage);
  auto* last = dynamic_cast<wxDialog*>(press());
  // The simulated key goes to the active window, so the help window has to be active before
  // Control+W is sent.
  ASSERT_TRUE(WaitFor([&] { return last->IsActive(); }));
  wxUIActionSimulator().Char('W', wxMOD_CONTROL);
  EXPECT_TRUE(WaitFor([&] { return !FindChild<wxDialog>(*editor); })) << "a text to read keeps no keys";
}

}  // namespace
