#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "model/core/FieldDifference.h"

struct SVRuleInstruction {
  std::uint8_t opcode = 0;
  std::uint8_t operand = 0;  // operand type
  std::uint8_t value = 0;

  bool operator==(const SVRuleInstruction&) const = default;
};

// A program that Creatures 3 runs on each neuron or dendrite. Any 48 bytes are a rule; opcode 0 ends it.
struct SVRule {
  static constexpr std::size_t kLineCount = 16;
  static constexpr std::size_t kByteCount = 48;

  std::array<SVRuleInstruction, kLineCount> lines;

  std::array<std::uint8_t, kByteCount> GetBytes() const;
  // False, with nothing changed, when fewer than 48 bytes are left.
  bool ReadBodyBytes(std::span<const std::uint8_t> buffer, std::size_t& cursor);

  std::vector<std::string> ToLines(int game) const;
  // Whether the game would run both alike: bytes of operands that an opcode doesn't take don't count.
  bool IsEquivalent(const SVRule& other) const;

  bool operator==(const SVRule&) const = default;
};

// The next byte of a body image; false, with nothing changed, at its end.
bool ReadBodyByte(std::span<const std::uint8_t> buffer, std::size_t& cursor, std::uint8_t& out);

std::string_view SVRuleOpcodeName(int opcode);
std::string_view SVRuleOperandName(int operand);
bool SVRuleOpcodeTakesOperand(int opcode);

// Game 0 means none: chemicals and variables then go by their numbers.
std::string FormatSVRuleInstruction(const SVRuleInstruction& instruction, int game);

// "Line 5" and so on for the lines that aren't equivalent.
std::vector<FieldDifference> CompareSVRules(const SVRule& left, const SVRule& right, int game);
