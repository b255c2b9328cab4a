#pragma once
#include <cstddef>
#include <vector>

class PanelHost;

// What main windows ask of the gene library. Its window belongs to none of them: it works for the one that
// opened it last or, when that has closed, for the one that was active last.

void ShowGeneLibrary(PanelHost& host);
// Asks for a name, and whether to take the genes along that these need.
void AddGenesToLibrary(PanelHost& host, const std::vector<std::size_t>& positions);
// Reads the folder again, also for the open window.
void RefreshGeneLibrary();
// Together with the last main window.
void CloseGeneLibrary();
