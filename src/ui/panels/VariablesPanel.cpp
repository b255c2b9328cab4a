/*
 * Shows the variable names of game 3 in a two-column list and lets the user rename and save them.
 * The names live outside the panel, and RefreshDisplay copies them into the list when their
 * revision differs from m_shown. Rename and Save change the shared state first and then call
 * RefreshDisplay. For a genome of another game, or none, a single explanatory row takes the place
 * of the names.
 */
#include "ui/panels/VariablesPanel.h"

#include <wx/button.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>

#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NameListener.h"
#include "ui/panels/NameEntry.h"
#include "ui/panels/SavedNames.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

namespace {
// The button and the menu item for a command share one id, so the handlers bound in the
// constructor serve both.
enum : int { kRename = 7750, kSave = 7754 };
}

VariablesPanel::VariablesPanel(wxWindow* parent) : BasePanel(parent) {
  m_list =
      new DarkModeListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_SINGLE_SEL);
  m_list->AppendColumn(wxS("Variable Name"), wxLIST_FORMAT_LEFT, FromDIP(200));
  m_list->AppendColumn(wxS("Variable Description"), wxLIST_FORMAT_LEFT, FromDIP(300));
  auto* buttons = new wxBoxSizer(wxHORIZONTAL);
  buttons->Add(new wxButton(this, kRename, wxS("Rename")));
  buttons->AddStretchSpacer();
  buttons->Add(new wxButton(this, kSave, wxS("Save")));
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(m_list, wxSizerFlags(1).Expand().Border(wxALL, 5));
  sizer->Add(buttons, wxSizerFlags().Expand().Border(wxALL, 5));
  SetSizer(sizer);

  for (const auto& type : {wxEVT_BUTTON, wxEVT_MENU}) {
    Bind(
        type, [this](wxCommandEvent&) { Rename(); }, kRename);
    Bind(
        type, [this](wxCommandEvent&) { Save(); }, kSave);
  }
  // A selected row isn't enough, because the row that says "Not Available" can be selected too.
  Bind(
      wxEVT_UPDATE_UI,
      [this](wxUpdateUIEvent& event) { event.Enable(HasVariables() && m_list->GetFirstSelected() != -1); },
      kRename);
  Bind(
      wxEVT_UPDATE_UI,
      [this](wxUpdateUIEvent& event) { event.Enable(HasUnsavedNames(3, NameFile::Variables)); }, kSave);
  m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent&) { Rename(); });
  m_list->Bind(wxEVT_CONTEXT_MENU,
               [this](wxContextMenuEvent& event) { ShowContextMenu(event.GetPosition()); });
  BindRenameKey(*m_list, [this] { Rename(); });
}

void VariablesPanel::RefreshDisplay() {
  if (!HasVariables()) {
    m_list->DeleteAllItems();
    m_list->InsertItem(0, wxS("Not Available"));
    m_list->SetItem(0, 1, wxS("SVRule variables are not supported in C1/C2"));
    // Forgets which names were shown, so that a revision other than zero fills the list again when
    // a genome of game 3 comes back.
    m_shown = 0;
    return;
  }
  if (m_shown == GetNamesRevision(3)) return;
  const std::vector<std::string> names = GetVariableNames(3);
  // Read after the names, so if fetching them raises the revision, that change already counts as
  // shown.
  m_shown = GetNamesRevision(3);
  // The slot labels stay the same while the count does, so usually only the descriptions are
  // rewritten, which keeps the selection in place.
  if (m_list->GetItemCount() != static_cast<int>(names.size())) {
    m_list->DeleteAllItems();
    for (int slot = 0; slot < static_cast<int>(names.size()); ++slot)
      m_list->InsertItem(slot, ToWx(GetVariableSlotLabel(slot)));
  }
  for (int slot = 0; slot < static_cast<int>(names.size()); ++slot)
    m_list->SetItem(slot, 1, ToWx(names[slot]));
  if (m_list->GetFirstSelected() == -1) m_list->SelectRow(0);
}

void VariablesPanel::Rename() {
  if (!HasVariables()) return;
  const int slot = static_cast<int>(m_list->GetFirstSelected());
  if (slot == -1) {
    wxMessageBox(wxS("Nothing selected"), wxS("Warning"), wxOK | wxICON_WARNING, this);
    return;
  }
  const auto name = AskForNameText(this, wxS("Describe ") + ToWx(GetVariableSlotLabel(slot)),
                                   wxS("Describe Variable"), GetVariableName(slot, 3));
  // An empty answer is treated like Cancel, so a name can't be cleared here.
  if (!name || name->empty()) return;
  SetVariableName(slot, *name, 3);
  RefreshDisplay();
}

void VariablesPanel::Save() {
  SaveNamesOf(this, SavedNames::Variables, 3, SavedFrom::Page);
  RefreshDisplay();
}

void VariablesPanel::ShowContextMenu(wxPoint screenPosition) {
  wxMenu menu;
  menu.Append(kRename, wxS("&Rename"));
  menu.AppendSeparator();
  menu.Append(kSave, wxS("&Save Variable Names"));
  // The event gives a place on the screen, but PopupMenu expects one relative to this panel.
  PopupMenu(&menu, ScreenToClient(m_list->FindMenuPlace(screenPosition)));
}
