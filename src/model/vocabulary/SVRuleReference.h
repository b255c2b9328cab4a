#pragma once
#include <span>
#include <string_view>
#include <vector>

// What users read about the parts of state-variable rules: constant texts.

struct OpcodeReferenceEntry {
  int number;
  std::string_view category;
  std::string_view description;
};

// An operand, a variable, or a token of a Creatures 1 or 2 rule.
struct RuleReferenceEntry {
  int number;
  std::string_view name;
  std::string_view description;
};

// Of Creatures 3. Opcodes stand grouped by category and have the names of SVRuleOpcodeNames.
std::span<const OpcodeReferenceEntry> OpcodeReferenceTable();
std::span<const RuleReferenceEntry> OperandReferenceTable();
std::span<const RuleReferenceEntry> NeuronStateVariableTable();
std::span<const RuleReferenceEntry> DendriteStateVariableTable();

// The tokens that Creatures 1 or 2 knows, by their number in that game.
std::vector<RuleReferenceEntry> GetC1C2OperandReference(int game);
std::vector<RuleReferenceEntry> GetC1C2OpcodeReference(int game);
