/*
 * Builds a preferences tab that lists folders, each with a button that opens it. CreatePathsTab
 * collects the folders in a table and AddPathRow turns each entry into a row. The owner decides
 * how a folder is treated: the program's own are created when needed, while a user's must already
 * exist for its button to work. The paths are read once, while the tab is built.
 */
#include <wx/button.h>
#include <wx/filename.h>
#include <wx/statline.h>

#include "ui/settings/PreferencesPages.h"
#include "ui/widgets/FileDialogs.h"
#include "ui/widgets/ToWx.h"
#include "utils/DataDirectoryManager.h"

namespace {

enum class FolderOwner { Program, User };

// The text of a user's folder comes from a file, and could be anything.
bool IsFolder(const wxString& path) {
  // A relative path is refused even if it exists, since its meaning would depend on the current
  // directory. An empty text isn't absolute and fails too.
  return wxFileName(path).IsAbsolute() && wxFileName::DirExists(path);
}

void AddPathRow(wxWindow* parent, wxSizer* sizer, const wchar_t* label, const wxString& folder,
                FolderOwner owner) {
  sizer->Add(CreateBoldText(parent, label), wxSizerFlags().Border(wxLEFT | wxTOP, parent->FromDIP(6)));

  auto* row = new wxBoxSizer(wxHORIZONTAL);
  wxStaticText* path = CreatePathText(parent);
  ShowFolder(path, folder);
  row->Add(path, wxSizerFlags(1).CentreVertical());
  auto* open = new wxButton(parent, wxID_ANY, L"Open");
  open->SetToolTip(L"Open this directory in your file explorer");
  // A program folder may be missing here, as the click creates it. A user's folder is checked only
  // now, so one made later doesn't enable the button.
  open->Enable(owner == FolderOwner::Program || IsFolder(folder));
  // The folder is captured by value, because the table it comes from is gone when CreatePathsTab
  // returns.
  open->Bind(wxEVT_BUTTON, [parent, folder, owner](wxCommandEvent&) {
    // Has to come before OpenFolder, which would otherwise be given a folder that may not exist
    // yet.
    if (owner == FolderOwner::Program) CreatePrivateFolder(FromWx(folder));
    OpenFolder(parent, folder);
  });
  row->Add(open, wxSizerFlags().Border(wxLEFT, parent->FromDIP(8)));
  sizer->Add(row, wxSizerFlags().Expand().Border(wxALL, parent->FromDIP(6)));
  sizer->Add(new wxStaticLine(parent), wxSizerFlags().Expand());
}

}  // namespace

void CreatePathsTab(wxBookCtrlBase* book, PreferencesEdit& edit) {
  wxScrolledWindow* page = AddPage(book, L"Paths");
  AddNote(page, page->GetSizer(),
          L"These paths show where Orvane stores configuration, data files, and temporary files.", 500,
          NoteColour::Normal);
  auto* group = new wxStaticBoxSizer(wxVERTICAL, page, L"Application Paths");
  const struct {
    const wchar_t* label;
    wxString folder;
    FolderOwner owner;
  } rows[] = {
      {L"Configuration Directory", ToWx(DataDirectoryManager::GetConfigDir()), FolderOwner::Program},
      {L"User Data Directory", ToWx(DataDirectoryManager::Instance().GetUserDataFileDir()),
       FolderOwner::Program},
      {L"Auto-Recovery Directory", ToWx(DataDirectoryManager::GetRecoveryDir()), FolderOwner::Program},
      {L"Crash Reports Directory", ToWx(DataDirectoryManager::GetCrashReportDir()), FolderOwner::Program},
      {L"C1 Genetics Directory", edit.options.GetGeneticsFolder(GameType::C1), FolderOwner::User},
      {L"C2 Genetics Directory", edit.options.GetGeneticsFolder(GameType::C2), FolderOwner::User},
      {L"C3/DS Genetics Directory", edit.options.GetGeneticsFolder(GameType::C3), FolderOwner::User},
  };
  // The static box is the parent of the row's controls, as the toolkit advises for what lies
  // inside a wxStaticBoxSizer.
  for (const auto& row : rows) AddPathRow(group->GetStaticBox(), group, row.label, row.folder, row.owner);
  page->GetSizer()->Add(group, wxSizerFlags().Expand().Border(wxALL, page->FromDIP(10)));
  AddNote(
      page, page->GetSizer(),
      L"Configuration Directory: Stores application settings and preferences.\n"
      L"User Data Directory: Stores caption files (.gno) and other user-specific data files.\n"
      L"Auto-Recovery Directory: Stores autosave files for crash recovery.\n"
      L"Crash Reports Directory: Stores the report written during a crash.\n"
      L"C1/C2/C3/DS Genetics Directories: Default locations for opening and saving genome files per game.",
      500, NoteColour::Grey);
}
