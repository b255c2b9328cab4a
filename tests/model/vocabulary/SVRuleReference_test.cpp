/*
 * Checks that the reference tables for SV rules are complete. Each table is reduced to its entry
 * numbers, which are compared with an unbroken range, so a missing, doubled or surplus entry makes
 * a test fail.
 */
#include "model/vocabulary/SVRuleReference.h"

#include <gmock/gmock.h>

#include <map>
#include <numeric>
#include <set>

#include "model/vocabulary/NameTables.h"

namespace {

template <class Entries>
std::vector<int> GetNumbers(const Entries& entries) {
  std::vector<int> numbers;
  for (const auto& entry : entries) numbers.push_back(entry.number);
  return numbers;
}
// Both ends are included: 22 to 27 gives six numbers.
std::vector<int> Count(int first, int last) {
  std::vector<int> numbers(static_cast<std::size_t>(last - first + 1));
  std::iota(numbers.begin(), numbers.end(), first);
  return numbers;
}

TEST(SVRuleReference, ExplainsEveryOpcodeAndOperandOnce) {
  EXPECT_THAT(GetNumbers(OpcodeReferenceTable()), testing::UnorderedElementsAreArray(Count(0, 68)));
  std::map<std::string_view, int> categories;
  // A set keeps equal texts once, so 69 texts for 69 opcodes mean that no description was used
  // twice.
  std::set<std::string_view> texts;
  for (const OpcodeReferenceEntry& entry : OpcodeReferenceTable()) {
    ++categories[entry.category];
    texts.insert(entry.description);
  }
  EXPECT_EQ(categories.size(), 11U);
  EXPECT_EQ(texts.size(), 69U);

  // Here the order counts too, unlike for the opcodes.
  EXPECT_EQ(GetNumbers(OperandReferenceTable()), Count(0, 15));
  for (const RuleReferenceEntry& entry : OperandReferenceTable())
    EXPECT_EQ(entry.name, SVRuleOperandNames[static_cast<std::size_t>(entry.number)]);
}

TEST(SVRuleReference, KnowsTheTokensOfEachOldGame) {
  EXPECT_THAT(GetNumbers(GetC1C2OperandReference(1)), testing::UnorderedElementsAreArray(Count(1, 21)));
  EXPECT_THAT(GetNumbers(GetC1C2OpcodeReference(1)), testing::UnorderedElementsAreArray(Count(22, 27)));
  // Operands and opcodes share one range of numbers. Game 2 has 15 opcodes, which leaves 30
  // operands; joined, they must give 1 to 45 without overlap or gap.
  std::vector<int> all = GetNumbers(GetC1C2OperandReference(2));
  const std::vector<int> opcodes = GetNumbers(GetC1C2OpcodeReference(2));
  EXPECT_EQ(opcodes.size(), 15U);
  all.insert(all.end(), opcodes.begin(), opcodes.end());
  EXPECT_THAT(all, testing::UnorderedElementsAreArray(Count(1, 45)));
}

}  // namespace
