/*
 * Keeps one instance of each game's facts and finds it by the first bytes of a file or by a name
 * in text; a miss gives null.
 */
#include "model/core/GameVersion.h"

#include "utils/LetterCase.h"

const std::array<const GameVersion*, 3>& GameVersionRegistry::Get() {
  static const C1GameVersion c1;
  static const C2GameVersion c2;
  static const C3GameVersion c3;
  static const std::array<const GameVersion*, 3> games{&c1, &c2, &c3};
  return games;
}

// The first game has an empty magic, so its files are known by the marker "gene" of their first
// gene. The texts must be equal, so a longer start finds nothing.
const GameVersion* GameVersionRegistry::FindByFileStart(std::string_view start) {
  for (const GameVersion* game : Get())
    if (start == (game->HasHeaderMagic() ? game->GetHeaderMagic() : "gene")) return game;
  return nullptr;
}

const GameVersion* FindGameVersion(std::string_view text) {
  const std::string lower = ToLowerAscii(text);
  const auto same = [&](const std::string& name) { return ToLowerAscii(name) == lower; };
  for (const GameVersion* game : GameVersionRegistry::Get())
    if (same(game->GetName()) || same(game->GetShortName()) || same(game->GetDnaLabel())) return game;
  return nullptr;
}
