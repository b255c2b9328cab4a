/*
 * Carries menu items and shortcuts to the code that does the work. A constant table pairs a
 * command id with a function to run and optional functions for the enabled state, the check mark
 * and a changing label. OnMenuCommand looks an id up there and runs it, and OnUpdateCommand asks
 * the same entry how its menu item should look, so both decide by the same test. The helpers above
 * the table choose the target at the moment of the call, from the keyboard focus and the visible
 * page, and keep no state. The longer member functions at the end deal with recent files, default
 * captions and changed preferences.
 */
#include <wx/aboutdlg.h>
#include <wx/filename.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>
#include <wx/textctrl.h>
#include <wx/weakref.h>

#include <algorithm>

#include "app/HelpWindow.h"
#include "app/MainWindow.h"
#include "model/core/ModelSettings.h"
#include "model/formats/SpeciesCaptions.h"
#include "ui/analysis/CrossoverWindow.h"
#include "ui/analysis/GeneDetailsWindow.h"
#include "ui/analysis/GeneticErrorsDialog.h"
#include "ui/analysis/ValidationResultsDialog.h"
#include "ui/dialogs/framework/BaseGeneDialog.h"
#include "ui/dialogs/notes/NotesViewerDialog.h"
#include "ui/dialogs/tools/BulkHeaderEditDialog.h"
#include "ui/dialogs/tools/ChromosomeMapDialog.h"
#include "ui/dialogs/tools/GenesMenu.h"
#include "ui/dialogs/tools/JumpToGene.h"
#include "ui/dialogs/tools/MutateGenome.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/game/EggExportDialog.h"
#include "ui/game/WorldMapWindow.h"
#include "ui/library/GeneLibrary.h"
#include "ui/library/SnippetCheckWindow.h"
#include "ui/panels/CoverPanel.h"
#include "ui/panels/NameSlotPanel.h"
#include "ui/panels/SavedNames.h"
#include "ui/settings/Commands.h"
#include "ui/settings/KeyboardShortcutRegistry.h"
#include "ui/settings/Preferences.h"
#include "ui/settings/PreferencesDialog.h"
#include "ui/settings/RecentFilesMenu.h"
#include "ui/widgets/ToWx.h"
#include "utils/DataDirectoryManager.h"
#include "utils/ProductInfo.h"

// Everything that a menu item or its shortcut does.

