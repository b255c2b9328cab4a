#pragma once
#include <wx/bitmap.h>

class PanelHost;
struct ChromosomePicture;

// Shows the open genome's bytes as chromosomes in a window that stays open beside the main window, or brings
// that window to the front. Tells the user when there are no genes.
void ShowChromosomeMap(PanelHost& host);

wxBitmap MakeBitmap(const ChromosomePicture& picture);
