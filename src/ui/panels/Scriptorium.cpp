/*
 * Builds a panel that sends CAOS scripts to the game through m_run and shows what comes back.
 * Buttons, the Enter key and double clicks hand their work to m_runAction, which decides whether
 * it runs. The stored scripts live in one shared vector, not in the panel, and the rows of m_list
 * mirror it index by index. Whatever changes the vector must therefore refill the lists of the
 * open panels, either through StoreChange, which also saves the preferences, or with a direct loop
 * over GetOpen when only a result changed.
 */
#include "ui/panels/Scriptorium.h"

#include <wx/button.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/textdlg.h>

#include <algorithm>

#include "game/caos/CaosText.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ClipboardText.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

namespace {

// Starting above wxID_HIGHEST keeps these numbers apart from the stock ids of wxWidgets, and from
// wxID_NONE, which stands for a dismissed menu.
enum Command { kRename = wxID_HIGHEST + 1, kEdit, kShowResult, kCopyResult, kClearResult };

// The panels that exist now. The constructor adds a panel and the destructor takes it out, so the
// pointers can be used without a check.
std::vector<Scriptorium*>& GetOpen() {
  static std::vector<Scriptorium*> open;
  return open;
}

// Returns a reference to the stored scripts, so changes through it take effect directly. Without
// preferences they go to a static vector that lasts until the program ends.
std::vector<AutoScript>& GetScripts() {
  static std::vector<AutoScript> unsaved;  // of a program without preferences
  Preferences* preferences = Preferences::Get();
  return preferences ? preferences->autoScripts : unsaved;
}

// A script that succeeds without output would leave an empty message, so a reply that is empty
// after trimming becomes "Success". A failed run gives the error text instead of the reply.
wxString DescribeResult(const ExecuteResult& result) {
  if (!result.ok) return ToWx(result.error);
  const std::string_view reply = TrimReply(result.reply);
  return reply.empty() ? wxString(wxS("Success")) : ToWx(reply);
}

// A message box doesn't scroll, and a long reply would push its button off the screen.
void ShowText(wxWindow* parent, const wxString& text, const wxString& caption, long icon) {
  constexpr int kMostLines = 20;
  constexpr std::size_t kMostCharacters = 2000;
  // Counts line breaks, not lines: 19 breaks make 20 lines and still fit a message box, while 20
  // breaks open the dialog. The second limit catches a long reply with few breaks, which the box
  // would wrap into many lines.
  if (text.Freq('\n') < kMostLines && text.length() < kMostCharacters) {
    wxMessageBox(text, caption, wxOK | icon, parent);
    return;
  }
  wxDialog dialog(parent, wxID_ANY, caption, wxDefaultPosition, parent->FromDIP(wxSize(600, 450)),
                  wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER);
  auto* content = new wxBoxSizer(wxVERTICAL);
  const int border = parent->FromDIP(10);
  content->Add(new wxTextCtrl(&dialog, wxID_ANY, text, wxDefaultPosition, wxDefaultSize,
                              wxTE_MULTILINE | wxTE_READONLY),
               wxSizerFlags(1).Expand().Border(wxALL, border));
  content->Add(dialog.CreateStdDialogButtonSizer(wxOK),
               wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, border));
  dialog.SetSizer(content);
  CentreDialog(dialog);
  dialog.ShowModal();
}

// False when cancelled.
bool AskForText(wxWindow* parent, const wxString& question, const wxString& caption, wxString& text,
                long style = wxTextEntryDialogStyle) {
  // The dialog starts with the current value of `text`, which makes the same function serve for
  // new entries and for editing. `text` is written only after OK, so callers can pass a stored
  // string directly.
  wxTextEntryDialog dialog(parent, question, caption, text, style);
  if (style & wxTE_MULTILINE) dialog.SetSize(parent->FromDIP(wxSize(500, 300)));
  if (dialog.ShowModal() != wxID_OK) return false;
  text = dialog.GetValue();
  return true;
}

}  // namespace

// CreateList must run before FillList, which needs m_list. The panel enters GetOpen once its
// controls exist, because from then on a change in another panel refills this one too.
Scriptorium::Scriptorium(wxWindow* parent, ScriptRunner run,
                         std::function<void(std::function<void()>)> runAction)
    : wxPanel(parent), m_run(std::move(run)), m_runAction(std::move(runAction)) {
  auto* content = new wxBoxSizer(wxVERTICAL);
  content->Add(CreateOneShot(), wxSizerFlags().Expand());
  content->Add(new wxStaticLine(this), wxSizerFlags().Expand().Border(wxTOP | wxBOTTOM, FromDIP(8)));
  content->Add(CreateList(), wxSizerFlags(1).Expand());
  SetSizer(content);
  GetOpen().push_back(this);
  FillList();
}

Scriptorium::~Scriptorium() {
  // Without this, the next change in another panel would call FillList on a destroyed one.
  std::erase(GetOpen(), this);
}