namespace {

// A text entry is not derived from wxWindow but is a second base of controls such as wxTextCtrl
// and wxComboBox, so it takes a dynamic_cast to get across. The result is null when nothing has
// the focus or the focused window takes no text.
wxTextEntry* FindFocusedText() {
  return dynamic_cast<wxTextEntry*>(wxWindow::FindFocus());
}

// Fields of one line have no undo of their own.
wxTextCtrl* FindFocusedPage() {
  // With the focus in a one-line field this gives null, and undo and redo then go to the genome,
  // while cut, copy and paste still go to the field through FindFocusedText.
  auto* text = dynamic_cast<wxTextCtrl*>(wxWindow::FindFocus());
  return text && text->IsMultiLine() ? text : nullptr;
}

// Commands that belong to the text being typed, or else to the genome.
void Undo(MainWindow& window) {
  if (wxTextCtrl* text = FindFocusedPage())
    text->Undo();
  else
    window.GetUndoManager().Undo();
}
void Redo(MainWindow& window) {
  if (wxTextCtrl* text = FindFocusedPage())
    text->Redo();
  else
    window.GetUndoManager().Redo();
}
// Chooses its target just as Undo does. The two must stay alike, or the item would be enabled for
// one history and run on the other.
bool CanUndo(MainWindow& window) {
  const wxTextCtrl* text = FindFocusedPage();
  return text ? text->CanUndo() : window.GetUndoManager().CanUndo();
}
bool CanRedo(MainWindow& window) {
  const wxTextCtrl* text = FindFocusedPage();
  return text ? text->CanRedo() : window.GetUndoManager().CanRedo();
}

// Text being typed comes before the genes: with the cursor in a field, Cut takes the marked
// letters and leaves the selected genes alone. Without a focused text entry the visible gene list
// gets the command, and without that list nothing happens.
template <void (*kOnText)(wxTextEntry&), void (*kOnList)(GeneEditorPanel&)>
void RunOnTextOrList(MainWindow& window) {
  if (wxTextEntry* text = FindFocusedText())
    kOnText(*text);
  else if (GeneEditorPanel* list = window.GetVisibleGeneList())
    kOnList(*list);
}
// Must accept the same two targets as RunOnTextOrList, since it decides whether that function may
// run.
bool HasTextOrList(MainWindow& window) {
  return FindFocusedText() || window.GetVisibleGeneList();
}

// Commands of the gene list.
template <void (*kRun)(GeneEditorPanel&)>
void RunOnList(MainWindow& window) {
  // The list is asked for again at the time of the call and can be null, as it counts only while
  // it can be seen with a genome in it. This makes the command harmless on other pages.
  if (GeneEditorPanel* list = window.GetVisibleGeneList()) kRun(*list);
}
// Turns a test of the list into the test of a window that the command table needs. A list that
// can't be seen counts as a no, so kMayRun never gets a null list.
template <bool (*kMayRun)(const GeneEditorPanel&)>
bool MayRunOnList(MainWindow& window) {
  const GeneEditorPanel* list = window.GetVisibleGeneList();
  return list && kMayRun(*list);
}
bool HasSelection(const GeneEditorPanel& list) {
  return !list.GetSelectedGeneIndices().empty();
}

bool HasList(MainWindow& window) {
  return window.GetVisibleGeneList() != nullptr;
}
bool HasGenome(MainWindow& window) {
  return window.GetGenome() != nullptr;
}

// Tells how many genes would go: 0 or 1 selected genes give "Delete Gene", 3 give "Delete 3
// Genes". A hidden list counts as 0.
wxString GetDeleteLabel(MainWindow& window) {
  const GeneEditorPanel* list = window.GetVisibleGeneList();
  const std::size_t count = list ? list->GetSelectedGeneIndices().size() : 0;
  return count < 2 ? wxString(wxS("&Delete Gene")) : wxString::Format(wxS("&Delete %zu Genes"), count);
}

// The flag is a template argument because the table holds plain function pointers, which can't
// carry a value along. CanBatchEdit below has to be used with the same flag as the command it
// guards.
template <bool kSelectFields>
void BatchEdit(GeneEditorPanel& list) {
  list.BatchEditSelectedGenes(kSelectFields);
}
template <bool kSelectFields>
bool CanBatchEdit(const GeneEditorPanel& list) {
  return list.CanBatchEditSelectedGenes(kSelectFields);
}

// A page of names has a search of its own, which is switched on or off. From other pages the gene
// page has to be brought up first, because GetVisibleGeneList gives null while the list is hidden
// and the filter bar would then not open.
void Find(MainWindow& window) {
  if (auto* names = dynamic_cast<NameSlotPanel*>(window.GetVisiblePage())) return names->ToggleSearch();
  window.ShowGeneEditorPage();
  if (GeneEditorPanel* list = window.GetVisibleGeneList()) list->ShowFilterBar();
}

// "Undo Insert 3 Genes"
wxString AddName(int command, const wxString& verb, const std::string& name) {
  // An undo step without a name falls back on the plain menu text of the command. A name is
  // escaped, as "&" in a menu label marks the access key: "A & B" has to become "A && B" to be
  // shown as written.
  const wxString text =
      name.empty() ? wxString(FindCommand(command)->menuText) : verb + wxControl::EscapeMnemonics(ToWx(name));
  // The label goes through the registry in both cases, so that it is built from the command's
  // identifier as well as from this text.
  return KeyboardShortcutRegistry::Get().GetMenuLabel(FindCommand(command)->identifier, text);
}

// The table lets the neurology list be saved without a genome, and game 3 is used then. The other
// three lists have HasGenome as their condition and take the game of the genome.
template <SavedNames kList>
void SaveNames(MainWindow& window) {
  SaveNamesOf(&window, kList, window.GetGenome() ? window.GetGenome()->GetGame() : 3, SavedFrom::FileMenu);
}

bool CanSave(MainWindow& window) {
  return window.GetDocument().CanSave();
}

// Reverting needs a named file that is still there, and is not offered for a read-only genome. The
// disk is asked last, after the cheaper tests, since this runs whenever the menu is updated.
bool CanRevert(MainWindow& window) {
  const GenomeDocument& document = window.GetDocument();
  return document.GetGenome() && !document.GetSource().IsUntitled() && !document.IsReadOnly() &&
         wxFileName::FileExists(window.GetGenomePath());
}

// A target game can be chosen for genomes of game 3 alone. The game version is tested before
// GetGame is compared, so a genome without a version gives false.
bool HasTargetGame(MainWindow& window) {
  const Genome* genome = window.GetGenome();
  return genome && genome->GetGameVersion() && genome->GetGame() == 3;
}

template <TargetGame kGame>
void ChooseTargetGame(MainWindow& window) {
  ChangeTargetGame(window, kGame);
}
// Repeats HasTargetGame because the check mark is asked for even when the item is disabled. It
// also keeps GetGenome from being null in the second half.
template <TargetGame kGame>
bool IsTargetGame(MainWindow& window) {
  return HasTargetGame(window) && window.GetGenome()->GetTargetGame() == kGame;
}

void ExitProgram(MainWindow&) {
  // Works on a copy of the list, because closing windows changes wxTopLevelWindows during the
  // loop. The weak references become null when their window is deleted, so a window that went
  // along with an earlier one is passed over.
  std::vector<wxWeakRef<wxWindow>> windows(wxTopLevelWindows.begin(), wxTopLevelWindows.end());
  // The questions of one may close another. Editors go with their main window, or stay with it.
  for (const wxWeakRef<wxWindow>& window : windows)
    if (window && !window->GetParent() && window->IsShown() && !window->IsBeingDeleted()) window->Close();
}

// Closes one window per call: the gene editor with the focus, else the first editor in the list,
// and the main window itself once no editors are left. Repeating the shortcut thus works its way
// outwards.
void CloseInnermostWindow(MainWindow& window) {
  const std::vector<BaseGeneDialog*> dialogs = window.GetGeneDialogs().GetDialogs();
  if (dialogs.empty()) {
    window.Close();
    return;
  }
  // The focus is usually in a control inside the editor, so its top-level parent is compared.
  // Without any focus that parent is null and matches no dialog.
  const auto holdsFocus = [](const BaseGeneDialog* dialog) {
    return wxGetTopLevelParent(wxWindow::FindFocus()) == dialog;
  };
  const auto focused = std::ranges::find_if(dialogs, holdsFocus);
  // The focused editor gets Close, which sends it a close event. The other one is asked about here
  // through ConfirmClosing and is then destroyed directly; a refusal leaves it open.
  if (focused != dialogs.end())
    (*focused)->Close();
  else if (GeneDialogManager::ConfirmClosing(&window, {dialogs.front()}))
    dialogs.front()->Destroy();
}

// The position comes from a menu id and is checked against the list as it is now, which may be
// shorter than the range of ids. Position 2 in a list of two paths, for example, does nothing.
void OpenRecentFile(MainWindow& window, std::size_t position) {
  const Preferences* preferences = Preferences::Get();
  if (!preferences || position >= preferences->recentFiles.size()) return;
  const wxString path = preferences->recentFiles[position];
  if (wxFileName::FileExists(path))
    window.OpenFile(path, false, wxString());
  else
    wxMessageBox(wxS("File no longer exists: ") + path, wxS("File Not Found"), wxOK | wxICON_ERROR, &window);
}

// The list belongs to the preferences and is shared, so the menus of all open windows are rebuilt
// and not just the one that was used.
void ClearRecentFiles(MainWindow&) {
  if (Preferences* preferences = Preferences::Get()) preferences->ClearRecentFiles();
  for (MainWindow* window : MainWindow::GetAll()) window->RefreshRecentFilesMenu();
}

void ShowPreferences(MainWindow& window) {
  if (Preferences* preferences = Preferences::Get())
    ShowPreferencesDialog(&window, *preferences);
  else
    wxMessageBox(wxS("Unable to access application preferences."), wxS("Error"), wxOK | wxICON_ERROR,
                 &window);
}

void ShowAbout(MainWindow& window) {
  wxAboutDialogInfo info;
  info.SetName(ToWx(kProductName));
  info.SetVersion(ToWx(kProductVersion));
  info.SetDescription(
      wxS("An editor for the genomes of norns, grendels, ettins and geats.\n\nWith thanks to everybody who "
          "has taken these creatures' genes apart over the years, and written down what they found."));
  wxAboutBox(info, &window);
}

// One row of the command table. The functions are plain pointers, so a lambda used here must not
// capture anything and gets what it needs from the window. Fields left out stay null, and the
// callers test for that before they use them.
struct MenuCommand {
  int id;
  void (*run)(MainWindow& window);
  bool (*mayRun)(MainWindow& window) = nullptr;        // always without one
  bool (*isChecked)(MainWindow& window) = nullptr;     // of radio items
  wxString (*getLabel)(MainWindow& window) = nullptr;  // where it changes
  bool runsWhenGreyed = false;                         // the shortcut then does the next best thing
};

// clang-format off
constexpr MenuCommand kCommands[] = {
    {CommandId::NewWindow, [](MainWindow&) { MainWindow::Create(wxString()); }},
    {CommandId::NewGenome, [](MainWindow& window) { window.NewGenome(); }},
    {CommandId::OpenGenome, [](MainWindow& window) { window.OpenGenome(); }},
    {CommandId::SaveGenome, [](MainWindow& window) { window.SaveGenome(); }, CanSave, nullptr, nullptr, true},
    {CommandId::SaveGenomeAs, [](MainWindow& window) { window.SaveGenomeAs(); }},
    {CommandId::SaveChemicalList, SaveNames<SavedNames::Chemicals>, HasGenome},
    {CommandId::SavePoseList, SaveNames<SavedNames::Poses>, HasGenome},
    {CommandId::SaveVariableList, SaveNames<SavedNames::Variables>, HasGenome},
    {CommandId::SaveNeurologyConfiguration, SaveNames<SavedNames::Neurons>},
    {CommandId::ExportAsEgg, [](MainWindow& window) { ExportAsEgg(window); }},
    {CommandId::RevertToSaved, [](MainWindow& window) { window.RevertToSaved(); }, CanRevert},
    {CommandId::ClearRecentFiles, ClearRecentFiles},
    {CommandId::CloseWindow, CloseInnermostWindow},
    {CommandId::Exit, ExitProgram},

    {CommandId::Undo, Undo, CanUndo, nullptr, [](MainWindow& window) {
       return AddName(CommandId::Undo, wxS("Undo "), window.GetUndoManager().GetUndoName());
     }},
    {CommandId::Redo, Redo, CanRedo, nullptr, [](MainWindow& window) {
       return AddName(CommandId::Redo, wxS("Redo "), window.GetUndoManager().GetRedoName());
     }},

    {CommandId::CutGene, RunOnTextOrList<[](wxTextEntry& text) { text.Cut(); },
                                         [](GeneEditorPanel& list) { list.CutGenes(); }>, HasTextOrList},
    {CommandId::CopyGene, RunOnTextOrList<[](wxTextEntry& text) { text.Copy(); },
                                          [](GeneEditorPanel& list) { list.CopyGenes(); }>, HasTextOrList},
    {CommandId::Paste, RunOnTextOrList<[](wxTextEntry& text) { text.Paste(); },
                                       [](GeneEditorPanel& list) { list.PasteGenes(); }>, HasTextOrList},
    {CommandId::SelectAll, RunOnTextOrList<[](wxTextEntry& text) { text.SelectAll(); },
                                           [](GeneEditorPanel& list) { list.SelectAllGenes(); }>, HasTextOrList},
    {CommandId::PasteReplaceMatching, RunOnList<[](GeneEditorPanel& list) { list.PasteReplaceMatching(); }>,
     HasList},
    {CommandId::PasteReplaceSelected, RunOnList<[](GeneEditorPanel& list) { list.PasteReplaceSelected(); }>,
     HasList},
    {CommandId::PasteAtEnd, RunOnList<[](GeneEditorPanel& list) { list.PasteAtEnd(); }>, HasList},
    {CommandId::PasteAfterSelection, RunOnList<[](GeneEditorPanel& list) { list.PasteAfterSelection(); }>,
     HasList},
    {CommandId::EditGene, RunOnList<[](GeneEditorPanel& list) { list.EditSelectedGene(); }>,
     MayRunOnList<HasSelection>},
    {CommandId::BatchEditAll, RunOnList<BatchEdit<false>>, MayRunOnList<CanBatchEdit<false>>},
    {CommandId::BatchEditSelected, RunOnList<BatchEdit<true>>, MayRunOnList<CanBatchEdit<true>>},
    {CommandId::DeleteGene, RunOnList<[](GeneEditorPanel& list) { list.DeleteSelectedGenes(); }>,
     MayRunOnList<HasSelection>, nullptr, GetDeleteLabel},
    {CommandId::NewGene, RunOnList<[](GeneEditorPanel& list) { list.CreateGene(); }>, HasList},
    {CommandId::Find, Find, HasGenome},
    {CommandId::JumpToGene, [](MainWindow& window) { JumpToGene(window); }},

    {CommandId::TargetCreatures3, ChooseTargetGame<TargetGame::C3DockingStation>, HasTargetGame,
     IsTargetGame<TargetGame::C3DockingStation>},
    {CommandId::TargetVillage, ChooseTargetGame<TargetGame::CreaturesVillage>, HasTargetGame,
     IsTargetGame<TargetGame::CreaturesVillage>},
    {CommandId::TargetAdventures, ChooseTargetGame<TargetGame::CreaturesAdventures>, HasTargetGame,
     IsTargetGame<TargetGame::CreaturesAdventures>},

    {CommandId::ShowChromosomeMap, [](MainWindow& window) { ShowChromosomeMap(window); }},
    {CommandId::ShowAllNotes, [](MainWindow& window) { ShowNotesViewer(window); }},

    {CommandId::CloseAllGeneWindows, [](MainWindow& window) { CloseAllGeneWindows(window); }},

    {CommandId::ResetHeaders, [](MainWindow& window) { ResetAllHeaders(window); }},
    {CommandId::ValidateGenome, [](MainWindow& window) { ShowValidationResults(window); }},
    {CommandId::MutateGenome, [](MainWindow& window) {
       MutateGenome(window, window.GetSelectedGenes(), false);
     }},

    {CommandId::ShowAllGeneDetails, [](MainWindow& window) { ShowAllGeneDetails(window); }},
    {CommandId::CompareGenomes, [](MainWindow& window) { window.CompareGenomes(); }},
    {CommandId::CompareWithSnippet, [](MainWindow& window) { CompareWithSnippet(window); }},
    {CommandId::CrossoverCheck, [](MainWindow& window) { ShowCrossoverWindow(window); }},
    {CommandId::GeneLibrary, [](MainWindow& window) { ShowGeneLibrary(window); }},

    {CommandId::SaveDefaultCaptions, [](MainWindow& window) { window.SaveDefaultCaptions(); }},
    {CommandId::Options, ShowPreferences},
    {wxID_APPLY, [](MainWindow&) {
       // Settings hold for the whole program, so all open windows take them up, whichever of them
       // received the command.
       for (MainWindow* window : MainWindow::GetAll()) window->ApplyPreferences();
     }},

    {CommandId::WorldMap, [](MainWindow& window) { ShowWorldMap(window, window.GetChosenGame()); }},

    {CommandId::HelpContents, [](MainWindow&) { ShowHelpWindow(); }},
    {CommandId::About, ShowAbout},
};
// clang-format on

const MenuCommand* FindMenuCommand(int id) {
  // Searches by the id field and gives a pointer into the constant table, which stays valid for
  // the whole run. Null means that the id is none of these commands.
  const auto found = std::ranges::find(kCommands, id, &MenuCommand::id);
  return found == std::end(kCommands) ? nullptr : found;
}

}  // namespace

