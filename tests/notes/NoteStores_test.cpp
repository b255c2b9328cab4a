/*
 * Checks the two in-memory stores, one for gene captions and one for rule notes. Both are looked
 * up by the numbers of a gene, and the rule store also by which of its rules is meant. The caption
 * store has to keep its records in order and its lookup in step with them while records are
 * replaced, removed and put back.
 */
#include <gmock/gmock.h>

#include "notes/GeneAnnotationManager.h"
#include "notes/SVRuleNotesManager.h"

using testing::ElementsAre;
using testing::Field;

namespace {

GeneAnnotation Record(std::uint16_t type, std::uint16_t subtype, std::uint16_t id, const char* caption) {
  GeneAnnotation record;
  record.type = type;
  record.subtype = subtype;
  record.id = id;
  record.caption = caption;
  return record;
}

// Compares the captions alone, in order and in number, and ignores keys and notes.
auto HasCaptions(const std::vector<std::string>& captions) {
  std::vector<testing::Matcher<GeneAnnotation>> matchers;
  for (const auto& caption : captions)
    matchers.push_back(Field("caption", &GeneAnnotation::caption, caption));
  return testing::ElementsAreArray(matchers);
}

}  // namespace

TEST(GeneAnnotations, OneRecordForAKeyOfThreeBytes) {
  GeneAnnotationManager store;
  EXPECT_EQ(store.GetAnnotation(2, 1, 44), Record(2, 1, 44, ""));
  // Ids are cut to one byte, and 300 - 256 = 44, so the third call replaces this record. It keeps
  // its place at the front, and its note is emptied too.
  store.SetAnnotation(2, 1, 300, "first", "note");
  store.SetAnnotation(1, 1, 1, "second", "");
  store.SetAnnotation(2, 1, 44, "changed", "");
  EXPECT_THAT(store.GetRecords(), ElementsAre(Record(2, 1, 44, "changed"), Record(1, 1, 1, "second")));
}

TEST(GeneAnnotations, RecordsFromFilesKeepTheirOrderAndTheFirstOfAKeyIsFound) {
  GeneAnnotationManager store;
  // Records from a file are kept even with an id of 256. That id isn't cut to 0, so a search for 0
  // finds nothing.
  store.SetRecords({Record(0, 0, 256, "too large a key"), Record(0, 0, 1, "a"), Record(0, 0, 2, "b"),
                    Record(0, 0, 1, "a again"), Record(0, 0, 3, "c")});
  EXPECT_EQ(store.FindAnnotation(0, 0, 0), nullptr);

  const GeneAnnotationManager before = store;
  const auto position = store.FindPosition(0, 0, 1);
  ASSERT_EQ(position, 1u);
  // With the first record of the key gone, the second one must be found, and the positions of all
  // later records move down by one.
  store.RemoveAnnotation(0, 0, 1);
  EXPECT_THAT(store.GetRecords(), HasCaptions({"too large a key", "b", "a again", "c"}));
  for (const auto& [id, caption] : {std::pair(1, "a again"), {2, "b"}, {3, "c"}})
    EXPECT_EQ(store.GetAnnotation(0, 0, id).caption, caption);

  // Inserting at the remembered position undoes the removal completely, lookup included.
  store.InsertRecord(*position, before.GetRecords()[*position]);
  EXPECT_EQ(store, before);
  EXPECT_EQ(store.GetAnnotation(0, 0, 1).caption, "a");
}

TEST(GeneAnnotations, GrowAsFarAsFilesCanCount) {
  GeneAnnotationManager store;
  for (unsigned i = 0; i < GeneAnnotationManager::kMaximumCount; ++i)
    ASSERT_TRUE(store.SetAnnotation(i >> 16, i >> 8, i, "", ""));
  // A full store refuses a new key but still changes a known one.
  EXPECT_FALSE(store.SetAnnotation(9, 9, 9, "one too many", ""));
  EXPECT_TRUE(store.SetAnnotation(0, 0, 9, "known", ""));
  EXPECT_EQ(store.GetCount(), GeneAnnotationManager::kMaximumCount);
}

TEST(RuleNotes, InitAndUpdateRuleAreApart) {
  SVNoteStruct notes;
  notes.instructionNotes[15] = "last line";
  notes.generalNote = "general";
  SVRuleNotesManager store;
  EXPECT_TRUE(store.SetNotes(0, 2, 7, 0, notes));
  EXPECT_TRUE(store.SetNotes(0, 2, 7, 1, notes));
  // Emptying and later removing the notes of rule 0 must not touch rule 1 of the same gene.
  EXPECT_TRUE(store.SetNotes(0, 2, 7, 0, {}));
  EXPECT_EQ(store.GetNotes(0, 2, 7, 0), SVNoteStruct());
  store.RemoveNotes(0, 2, 7, 0);
  EXPECT_EQ(store.FindNotes(0, 2, 7, 0), nullptr);
  EXPECT_EQ(store.GetNotes(0, 2, 7, 1), notes);
}
