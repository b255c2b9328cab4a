#pragma once
#include <string>

#include "game/world/WorldSnapshot.h"

// How the world map calls a creature or an egg.

std::string GetKindWord(const CreatureInfo& item);     // "egg"
std::string GetDisplayName(const CreatureInfo& item);  // its name, else its moniker
std::string GetShortLabel(const CreatureInfo& item);   // "egg 001-leaf-..."
std::string GetListText(const CreatureInfo& item);     // a line in a list of all
std::string GetDescription(const CreatureInfo& item);  // some lines
std::string GetReadableMoniker(const CreatureInfo& item);
