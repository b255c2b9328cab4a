#pragma once
#include "game/GameTypes.h"

class PanelHost;

// A new map of the world of a running game, with its creatures and eggs. It belongs to a main window.
void ShowWorldMap(PanelHost& host, GameType game);
