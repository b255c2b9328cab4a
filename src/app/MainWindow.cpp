/*
 * Runs a main window around one genome: menu bar, status bar, book of pages, loading, autosave and
 * closing. Create is the way in for a path; it asks about recovered work and the genome meant,
 * then loads into new windows or raises the one that shows the source already. Edits come in
 * through GenomeChanged, which marks the genome as modified and queues a recovery copy for the
 * event loop. The windows share s_windows: a constructor adds its window, the destructor removes
 * it, and the last one to go ends the main loop.
 */
#include "app/MainWindow.h"

#include <gtk/gtk.h>
#include <wx/app.h>
#include <wx/evtloop.h>
#include <wx/filename.h>
#include <wx/gdicmn.h>
#include <wx/menu.h>
#include <wx/msgdlg.h>

#include <algorithm>

#include "app/FirstPaint.h"
#include "app/GenomeChoice.h"
#include "app/MainMenu.h"
#include "app/RecoveryPrompt.h"
#include "ui/analysis/GeneticErrorsDialog.h"
#include "ui/dialogs/tools/GenesMenu.h"
#include "ui/editor/GeneEditorPanel.h"
#include "ui/library/GeneLibrary.h"
#include "ui/panels/BrainPanel.h"
#include "ui/panels/CoverPanel.h"
#include "ui/panels/ExportPanel.h"
#include "ui/panels/GenomeWindow.h"
#include "ui/panels/GenotypePanel.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/NameSlotPanel.h"
#include "ui/panels/NeurologyPanel.h"
#include "ui/panels/OrganViewPanel.h"
#include "ui/panels/SavedNames.h"
#include "ui/panels/VariablesPanel.h"
#include "ui/settings/Commands.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ModalWindows.h"
#include "ui/widgets/PageLayout.h"
#include "ui/widgets/ToWx.h"

namespace {

constexpr int kGenomeField = 0;
constexpr int kMessageField = 1;
constexpr int kListField = 2;

// An empty path stays empty; made absolute, it would turn into the current directory and look like
// a file to open.
wxString MakeAbsolute(const wxString& path) {
  wxFileName file(path);
  file.MakeAbsolute();
  return path.empty() ? path : file.GetFullPath();
}

// A small screen must show the status bar too, and the frame around the window.
wxSize GetStartSize() {
  // DecTo limits width and height separately: a free area of 1024 x 740 gives 1008 x 692, while
  // one of 1920 x 1040 gives 1200 x 800.
  wxSize size = wxGetClientDisplayRect().GetSize() - wxSize(16, 48);
  size.DecTo(wxSize(1200, 800));
  return size;
}

wxString DescribeGame(const Genome& genome) {
  const GameVersion* game = genome.GetGameVersion();
  if (!game) return wxS("Unknown");
  const wxString label = ToWx(game->GetDnaLabel());
  if (!game->IsDna3()) return label;
  return label + wxS(" (") + ToWx(GetTargetGameName(static_cast<int>(genome.GetTargetGame()))) + wxS(")");
}

}  // namespace

MainWindow* MainWindow::FindShowing(const GenomeSource& source) {
  const auto found =
      std::ranges::find_if(s_windows, [&](const MainWindow* window) { return window->IsShowing(source); });
  return found == s_windows.end() ? nullptr : *found;
}

void MainWindow::OfferToOtherWindows() {
  SetMainWindows({
      [] {
        std::vector<PanelHost*> open;
        for (MainWindow* window : s_windows)
          if (!window->IsClosed()) open.push_back(window);
        return open;
      },
      []() -> PanelHost& { return ShowNew(); },
  });
}

MainWindow& MainWindow::ShowNew() {
  auto* window = new MainWindow;
  GiveSizeBeforeShowing(*window);
  window->Show();
  return *window;
}

