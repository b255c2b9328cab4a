#pragma once
#include <wx/string.h>

#include <functional>

#include "game/GameTypes.h"
#include "model/formats/GenomeFile.h"
#include "undo/EditHost.h"

class wxWindow;
class Gene;
class UndoManager;
class GeneDialogManager;
class BrainDialogManager;
class DialogCacheManager;

// What pages, editors and analysis windows may ask of the main window around them.
class PanelHost : public EditHost {
 public:
  virtual wxWindow* GetWindow() = 0;
  virtual int GetWindowNumber() const = 0;

  virtual const GenomeSource& GetGenomeSource() const = 0;
  wxString GetGenomePath() const;  // empty for an untitled genome
  // A live creature's genome, which Save won't touch.
  virtual bool IsReadOnly() const = 0;
  virtual void MakeReadOnly() = 0;  // when the open file turns out to be one
  // The file is that of an egg in a running game: Save may change it as long as the egg waits to hatch.
  virtual void AllowSavingEgg(GameType game, const std::string& moniker) = 0;
  virtual bool IsShowing(const GenomeSource& source) const = 0;  // or about to
  virtual bool IsEmpty() const = 0;                              // no genome is there or on its way

  virtual UndoManager& GetUndoManager() = 0;
  virtual GeneDialogManager& GetGeneDialogs() = 0;
  virtual BrainDialogManager& GetBrainDialogs() = 0;
  virtual DialogCacheManager& GetDialogCache() = 0;

  wxString GetGeneDisplayName(const Gene* gene);  // as the gene list calls it

  virtual void ShowGeneEditorPage() = 0;
  virtual void ShowFilteredGenes(const wxString& filter) = 0;  // "requires:12" and the like, in the gene list
  virtual void RefreshGenesMenu() = 0;                         // with the open gene windows
  // A line in the status bar until the next change of it, for what needs no message box.
  virtual void ShowStatus(const wxString& text) = 0;

  // The full refresh of title, status bar and pages, without marking the genome modified.
  virtual void RequestRefresh() = 0;

  // Opens a file in this window, after asking about unsaved changes. An empty genome name lets the user
  // choose where the file holds several.
  virtual void OpenFile(const wxString& path, bool readOnlySource, const wxString& genomeName) = 0;
  // At once, or when the genome that is being loaded has come. Never when it doesn't come.
  virtual void WhenLoaded(std::function<void()> action) = 0;
};

// The main window that a window stands in, or null.
PanelHost* FindPanelHost(wxWindow* window);
