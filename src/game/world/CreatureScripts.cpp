/*
 * Builds a CAOS script that goes through the eggs or creatures, keeps the one with the right
 * moniker in va10 and acts on it only after the loop. va01 starts at -1 and is put out last, so it
 * stays -1 without a match.
 */
#include "game/world/CreatureScripts.h"

#include "game/caos/CaosText.h"
#include "game/install/GameFiles.h"

namespace {

// Each body must set va01, or a finished action would still report -1.
std::string GetBody(CreatureAction action) {
  switch (action) {
    case CreatureAction::Export:
      return "  sets name \"Pray Extra Moniker\" gtos 0\n  setv va01 pray expo \"DSEX\"\n";
    case CreatureAction::Hatch:
      return "  pose 3\n  tick 1\n  setv va01 0\n";
    default:
      return "  kill targ\n  setv va01 0\n";
  }
}

}  // namespace

std::string GetActionScript(const CreatureInfo& item, CreatureAction action) {
  if (!IsPlainFileName(item.moniker)) return {};
  return std::string("setv va01 -1\nseta va10 null\n") + (item.isEgg ? "enum 3 4 0\n" : "enum 4 0 0\n") +
         "  sets va00 gtos " + (item.isEgg ? "1" : "0") + "\n  doif va00 = " + CaosQuote(item.moniker) +
         "\n    seta va10 targ\n  endi\nnext\ndoif va10 <> null\n  targ va10\n" + GetBody(action) +
         "endi\noutv va01\n";
}
