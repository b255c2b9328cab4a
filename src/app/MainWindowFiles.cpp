/*
 * Brings genomes into a window and writes them back. OpenFile, after its questions, passes a
 * request to LoadFile, then StartLoad runs a LoadJob, and CompleteLoad hands the result to
 * ReplaceGenome, which a new genome reaches directly. While m_load is set a load is on its way,
 * and further requests to open or create are ignored. Wishes that arrive meanwhile wait in members
 * until CompleteLoad takes them. Saving runs through SaveGenome or SaveGenomeAs into SaveToFile,
 * which also settles conflicts with the disk and the fate of the autosaved copy.
 */
#include <wx/app.h>
#include <wx/choicdlg.h>
#include <wx/filename.h>
#include <wx/msgdlg.h>
#include <wx/sizer.h>
#include <wx/textctrl.h>
#include <wx/wupdlock.h>

#include "app/GenomeChoice.h"
#include "app/MainWindow.h"
#include "app/RecoveryPrompt.h"
#include "model/core/GeneFactory.h"
#include "ui/analysis/ComparisonWindow.h"
#include "ui/analysis/GeneticErrorsDialog.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/panels/CoverPanel.h"
#include "ui/panels/GenomeFileDialogs.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/CentreDialog.h"
#include "ui/widgets/RunWithProgress.h"
#include "ui/widgets/ToWx.h"

// How genomes come into a window and go back to the disk.

namespace {

constexpr const wchar_t* kSaveFirst = L"Save changes to the current genome first?";

// Where a file dialog starts: in the last folder, else where the game of the start page keeps its genomes.
wxString GetStartFolder(GameType game) {
  // Gives an empty string when there are no preferences. OpenGenome then tries the folder of the
  // current genome instead.
  const Preferences* preferences = Preferences::Get();
  if (!preferences || !preferences->lastOpenFolder.empty())
    return preferences ? preferences->lastOpenFolder : wxString();
  return preferences->GetGeneticsFolder(game);
}

// The volume is asked for explicitly, as GetPath would otherwise drop the drive letter on Windows
// and the folder would point to whichever drive is current.
void RememberFolderOf(const wxString& path) {
  if (Preferences* preferences = Preferences::Get())
    preferences->lastOpenFolder = wxFileName(path).GetPath(wxPATH_GET_VOLUME);
}

// From the recent files a live creature's genome would open without protection.
void UpdateRecentFiles(const std::string& path, bool readOnly) {
  Preferences* preferences = Preferences::Get();
  if (!preferences || path.empty()) return;
  // A read-only genome is also taken out of the list, in case it was added before it became
  // read-only. All windows show the same list, so all of them are refreshed.
  if (readOnly)
    preferences->RemoveRecentFile(PathToWx(path));
  else
    preferences->AddRecentFile(PathToWx(path));
  for (MainWindow* window : MainWindow::GetAll()) window->RefreshRecentFilesMenu();
}

void ShowGenomeNotes(wxWindow* parent, const wxString& notes) {
  constexpr std::size_t kMostInMessageBox = 1500;  // a damaged genome may have more to say than a screen shows
  const wxString title = wxS("Genome Notes");
  // Exactly 1500 characters still go into the message box; from 1501 on the text gets a resizable
  // dialog in which it can be scrolled.
  if (notes.length() <= kMostInMessageBox) {
    wxMessageBox(notes, title, wxOK | wxICON_INFORMATION, parent);
    return;
  }
  wxDialog dialog(parent, wxID_ANY, title, wxDefaultPosition, wxDefaultSize,
                  wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER);
  auto* sizer = new wxBoxSizer(wxVERTICAL);
  sizer->Add(new wxTextCtrl(&dialog, wxID_ANY, notes, wxDefaultPosition, dialog.FromDIP(wxSize(620, 420)),
                            wxTE_MULTILINE | wxTE_READONLY),
             1, wxEXPAND | wxALL, dialog.FromDIP(10));
  sizer->Add(dialog.CreateButtonSizer(wxOK), 0, wxEXPAND | wxBOTTOM, dialog.FromDIP(10));
  dialog.SetSizerAndFit(sizer);
  // With the focus on the button, Enter closes the dialog at once instead of going to the text
  // field.
  dialog.FindWindow(wxID_OK)->SetFocus();
  CentreDialog(dialog);
  dialog.ShowModal();
}

struct NewGenomeChoice {
  const wchar_t* text;
  int game;
  TargetGame targetGame;
};
// The order is that of the list in NewGenome, which uses the chosen row as an index here and
// preselects row 2. Rows that are moved or inserted need that number adapted. The last three share
// game 3 and differ in their target game.
constexpr NewGenomeChoice kNewGenomes[] = {
    {L"Creatures 1", 1, TargetGame::C3DockingStation},
    {L"Creatures 2 (DNA2)", 2, TargetGame::C3DockingStation},
    {L"Creatures 3 / Docking Station (DNA3)", 3, TargetGame::C3DockingStation},
    {L"Creatures Village / Playground (DNA3)", 3, TargetGame::CreaturesVillage},
    {L"Creatures Adventures (DNA3)", 3, TargetGame::CreaturesAdventures},
};

// The result always has one gene, which NewGenome relies on when it opens an editor for gene 0.
// The modified flag is cleared last, after the steps that may set it, so that an untouched new
// genome can be dropped without a question.
std::unique_ptr<Genome> MakeNewGenome(const NewGenomeChoice& choice) {
  auto genome = MakeGenome();
  genome->SetGameVersion(GameVersionRegistry::Find(choice.game));
  genome->SetTargetGame(choice.targetGame);
  std::unique_ptr<Gene> genus = CreateGene(2, 1);  // a norn of "EVE_" and "ADAM"
  genus->mutability = 0;
  genus->mutability_degree = 0;
  genus->gene_id = 1;
  genome->AddGene(std::move(genus));
  genome->modified = false;
  return genome;
}

}  // namespace

