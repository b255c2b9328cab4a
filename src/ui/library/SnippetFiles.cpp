/*
 * Carries out the import, edit, export and delete commands of the library window. They take the
 * selected snippets, or files the user picks, and leave the work on disk to SnippetLibrary, whose
 * GetLastError() supplies the reason when a single step fails. Import, export and delete go on
 * with the remaining snippets after a failure. Commands that change the library end with
 * ReloadLibrary(), so that the window shows the new state, while export has no need of it.
 */
#include <wx/dirdlg.h>
#include <wx/filedlg.h>
#include <wx/msgdlg.h>

#include <filesystem>

#include "ui/library/EditSnippetDialog.h"
#include "ui/library/GeneLibraryWindow.h"
#include "ui/library/SnippetTexts.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/ToWx.h"

// What the library window does with the files of snippets.

namespace {

wxString GetSnippetWildcard() {
  return MakeCaseInsensitiveWildcard(wxS("Snippet files (*.snippet)|*.snippet|All files (*.*)|*.*"));
}

// Empty on success.
std::string ImportSnippet(SnippetLibrary& library, const std::string& path) {
  // With an error_code, exists() doesn't throw. If the check itself fails it returns false, and
  // the file counts as missing.
  std::error_code error;
  if (!std::filesystem::exists(path, error)) return "Source file does not exist: " + path;
  GeneSnippet snippet;
  // The reason for a failed load is in the snippet, the one for a failed save in the library.
  if (!snippet.LoadFromFile(path)) return "Failed to load snippet: " + snippet.lastError;
  return library.SaveSnippet(snippet) ? std::string() : library.GetLastError();
}

}  // namespace

void GeneLibraryWindow::OnImport() {
  wxFileDialog dialog(this, wxS("Import Snippet"), wxString(), wxString(), GetSnippetWildcard(),
                      wxFD_OPEN | wxFD_FILE_MUST_EXIST | wxFD_MULTIPLE);
  if (dialog.ShowModal() != wxID_OK) return;
  wxArrayString paths;
  dialog.GetPaths(paths);
  int imported = 0;
  // Each failure gets its own message with the file's name. With three files of which one fails,
  // the count ends at 2.
  for (const wxString& path : paths) {
    const std::string error = ImportSnippet(m_library, FromWx(path));
    if (error.empty())
      ++imported;
    else
      ShowMessage(wxS("Import Error"),
                  wxS("Failed to import ") + ReadablePath(path) + wxS(":\n") + ToWx(error), wxICON_ERROR);
  }
  // The failures have been reported one by one, and without a new snippet there is nothing to
  // reload.
  if (imported == 0) return;
  ReloadLibrary();
  ShowMessage(
      wxS("Import Complete"),
      wxString::Format(imported == 1 ? wxS("Imported %d snippet.") : wxS("Imported %d snippets."), imported),
      wxICON_INFORMATION);
}

void GeneLibraryWindow::EditSelectedSnippet() {
  const SnippetEntryPtr entry = GetSelectedSnippet();
  if (!entry || !CheckSnippetExists(*entry)) return;
  // A copy, so cancelling leaves the entry untouched, and after a failed change the dialog opens
  // with the user's text.
  SnippetMetadata metadata = entry->metadata;
  do {
    if (!EditSnippetMetadata(this, wxS("Edit Snippet"), metadata)) return;
    if (m_library.ChangeSnippet(*entry, metadata)) {
      ReloadLibrary();
      // By the name from the dialog, since the snippet may just have been renamed.
      return SelectSnippet(metadata.name);
    }
    // The dialog comes back only while the file still exists. Once it has gone, the check below
    // tells the user and ends the loop.
    ShowMessage(wxS("Error"), ToWx(m_library.GetLastError()), wxICON_ERROR);
  } while (CheckSnippetExists(*entry));
}

void GeneLibraryWindow::ExportSelectedSnippets() {
  const Entries entries = GetSelectedSnippets();
  if (entries.empty()) return;
  // A single snippet can be given a file name of its own. Several go into one folder, without a
  // question for each.
  if (entries.size() == 1) {
    const SnippetEntry& entry = *entries.front();
    // A snippet called "a/b" is offered as "a_b.snippet".
    wxString name = ToWx(entry.metadata.name);
    name.Replace(wxS("/"), wxS("_"));  // else a part of it would be a folder
    wxFileDialog dialog(this, wxS("Export Snippet"), wxString(), name + wxS(".snippet"), GetSnippetWildcard(),
                        wxFD_SAVE | wxFD_OVERWRITE_PROMPT);
    if (dialog.ShowModal() != wxID_OK) return;
    if (m_library.ExportSnippet(entry, FromWx(dialog.GetPath())))
      ShowMessage(wxS("Export Complete"), wxS("Snippet exported successfully."), wxICON_INFORMATION);
    else
      ShowMessage(wxS("Export Error"), wxS("Failed to export snippet:\n") + ToWx(m_library.GetLastError()),
                  wxICON_ERROR);
    return;
  }
  wxDirDialog dialog(this, wxS("Choose folder to export snippets"), wxString(),
                     wxDD_DEFAULT_STYLE | wxDD_DIR_MUST_EXIST);
  if (dialog.ShowModal() != wxID_OK) return;
  const std::string folder = FromWx(dialog.GetPath());
  int exported = 0, failed = 0;
  // The conditional yields one of the two counters itself, and the increment applies to that one.
  // Five snippets with one failure give 4 and 1.
  for (const SnippetEntryPtr& entry : entries)
    ++(m_library.ExportSnippetInto(*entry, folder) ? exported : failed);
  if (failed > 0)
    ShowMessage(wxS("Export Results"),
                wxString::Format(wxS("Exported %d snippet(s), %d failed."), exported, failed),
                wxICON_WARNING);
  else
    ShowMessage(wxS("Export Complete"),
                wxString::Format(wxS("Successfully exported %d snippet(s)."), exported), wxICON_INFORMATION);
}

void GeneLibraryWindow::DeleteSelectedSnippets() {
  const Entries entries = GetSelectedSnippets();
  if (entries.empty()) return;
  const wxString question =
      entries.size() == 1
          ? wxString::Format(wxS("Delete '%s'?\n\nThis cannot be undone."),
                             ShortText(entries.front()->metadata.name))
          : wxString::Format(wxS("Delete %zu selected snippets?\n\nThis cannot be undone."), entries.size());
  // No is the default button, so pressing Enter by habit deletes nothing.
  if (wxMessageBox(question, wxS("Confirm Delete"), wxYES_NO | wxNO_DEFAULT | wxICON_QUESTION, this) != wxYES)
    return;
  int deleted = 0, failed = 0;
  for (const SnippetEntryPtr& entry : entries) ++(m_library.DeleteSnippet(*entry) ? deleted : failed);
  // Once for all, and also after failures, as some of the files may be gone. Full success needs no
  // message.
  ReloadLibrary();
  if (failed > 0)
    ShowMessage(wxS("Delete Results"),
                wxString::Format(wxS("Deleted %d snippet(s), %d failed to delete."), deleted, failed),
                wxICON_WARNING);
}