MainWindow* MainWindow::Create(const wxString& path, bool readOnlySource) {
  // Settled before any window is made here, since ShowNew adds to s_windows and would change the
  // answer.
  const bool offeredAll = path.empty() || s_windows.empty();
  std::vector<LoadRequest> recovered;
  if (offeredAll) recovered = OfferRecovery();

  LoadRequest wanted;
  wanted.source.path = FromWx(MakeAbsolute(path));
  wanted.readOnlySource = readOnlySource;
  // Recovered work on the same path already says which genome is meant, so its source is taken
  // over and the user is not asked to choose again.
  const auto same = std::ranges::find_if(recovered, [&](const LoadRequest& request) {
    return IsSamePath(request.source.path, wanted.source.path);
  });
  bool isChosen = same != recovered.end();
  if (isChosen)
    wanted.source = same->source;
  else
    isChosen = !path.empty() && ChooseContainerGenome(wanted.source, nullptr);

  // All questions come first: nothing is loaded while one is open.
  for (LoadRequest& request : recovered) ShowNew().StartLoad(std::move(request));
  // A new empty window is needed only if nothing was recovered. Otherwise back() has a window to
  // return: one that was open before, or one that the loop above made for recovered work.
  if (!isChosen) return offeredAll && recovered.empty() ? &ShowNew() : s_windows.back();
  if (MainWindow* window = FindShowing(wanted.source)) {
    if (readOnlySource) window->MakeReadOnly();
    window->Raise();
    return window;
  }
  MainWindow& window = ShowNew();
  window.LoadFile(std::move(wanted), !offeredAll);
  return &window;
}

// The autosave's callback only posts ShowAutosaveState, so the status bar changes from the event
// loop, wherever the report comes from.
MainWindow::MainWindow()
    : wxFrame(nullptr, wxID_ANY, wxS("Orvane"), wxDefaultPosition, GetStartSize(), wxDEFAULT_FRAME_STYLE,
              wxS("frame")),
      m_windowNumber(s_nextNumber++),
      m_autosave(m_windowNumber,
                 [this](bool written) { CallAfter([this, written] { ShowAutosaveState(written); }); }) {
  // Never later: other windows may have loaded their genomes by then, and would find this one half built.
  if (s_windows.empty() && !wxEventLoopBase::GetActive()) ShowBeforeFilling(*this);
  s_windows.push_back(this);
  CreateMainMenu(*this);

  CreateStatusBar(kListField + 1,
                  wxSTB_SIZEGRIP | wxSTB_ELLIPSIZE_END | wxSTB_SHOW_TIPS | wxFULL_REPAINT_ON_RESIZE);
  SetStatusBarPane(-1);  // the help texts of menus are shown below
  GetStatusBar()->Bind(wxEVT_LEFT_DOWN, &MainWindow::OnStatusBarClick, this);
  Bind(wxEVT_MENU_HIGHLIGHT, &MainWindow::OnMenuHighlight, this);
  // Puts back the message that the help text of a highlighted item has covered.
  Bind(wxEVT_MENU_CLOSE, [this](wxMenuEvent& event) {
    event.Skip();
    SetStatusText(m_statusText, kMessageField);
  });

  m_pages = new PageBook(this);
  m_cover = new CoverPanel(m_pages);
  m_pages->AddPanel(PageId::Cover, m_cover);
  m_pages->AddPanel(PageId::Genotype, new GenotypePanel(m_pages));
  m_pages->AddPanel(PageId::Brain, new BrainPanel(m_pages));
  m_geneList = new GeneEditorPanel(m_pages);
  m_pages->AddPanel(PageId::GeneEditor, m_geneList);
  m_pages->AddPanel(PageId::OrganView, new OrganViewPanel(m_pages));
  m_pages->AddPanel(PageId::Biochemistry, new NameSlotPanel(m_pages, NameFile::Chemicals));
  m_pages->AddPanel(PageId::Neurology, new NeurologyPanel(m_pages));
  m_pages->AddPanel(PageId::Poses, new NameSlotPanel(m_pages, NameFile::Poses));
  m_pages->AddPanel(PageId::Variables, new VariablesPanel(m_pages));
  m_pages->AddPanel(PageId::Export, new ExportPanel(m_pages));
  m_pages->ApplyPanelLayout(3);
  // Bound after the pages are in, so that page changes while the book is being filled don't reach
  // UpdatePageMenu.
  m_pages->Bind(wxEVT_NOTEBOOK_PAGE_CHANGED, [this](wxBookCtrlEvent& event) {
    event.Skip();
    UpdatePageMenu();
  });
  UpdateTitle();
  UpdateStatusBar();

  Bind(wxEVT_MENU, &MainWindow::OnMenuCommand, this);
  Bind(wxEVT_UPDATE_UI, &MainWindow::OnUpdateCommand, this);
  Bind(wxEVT_CLOSE_WINDOW, &MainWindow::OnClose, this);
  DragAcceptFiles(true);
  Bind(wxEVT_DROP_FILES, [this](wxDropFilesEvent& event) {
    if (IsModalWindowOpen() || event.GetNumberOfFiles() == 0) return;
    // Later, so that the file manager need not wait for the user's answers.
    CallAfter([this, path = event.GetFiles()[0]] {
      // Asked a second time, because a modal window may have opened since the drop. The path was
      // copied, as the event no longer exists by now. Of several dropped files only the first is
      // opened.
      if (!IsModalWindowOpen()) OpenFile(path, false, wxString());
    });
  });
  Bind(wxEVT_ACTIVATE, [this](wxActivateEvent& event) {
    event.Skip();
    if (!event.GetActive()) return;
    NoteActiveMainWindow(m_windowNumber);
    RefreshGenesMenu();
    // Only when no widget of the window has the focus; otherwise coming back to the window would
    // take the user out of the field they were in.
    if (!gtk_window_get_focus(GTK_WINDOW(GetHandle()))) m_pages->FocusPage();
  });
}

