/*
 * Finds, opens and raises the main windows through two functions that SetMainWindows stores, and
 * keeps the order in which windows became active. The searches go through FindWindow, which asks
 * for the present list each time and so holds no window that has closed. Opening a genome first
 * looks for a window that shows it, then for an empty one, and only then creates another. Work on
 * a gene waits until its window has loaded.
 */
#include "ui/panels/MainWindows.h"

#include <wx/window.h>

#include <algorithm>
#include <utility>

#include "model/core/Genome.h"
#include "ui/dialogs/framework/GeneDialogManager.h"
#include "ui/dialogs/framework/GeneEditors.h"
#include "ui/panels/PanelHost.h"
#include "ui/settings/Preferences.h"
#include "ui/widgets/ToWx.h"

namespace {

enum GeneCompareOpenMode { kInList = 0, kInEditor = 1 };  // any other value: both

MainWindowAccess g_access;
std::vector<int> g_activated;  // numbers, the last active one at the end

template <typename Condition>
PanelHost* FindWindow(Condition condition) {
  // Without a match the result is null, which the callers have to check.
  const std::vector<PanelHost*> windows = GetMainWindows();
  const auto found = std::ranges::find_if(windows, condition);
  return found == windows.end() ? nullptr : *found;
}

// The window that shows the genome already, or one that begins to load it.
PanelHost& OpenGenome(const GenomeSource& source, bool isLiveCreature) {
  if (PanelHost* window = FindMainWindow(source)) {
    // A window that already had the genome open becomes read-only too. A later call without the
    // flag does not undo this.
    if (isLiveCreature) window->MakeReadOnly();
    return *window;
  }
  PanelHost* empty = FindWindow([](const PanelHost* window) { return window->IsEmpty(); });
  PanelHost& window = empty ? *empty : g_access.openEmpty();
  window.OpenFile(PathToWx(source.path), isLiveCreature, PathToWx(source.genomeName));
  return window;
}

}  // namespace

void SetMainWindows(MainWindowAccess access) {
  g_access = std::move(access);
}

std::vector<PanelHost*> GetMainWindows() {
  // Before SetMainWindows has run, the function is empty and calling it would throw, so there are
  // simply no windows.
  return g_access.getOpen ? g_access.getOpen() : std::vector<PanelHost*>();
}

PanelHost* FindMainWindow(int number) {
  return FindWindow([=](const PanelHost* window) { return window->GetWindowNumber() == number; });
}

PanelHost* FindLastActiveMainWindow() {
  // Numbers of closed windows stay in the list and are passed over here. With 1, 2, 3 noted and 3
  // closed, window 2 is found.
  for (auto number = g_activated.rbegin(); number != g_activated.rend(); ++number)
    if (PanelHost* window = FindMainWindow(*number)) return window;
  return FindWindow([](const PanelHost*) { return true; });
}

void NoteActiveMainWindow(int number) {
  // The number is taken out first, so each stands in the list once: 1, 2, 3 becomes 2, 3, 1 when
  // window 1 is activated.
  std::erase(g_activated, number);
  g_activated.push_back(number);
}

PanelHost* FindMainWindow(const GenomeSource& source) {
  return FindWindow([&](const PanelHost* window) { return window->IsShowing(source); });
}

PanelHost& OpenGenomeWindow(const GenomeSource& source, bool isLiveCreature) {
  PanelHost& window = OpenGenome(source, isLiveCreature);
  window.GetWindow()->Raise();
  return window;
}

void ShowGeneAt(PanelHost& window, std::size_t position) {
  const Genome* genome = window.GetGenome();
  const Gene* gene = genome ? genome->GetGene(position) : nullptr;
  if (!gene) return;
  const int mode = Preferences::GetOptions().geneCompareOpenMode;
  if (mode != kInEditor) {
    window.GoToGene(position);
    window.GetWindow()->Raise();
  }
  // In list mode the editor is still called when the gene has a dialog open already.
  if (mode != kInList || window.GetGeneDialogs().FindDialog(gene->uniqueId)) OpenGeneEditor(window, gene);
}

void OpenGenomeFileAtGene(const GenomeSource& source, bool isLiveCreature, std::size_t position) {
  PanelHost& window = OpenGenome(source, isLiveCreature);
  // A window that has just begun to load may not have the gene yet, so the position is only looked
  // up once loading is done.
  window.WhenLoaded([&window, position] { ShowGeneAt(window, position); });
}
