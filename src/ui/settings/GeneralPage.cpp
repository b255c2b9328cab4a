/*
 * Builds the General tab: a genetics folder for each game, then groups of check boxes for caption
 * files and auto-recovery. The folder rows show what GetGeneticsFolder returns, while their
 * buttons change only the entry in geneticsFolders. The functions that show the paths are
 * registered with OnChange and also run when the game connections have been refreshed. The
 * handlers hold a reference to edit, so it must outlive the page.
 */
#include <wx/button.h>
#include <wx/dirdlg.h>
#include <wx/filename.h>
#include <wx/stdpaths.h>
#include <wx/weakref.h>

#include "game/engine/ConnectionManager.h"
#include "ui/settings/PreferencesPages.h"

namespace {

struct GameRow {
  const wchar_t* label;
  const wchar_t* chooserTitle;
};
// The position in this table also picks the entry in kGameTypes and in geneticsFolders, so all
// three must keep the same order.
constexpr GameRow kGames[] = {
    {L"Creatures 1:", L"Choose Creatures 1 genetics directory"},
    {L"Creatures 2:", L"Choose Creatures 2 genetics directory"},
    {L"C3 / DS:", L"Choose C3/DS genetics directory"},
};

void ChooseGeneticsDirectory(wxWindow* parent, PreferencesEdit& edit, std::size_t game) {
  wxString start = edit.options.GetGeneticsFolder(kGameTypes[game]);
  // If the folder is unset or no longer exists, the chooser starts in the documents folder.
  if (!wxFileName::DirExists(start)) start = wxStandardPaths::Get().GetDocumentsDir();
  wxDirDialog chooser(parent, kGames[game].chooserTitle, start);
  // Cancel leaves the stored folder alone and doesn't mark the options as modified.
  if (chooser.ShowModal() != wxID_OK) return;
  edit.options.geneticsFolders[game] = chooser.GetPath();
  edit.MarkModified();
}

void AddGeneticsDirectories(wxWindow* page, PreferencesEdit& edit) {
  auto* group = AddGroup(page, L"Default Genetics Directories");
  wxWindow* box = group->GetStaticBox();
  AddNote(box, group, L"Configure the default directory for each game when opening or saving genome files.",
          500, NoteColour::Grey);
  // The columns are label, path, Change and Use Default; the path takes the spare width.
  auto* grid = new wxFlexGridSizer(4, page->FromDIP(wxSize(8, 6)));
  grid->AddGrowableCol(1);
  std::vector<std::function<void()>> showFolders;
  for (std::size_t game = 0; game < std::size(kGames); ++game) {
    grid->Add(new wxStaticText(box, wxID_ANY, kGames[game].label), wxSizerFlags().CentreVertical());
    wxStaticText* path = CreatePathText(box);
    grid->Add(path, wxSizerFlags(1).Expand().CentreVertical());
    auto* change = new wxButton(box, wxID_ANY, L"Change...");
    grid->Add(change);
    auto* standard = new wxButton(box, wxID_ANY, L"Use Default");
    standard->SetToolTip(L"Clear any custom path and use auto-discovery for this game");
    grid->Add(standard);

    // The function asks for the folder anew on each call, so it can serve both OnChange and the
    // refresh of the connections below.
    showFolders.push_back(
        [&edit, path, game] { ShowFolder(path, edit.options.GetGeneticsFolder(kGameTypes[game])); });
    edit.OnChange(showFolders.back());
    change->Bind(wxEVT_BUTTON,
                 [page, &edit, game](wxCommandEvent&) { ChooseGeneticsDirectory(page, edit, game); });
    standard->Bind(wxEVT_BUTTON, [&edit, game](wxCommandEvent&) {
      // An empty entry stands for no custom path.
      edit.options.geneticsFolders[game].clear();
      edit.MarkModified();
    });
  }
  group->Add(grid, wxSizerFlags().Expand().Border(wxALL, page->FromDIP(6)));

  // A game that runs by now may tell its folder.
  if (ConnectionManager* games = ConnectionManager::Get())
    games->RefreshBridges([open = wxWeakRef<wxWindow>(page), showFolders] {
      // The callback has its own copy of the functions, since the local list may be gone when it
      // runs. They use plain pointers to the labels, so each is called only while the weak
      // reference shows that the page still exists.
      for (const auto& show : showFolders)
        if (open) show();
    });
}

struct Group {
  const wchar_t* title;
  // Refers to the array made from the braces and doesn't own it. That array lives as long as the
  // Group initialised with it, so a copy of a Group must not outlast the original.
  std::initializer_list<CheckRow> rows;
  const wchar_t* note;
};

}  // namespace

void CreateGeneralTab(wxBookCtrlBase* book, PreferencesEdit& edit) {
  wxScrolledWindow* page = AddPage(book, L"General");
  AddGeneticsDirectories(page, edit);
  const Group groups[] = {
      {L"Caption Files",
       {{L"Use default caption files only", L"Use the same captions and notes for every genome of a species.",
         &PreferenceOptions::useDefaultCaptionFilesOnly},
        {L"Use species defaults when a genome has no caption file",
         L"Use the species' default captions when a genome has no .gno file.",
         &PreferenceOptions::useDefaultCaptionsAsFallback}},
       L"Default caption files are stored in the data directory and are shared across all genomes of the "
       L"same species. Use Tools > Save Default Captions for Species to set the default for the current "
       L"species."},
      {L"Auto-Recovery",
       {{L"Enable auto-recovery", L"Keep a recovery copy of your edits in case Orvane crashes.",
         &PreferenceOptions::autoRecoveryEnabled}},
       L"Orvane saves a recovery copy after each edit. If it crashes, it offers to recover your edits the "
       L"next time it opens."},
  };
  // The sizer places its items in the order they are added, so a group's note comes below its
  // check boxes.
  for (const Group& row : groups) {
    auto* group = AddGroup(page, row.title);
    for (const CheckRow& check : row.rows) AddCheckBox(group->GetStaticBox(), group, edit, check);
    AddNote(group->GetStaticBox(), group, row.note, 400, NoteColour::Grey);
  }
}
