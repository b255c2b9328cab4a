#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "model/core/GeneticError.h"
#include "utils/SafeFile.h"

class Genome;
struct SVRule;

// The name under which a byte is read: a text, or a text with a number in it ("Half Life 12", "Init Rule line
// 3 opcode"). It is put together only when a genetic error needs it.
struct FieldName {
  std::string_view first;
  std::string_view second = {};
  int number = -1;  // none when negative
  std::string_view last = {};

  constexpr FieldName(const char* name) : first(name) {}
  constexpr FieldName(std::string_view name) : first(name) {}
  constexpr FieldName(std::string_view before, int value, std::string_view after = {})
      : first(before), number(value), last(after) {}
  constexpr FieldName(std::string_view before, std::string_view middle, int value, std::string_view after)
      : first(before), second(middle), number(value), last(after) {}
  std::string ToString() const;
};

constexpr const char* kNotEnoughMemory = "There is not enough memory for this genome.";

// A cursor over the bytes of one genome. Reads never fail: past the end they give 0. Values out of range are
// mapped as the games map them and logged as genetic errors.
class GenomeReader {
 public:
  Bytes bytes;
  std::uint64_t position = 0;
  int geneticErrorCount = 0;
  std::string errorMessage;
  std::vector<std::string> warnings;
  GeneticErrorLog geneticErrors;
  std::uint64_t currentGeneIndex = 0;
  std::string_view currentGeneCategory;
  std::string_view currentGeneShortName;
  Genome* genome = nullptr;  // the genome being filled

  bool AtEnd() const { return position >= bytes.size(); }
  int ReadByte() { return AtEnd() ? 0 : bytes[position++]; }
  int ReadByteInRange(int minimum, int maximum, const FieldName& name) {
    if (AtEnd()) return 0;
    const int byte = bytes[position++];
    return byte >= minimum && byte <= maximum ? byte : MapIntoRange(byte, minimum, maximum, name);
  }
  int ReadByteUpTo(int maximum, const FieldName& name) { return ReadByteInRange(0, maximum, name); }
  std::uint16_t ReadUInt16BE();
  std::string ReadTag();  // always four characters
  bool LooksAt(std::string_view text) const;

  // The number of the game being read; 3 without a genome or game.
  int GetGame() const;
  // Counts and logs a value that was read as another one.
  void LogDifference(const GeneticError& error);

  bool Parse(Bytes genomeBytes, Genome& target);
  // A file with one genome. ReadGenome (GenomeFile.h) reads those of archives and eggs too.
  bool LoadFile(const std::string& path, Genome& target);

 private:
  int MapIntoRange(int byte, int minimum, int maximum, const FieldName& name);
};

// Reads 16 lines of opcode, operand and index as the engine takes them.
void ReadSVRuleFromGenome(SVRule& rule, GenomeReader& reader, std::string_view ruleName);
