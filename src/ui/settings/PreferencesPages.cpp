/*
 * Supplies the parts from which the preferences pages are built, and runs the functions that keep
 * their controls in step with the options. A check box or drop-down is tied to one field in both
 * directions: a function registered with OnLoad shows the field, and an event handler writes the
 * field and calls MarkModified. The field is named by a member pointer, so one function serves
 * every option of the same type.
 */
#include "ui/settings/PreferencesPages.h"

#include <algorithm>

#include "ui/widgets/ChoiceControls.h"
#include "ui/widgets/ScrolledPage.h"
#include "ui/widgets/ThemeColours.h"

void PreferencesEdit::Load() const {
  // The controls are filled first, so that the follow functions find them with their new values.
  Run(m_shows);
  Run(m_follows);
}

// Runs them in the order of registration. None may register another one meanwhile, as the vector
// could move its contents during the loop.
void PreferencesEdit::Run(const std::vector<std::function<void()>>& functions) {
  for (const auto& function : functions) function();
}

wxScrolledWindow* AddPage(wxBookCtrlBase* book, const wxString& title) {
  auto* page = new ScrolledPage(book, book->FromDIP(wxSize(700, 450)), 5);
  // AddGroup relies on this sizer.
  page->SetSizer(new wxBoxSizer(wxVERTICAL));
  book->AddPage(page, title);
  return page;
}

wxStaticBoxSizer* AddGroup(wxWindow* page, const wxString& title) {
  auto* group = new wxStaticBoxSizer(wxVERTICAL, page, title);
  page->GetSizer()->Add(group, wxSizerFlags().Expand().Border(wxALL, page->FromDIP(10)));
  return group;
}

wxCheckBox* AddCheckBox(wxWindow* parent, wxSizer* sizer, PreferencesEdit& edit, const CheckRow& row) {
  auto* box = new wxCheckBox(parent, wxID_ANY, row.label);
  box->SetToolTip(row.tooltip);
  sizer->Add(box, wxSizerFlags().Border(wxALL, parent->FromDIP(4)));
  // The row may be a temporary, so its member pointer is copied; edit is captured by reference and
  // must outlive the use of the control. SetValue sends no event, so loading marks nothing as
  // modified.
  edit.OnLoad([&edit, box, value = row.value] { box->SetValue(edit.options.*value); });
  box->Bind(wxEVT_CHECKBOX, [&edit, value = row.value](wxCommandEvent& event) {
    edit.options.*value = event.IsChecked();
    edit.MarkModified();
  });
  return box;
}

void AddChoice(wxWindow* parent, wxSizer* grid, PreferencesEdit& edit, const ChoiceRow& row) {
  grid->Add(new wxStaticText(parent, wxID_ANY, row.label), wxSizerFlags().CentreVertical());
  wxArrayString items;
  for (const wchar_t* item : row.items) items.Add(item);
  wxWindow* choice = row.native ? new wxChoice(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, items)
                                : CreateChoiceControl(parent, wxID_ANY, items);
  choice->SetToolTip(row.tooltip);
  choice->SetName(row.label);
  grid->Add(choice, wxSizerFlags().Expand());
  const auto value = row.value;
  const int first = row.firstValue;
  // Item positions count from 0, the option from firstValue: with firstValue 1, the value 3
  // selects item 2, and choosing item 0 stores 1.
  edit.OnLoad([&edit, choice, value, first] { SetChoiceSelection(choice, edit.options.*value - first); });
  BindChoice(choice, [&edit, value, first](wxCommandEvent& event) {
    edit.options.*value = event.GetSelection() + first;
    edit.MarkModified();
  });
}

void AddNote(wxWindow* parent, wxSizer* sizer, const wxString& text, int wrapWidth, NoteColour colour) {
  auto* note = new wxStaticText(parent, wxID_ANY, text);
  note->Wrap(parent->FromDIP(wrapWidth));
  if (colour == NoteColour::Grey) FollowTheme(*note, [note] { note->SetForegroundColour(GetNoteColour()); });
  sizer->Add(note, wxSizerFlags().Border(wxALL, parent->FromDIP(6)));
  // A narrow window needs more lines.
  parent->Bind(wxEVT_SIZE, [parent, note, text, wrapWidth](wxSizeEvent& event) {
    // Lets the page do its own layout for the new size as well.
    event.Skip();
    // Wrap puts line breaks into the label, so each pass starts again from the whole text;
    // otherwise a widened page would keep the old breaks.
    note->SetLabelText(text);
    // The 12 are the note's borders of 6 on both sides: at normal scale, a page 400 wide and a
    // wrapWidth of 600 give 388.
    note->Wrap(std::min(parent->FromDIP(wrapWidth), parent->GetClientSize().x - parent->FromDIP(12)));
  });
}

wxStaticText* CreateBoldText(wxWindow* parent, const wxString& text) {
  auto* label = new wxStaticText(parent, wxID_ANY, wxString());
  label->SetLabelMarkup(L"<b>" + text + L"</b>");  // SetFont keeps the size of the thin text
  return label;
}

wxStaticText* CreatePathText(wxWindow* parent) {
  // The fixed style keeps the width that the sizer gives; without it each new path would resize
  // the control instead of being shortened.
  return new wxStaticText(parent, wxID_ANY, wxString(), wxDefaultPosition, parent->FromDIP(wxSize(100, -1)),
                          wxST_ELLIPSIZE_MIDDLE | wxST_NO_AUTORESIZE);
}

void ShowFolder(wxStaticText* text, const wxString& folder) {
  text->SetLabelText(folder.empty() ? wxString(L"(not configured)") : folder);
  // The tooltip holds the full path, as the label may be shortened.
  text->SetToolTip(folder);
}
