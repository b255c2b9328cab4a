/*
 * Builds the editor for a gait gene: the gait's number on top, and below it an explanation beside
 * eight pose lists. Both kinds of list are cut to what the gene's game has, through ListGaits and
 * ListPoses.
 */
#include "model/vocabulary/NameFiles.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/panels/PanelHost.h"

namespace {

constexpr int kGait = 1000, kFirstPose = 1001;

class GaitDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("Gait"));
    AddRow(box, "gait_number",
           {.id = kGait, .label = wxString(), .width = 140, .items = [this] { return ListGaits(); }});

    auto* columns = new wxBoxSizer(wxHORIZONTAL);
    columns->Add(CreateExplanation(box->GetStaticBox()), 0, wxEXPAND);
    auto* poses = new wxBoxSizer(wxVERTICAL);
    // The fields count from 1 and the IDs from 1001, so the last round binds "pose8" to 1008.
    for (int i = 0; i < 8; ++i)
      AddRow(
          {box->GetStaticBox(), poses}, "pose" + std::to_string(i + 1),
          {.id = kFirstPose + i, .label = wxString(), .width = 250, .items = [this] { return ListPoses(); }});
    columns->Add(poses, 1, wxEXPAND);
    box->Add(columns, 1, wxEXPAND | wxALL, FromDIP(5));
  }

  wxSizer* CreateExplanation(wxWindow* parent) {
    auto* texts = new wxBoxSizer(wxVERTICAL);
    const auto add = [&](const wxString& text) {
      texts->Add(new wxStaticText(parent, wxID_ANY, text), 0, wxALL, FromDIP(5));
    };
    add(wxS("Up to eight\nposes\nconstituting the\nanimation to use\nwhen walking\nduring this gait"));
    texts->AddStretchSpacer();
    add(wxS("Gaits are\nswitched on by\nreceptors in\ncreature :\nsensori-motor loci"));
    return texts;
  }

  wxArrayString ListGaits() const {
    wxArrayString gaits;
    gaits.push_back(wxS("Normal gait"));
    // Entry 0 is the normal gait, so the position in the list is the gait's number. Game 1 ends at
    // special gait 7, the others at 15.
    for (int i = 1; i < (GetGame() == 1 ? 8 : 16); ++i)
      gaits.push_back(wxString::Format(wxS("Special gait %d"), i));
    return gaits;
  }

  wxArrayString ListPoses() const {
    // This is a copy, so cutting it leaves the cached choices whole for other users. The size
    // check below also keeps the unsigned subtraction from wrapping when the cache holds fewer
    // poses than the game allows.
    wxArrayString poses = GetContext().mainWindow->GetDialogCache().GetPoseChoices();
    const auto count = static_cast<std::size_t>(PoseCount(GetGame()));
    if (poses.size() > count) poses.RemoveAt(count, poses.size() - count);
    return poses;
  }
};

}  // namespace

BaseGeneDialog* MakeGaitDialog(const GeneDialogType& type, DialogContext context) {
  return new GaitDialog(type, std::move(context));
}
