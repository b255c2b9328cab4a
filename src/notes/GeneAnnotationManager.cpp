/*
 * Keeps captions and notes under a key made of type, subtype and ID, on top of the record list and
 * index of KeyedRecords. Each call cuts its arguments to eight bits before it looks for or makes a
 * record, so a type of 258 means type 2.
 */
#include "notes/GeneAnnotationManager.h"

#include <utility>

namespace {

GeneAnnotation MakeRecord(unsigned type, unsigned subtype, unsigned id) {
  GeneAnnotation record;
  record.type = type & 255;
  record.subtype = subtype & 255;
  record.id = id & 255;
  return record;
}

// The masks keep each field within 255, so PackKey gives a value here. 1, 2, 3 become 0x010203.
std::uint32_t MakeKey(unsigned type, unsigned subtype, unsigned id) {
  return *PackKey(type & 255, subtype & 255, id & 255);
}

}  // namespace

bool GeneAnnotationManager::SetAnnotation(unsigned type, unsigned subtype, unsigned id, std::string caption,
                                          std::string notes) {
  GeneAnnotation* record = FindRecord(MakeKey(type, subtype, id));
  if (!record) {
    GeneAnnotation added = MakeRecord(type, subtype, id);
    added.caption = std::move(caption);
    added.notes = std::move(notes);
    // Only this path can fail; texts of an existing record can be replaced even in a full store.
    return InsertRecord(GetCount(), std::move(added));
  }
  record->caption = std::move(caption);
  record->notes = std::move(notes);
  return true;
}

GeneAnnotation GeneAnnotationManager::GetAnnotation(unsigned type, unsigned subtype, unsigned id) const {
  const GeneAnnotation* record = FindAnnotation(type, subtype, id);
  return record ? *record : MakeRecord(type, subtype, id);
}

const GeneAnnotation* GeneAnnotationManager::FindAnnotation(unsigned type, unsigned subtype,
                                                            unsigned id) const {
  return FindRecord(MakeKey(type, subtype, id));
}

std::optional<std::size_t> GeneAnnotationManager::FindPosition(unsigned type, unsigned subtype,
                                                               unsigned id) const {
  return PositionOf(MakeKey(type, subtype, id));
}

void GeneAnnotationManager::RemoveAnnotation(unsigned type, unsigned subtype, unsigned id) {
  RemoveRecord(MakeKey(type, subtype, id));
}
