#include "model/core/GameVersion.h"

#include <algorithm>

const std::array<const GameVersion*, 3>& GameVersionRegistry::Get() {
  static const C1GameVersion c1;
  static const C2GameVersion c2;
  static const C3GameVersion c3;
  static const std::array<const GameVersion*, 3> games{&c1, &c2, &c3};
  return games;
}

const GameVersion* FindGameVersion(std::string_view text) {
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c; };
  const auto same = [&](const std::string& name) {
    return std::equal(name.begin(), name.end(), text.begin(), text.end(),
                      [&](char a, char b) { return lower(a) == lower(b); });
  };
  for (const GameVersion* game : GameVersionRegistry::Get())
    if (same(game->GetName()) || same(game->GetShortName()) || same(game->GetDnaLabel())) return game;
  return nullptr;
}
