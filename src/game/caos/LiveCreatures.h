#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/GameTypes.h"
#include "game/caos/ScriptRunner.h"

struct LiveCreature {
  std::string moniker;
  std::string name;
  std::string mother;  // monikers, empty when the game names none
  std::string father;
};

// Who lives in a running game, in its own order.
struct LiveCreatures {
  std::vector<LiveCreature> creatures;
  std::string worldName;  // only of the Creatures 3 family, whose worlds have folders of their own
};

LiveCreatures ReadLiveCreatures(GameType game, const ScriptRunner& run);