// Opening

bool MainWindow::IsShowing(const GenomeSource& source) const {
  // A file on its way counts as shown already, in place of the genome it will replace. For a
  // container the path is not enough: two genomes from one container can be open in two windows,
  // so their names must match too. An untitled source never matches.
  const GenomeSource& shown = m_load ? m_load->GetSource() : m_document.GetSource();
  return !source.IsUntitled() && IsSamePath(shown.path, source.path) &&
         (!IsMultiGenomeContainer(shown.path) || shown.genomeName == source.genomeName);
}

// Looks at this window first. When it shows the file itself the result is false, so the caller
// goes on and loads it again. A wish for protection is passed on in both cases, because the window
// found may have opened the file for writing.
bool MainWindow::RaiseWindowShowing(const LoadRequest& request) {
  MainWindow* window = IsShowing(request.source) ? this : FindShowing(request.source);
  if (!window) return false;
  if (request.readOnlySource) window->MakeReadOnly();
  if (window != this) window->Raise();
  return window != this;
}

void MainWindow::MakeReadOnly() {
  // During a load the document still holds the old genome, which must not be changed by this. The
  // wish is kept and CompleteLoad applies it to the new one.
  if (m_load) {
    m_makeLoadedReadOnly = true;
  } else if (!IsReadOnly()) {
    m_document.MakeReadOnly();
    UpdateRecentFiles(m_document.GetSource().path, true);
    if (m_document.IsModified()) TriggerAutoSave();  // the copy must no longer name the file
  }
}

void MainWindow::AllowSavingEgg(GameType game, const std::string& moniker) {
  const LiveEgg egg{game, moniker};
  // As with MakeReadOnly, an egg named during a load belongs to the genome that is coming, not to
  // the one still shown.
  if (m_load)
    m_loadedEgg = egg;
  else
    m_document.SetLiveEgg(egg);
}

void MainWindow::OpenGenome() {
  wxString folder = GetStartFolder(m_cover->GetGame());
  if (folder.empty()) folder = wxFileName(GetGenomePath()).GetPath(wxPATH_GET_VOLUME);
  const wxString path = ShowOpenGenomeDialog(this, wxS("Open Genome File"), folder);
  if (path.empty()) return;
  RememberFolderOf(path);
  OpenFile(path, false, wxString());
}

void MainWindow::CompareGenomes() {
  if (!GetGenome()) {
    wxMessageBox(wxS("Open a genome to start a comparison."), wxS("No Genome Loaded"),
                 wxOK | wxICON_INFORMATION, this);
    return;
  }
  // The second genome isn't opened in this window. The comparison gets it as a file, and this
  // window by its number, so nothing unsaved is at stake and no question is needed.
  const wxString path =
      ShowOpenGenomeDialog(this, wxS("Choose genome to compare with"), GetStartFolder(m_cover->GetGame()));
  if (path.empty()) return;
  ShowComparison({.kind = PartnerSource::Kind::Window, .windowNumber = GetWindowNumber()},
                 {.kind = PartnerSource::Kind::File, .file = {FromWx(path), {}}});
}

