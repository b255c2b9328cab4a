#pragma once

class PanelHost;

// Shows the genetic errors of the host's genome, modally. Does nothing when there are none.
void ShowGeneticErrorsDialog(PanelHost& host);
