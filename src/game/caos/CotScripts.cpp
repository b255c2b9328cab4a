#include "game/caos/CotScripts.h"

#include <algorithm>

#include "utils/LetterCase.h"

namespace {

constexpr std::string_view kSpaces = " \t\n\v\f\r";

std::string_view TakeWord(std::string_view& text) {
  text.remove_prefix(std::min(text.find_first_not_of(kSpaces), text.size()));
  const std::string_view word = text.substr(0, text.find_first_of(kSpaces));
  text.remove_prefix(word.size());
  return word;
}

// The length of a command at the start of the text, 0 when another one stands there.
std::size_t MatchCommand(std::string_view text, std::string_view command) {
  std::string_view rest = text;
  while (!command.empty())
    if (ToLowerAscii(TakeWord(rest)) != TakeWord(command)) return 0;
  return text.size() - rest.size();
}

// Replaces the first place of a command, whatever its letter case and the spaces between its words.
std::optional<std::string> ReplaceCommand(std::string_view source, std::string_view command,
                                          std::string_view replacement) {
  for (std::size_t start = 0; start < source.size(); ++start) {
    start = source.find_first_not_of(kSpaces, start);
    if (start == std::string_view::npos) break;
    if (const std::size_t length = MatchCommand(source.substr(start), command))
      return std::string(source.substr(0, start)).append(replacement).append(source.substr(start + length));
    start = std::min(source.find_first_of(kSpaces, start), source.size());
  }
  return std::nullopt;
}

}  // namespace

bool IsEggDropScriptPatched(std::string_view source) {
  return ReplaceCommand(source, "setv va17 ov90", {}).has_value();
}

bool IsHatchScriptPatched(std::string_view source) {
  return ReplaceCommand(source, "setv va80 _p2_", {}).has_value();
}

std::optional<std::string> PatchEggDropScript(std::string_view source) {
  const auto patched = ReplaceCommand(source, "seta va16 targ",
                                      "doif ov91 ne 0 setv va00 ov91 endi setv va17 ov90 seta va16 targ");
  if (!patched) return std::nullopt;
  return ReplaceCommand(*patched, "mesg wrt+ targ 256 va00 0 0", "mesg wrt+ targ 256 va00 va17 0");
}

std::optional<std::string> PatchHatchScript(std::string_view source) {
  return ReplaceCommand(source, "newc 4 targ 1 va80 _p1_",
                        "doif _p2_ ne 0 setv va80 _p2_ endi newc 4 targ 1 va80 _p1_");
}
