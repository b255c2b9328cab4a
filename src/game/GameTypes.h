#pragma once
#include <string_view>

// The games that can be found and spoken to. C3 stands for all engines of its family: Creatures 3, Docking
// Station, Creatures Village, Playground and Adventures, Sea-Monkeys.
enum class GameType : int { None = -1, C1 = 1, C2 = 2, C3 = 3 };

constexpr GameType kGameTypes[] = {GameType::C1, GameType::C2, GameType::C3};

constexpr std::string_view GameTypeName(GameType game) {
  switch (game) {
    case GameType::C1:
      return "Creatures 1";
    case GameType::C2:
      return "Creatures 2";
    case GameType::C3:
      return "Creatures 3 / Docking Station";
    default:
      return "Unknown";
  }
}
