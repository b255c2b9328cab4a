/*
 * Holds the help texts for the rule languages of the three games and hands them out as tables. The
 * Creatures 3 tables never change, so callers get views straight into them. Creatures 1 and 2
 * share one table of operands and one of opcodes, from which a list is built for the game asked
 * for, with rows left out and opcodes renumbered for Creatures 1. A number means something only
 * together with its game: 30 does nothing in Creatures 3 but is TRUE in Creatures 2. Nothing here
 * runs a rule, so the texts have to be kept in step with the code that names and formats
 * instructions.
 */
#include "model/vocabulary/SVRuleReference.h"

namespace {

constexpr OpcodeReferenceEntry kOpcodes[] = {
    {0, "Control Flow", "Stop processing this rule immediately. Any remaining instructions are skipped."},
    {30, "Control Flow", "Leave this instruction slot unused and continue to the next one."},
    {1, "Memory & Storage", "Set the operand to zero."},
    {2, "Memory & Storage", "Copy the accumulator into the operand."},
    {3, "Memory & Storage", "Copy the operand into the accumulator."},
    {31, "Memory & Storage",
     "Mark this neuron as the 'spare' neuron for winner-takes-all competition. Used in decision and "
     "attention lobes."},
    {4, "Comparison", "Skip next instruction unless accumulator equals the operand."},
    {5, "Comparison", "Skip next instruction unless accumulator differs from the operand."},
    {6, "Comparison", "Skip next instruction unless accumulator is greater than the operand."},
    {7, "Comparison", "Skip next instruction unless accumulator is less than the operand."},
    {8, "Comparison", "Skip next instruction unless accumulator is greater than or equal to the operand."},
    {9, "Comparison", "Skip next instruction unless accumulator is less than or equal to the operand."},
    {10, "Comparison", "Skip next instruction unless the operand equals zero."},
    {11, "Comparison", "Skip next instruction unless the operand is other than zero."},
    {12, "Comparison", "Skip next instruction unless the operand is positive."},
    {13, "Comparison", "Skip next instruction unless the operand is negative."},
    {14, "Comparison", "Skip next instruction unless the operand is zero or positive."},
    {15, "Comparison", "Skip next instruction unless the operand is zero or negative."},
    {16, "Basic Math", "Add the operand to the accumulator."},
    {17, "Basic Math", "Subtract the operand from the accumulator (result = accumulator - operand)."},
    {18, "Basic Math", "Subtract the accumulator from the operand (result = operand - accumulator)."},
    {19, "Basic Math", "Multiply the accumulator by the operand."},
    {20, "Basic Math",
     "Divide the accumulator by the operand. If the operand is zero, leave the accumulator unchanged."},
    {21, "Basic Math",
     "Divide the operand by the accumulator. If the accumulator is zero, leave it unchanged."},
    {22, "Basic Math", "Set the accumulator to the smaller of itself and the operand."},
    {23, "Basic Math", "Set the accumulator to the larger of itself and the operand."},
    {26, "Basic Math", "Copy the operand into the accumulator with its sign reversed."},
    {27, "Basic Math", "Copy the operand into the accumulator without its sign."},
    {28, "Basic Math",
     "Set the accumulator to how far it is from the operand. The result is never negative."},
    {29, "Basic Math", "Subtract the accumulator from the operand (same as opcode 18)."},
    {24, "Smoothing",
     "Set how fast 'tend to' operations happen (0.0 = no change, 1.0 = instant). Always uses the absolute "
     "value."},
    {25, "Smoothing",
     "Gradually move the accumulator towards the operand at the tend rate. Like smoothing or momentum."},
    {35, "Smoothing",
     "Blend accumulator and operand, store in the operand. WARNING: This has a bug - the formula is "
     "backwards."},
    {32, "Range Limiting", "Force the operand to be between 0 and 1, store result in accumulator."},
    {33, "Range Limiting", "Force the operand to be between -1 and 1, store result in accumulator."},
    {34, "Range Limiting",
     "Add the accumulator to the operand and store back in the operand (clamped to [-1, 1])."},
    {45, "Range Limiting", "Store the absolute value of the accumulator in the operand (clamped to [0, 1])."},
    {36, "Neuron State",
     "If the neuron's input is below the threshold (operand), zero it out. Filters weak signals."},
    {37, "Neuron State", "Set the relaxation rate. Unlike opcode 24, this does NOT take the absolute value."},
    {38, "Neuron State",
     "Let the neuron's state relax towards this level (operand). 'Leakage Rate' sets how fast."},
    {39, "Neuron State",
     "Multiply the neuron's input by the operand (0-1 scale). Lower values weaken all signals alike."},
    {40, "Neuron State",
     "Set how much of its previous state the neuron keeps when new input arrives (0 = nothing, 1 = "
     "everything)."},
    {41, "Neuron State",
     "Add random noise to the neuron's state. Operand controls how much noise (0-1 scale)."},
    {42, "Neuron State", "Competition: if this neuron's state >= spare neuron's state, this neuron wins."},
    {43, "Connection Learning",
     "Set how fast short-term weights move toward long-term weights. Uses absolute value of operand."},
    {44, "Connection Learning",
     "Set how fast long-term weights move toward short-term weights, and perform the weight adjustment "
     "calculation. Uses the operand as given: a negative rate moves long-term weights away from short-term "
     "weights."},
    {50, "Connection Learning",
     "Divide accumulator by operand, add the result to the neuron's input. Does nothing if operand is zero."},
    {51, "Connection Learning", "Multiply accumulator by operand, add the result to the neuron's input."},
    {57, "Reinforcement",
     "Set the threshold for reward learning. Connections only learn from rewards above this level."},
    {58, "Reinforcement", "Set how strongly rewards change the connections that learn from them."},
    {59, "Reinforcement", "Specify which chemical (0-255) is used to trigger reward learning."},
    {60, "Reinforcement",
     "Set the threshold for punishment learning. Connections only learn from punishments above this level."},
    {61, "Reinforcement", "Set how strongly punishments change the connections that learn from them."},
    {62, "Reinforcement", "Specify which chemical (0-255) is used to trigger punishment learning."},
    {46, "Advanced Control", "Stop processing this rule if the operand equals zero."},
    {47, "Advanced Control", "Stop processing this rule if the operand is other than zero."},
    {48, "Advanced Control",
     "If accumulator is zero, jump forward to the instruction number specified by operand. A line at or "
     "before this one is ignored; a line past 16 ends the rule."},
    {49, "Advanced Control",
     "If accumulator is non-zero, jump forward to the instruction number specified by operand. A line at or "
     "before this one is ignored; a line past 16 ends the rule."},
    {52, "Advanced Control",
     "Always jump forward to the instruction number specified by operand. A line at or before this one is "
     "ignored; a line past 16 ends the rule."},
    {53, "Advanced Control", "Stop processing this rule if accumulator is less than the operand."},
    {54, "Advanced Control", "Stop processing this rule if accumulator is greater than the operand."},
    {55, "Advanced Control",
     "Stop processing this rule if accumulator is less than or equal to the operand."},
    {56, "Advanced Control",
     "Stop processing this rule if accumulator is greater than or equal to the operand."},
    {67, "Advanced Control",
     "If accumulator is negative, jump forward to the instruction number specified by operand. A line at or "
     "before this one is ignored; a line past 16 ends the rule."},
    {68, "Advanced Control",
     "If accumulator is positive, jump forward to the instruction number specified by operand. A line at or "
     "before this one is ignored; a line past 16 ends the rule."},
    {63, "Variable Preservation",
     "Save a neuron variable (specified by operand value) into variable slot 4 for safekeeping."},
    {64, "Variable Preservation",
     "Restore a neuron variable (specified by operand value) from variable slot 4."},
    {65, "Variable Preservation",
     "Save a spare neuron variable (specified by operand value) into its variable slot 4."},
    {66, "Variable Preservation",
     "Restore a spare neuron variable (specified by operand value) from its variable slot 4."},
};

// Here the place of a row is its number, 0 to 15, and the order matches kOperandTypes in
// SVRule.cpp, which decides how the value byte is read. A change to one table needs a look at the
// other. The ranges in the texts follow from the factors there and the cut at 248: the byte 248
// gives 1.0 for "value", -1.0 for "negative value", 10.0 for "value x 10", 0.1 for "value / 10"
// and 248 for "value integer". Operands 0, 5, 9 and 10 make no use of the value byte.
constexpr RuleReferenceEntry kOperands[] = {
    {0, "accumulator", "Use the current accumulator value. Useful for opcodes that only need one operand."},
    {1, "input neuron",
     "Read one of the 8 state variables (0-7) from the source neuron sending signals into this dendrite."},
    {2, "dendrite",
     "Read one of the 8 variables (0-7) from the current dendrite, such as connection weights."},
    {3, "neuron", "Read one of the 8 state variables (0-7) from the current neuron being processed."},
    {4, "spare neuron",
     "Read one of the 8 state variables (0-7) from the spare neuron. Used with winner-takes-all "
     "competition."},
    {5, "random", "Get a random value between 0.0 and 1.0. Useful for adding unpredictability or noise."},
    {6, "source chemical",
     "Read a chemical level, offset by the source neuron's ID. Different source neurons access different "
     "chemicals."},
    {7, "chemical",
     "Read a specific chemical level (0-255). Direct access to any chemical in the creature's bloodstream."},
    {8, "destination chemical",
     "Read a chemical level, offset by the destination neuron's ID. Different destination neurons access "
     "different chemicals."},
    {9, "zero", "The constant 0.0."},
    {10, "one", "The constant 1.0."},
    {11, "value",
     "A constant you specify, ranging from 0.0 to 1.0. Use for thresholds, rates, and other parameters."},
    {12, "negative value", "A negative constant you specify, ranging from -1.0 to 0.0."},
    {13, "value x 10",
     "A constant scaled up 10x, ranging from 0.0 to 10.0. Useful when you need values greater than 1."},
    {14, "value / 10", "A constant scaled down 10x, ranging from 0.0 to 0.1. Useful for very small values."},
    {15, "value integer",
     "An integer constant from 0 to 248. Used with goto opcodes to specify line numbers."},
};

// These describe the value byte for operands 1, 3 and 4, which all read a neuron: the source, the
// current one or the spare one. The numbers end at 7 because SVRuleVariableText calls anything
// above that "Invalid". Variable 4 is the one to watch when writing a rule: opcodes 63 and 65 save
// into it, so whatever the rule kept there before is overwritten.
constexpr RuleReferenceEntry kNeuronVariables[] = {
    {0, "State", "The neuron's main activation level."},
    {1, "Input", "The accumulated input to the neuron before it's processed. Think of it as 'raw stimulus'."},
    {2, "Output", "The value the neuron sends out to other neurons through its connections."},
    {3, "Variable 3", "General-purpose storage. Use for temporary calculations or custom behavior."},
    {4, "Variable 4", "General-purpose storage. Also used by preserve/restore opcodes (63-66)."},
    {5, "Variable 5", "General-purpose storage. Use for temporary calculations or custom behavior."},
    {6, "Variable 6", "General-purpose storage. Use for temporary calculations or custom behavior."},
    {7, "NGF",
     "Neural Growth Factor. Controls whether dendrites migrate to/from this neuron. Higher values attract "
     "connections."},
};

// These describe the value byte for operand 2. They count from 0 again, although
// SVRuleVariableText adds 8 before it looks up a dendrite's name: "Strength" is 7 here and 15
// there. A variable number alone is therefore ambiguous, and the operand has to decide which of
// the two tables applies. The two weights are what opcodes 43 and 44 move towards each other, each
// at a rate of its own.
constexpr RuleReferenceEntry kDendriteVariables[] = {
    {0, "Short-Term Weight", "The connection's current strength. Changes quickly based on learning."},
    {1, "Long-Term Weight", "The connection's stable strength. Changes slowly. Think of it as 'memory'."},
    {2, "Variable 2", "General-purpose storage. Use for custom connection behavior."},
    {3, "Variable 3", "General-purpose storage. Use for custom connection behavior."},
    {4, "Variable 4", "General-purpose storage. Use for custom connection behavior."},
    {5, "Variable 5", "General-purpose storage. Use for custom connection behavior."},
    {6, "Variable 6", "General-purpose storage. Use for custom connection behavior."},
    {7, "Strength", "How 'permanent' this connection is. Higher values make it resist migration/deletion."},
};

// Creatures 1 has those up to 21.
constexpr RuleReferenceEntry kC1C2Operands[] = {
    {1, "0 (constant)", "Always zero. Useful for resetting the accumulator."},
    {2, "1 (constant)", "Always one."},
    {3, "64 (constant)", "The constant 64 (quarter of full range)."},
    {4, "255 (constant)", "The constant 255 (maximum value). Useful for 'always true' tests."},
    {22, "32 (constant)", "The constant 32."},
    {23, "128 (constant)", "The constant 128 (half of full range)."},
    {24, "random constant",
     "A random value (0-255) generated once per SVRule evaluation. Stays the same within a single rule "
     "computation. Updated by the 'random' opcode."},
    {5, "chem 0",
     "Current value of the lobe's chemical receptor locus 0. Attach a receptor to this locus to allow "
     "chemistry to influence brain rules."},
    {6, "chem 1", "Current value of the lobe's chemical receptor locus 1."},
    {7, "chem 2", "Current value of the lobe's chemical receptor locus 2."},
    {8, "chem 3", "Current value of the lobe's chemical receptor locus 3."},
    {25, "chem 4", "Current value of the lobe's chemical receptor locus 4."},
    {26, "chem 5", "Current value of the lobe's chemical receptor locus 5."},
    {9, "state",
     "The neuron's current internal state. Accumulates over time based on inputs and the state rule."},
    {10, "output",
     "The neuron's current output (state minus threshold, or zero if below threshold). This is what "
     "downstream neurons see via dendrites."},
    {11, "threshold",
     "The neuron's firing threshold (from the lobe's CellType gene). The neuron only produces output when "
     "state exceeds this."},
    {12, "type 0",
     "Total signal from all type 0 dendrites: the sum of (source output * short-term weight / 256), clamped "
     "to 0-255, then multiplied by the lobe's input gain / 256."},
    {13, "type 1",
     "Total signal from all type 1 dendrites: the sum of (source output * short-term weight / 256), clamped "
     "to 0-255, then multiplied by the lobe's input gain / 256."},
    {14, "anded 0",
     "Same as type 0, but zero if ANY type 0 dendrite's source was not firing. All-or-nothing: every source "
     "must be active."},
    {15, "anded 1", "Same as type 1, but zero if ANY type 1 dendrite's source was not firing."},
    {16, "input",
     "The input signal from the dendrite currently being processed: its source neuron's output."},
    {17, "conduct",
     "Conductance of the current dendrite (0-255). Measures how close the dendrite is to its home position. "
     "255 = very short/nearby, 0 = very long/distant."},
    {18, "susceptibility",
     "The current dendrite's susceptibility to reinforcement. Higher values mean the dendrite is more "
     "responsive to reward/punishment chemicals."},
    {19, "STW",
     "Short-term weight of the current dendrite. Changes rapidly during learning. Represents "
     "recent/temporary synaptic strength."},
    {20, "LTW",
     "Long-term weight of the current dendrite. Slowly converges toward STW. Represents "
     "consolidated/permanent synaptic strength."},
    {21, "strength",
     "Connection strength of the current dendrite. When this decays to zero, the dendrite disconnects and "
     "can migrate to a new source."},
    {27, "leak in charge",
     "Charge that has been back-propagated TO this neuron from downstream neurons (via their "
     "ChargeBackPropRule). Read at the start of each neuron's processing."},
    {28, "leak out charge",
     "This neuron's forward propagation charge. Computed during dendrite processing and persists to the next "
     "tick. Updated per-dendrite so rules can accumulate."},
    {29, "current den source leak in",
     "The source neuron's current LeakInCharge value. Updated per-dendrite. Allows back-propagation rules to "
     "see charge already accumulated from earlier dendrites."},
    {41, "current den source leak out",
     "The source neuron's current LeakOutCharge value. Updated per-dendrite. Allows forward propagation "
     "rules to read the charge that the source neuron computed from its own dendrites."},
};

// Each entry carries its Creatures 2 number; the number for Creatures 1 stands beside it because
// the two games count differently. PLUS is 31 in one and 23 in the other. Unlike the fixed three
// bytes of Creatures 3, an instruction here is followed by no, one or two operand bytes, as its
// text says. Fractions are in 1/256: TIMES with accumulator 200 and operand 128 gives 100, and
// "move towards" from 100 to 200 at rate 64 gives 100 + (100 * 64) / 256 = 125. The struct has no
// name, so a loop over the table needs `auto`.
constexpr struct {
  int c1Number;  // -1 where Creatures 1 lacks it
  RuleReferenceEntry entry;
} kC1C2Opcodes[] = {
    {22,
     {30, "TRUE",
      "If the accumulator is zero, abort the rule immediately (return 0). Otherwise, continue. Use to gate a "
      "computation: 'only proceed if something is active'."}},
    {-1,
     {36, "FALSE",
      "If the accumulator is non-zero, abort the rule immediately (return 0). Otherwise, continue. The "
      "opposite of TRUE."}},
    {23,
     {31, "PLUS",
      "Add the next operand's value to the accumulator. Saturates at 255 (bounded addition). Consumes 1 "
      "additional byte."}},
    {24,
     {32, "MINUS",
      "Subtract the next operand's value from the accumulator. Saturates at 0 (bounded subtraction). "
      "Consumes 1 additional byte."}},
    {25,
     {33, "TIMES",
      "Multiply the accumulator by the next operand as a fraction (operand/256). Used for "
      "attenuation/modulation. Consumes 1 additional byte."}},
    {-1,
     {37, "multiply",
      "Multiply the accumulator by the next operand. Saturates at 255 (bounded multiply). Consumes 1 "
      "additional byte."}},
    {26,
     {34, "INCREASE", "Increment the accumulator by 1 (if below 255). Does not consume additional bytes."}},
    {27, {35, "DECREASE", "Decrement the accumulator by 1 (if above 0). Does not consume additional bytes."}},
    {-1,
     {38, "average",
      "Set the accumulator to the average of itself and the next operand: (accumulator + operand) / 2. "
      "Consumes 1 additional byte."}},
    {-1,
     {39, "move towards",
      "Move the accumulator toward a target value at a specified rate. Consumes 2 additional bytes: target "
      "and rate. Formula: acc + ((target - acc) * rate) / 256."}},
    {-1,
     {40, "random",
      "Add a random number to the accumulator. Consumes 2 additional bytes: minimum and maximum of the "
      "random range. Also updates the 'random constant' operand."}},
    {-1,
     {42, "times add",
      "Fractional multiply-add: multiply two operands as a fraction and add the result to the accumulator. "
      "Consumes 2 additional bytes. Formula: acc + (operand1 * operand2/256)."}},
    {-1,
     {43, "multiply add",
      "Bounded multiply-add: multiply two operands (saturating at 255) and add the result to the "
      "accumulator. Consumes 2 additional bytes. Formula: acc + BoundedMlt(operand1, operand2)."}},
    {-1,
     {44, "minimum",
      "Set the accumulator to the smaller of itself and the next operand: min(accumulator, operand). "
      "Consumes 1 additional byte."}},
    {-1,
     {45, "maximum",
      "Set the accumulator to the larger of itself and the next operand: max(accumulator, operand). Consumes "
      "1 additional byte."}},
};

}  // namespace

