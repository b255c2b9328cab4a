/*
 * Patches two cot scripts by replacing commands in them, and tells a patched one by a command that
 * the patch puts in.
 */
#include "game/caos/CotScripts.h"

#include "game/caos/CaosWords.h"

bool IsEggDropScriptPatched(std::string_view source) {
  return FindCommand(source, "setv va17 ov90").has_value();
}

bool IsHatchScriptPatched(std::string_view source) {
  return FindCommand(source, "setv va80 _p2_").has_value();
}

std::optional<std::string> PatchEggDropScript(std::string_view source) {
  const auto patched = ReplaceCommand(source, "seta va16 targ",
                                      "doif ov91 ne 0 setv va00 ov91 endi setv va17 ov90 seta va16 targ");
  if (!patched) return std::nullopt;
  // Sends the va17 that the first replacement sets, so nothing is returned unless both commands
  // were found.
  return ReplaceCommand(*patched, "mesg wrt+ targ 256 va00 0 0", "mesg wrt+ targ 256 va00 va17 0");
}

// The new text still holds the replaced command, so patching twice would add the test twice.
std::optional<std::string> PatchHatchScript(std::string_view source) {
  return ReplaceCommand(source, "newc 4 targ 1 va80 _p1_",
                        "doif _p2_ ne 0 setv va80 _p2_ endi newc 4 targ 1 va80 _p1_");
}
