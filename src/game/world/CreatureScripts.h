#pragma once
#include <string>

#include "game/world/WorldSnapshot.h"

// What can be done to a creature or an egg in a game of the Creatures 3 family.
enum class CreatureAction {
  Export,  // to a file of the game's; it leaves the world
  Hatch,
  Remove,
};

// The script gives "-1" when nobody has the moniker, "0" when it was done, and another number when the game
// refused it. Empty for a moniker that can't be one.
std::string GetActionScript(const CreatureInfo& item, CreatureAction action);