MainWindow::~MainWindow() {
  // From here on, events that the teardown itself causes no longer reach the handlers of this half
  // destroyed window.
  SetEvtHandlerEnabled(false);
  // Waits for a load that is still running, since the destructor of LoadJob joins its thread; its
  // callback is then never called.
  m_load.reset();
  // What the user didn't give up is offered at the next start.
  if (m_document.IsModified() && !m_discardAgreed)
    m_autosave.Release();
  else
    m_autosave.Discard();
  // What shows the genome goes first: the members, and the genome with them, are destroyed only
  // after this body.
  CloseGenomeWindows(true);
  DetachGenome();
  m_pages->Destroy();
  std::erase(s_windows, this);
  if (!s_windows.empty()) return;
  CloseGeneLibrary();
  wxTheApp->ExitMainLoop();
}

void MainWindow::OnClose(wxCloseEvent& event) {
  if (event.CanVeto()) {
    // The names are asked about only once the genome is settled. A refusal of either question
    // keeps the window open.
    if (!ConfirmDiscardChanges(wxS("Save changes before closing?")) || !OfferToSaveNames(this)) {
      event.Veto();
      return;
    }
    // Tells the destructor to discard the recovery copy even though the genome still counts as
    // modified.
    m_discardAgreed = true;
  } else {
    // Nobody can be asked when the close can't be refused. m_discardAgreed stays false, so the
    // destructor releases the recovery copy of a modified genome instead of discarding it.
    KeepUnsavedWork();
  }
  Destroy();
}

void MainWindow::KeepUnsavedWork() {
  // A queued autosave waits for the event loop, which may not get to it any more, so it is done
  // now.
  if (m_autosaveQueued) PerformAutoSave();
  m_autosave.Release();
  KeepUnsavedNames();
}

// Title and status bar

void MainWindow::UpdateTitle() {
  // Window 2 with a changed norn.gen gets "Orvane - [2] norn*". A genome without a path shows
  // neither name nor star.
  wxString title = wxString::Format(wxS("Orvane - [%d]"), m_windowNumber);
  const wxString path = GetGenomePath();
  if (!path.empty()) {
    title += wxS(" ") + ReadablePath(wxFileName(path).GetName());
    if (m_document.IsModified()) title += wxS("*");
  }
  // Each edit comes through here by way of TriggerAutoSave; the views are told only when the title
  // really differs.
  if (title == GetTitle()) return;
  SetTitle(title);
  for (GenomeView* view : GetGenomeViews(*this)) view->OnHostRenamed();
}

