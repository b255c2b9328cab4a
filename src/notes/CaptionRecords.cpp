/*
 * Reads and writes the pieces of a caption file: counts, texts, caption records and rule-note
 * records. Numbers are 16 bits with the low byte first, and each text follows its length in bytes.
 * The readers take a view of the remaining bytes and move its start past what they used, so they
 * must be called in the order of the file; they throw std::runtime_error when data runs out. Each
 * writer has to keep the field order of its reader.
 */
#include "notes/CaptionRecords.h"

#include <stdexcept>
#include <string_view>

#include "utils/TextEncoding.h"

namespace {

constexpr std::uint16_t kCountIsEmpty = 0;
constexpr std::uint16_t kCountIsInteger = 2;

// Keeps only the low 16 bits, so callers check the range beforehand. 3001 is written as 0xB9,
// 0x0B.
void WriteNumber(Bytes& bytes, std::size_t number) {
  bytes.push_back(static_cast<std::uint8_t>(number));
  bytes.push_back(static_cast<std::uint8_t>(number >> 8));
}

void WriteText(Bytes& bytes, std::string_view text) {
  WriteNumber(bytes, text.size());
  bytes.insert(bytes.end(), text.begin(), text.end());
}

std::uint16_t ReadNumber(std::span<const std::uint8_t>& rest, const char* messageWhenShort) {
  if (rest.size() < 2) throw std::runtime_error(messageWhenShort);
  const auto number = static_cast<std::uint16_t>(rest[0] | rest[1] << 8);
  rest = rest.subspan(2);
  return number;
}

}  // namespace

std::uint16_t ReadNoteCount(std::span<const std::uint8_t>& rest, bool& isEmpty) {
  constexpr const char* kShort = "Not enough data for a note count";
  const std::uint16_t tag = ReadNumber(rest, kShort);
  // An empty count is the tag alone, 2 bytes; an integer count takes 4. The flag lets a save
  // repeat the shorter form.
  isEmpty = tag == kCountIsEmpty;
  if (isEmpty) return 0;
  if (tag != kCountIsInteger) throw std::runtime_error("A note count isn't an Integer");
  return ReadNumber(rest, kShort);
}

std::string ReadCaptionText(std::span<const std::uint8_t>& rest) {
  const std::size_t length = ReadNumber(rest, "Not enough data for string length");
  if (rest.size() < length) throw std::runtime_error("Not enough data for string content");
  std::string text = DecodeText({reinterpret_cast<const char*>(rest.data()), length});
  rest = rest.subspan(length);
  return text;
}

GeneAnnotation ReadCaptionRecord(std::span<const std::uint8_t>& rest) {
  constexpr const char* kShort = "Not enough data for a gene note";
  GeneAnnotation record;
  for (std::uint16_t* field : {&record.type, &record.subtype, &record.id}) *field = ReadNumber(rest, kShort);
  // Read only to step over it; the writer puts 0 here.
  ReadNumber(rest, kShort);  // reserved
  record.caption = ReadCaptionText(rest);
  record.notes = ReadCaptionText(rest);
  return record;
}

SVRuleNoteRecord ReadRuleNotesRecord(std::span<const std::uint8_t>& rest) {
  constexpr const char* kShort = "Not enough data for a rule note";
  SVRuleNoteRecord record;
  for (std::uint16_t* field : {&record.type, &record.subtype, &record.id, &record.rule})
    *field = ReadNumber(rest, kShort);
  ReadNumber(rest, kShort);  // reserved
  // The file doesn't say how many instruction notes there are: a fresh record's own size decides.
  // Changing that size would make existing files unreadable.
  for (std::string& note : record.notes.instructionNotes) note = ReadCaptionText(rest);
  ReadCaptionText(rest);  // unused
  record.notes.generalNote = ReadCaptionText(rest);
  return record;
}

void WriteNoteCount(Bytes& bytes, std::size_t count, bool isEmpty) {
  WriteNumber(bytes, isEmpty ? kCountIsEmpty : kCountIsInteger);
  if (!isEmpty) WriteNumber(bytes, count);
}

void WriteCaptionRecord(Bytes& bytes, const GeneAnnotation& record) {
  for (const std::uint16_t field : {record.type, record.subtype, record.id}) WriteNumber(bytes, field);
  WriteNumber(bytes, 0);
  WriteText(bytes, record.caption);
  WriteText(bytes, record.notes);
}

void WriteRuleNotesRecord(Bytes& bytes, const SVRuleNoteRecord& record) {
  for (const std::uint16_t field : {record.type, record.subtype, record.id, record.rule})
    WriteNumber(bytes, field);
  WriteNumber(bytes, 0);
  for (const std::string& note : record.notes.instructionNotes) WriteText(bytes, note);
  // Holds the place of the text that the reader skips before the general note.
  WriteText(bytes, {});
  WriteText(bytes, record.notes.generalNote);
}
