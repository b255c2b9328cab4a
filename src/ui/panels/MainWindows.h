#pragma once
#include <cstddef>
#include <functional>
#include <vector>

#include "model/formats/GenomeFile.h"

class PanelHost;

// The main windows, for windows that can stand without one.

std::vector<PanelHost*> GetMainWindows();  // the open ones, in the order of their creation
PanelHost* FindMainWindow(int number);     // null when it has closed; numbers are never used twice
PanelHost* FindLastActiveMainWindow();     // null when none is open
PanelHost* FindMainWindow(const GenomeSource& source);  // that shows the genome, or is about to; may be null

// Brings the window that shows the genome to the front, or opens it in an empty one, else in a new one. It
// may still be loading: PanelHost::WhenLoaded. A live creature's genome is protected from Save.
PanelHost& OpenGenomeWindow(const GenomeSource& source, bool isLiveCreature);

// Shows a gene as the user chose for comparisons: in the gene list, in its editor, or in both.
void ShowGeneAt(PanelHost& window, std::size_t position);
// The same in the window of OpenGenomeWindow, which comes to the front only where the gene list is shown.
void OpenGenomeFileAtGene(const GenomeSource& source, bool isLiveCreature, std::size_t position);

// Filled by the application, or by a test.
struct MainWindowAccess {
  std::function<std::vector<PanelHost*>()> getOpen;
  std::function<PanelHost&()> openEmpty;
};
void SetMainWindows(MainWindowAccess access);
// Told by a main window that becomes the active one.
void NoteActiveMainWindow(int number);
