#pragma once
#include <string>
#include <string_view>

#include "game/GameTypes.h"
#include "game/caos/ScriptRunner.h"
#include "game/world/WorldSnapshot.h"

// Reads the whole world of a running game. The Creatures 3 family has metarooms of its own, which are left
// out unless `showHidden`. On failure `error` says why.
bool ReadWorld(GameType game, const ScriptRunner& run, bool showHidden, WorldSnapshot& world,
               std::string& error);

// The question to the Creatures 3 family, and what its answer means.
std::string GetWorldScript();
bool ParseWorldReply(std::string_view reply, bool showHidden, WorldSnapshot& world, std::string& error);

// Metarooms without an order of their own stand behind the others, by number.
inline long GetUnorderedKey(const MetaroomInfo& metaroom) {
  return metaroom.id + 1'000'000L;
}