// Destroying a top-level window only puts it on this list, and wxWidgets deletes it later when the
// program is idle. Until then its methods can still be called.
bool MainWindow::IsClosed() {
  return wxPendingDelete.Member(this);
}

void MainWindow::OpenFile(const wxString& path, bool readOnlySource, const wxString& genomeName) {
  if (path.empty() || m_load || IsClosed()) return;
  wxFileName file(path);
  // The full path is what gets compared with other windows and kept as the source, so it must not
  // depend on the current directory.
  file.MakeAbsolute();
  LoadRequest request;
  request.source = {FromWx(file.GetFullPath()), FromWx(genomeName)};
  request.readOnlySource = readOnlySource;

  // Comes before the question about unsaved changes: when another window shows the file already,
  // this one keeps its genome and there is nothing to ask.
  if (RaiseWindowShowing(request)) return;
  if (ConfirmDiscardChanges(kSaveFirst)) LoadFile(std::move(request));
}

void MainWindow::LoadFile(LoadRequest request, bool offerRecovery) {
  // Tested again although OpenFile did so, because events are handled while its questions are open
  // and another load can start meanwhile. RevertToSaved also comes here without passing through
  // OpenFile.
  if (m_load) return;
  const wxString path = PathToWx(request.source.path);
  if (!wxFileName::FileExists(path)) {
    wxMessageBox(wxS("File does not exist: ") + path, wxS("File Not Found"), wxOK | wxICON_ERROR, this);
    return;
  }
  // For a container the genome to load may be settled only here. The search for another window
  // showing it is therefore repeated with the source as it is now.
  if (!ChooseContainerGenome(request.source, this) || RaiseWindowShowing(request)) return;
  std::vector<LoadRequest> recovered;
  if (offerRecovery) recovered = OfferRecovery(&request.source);
  // Recovered work takes the place of the request, but the protection asked for the file is
  // carried over to it.
  if (!recovered.empty()) {
    recovered.front().readOnlySource = request.readOnlySource;
    request = std::move(recovered.front());
  }
  // Forgets what was meant for an earlier load. This happens here and not in StartLoad, because a
  // load that is started again from there or from CompleteLoad must keep the wishes that came in
  // meanwhile.
  m_afterLoad = nullptr;
  m_makeLoadedReadOnly = false;
  m_loadedEgg.reset();
  StartLoad(std::move(request));
}

void MainWindow::StartLoad(LoadRequest request) {
  // The user can go on editing while the file is read. The count is taken at the start and
  // compared at the end: 12 and 12 let the genome in, 12 and 13 mean an edit nobody was asked
  // about. Declining that question drops the loaded genome and keeps the edited one. Without a
  // genome the count is 0.
  const auto countChanges = [this] { return GetGenome() ? GetGenome()->GetChangeCount() : 0; };
  const auto finish = [=, this, changes = countChanges()](LoadRequest done, LoadedGenome result) {
    // The job is released first, so that the window no longer counts as loading and StartLoad can
    // put a new job in its place.
    m_load.reset();
    if (IsClosed()) return;
    if (countChanges() == changes)
      CompleteLoad(std::move(done), std::move(result));
    else if (ConfirmDiscardChanges(kSaveFirst))  // never asked about an edit that slipped in
      StartLoad(std::move(done));                // again, as the answer may have changed the file
  };
  m_load = std::make_unique<LoadJob>(this, std::move(request), finish);
}

