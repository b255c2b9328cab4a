/*
 * Builds the Default Headers tab, where the user sets the header values that new genes start with.
 * A grid holds one row for the default header and one for each creatable kind. The rows work on
 * edit.options directly: GetTypeHeader looks up a kind's header, the check box and the Configure
 * button put a changed copy back, and MarkModified follows each change. The handlers keep a
 * reference to edit, so it must outlive the page.
 */
#include <wx/button.h>
#include <wx/statbox.h>

#include "model/core/GeneFactory.h"
#include "model/queries/NewGene.h"
#include "ui/settings/PreferencesPages.h"
#include "ui/widgets/ToWx.h"

namespace {

// The type's own header; until it has one, a copy of the default header.
DefaultGeneHeader GetTypeHeader(const PreferenceOptions& options, const char* key) {
  const auto found = options.customGeneHeaders.find(key);
  if (found != options.customGeneHeaders.end()) return found->second;
  DefaultGeneHeader header = options.defaultGeneHeader;
  // The default header's own flag must not carry over, or a type without an entry could show a
  // ticked box.
  header.useCustom = false;
  return header;
}

wxButton* AddConfigureButton(wxWindow* box, wxSizer* grid, const wxString& displayName) {
  auto* button = new wxButton(box, wxID_ANY, L"Configure...");
  button->SetToolTip(wxString::Format(L"Configure default headers for %s genes", displayName));
  button->SetName(displayName);
  grid->Add(button);
  return button;
}

void AddDefaultRow(wxWindow* box, wxSizer* grid, PreferencesEdit& edit) {
  // The grid fills its three cells from left to right, so an empty cell has to stand where the
  // other rows have their check box.
  grid->AddSpacer(0);
  grid->Add(CreateBoldText(box, L"Default"), wxSizerFlags().CentreVertical());
  AddConfigureButton(box, grid, L"Default")->Bind(wxEVT_BUTTON, [box, &edit](wxCommandEvent&) {
    if (EditDefaultHeader(wxGetTopLevelParent(box), L"Default", edit.options.defaultGeneHeader))
      edit.MarkModified();
  });
}

void AddTypeRow(wxWindow* box, wxSizer* grid, PreferencesEdit& edit, const GeneKind& kind) {
  const wxString displayName = ToWx(GetGeneFullName(kind.type, kind.subtype));
  // The handlers keep this pointer, not a copy of the text, so the key must live as long as the
  // page.
  const char* key = kind.headerKey;
  auto* check = new wxCheckBox(box, wxID_ANY, wxString());
  check->SetToolTip(wxString::Format(L"Use custom header settings for %s genes", displayName));
  check->SetName(displayName);
  grid->Add(check, wxSizerFlags().CentreVertical());
  grid->Add(new wxStaticText(box, wxID_ANY, displayName), wxSizerFlags().CentreVertical());
  edit.OnLoad([&edit, check, key] { check->SetValue(GetTypeHeader(edit.options, key).useCustom); });
  check->Bind(wxEVT_CHECKBOX, [&edit, key](wxCommandEvent& event) {
    DefaultGeneHeader header = GetTypeHeader(edit.options, key);
    header.useCustom = event.IsChecked();
    // Ticking a box for the first time stores a full copy of the default header, and later changes
    // to the default no longer reach this type. Unticking keeps the entry and its values.
    edit.options.customGeneHeaders[key] = header;
    edit.MarkModified();
  });
  AddConfigureButton(box, grid, displayName)
      ->Bind(wxEVT_BUTTON, [box, &edit, key, displayName](wxCommandEvent&) {
        DefaultGeneHeader header = GetTypeHeader(edit.options, key);
        if (!EditDefaultHeader(wxGetTopLevelParent(box), displayName, header)) return;
        // The dialog leaves useCustom alone, so the check box still agrees with the stored header.
        edit.options.customGeneHeaders[key] = header;
        edit.MarkModified();
      });
}

}  // namespace

void CreateDefaultHeadersTab(wxBookCtrlBase* book, PreferencesEdit& edit) {
  wxScrolledWindow* page = AddPage(book, L"Default Headers");
  AddNote(page, page->GetSizer(),
          L"Configure the default header values for newly created genes. Check the box next to a gene type "
          L"to use custom settings for that type.",
          500, NoteColour::Normal);
  auto* group = new wxStaticBoxSizer(wxVERTICAL, page, L"Default Gene Headers");
  auto* grid = new wxFlexGridSizer(3, page->FromDIP(wxSize(5, 10)));
  grid->AddGrowableCol(1);
  AddDefaultRow(group->GetStaticBox(), grid, edit);
  for (const GeneKind& kind : GetCreatableKinds(nullptr)) AddTypeRow(group->GetStaticBox(), grid, edit, kind);
  group->Add(grid, wxSizerFlags().Expand().Border(wxALL, page->FromDIP(10)));
  page->GetSizer()->Add(group, wxSizerFlags().Expand().Border(wxALL, page->FromDIP(10)));
}
