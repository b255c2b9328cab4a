/*
 * Edits a pose as one string of characters and, unless fields are being selected for a batch, also
 * as one choice list for each character. The text control holds the pose, and the lists are a view
 * of it. Typing refreshes the lists through ShowParts, and a choice in a list is written back into
 * the text by TakePart. LoadFromGene fills both, ValidateInput checks the characters by position,
 * and SaveToGene takes the pose from the text alone.
 */
#include <wx/collpane.h>
#include <wx/msgdlg.h>

#include "model/core/Genome.h"
#include "model/genes/GenusGene.h"
#include "model/genes/PoseGene.h"
#include "model/queries/ChoiceTexts.h"
#include "model/vocabulary/PoseTexts.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ControlRow.h"
#include "ui/widgets/LimitCharacters.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kNumber = 1000, kPose = 1001, kParts = 2001, kDirection = 2002, kFirstBodyPart = 2100;
constexpr int kGrendel = 1;

// One byte of the pose is one character of the text.
wxString ToText(const std::string& pose) {
  return {pose.c_str(), wxConvISO8859_1};
}
std::string ToPose(const wxString& text) {
  return std::string(text.mb_str(wxConvISO8859_1));
}

class PoseDialog final : public BaseGeneDialog {
 public:
  using BaseGeneDialog::BaseGeneDialog;

 private:
  void BuildControls(const Gene&) override {
    wxStaticBoxSizer* box = AddBox(wxS("Pose Information"));
    AddRow(box, "pose_number",
           {.id = kNumber, .width = 200, .items = [this] {
              const Genome* genome = GetContext().GetGenome();
              return ToWxArray(BuildPoseNumberChoices(genome ? genome->GetGameVersion() : nullptr));
            }});
    AddPoseBox(box);
    if (!HasFieldSelection()) BuildParts();
  }

  void AddPoseBox(wxStaticBoxSizer* box) {
    const std::size_t length = GetPoseLength(GetGame());
    m_pose = new wxTextCtrl(box->GetStaticBox(), kPose);
    m_pose->SetMaxLength(length);
    LeaveRoomFor(*m_pose, wxString('X', length + 2));
    LimitCharacters(*m_pose, [this](wxUniChar typed) { return Accept(typed); });
    // ChangeValue sends no wxEVT_TEXT, so this runs when the user types and not when TakePart or
    // LoadFromGene set the text.
    m_pose->Bind(wxEVT_TEXT, [this](wxCommandEvent& event) {
      event.Skip();
      ShowParts();
    });
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(new wxStaticText(box->GetStaticBox(), wxID_ANY,
                              wxString::Format(wxS("Pose string (%d):"), static_cast<int>(length))),
             0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, FromDIP(10));
    row->Add(m_pose, 1, wxEXPAND);
    box->Add(row, 0, wxEXPAND | wxALL, FromDIP(5));
    // The control is entered without a descriptor, so LoadFromGene and SaveToGene have to carry
    // its value.
    AddControls("pose_string", {m_pose});
  }

  // What the gene has already may stay.
  wxUniChar Accept(wxUniChar typed) const {
    // A lower-case x becomes X, and what lies beyond Latin-1 becomes 0, which stands for a refused
    // character. The position isn't known here: the sets of positions 0 and 1 both count, and
    // ValidateInput checks the place later.
    const char character = typed == 'x' ? 'X' : static_cast<char>(typed <= 0xFF ? typed.GetValue() : 0);
    const auto isIn = [character](std::string_view characters) {
      return characters.find(character) != std::string_view::npos;
    };
    const bool accepted =
        isIn(GetPoseCharacters(GetGame(), 0)) || isIn(GetPoseCharacters(GetGame(), 1)) || isIn(m_loaded);
    return accepted ? wxUniChar(static_cast<unsigned char>(character)) : wxUniChar(0);
  }

  // The same pose in words, one list for each character.

  void BuildParts() {
    auto* pane = new wxCollapsiblePane(this, kParts, wxS("Show Individual Parts"));
    GetSizer()->Add(pane, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, FromDIP(10));
    auto* rows = new wxBoxSizer(wxVERTICAL);
    pane->GetPane()->SetSizer(rows);
    auto* direction = new wxFlexGridSizer(2, FromDIP(wxSize(10, 5)));
    direction->AddGrowableCol(1);
    AddPart(0, pane->GetPane(), kDirection, *direction);
    rows->Add(direction, 0, wxEXPAND | wxALL, FromDIP(5));

    auto* box = new wxStaticBoxSizer(wxVERTICAL, pane->GetPane(), wxS("Body Parts"));
    auto* grid = new wxFlexGridSizer(4, FromDIP(wxSize(10, 5)));
    // Part 0 is the direction and has its own grid above, so the body parts start at 1, and part 1
    // gets id 2100.
    for (int part = 1; part < kPoseSettings; ++part)
      AddPart(part, box->GetStaticBox(), kFirstBodyPart + part - 1, *grid);
    box->Add(grid, 0, wxEXPAND | wxALL, FromDIP(5));
    rows->Add(box, 0, wxEXPAND | wxALL, FromDIP(5));
    pane->GetPane()->Disable();  // else the Tab key goes through lists that nobody sees
    pane->Bind(wxEVT_COLLAPSIBLEPANE_CHANGED, [this, pane](wxCollapsiblePaneEvent& event) {
      event.Skip();
      pane->GetPane()->Enable(!event.GetCollapsed());
      FitToContents();
    });
  }