// Covers the buttons and the one-shot field. The list isn't in m_controls, so its rows can still
// be selected and their results read while the controls are disabled.
void Scriptorium::EnableScripts(bool enable) {
  for (wxWindow* control : m_controls) control->Enable(enable);
}

// The click doesn't call `action` itself but passes it to m_runAction, which may decline it. The
// button also joins m_controls, so EnableScripts reaches it with no further step.
wxButton* Scriptorium::AddButton(wxSizer* row, const wxString& label, void (Scriptorium::*action)()) {
  auto* button = new wxButton(this, wxID_ANY, label);
  button->Bind(wxEVT_BUTTON,
               [this, action](wxCommandEvent&) { m_runAction([this, action] { (this->*action)(); }); });
  row->Add(button, wxSizerFlags().CentreVertical().Border(wxRIGHT, FromDIP(5)));
  m_controls.push_back(button);
  return button;
}

wxSizer* Scriptorium::CreateOneShot() {
  auto* column = new wxBoxSizer(wxVERTICAL);
  column->Add(new wxStaticText(this, wxID_ANY, wxS("One Shot:")),
              wxSizerFlags().Border(wxBOTTOM, FromDIP(5)));
  auto* row = new wxBoxSizer(wxHORIZONTAL);
  AddButton(row, wxS("Inject"), &Scriptorium::InjectOneShot);
  m_oneShot =
      new wxTextCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize, wxTE_PROCESS_ENTER);
  m_oneShot->SetName(wxS("One Shot"));
  // wxEVT_TEXT_ENTER arrives only because the field was created with wxTE_PROCESS_ENTER. It takes
  // the same path as the Inject button.
  m_oneShot->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { m_runAction([this] { InjectOneShot(); }); });
  m_controls.push_back(m_oneShot);
  row->Add(m_oneShot, wxSizerFlags(1).CentreVertical());
  column->Add(row, wxSizerFlags().Expand());
  return column;
}

wxSizer* Scriptorium::CreateList() {
  constexpr struct {
    const wchar_t* title;
    int width;
  } kColumns[] = {{L"Name", 150}, {L"Script", 300}, {L"Result", 200}};
  auto* column = new wxBoxSizer(wxVERTICAL);
  column->Add(new wxStaticText(this, wxID_ANY, wxS("AutoScripts:")),
              wxSizerFlags().Border(wxBOTTOM, FromDIP(5)));
  m_list = new DarkModeListCtrl(this, wxID_ANY, wxDefaultPosition, FromDIP(wxSize(300, 80)),
                                wxLC_REPORT | wxLC_SINGLE_SEL);
  for (const auto& row : kColumns) m_list->AppendColumn(row.title, wxLIST_FORMAT_LEFT, FromDIP(row.width));
  m_list->Bind(wxEVT_LIST_ITEM_ACTIVATED, [this](wxListEvent&) { m_runAction([this] { RunScript(); }); });
  // Opens without m_runAction. The commands of this menu edit, show or clear stored text and never
  // call m_run.
  m_list->Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent&) { ShowMenu(); });
  m_list->Bind(wxEVT_MOTION, &Scriptorium::ShowResultTip, this);
  column->Add(m_list, wxSizerFlags(1).Expand());

  auto* buttons = new wxBoxSizer(wxHORIZONTAL);
  AddButton(buttons, wxS("Add Command"), &Scriptorium::AddScript);
  AddButton(buttons, wxS("Remove Command"), &Scriptorium::RemoveScript);
  buttons->AddStretchSpacer();
  AddButton(buttons, wxS("Run Selected Command"), &Scriptorium::RunScript);
  column->Add(buttons, wxSizerFlags().Expand().Border(wxTOP, FromDIP(5)));
  return column;
}

// Rebuilds the rows from the shared vector and selects the same row number again, not the same
// script. After row 1 of 4 is removed, the script that moved up into row 1 is selected; after the
// last row is removed, nothing is.
void Scriptorium::FillList() {
  const long selected = GetSelectedRow();
  m_list->DeleteAllItems();
  for (const AutoScript& script : GetScripts()) {
    const long row = m_list->InsertItem(m_list->GetItemCount(), script.name);
    m_list->SetItem(row, 1, script.script);
    m_list->SetItem(row, 2, script.result);
  }
  if (selected >= 0 && selected < m_list->GetItemCount())
    m_list->SetItemState(selected, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED,
                         wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED);
}

// For changes to names, scripts or the number of entries. The refill includes this panel, since it
// is in GetOpen as well.
void Scriptorium::StoreChange() {
  if (Preferences* preferences = Preferences::Get()) preferences->Save();
  for (Scriptorium* open : GetOpen()) open->FillList();
}

// Gives -1 when no row is selected. The list allows a single selection, so the first match is the
// whole answer.
long Scriptorium::GetSelectedRow() const {
  return m_list->GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_SELECTED);
}

