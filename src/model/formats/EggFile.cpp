/*
 * Reads eggs and hands out the genomes inside. Parse checks a block of bytes from front to back
 * and notes where each genome lies, without copying it. The reading methods load the file anew on
 * each call, parse it and cut the genome out of those same bytes. They return false with the
 * reason in the error member, which the next read clears.
 */
#include "model/formats/EggFile.h"

#include "model/formats/ContainerFile.h"
#include "utils/TextEncoding.h"

// "eggf", sex, hatchery image, 8 reserved bytes, the two monikers of 4 bytes, then three pieces with their
// length before them: description, mother genome and, when there is a father moniker, father genome.

namespace {

// 26 bytes up to the description, an empty description and the 4 bytes of the mother genome's
// length.
constexpr std::size_t kSmallestEgg = 30;
// 4 for "eggf", 1 for sex, 1 for the image, 8 reserved and 4 for the mother's moniker make 18.
constexpr std::size_t kFatherMonikerOffset = 18;
constexpr std::size_t kDescriptionOffset = 26;

}  // namespace

bool EggFile::Parse(std::span<const std::uint8_t> bytes) {
  const auto fail = [&](const char* message) {
    error = message;
    return false;
  };
  // Checks no bounds; the range must be tested against the size before the call.
  const auto textAt = [&](std::uint64_t offset, std::uint64_t length) {
    return std::string(reinterpret_cast<const char*>(bytes.data()) + offset, length);
  };
  const std::uint64_t size = bytes.size();
  if (size < kSmallestEgg) return fail("File too small to be a valid egg file");
  if (!StartsWith(bytes, "eggf")) return fail("Invalid egg file header (expected 'eggf')");

  sex = bytes[4];
  hatcheryImage = bytes[5];
  motherMoniker = textAt(14, 4);
  fatherMoniker = textAt(kFatherMonikerOffset, 4);
  // Four zero bytes mean that there is no father; whatever follows the mother genome is then not
  // looked at.
  hasFather = fatherMoniker != std::string(4, '\0');
  fatherOffset = fatherLength = 0;

  const std::uint64_t descriptionLength = ReadUInt32LE(bytes, kDescriptionOffset - 4);
  // The sums are made in 64 bits, so a 32-bit length can't wrap them round and pass the tests. A
  // description of 10 bytes ends at 36, the mother's length fills 36 to 39 and her genome starts
  // at 40.
  const std::uint64_t descriptionEnd = kDescriptionOffset + descriptionLength;
  if (size < descriptionEnd) return fail("Description extends past end of file");
  description = textAt(kDescriptionOffset, descriptionLength);

  motherOffset = descriptionEnd + 4;
  if (size < motherOffset) return fail("File truncated before mother genome size");
  motherLength = ReadUInt32LE(bytes, descriptionEnd);
  const std::uint64_t motherEnd = motherOffset + motherLength;
  if (size < motherEnd) return fail("Mother genome data extends past end of file");
  if (!hasFather) return true;

  if (size < motherEnd + 4) return fail("File truncated before father genome size");
  fatherOffset = motherEnd + 4;
  fatherLength = ReadUInt32LE(bytes, motherEnd);
  if (size < fatherOffset + fatherLength) return fail("Father genome data extends past end of file");
  return true;
}

bool EggFile::ReadAndParse(const std::string& path, Bytes& bytes) {
  error.clear();
  return ReadContainerFile(error, path, bytes, "Failed to open file: ", "Failed to read file data") &&
         Parse(bytes);
}

bool EggFile::ListGenomes(const std::string& path, std::vector<std::string>& labels) {
  labels.clear();
  Bytes bytes;
  if (!ReadAndParse(path, bytes)) return false;
  labels.push_back("Mother (" + ToReadableText(motherMoniker) + ")");
  if (hasFather) labels.push_back("Father (" + ToReadableText(fatherMoniker) + ")");
  return true;
}

bool EggFile::ReadMotherGenome(const std::string& path, Bytes& genome) {
  genome.clear();
  Bytes bytes;
  if (!ReadAndParse(path, bytes)) return false;
  // The offsets fit the bytes just parsed and no others.
  AppendBytes(genome, std::span(bytes).subspan(motherOffset, motherLength));
  return true;
}

bool EggFile::ReadFatherGenome(const std::string& path, Bytes& genome) {
  genome.clear();
  Bytes bytes;
  if (!ReadAndParse(path, bytes)) return false;
  if (!hasFather) {
    error = "No father genome in this egg file";
    return false;
  }
  AppendBytes(genome, std::span(bytes).subspan(fatherOffset, fatherLength));
  return true;
}

bool EggFile::ReadGenome(const std::string& path, const std::string& label, Bytes& genome) {
  // Any label without "Father" gives the mother genome, also an unknown or empty one.
  return IsFatherLabel(label) ? ReadFatherGenome(path, genome) : ReadMotherGenome(path, genome);
}

bool IsFatherLabel(const std::string& label) {
  return label.find("Father") != std::string::npos;
}

bool ReadWholeFile(const std::string& path, Bytes& bytes, std::string& error) {
  const std::string readMessage = "Failed to read file: " + ToReadableText(path);
  if (!ReadContainerFile(error, path, bytes, "Could not open file: ", readMessage.c_str())) return false;
  // An empty file was read without trouble, but counts as a failure here and gets its own message.
  if (bytes.empty()) error = "File is empty: " + ToReadableText(path);
  return !bytes.empty();
}
