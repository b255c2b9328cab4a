/*
 * Shows a modal dialog for one gene header and reports whether the user accepted it. The
 * constructor fills two rows of controls from the caller's header, and OnOK checks both number
 * fields before it writes anything back. The caller's object therefore changes as a whole on OK,
 * and stays as it was on Cancel or after a rejected number.
 */
#include <wx/checkbox.h>
#include <wx/dialog.h>
#include <wx/msgdlg.h>
#include <wx/radiobut.h>
#include <wx/statbox.h>
#include <wx/statline.h>
#include <wx/textctrl.h>

#include <algorithm>
#include <array>

#include "model/core/Gene.h"
#include "model/vocabulary/NameTables.h"
#include "ui/dialogs/framework/FieldLabels.h"
#include "ui/settings/PreferencesPages.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ControlRow.h"

namespace {

class EditDefaultHeaderDialog : public wxDialog {
 public:
  EditDefaultHeaderDialog(wxWindow* parent, const wxString& displayName, DefaultGeneHeader& header);

 private:
  void CreateFirstRow(wxWindow* box, wxSizer* row);
  void CreateSecondRow(wxWindow* box, wxSizer* row);
  wxCheckBox* AddCheck(wxWindow* box, wxSizer* row, const wchar_t* label, bool value);
  wxTextCtrl* AddNumber(wxWindow* box, wxSizer* row, const wxString& label, int value, unsigned long length);
  void OnOK(wxCommandEvent& event);

  // The number in the field, if it is one from 0 to the limit; else says so and gives -1.
  int ReadNumber(wxTextCtrl* field, long limit, const wxString& message);

  // Refers to the caller's object, which must outlive the dialog.
  DefaultGeneHeader& m_header;
  // CreateChoiceControlWithSelection makes the control and GetChoiceSelection reads it, so nothing
  // here depends on its class.
  wxWindow* m_switchOn = nullptr;
  wxCheckBox* m_duplicable = nullptr;
  wxCheckBox* m_mutable = nullptr;
  wxCheckBox* m_removable = nullptr;
  wxCheckBox* m_carry = nullptr;
  wxTextCtrl* m_weighting = nullptr;
  wxTextCtrl* m_variant = nullptr;
  // The index is the stored value of sex: 0 for B, 1 for M, 2 for F.
  std::array<wxRadioButton*, 3> m_sexes{};
};

EditDefaultHeaderDialog::EditDefaultHeaderDialog(wxWindow* parent, const wxString& displayName,
                                                 DefaultGeneHeader& header)
    : wxDialog(parent, wxID_ANY, L"Edit Default Headers - " + displayName), m_header(header) {
  auto* content = new wxBoxSizer(wxVERTICAL);
  auto* group = new wxStaticBoxSizer(wxVERTICAL, this, L"Gene Header");
  // Both rows must exist before the sizer is fitted and m_switchOn gets the focus, since these two
  // functions set the control pointers.
  for (const auto create :
       {&EditDefaultHeaderDialog::CreateFirstRow, &EditDefaultHeaderDialog::CreateSecondRow}) {
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    (this->*create)(group->GetStaticBox(), row);
    group->Add(row, wxSizerFlags().Border(wxALL, FromDIP(4)));
  }
  content->Add(group, wxSizerFlags().Expand().Border(wxALL, FromDIP(10)));
  content->Add(new wxStaticLine(this), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, FromDIP(10)));
  content->Add(CreateStdDialogButtonSizer(wxOK | wxCANCEL),
               wxSizerFlags().Expand().Border(wxALL, FromDIP(10)));
  SetSizerAndFit(content);
  CentreDialog(*this);
  m_switchOn->SetFocus();
  // The handler doesn't skip the event, so OK closes the dialog only when OnOK calls EndModal; a
  // rejected number keeps it open.
  Bind(wxEVT_BUTTON, &EditDefaultHeaderDialog::OnOK, this, wxID_OK);
}

void EditDefaultHeaderDialog::CreateFirstRow(wxWindow* box, wxSizer* row) {
  m_switchOn = CreateChoiceControlWithSelection(box, wxID_ANY, ToWxArray(LifeStageNames), m_header.switchOn);
  // At least 100 units wide, or wider if the control's best size asks for it; -1 leaves the height
  // to the control.
  m_switchOn->SetMinSize(wxSize(std::max(FromDIP(100), m_switchOn->GetBestSize().x), -1));
  row->Add(m_switchOn, wxSizerFlags().CentreVertical().Border(wxALL, FromDIP(4)));
  m_duplicable = AddCheck(box, row, L"Dup", m_header.duplicable);
  m_mutable = AddCheck(box, row, L"Mut.", m_header.mutableGene);
  m_weighting = AddNumber(box, row, GetFieldLabel(kAnyGeneType, "mutability_degree") + L":",
                          m_header.mutabilityWeighting, 4);
  m_removable = AddCheck(box, row, L"Cut", m_header.removable);
}

