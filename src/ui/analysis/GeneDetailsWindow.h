#pragma once

class PanelHost;

// Lists every field of every gene of the open genome, as they are now, in a window of its own. Tells the user
// when there are no genes.
void ShowAllGeneDetails(PanelHost& host);
