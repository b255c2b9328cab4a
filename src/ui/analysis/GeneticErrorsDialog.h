#pragma once
#include "model/core/TargetGame.h"

class PanelHost;

// Shows the genetic errors of the host's genome, modally. Does nothing when there are none.
void ShowGeneticErrorsDialog(PanelHost& host);

// Judges the host's genome for another game. All its windows follow.
void ChangeTargetGame(PanelHost& host, TargetGame game);