void MainWindow::UpdateStatusBar() {
  m_statusText.clear();
  const Genome* genome = GetGenome();
  if (!genome) {
    SetGenomeStatus(wxS("No genome loaded"));
    SetStatusText(wxString(), kMessageField);
    return;
  }
  const wxString path = GetGenomePath();
  const wxString name = path.empty() ? wxString(wxS("Untitled")) : ReadablePath(wxFileName(path).GetName());
  SetGenomeStatus(wxString::Format(wxS("%s | Genome: %s"), DescribeGame(*genome), name));

  const int errors = genome->geneticErrors.totalCount;
  // There is room for one message, and lost work matters more: with a failed recovery copy and 3
  // genetic errors, only the copy is mentioned.
  if (!m_autosaveWorks && genome->modified)
    m_statusText = wxS("The recovery copy of this genome could not be written. Save your work soon.");
  else if (errors > 0)
    m_statusText = wxString::Format(wxS("%d genetic error%s detected (click for details)"), errors,
                                    errors == 1 ? wxS("") : wxS("s"));
  SetStatusText(m_statusText, kMessageField);
}

void MainWindow::SetGenomeStatus(const wxString& text) {
  // As wide as the text needs, so that the file's name can be read.
  constexpr int kMinimum = 235;
  constexpr int kMaximum = 600;
  // The two extra letters leave a margin. At normal scale a text that wants 180 pixels gets 235,
  // one of 400 gets 400 and one of 900 gets 600; the message field, with -1, takes what the other
  // two leave.
  const int wanted = GetStatusBar()->GetTextExtent(text + wxS("mm")).x;
  const int widths[] = {std::clamp(wanted, FromDIP(kMinimum), FromDIP(kMaximum)), -1, FromDIP(180)};
  SetStatusWidths(kListField + 1, widths);
  SetStatusText(text, kGenomeField);
}

void MainWindow::ShowStatus(const wxString& text) {
  m_statusText = text;
  SetStatusText(text, kMessageField);
}

void MainWindow::OnMenuHighlight(wxMenuEvent& event) {
  event.Skip();
  // Without an item to describe, the field falls back to the window's own message.
  const wxMenuItem* item =
      event.GetMenuId() == wxID_NONE ? nullptr : GetMenuBar()->FindItem(event.GetMenuId());
  SetStatusText(item ? item->GetHelp() : m_statusText, kMessageField);
}

void MainWindow::OnStatusBarClick(wxMouseEvent& event) {
  event.Skip();
  wxRect message;
  GetStatusBar()->GetFieldRect(kMessageField, message);
  if (message.Contains(event.GetPosition())) ShowGeneticErrorsDialog(*this);
}

// What editors, pages and commands ask for

void MainWindow::GenomeChanged() {
  // Comes first because it sets the modified flag, which UpdateStatusBar reads.
  TriggerAutoSave();
  UpdateStatusBar();
}

void MainWindow::RequestRefresh() {
  m_pages->RefreshPages();
  UpdateTitle();
  UpdateStatusBar();
}

void MainWindow::ReportError(const std::string& message) {
  wxMessageBox(ToWx(message), wxS("Error"), wxOK | wxICON_ERROR, this);
}

void MainWindow::SelectGenes(const std::vector<std::size_t>& positions, Scroll scroll) {
  m_geneList->SelectGenes(positions, scroll);
}

void MainWindow::GoToGene(std::size_t position) {
  // During a load the whole call is put off, so that the position is tested against the genome
  // that arrives and not the one it replaces.
  if (m_load) return WhenLoaded([=, this] { GoToGene(position); });
  if (!GetGenome() || position >= GetGenome()->GetGeneCount()) return;
  ShowGeneEditorPage();
  m_geneList->HideFilterBar();
  m_geneList->SelectGeneByNumber(static_cast<std::int64_t>(position));
}

