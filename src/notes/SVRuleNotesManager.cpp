/*
 * Keeps the note texts of rules under a key packed from four numbers. Each call builds that key
 * first and hands it to the lookups of the base class, so setting, finding and removing agree on
 * what counts as the same rule.
 */
#include "notes/SVRuleNotesManager.h"

#include <utility>

namespace {

// The masks cut each part to 0 to 255, so type 257 gives the key of type 1. The optional is read
// unchecked, so PackKey has to have a value for such parts.
std::uint32_t MakeKey(unsigned type, unsigned subtype, unsigned id, unsigned rule) {
  return *PackKey(type & 255, subtype & 255, id & 255, rule & 255);
}

}  // namespace

bool SVRuleNotesManager::SetNotes(unsigned type, unsigned subtype, unsigned id, unsigned rule,
                                  SVNoteStruct notes) {
  if (SVRuleNoteRecord* record = FindRecord(MakeKey(type, subtype, id, rule))) {
    record->notes = std::move(notes);
    return true;
  }
  SVRuleNoteRecord added;
  // The cut numbers are stored, because the record's own GetKey has to give the key that was
  // searched for above.
  added.type = type & 255;
  added.subtype = subtype & 255;
  added.id = id & 255;
  added.rule = rule & 255;
  added.notes = std::move(notes);
  return InsertRecord(GetCount(), std::move(added));
}

SVNoteStruct SVRuleNotesManager::GetNotes(unsigned type, unsigned subtype, unsigned id, unsigned rule) const {
  const SVRuleNoteRecord* record = FindNotes(type, subtype, id, rule);
  return record ? record->notes : SVNoteStruct();
}

const SVRuleNoteRecord* SVRuleNotesManager::FindNotes(unsigned type, unsigned subtype, unsigned id,
                                                      unsigned rule) const {
  return FindRecord(MakeKey(type, subtype, id, rule));
}

std::optional<std::size_t> SVRuleNotesManager::FindPosition(unsigned type, unsigned subtype, unsigned id,
                                                            unsigned rule) const {
  return PositionOf(MakeKey(type, subtype, id, rule));
}

void SVRuleNotesManager::RemoveNotes(unsigned type, unsigned subtype, unsigned id, unsigned rule) {
  RemoveRecord(MakeKey(type, subtype, id, rule));
}
