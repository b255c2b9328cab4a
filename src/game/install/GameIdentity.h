#pragma once
#include <string>

#include "model/core/TargetGame.h"

// The name of the game that a machine.cfg describes, never empty.
std::string GetGameName(const std::string& machineConfigPath);

// The game whose rules hold for a genome of the Creatures 3 family: that of the installation it lies in. The
// genome of a live creature belongs to the running game.
TargetGame DetectEngineDialect(const std::string& genomePath, bool useRunningGame);