void EditDefaultHeaderDialog::CreateSecondRow(wxWindow* box, wxSizer* row) {
  constexpr const wchar_t* kSexes[] = {L"B", L"M", L"F"};
  for (std::size_t i = 0; i < m_sexes.size(); ++i) {
    // wxRB_GROUP on the first button starts a group and the other two join it, so choosing one
    // clears the others.
    m_sexes[i] =
        new wxRadioButton(box, wxID_ANY, kSexes[i], wxDefaultPosition, wxDefaultSize, i ? 0 : wxRB_GROUP);
    row->Add(m_sexes[i], wxSizerFlags().CentreVertical().Border(wxALL, FromDIP(4)));
  }
  // A stored value above 2 would index past the array, so it shows as B. A stored 3, for example,
  // selects button 0, and OK then writes 0 unless another button is chosen.
  m_sexes[m_header.sex < m_sexes.size() ? m_header.sex : 0]->SetValue(true);
  m_carry = AddCheck(box, row, L"Do not express (carry)", m_header.carry);
  m_variant =
      AddNumber(box, row, GetFieldLabel(kAnyGeneType, "expression_variant") + L":", m_header.variant, 1);
}

wxCheckBox* EditDefaultHeaderDialog::AddCheck(wxWindow* box, wxSizer* row, const wchar_t* label, bool value) {
  auto* check = new wxCheckBox(box, wxID_ANY, label);
  check->SetValue(value);
  row->Add(check, wxSizerFlags().CentreVertical().Border(wxALL, FromDIP(4)));
  return check;
}

// The length only caps what can be typed. Four characters still allow 9999, so ReadNumber has to
// check the range when OK is pressed.
wxTextCtrl* EditDefaultHeaderDialog::AddNumber(wxWindow* box, wxSizer* row, const wxString& label, int value,
                                               unsigned long length) {
  row->Add(new wxStaticText(box, wxID_ANY, label),
           wxSizerFlags().CentreVertical().Border(wxLEFT, FromDIP(8)));
  auto* field = new wxTextCtrl(box, wxID_ANY, wxString::Format(L"%d", value), wxDefaultPosition,
                               FromDIP(wxSize(50, -1)));
  field->SetMaxLength(length);
  LeaveRoomFor(*field, L"0000");
  row->Add(field, wxSizerFlags().CentreVertical().Border(wxALL, FromDIP(4)));
  return field;
}

int EditDefaultHeaderDialog::ReadNumber(wxTextCtrl* field, long limit, const wxString& message) {
  long number = 0;
  // ToLong fails on empty text and on text with anything else after the number, so both end in the
  // message below. With a limit of 255, "255" is returned and "256" is refused.
  if (field->GetValue().ToLong(&number) && number >= 0 && number <= limit) return static_cast<int>(number);
  wxMessageBox(message, L"Invalid Input", wxOK | wxICON_ERROR, this);
  field->SetFocus();
  // No accepted number is negative, so -1 can't be mistaken for one.
  return -1;
}

void EditDefaultHeaderDialog::OnOK(wxCommandEvent&) {
  // Both numbers are read before the first assignment to m_header. The first bad field ends the
  // check, so the user sees one message at a time.
  const int weighting = ReadNumber(m_weighting, 255, L"Mutation degree must be a number between 0 and 255.");
  if (weighting < 0) return;
  const int variant =
      ReadNumber(m_variant, kLastExpressionVariant,
                 wxString::Format(L"Variant must be a number between 0 and %d.", kLastExpressionVariant));
  if (variant < 0) return;

  // A stored life stage that the list doesn't have stays unless one is chosen.
  if (const int stage = GetChoiceSelection(m_switchOn); stage != wxNOT_FOUND) {
    m_header.switchOn = static_cast<unsigned char>(stage);
  }
  m_header.duplicable = m_duplicable->GetValue();
  m_header.mutableGene = m_mutable->GetValue();
  m_header.removable = m_removable->GetValue();
  // ReadNumber has limited the value to 255, so the cast to a byte loses nothing.
  m_header.mutabilityWeighting = static_cast<unsigned char>(weighting);
  m_header.sex = m_sexes[1]->GetValue() ? 1 : m_sexes[2]->GetValue() ? 2 : 0;
  m_header.carry = m_carry->GetValue();
  m_header.variant = static_cast<unsigned char>(variant);
  EndModal(wxID_OK);
}

}  // namespace

// The dialog lives just for this call, and ShowModal returns after it has closed, so header is
// final when the result comes back. False means that nothing was written.
bool EditDefaultHeader(wxWindow* parent, const wxString& displayName, DefaultGeneHeader& header) {
  return EditDefaultHeaderDialog(parent, displayName, header).ShowModal() == wxID_OK;
}