void MainWindow::OnMenuCommand(wxCommandEvent& event) {
  // The number of ids set aside for recent files. Id RecentFile + 2 opens the path at position 2,
  // and RecentFile + 20 is already outside the range and is looked up in the table.
  constexpr int kRecentFileCount = 20;
  const int id = event.GetId();
  if (id >= CommandId::RecentFile && id < CommandId::RecentFile + kRecentFileCount)
    return OpenRecentFile(*this, static_cast<std::size_t>(id - CommandId::RecentFile));
  const MenuCommand* command = FindMenuCommand(id);
  // An unknown id is skipped so that other handlers still get the event.
  if (!command) return event.Skip();
  // Shortcuts also come from greyed items.
  if (!command->mayRun || command->runsWhenGreyed || command->mayRun(*this)) command->run(*this);
}

void MainWindow::OnUpdateCommand(wxUpdateUIEvent& event) {
  const MenuCommand* command = FindMenuCommand(event.GetId());
  // Controls outside a menu can send update events with the same ids. Those are skipped, so that
  // just menu items are enabled, checked and renamed from the table.
  if (!command || !dynamic_cast<wxMenu*>(event.GetEventObject())) return event.Skip();
  if (command->mayRun) event.Enable(command->mayRun(*this));
  if (command->isChecked) event.Check(command->isChecked(*this));
  if (!command->getLabel) return;
  // The label is set only when it differs, because this runs again and again while the program is
  // idle or a menu opens. The present text is read from the menu bar, so a command with getLabel
  // must have its item there.
  const wxString label = command->getLabel(*this);
  if (label != GetMenuBar()->FindItem(event.GetId())->GetItemLabel()) event.SetText(label);
}

