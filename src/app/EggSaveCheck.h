#pragma once
#include <string>

#include "game/GameTypes.h"

class Genome;
class wxWindow;

// An egg that waits in a running game, with a genome file of its own.
struct LiveEgg {
  GameType game = GameType::None;
  std::string moniker;
};

// Watches over one save into the genome of such an egg. Once it hatches, the file is the creature's genome,
// which its offspring inherit.
class EggSaveCheck {
 public:
  EggSaveCheck(wxWindow& window, LiveEgg egg) : m_window(window), m_egg(std::move(egg)) {}

  // Whether the genome may be saved now, after telling or asking the user where need be. Nothing is asked
  // twice.
  bool MayWrite(const Genome& genome, const std::string& path);
  // After it was saved: tells the user when the egg may have hatched meanwhile.
  void LookAgain();

 private:
  wxWindow& m_window;
  const LiveEgg m_egg;
  bool m_isStatusUnknown = false;  // and the user agreed
  bool m_isGenusChecked = false;
};
