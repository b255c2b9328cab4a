#include <filesystem>
#include <new>

#include "model/formats/ContainerFile.h"
#include "model/formats/EggFile.h"
#include "model/formats/ExportFile.h"
#include "model/formats/GenomeReader.h"
#include "model/formats/PrayArchive.h"
#include "utils/LetterCase.h"
#include "utils/TextEncoding.h"

namespace {

bool ReadGenomeFile(std::string& error, const std::string& path, Bytes& bytes) {
  const ReadResult result = ReadWholeFileBytes(path, bytes);
  const std::string name = ToReadableText(path);
  switch (result.stage) {
    case ReadStage::Done:
      return true;
    case ReadStage::Missing:
      error = "Can't find file '" + name + "'";
      break;
    case ReadStage::Open:
      error = "Error opening file: " + name;
      break;
    case ReadStage::TooLarge:
      error = TooLargeMessage("File size", result.expected);
      break;
    case ReadStage::Read:
      error = "Error reading from file: " + name + " (read " + std::to_string(result.read) +
              " bytes, expected " + std::to_string(result.expected) + ")";
      break;
  }
  return false;
}

bool ReadEggGenome(std::string& error, const std::string& path, Bytes& bytes) {
  EggFile egg;
  const bool done = egg.ReadMotherGenome(path, bytes);
  error = egg.error;
  return done;
}

struct Container {
  std::string_view extension;
  std::string_view kind;
  bool (*read)(std::string& error, const std::string& path, Bytes& genome);
};
constexpr Container kContainers[] = {
    {".creature", ".creature", ExtractPrayGenome},
    {".exp", "export", ExtractExportGenomeFromFile},
    {".exp2", "export", ExtractExportGenomeFromFile},
    {".egg", "egg", ReadEggGenome},
};

// The genome of a file, whatever contains it; the extension decides.
bool ReadGenomeBytes(std::string& error, const std::string& path, Bytes& bytes) {
  const std::string extension = ToLowerAscii(std::filesystem::path(path).extension().string());
  for (const Container& container : kContainers) {
    if (extension != container.extension) continue;
    std::error_code ignored;
    if (!std::filesystem::exists(path, ignored)) break;  // for the ordinary message
    std::string reason;
    if (container.read(reason, path, bytes)) return true;
    error = "Failed to extract genome from " + std::string(container.kind) + " file: " + reason;
    return false;
  }
  return ReadGenomeFile(error, path, bytes);
}

}  // namespace

bool GenomeReader::LoadFile(const std::string& path, Genome& target) {
  bytes.clear();
  position = 0;
  geneticErrorCount = 0;
  errorMessage.clear();
  geneticErrors = {};
  Bytes genomeBytes;
  try {
    if (!ReadGenomeBytes(errorMessage, path, genomeBytes)) return false;
  } catch (const std::bad_alloc&) {
    errorMessage = kNotEnoughMemory;
    return false;
  }
  if (Parse(std::move(genomeBytes), target)) return true;
  if (errorMessage.empty()) errorMessage = "Failed to read genes from genome file";
  return false;
}
