#pragma once

class PanelHost;
class wxMenu;

// Lists the host's open gene editors in its "Genes" menu, behind "Close All Gene Windows" and the separator
// that stand there first. The menu itself brings the chosen editor to the front. Call it whenever an editor
// opens, closes or gets another title; it changes the menu only where it must.
void FillGenesMenu(PanelHost& host, wxMenu& menu);

// Closes the open gene editors without asking.
void CloseAllGeneWindows(PanelHost& host);
