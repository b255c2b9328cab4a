/*
 * Writes the token bytes of a lobe rule as text. Tokens below 22 mean the same in both games, and
 * later ones are looked up in the table of the rule's game. ToText walks the bytes and uses the
 * operand counts to tell a 0 that ends the rule from a 0 that fills an operand's place.
 */
#include "model/vocabulary/C1C2SVRule.h"

#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/NameTables.h"

namespace {

// Equals the number of shared names, 0 to 21. It is subtracted from a token to index the game's
// own table, so the two must change together.
constexpr int kFirstOwnToken = 22;
constexpr auto kSharedTokens = MakeNames(
    "<end>", "0", "1", "64", "255", "chem 0", "chem 1", "chem 2", "chem 3", "state", "output", "threshold",
    "type 0", "type 1", "anded 0", "anded 1", "input", "conduct", "susceptibility", "STW", "LTW", "strength");
// From token 22 on.
constexpr auto kC1Tokens =
    MakeNames("TRUE", "PLUS", "MINUS", "TIMES", "INCR", "DECR", "UNUSEDOP1", "UNUSEDOP2", "<ERROR>");
constexpr auto kC2Tokens =
    MakeNames("32", "128", "random constant", "chem 4", "chem 5", "leak in charge", "leak out charge",
              "current den source leak in", "TRUE", "PLUS", "MINUS", "TIMES", "INCREASE", "DECREASE", "FALSE",
              "multiply", "average", "move towards", "random", "current den source leak out", "times add",
              "multiply add", "minimum", "maximum", "<ERROR>");

}  // namespace

void C1C2SVRule::SetGameVersion(int newGame) {
  game = newGame;
  bytes.resize(ByteCount(newGame));
}

std::string C1C2SVRuleTokenName(int token, int game) {
  if (token < kFirstOwnToken) return std::string(NameAt(kSharedTokens, token));
  const NameList own = game == 1 ? NameList(kC1Tokens) : NameList(kC2Tokens);
  const std::string_view name = NameAt(own, token - kFirstOwnToken);
  // The last name closes the table of Creatures 2 itself.
  if (!name.empty() && (game == 1 || game == 2 || token < 46)) return std::string(name);
  return "0x" + FormatHexByte(token);
}

int C1C2SVRuleOperandCount(int token, int game) {
  // In Creatures 1 these are PLUS, MINUS and TIMES.
  if (game == 1) return token >= 23 && token <= 25 ? 1 : 0;
  switch (token) {
    // 31 to 33 are PLUS, MINUS and TIMES, 37 and 38 multiply and average, 44 and 45 minimum and
    // maximum.
    case 31:
    case 32:
    case 33:
    case 37:
    case 38:
    case 44:
    case 45:
      return 1;
    // Move towards, random, times add and multiply add.
    case 39:
    case 40:
    case 42:
    case 43:
      return 2;
    default:
      return 0;
  }
}

std::string C1C2SVRule::ToText() const {
  if (bytes.empty() || bytes[0] == 0) return "(empty)";
  std::string text;
  int pendingOperands = 0;
  for (std::size_t i = 0; i < bytes.size(); ++i) {
    const int token = bytes[i];
    // In Creatures 2 the bytes 31, 0, 0 give "PLUS:<blank>": the first 0 is the operand that PLUS
    // awaits, the second ends the rule.
    if (token == 0 && pendingOperands == 0) break;
    // A Creatures 2 rule reads as two halves.
    if (i > 0) text += game == 2 && i == 6 ? " | " : ":";
    text += token == 0 ? "<blank>" : C1C2SVRuleTokenName(token, game);
    // An operand only uses up a pending place. Its own operand count is ignored, even if its value
    // is that of an operator.
    pendingOperands = pendingOperands > 0 ? pendingOperands - 1 : C1C2SVRuleOperandCount(token, game);
  }
  return text;
}
