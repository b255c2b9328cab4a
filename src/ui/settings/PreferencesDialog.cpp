/*
 * Runs the modal preferences window. The pages show and change only the copy of the options in
 * m_edit; a change there runs its follow functions, the last of which enables Apply. OK and Apply
 * copy the options back into the user's Preferences, save them and then hand them on to the model,
 * the shortcuts, the tooltips and the theme. Cancel drops the copy, but doesn't take back what an
 * earlier Apply stored.
 */
#include "ui/settings/PreferencesDialog.h"

#include <gtk/gtk.h>
#include <wx/button.h>
#include <wx/dialog.h>
#include <wx/msgdlg.h>
#include <wx/notebook.h>
#include <wx/statline.h>

#include <algorithm>

#include "ui/dialogs/framework/GeneValueTooltips.h"
#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/settings/PreferencesPages.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ThemeColours.h"

namespace {

// How wide a notebook must be to show all its tabs.
int GetTabsWidth(wxNotebook& book) {
  // GTK asks for room for all tabs only while the notebook can't scroll them, so scrolling is off
  // just for the measurement. It must be on again afterwards, or the tabs would set the least
  // width of the window.
  auto* widget = GTK_NOTEBOOK(book.GetHandle());
  int width = 0;
  gtk_notebook_set_scrollable(widget, FALSE);
  gtk_widget_get_preferred_width(GTK_WIDGET(widget), &width, nullptr);
  gtk_notebook_set_scrollable(widget, TRUE);
  return width;
}

// m_preferences is written in ApplySettings alone and must outlive the window.
class PreferencesDialog : public wxDialog {
 public:
  PreferencesDialog(wxWindow* parent, Preferences& preferences);

 private:
  void CreateButtons(wxSizer* content);
  void SetModified(bool modified);
  void ApplySettings();
  void ApplyTheme();
  void NotifyParent();

  void OnOK(wxCommandEvent& event);
  void OnApply(wxCommandEvent& event);
  void OnCancel(wxCommandEvent& event);
  void OnResetToDefaults(wxCommandEvent& event);

  Preferences& m_preferences;
  PreferencesEdit m_edit;
  // Set by CreateButtons, which must therefore run before the first SetModified.
  wxWindow* m_apply = nullptr;
  bool m_modified = false;
};

// The parent must not be null: its scaling gives the starting size.
PreferencesDialog::PreferencesDialog(wxWindow* parent, Preferences& preferences)
    : wxDialog(parent, wxID_ANY, L"Preferences", wxDefaultPosition, parent->FromDIP(wxSize(750, 600)),
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_preferences(preferences),
      m_edit(preferences) {
  auto* content = new wxBoxSizer(wxVERTICAL);
  auto* book = new wxNotebook(this, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(730, 500)));
  for (const auto create : {CreateGeneralTab, CreateUITab, CreateDefaultHeadersTab, CreateGeneColorsTab,
                            CreateKeyboardShortcutsTab, CreateAdvancedTab, CreatePathsTab}) {
    // Each function appends its page to the book, which is why the page is then looked up at the
    // last position.
    create(book, m_edit);
    wxWindow* page = book->GetPage(book->GetPageCount() - 1);
    page->FitInside();
    // The size that a page starts with would stay the least that the window can have.
    gtk_widget_set_size_request(page->GetHandle(), -1, -1);
  }
  content->Add(book, wxSizerFlags(1).Expand().Border(wxALL, FromDIP(10)));
  content->Add(new wxStaticLine(this), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, FromDIP(10)));
  CreateButtons(content);
  SetSizer(content);
  // Only ever widens the window: at normal scale, tabs that need 800 pixels give max(750, 830) =
  // 830, while tabs that need 600 leave it at 750.
  SetSize(std::max(GetSize().x, GetTabsWidth(*book) + FromDIP(30)), GetSize().y);

  // Load also runs the follow functions, so the window registers its own only afterwards;
  // otherwise filling the controls would count as a change by the user.
  m_edit.Load();
  m_edit.OnChange([this] { SetModified(true); });
  SetModified(false);
  book->SetFocus();
  CentreDialog(*this);
  Bind(wxEVT_BUTTON, &PreferencesDialog::OnOK, this, wxID_OK);
  Bind(wxEVT_BUTTON, &PreferencesDialog::OnApply, this, wxID_APPLY);
  Bind(wxEVT_BUTTON, &PreferencesDialog::OnCancel, this, wxID_CANCEL);
}

