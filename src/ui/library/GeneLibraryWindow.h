#pragma once
#include <wx/frame.h>
#include <wx/timer.h>

#include <array>
#include <string>
#include <vector>

#include "library/SnippetLibrary.h"
#include "ui/editor/GeneClipboardAccess.h"
#include "ui/library/TagFilterBar.h"

class DarkModeListCtrl;
class PanelHost;
class SnippetPreview;
class wxCheckBox;
class wxNotebook;
class wxSearchCtrl;
class wxSplitterWindow;

// What can be done with the selected snippets, by menu and buttons.
namespace LibraryCommand {
enum : int { Close = 5001, Insert = 6001, Copy, Edit, Export, Delete, Compare };
}

// The window of the gene library, see GeneLibrary.h. Hidden instead of closed.
class GeneLibraryWindow : public wxFrame {
 public:
  GeneLibraryWindow();
  ~GeneLibraryWindow() override;

  void SetMainWindow(PanelHost& host);
  PanelHost* GetMainWindow() const;  // null when none is open

  void ReloadLibrary();  // reads the folder
  void KeepPlace();      // size and place for the next time

  // See SnippetCreation.cpp.
  void CreateSnippetFromGenes(PanelHost& host, std::vector<std::size_t> positions);
  void CreateSnippetFromDroppedGenes(const ClipboardGenes& genes);
  bool TakesDrops() const;

 private:
  struct Command;
  static const Command kCommands[];
  using Entries = std::vector<SnippetEntryPtr>;

  wxWindow* MakeToolbar(wxWindow* parent);
  wxWindow* MakeLists(wxWindow* parent);
  wxWindow* MakeEmptyHint(wxWindow* parent);
  void RestorePlace();
  void BindCommands();

  std::string GetGameTabKey() const;  // "c3"
  DarkModeListCtrl& GetList() const;
  Entries GetSelectedSnippets() const;
  SnippetEntryPtr GetSelectedSnippet() const;  // the first
  void SelectSnippet(const std::string& name);

  void RefreshTagFilter();
  void RefreshSnippetList();
  void OnSearchChanged();
  void OnTagFilterChanged(const TagFilterBar::Tags& tags);
  void OnTabChanged();
  void UpdatePreviewSoon();
  void ShowContextMenu(wxPoint screenPosition);
  // Tells the user when the file has gone.
  bool CheckSnippetExists(const SnippetEntry& entry);
  void ShowMessage(const wxString& title, const wxString& text, long icon);

  // See SnippetTransfer.cpp.
  struct GatheredGenes;
  GatheredGenes GatherGenes(const Entries& entries, bool showsFailures);
  void ShowSkipped(const GatheredGenes& genes, const wxString& text);
  ClipboardGenes CopySnippetsToClipboard(const Entries& entries);
  void InsertSelectedSnippets();
  void CopySelectedSnippets();
  void StartSnippetDrag();
  void OnCheckGenome();

  // See SnippetFiles.cpp.
  void OnImport();
  void EditSelectedSnippet();
  void ExportSelectedSnippets();
  void DeleteSelectedSnippets();

  // See SnippetCreation.cpp.
  void StoreNewSnippet(const wxString& title, const GameVersion* game, std::vector<GeneInsertEntry> genes);

  SnippetLibrary& m_library = SnippetLibrary::Instance();
  int m_mainWindow = 0;  // its number

  wxSearchCtrl* m_search = nullptr;
  TagFilterBar* m_tags = nullptr;
  wxNotebook* m_tabs = nullptr;
  std::array<DarkModeListCtrl*, 3> m_lists{};  // for each game
  wxSplitterWindow* m_splitter = nullptr;
  SnippetPreview* m_preview = nullptr;
  wxWindow* m_emptyHint = nullptr;
  wxCheckBox* m_onTop = nullptr;

  Entries m_shown;  // in the rows of the list
  wxTimer m_searchTimer;
  bool m_isPreviewQueued = false;
  bool m_isDraggingOut = false;
};
