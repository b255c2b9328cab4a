#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "notes/KeyedRecords.h"

// The notes on one state-variable rule. UTF-8.
struct SVNoteStruct {
  std::array<std::string, 16> instructionNotes;
  std::string generalNote;

  bool IsEmpty() const { return *this == SVNoteStruct(); }
  bool operator==(const SVNoteStruct&) const = default;
};

struct SVRuleNoteRecord {
  std::uint16_t type = 0;
  std::uint16_t subtype = 0;
  std::uint16_t id = 0;
  std::uint16_t rule = 0;  // 0 the init rule, 1 the update rule
  SVNoteStruct notes;

  std::optional<std::uint32_t> GetKey() const { return PackKey(type, subtype, id, rule); }
  bool operator==(const SVRuleNoteRecord&) const = default;
};

// The rule notes of a genome. Of the key arguments the low eight bits count.
class SVRuleNotesManager : public KeyedRecords<SVRuleNoteRecord> {
 public:
  // Replaces all texts of the rule, or appends a record. False when the store is full.
  bool SetNotes(unsigned type, unsigned subtype, unsigned id, unsigned rule, SVNoteStruct notes);
  // Empty texts when there is no record.
  SVNoteStruct GetNotes(unsigned type, unsigned subtype, unsigned id, unsigned rule) const;
  // Null when there is no record; valid until the next change.
  const SVRuleNoteRecord* FindNotes(unsigned type, unsigned subtype, unsigned id, unsigned rule) const;
  std::optional<std::size_t> FindPosition(unsigned type, unsigned subtype, unsigned id, unsigned rule) const;
  void RemoveNotes(unsigned type, unsigned subtype, unsigned id, unsigned rule);
};
