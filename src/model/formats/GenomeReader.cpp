/*
 * Moves a cursor through a genome's bytes and maps values out of range into it, logging each
 * change. Parse takes over the bytes, resets the cursor and errors, and passes the reader to
 * ParseGenome.
 */
#include "model/formats/GenomeReader.h"

#include <algorithm>
#include <new>

#include "model/core/Genome.h"
#include "model/formats/GenomeParser.h"
#include "model/vocabulary/SVRule.h"

std::string FieldName::ToString() const {
  std::string name(first);
  name += second;
  if (number >= 0) name += std::to_string(number);
  return name += last;
}

int GenomeReader::MapIntoRange(int byte, int minimum, int maximum, const FieldName& name) {
  // The remainder is taken of the byte itself, not of its distance from the minimum: for 10 to 20,
  // a stored 25 gives 10 + 25 % 11 = 13.
  const int value = minimum + byte % (maximum - minimum + 1);
  GeneticError error;
  // The name is built only while the log has room; the count goes on regardless.
  if (!geneticErrors.IsFull()) error.field = name.ToString();
  error.storedValue = byte;
  error.readValue = value & 0xFF;
  error.minValue = minimum;
  error.maxValue = maximum;
  LogDifference(error);
  return value;
}

std::uint16_t GenomeReader::ReadUInt16BE() {
  // Read in a statement of its own, because the order of two reads within one expression isn't
  // fixed.
  const int high = ReadByte();
  return static_cast<std::uint16_t>(high << 8 | ReadByte());
}

std::string GenomeReader::ReadTag() {
  std::string tag(4, '\0');
  for (char& c : tag) c = static_cast<char>(ReadByte());
  return tag;
}

bool GenomeReader::LooksAt(std::string_view text) const {
  // AtEnd comes first so that the subtraction can't wrap around.
  return !AtEnd() && bytes.size() - position >= text.size() &&
         std::equal(text.begin(), text.end(), bytes.begin() + static_cast<std::ptrdiff_t>(position),
                    [](char c, std::uint8_t byte) { return static_cast<std::uint8_t>(c) == byte; });
}

int GenomeReader::GetGame() const {
  return genome ? genome->GetGame() : 3;
}

void GenomeReader::LogDifference(const GeneticError& error) {
  ++geneticErrorCount;
  geneticErrors.Add(currentGeneIndex, currentGeneCategory, currentGeneShortName, error);
}

bool GenomeReader::Parse(Bytes genomeBytes, Genome& target) {
  bytes = std::move(genomeBytes);
  position = 0;
  errorMessage.clear();
  geneticErrors = {};
  try {
    return ParseGenome(*this, target);
  } catch (const std::bad_alloc&) {
    errorMessage = kNotEnoughMemory;
    return false;
  }
}

void ReadSVRuleFromGenome(SVRule& rule, GenomeReader& reader, std::string_view ruleName) {
  int number = 0;
  for (SVRuleInstruction& line : rule.lines) {
    const auto read = [&](int maximum, std::string_view part) {
      return static_cast<std::uint8_t>(reader.ReadByteUpTo(maximum, {ruleName, " line ", number, part}));
    };
    ++number;
    line.opcode = read(68, " opcode");
    line.operand = read(15, " operand");
    // Uses the operand as mapped: a stored 17 becomes 1, which limits the index to 7, so a stored
    // 9 is read as 1.
    line.value = read(line.operand >= 1 && line.operand <= 4 ? 7 : 255, " index");
  }
}
