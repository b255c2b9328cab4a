/*
 * Builds a preferences tab with a row for each program command, where its shortcut can be
 * recorded, cleared or reset. A click on a shortcut sets m_recording, and from then on the
 * window's key hook passes keys to OnShortcutKey until one is accepted, Esc is pressed or the
 * button loses the focus. A button's text depends on m_recording too, so that has to change before
 * the button is updated. Changes go through Assign into the options being edited; nothing here
 * saves them or puts them in force.
 */
#include <wx/button.h>
#include <wx/msgdlg.h>

#include <map>
#include <memory>

#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/settings/PreferencesPages.h"

namespace {

// Every command with its shortcut. A click on a shortcut records the next key combination for it.
class ShortcutsPage {
 public:
  ShortcutsPage(wxScrolledWindow* page, PreferencesEdit& edit);

  void OnShortcutKey(wxKeyEvent& event);

 private:
  void AddCommandRow(wxSizer* grid, const ProgramCommand& command);
  void OnResetAllShortcuts();
  void StartRecording(const ProgramCommand& command);
  void StopRecording();
  void Assign(const ProgramCommand& command, const wxString& shortcut);
  void UpdateShortcutButton(const ProgramCommand& command) const;

  // False when the user keeps the shortcut for the command that has it.
  bool TakeFromOthers(const wxString& shortcut);

