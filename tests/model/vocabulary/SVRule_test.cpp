/*
 * Pins down how rule instructions behave when they are shown as text, typed in, compared and read
 * from bytes. An instruction is written as opcode, operand and value, and the tables pair such
 * triples with the exact text expected. Two views of equality are kept apart: operator== sees each
 * byte, while IsEquivalent ignores bytes that have no effect. The last test covers the older rule
 * type, whose byte codes and length depend on the game version.
 */
#include "model/vocabulary/SVRule.h"

#include <gtest/gtest.h>

#include "model/vocabulary/C1C2SVRule.h"

namespace {

TEST(SVRule, InstructionsReadAsText) {
  // Fractional constants are shown as value / 248: 62 gives 0.2500 and 124 gives 0.5000, which
  // operand 13 multiplies and operand 14 divides by ten. 255 lies above the scale and is shown as
  // 1.0000.
  const std::pair<SVRuleInstruction, std::string> cases[] = {
      {{0, 7, 9}, "stop"},
      {{42, 7, 200}, "Winner Takes All"},
      {{3, 11, 255}, "load from value (1.0000)"},
      {{3, 12, 62}, "load from negative value (-0.2500)"},
      {{3, 12, 0}, "load from negative value (-0.0000)"},
      {{3, 13, 124}, "load from value x 10 (5.0000)"},
      {{3, 14, 124}, "load from value / 10 (0.0500)"},
      {{52, 15, 3}, "goto line value integer (3.0000)"},
      {{2, 7, 38}, "store in chemical 38"},
      {{2, 7, 0}, "store in chemical <nothing> (0)"},
      {{3, 2, 1}, "load from dendrite Var 1"},
      {{3, 3, 9}, "load from neuron Invalid"},
      {{16, 10, 5}, "add one"},
      {{2, 20, 0}, "store in invalid_operand(20)"},
      {{70, 0, 0}, "invalid_opcode(70)"},
  };
  for (const auto& [instruction, text] : cases) EXPECT_EQ(FormatSVRuleInstruction(instruction, 0), text);
}

TEST(SVRule, ConstantsAreTypedAsTheyAreShown) {
  // Formatting and parsing must undo each other for 0 to 248. The values 249 to 255 share the text
  // of 248, so they come back as 248.
  for (int operand = 11; operand <= 15; ++operand)
    for (int value = 0; value <= 255; ++value)
      EXPECT_EQ(ParseOperandValue(operand, FormatOperandValue(operand, value)), std::min(value, 248));

  // Typed text may go beyond what is ever shown: 2 is over the scale and becomes 255. Operand 12
  // counts downwards from zero, so a positive 0.5 ends at 0. Results are rounded: 3.3 for operand
  // 13 is 0.33 * 248 = 81.84, hence 82. A leading blank is accepted, a trailing one is not.
  const struct {
    int operand;
    const char* text;
    std::optional<int> value;
  } cases[] = {{11, " 0.5", 124},
               {11, "0.5 ", std::nullopt},
               {11, "2", 255},
               {12, "-0.5", 124},
               {12, "0.5", 0},
               {13, "3.3", 82},
               {15, "+12", 12},
               {15, "-3", 0},
               {11, "nan", std::nullopt},
               {11, "inf", std::nullopt},
               {11, "", std::nullopt},
               {11, "half", std::nullopt}};
  for (const auto& test : cases) {
    const std::optional<std::uint8_t> value = ParseOperandValue(test.operand, test.text);
    EXPECT_EQ(value ? std::optional<int>(*value) : std::nullopt, test.value) << test.text;
  }
}

TEST(SVRule, ComparesWhatTheGameWouldRun) {
  SVRule left;
  SVRule right;
  right.lines[0] = {0, 5, 9};
  // Both rules get the same second line, then only the right one loses its value. Opcode 42
  // ignores operand and value, as the stop in the first line does, so the rules stay equivalent
  // though their bytes differ.
  right.lines[1] = left.lines[1] = {42, 7, 200};
  right.lines[1].value = 0;
  EXPECT_TRUE(left.IsEquivalent(right));
  EXPECT_NE(left, right);

  const struct {
    SVRuleInstruction instruction;
    const char* text;
  } cases[] = {
      {{3, 3, 9}, "load from neuron[9]"},         {{2, 8, 0}, "store in destination chemical:<nothing>"},
      {{3, 11, 124}, "load from value (0.5000)"}, {{3, 5, 1}, "load from random"},
      {{70, 16, 0}, "invalid invalid"},
  };
  for (const auto& c : cases) {
    right.lines[4] = c.instruction;
    EXPECT_FALSE(left.IsEquivalent(right));
    const std::vector<FieldDifference> rows = CompareSVRules(left, right, 0);
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0].fieldName, "Line 5");
    EXPECT_EQ(rows[0].leftText, "stop");
    EXPECT_EQ(rows[0].rightText, c.text);
    EXPECT_TRUE(rows[0].isDifferent);
  }
}

TEST(SVRule, KeepsItsBytes) {
  // One byte in front and 48 for the rule. From cursor 2 only 47 remain, and the failed read must
  // change neither cursor nor rule.
  std::vector<std::uint8_t> image(49);
  for (std::size_t i = 0; i < image.size(); ++i) image[i] = static_cast<std::uint8_t>(200 + i);
  SVRule rule;
  std::size_t cursor = 2;
  EXPECT_FALSE(rule.ReadBodyBytes(image, cursor));
  EXPECT_EQ(cursor, 2u);
  EXPECT_EQ(rule, SVRule());
  cursor = 1;
  EXPECT_TRUE(rule.ReadBodyBytes(image, cursor));
  EXPECT_EQ(cursor, 49u);
  const auto bytes = rule.GetBytes();
  EXPECT_TRUE(std::equal(bytes.begin(), bytes.end(), image.begin() + 1));
}

TEST(C1C2SVRule, ReadsAsOneLine) {
  // The same byte means different things by version: 30 is <ERROR> in version 1 and TRUE in
  // version 2, and codes without a name appear in hex. A zero can show as <blank> or end the text,
  // even with other bytes behind it.
  const std::pair<C1C2SVRule, std::string> cases[] = {
      {{{16, 23, 0, 5, 0, 0, 0, 0}, 1}, "input:PLUS:<blank>:chem 0"},
      {{{16, 23, 5, 0, 0, 0, 0, 0}, 1}, "input:PLUS:chem 0"},
      {{{0, 1, 2, 3, 4, 5, 6, 7}, 1}, "(empty)"},
      {{{}, 1}, "(empty)"},
      {{{9, 31, 10, 0, 5}, 2}, "state:PLUS:output"},
      {{{42, 31, 0, 1, 0, 1}, 2}, "times add:PLUS:<blank>:0"},
      {{{1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2}, 2}, "0:0:0:0:0:0 | 1:1:1:1:1:1"},
      {{{30, 46, 200}, 1}, "<ERROR>:0x2E:0xC8"},
      {{{30, 46, 47}, 2}, "TRUE:<ERROR>:0x2F"},
  };
  for (const auto& [rule, text] : cases) EXPECT_EQ(rule.ToText(), text);

  C1C2SVRule rule;
  // Byte 7 is the last one that the eight bytes of version 1 hold, so it must survive the change
  // of length.
  rule.bytes[7] = 5;
  rule.SetGameVersion(1);
  EXPECT_EQ(rule.bytes, (std::vector<std::uint8_t>{0, 0, 0, 0, 0, 0, 0, 5}));
  rule.SetGameVersion(2);
  EXPECT_EQ(rule.bytes.size(), 12u);
}

}  // namespace
