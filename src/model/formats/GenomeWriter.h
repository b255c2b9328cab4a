#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "model/core/GameVersion.h"
#include "utils/SafeFile.h"

class Gene;
class Genome;

// Collects the bytes of a gene or a whole genome.
class GenomeWriter {
 public:
  Bytes bytes;
  std::uint64_t cursor = 0;
  std::string errorMessage;
  const GameVersion* dnaVersion = nullptr;  // the game whose layout is written

  // The number of that game; 3 without one.
  int GetGame() const { return dnaVersion ? dnaVersion->GetVersionNumber() : 3; }

  void PutByte(int value) {
    if (cursor >= bytes.size()) bytes.resize(cursor + 1);
    bytes[cursor++] = static_cast<std::uint8_t>(value);
  }
  void PutUInt16BE(int value) {
    PutByte(value >> 8);
    PutByte(value);
  }
  void PutTag(std::string_view text);                          // four bytes
  void PutRuleBytes(std::span<const std::uint8_t> ruleBytes);  // 48 bytes

  // The bytes of the whole genome. What was not edited is written as it was read, and the result is read back
  // and compared. On failure empty, with the reason in errorMessage; `bestEffort` then receives what was last
  // assembled, so that autosave loses nothing.
  Bytes SerializeGenome(const Genome& genome, Bytes* bestEffort = nullptr);
};

// Marker, header and body of one gene, in the layout of the writer's game.
void WriteGeneRecord(const Gene& gene, GenomeWriter& writer);
Bytes GeneRecordBytes(const Gene& gene, const GameVersion& game);