void MainWindow::RefreshRecentFilesMenu() {
  m_cover->RefreshRecentFiles();
  // Relies on the File menu being the first in the bar. All submenus in it are rebuilt as lists of
  // recent files, so another submenu placed there would be filled with paths too.
  wxMenu* file = GetMenuBar()->GetMenu(0);
  for (wxMenuItem* item : file->GetMenuItems())
    if (item->IsSubMenu()) RebuildRecentFilesMenu(item->GetSubMenu());
}

void MainWindow::SaveDefaultCaptions() {
  const Genome* genome = GetGenome();
  if (!genome || genome->GetGeneCount() == 0) {
    wxMessageBox(wxS("Open a genome first."), wxS("No Genome"), wxOK | wxICON_INFORMATION, this);
    return;
  }
  const std::string name = SpeciesDefaultCaptionName(*genome);  // "default_norn.gno"
  // In "default_norn.gno" the underscore is at 7, so start is 8, and the last dot is at 12, which
  // leaves the four letters "norn", shown as "Norn". Without an underscore, npos + 1 wraps round
  // to 0 and the name is taken from its beginning.
  const std::size_t start = name.find('_') + 1;
  wxString species = ToWx(name.substr(start, name.rfind('.') - start));
  species = species.Left(1).Upper() + species.Mid(1);
  if (wxMessageBox(wxString::Format(wxS("Save these captions and notes as the default for %s?\n\nThis "
                                        "replaces any existing default for that species."),
                                    species),
                   wxS("Save Default Captions for Species"), wxYES_NO | wxICON_QUESTION, this) != wxYES)
    return;

  // Each game has a folder of its own under the user's data: a genome of game 3 is saved in "C3".
  // It has to exist before the file can be written, hence the early return when it can't be
  // created.
  const std::string folder =
      DataDirectoryManager::Instance().GetUserDataFileDir() + "/C" + std::to_string(genome->GetGame());
  const std::string path = folder + "/" + name;
  if (!CreatePrivateFolder(folder)) {
    wxMessageBox(wxS("Failed to create the folder for the default caption file:\n") + ToWx(folder),
                 wxS("Error"), wxOK | wxICON_ERROR, this);
    return;
  }
  std::string error;
  if (!genome->captionFileState.info.SaveToFile(path, genome->GetGame(), genome->captions, genome->ruleNotes,
                                                error)) {
    wxMessageBox(wxS("Failed to save default caption file:\n") + ToWx(path), wxS("Error"),
                 wxOK | wxICON_ERROR, this);
    return;
  }
  // The document is told only while default captions are the only ones in use. Otherwise this file
  // is an extra copy, and what the document knows about its own captions stays as it was.
  if (ModelSettings::Get().defaultCaptionsOnly) m_document.SetCaptionsSavedAsDefaults();
  wxMessageBox(wxS("Default caption file saved successfully:\n") + ToWx(path), wxS("Success"),
               wxOK | wxICON_INFORMATION, this);
}

