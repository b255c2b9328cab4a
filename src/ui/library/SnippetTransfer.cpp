/*
 * Loads the chosen snippets, merges their genes into one ClipboardGeneData and passes it on to the
 * clipboard, to a main window or to a drag. GatherGenes does the loading for these ways and brings
 * back what it could not take, which ShowSkipped then tells the user. Inserting goes through the
 * clipboard too, so it replaces what was copied before. The genome check stands apart: it gives
 * one snippet to the check window, with a callback that compares it again on each call.
 */
#include <wx/choicdlg.h>
#include <wx/msgdlg.h>

#include <filesystem>
#include <memory>
#include <utility>

#include "ui/editor/GeneDragAndDrop.h"
#include "ui/editor/GenePaste.h"
#include "ui/library/GeneLibraryWindow.h"
#include "ui/library/SnippetCheckWindow.h"
#include "ui/library/SnippetTexts.h"
#include "ui/panels/MainWindows.h"
#include "ui/panels/PanelHost.h"
#include "ui/widgets/DarkModeListCtrl.h"
#include "ui/widgets/ToWx.h"

// The way of snippets out of the library.

struct GeneLibraryWindow::GatheredGenes {
  ClipboardGeneData data;
  std::string skipped;        // why some snippets gave none, one below the other
  bool isAnyMissing = false;  // their files have gone
};

GeneLibraryWindow::GatheredGenes GeneLibraryWindow::GatherGenes(const Entries& entries, bool showsFailures) {
  GatheredGenes gathered;
  for (const SnippetEntryPtr& entry : entries) {
    std::error_code fileError;
    // A missing file is only noted here. ShowSkipped reloads the library later, once for all of
    // them and outside the loop over the entries.
    if (!std::filesystem::exists(entry->path, fileError)) {
      gathered.isAnyMissing = true;
      continue;
    }
    const std::unique_ptr<GeneSnippet> snippet = m_library.LoadSnippet(*entry);
    std::string error;
    // A snippet that can't be loaded is not added to the skipped ones: it gets its own message
    // here, or none at all when showsFailures is false.
    if (!snippet) {
      if (showsFailures)
        ShowMessage(wxS("Error"),
                    wxS("Failed to load snippet '") + ShortText(entry->metadata.name) + wxS("':\n") +
                        ToWx(m_library.GetLastError()),
                    wxICON_ERROR);
    } else if (!snippet->AppendToGeneData(gathered.data, error)) {
      gathered.skipped += (gathered.skipped.empty() ? "" : "\n") + error;
    }
  }
  return gathered;
}

void GeneLibraryWindow::ShowSkipped(const GatheredGenes& genes, const wxString& text) {
  if (genes.isAnyMissing) ReloadLibrary();
  if (!genes.skipped.empty())
    ShowMessage(wxS("Snippets Skipped"), text + wxS("\n\n") + ToWx(genes.skipped), wxICON_WARNING);
}

// What the clipboard holds then; null, after telling the user why, when it keeps what it had.
ClipboardGenes GeneLibraryWindow::CopySnippetsToClipboard(const Entries& entries) {
  if (entries.empty()) return nullptr;
  GatheredGenes gathered = GatherGenes(entries, true);
  ShowSkipped(gathered, wxS("Some snippets were not copied:"));
  // Some genes are enough: what could be loaded is copied even if other snippets were skipped.
  // Only the data is moved out, so the flag can still be read below.
  if (!gathered.data.genes.empty()) return CopyGenesToClipboard(std::move(gathered.data));
  if (gathered.isAnyMissing)
    ShowMessage(wxS("Snippets Not Found"), wxS("The selected snippets no longer exist on disk."),
                wxICON_WARNING);
  else
    ShowMessage(wxS("Error"), wxS("Selected snippets contain no genes."), wxICON_ERROR);
  return nullptr;
}

void GeneLibraryWindow::CopySelectedSnippets() {
  CopySnippetsToClipboard(GetSelectedSnippets());
}

void GeneLibraryWindow::InsertSelectedSnippets() {
  const ClipboardGenes genes = CopySnippetsToClipboard(GetSelectedSnippets());
  if (!genes) return;
  // Keeps window numbers, not pointers, because a main window can close while the dialog below is
  // open; the lookup at the end is checked for null. Both lists grow together, so the position
  // chosen among the titles also fits the windows.
  std::vector<int> windows;
  wxArrayString titles;
  for (PanelHost* host : GetMainWindows()) {
    if (!host->GetGenome()) continue;
    windows.push_back(host->GetWindowNumber());
    wxString title = dynamic_cast<wxTopLevelWindow*>(host->GetWindow())->GetTitle();
    title.StartsWith(wxS("Orvane - "), &title);
    titles.push_back(title);
  }
  if (windows.empty())
    return ShowMessage(wxS("Cannot Insert"), wxS("No genome is currently open. Please open a genome first."),
                       wxICON_WARNING);
  std::size_t chosen = 0;
  if (windows.size() > 1) {
    wxSingleChoiceDialog dialog(this, wxS("Choose the genome to insert these genes into."),
                                wxS("Insert Genes"), titles);
    if (dialog.ShowModal() != wxID_OK) return;
    chosen = static_cast<std::size_t>(dialog.GetSelection());
  }
  if (PanelHost* host = FindMainWindow(windows[chosen])) PasteIntoMainWindow(*host, genes);
}

void GeneLibraryWindow::StartSnippetDrag() {
  GatheredGenes gathered = GatherGenes(GetSelectedSnippets(), false);
  if (!gathered.data.genes.empty()) {
    // The flag covers just the call of DragGenes. Failures are not shown while gathering, and the
    // skipped ones are told after the drag, because a message box opened before would take the
    // mouse from it.
    m_isDraggingOut = true;
    DragGenes(GetList(), std::make_shared<ClipboardGeneData>(std::move(gathered.data)));
    m_isDraggingOut = false;
  }
  ShowSkipped(gathered, wxS("Some snippets can't be dragged:"));
}

void GeneLibraryWindow::OnCheckGenome() {
  const PanelHost* host = GetMainWindow();
  if (!host || !const_cast<PanelHost*>(host)->GetGenome())
    return ShowMessage(wxS("No Genome Open"),
                       wxS("Open a genome in the main window first, then compare a snippet against it."),
                       wxICON_INFORMATION);
  const SnippetEntryPtr entry = GetSelectedSnippet();
  if (!entry || !CheckSnippetExists(*entry)) return;
  const std::shared_ptr<const GeneSnippet> snippet = m_library.LoadSnippet(*entry);
  if (!snippet) return ShowMessage(wxS("Error"), wxS("Failed to load the selected snippet."), wxICON_ERROR);
  // The callback may be called after this window has gone, so it holds a weak reference to it and
  // shares the snippet. It asks for the genome each time, and leaves the result as it was made
  // when there is none.
  ShowSnippetCheck([window = wxWeakRef<GeneLibraryWindow>(this), snippet] {
    SnippetCheckUpdate update{{}, wxS("(open genome)")};
    PanelHost* current = window ? window->GetMainWindow() : nullptr;
    if (current && current->GetGenome())
      update.result = CheckSnippetAgainstGenome(*current->GetGenome(), *snippet);
    return update;
  });
}