void MainWindow::CompleteLoad(LoadRequest request, LoadedGenome result) {
  if (!result.genome) {
    // A recovery copy that can't be read is put aside, and the message names the place it went to.
    // Otherwise the file itself is named.
    const std::string file = request.recovery ? request.recoverySlot->PutAside() : request.source.path;
    wxMessageBox(
        wxString::Format(
            wxS("Failed to load genome file:\n%s\n\nError: %s\nGenetic errors: %d\nGenes loaded: %zu"),
            ToWx(file), ToWx(result.error), result.geneticErrorCount, result.geneCount),
        wxS("Load Error"), wxOK | wxICON_ERROR, this);
    // After a failed recovery the saved file is tried next. Without its recovery the request can't
    // come back to this branch, so there is one more attempt at most.
    if (request.recovery && wxFileName::FileExists(PathToWx(request.source.path))) {
      request.recovery.reset();  // the file still has what was saved last
      request.recoverySlot.reset();
      StartLoad(std::move(request));
    }
    return;
  }
  const std::string path = request.source.path;
  const bool recovered = request.recovery.has_value();
  // Protection holds when either the request or a call during the load asked for it. The exchange
  // clears the wish, so it can't reach the next genome.
  request.readOnlySource |= std::exchange(m_makeLoadedReadOnly, false);
  ReplaceGenome(std::move(result.genome), request.source, request.readOnlySource, std::move(result.digest),
                result.captionsRecovered);
  m_document.SetLiveEgg(std::exchange(m_loadedEgg, std::nullopt));
  if (recovered) {
    // Has to follow ReplaceGenome, which discards the autosaved copy of the genome before. Adopted
    // any earlier, the recovered copy would be discarded with it. A fresh copy is then made from
    // what is now in the window.
    m_autosave.Adopt(std::move(request.recoverySlot), request.source);
    TriggerAutoSave();
  }
  UpdateRecentFiles(path, request.readOnlySource);

  if (!result.notes.empty()) {
    wxString notes;
    for (const std::string& note : result.notes)
      notes += (notes.empty() ? wxS("") : wxS("\n\n")) + ToWx(note);
    ShowGenomeNotes(this, notes);
  }
  // An action that waits for the load takes the place of the mutation report. It is taken out of
  // the member before it runs, so it runs once and may itself register another.
  if (m_afterLoad)
    std::exchange(m_afterLoad, nullptr)();
  else if (Preferences::GetOptions().showMutationReportAfterLoad)
    ShowGeneticErrorsDialog(*this);  // if there are any
}

// Changing genomes

void MainWindow::CloseGenomeWindows(bool evenFollowing) {
  // Editors go first, as they work on single genes. A view that follows the window is only emptied
  // and gets the next genome in ReplaceGenome, unless evenFollowing asks for it to go too. The
  // loop uses a copy of the children, since destroying windows can change the list.
  m_geneDialogs.CloseAll();
  const wxWindowList children = GetChildren();
  for (wxWindow* child : children) {
    if (!child->IsTopLevel()) continue;
    auto* view = dynamic_cast<GenomeView*>(child);
    if (view && view->FollowsHost() && !evenFollowing) {
      view->SetGenome(nullptr);
    } else {  // really deleted a little later, but seen no more
      child->Hide();
      child->Destroy();
    }
  }
}

// Pages, dialogs and undo steps refer to genes of the present genome, so they have to let go
// before the document replaces it. The history can't be carried over to another genome.
void MainWindow::DetachGenome() {
  m_pages->DetachGenome();
  m_dialogCache.Reset();
  m_geneDialogs.SetGenome(nullptr);
  m_undo.Clear();
}

// Takes ownership of the genome and gives it to all that show it. The old one is detached
// everywhere before SetGenome, and the new one is handed out after it. Nothing is asked here:
// callers must have settled unsaved changes before.
void MainWindow::ReplaceGenome(std::unique_ptr<Genome> genome, GenomeSource source, bool readOnly,
                               std::string digest, bool captionsRecovered) {
  const wxWindowUpdateLocker frozen(this);
  CloseGenomeWindows();
  DetachGenome();
  // The copy belongs to the genome that is going, whose changes were saved or given up by now.
  m_autosave.Discard();
  m_document.SetGenome(std::move(genome), std::move(source), readOnly, std::move(digest), captionsRecovered);
  Genome* shown = GetGenome();
  m_geneDialogs.SetGenome(shown);
  m_dialogCache.Initialize(shown, &m_geneDialogs);
  // The pages are arranged for the game first, so that the page menu and SetGenome find the pages
  // this genome needs.
  m_pages->ApplyPanelLayout(shown->GetGame());
  UpdatePageMenu();
  m_pages->SetGenome(shown);
  for (GenomeView* view : GetGenomeViews(*this)) view->SetGenome(shown);
  UpdateTitle();
  UpdateStatusBar();
  RefreshGenesMenu();
}

