/*
 * Finds the one genome inside a creature export and reads it out or puts another in its place.
 * Reading and writing both go through FindSection, which gives the section's start and a view of
 * the genome bytes within the caller's file buffer, so that buffer must outlive the Section. The
 * flag lacksHeader links the two directions: extraction adds "dna2" when it is set, and building
 * takes it off again. Replacing reads the whole file, builds the new one in memory and writes it
 * last.
 */
#include "model/formats/ExportFile.h"

#include <algorithm>
#include <string_view>

#include "model/formats/ContainerFile.h"

// The section, counted from its tag: FF FF, schema (2 bytes), length of the class name (2 bytes), "CGenome",
// genome length (4 bytes), 9 bytes that are only kept, the genome.

namespace {

// The explicit 9 is needed because the second byte is zero and would otherwise end the string.
// Including the length, 7 as two bytes with the low one first, makes a chance match less likely
// than the bare name would.
constexpr std::string_view kClassName{"\x07\0CGenome", 9};  // its length stands before it
constexpr std::size_t kClassNameOffset = 4;
constexpr std::size_t kLengthOffset = 13;
// 13 for the length field, plus its 4 bytes, plus the 9 kept bytes.
constexpr std::size_t kGenomeOffset = 26;
constexpr std::uint32_t kMaximumGenomeLength = 10'000'000;
constexpr std::string_view kHeader = "dna2";

// Loading and saving word the same damage differently.
struct Messages {
  const char* openFailed;
  const char* headerCut;
  const char* genomeCut;
};
constexpr Messages kLoading = {"Failed to open file: ", "CGenome section truncated (header too short)",
                               "CGenome section truncated (genome data extends past end of file)"};
constexpr Messages kSaving = {"Failed to open file for reading: ", "CGenome header truncated",
                              "CGenome genome data extends past end of file"};

struct Section {
  std::size_t start = 0;  // of the tag
  std::span<const std::uint8_t> genome;
  bool lacksHeader = false;  // a Creatures 2 genome stored without "dna2"
};

// An empty genome is refused like an oversized one. The upper limit also guarantees that the
// length fits the 4-byte field.
bool CheckGenomeLength(std::string& error, std::size_t length) {
  if (length >= 1 && length <= kMaximumGenomeLength) return true;
  error = "Invalid genome length: " + std::to_string(length);
  return false;
}

// Takes the first class name that has FF FF four bytes before it. Once that is found the search is
// over: a cut section or a bad length fails and no later match is tried. `section` is complete
// only when this returns true.
bool FindSection(std::string& error, std::span<const std::uint8_t> file, const Messages& messages,
                 Section& section) {
  const auto fail = [&](const char* message) {
    error = message;
    return false;
  };
  auto name = file.begin();
  do {
    name = std::search(name, file.end(), kClassName.begin(), kClassName.end(),
                       [](std::uint8_t a, char b) { return a == static_cast<std::uint8_t>(b); });
    if (name == file.end()) return fail("No CGenome section found in export file");
    // Steps on by one byte, so that the next search can't find the same match again; the line
    // below takes that step back. A match at 10 gives 10 - 4 = 6 as the start, while a match at 2
    // wraps round and is passed over.
    ++name;
    section.start = static_cast<std::size_t>(name - file.begin()) - 1 - kClassNameOffset;
    // An offset below zero has become a huge one.
  } while (section.start > file.size() || file[section.start] != 0xFF || file[section.start + 1] != 0xFF);

  const auto rest = file.subspan(section.start);
  // Must come before the length is read, and it keeps the subtraction further down from going
  // below zero.
  if (rest.size() < kGenomeOffset) return fail(messages.headerCut);
  const std::uint32_t length = ReadUInt32LE(rest, kLengthOffset);
  if (!CheckGenomeLength(error, length)) return false;
  if (rest.size() - kGenomeOffset < length) return fail(messages.genomeCut);
  section.genome = rest.subspan(kGenomeOffset, length);
  // Low byte first: 02 00 is schema 2.
  const int schema = rest[2] | rest[3] << 8;
  section.lacksHeader = schema == 2 && StartsWith(section.genome, "gene");
  return true;
}

}  // namespace

// `genome` is emptied first, so it stays empty on failure, and `file` must not be a view of it.
bool ExtractExportGenome(std::string& error, std::span<const std::uint8_t> file, Bytes& genome) {
  genome.clear();
  Section section;
  if (!FindSection(error, file, kLoading, section)) return false;
  if (section.lacksHeader) genome.assign(kHeader.begin(), kHeader.end());
  AppendBytes(genome, section.genome);
  return true;
}

bool ExtractExportGenomeFromFile(std::string& error, const std::string& path, Bytes& genome) {
  genome.clear();
  Bytes file;
  return ReadContainerFile(error, path, file, kLoading.openFailed, "Failed to read file data") &&
         ExtractExportGenome(error, file, genome);
}

// `result` is touched only after all checks have passed. The length field and the genome are
// replaced, while the bytes before, between and after them are copied from `file`.
bool BuildExportWithGenome(std::string& error, std::span<const std::uint8_t> file,
                           std::span<const std::uint8_t> genome, Bytes& result) {
  Section section;
  if (!FindSection(error, file, kSaving, section)) return false;
  const bool hasHeader = StartsWith(genome, kHeader);
  const auto genes = hasHeader ? genome.subspan(kHeader.size()) : genome;
  // Some genomes have other bytes between header and genes.
  constexpr std::string_view marker = "gene";
  if (!StartsWith(genes, marker) &&
      (!hasHeader || std::search(genes.begin(), genes.end(), marker.begin(), marker.end()) == genes.end())) {
    error = "Invalid genome data: does not start with 'gene' marker";
    return false;
  }
  // Only a header that reading puts back may go.
  if (hasHeader && section.lacksHeader && StartsWith(genes, marker)) genome = genes;
  // Checked after the header may have gone, as this is the length that gets stored: 104 bytes with
  // "dna2" become 100 in a section that lacks it.
  if (!CheckGenomeLength(error, genome.size())) return false;

  const std::size_t lengthStart = section.start + kLengthOffset;
  const std::size_t genomeStart = section.start + kGenomeOffset;
  result.assign(file.begin(), file.begin() + static_cast<std::ptrdiff_t>(lengthStart));
  AppendUInt32LE(result, genome.size());
  AppendBytes(result, file.subspan(lengthStart + 4, genomeStart - lengthStart - 4));
  AppendBytes(result, genome);
  // Skips the old genome by its old length, which may differ from the new one.
  AppendBytes(result, file.subspan(genomeStart + section.genome.size()));
  return true;
}

// Each step runs only if the one before it succeeded, so a bad genome or a damaged export never
// gets as far as writing.
bool ReplaceExportGenome(std::string& error, const std::string& path, std::span<const std::uint8_t> genome) {
  error.clear();
  Bytes file;
  Bytes result;
  return ReadContainerFile(error, path, file, kSaving.openFailed, "Failed to read file data") &&
         BuildExportWithGenome(error, file, genome, result) &&
         WriteFileAtomically(
             path, result, error,
             {"Failed to open file for writing: ", "Failed to write to file", "Failed to replace "});
}
