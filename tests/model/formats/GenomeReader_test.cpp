/*
 * Feeds bytes straight into a GenomeReader, without a whole genome around them, and checks what
 * single reads return. It covers reads beyond the end and rules whose bytes are out of range.
 */
#include "model/formats/GenomeReader.h"

#include <gmock/gmock.h>

#include "model/vocabulary/SVRule.h"

namespace {

using ::testing::ElementsAre;

TEST(GenomeReader, ReadsZerosBeyondTheEnd) {
  GenomeReader reader;
  reader.bytes = {'a', 'b'};
  // The length is given because the literal would otherwise end at its first zero.
  EXPECT_EQ(reader.ReadTag(), std::string("ab\0\0", 4));
  // The 0 from beyond the end is below the minimum of 1, yet it counts as no error. The position
  // stays at the end, so the byte added below is the next one read.
  EXPECT_EQ(reader.ReadByteInRange(1, 16, "Proportion"), 0);
  EXPECT_EQ(reader.position, 2u);
  EXPECT_EQ(reader.geneticErrorCount, 0);
  reader.bytes.push_back(0x12);
  EXPECT_EQ(reader.ReadUInt16BE(), 0x1200);
}

// The engine takes each byte of a rule modulo its range; the range of the third depends on the second as
// read.
TEST(GenomeReader, ReadsRulesAsTheEngineDoes) {
  GenomeReader reader;
  reader.bytes.resize(36);
  for (const std::uint8_t byte : {70, 17, 9, 68, 16, 200}) reader.bytes.push_back(byte);
  SVRule rule;
  ReadSVRuleFromGenome(rule, reader, "Init Rule");
  // 70, 17 and 9 are each read as 1: the remainders by 69, 16 and 8.
  EXPECT_EQ(rule.lines[12], (SVRuleInstruction{1, 1, 1}));
  // The operand 16 is read as 0, and with operand 0 the index 200 is in range and stays.
  EXPECT_EQ(rule.lines[13], (SVRuleInstruction{68, 0, 200}));
  EXPECT_EQ(rule.lines[15], SVRuleInstruction());

  std::vector<std::string> fields;
  for (const GeneticError& error : reader.geneticErrors.genes.at(0).errors) fields.push_back(error.field);
  EXPECT_THAT(fields, ElementsAre("Init Rule line 13 opcode", "Init Rule line 13 operand",
                                  "Init Rule line 13 index", "Init Rule line 14 operand"));
  EXPECT_EQ(reader.geneticErrors.genes.at(0).errors[2].maxValue, 7);
}

}  // namespace
