/*
 * Builds the Gene Colors tab: a switch for the colouring, and below it a colour picker for each
 * gene type and a reset button. Colours go from edit.options to the pickers through the OnLoad
 * callbacks, and a picked colour goes straight into geneColors, followed by MarkModified. The
 * handlers hold a reference to edit, so it must outlive the page.
 */
#include <wx/button.h>
#include <wx/clrpicker.h>
#include <wx/statbox.h>

#include "model/core/GeneFactory.h"
#include "ui/settings/PreferencesPages.h"
#include "ui/widgets/ToWx.h"

namespace {

wxColourPickerCtrl* AddPicker(wxWindow* parent, wxSizer* grid, PreferencesEdit& edit, std::string_view type) {
  grid->Add(new wxStaticText(parent, wxID_ANY, ToWx(type) + L":"),
            wxSizerFlags().CentreVertical().Border(wxRIGHT, parent->FromDIP(5)));
  auto* picker = new wxColourPickerCtrl(parent, wxID_ANY);
  picker->SetToolTip(wxString::Format(L"Choose color for %s genes", ToWx(type)));
  picker->SetName(ToWx(type));
  grid->Add(picker);
  // This callback and the handler below keep a view of the type's name, so the text behind it must
  // live as long as the page.
  edit.OnLoad([&edit, picker, type] {
    const wxColour color = edit.options.GetGeneColor(type);
    // Without a valid colour the picker keeps what it shows.
    if (color.IsOk()) picker->SetColour(color);
  });
  picker->Bind(wxEVT_COLOURPICKER_CHANGED, [&edit, type](wxColourPickerEvent& event) {
    edit.options.geneColors[std::string(type)] = event.GetColour();
    edit.MarkModified();
  });
  return picker;
}

}  // namespace

void CreateGeneColorsTab(wxBookCtrlBase* book, PreferencesEdit& edit) {
  wxScrolledWindow* page = AddPage(book, L"Gene Colors");
  auto* top = new wxBoxSizer(wxVERTICAL);
  AddCheckBox(page, top, edit,
              {L"Enable gene type coloring", L"Apply background colors to genes based on their type",
               &PreferenceOptions::geneColoringEnabled});
  page->GetSizer()->Add(top, wxSizerFlags().Border(wxALL, page->FromDIP(10)));

  auto* group = new wxStaticBoxSizer(wxVERTICAL, page, L"Gene Type Colors");
  wxWindow* box = group->GetStaticBox();
  auto* grid = new wxFlexGridSizer(2, page->FromDIP(wxSize(10, 10)));
  std::vector<wxWindow*> controls;
  for (const GeneTypeInfo& type : GetGeneTypes())
    controls.push_back(AddPicker(box, grid, edit, type.fullName));
  group->Add(grid, wxSizerFlags().Expand().Border(wxALL, page->FromDIP(10)));

  auto* reset = new wxButton(box, wxID_ANY, L"Reset to Defaults");
  reset->SetToolTip(L"Reset all gene colors to their default values");
  reset->Bind(wxEVT_BUTTON, [&edit](wxCommandEvent&) {
    // The options must be reset before Load, since the pickers take their colours from them.
    edit.options.ResetGeneColors();
    edit.Load();
    edit.MarkModified();
  });
  group->Add(reset, wxSizerFlags().Right().Border(wxALL, page->FromDIP(10)));
  // The button is disabled together with the pickers. The switch stays out of the list, so that
  // colouring can be turned on again.
  controls.push_back(reset);
  page->GetSizer()->Add(group, wxSizerFlags().Expand().Border(wxALL, page->FromDIP(10)));

  // The callback needs its own copy of the list, because the local one is gone when this function
  // returns.
  edit.OnChange([&edit, controls] {
    for (wxWindow* control : controls) control->Enable(edit.options.geneColoringEnabled);
  });
}
