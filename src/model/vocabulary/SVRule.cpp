/*
 * Moves Creatures 3 rules between their 48 bytes, readable text and lists of differences. Reading
 * accepts any byte values and checks only the length; what the bytes mean matters later, when a
 * line is formatted or compared. There the opcode decides whether the operand counts at all, and
 * kOperandTypes tells how to read the value byte: as a variable, a chemical or a scaled constant.
 * Formatting, parsing and comparing share these two lookups, so a change to either shows in all of
 * them.
 */
#include "model/vocabulary/SVRule.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <iterator>

#include "model/vocabulary/FieldValueTexts.h"
#include "model/vocabulary/GameNames.h"
#include "model/vocabulary/NameTables.h"

namespace {

using enum SVRuleValueKind;

// Indexed by the operand byte, so the order is fixed. The long factors are 1/248 and its
// multiples: value 124 means 0.5, -0.5, 5 or 0.05 for operands 11 to 14, and plain 124 for operand
// 15.
constexpr SVRuleOperandType kOperandTypes[16] = {
    {},
    {Variable},
    {Variable, 8},
    {Variable},
    {Variable},
    {},
    {Chemical},
    {Chemical},
    {Chemical},
    {},
    {},
    {Constant, 0, 0.004032258064516129},
    {Constant, 0, -0.004032258064516129},
    {Constant, 0, 0.04032258064516129},
    {Constant, 0, 0.0004032258064516129},
    {Constant, 0, 1.0},
};
// Larger bytes are cut to this before scaling, so 250 and 255 both show as 1.0000 for operand 11.
constexpr int kLastConstant = 248;

std::string ConstantText(const SVRuleInstruction& instruction) {
  const int value = std::min<int>(instruction.value, kLastConstant);
  return " (" + FormatFixed(value * GetSVRuleOperandType(instruction.operand).factor, 4) + ")";
}

// Operand and value are ignored where the opcode takes none, so two "stop" lines with different
// leftover bytes are the same.
bool IsSameInstruction(const SVRuleInstruction& a, const SVRuleInstruction& b) {
  if (a.opcode != b.opcode) return false;
  return !SVRuleOpcodeTakesOperand(a.opcode) || (a.operand == b.operand && a.value == b.value);
}

}  // namespace

std::array<std::uint8_t, SVRule::kByteCount> SVRule::GetBytes() const {
  // Needs no initial value: 16 lines of 3 bytes fill all 48.
  std::array<std::uint8_t, kByteCount> bytes;
  auto out = bytes.begin();
  for (const SVRuleInstruction& line : lines) {
    *out++ = line.opcode;
    *out++ = line.operand;
    *out++ = line.value;
  }
  return bytes;
}

bool SVRule::ReadBodyBytes(std::span<const std::uint8_t> buffer, std::size_t& cursor) {
  // The first test keeps the unsigned subtraction from wrapping. Checking the whole length up
  // front is what leaves the rule and the cursor untouched on failure.
  if (cursor > buffer.size() || buffer.size() - cursor < kByteCount) return false;
  for (SVRuleInstruction& line : lines) {
    line = {buffer[cursor], buffer[cursor + 1], buffer[cursor + 2]};
    cursor += 3;
  }
  return true;
}

bool ReadBodyByte(std::span<const std::uint8_t> buffer, std::size_t& cursor, std::uint8_t& out) {
  if (cursor >= buffer.size()) return false;
  out = buffer[cursor++];
  return true;
}

std::vector<std::string> SVRule::ToLines(int game) const {
  std::vector<std::string> texts;
  texts.reserve(kLineCount);
  // Lines after a "stop" are listed too, so the result has 16 texts for any rule.
  for (const SVRuleInstruction& line : lines) texts.push_back(FormatSVRuleInstruction(line, game));
  return texts;
}

bool SVRule::IsEquivalent(const SVRule& other) const {
  return std::equal(lines.begin(), lines.end(), other.lines.begin(), IsSameInstruction);
}

std::string_view SVRuleOpcodeName(int opcode) {
  return NameAt(SVRuleOpcodeNames, opcode, "invalid");
}

std::string_view SVRuleOperandName(int operand) {
  return NameAt(SVRuleOperandNames, operand, "invalid");
}

// Unknown opcodes count as taking an operand, so their other two bytes matter in comparisons.
bool SVRuleOpcodeTakesOperand(int opcode) {
  // "stop", "no operation", "register as spare" and "Winner Takes All"
  return opcode != 0 && opcode != 30 && opcode != 31 && opcode != 42;
}