bool Scriptorium::RequireSelection(const wxString& message) {
  if (GetSelectedRow() >= 0) return true;
  wxMessageBox(message, wxS("Error"), wxOK | wxICON_ERROR, this);
  return false;
}

void Scriptorium::InjectOneShot() {
  if (m_oneShot->IsEmpty()) {
    wxMessageBox(wxS("Please enter a script to inject"), wxS("Error"), wxOK | wxICON_ERROR, this);
    return;
  }
  // Runs the text as typed and leaves it in the field, so it can be injected again. The result is
  // shown but not stored, unlike that of a listed script.
  const ExecuteResult result = m_run(FromWx(m_oneShot->GetValue()));
  ShowText(this, DescribeResult(result), wxS("One Shot Script Result"),
           result.ok ? wxICON_INFORMATION : wxICON_ERROR);
}

void Scriptorium::AddScript() {
  AutoScript script;
  const wxString caption = wxS("Add AutoScript");
  // Both questions must be answered with OK before anything is stored. Cancelling the second one
  // drops the name too.
  if (!AskForText(this, wxS("Enter script name:"), caption, script.name) ||
      !AskForText(this, wxS("Enter CAOS script:"), caption, script.script))
    return;
  GetScripts().push_back(std::move(script));
  StoreChange();
}

void Scriptorium::RemoveScript() {
  if (!RequireSelection(wxS("Please select a script to remove"))) return;
  // The row number can serve as the index into the vector because every change refills the lists.
  GetScripts().erase(GetScripts().begin() + GetSelectedRow());
  StoreChange();
}

void Scriptorium::RunScript() {
  if (!RequireSelection(wxS("Please select a script to run"))) return;
  AutoScript& script = GetScripts()[static_cast<std::size_t>(GetSelectedRow())];
  script.result = DescribeResult(m_run(FromWx(script.script)));
  // Refills the lists without StoreChange, so running a script doesn't write the preferences.
  for (Scriptorium* open : GetOpen()) open->FillList();
}

void Scriptorium::ShowMenu() {
  const long row = GetSelectedRow();
  if (row < 0) return;
  wxMenu menu;
  menu.Append(kRename, wxS("Change Name..."));
  menu.Append(kEdit, wxS("Edit Script..."));
  menu.AppendSeparator();
  menu.Append(kShowResult, wxS("Show Result"));
  menu.Append(kCopyResult, wxS("Copy Result"));
  menu.Append(kClearResult, wxS("Clear Result"));
  // Returns the chosen id instead of sending a menu event, which is why OnMenu is called by hand.
  // Events are handled while the menu is open and the list may shrink meanwhile, so the row is
  // compared with the current count before it is used as an index.
  const int command = GetPopupMenuSelectionFromUser(menu);
  if (command != wxID_NONE && row < m_list->GetItemCount()) OnMenu(command, static_cast<std::size_t>(row));
}

// `row` must be a valid index into GetScripts, which ShowMenu checks. Changes to name or script
// are saved, and clearing a result only refills the lists.
void Scriptorium::OnMenu(int command, std::size_t row) {
  AutoScript& script = GetScripts()[row];
  switch (command) {
    case kRename:
      if (AskForText(this, wxS("Enter new name:"), wxS("Change Script Name"), script.name)) StoreChange();
      break;
    case kEdit:
      if (AskForText(this, wxS("Edit CAOS script:"), wxS("Edit Script"), script.script,
                     wxTextEntryDialogStyle | wxTE_MULTILINE))
        StoreChange();
      break;
    case kShowResult:
      ShowText(this, script.result, wxS("Result for: ") + script.name, wxICON_INFORMATION);
      break;
    case kCopyResult:
      CopyTextToClipboard(FromWx(script.result));
      break;
    // Stands for kClearResult, the one command without a case of its own.
    default:
      script.result.clear();
      for (Scriptorium* open : GetOpen()) open->FillList();
  }
}

// The whole result while the mouse is over its column.
void Scriptorium::ShowResultTip(wxMouseEvent& event) {
  // Lets the list handle the movement as well.
  event.Skip();
  int flags = 0;
  const long row = m_list->HitTest(event.GetPosition(), flags);
  // Column widths count from the left edge of the content, so the mouse position needs the scroll
  // offset added. With columns of 150 and 300 pixels the result starts at 450: at x = 360 in a
  // list scrolled by 100, the mouse is at 460 and over the result.
  const wxPoint place = m_list->CalcUnscrolledPosition(event.GetPosition());
  const bool isOverResult = row >= 0 && place.x >= m_list->GetColumnWidth(0) + m_list->GetColumnWidth(1);
  const wxString tip = isOverResult ? m_list->GetItemText(row, 2) : wxString();
  // Motion events come in quick succession, and setting the same tip each time would disturb the
  // one on display.
  if (tip == m_list->GetToolTipText()) return;
  if (tip.empty())
    m_list->UnsetToolTip();
  else
    m_list->SetToolTip(tip);
}
