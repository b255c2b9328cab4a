/*
 * Tests the panel of tick boxes for the fields of a gene: which boxes it offers, how a box enables
 * the control registered for it, and how boxes are filtered.
 */
#include "ui/dialogs/framework/FieldSelectionPanel.h"

#include <wx/collpane.h>
#include <wx/textctrl.h>

#include "support/gui_test.h"
#include "ui/widgets/ToWx.h"

namespace {

TEST(FieldSelection, OffersWhatGenesCanShare) {
  wxFrame frame(nullptr, wxID_ANY, wxString());
  const auto labels = [](const FieldSelectionPanel& panel) {
    std::vector<std::string> shown;
    const auto* pane = FindChild<wxCollapsiblePane>(panel);
    if (!pane) return shown;
    for (wxWindow* child : pane->GetPane()->GetChildren())
      if (child->IsShown()) shown.push_back(FromWx(child->GetLabel()));
    return shown;
  };
  using Labels = std::vector<std::string>;
  // The gene's own color entry is left out, and the extra one with the same key comes last under
  // its own label.
  FieldSelectionPanel newer(&frame, "PigmentGene", 2, {{"color", wxS("Extra")}}, {"color"}, 3);
  EXPECT_EQ(labels(newer), (Labels{"Intensity", "Extra"}));
  FieldSelectionPanel panel(&frame, "PigmentGene", 3, {}, {}, 1);
  EXPECT_EQ(labels(panel).size(), 5U);
  EXPECT_TRUE(labels(FieldSelectionPanel(&frame, "NoGene", 3, {}, {}, 3)).empty());

  auto* control = new wxTextCtrl(&frame, wxID_ANY);
  panel.RegisterFieldControl("amount", control);
  EXPECT_FALSE(control->IsEnabled());
  Tick(wxWindow::FindWindowByLabel(wxS("Intensity"), &panel));
  EXPECT_TRUE(control->IsEnabled());
  // Unknown keys are passed over, and a hidden field stays ticked; the empty list below shows all
  // five boxes again.
  panel.ShowOnlyFields({"color", "missing"});
  EXPECT_EQ(labels(panel), (Labels{"Color"}));
  EXPECT_TRUE(panel.IsFieldSelected("amount"));
  panel.ShowOnlyFields({});
  EXPECT_EQ(labels(panel).size(), 5U);
}

}  // namespace
