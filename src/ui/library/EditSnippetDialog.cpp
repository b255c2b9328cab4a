/*
 * Edits a copy of a snippet's metadata in a modal dialog. The constructor fills the fields and
 * remembers what they then hold, OnOK insists on a name, and GetMetadata takes over only the
 * fields that differ from what was remembered. The caller's metadata changes only after OK, so
 * cancelling leaves it as it was.
 */
#include "ui/library/EditSnippetDialog.h"

#include <wx/dialog.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include "library/SnippetLibrary.h"
#include "ui/library/TagInputWidget.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ToWx.h"

namespace {

class EditSnippetDialog : public wxDialog {
 public:
  EditSnippetDialog(wxWindow* parent, const wxString& title, const SnippetMetadata& metadata)
      : wxDialog(parent, wxID_ANY, title), m_metadata(metadata) {
    m_name = new wxTextCtrl(this, wxID_ANY, ToWx(metadata.name));
    m_name->SetHint(wxS("Enter snippet name..."));
    m_description = new wxTextCtrl(this, wxID_ANY, ToWx(metadata.description), wxDefaultPosition,
                                   FromDIP(wxSize(-1, 100)), wxTE_MULTILINE);
    m_description->SetHint(wxS("Enter description..."));
    m_tags = new TagInputWidget(this, wxID_ANY);
    std::set<std::string> known;
    for (const auto& [tag, count] : SnippetLibrary::Instance().GetTagCounts()) known.insert(tag);
    m_tags->SetAvailableTags(known);
    m_tags->SetTags(metadata.tags);
    // Read back from the controls and not taken from the metadata: a control may alter the text it
    // is given, and that would look like an edit by the user.
    m_shownName = m_name->GetValue();
    m_shownDescription = m_description->GetValue();
    m_shownTags = m_tags->GetTags();

    auto* layout = new wxBoxSizer(wxVERTICAL);
    const int gap = FromDIP(10);
    const auto add = [&](const wxString& label, wxWindow* field) {
      layout->Add(new wxStaticText(this, wxID_ANY, label), 0, wxLEFT | wxRIGHT | wxTOP, gap);
      layout->Add(field, 0, wxEXPAND | wxLEFT | wxRIGHT | wxBOTTOM, gap);
    };
    add(wxS("Name:"), m_name);
    add(wxS("Description (optional):"), m_description);
    add(wxS("Tags (optional):"), m_tags);
    layout->AddStretchSpacer();
    layout->Add(CreateStdDialogButtonSizer(wxOK | wxCANCEL), 0, wxEXPAND | wxALL, gap);
    SetSizer(layout);
    SetMinClientSize(FromDIP(wxSize(500, 360)));
    // At least 360 units high, and higher where the fields need more, for instance with a large
    // font.
    SetClientSize(FromDIP(500), std::max(FromDIP(360), layout->CalcMin().y));
    Bind(
        wxEVT_BUTTON, [this](wxCommandEvent&) { OnOK(); }, wxID_OK);
    CentreDialog(*this);
    m_name->SetFocus();
  }

  // Texts that the user left alone stay as they are, also where the fields can't show every byte of them.
  const SnippetMetadata& GetMetadata() {
    // Trim() cuts only at the end, so " Eye  " becomes " Eye".
    if (m_name->GetValue() != m_shownName) m_metadata.name = FromWx(m_name->GetValue().Trim());
    if (m_description->GetValue() != m_shownDescription)
      m_metadata.description = FromWx(m_description->GetValue().Trim());
    if (m_tags->GetTags() != m_shownTags) m_metadata.tags = m_tags->GetTags();
    return m_metadata;
  }

 private:
  void OnOK() {
    // A name of nothing but spaces counts as empty, since trimming leaves nothing of it.
    if (m_name->GetValue().Trim().empty()) {
      wxMessageBox(wxS("Please enter a name for the snippet."), wxS("Validation Error"),
                   wxOK | wxICON_WARNING, this);
      m_name->SetFocus();
      return;
    }
    // Takes in a tag that was typed but not yet confirmed. It has to happen before the dialog
    // ends, or GetMetadata would miss that tag.
    m_tags->TakeTypedText();
    EndModal(wxID_OK);
  }

  SnippetMetadata m_metadata;
  wxTextCtrl* m_name;
  wxTextCtrl* m_description;
  TagInputWidget* m_tags;
  wxString m_shownName, m_shownDescription;
  std::vector<std::string> m_shownTags;
};

}  // namespace

bool EditSnippetMetadata(wxWindow* parent, const wxString& title, SnippetMetadata& metadata) {
  EditSnippetDialog dialog(parent, title, metadata);
  if (dialog.ShowModal() != wxID_OK) return false;
  metadata = dialog.GetMetadata();
  return true;
}
