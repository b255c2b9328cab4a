#pragma once
#include <wx/checkbox.h>
#include <wx/radiobut.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <algorithm>

#include "ui/widgets/FieldControls.h"

// Makes a field as wide as a text needs, also when the desktop's letters are large, but no narrower than it
// is.
inline void LeaveRoomFor(wxTextCtrl& field, const wxString& text) {
  field.SetMinSize(wxSize(std::max(field.GetMinSize().x, field.GetSizeFromText(text).x), -1));
}

// Controls side by side, each with a gap behind it.
class ControlRow {
 public:
  explicit ControlRow(wxWindow* parent) : m_parent(parent) {}

  template <typename Control>
  Control* Add(Control* control, int gap) {
    m_sizer->Add(control, 0, wxALIGN_CENTRE_VERTICAL | wxRIGHT, m_parent->FromDIP(gap));
    return control;
  }
  wxStaticText* AddText(const wxString& text, int gap) {
    return Add(new wxStaticText(m_parent, wxID_ANY, text), gap);
  }
  wxCheckBox* AddCheck(const wxString& label, int gap) {
    return Add(new wxCheckBox(m_parent, wxID_ANY, label), gap);
  }
  wxRadioButton* AddRadio(const wxString& label, int gap, long style = 0) {
    return Add(new wxRadioButton(m_parent, wxID_ANY, label, wxDefaultPosition, wxDefaultSize, style), gap);
  }
  wxTextCtrl* AddNumber(const wxString& label, const wxString& value, unsigned length, int gap) {
    AddText(LabelWithColon(label), 3);
    const wxSize size = m_parent->FromDIP(wxSize(50, -1));
    auto* box = Add(new wxTextCtrl(m_parent, wxID_ANY, value, wxDefaultPosition, size), gap);
    box->SetMaxLength(length);
    LeaveRoomFor(*box, wxS("0000"));
    return box;
  }

  wxBoxSizer* GetSizer() const { return m_sizer; }

 private:
  wxWindow* m_parent;
  wxBoxSizer* m_sizer = new wxBoxSizer(wxHORIZONTAL);
};
