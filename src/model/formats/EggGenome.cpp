/*
 * Puts a new genome in the place of the mother's or father's in an egg file. The genome's first
 * bytes are checked before the file is read; the egg is then parsed to find the old genome,
 * rebuilt in memory and written back whole. A failure up to that point leaves the file as it was.
 */
#include "model/formats/EggGenome.h"

#include <algorithm>

#include "model/formats/ContainerFile.h"
#include "model/formats/EggFile.h"

namespace {

bool ReplaceGenome(std::string& error, const std::string& path, std::span<const std::uint8_t> genome,
                   bool father) {
  error.clear();
  if (!IsEggGenomeBytes(genome)) {
    error = "Invalid genome data: must start with 'dna2' or 'gene'";
    return false;
  }
  Bytes bytes;
  if (!ReadContainerFile(error, path, bytes, "Failed to open file for reading: ", "Failed to read file data"))
    return false;
  EggFile egg;
  if (!egg.Parse(bytes)) {
    error = egg.error;
    return false;
  }
  // A father can be replaced but not added: without one there are no offsets to work with.
  if (father && !egg.hasFather) {
    error = "No father genome in this egg file";
    return false;
  }
  const std::uint64_t offset = father ? egg.fatherOffset : egg.motherOffset;
  const std::uint64_t length = father ? egg.fatherLength : egg.motherLength;
  return WriteFileAtomically(path, BuildEggWithGenome(bytes, offset, length, genome), error);
}

}  // namespace

bool ReplaceEggMotherGenome(std::string& error, const std::string& path,
                            std::span<const std::uint8_t> genome) {
  return ReplaceGenome(error, path, genome, false);
}

bool ReplaceEggFatherGenome(std::string& error, const std::string& path,
                            std::span<const std::uint8_t> genome) {
  return ReplaceGenome(error, path, genome, true);
}

Bytes BuildEggWithGenome(std::span<const std::uint8_t> egg, std::uint64_t offset, std::uint64_t length,
                         std::span<const std::uint8_t> genome) {
  // The offset is that of the genome itself, so the copy stops 4 bytes earlier, before the old
  // length. With offset 40 and length 100, bytes 0 to 35 stay, new length and genome follow, then
  // everything from 140 on.
  Bytes result(egg.begin(), egg.begin() + static_cast<std::ptrdiff_t>(offset - 4));
  AppendUInt32LE(result, genome.size());
  AppendBytes(result, genome);
  AppendBytes(result, egg.subspan(offset + length));
  return result;
}

bool IsEggGenomeBytes(std::span<const std::uint8_t> genome) {
  return StartsWith(genome, "dna2") || StartsWith(genome, "gene");
}

bool IsMoniker(std::string_view text) {
  const auto isLetterOrDigit = [](char c) {
    // Plain ASCII ranges, so the locale has no say.
    return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
  };
  return text.size() == 4 && std::all_of(text.begin(), text.end(), isLetterOrDigit);
}