// Returns a view of a constant with static lifetime, so nothing is copied and the span stays valid
// for the whole run of the program. The same holds for the three functions below. The rows come in
// display groups, so don't index this one by opcode.
std::span<const OpcodeReferenceEntry> OpcodeReferenceTable() {
  return kOpcodes;
}
// Unlike the opcode table, this one may be indexed by operand number, once that is known to be
// below 16. A rule can hold any byte there, so check the number first.
std::span<const RuleReferenceEntry> OperandReferenceTable() {
  return kOperands;
}
// Fits the operands whose firstVariable is 0. Variable numbers come from a raw byte and can exceed
// 7, so they need a check before they serve as an index.
std::span<const RuleReferenceEntry> NeuronStateVariableTable() {
  return kNeuronVariables;
}
// Fits operand 2, whose firstVariable is 8. Index it with the value byte itself, without adding
// that 8.
std::span<const RuleReferenceEntry> DendriteStateVariableTable() {
  return kDendriteVariables;
}

// Returns a list of its own rather than a view, because the rows depend on the game. Any game but
// 1 gets all 30 rows: the numbers 1 to 29 and 41, arranged by topic, so that 22 follows 4.
// Creatures 1 gets 21 rows, which happen to come out in the order 1 to 21.
std::vector<RuleReferenceEntry> GetC1C2OperandReference(int game) {
  std::vector<RuleReferenceEntry> entries;
  // The limit matters because operands and opcodes share one range of numbers within a game. In
  // Creatures 1 the opcodes start at 22, so if the later rows stayed in, 22 would be both the
  // constant 32 and TRUE. In Creatures 2 the operands leave 30 to 40 and 42 to 45 to the opcodes.
  for (const RuleReferenceEntry& entry : kC1C2Operands)
    if (game != 1 || entry.number <= 21) entries.push_back(entry);
  return entries;
}

// Gives 15 opcodes, or for Creatures 1 the 6 that it has, numbered 22 to 27. Together with
// GetC1C2OperandReference each number then has one meaning per game: 1 to 27 in Creatures 1 and 1
// to 45 in Creatures 2. Pass the same game to both functions, or the numbers will clash.
std::vector<RuleReferenceEntry> GetC1C2OpcodeReference(int game) {
  std::vector<RuleReferenceEntry> entries;
  for (const auto& [c1Number, entry] : kC1C2Opcodes) {
    // Besides leaving out what Creatures 1 lacks, this keeps the marker -1 from ending up as an
    // opcode number below.
    if (game == 1 && c1Number < 0) continue;
    entries.push_back(entry);
    // Changes the copy just added, since the shared table is constant and has to keep the
    // Creatures 2 numbers for the next call. INCREASE, for example, enters as 34 and leaves as 26.
    if (game == 1) entries.back().number = c1Number;
  }
  return entries;
}