GeneEditorPanel* MainWindow::GetVisibleGeneList() {
  return GetGenome() && m_pages->IsCurrent(PageId::GeneEditor) ? m_geneList : nullptr;
}

std::vector<std::size_t> MainWindow::GetSelectedGenes() const {
  return m_geneList->GetSelectedGeneIndices();
}

void MainWindow::RefreshGenesMenu() {
  // FindMenu ignores the mnemonic, so "Genes" finds the menu titled "&Genes". The index is used
  // untested: renaming that title in the menu table means changing it here too.
  FillGenesMenu(*this,
                *GetMenuBar()->GetMenu(static_cast<std::size_t>(GetMenuBar()->FindMenu(wxS("Genes")))));
}

void MainWindow::UpdatePageMenu() {
  constexpr struct {
    PageId page;
    int command;
  } kPageCommands[] = {{PageId::Biochemistry, CommandId::SaveChemicalList},
                       {PageId::Poses, CommandId::SavePoseList},
                       {PageId::Variables, CommandId::SaveVariableList},
                       {PageId::Neurology, CommandId::SaveNeurologyConfiguration}};
  // A page that is not in the table ends up with CommandId::None, which clears the command of the
  // page before it.
  const auto* found = std::ranges::find_if(
      kPageCommands, [this](const auto& candidate) { return m_pages->IsCurrent(candidate.page); });
  ShowPageCommand(*this, found == std::end(kPageCommands) ? int{CommandId::None} : found->command);
}

// Names that genes only hold the numbers of. What is typed in open editors stays.
void MainWindow::FollowNames() {
  // Without a genome, the names of game 3 are the ones followed.
  const std::uint64_t names = GetNamesRevision(GetGenome() ? GetGenome()->GetGame() : 3);
  // The revision is compared first, so a call without new names costs next to nothing and leaves
  // lists and pages alone.
  if (names == m_shownNames || IsBeingDeleted()) return;
  m_shownNames = names;
  m_dialogCache.InvalidateNameLists();
  m_geneDialogs.RefreshChoiceLists();
  m_geneList->ClearDisplayCaches();
  m_pages->RefreshPages();
}

GameType MainWindow::GetChosenGame() const {
  return m_cover->GetGame();
}

void MainWindow::ShowGeneEditorPage() {
  m_pages->ShowPage(PageId::GeneEditor);
}

void MainWindow::ShowFilteredGenes(const wxString& filter) {
  ShowGeneEditorPage();
  m_geneList->SetFilterText(filter);
}

// Holds a single action: a second call during the same load replaces the first. Without a load the
// action runs before this returns.
void MainWindow::WhenLoaded(std::function<void()> action) {
  if (m_load)
    m_afterLoad = std::move(action);
  else
    action();
}

// Autosave

void MainWindow::TriggerAutoSave() {
  if (Genome* genome = GetGenome()) {
    genome->modified = true;
    // Many changes in one event make one copy: the first posts the call, and the flag keeps the
    // others from posting more.
    if (!m_autosaveQueued)
      CallAfter([this] {
        // The flag is down if KeepUnsavedWork has written the copy in the meantime.
        if (m_autosaveQueued) PerformAutoSave();
      });
    m_autosaveQueued = true;
  }
  UpdateTitle();
}

void MainWindow::PerformAutoSave() {
  // Cleared before the tests below, so that the next change can queue again even if nothing is
  // written this time.
  m_autosaveQueued = false;
  if (!m_document.IsModified() || !Preferences::GetOptions().autoRecoveryEnabled) return;
  // The work on a game's own file comes back without a place, so that saving it can't hurt that file.
  m_autosave.Save(*GetGenome(), m_document.IsReadOnly() ? GenomeSource() : m_document.GetSource(),
                  m_document.GetDigest(), !m_document.GetCaptions().AreSpeciesDefaults());
}

void MainWindow::ShowAutosaveState(bool written) {
  // Only a change between working and failing redraws the bar; otherwise each autosave would wipe
  // a text set by ShowStatus.
  if (written == m_autosaveWorks) return;
  m_autosaveWorks = written;
  UpdateStatusBar();
}
