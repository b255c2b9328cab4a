#pragma once
#include <wx/string.h>

#include <vector>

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
  virtual wxString GetGenomePath() const = 0;  // empty for an untitled genome

  virtual UndoManager& GetUndoManager() = 0;
  virtual GeneDialogManager& GetGeneDialogs() = 0;
  virtual BrainDialogManager& GetBrainDialogs() = 0;
  virtual DialogCacheManager& GetDialogCache() = 0;

  wxString GetGeneDisplayName(const Gene* gene);  // as the gene list calls it

  virtual void ShowGeneEditorPage() = 0;
  // A line in the status bar until the next change of it, for what needs no message box.
  virtual void ShowStatus(const wxString& text) = 0;

  // The full refresh of title, status bar and pages, without marking the genome modified.
  virtual void RequestRefresh() = 0;

  // Opens a file in this window, after asking about unsaved changes. An empty genome name lets the user
  // choose where the file holds several.
  virtual void OpenFile(const wxString& path, bool readOnlySource, const wxString& genomeName) = 0;
  // The window that shows the file, a new one where needed.
  virtual PanelHost* OpenInNewWindow(const wxString& path, bool readOnlySource) = 0;
  // All open main windows, this one included, in the order of their creation.
  virtual std::vector<PanelHost*> GetOpenWindows() = 0;
};

// The main window that a window stands in, or null.
PanelHost* FindPanelHost(wxWindow* window);