void MainWindow::NewGenome() {
  if (m_load || !ConfirmDiscardChanges(kSaveFirst)) return;
  wxArrayString choices;
  for (const NewGenomeChoice& choice : kNewGenomes) choices.Add(choice.text);
  wxSingleChoiceDialog dialog(this, wxS("Select the DNA version for the new genome:"), wxS("New Genome"),
                              choices);
  dialog.SetSelection(2);
  dialog.SetSize(dialog.GetSize() + FromDIP(wxSize(40, 60)));  // to show all choices
  CentreDialog(dialog);
  // Cancelling here keeps the present genome with its changes, even when the user had just
  // answered No to saving, because nothing has been dropped yet.
  if (dialog.ShowModal() != wxID_OK) return;
  ReplaceGenome(MakeNewGenome(kNewGenomes[dialog.GetSelection()]));
  GoToGene(0);
  OpenGeneEditor(*this, GetGenome()->GetGene(0));
}

// Editors are asked about first, and a refusal there ends it. Then No gives true, Cancel gives
// false, and Yes gives true only when the save leaves nothing unsaved, so a cancelled file dialog
// also keeps the genome.
bool MainWindow::ConfirmDiscardChanges(const wxString& question) {
  if (!m_geneDialogs.ConfirmClosing(this)) return false;
  if (!m_document.IsModified()) return true;
  const int answer = wxMessageBox(question, wxS("Orvane"), wxYES_NO | wxCANCEL | wxICON_QUESTION, this);
  return answer == wxNO || (answer == wxYES && SaveGenome());
}

void MainWindow::RevertToSaved() {
  const GenomeSource source = m_document.GetSource();
  const auto tell = [&](const wxString& text, long icon) {
    wxMessageBox(text, wxS("Cannot Revert"), wxOK | icon, this);
  };
  if (source.IsUntitled())
    return tell(wxS("This genome has not been saved to a file yet."), wxICON_INFORMATION);
  if (!wxFileName::FileExists(PathToWx(source.path)))
    return tell(wxS("The original file no longer exists:\n") + ToWx(source.path), wxICON_ERROR);
  if (wxMessageBox(
          wxS("Discard all unsaved changes and reload the genome from disk?\n\nThis cannot be undone."),
          wxS("Revert to Saved"), wxYES_NO | wxICON_WARNING, this) != wxYES)
    return;
  if (!m_geneDialogs.ConfirmClosing(this)) return;
  LoadRequest request;
  request.source = source;
  request.readOnlySource = m_document.IsReadOnly();
  request.targetGame = GetGenome()->GetTargetGame();
  // Goes to LoadFile and not to OpenFile, which would offer to save the very changes the user has
  // just agreed to discard.
  LoadFile(std::move(request));
}

// Saving

bool MainWindow::SaveGenome() {
  if (!GetGenome()) {
    wxMessageBox(wxS("No genome loaded to save."), wxS("Error"), wxOK | wxICON_ERROR, this);
    return false;
  }
  // A genome without a file, or one that can't be saved in its place, gets the file dialog.
  // SaveGenomeAs calls back here only without a genome, which is dealt with above, so the two
  // can't call each other endlessly.
  if (m_document.GetSource().IsUntitled() || !m_document.CanSave()) return SaveGenomeAs();
  return SaveToFile(m_document.GetSource());
}

bool MainWindow::SaveGenomeAs() {
  if (!GetGenome()) return SaveGenome();  // tells why not
  const GenomeSource& source = m_document.GetSource();
  const wxFileName present(PathToWx(source.path));
  wxString name;
  // A plain genome file is offered under its own name. Other kinds hold more than a bare genome,
  // so the name gets the ending ".gen" instead; an untitled genome starts with an empty name.
  if (!source.IsUntitled())
    name = GetGenomeFileKind(source.path) == GenomeFileKind::Plain ? present.GetFullName()
                                                                   : present.GetName() + wxS(".gen");
  const wxString folder =
      source.IsUntitled() ? GetStartFolder(m_cover->GetGame()) : present.GetPath(wxPATH_GET_VOLUME);
  const wxString path = ShowSaveGenomeDialog(this, folder, name);
  if (path.empty()) return false;
  const GenomeSource target{FromWx(path), {}};
  // For a live egg the document's own source is passed on, not the target, whose genome name is
  // empty. SaveToFile compares the two to recognise the egg, and without the name it could take
  // this for another place.
  if (m_document.GetLiveEgg() && IsSamePath(source.path, target.path)) return SaveToFile(source);
  if (m_document.IsReadOnly() && IsSamePath(source.path, target.path)) {
    wxMessageBox(wxS("This file is a live creature's genome, which its offspring inherit, so Orvane won't "
                     "write over it. Choose another file name."),
                 wxS("Save As"), wxOK | wxICON_WARNING, this);
    return false;
  }
  RememberFolderOf(path);
  return SaveToFile(target);
}