  wxScrolledWindow* m_page;
  PreferencesEdit& m_edit;
  // Keyed by address, so ShortcutCommands() must give the same objects on each call: at() throws
  // for a copy. The click handlers keep references to them as well.
  std::map<const ProgramCommand*, wxButton*> m_buttons;
  const ProgramCommand* m_recording = nullptr;
};

ShortcutsPage::ShortcutsPage(wxScrolledWindow* page, PreferencesEdit& edit) : m_page(page), m_edit(edit) {
  page->SetScrollRate(0, 10);
  AddNote(page, page->GetSizer(),
          L"Click a shortcut to record a new key combination. Press Esc while recording to keep the current "
          L"shortcut, or Backspace to clear it.",
          680, NoteColour::Normal);
  auto* grid = new wxFlexGridSizer(3, page->FromDIP(wxSize(12, 6)));
  grid->AddGrowableCol(1);
  const wchar_t* category = L"";
  for (const ProgramCommand& command : ShortcutCommands()) {
    // A heading appears where the category's text changes, so commands of one category must stand
    // together or their heading is repeated. The first heading gets no space above it, as the
    // category before it is empty.
    if (wxString(command.category) != category) {
      grid->Add(CreateBoldText(page, command.category),
                wxSizerFlags().Bottom().Border(wxTOP, *category ? page->FromDIP(10) : 0));
      // The heading takes one cell of three; these fill its row, so that the command's label
      // starts in the first column.
      grid->AddSpacer(0);
      grid->AddSpacer(0);
      category = command.category;
    }
    AddCommandRow(grid, command);
  }
  page->GetSizer()->Add(grid,
                        wxSizerFlags(1).Expand().Border(wxLEFT | wxRIGHT | wxBOTTOM, page->FromDIP(10)));

  auto* resetAll = new wxButton(page, wxID_ANY, L"Reset All Shortcuts");
  resetAll->SetToolTip(L"Reset every shortcut to its default value");
  resetAll->Bind(wxEVT_BUTTON, [this](wxCommandEvent&) { OnResetAllShortcuts(); });
  page->GetSizer()->Add(resetAll, wxSizerFlags().Right().Border(wxALL, page->FromDIP(10)));

  // The buttons are created without text and get it here. Recording is dropped first, else its
  // button would still show the prompt.
  edit.OnLoad([this] {
    m_recording = nullptr;
    for (const ProgramCommand& command : ShortcutCommands()) UpdateShortcutButton(command);
  });
}

void ShortcutsPage::AddCommandRow(wxSizer* grid, const ProgramCommand& command) {
  grid->Add(new wxStaticText(m_page, wxID_ANY, command.label),
            wxSizerFlags().CentreVertical().Border(wxLEFT, m_page->FromDIP(12)));
  auto* shortcut =
      new wxButton(m_page, wxID_ANY, wxString(), wxDefaultPosition, m_page->FromDIP(wxSize(220, -1)));
  shortcut->SetToolTip(L"Click and press the new key combination");
  shortcut->SetName(command.label);
  shortcut->Bind(wxEVT_BUTTON, [this, &command](wxCommandEvent&) { StartRecording(command); });
  shortcut->Bind(wxEVT_KILL_FOCUS, [this](wxFocusEvent& event) {
    event.Skip();
    StopRecording();  // else a key that is meant for another page would become the shortcut
  });
  grid->Add(shortcut, wxSizerFlags().Expand());
  m_buttons[&command] = shortcut;

  auto* reset = new wxButton(m_page, wxID_ANY, L"Reset");
  const wxString standard = *command.defaultShortcut ? command.defaultShortcut : L"none";
  reset->SetToolTip(wxString::Format(L"Reset to default (%s)", standard));
  reset->Bind(wxEVT_BUTTON, [this, &command](wxCommandEvent&) {
    // While this command is recording, Assign would leave the prompt on its button instead of the
    // default shortcut.
    if (m_recording == &command) StopRecording();
    Assign(command, command.defaultShortcut);
  });
  grid->Add(reset, wxSizerFlags().CentreVertical());
}

void ShortcutsPage::UpdateShortcutButton(const ProgramCommand& command) const {
  const wxString shortcut = GetShortcut(m_edit.options, command);
  // SetLabelText shows an ampersand in a shortcut as it is; SetLabel would take it for a mnemonic
  // mark.
  m_buttons.at(&command)->SetLabelText(m_recording == &command ? wxString(L"Press a key combo...")
                                       : shortcut.empty()      ? wxString(L"(none)")
                                                               : shortcut);
}

void ShortcutsPage::StartRecording(const ProgramCommand& command) {
  StopRecording();
  m_recording = &command;
  UpdateShortcutButton(command);
}

void ShortcutsPage::StopRecording() {
  // The exchange empties m_recording before the update, so the button shows its shortcut again.
  // Without a recording this does nothing.
  if (const ProgramCommand* command = std::exchange(m_recording, nullptr)) UpdateShortcutButton(*command);
}

void ShortcutsPage::Assign(const ProgramCommand& command, const wxString& shortcut) {
  SetShortcut(m_edit.options, command, shortcut);
  UpdateShortcutButton(command);
  m_edit.MarkModified();
}

void ShortcutsPage::OnShortcutKey(wxKeyEvent& event) {
  const int key = event.GetKeyCode();
  if (!m_recording) {
    event.Skip();
    return;
  }
  // A modifier pressed alone is the start of a combination, so recording goes on.
  if (key == WXK_SHIFT || key == WXK_ALT || key == WXK_CONTROL) return;
  if (key == WXK_ESCAPE && event.GetModifiers() == wxMOD_NONE) return StopRecording();
  // Only a bare Backspace clears. Ctrl+Backspace goes on to FormatShortcut like other keys.
  const bool clear = key == WXK_BACK && event.GetModifiers() == wxMOD_NONE;
  const wxString shortcut = clear ? wxString() : FormatShortcut(event.GetModifiers(), key);
  // A key without a text can't be stored; recording waits for another one.
  if (shortcut.empty() && !clear) return;
  // Taken now, because the question in TakeFromOthers can move the focus, and losing it resets
  // m_recording.
  const ProgramCommand& command = *m_recording;
  // The hint replaces the prompt, but m_recording stays set, so the next key is tried for the same
  // command.
  if (!clear && command.menuCommand != CommandId::None && TypesText(event.GetModifiers(), key))
    return m_buttons.at(&command)->SetLabelText(L"Press it with Ctrl or Alt...");
  const bool assign = clear || TakeFromOthers(shortcut);
  StopRecording();
  if (assign) Assign(command, shortcut);
}

bool ShortcutsPage::TakeFromOthers(const wxString& shortcut) {
  for (const ProgramCommand& other : ShortcutCommands()) {
    // The command being recorded is passed over, so pressing its present shortcut again raises no
    // question.
    if (&other == m_recording || GetShortcut(m_edit.options, other) != shortcut) continue;
    const int answer =
        wxMessageBox(wxString::Format(L"\"%s\" is already used by \"%s\".\n\nReassign it to this action? The "
                                      L"other action will lose its shortcut.",
                                      shortcut, other.label),
                     L"Shortcut Conflict", wxYES_NO | wxICON_QUESTION, wxGetTopLevelParent(m_page));
    if (answer != wxYES) return false;
    Assign(other, wxString());
    return true;
  }
  return true;
}

void ShortcutsPage::OnResetAllShortcuts() {
  if (wxMessageBox(L"Reset every keyboard shortcut to its default value?", L"Reset All Shortcuts",
                   wxYES_NO | wxICON_QUESTION, wxGetTopLevelParent(m_page)) != wxYES) {
    return;
  }
  StopRecording();
  for (const ProgramCommand& command : ShortcutCommands()) Assign(command, command.defaultShortcut);
}

}  // namespace

void CreateKeyboardShortcutsTab(wxBookCtrlBase* book, PreferencesEdit& edit) {
  // The bound handler shares ownership of the page object, which keeps it alive for the other
  // handlers that hold a plain pointer to it.
  const auto page = std::make_shared<ShortcutsPage>(AddPage(book, L"Keyboard Shortcuts"), edit);
  // The window sees every key before the control that has the focus.
  wxGetTopLevelParent(book)->Bind(wxEVT_CHAR_HOOK, [page](wxKeyEvent& event) { page->OnShortcutKey(event); });
}
