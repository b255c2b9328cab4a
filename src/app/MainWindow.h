#pragma once
#include <wx/frame.h>

#include <functional>
#include <memory>
#include <vector>

#include "app/AutosaveKeeper.h"
#include "app/GenomeDocument.h"
#include "app/LoadJob.h"
#include "app/PageBook.h"
#include "model/vocabulary/NameListener.h"
#include "ui/dialogs/framework/BrainDialogManager.h"
#include "ui/dialogs/framework/DialogCacheManager.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/panels/PanelHost.h"
#include "undo/UndoManager.h"

class CoverPanel;
class GeneEditorPanel;

// A window on one genome: the place where the document, its undo history, its pages and its editors meet.
class MainWindow : public wxFrame, public PanelHost {
 public:
  // The window that shows the file, or a new empty one without a path. Work that a dead program left behind
  // is offered first; it may open windows of its own.
  static MainWindow* Create(const wxString& path, bool readOnlySource = false);
  ~MainWindow() override;
  // The open ones, in the order of their creation.
  static const std::vector<MainWindow*>& GetAll() { return s_windows; }
  // Fills the functions of MainWindows.h.
  static void OfferToOtherWindows();

  // The program is about to end without asking.
  void KeepUnsavedWork();

  const GenomeDocument& GetDocument() const { return m_document; }
  // The gene list while it can be seen with a genome in it, else null.
  GeneEditorPanel* GetVisibleGeneList();
  std::vector<std::size_t> GetSelectedGenes() const;  // of that list, seen or not
  GameType GetChosenGame() const;  // on the start page
  BasePanel* GetVisiblePage() const { return m_pages->GetCurrentPanel(); }

  // What the menus do. Each one checks for itself whether it can be done.
  void NewGenome();
  void OpenGenome();
  void CompareGenomes();  // with a file
  bool SaveGenome();      // false when the genome is still unsaved
  bool SaveGenomeAs();
  void RevertToSaved();
  void SaveDefaultCaptions();
  void ApplyPreferences();
  void RefreshRecentFilesMenu();

  // EditHost
  Genome* GetGenome() override { return m_document.GetGenome(); }
  void GenomeChanged() override;
  void SelectGenes(const std::vector<std::size_t>& positions, Scroll scroll) override;
  void GoToGene(std::size_t position) override;
  void ReportError(const std::string& message) override;

  // PanelHost
  wxWindow* GetWindow() override { return this; }
  int GetWindowNumber() const override { return m_windowNumber; }
  const GenomeSource& GetGenomeSource() const override { return m_document.GetSource(); }
  bool IsReadOnly() const override { return m_document.IsReadOnly(); }
  void MakeReadOnly() override;
  void AllowSavingEgg(GameType game, const std::string& moniker) override;
  bool IsShowing(const GenomeSource& source) const override;
  bool IsEmpty() const override { return !GetDocument().GetGenome() && !m_load; }
  UndoManager& GetUndoManager() override { return m_undo; }
  GeneDialogManager& GetGeneDialogs() override { return m_geneDialogs; }
  BrainDialogManager& GetBrainDialogs() override { return m_brainDialogs; }
  DialogCacheManager& GetDialogCache() override { return m_dialogCache; }
  void ShowGeneEditorPage() override;
  void ShowFilteredGenes(const wxString& filter) override;
  void RefreshGenesMenu() override;
  void ShowStatus(const wxString& text) override;
  void RequestRefresh() override;
  void OpenFile(const wxString& path, bool readOnlySource, const wxString& genomeName) override;
  void WhenLoaded(std::function<void()> action) override;

 private:
  MainWindow();
  static MainWindow& ShowNew();
  static MainWindow* FindShowing(const GenomeSource& source);

  void FollowNames();
  void UpdatePageMenu();
  void UpdateTitle();
  void UpdateStatusBar();
  void SetGenomeStatus(const wxString& text);
  void OnClose(wxCloseEvent& event);
  void OnMenuHighlight(wxMenuEvent& event);
  void OnStatusBarClick(wxMouseEvent& event);
  void OnMenuCommand(wxCommandEvent& event);
  void OnUpdateCommand(wxUpdateUIEvent& event);

  // Events that were queued before still arrive then.
  bool IsClosed();

  // The way of a file into the window.
  bool RaiseWindowShowing(const LoadRequest& request);  // another one than this
  void LoadFile(LoadRequest request, bool offerRecovery = true);
  void StartLoad(LoadRequest request);
  void CompleteLoad(LoadRequest request, LoadedGenome result);
  // After these two nothing points at the genome any more.
  void CloseGenomeWindows(bool evenFollowing = false);
  void DetachGenome();
  void ReplaceGenome(std::unique_ptr<Genome> genome, GenomeSource source = {}, bool readOnly = false,
                     std::string digest = {}, bool captionsRecovered = false);

  // True when the genome may be dropped. Nothing is deleted yet.
  bool ConfirmDiscardChanges(const wxString& question);
  // Somebody else's work is where the genome should go.
  bool ConfirmReplacingOthersWork(const GenomeSource& target, const GenomeSaveResult& found);
  bool SaveToFile(const GenomeSource& target);

  void ReloadCaptions();
  void TriggerAutoSave();
  void PerformAutoSave();
  void ShowAutosaveState(bool written);

  static inline std::vector<MainWindow*> s_windows;
  static inline int s_nextNumber = 1;  // numbers are never used twice

  const int m_windowNumber;
  GenomeDocument m_document;
  UndoManager m_undo{*this};
  GeneDialogManager m_geneDialogs{*this};
  BrainDialogManager m_brainDialogs{m_geneDialogs};
  DialogCacheManager m_dialogCache;
  AutosaveKeeper m_autosave;
  std::unique_ptr<LoadJob> m_load;

  PageBook* m_pages = nullptr;
  CoverPanel* m_cover = nullptr;
  GeneEditorPanel* m_geneList = nullptr;
  bool m_makeLoadedReadOnly = false;
  std::optional<LiveEgg> m_loadedEgg;  // that the file on its way belongs to
  std::function<void()> m_afterLoad;

  NameListener m_nameListener{[this] { CallAfter([this] { FollowNames(); }); }};
  std::uint64_t m_shownNames = 0;  // their revision

  wxString m_statusText;  // comes back after the help text of a menu
  bool m_autosaveQueued = false;
  bool m_autosaveWorks = true;
  bool m_discardAgreed = false;  // the user gave up the unsaved changes
};
