#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "notes/SVRuleNotesManager.h"
#include "utils/SafeFile.h"

class Gene;

// What an open editor shows of its gene, to see whether it changed elsewhere. Update times of lobes and
// tracts don't count.
struct GeneDialogSnapshot {
  std::array<std::uint8_t, 5> header{};  // generation, switch-on time, flags, mutability degree, variant
  std::string caption;
  Bytes body;
  std::vector<SVRuleNoteRecord> ruleNotes;

  bool operator==(const GeneDialogSnapshot&) const = default;
};

GeneDialogSnapshot TakeGeneSnapshot(const Gene& gene);
