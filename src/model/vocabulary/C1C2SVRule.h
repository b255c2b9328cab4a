#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// A rule of a Creatures 1 or 2 brain lobe: a string of tokens that the first 0 ends.
struct C1C2SVRule {
  std::vector<std::uint8_t> bytes = std::vector<std::uint8_t>(12);
  int game = 2;

  static constexpr std::size_t ByteCount(int game) { return game == 1 ? 8 : 12; }

  // Takes the length of the game: bytes are added as 0 or dropped.
  void SetGameVersion(int newGame);
  // "state:PLUS:output"
  std::string ToText() const;

  bool operator==(const C1C2SVRule&) const = default;
};

std::string C1C2SVRuleTokenName(int token, int game);
// How many of the following tokens belong to a token.
int C1C2SVRuleOperandCount(int token, int game);
