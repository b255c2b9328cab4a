#include <wx/statbox.h>

#include "ui/settings/PreferencesPages.h"

void CreateAdvancedTab(wxBookCtrlBase* book, PreferencesEdit& edit) {
  wxScrolledWindow* page = AddPage(book, L"Advanced");
  auto* group = new wxStaticBoxSizer(wxVERTICAL, page, L"Dropdown Style");
  wxWindow* box = group->GetStaticBox();
  AddNote(box, group,
          L"Choose which dropdown control implementation to use. On some platforms, certain implementations "
          L"may be faster but less native-looking.\n\nChanges take effect for newly opened windows and "
          L"dialogs. Those already open keep the previous setting.",
          500, NoteColour::Normal);
  auto* row = new wxFlexGridSizer(2, page->FromDIP(wxSize(10, 0)));
  AddChoice(box, row, edit,
            {L"Dropdown Style",
             {L"Custom Combo Box", L"Standard Combo Box", L"Native Drop-Down"},
             L"",
             &PreferenceOptions::comboBoxImplementation,
             1,
             true});
  group->Add(row, wxSizerFlags().Border(wxALL, page->FromDIP(6)));
  page->GetSizer()->Add(group, wxSizerFlags().Expand().Border(wxALL, page->FromDIP(10)));
}
