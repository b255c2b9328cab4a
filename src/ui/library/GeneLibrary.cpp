/*
 * Keeps one gene library window at most, and opens, refreshes or closes it on behalf of the main
 * windows.
 */
#include "ui/library/GeneLibrary.h"

#include <wx/weakref.h>

#include "ui/library/GeneLibraryWindow.h"
#include "ui/widgets/PageLayout.h"

namespace {

// Becomes null by itself when the window is destroyed.
wxWeakRef<GeneLibraryWindow> g_window;

GeneLibraryWindow& OpenWindow(PanelHost& host) {
  if (!g_window) {
    g_window = new GeneLibraryWindow;
    GiveSizeBeforeShowing(*g_window);
  } else if (!g_window->IsShown()) {
    // The folder may have changed while the window was hidden. A new window loads it in its
    // constructor.
    g_window->ReloadLibrary();
  }
  g_window->SetMainWindow(host);
  if (g_window->IsIconized()) g_window->Iconize(false);
  g_window->Show();
  g_window->Raise();
  return *g_window;
}

}  // namespace

void ShowGeneLibrary(PanelHost& host) {
  OpenWindow(host);
}

void AddGenesToLibrary(PanelHost& host, const std::vector<std::size_t>& positions) {
  OpenWindow(host).CreateSnippetFromGenes(host, positions);
}

void RefreshGeneLibrary() {
  if (g_window)
    g_window->ReloadLibrary();
  else
    SnippetLibrary::Instance().Refresh();
}

void CloseGeneLibrary() {
  if (!g_window) return;
  // Has to come before Destroy, as it reads the window's controls.
  g_window->KeepPlace();
  g_window->Destroy();
  g_window = nullptr;
}