void PreferencesDialog::CreateButtons(wxSizer* content) {
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  auto* reset = new wxButton(this, wxID_ANY, L"Reset to Defaults");
  reset->SetToolTip(L"Reset all preferences to their default values");
  reset->Bind(wxEVT_BUTTON, &PreferencesDialog::OnResetToDefaults, this);
  row->Add(reset, wxSizerFlags().CentreVertical());
  row->AddStretchSpacer();
  row->Add(CreateStdDialogButtonSizer(wxOK | wxCANCEL | wxAPPLY));
  content->Add(row, wxSizerFlags().Expand().Border(wxALL, FromDIP(10)));
  // The standard sizer has just created this button as a child of the window, so it can't be
  // looked up any earlier.
  m_apply = FindWindow(wxID_APPLY);
}

void PreferencesDialog::SetModified(bool modified) {
  m_modified = modified;
  // A disabled button would keep the focus, and the keyboard would lead nowhere.
  if (!modified && m_apply->HasFocus()) FindWindow(wxID_OK)->SetFocus();
  m_apply->Enable(modified);
}

void PreferencesDialog::ApplySettings() {
  // The cast assigns the options alone. The recent files, scripts and window place, which
  // Preferences adds to them, keep their present values.
  static_cast<PreferenceOptions&>(m_preferences) = m_edit.options;
  m_preferences.Save();
  m_preferences.ApplyToModel();
  KeyboardShortcutRegistry::Get().LoadFromPreferences(m_preferences);
  GeneValueTooltips::RefreshAll();
  SetModified(false);
  // Comes last because it may stop at a message box; by then the settings are saved and Apply is
  // disabled.
  ApplyTheme();
}

void PreferencesDialog::ApplyTheme() {
  const int theme = m_preferences.theme;
  // A theme already in use needs no work. A refused one is reported unless it is 0, since then the
  // desktop's theme is what the user asked for.
  if (theme == GetApplicationTheme() || SetApplicationTheme(theme) || theme == 0) return;
  wxMessageBox(
      L"This desktop doesn't let Orvane choose its own theme, so it keeps using the desktop's theme.",
      L"Theme Not Changed", wxOK | wxICON_INFORMATION, this);
}

// The parent handles the command before this returns, so on OK and Cancel it runs while the window
// is still open.
void PreferencesDialog::NotifyParent() {
  wxCommandEvent event(wxEVT_MENU, wxID_APPLY);
  event.SetEventObject(this);
  if (GetParent()) GetParent()->ProcessWindowEvent(event);
}

void PreferencesDialog::OnOK(wxCommandEvent&) {
  ApplySettings();
  NotifyParent();
  EndModal(wxID_OK);
}

void PreferencesDialog::OnApply(wxCommandEvent&) {
  ApplySettings();
  NotifyParent();
}

// Escape and the title bar's close button get here too, as wxDialog turns them into wxID_CANCEL.
// Any answer but Yes keeps the window open with its changes.
void PreferencesDialog::OnCancel(wxCommandEvent&) {
  if (m_modified) {
    if (wxMessageBox(L"You have unsaved changes. Discard them?", L"Unsaved Changes",
                     wxYES_NO | wxICON_QUESTION, this) != wxYES) {
      return;
    }
    NotifyParent();
  }
  EndModal(wxID_CANCEL);
}

void PreferencesDialog::OnResetToDefaults(wxCommandEvent&) {
  if (wxMessageBox(
          L"This will reset all preferences to their default values.\n\nAre you sure you want to continue?",
          L"Reset to Defaults", wxYES_NO | wxICON_QUESTION, this) != wxYES) {
    return;
  }
  // Only the copy is reset, so the user can still cancel. Load is needed to make the controls show
  // the new values.
  m_edit.options = PreferenceOptions();
  m_edit.Load();
  m_edit.MarkModified();
}

}  // namespace

int ShowPreferencesDialog(wxWindow* parent, Preferences& preferences) {
  return PreferencesDialog(parent, preferences).ShowModal();
}