const SVRuleOperandType& GetSVRuleOperandType(int operand) {
  // Stands in for operands outside the table: no value and factor 0. Static, because a reference
  // to it is returned.
  static constexpr SVRuleOperandType kNone;
  return operand >= 0 && operand < static_cast<int>(std::size(kOperandTypes)) ? kOperandTypes[operand]
                                                                              : kNone;
}

std::string FormatOperandValue(int operand, int value) {
  const double factor = GetSVRuleOperandType(operand).factor;
  return FormatFixed(std::min(value, kLastConstant) * factor, factor == 1 ? 0 : 4);
}

// For constant operands (11 to 15) only: the others have factor 0, and the number is divided by
// the factor.
std::optional<std::uint8_t> ParseOperandValue(int operand, std::string_view text) {
  text.remove_prefix(std::min(text.find_first_not_of(" \t"), text.size()));
  // std::from_chars accepts a minus sign but no plus sign.
  if (text.starts_with('+')) text.remove_prefix(1);
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // Rejects trailing characters, spaces included, and the "inf" and "nan" that std::from_chars
  // reads as numbers.
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return std::nullopt;
  // Adding 0.5 before the cast rounds to the nearest byte. For operand 11, "0.5" gives 124.5 and
  // so 124, while "2" gives 496.5 and is held at 255.
  return static_cast<std::uint8_t>(
      std::clamp(number / GetSVRuleOperandType(operand).factor + 0.5, 0.0, 255.0));
}

std::string SVRuleVariableText(int operand, int value, int game) {
  // Neurons and dendrites share one list of names: value 2 is entry 2 for a neuron and entry 10
  // for a dendrite.
  return value > 7 ? "Invalid" : GetVariableName(GetSVRuleOperandType(operand).firstVariable + value, game);
}

std::string FormatSVRuleInstruction(const SVRuleInstruction& instruction, int game) {
  if (instruction.opcode >= SVRuleOpcodeNames.size()) {
    return "invalid_opcode(" + std::to_string(instruction.opcode) + ")";
  }
  std::string text(SVRuleOpcodeName(instruction.opcode));
  if (!SVRuleOpcodeTakesOperand(instruction.opcode)) return text;
  text += " ";
  if (instruction.operand >= SVRuleOperandNames.size()) {
    return text + "invalid_operand(" + std::to_string(instruction.operand) + ")";
  }
  text += SVRuleOperandName(instruction.operand);
  switch (GetSVRuleOperandType(instruction.operand).kind) {
    case NoValue:
      break;
    case Variable:
      text += " " + SVRuleVariableText(instruction.operand, instruction.value, game);
      break;
    case Chemical: {
      const std::string number = std::to_string(instruction.value);
      const std::string name = GetChemicalName(instruction.value, game);
      text += " " + name;
      // Without a name of its own a chemical goes by its number, which would otherwise appear
      // twice.
      if (name != number) text += " (" + number + ")";
      break;
    }
    case Constant:
      text += ConstantText(instruction);
      break;
  }
  return text;
}

std::string DescribeComparedInstruction(const SVRuleInstruction& instruction, int game) {
  std::string text(SVRuleOpcodeName(instruction.opcode));
  if (!SVRuleOpcodeTakesOperand(instruction.opcode)) return text;
  text += " ";
  text += SVRuleOperandName(instruction.operand);
  switch (GetSVRuleOperandType(instruction.operand).kind) {
    case NoValue:
      break;
    case Variable:
      text += "[" + std::to_string(instruction.value) + "]";
      break;
    case Chemical:
      text += ":" + GetChemicalName(instruction.value, game);
      break;
    case Constant:
      text += ConstantText(instruction);
      break;
  }
  return text;
}

// Skips lines by the same test as IsEquivalent, so the result is empty exactly when that returns
// true. Line numbers start at 1.
std::vector<FieldDifference> CompareSVRules(const SVRule& left, const SVRule& right, int game) {
  std::vector<FieldDifference> differences;
  for (std::size_t i = 0; i < SVRule::kLineCount; ++i) {
    if (IsSameInstruction(left.lines[i], right.lines[i])) continue;
    differences.push_back(FieldDifference::Compared("Line " + std::to_string(i + 1),
                                                    DescribeComparedInstruction(left.lines[i], game),
                                                    DescribeComparedInstruction(right.lines[i], game)));
  }
  return differences;
}