  void AddPart(int part, wxWindow* parent, int id, wxSizer& sizer) {
    const PoseSetting& setting = GetPoseSetting(part);
    sizer.Add(new wxStaticText(parent, wxID_ANY, ToWx(setting.name) + ':'), 0,
              wxALIGN_CENTRE_VERTICAL | wxALIGN_RIGHT);
    wxWindow* list =
        CreateChoiceControl(parent, id, ToWxArray(BuildPoseSettingChoices(part, GetGame(), IsGrendel())));
    list->SetMinSize(wxSize(std::max(FromDIP(160), list->GetBestSize().x), -1));
    GeneValueTooltips::SetForField({list}, GetGene(), setting.helpKey);
    BindChoice(list, [this, part](wxCommandEvent& event) {
      event.Skip();
      TakePart(part);
    });
    sizer.Add(list, 0, wxEXPAND);
    m_parts[part] = ChoiceValueMap(list);
  }

  // The last genus gene decides if there are several. Without a genome or a genus gene the answer
  // is no.
  bool IsGrendel() const {
    const Genome* genome = GetContext().GetGenome();
    const auto genera = genome ? GenesOf<GenusGene>(*genome) : std::vector<GenusGene*>();
    return !genera.empty() && genera.back()->genus == kGrendel;
  }

  // All entries begin with their character. One that a list doesn't have gets an entry of its own.
  void ShowParts() {
    const wxString pose = GetFullPose();
    for (int part = 0; part < kPoseSettings; ++part) {
      ChoiceValueMap& list = m_parts[part];
      if (!list.GetList()) return;
      int index = 0;
      const int count = static_cast<int>(GetChoiceCount(list.GetList()));
      while (index < count && GetChoiceString(list.GetList(), index)[0] != pose[part]) ++index;
      // When nothing matched, index equals count: in a list of 4 entries it is 4, and the bare
      // character is offered as the placeholder's text. TakePart can read that back, because there
      // too the first character counts.
      list.SelectIndexOrPlaceholder(index, index, wxString(pose[part]));
    }
  }

  void TakePart(int part) {
    // Padding gives the string a character at this place even when the typed text is shorter:
    // choosing part 5 for a text of 3 characters leaves X at positions 3 and 4.
    wxString pose = GetFullPose();
    pose[part] = GetChoiceStringSelection(m_parts[part].GetList())[0];
    m_pose->ChangeValue(pose);
  }

  wxString GetFullPose() const {
    const std::size_t length = GetPoseLength(GetGame());
    wxString pose = m_pose->GetValue();
    // The min keeps the unsigned subtraction from wrapping: for a length of 15, a text of 12
    // characters gets 3 X and one of 16 gets none.
    return pose.Pad(length - std::min(length, pose.length()), 'X');
  }

  // Without what is beyond the limit: the control would show nothing then.
  wxString GetShownPose(const Gene& gene) const {
    return ToText(static_cast<const PoseGene&>(gene).pose_string.substr(0, GetPoseLength(GetGame())));
  }

  void LoadFromGene(const Gene& gene) override {
    const std::string pose = ToPose(GetShownPose(gene));
    // A reload that brings the same pose leaves the text alone, so what the user has typed
    // survives a change to another part of the gene.
    if (pose == m_loaded) return;
    m_loaded = pose;
    m_pose->ChangeValue(ToText(pose));
    ShowParts();
  }

  void SaveToGene(Gene& gene) const override {
    // An unchanged text leaves the gene as it is. Otherwise pressing OK would cut off characters
    // beyond the limit, which the control doesn't show.
    if (!IsFieldSelected("pose_string") || m_pose->GetValue() == GetShownPose(gene)) return;
    static_cast<PoseGene&>(gene).pose_string = NormalizePose(ToPose(m_pose->GetValue()), GetGame());
  }

  bool ValidateInput() override {
    const std::string pose = ToPose(m_pose->GetValue());
    // A negative result means that no setting is wrong. Otherwise it is the part's number and also
    // the character's index in the pose, which the message and the selection below rely on.
    const int wrong = FindWrongPoseSetting(pose, m_loaded, GetGame());
    if (wrong < 0) return true;
    wxMessageBox(wxString::Format(wxS("The pose string's %s can't be '%c'. It takes one of %s."),
                                  ToWx(GetPoseSetting(wrong).name), pose[wrong],
                                  ToWx(GetSensiblePoseCharacters(GetGame(), wrong))),
                 wxS("Invalid Pose String"), wxOK | wxICON_WARNING, this);
    m_pose->SetFocus();
    m_pose->SetSelection(wrong, wrong + 1);
    return false;
  }

  wxTextCtrl* m_pose = nullptr;
  // The pose as last loaded, cut to the length limit. It tells a new pose from a repeated load and
  // lets the gene's own characters be typed again.
  std::string m_loaded;
  std::array<ChoiceValueMap, kPoseSettings> m_parts;
};

}  // namespace

BaseGeneDialog* MakePoseDialog(const GeneDialogType& type, DialogContext context) {
  return new PoseDialog(type, std::move(context));
}
