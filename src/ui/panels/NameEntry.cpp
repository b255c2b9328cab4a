/*
 * Helpers for pages that let the user name things: a text prompt with a length limit, two ways to
 * tidy a name, and the rename key of a list. The prompt returns the text as it was typed, so
 * callers that want no blanks around it pass it through StripBlanks themselves.
 */
#include "ui/panels/NameEntry.h"

#include <wx/msgdlg.h>
#include <wx/textdlg.h>

#include <algorithm>
#include <utility>

#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/ToWx.h"

std::optional<std::string> AskForNameText(wxWindow* parent, const wxString& question, const wxString& title,
                                          const std::string& text) {
  constexpr std::size_t kLongest = 0xFFFF;
  wxTextEntryDialog dialog(parent, question, title, ToWx(text));
  dialog.SetSize(wxSize(std::max(dialog.GetSize().x, dialog.FromDIP(400)), -1));
  CentreDialog(dialog);
  while (dialog.ShowModal() == wxID_OK) {
    std::string answer = FromWx(dialog.GetValue());
    // The limit counts the bytes of the converted text, which can be more than the characters in
    // the box.
    if (answer.size() <= kLongest) return answer;
    wxMessageBox(wxS("This text is too long for the file with the names. Please shorten it."), title,
                 wxOK | wxICON_ERROR, parent);
  }
  return std::nullopt;
}

std::string StripBlanks(const std::string& text) {
  return FromWx(ToWx(text).Trim(true).Trim(false));
}

wxString ShortName(const std::string& name) {
  constexpr std::size_t kLongest = 80;
  const wxString text = ToWx(name);
  // A name of 100 characters becomes its first 80 and an ellipsis, while one of exactly 80 stays
  // whole.
  return text.length() <= kLongest ? text : text.Left(kLongest) + wxS("\u2026");
}

void BindRenameKey(wxWindow& list, std::function<void()> rename) {
  list.Bind(wxEVT_KEY_DOWN, [rename = std::move(rename)](wxKeyEvent& event) {
    if (KeyboardShortcutRegistry::Get().Matches("panel.rename", event))
      rename();
    else
      event.Skip();
  });
}