// Captions are read again only when the document finds them outdated under the new settings. The
// refresh comes last, so that it shows the captions that came in.
void MainWindow::ApplyPreferences() {
  m_geneList->ReloadAppearance();
  if (GetGenome() && m_document.GetCaptions().AreOutdated()) ReloadCaptions();
  RequestRefresh();
}

void MainWindow::ReloadCaptions() {
  // A genome without a file has no caption file to read, so the captions in memory are kept.
  if (m_document.GetSource().IsUntitled()) return m_document.KeepCaptions();
  // Steps that can be redone count as well, since clearing the history takes both directions.
  const bool hasHistory = m_undo.CanUndo() || m_undo.CanRedo();
  // The document calls this with what a reload would cost. When nothing would be lost, it agrees
  // without showing a question. Losing edits and getting other captions with a history present
  // gives both sentences, joined by a space; other captions without a history are no loss.
  const auto confirm = [&](bool losesEdits, bool areOthers) {
    wxString losses;
    if (losesEdits) losses = wxS("This will discard unsaved edits to those captions and notes.");
    if (areOthers && hasHistory)
      losses += (losses.empty() ? wxS("") : wxS(" ")) +
                wxString(wxS("The changes made so far can't be undone after that."));
    return losses.empty() ||
           wxMessageBox(wxS("Reload captions and notes using the new settings?\n\n") + losses,
                        wxS("Caption Files"), wxYES_NO | wxICON_QUESTION, this) == wxYES;
  };
  // Remembered before the reload, because the reload and the notification below may mark the
  // genome as modified. It is put back after both, so that a genome without changes doesn't ask to
  // be saved.
  const bool modified = m_document.IsModified();
  const CaptionReload reload = m_document.ReloadCaptions(confirm);
  if (reload == CaptionReload::Refused) return;  // asked again the next time
  // Steps back would put texts of the old caption file among the new ones.
  if (reload == CaptionReload::Others) m_undo.Clear();
  GetGenome()->NotifyAllChanged();
  GetGenome()->modified = modified;  // the genes are what they were
  if (modified) TriggerAutoSave();   // the copy must have the same captions
}
