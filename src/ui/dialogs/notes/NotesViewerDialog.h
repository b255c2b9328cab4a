#pragma once

class PanelHost;

// Lists all notes of the open genome in a window that stays open beside the main window, or tells the user
// that there are no genes. It goes with the main window's other children when the genome does.
void ShowNotesViewer(PanelHost& host);
