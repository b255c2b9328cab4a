#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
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

// What the value byte of an instruction means, by its operand type.
enum class SVRuleValueKind { NoValue, Variable, Chemical, Constant };

struct SVRuleOperandType {
  SVRuleValueKind kind = SVRuleValueKind::NoValue;
  int firstVariable = 0;  // 0 for those of neurons, 8 for those of dendrites
  double factor = 0;      // of a constant
};
const SVRuleOperandType& GetSVRuleOperandType(int operand);

// The byte of a constant as editors show it: "0.5000", or "12" for an integer. From 248 on all are alike.
std::string FormatOperandValue(int operand, int value);
// The nearest byte; nothing for a text that is no number.
std::optional<std::uint8_t> ParseOperandValue(int operand, std::string_view text);

// Game 0 means none: chemicals and variables then go by their numbers.
std::string SVRuleVariableText(int operand, int value, int game);  // "Invalid" above 7
std::string FormatSVRuleInstruction(const SVRuleInstruction& instruction, int game);

// Shorter, for comparisons: variables go by number.
std::string DescribeComparedInstruction(const SVRuleInstruction& instruction, int game);

// "Line 5" and so on for the lines that aren't equivalent.
std::vector<FieldDifference> CompareSVRules(const SVRule& left, const SVRule& right, int game);
