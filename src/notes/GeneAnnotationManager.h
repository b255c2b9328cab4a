#pragma once
#include <cstdint>
#include <string>

#include "notes/KeyedRecords.h"

// The caption and the notes (plain text or RTF) of all genes with this type, subtype and ID. UTF-8.
struct GeneAnnotation {
  std::uint16_t type = 0;
  std::uint16_t subtype = 0;
  std::uint16_t id = 0;
  std::string caption;
  std::string notes;

  std::optional<std::uint32_t> GetKey() const { return PackKey(type, subtype, id); }
  bool operator==(const GeneAnnotation&) const = default;
};

// The captions and notes of a genome. Of the key arguments the low eight bits count.
class GeneAnnotationManager : public KeyedRecords<GeneAnnotation> {
 public:
  // Replaces both texts, or appends a record. False when the store is full.
  bool SetAnnotation(unsigned type, unsigned subtype, unsigned id, std::string caption, std::string notes);
  // Empty texts when there is no record.
  GeneAnnotation GetAnnotation(unsigned type, unsigned subtype, unsigned id) const;
  // Null when there is no record; valid until the next change.
  const GeneAnnotation* FindAnnotation(unsigned type, unsigned subtype, unsigned id) const;
  std::optional<std::size_t> FindPosition(unsigned type, unsigned subtype, unsigned id) const;
  void RemoveAnnotation(unsigned type, unsigned subtype, unsigned id);
};