// Either the genome on disk has changed, perhaps with captions among the changes, or captions
// alone would be replaced, which gets its own title and text. No is the default button, so that a
// hasty Enter doesn't overwrite anything.
bool MainWindow::ConfirmReplacingOthersWork(const GenomeSource& target, const GenomeSaveResult& found) {
  wxString subject = wxFileName(ToWx(target.path)).GetFullName();
  if (IsMultiGenomeContainer(target.path))
    subject = wxString::Format(wxS("The genome %s in %s"), ToWx(target.genomeName), subject);
  const std::size_t count = found.othersCaptionCount;
  const wxString genes = wxString::Format(count == 1 ? wxS("%zu gene") : wxS("%zu genes"), count);
  wxString title = wxS("File changed on disk");
  wxString text;
  if (found.othersGenome) {
    text = subject + wxS(" has changed on disk since this window opened or last saved it. Saving now will "
                         "replace those changes.");
    if (count > 0) text += wxS(" Captions and notes of ") + genes + wxS(" are among them.");
  } else {
    title = wxS("Captions changed on disk");
    text = subject +
           wxS(" has captions and notes on disk that this window has not read. Saving now will "
               "replace those of ") +
           genes + wxS(".");
  }
  return wxMessageBox(text + wxS("\n\nSave anyway?"), title, wxYES_NO | wxNO_DEFAULT | wxICON_WARNING,
                      this) == wxYES;
}

bool MainWindow::SaveToFile(const GenomeSource& place) {
  const GenomeSource target = place;  // may be the document's own, which changes
  // The check exists only when a live egg goes back to its own place; saving to another file does
  // without it. It is asked before the first attempt and again after each conflict question, as
  // things may change while the question is open.
  std::optional<EggSaveCheck> egg;
  if (m_document.GetLiveEgg() && target == m_document.GetSource())
    egg.emplace(*this, *m_document.GetLiveEgg());
  const auto mayWrite = [&] { return !egg || egg->MayWrite(*GetGenome(), target.path); };
  if (!mayWrite()) return false;
  // When the program dies during the save, the copy must not be older than what was saved.
  if (m_autosaveQueued) PerformAutoSave();
  // The autosaved copy has to be finished before the real file is written, including one that was
  // just started above.
  m_autosave.Wait();
  // Told once, but again after the settings changed: one may expect captions to be saved then.
  const bool tellsOfCaptions = m_document.GetCaptions().AreOutdated() ? m_document.HasUnsavedCaptions()
                                                                      : m_document.HaveCaptionsChanged();
  const auto run = [this](const std::function<void()>& work) {
    RunWithProgress(this, wxS("Saving Genome"), wxS("Writing genome file..."), work);
  };
  // The first attempt accepts no foreign work on the disk. After a Yes, the state that was found
  // is passed back as accepted. Should the file change once more before the next attempt, that can
  // be a new conflict, and the loop asks again.
  GenomeSaveResult result = m_document.Save(target, {}, run);
  while (result.HasConflict()) {
    if (!ConfirmReplacingOthersWork(target, result) || !mayWrite()) return false;
    result = m_document.Save(target, result.present, run);
  }
  if (!result.saved) {
    wxMessageBox(ToWx(result.message), wxS("Error"), wxOK | wxICON_ERROR, this);
    return false;
  }
  if (m_document.IsModified())
    TriggerAutoSave();  // the copy must name the new place
  else
    m_autosave.Discard();
  // Read from the document and not from target, as the save may have changed both the source and
  // the protection.
  UpdateRecentFiles(m_document.GetSource().path, m_document.IsReadOnly());
  UpdateTitle();
  UpdateStatusBar();
  // A message after a successful save is a warning and comes before the remark about captions;
  // just one of the two is shown.
  if (!result.message.empty()) {
    wxMessageBox(ToWx(result.message), wxS("Warning"), wxOK | wxICON_WARNING, this);
  } else if (result.captions == CaptionOutcome::Skipped && tellsOfCaptions) {
    wxMessageBox(
        wxS("The genome was saved without its captions and notes, because this window uses only the default "
            "captions of a species. \"Save Default Captions for Species...\" keeps them."),
        wxS("Captions Not Saved"), wxOK | wxICON_INFORMATION, this);
  }
  if (egg) egg->LookAgain();
  // True means that nothing is left unsaved, which is more than that a file was written.
  // ConfirmDiscardChanges depends on this before it lets the genome go.
  return !m_document.IsModified();
}
